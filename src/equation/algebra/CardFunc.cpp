#include "equation/algebra/CardFunc.h"

#include <algorithm>

#include "equation/cards/CardHost.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/cards/TreeTools.h"

namespace equation::CardFunc {
namespace {

using Entry = CardGroup::EqtGroupElt;

// The one card of a group that holds nothing else, in a positive entry, and has a group to give way in.
Card* OnlyChildOf(const CardGroup* group) {
    const bool canGiveWay = group && group->Count() == 1 && group->IsPositiv(0) && Is<CardGroup>(group->parent);
    return canGiveWay ? group->Get(0) : nullptr;
}

bool LeaveParent(Card* card) {
    if (!Is<CardGroup>(card->parent)) return false;
    card->parent->RemoveChild(card);
    return true;
}

// The index of the first child of the group's own class that may dissolve into it, or -1.
int FindDissolvable(const CardGroup* group) {
    const auto& entries = group->m_LEqtGroupElt;
    const auto found = std::ranges::find_if(entries, [&](const Entry& entry) {
        return entry.m_Value->Class() == group->Class() && entry.m_Value->m_CanSimplify;
    });
    return found == entries.end() ? -1 : static_cast<int>(found - entries.begin());
}

Card* AsFactor(const Entry& term) {
    if (term.m_Positiv) return term.m_Value->Clone();
    auto* negated = MakeCard<CardGroupMult>();
    negated->Add(MakeCard<CardElementNumber>(-1, CardHost::Current().PreferredCardType()));
    negated->Add(term.m_Value->Clone());
    return negated;
}

// The product distributed over its last bracket above the bar; none when it has no bracket of two terms.
CardGroupAdd* DeveloppOneStep_L0(const CardGroupMult* product) {
    const CardGroupAdd* bracket = nullptr;
    for (const Card* factor : product->Factors(kNumerator)) {
        if (const auto* sum = As<CardGroupAdd>(factor); sum && sum->Count() >= 2) bracket = sum;
    }
    if (!bracket) return nullptr;

    auto* expanded = MakeCard<CardGroupAdd>();
    for (const Entry& term : bracket->m_LEqtGroupElt) {
        auto* share = MakeCard<CardGroupMult>();
        for (const auto& [positiv, factor] : product->m_LEqtGroupElt) {
            share->Add(factor == bracket ? AsFactor(term) : factor->Clone(), positiv);
        }
        expanded->Add(share);
    }
    return expanded;
}

// The group, or what takes its place, with one product multiplied out; none when there is no more to do.
CardGroup* DeveloppOneStep(CardGroup* group) {
    for (const auto [positiv, card] : group->m_LEqtGroupElt) {
        auto* product = As<CardGroupMult>(card);
        if (!positiv || !product) continue;
        if (CardGroup* expanded = DeveloppOneStep(product)) {
            group->ReplaceChild(product, expanded);
            return group;
        }
    }
    const auto* product = As<CardGroupMult>(group);
    return product ? DeveloppOneStep_L0(product) : nullptr;
}

}  // namespace

bool SimplifyEmptyCard(Card* card) {
    const auto* product = As<CardGroupMult>(card);
    const bool showsNothing = IsExactly<Card>(card) || (product && product->Count() == 0);
    return showsNothing && LeaveParent(card);
}

bool SimplifyOnlyBubble(Card* card) {
    const auto* sum = As<CardGroupAdd>(card);
    return sum && sum->HasBracket() && sum->Count() == 0 && LeaveParent(card);
}

bool SimplifyOnlyAdd(Card* card) {
    Card* term = OnlyChildOf(As<CardGroupAdd>(card));
    if (!term || !card->m_CanSimplify) return false;
    card->parent->ReplaceChild(card, term);
    return true;
}

bool SimplifyAddAdd(Card* card) {
    auto* sum = As<CardGroupAdd>(card);
    if (!sum) return false;
    bool changed = false;
    for (int index = 0; (index = FindDissolvable(sum)) >= 0; changed = true) {
        // The terms of a side are placed on the screen itself: this keeps them from jumping.
        for (const Entry& term : Cast<CardGroup>(sum->Get(index))->m_LEqtGroupElt) {
            term.m_Value->m_WL2.SetPosition(term.m_Value->GetGlobalPos());
        }
        Dissolve(sum, index);
    }
    return changed;
}

bool SimplifyOnlyMult(Card* card) {
    Card* factor = OnlyChildOf(As<CardGroupMult>(card));
    if (!factor) return false;
    factor->m_WL2.SetPosition(card->m_WL2.Position());
    factor->m_ZL2 = card->m_ZL2;
    card->parent->ReplaceChild(card, factor);
    return true;
}

bool SimplifyMultMult(Card* card) {
    auto* product = As<CardGroupMult>(card);
    if (!product) return false;
    bool changed = false;
    for (int index = 0; (index = FindDissolvable(product)) >= 0; changed = true) Dissolve(product, index);
    return changed;
}

bool ReorderMult(Card* card) {
    auto* product = As<CardGroupMult>(card);
    if (!product || std::ranges::is_partitioned(product->m_LEqtGroupElt, &Entry::m_Positiv)) return false;
    std::ranges::stable_partition(product->m_LEqtGroupElt, &Entry::m_Positiv);
    return true;
}

bool DoAllSimplification(Card* card) {
    if (!Is<CardGroup>(card)) return SimplifyEmptyCard(card);

    // Once the card has left the tree, nothing more may be moved into it.
    if (SimplifyOnlyAdd(card)) return true;
    bool changed = SimplifyAddAdd(card);
    if (SimplifyOnlyMult(card)) return true;
    changed |= SimplifyMultMult(card);
    if (SimplifyOnlyBubble(card)) return true;
    changed |= ReorderMult(card);
    return SimplifyEmptyCard(card) || changed;
}

bool DoAllSimplificationRecursiv(CardGroup* group) {
    bool changed = false;
    // A change touches no earlier entry, so only the same place is looked at again.
    for (int i = 0; i < group->Count();) {
        Card* card = group->Get(i);
        card->parent = group;  // with a stale link the card could never leave, and this loop never end
        auto* inner = As<CardGroup>(card);
        if (DoAllSimplification(card) || (inner && DoAllSimplificationRecursiv(inner))) {
            changed = true;
        } else {
            ++i;
        }
    }
    return changed;
}

void DoAllSimplificationRecursiv(CardLine* line) {
    for (CardGroupAdd* side : line->Sides()) {
        SimplifyAddAdd(side);
        DoAllSimplificationRecursiv(side);
    }
}

bool SimplifyAddNum(Card* card) {
    auto* sum = As<CardGroupAdd>(card);
    if (!sum) return false;
    const std::vector<CardElementNumber*> numbers = sum->GetLNumCard();
    for (std::size_t next = 1; next < numbers.size(); ++next) {
        const double sign = sum->CardIsPositiv(numbers[0]) == sum->CardIsPositiv(numbers[next]) ? 1 : -1;
        numbers[0]->SetValue(numbers[0]->Value() + sign * numbers[next]->Value());
        sum->RemoveChild(numbers[next]);
    }
    return numbers.size() > 1;
}

void SetLocalTo0(Card* side) {
    const auto* group = As<CardGroup>(side);
    if (!group) return;
    for (const Entry& entry : group->m_LEqtGroupElt) SetChildTo0(entry.m_Value);
}

void SetChildTo0(Card* card) {
    const auto* group = As<CardGroup>(card);
    if (!group) return;
    for (const Entry& entry : group->m_LEqtGroupElt) {
        entry.m_Value->m_WL2.SetPosition({});
        SetLocalTo0(entry.m_Value);
    }
}

CardGroup* Developp(const CardGroup* group) {
    CardGroup* result = group->Clone();
    DoAllSimplificationRecursiv(result);
    while (CardGroup* next = DeveloppOneStep(result)) {
        result = next;
        SimplifyAddAdd(result);
        DoAllSimplificationRecursiv(result);
    }
    return result;
}

}  // namespace equation::CardFunc
