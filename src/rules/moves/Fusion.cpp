/*
 * Builds a created card from picked members of one sum or product, and can put it in their place.
 * Fuse does the shared work: it copies the picked entries into a fresh group of the same kind,
 * wraps that group in a card and positions it at the anchor. CreateCardCpx stops there, while
 * ReplaceByCardCpx goes on to change the equation. The cards must share one parent, since only the
 * first card's parent is searched.
 */
#include "rules/moves/Fusion.h"

#include <algorithm>

#include "board/LevelFunc.h"
#include "board/animations/FloatingCards.h"
#include "engine/core/Log.h"
#include "equation/cards/Cards.h"

namespace rules {

using namespace board;
using namespace equation;
using Background = CardElementComplex::Background;

namespace {

CardGroup* MakeGroupLike(const Card* group) {
    if (Is<CardGroupMult>(group)) return MakeCard<CardGroupMult>();
    if (!Is<CardGroupAdd>(group)) return nullptr;

    auto* sum = MakeCard<CardGroupAdd>();
    sum->m_ShowBracket = LevelFunc::CardIsLeftOrRightBoard(group);
    sum->m_CanSimplify = group->m_CanSimplify && !sum->m_ShowBracket;
    return sum;
}

// The card whose place the created one takes.
Card* AnchorOf(const FusedCards& place) {
    // Inverted cards belong below the bar, so the last picked card of that row is the anchor; if
    // none is picked there, the first card stays it.
    Card* anchor = place.cards.front();
    if (!place.isInverted) return anchor;
    for (const auto& [row, card] : Cast<CardGroup>(anchor->parent)->m_LEqtGroupElt) {
        if (row == kDenominator && std::ranges::count(place.cards, card) > 0) anchor = card;
    }
    return anchor;
}

CardElementComplex* Fuse(const FusedCards& place, Background background) {
    if (place.cards.empty()) return nullptr;
    const Card* first = place.cards.front();
    CardGroup* value = MakeGroupLike(first->parent);
    if (!value) {
        engine::Log::Info("Type non prévu dans CreateCardCpx()");
        return nullptr;
    }
    for (const auto& [sign, card] : Cast<CardGroup>(first->parent)->m_LEqtGroupElt) {
        // Inversion swaps the rows: with b and c picked in a/(b·c), both enter the value as
        // numerators, and the card holds b·c.
        if (std::ranges::count(place.cards, card) > 0) value->Add(ShownCopy(card), sign != place.isInverted);
    }

    auto* created = MakeCard<CardElementComplex>(value, first->m_CardType, background);
    const Card* anchor = AnchorOf(place);
    created->CopyPosInfo(anchor);
    // It may take the place of a whole term, and terms lie on the screen itself.
    if (LevelFunc::CardIsOnTopOfBoard(first->parent)) PlaceOnScreen(created, anchor->m_WG2, anchor->m_ZG2);
    return created;
}

}  // namespace

CardElementComplex* CreateCardCpx(const FusedCards& place) {
    return Fuse(place, Background::Next);
}

CardElementComplex* ReplaceByCardCpx(const FusedCards& place) {
    CardElementComplex* created = Fuse(place, Background::Last);
    if (!created) return nullptr;

    // The old cards fly on from where they show now.
    for (Card* card : place.cards) PlaceOnScreen(card, card->m_WG2, card->m_ZG2);

    auto* group = Cast<CardGroup>(place.cards.front()->parent);
    const bool takesWholeGroup = std::ssize(place.cards) == group->Count() && !LevelFunc::CardIsLeftOrRightBoard(group);
    // An inverted card can't replace its product, because it needs the product's bar to stand
    // below.
    if (takesWholeGroup && !place.isInverted) {
        group->parent->ReplaceChild(group, created);
        return created;
    }

    // Never subtracted: the signs of the terms are inside the card.
    group->Add(created, !place.isInverted, AnchorOf(place)->GetIndexInParent());
    // The cards leave only after the new one is in, because its place is found through their
    // parent and counted with them still there.
    for (const Card* card : place.cards) group->RemoveChild(card);
    // With a/b taken whole and inverted, the card holds b/a and nothing is left above it, so a 1
    // goes there: 1/(b/a).
    if (place.isInverted && group->CountPositiv() == 0) group->Add(MakeNumber(1), kNumerator, CardGroup::At::Front);
    return created;
}

}  // namespace rules
