// The seven simplifications of the solver: silent counterparts of the player's moves.

#include <algorithm>

#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/cards/EntryMatching.h"
#include "equation/cards/TreeTools.h"
#include "equation/checker/FuncVerification.h"
#include "equation/checker/SolverTools.h"

namespace equation::FuncVerification {
namespace {

using namespace solver;
using enum Card::ComparedAbsoluteValue;
using Entry = CardGroup::EqtGroupElt;

// --- Ones

Card* FirstFactor(const CardGroupMult* product, bool row) {
    // Null when the row is empty; RemoveUnit then falls back on the product's first card.
    const auto found = std::ranges::find(product->m_LEqtGroupElt, row, &Entry::m_Positiv);
    return found == product->m_LEqtGroupElt.end() ? nullptr : found->m_Value;
}

// A 1 or -1 that the product can do without: any but the only numerator.
const Entry* FindSpareUnit(const CardGroupMult* product) {
    // Numerators are searched first. A unit below the bar is spare even when it is the only one
    // there, whereas the 1 of 1 / a has to stay.
    for (const bool row : {kNumerator, kDenominator}) {
        for (const Entry& entry : product->m_LEqtGroupElt) {
            if (entry.m_Positiv != row || !IsUnit(entry.m_Value)) continue;
            if (row == kDenominator || product->CountPositiv() > 1) return &entry;
        }
    }
    return nullptr;
}

bool RemoveUnit(CardGroupMult* product) {
    const Entry* spare = FindSpareUnit(product);
    if (!spare) return false;
    // Copied out, because `spare` points into the list that RemoveChild is about to change.
    const auto [row, unit] = *spare;
    product->RemoveChild(unit);

    // The unit stood alone, possibly below the bar. It can replace the product from either row,
    // since 1 and -1 are their own inverses.
    if (product->Count() == 0) {
        GiveWay(product, unit);
        return true;
    }
    // Dropping a -1 must not lose its sign, so another card is turned over, preferably in the same
    // row. In a / -1 nothing else is below the bar, so a itself turns and the product becomes -a.
    if (IsNumber(unit, -1)) {
        Card* neighbour = FirstFactor(product, row);
        (neighbour ? neighbour : product->Get(0))->Turn();
    }
    // A single factor below the bar keeps its product, because 1 / a is not a.
    if (product->Count() == 1 && product->IsPositiv(0)) GiveWay(product, product->Get(0));
    return true;
}

bool SimplifySideKill1(CardGroupAdd* side) {
    return std::ranges::any_of(side->GetLGpMultRecursiv(), RemoveUnit);
}

// --- A card over itself

bool CancelAcrossBar(CardGroupMult* product) {
    // Both loops copy their entries, and the function returns right after the removals, since
    // those change the list being walked.
    for (const auto [belowRow, below] : product->m_LEqtGroupElt) {
        if (belowRow != kDenominator) continue;
        for (const auto [aboveRow, above] : product->m_LEqtGroupElt) {
            const auto relation = aboveRow == kNumerator ? below->CompareAbsoluteValue(above) : DifferentValue;
            if (relation == DifferentValue) continue;
            product->RemoveChild(below);
            product->RemoveChild(above);
            if (product->Count() == 0) {
                GiveWay(product, UnitFor(relation));
            } else {
                // The unit keeps the sign of the quotient and, in a / (a b), leaves something
                // above the bar. A superfluous 1 is left for TrySimplifyKill1.
                product->Add(UnitFor(relation));
            }
            return true;
        }
    }
    return false;
}

bool SimplifySideXDivX(CardGroupAdd* side) {
    return std::ranges::any_of(side->GetLGpMultRecursiv(), CancelAcrossBar);
}

// --- Like terms. A product is its scalar, the numbers above the bar and all signs, times its root, the rest face up.

bool IsInRoot(const Entry& factor) {
    // Numbers below the bar count as root, so 3 a / 2 and 5 a / 2 are like terms, but a / 2 and a
    // / 3 are not.
    return factor.m_Positiv == kDenominator || !Is<CardElementNumber>(factor.m_Value);
}

bool MemberAreEquivalent(const Entry& first, const Entry& second) {
    // The comparison must be explained by the faces alone. Two face-up cards that compare as
    // opposite don't match: GetRoot would turn neither, and GetScalar would miss the sign between
    // them.
    const auto wanted = first.m_Value->m_IsRecto == second.m_Value->m_IsRecto ? SameSign : OppositeSign;
    return first.m_Positiv == second.m_Positiv && first.m_Value->CompareAbsoluteValue(second.m_Value) == wanted;
}

bool RootAreEquivalent(const CardGroupMult* first, const CardGroupMult* second) {
    // Products without a root are plain numbers and don't pair up here. With equal counts, once
    // each root member of `first` has a partner of its own, none of `second` is left over.
    const auto size = std::ranges::count_if(first->m_LEqtGroupElt, IsInRoot);
    if (size == 0 || size != std::ranges::count_if(second->m_LEqtGroupElt, IsInRoot)) return false;

    EntryMatching partners{*second};
    return std::ranges::all_of(first->m_LEqtGroupElt, [&](const Entry& member) {
        return !IsInRoot(member) ||
               partners.Take([&](const Entry& other) { return IsInRoot(other) && MemberAreEquivalent(member, other); });
    });
}

// Starts at 1, so a product without numbers above the bar counts once. For 3 and a face-down a it
// gives 3 * -1 = -3.
std::int64_t GetScalar(const CardGroupMult* product) {
    std::int64_t scalar = 1;
    for (const Entry& factor : product->m_LEqtGroupElt) {
        if (!IsInRoot(factor)) {
            scalar = Times(scalar, Cast<CardElementNumber>(factor.m_Value)->ValueAsInt());
        } else if (!factor.m_Value->m_IsRecto) {
            scalar = Times(scalar, -1);
        }
    }
    return scalar;
}

CardGroupMult* GetRoot(const CardGroupMult* product) {
    auto* root = MakeCard<CardGroupMult>();
    for (const Entry& factor : product->m_LEqtGroupElt) {
        if (!IsInRoot(factor)) continue;
        // Works on a copy, as the original still stands in the line. Its sign is already in the
        // scalar, so the copy goes face up.
        Card* copy = factor.m_Value->Clone();
        if (!copy->m_IsRecto) copy->Turn();
        root->Add(copy, factor.m_Positiv);
    }
    return root;
}

// Only products pair up: a bare a beside 3 a is not merged here.
bool SimplifySideNXAddNX(CardGroupAdd* side) {
    const std::vector<CardGroupMult*> products = side->GetLGpMult();
    for (auto first = products.begin(); first != products.end(); ++first) {
        const auto second = std::find_if(first + 1, products.end(),
                                         [&](const CardGroupMult* other) { return RootAreEquivalent(*first, other); });
        if (second == products.end()) continue;
        // Built while both products are still whole. For 3 a + 4 a the scalars give 7 and the root
        // is a; 5 a and -5 a give 0 a, which is left for TrySimplifyKill0.
        Card* merged = ProductOf(Number(Plus(GetScalar(*first), GetScalar(*second))), GetRoot(*first));
        (*second)->parent->RemoveChild(*second);
        GiveWay(*first, merged);
        return true;
    }
    return false;
}

// --- Products of numbers. Quotients are not reduced.

bool SimplifyMultNMultN(CardGroupMult* product) {
    // At least one row needs two numbers. A plain 3 / 4 therefore answers false instead of being
    // rewritten as itself.
    if (!product->IsFullNum() || (product->CountPositiv() <= 1 && product->CountNegativ() <= 1)) return false;

    // An empty row counts as 1, so a product with only 2 and 3 below the bar becomes 1 / 6.
    std::int64_t above = 1;
    std::int64_t below = 1;
    for (const auto& [row, factor] : product->m_LEqtGroupElt) {
        std::int64_t& total = row == kNumerator ? above : below;
        total = Times(total, Cast<CardElementNumber>(factor)->ValueAsInt());
    }
    Card* numerator = Number(above);
    if (product->CountNegativ() == 0) {
        GiveWay(product, numerator);
        return true;
    }
    Card* denominator = Number(below);
    product->Clear();
    product->Add(numerator, kNumerator);
    product->Add(denominator, kDenominator);
    return true;
}

bool SimplifySideNMultN(CardGroupAdd* side) {
    bool changed = false;
    // The |= goes on to the remaining products after a change.
    for (CardGroupMult* product : side->GetLGpMultRecursiv()) changed |= SimplifyMultNMultN(product);
    return changed;
}

// --- A leaf beside its like or its opposite

bool SimplifySideXminX(CardGroupAdd* sum) {
    // Descends only into sums that are themselves terms; a bracket inside a product is not
    // reached.
    for (const Entry& term : sum->m_LEqtGroupElt) {
        auto* inner = As<CardGroupAdd>(term.m_Value);
        if (inner && SimplifySideXminX(inner)) return true;
    }
    for (int i = 0; i < sum->Count(); ++i) {
        auto* leaf = As<CardElementString>(sum->Get(i));
        for (int j = i + 1; leaf && j < sum->Count(); ++j) {
            const auto relation = leaf->CompareAbsoluteValue(sum->Get(j));
            if (relation == DifferentValue) continue;
            // The later card goes first, since removing the leaf would shift index j. Opposites
            // leave nothing behind; equal cards come back as one product with 2.
            sum->RemoveChild(sum->Get(j));
            sum->RemoveChild(leaf);
            if (relation == SameSign) sum->Add(ProductOf(leaf, Number(2)));
            return true;
        }
    }
    return false;
}

// --- Sums of numbers

bool AddNumbers(CardGroupAdd* sum) {
    const auto isNumber = [](const Entry& term) { return Is<CardElementNumber>(term.m_Value); };
    if (std::ranges::count_if(sum->m_LEqtGroupElt, isNumber) < 2) return false;

    std::int64_t total = 0;
    // Reads each sign from the card and ignores the entry's flag, which relies on PrepareLine: 5 -
    // 2 arrives as 5 and -2, giving 3.
    for (const CardElementNumber* number : sum->GetLNumCard()) total = Plus(total, number->ValueAsInt());
    // A total of 0 is added as a card too, so the sum is not emptied here.
    Card* result = Number(total);
    std::erase_if(sum->m_LEqtGroupElt, isNumber);
    sum->Add(result);
    return true;
}

bool SimplifySideNAddN(CardGroupAdd* side) {
    bool changed = false;
    for (CardGroupAdd* sum : side->GetLGpAddRecursiv()) changed |= AddNumbers(sum);
    // The side is handled separately from the sums below it. AddNumbers comes first in the
    // condition so that an earlier change can't skip it.
    return AddNumbers(side) || changed;
}

// --- Zeros

bool DividesByZero(const CardGroupMult* product) {
    return std::ranges::any_of(product->m_LEqtGroupElt, [](const Entry& factor) {
        return factor.m_Positiv == kDenominator && IsNumber(factor.m_Value, 0);
    });
}

bool RemoveZero(Card* zero, const CardGroupAdd* side) {
    if (auto* product = As<CardGroupMult>(zero->parent)) {
        // Also stops a 0 that is itself below the bar. Turning 0 a / 0 into 0 would give a value
        // to something that has none.
        if (DividesByZero(product)) return false;
        GiveWay(product, Number(0));
        return true;
    }
    // A side that consists of nothing but this 0 keeps it.
    if (side->Count() == 1) return false;

    auto* sum = Cast<CardGroup>(zero->parent);
    if (sum->Count() == 1) {
        GiveWay(sum, zero);  // an emptied bracket would no longer be seen as a 0
    } else {
        sum->RemoveChild(zero);
    }
    return true;
}

bool SimplifySideKill0(CardGroupAdd* side) {
    CardList zeros;
    // Gathered before anything is removed, as removals would alter the tree during the walk. A 0
    // that replaces a product is not in the list: 0 a + b becomes 0 + b, and that 0 waits for
    // another call.
    side->ForEachBelow([&](Card* card) {
        if (IsNumber(card, 0)) zeros.push_back(card);
    });
    bool changed = false;
    for (Card* zero : zeros) {
        // It may have gone with the product of an earlier one.
        if (side->ContainCardRecurs(zero)) changed |= RemoveZero(zero, side);
    }
    return changed;
}

}  // namespace

// The rewriting happens while the arguments of Traced are evaluated, so Traced receives the line
// already changed.
bool TrySimplifyKill1(CardLine* line) {
    return Traced(RepeatOnEachSide(line, SimplifySideKill1), "Kill1 process : ", line);
}

bool TrySimplifyXDivX(CardLine* line) {
    return Traced(RepeatOnEachSide(line, SimplifySideXDivX), "XDivX process : ", line);
}

bool TrySimplifyNXAddNX(CardLine* line) {
    return Traced(RepeatOnEachSide(line, SimplifySideNXAddNX), "NXAddNX process :", line);
}

// One call per side is enough to visit its products, since SimplifySideNMultN carries on after a
// change. The steps given to RepeatOnEachSide return after their first.
bool TrySimplifyNmultN(CardLine* line) {
    return Traced(OnceOnEachSide(line, SimplifySideNMultN), "NMultN process : ", line);
}

bool TrySimplifyXminX(CardLine* line) {
    return Traced(RepeatOnEachSide(line, SimplifySideXminX), "XminX process : ", line);
}

bool TrySimplifyNAddN(CardLine* line) {
    return Traced(OnceOnEachSide(line, SimplifySideNAddN), "NAddN process : ", line);
}

bool TrySimplifyKill0(CardLine* line) {
    return Traced(OnceOnEachSide(line, SimplifySideKill0), "Kill0 process :", line);
}

}  // namespace equation::FuncVerification
