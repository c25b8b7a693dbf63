/*
 * Answers questions about the live equation by walking its card tree, fetched afresh from
 * RunningLevel::instance on each call. Searches downwards use ListCard and the group lists, and
 * questions about where a card lies climb its parent links. Those links must therefore be up to
 * date, which ComputeParentHood sees to after the tree was changed. Nothing is kept between calls.
 * ComputeParentHood and ExploseAllCardCpx are the two functions here that change a line, and the
 * second works on any line it is given.
 */
#include "board/LevelFunc.h"

#include <algorithm>

#include "board/CardGroupDeck.h"
#include "board/RunningLevel.h"
#include "board/brackets/Bracket.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/catalogue/CardPrototypeBank.h"

namespace board::LevelFunc {

using namespace equation;

namespace {

CardGroupAdd* GetSide(Side side) {
    const CardLine* line = GetEqtLine();
    return !line ? nullptr : side == Side::Left ? line->LeftSideGroupAdd() : line->RightSideGroupAdd();
}

bool IsOnSide(const Card* card, Side side) {
    // While no level runs the side is null. HasParentHood then finds no match, because its loop
    // ends before it would compare a null parent.
    return HasParentHood(GetSide(side), card);
}

bool IsTerm(const Card* card) {
    // The parent is tested first because both sides are null while no level runs, and a card
    // without a parent would otherwise pass for a term. The card itself must not be null.
    return card->parent && (card->parent == GetSide(Side::Left) || card->parent == GetSide(Side::Right));
}

CardList BoxesIn(Card* card, LookInCpx look) {
    return card ? card->ListCard(CardPrototypeBank::m_CardKey, look) : CardList{};
}

void Append(CardList& list, const CardList& more) {
    list.insert(list.end(), more.begin(), more.end());
}

// The boxes that are, or lie anywhere in, the card.
int CountBoxes(Card* card) {
    return static_cast<int>(BoxesIn(card, LookInCpx::Yes).size());
}

}  // namespace

CardLine* GetEqtLine() {
    return RunningLevel::instance ? RunningLevel::instance->GetEqtLine() : nullptr;
}

void ComputeParentHood() {
    if (CardLine* line = GetEqtLine()) {
        line->ComputeParenthood(nullptr);
    }
}

bool IsWon() {
    // The count also sees boxes in created cards, so a lone box on the left doesn't win while
    // another is hidden in a created card on the right.
    return CountBoxes(GetEqtLine()) == 1 && (IsXAlone(GetSide(Side::Left)) || IsXAlone(GetSide(Side::Right)));
}

bool IsXAlone(CardGroupAdd* side) {
    if (!side || side->Count() != 1 || !side->IsPositiv(0)) {
        return false;
    }
    const auto* leaf = As<CardElementString>(side->Get(0));
    // Stricter than IsCardX, which accepts any text with an x in it. Here the text must match
    // entirely, and a card that is not positive was already refused above.
    return leaf && (leaf->m_StrValue == "x" || leaf->m_StrValue == "xL");
}

bool IsCardX(const Card* card) {
    const auto* leaf = As<CardElementString>(card);
    return leaf && leaf->m_StrValue.find('x') != std::string::npos;
}

Card* FindXOneSide(CardGroupAdd* side) {
    const CardList terms = side ? side->GetLCardInGroup() : CardList{};
    const auto box = std::ranges::find_if(terms, IsCardX);
    return box == terms.end() ? nullptr : *box;
}

Card* FindX() {
    Card* box = FindXOneSide(GetSide(Side::Left));
    return box ? box : FindXOneSide(GetSide(Side::Right));
}

CardList FindAllX() {
    return BoxesIn(GetEqtLine(), LookInCpx::No);
}

CardList FindAllXIncludingCpx() {
    CardList boxes = FindAllX();
    if (const CardLine* line = GetEqtLine()) {
        for (CardGroupAdd* side : line->Sides()) {
            // FindAllX doesn't look into created cards, so their boxes are added here. The result
            // lists the boxes in the open first and then the hidden ones, side by side.
            Append(boxes, RetrieveXsInGroupInsideBoxes(side));
        }
    }
    return boxes;
}

CardList FindAllGroupWithoutX(Side side) {
    CardList terms = GetSide(side) ? GetSide(side)->GetLCardInGroup() : CardList{};
    // Created cards are not looked into, so a term whose only box is hidden in one stays in the
    // answer.
    std::erase_if(terms, [](Card* term) { return !BoxesIn(term, LookInCpx::No).empty(); });
    return terms;
}

CardList RetrieveXsInGroupInsideBoxes(CardGroup* group) {
    CardList boxes;
    for (CardElementComplex* createdCard : group->GetLGpCpx()) {
        Append(boxes, BoxesIn(createdCard, LookInCpx::Yes));
    }
    return boxes;
}

int CountCardsInsideBoxes(CardElementComplex* createdCard) {
    return CountBoxes(createdCard);
}

bool GroupContainsLastRemainingXInstances(CardGroup* group) {
    const CardList all = FindAllXIncludingCpx();
    const CardList inGroup = BoxesIn(group, LookInCpx::Yes);
    const auto isInGroup = [&](const Card* box) { return std::ranges::find(inGroup, box) != inGroup.end(); };
    // Compares the cards themselves, not their texts. The test for an empty list is needed because
    // all_of holds for an empty range, which would claim that the group has the last box when
    // there is none.
    return !all.empty() && std::ranges::all_of(all, isInGroup);
}

bool XDivXEliminatesLastRemainingXInstances(Card* dragged, Card* target) {
    CardList boxes = FindAllXIncludingCpx();
    if (boxes.empty()) {
        return false;
    }
    for (Card* card : {dragged, target}) {
        // Strikes out both cards and, where one is a created card, the boxes hidden in it. With
        // three boxes of which two are dragged and target, one is left and the answer is false.
        // Boxes inside a sum or a product are not struck out.
        std::erase(boxes, card);
        for (const Card* hidden : BoxesIn(As<CardElementComplex>(card), LookInCpx::Yes)) {
            std::erase(boxes, hidden);
        }
    }
    return boxes.empty();
}

bool CardIsOnLeftBoard(const Card* card) {
    return IsOnSide(card, Side::Left);
}

bool CardIsOnRightBoard(const Card* card) {
    return IsOnSide(card, Side::Right);
}

bool CardsAreOnSameSide(const Card* first, const Card* second) {
    return (CardIsOnLeftBoard(first) && CardIsOnLeftBoard(second)) ||
           (CardIsOnRightBoard(first) && CardIsOnRightBoard(second));
}

bool CardIsOnDeck(const Card* card) {
    const CardGroupDeck* deck = CardGroupDeck::Instance();
    // Unlike the questions about the two boards, this one counts the deck itself as lying on the
    // deck.
    return deck && (card == deck || HasParentHood(deck, card));
}

bool CardIsLeftOrRightBoard(const Card* card) {
    return card && card->CountLevel() == Card::m_BoardLevel;
}

bool CardIsOnTopOfBoard(const Card* card) {
    return card && IsTerm(card);
}

bool CardIsOnTopOfRightBoard(const Card* card) {
    return CardIsOnTopOfBoard(card) && CardIsOnRightBoard(card);
}

Card* GetParentOnBoard(Card* card) {
    // Climbs until it meets a term. From a whole side, or from a card on the deck, it runs out of
    // parents and the answer is null.
    while (card && !IsTerm(card)) {
        card = card->parent;
    }
    return card;
}

bool HasParentHood(const Card* ancestor, const Card* card) {
    // Starts at the parent, so a card is not its own ancestor and a side doesn't lie on itself.
    for (const Card* above = card ? card->parent : nullptr; above; above = above->parent) {
        if (above == ancestor) {
            return true;
        }
    }
    return false;
}

bool IsCardInsideMultGroupRecursive(const Card* card) {
    return card && card->GetParent<CardGroupMult>();
}

bool ShouldRespawnZero(const Card* card) {
    // The first test proves that the parent is one of the two sides, so the cast to a group can't
    // fail.
    return CardIsOnTopOfBoard(card) && Cast<CardGroup>(card->parent)->Count() == 1;
}

CardList FindAllGauffres() {
    CardLine* line = GetEqtLine();
    return line ? line->ListCard(CardPrototypeBank::m_CardGauffre, LookInCpx::No) : CardList{};
}

bool IsCardBubbleBracket(const Card* card) {
    return Is<CardGroupAdd>(card) && !card->m_CanSimplify;
}

bool IsCardEmptyBubble(const Card* card) {
    return IsCardBubbleBracket(card) && Cast<CardGroupAdd>(card)->Count() == 0;
}

CardList FindAllBubbleBrackets() {
    CardList bubbles;
    if (const CardLine* line = GetEqtLine()) {
        for (CardGroupAdd* side : line->Sides()) {
            Append(bubbles, side->CountCardWithBubbleBracket());
        }
    }
    return bubbles;
}

Bracket* GetCardBubbleBracket(const Card* card) {
    // Looks at the nearest sum only. A card in a plain sum within a bubble gets none, though the
    // bubble lies further out.
    const CardGroupAdd* sum = card ? card->GetParent<CardGroupAdd>() : nullptr;
    return IsCardBubbleBracket(sum) ? Bracket::Of(sum) : nullptr;
}

bool IsCardInBubble(const Card* card) {
    return GetCardBubbleBracket(card) != nullptr;
}

bool IsCardInArmoredBubble(const Card* card) {
    const Bracket* bracket = GetCardBubbleBracket(card);
    return bracket && bracket->IsArmored();
}

bool IsCardInsideArmoredBubbleRecursive(const Card* card) {
    // Asks again at each step up, so armour around an outer bubble is found too. It stops at the
    // term, whose nearest sum is the side itself.
    for (; card && !IsTerm(card); card = card->parent) {
        if (IsCardInArmoredBubble(card)) {
            return true;
        }
    }
    return false;
}

CardGroupAdd* GetGrpAddIfMultGroupContainsBubble(Card* card) {
    const auto* product = As<CardGroupMult>(card);
    const auto bubbles = product ? product->GetLGpBracket() : std::vector<CardGroupAdd*>{};
    return bubbles.empty() ? nullptr : bubbles.front();
}

void ExploseAllCardCpx(CardLine* line) {
    // A copied line may lack the links through which a card finds its group.
    line->ComputeParenthood(nullptr);
    for (;;) {
        // The leaves are listed anew each round, because Explose changes the tree and makes the
        // old list stale. A created card that was nested in another shows up in a later round,
        // until none is left.
        const CardList leaves = line->GetEqCard();
        const auto created = std::ranges::find_if(leaves, Is<CardElementComplex>);
        if (created == leaves.end()) {
            return;
        }
        Cast<CardElementComplex>(*created)->Explose();
    }
}

}  // namespace board::LevelFunc
