#include <algorithm>
#include <optional>

#include "engine/core/Logger.h"
#include "equation/cards/EntryMatching.h"
#include "rules/moves/Carrying.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;
using engine::Rect;
using Entry = CardGroup::EqtGroupElt;

const engine::Logger logger{"RlRuleNXAddNX"};

// A term as a coefficient times a root.
struct RootScalar {
    double m_Scalar = 1;    // the numbers above the bar, negated when the term is subtracted
    CardGroupMult* m_mcgm;  // copies of all other factors
};

// A card that is no product is its own root, even a number or a turned one: x and -x are not alike.
RootScalar GetRoot(const Card* term) {
    RootScalar split{IsSubtracted(term) ? -1.0 : 1.0, MakeCard<CardGroupMult>()};
    const auto* product = As<CardGroupMult>(term);
    if (!product) {
        split.m_mcgm->Add(ShownCopy(term));
        return split;
    }
    for (const auto& [isAbove, factor] : product->m_LEqtGroupElt) {
        if (const auto* number = As<CardElementNumber>(factor); number && isAbove) {
            split.m_Scalar *= number->m_PValue;
        } else {
            split.m_mcgm->Add(ShownCopy(factor), isAbove);
        }
    }
    return split;
}

bool MemberAreEquivalent(const Entry& first, const Entry& second) {
    return first.m_Positiv == second.m_Positiv && first.m_Value->IsSameValue(second.m_Value);
}

// The same factors in any order. A product of numbers alone has no root, and is like nothing.
bool RootAreEquivalent(const CardGroupMult& first, const CardGroupMult& second) {
    if (first.Count() == 0 || first.Count() != second.Count()) return false;
    EntryMatching partners{second};
    return std::ranges::all_of(first.m_LEqtGroupElt, [&](const Entry& factor) {
        return partners.Take([&](const Entry& other) { return MemberAreEquivalent(factor, other); });
    });
}

// In 2·3·x the numbers must be multiplied first.
bool GroupMultCanBeAdded(const Card* term) {
    const auto* product = As<CardGroupMult>(term);
    if (!product || product->Count() <= 2) return true;
    const auto numbersIn = [&](bool row) {
        return std::ranges::count_if(product->Factors(row), Is<CardElementNumber>);
    };
    return numbersIn(kNumerator) < 2 && numbersIn(kDenominator) < 2;
}

bool CardIsMultStartingByNum(const Card* term) {
    const auto* product = As<CardGroupMult>(term);
    return product && product->CountNegativ() < product->CountPositiv() &&
           Is<CardElementNumber>(product->Factors(kNumerator).front());
}

// Shifted so that the two roots meet, when only one of the terms has a number in front.
Rect DetectTargetPosition(const Card* moved, const Card* target) {
    const float cardWidth = gui::AppStatusManager::CardSize * target->m_ZG2.x;
    Rect area = target->m_WG2;
    if (CardIsMultStartingByNum(moved) == CardIsMultStartingByNum(target)) return area;
    if (CardIsMultStartingByNum(target)) return area.Moved({cardWidth, 0});
    area.x -= cardWidth;
    area.width += cardWidth;
    return area;
}

// The term of the nearest sum that is, or holds, the card.
Card* TermAround(Card* card) {
    while (card && !Is<CardGroupAdd>(card->parent)) card = card->parent;
    return card;
}

// For TrySimplify, which knows only multiples of one letter or picture, and takes -x for -1 times x.
std::optional<RootScalar> AsMultipleOfLeaf(const Card* term) {
    RootScalar split = GetRoot(term);
    if (split.m_mcgm->Count() != 1 || !split.m_mcgm->IsPositiv(0)) return std::nullopt;
    auto* leaf = As<CardElementString>(split.m_mcgm->Get(0));
    if (!leaf || Is<CardElementNumber>(leaf)) return std::nullopt;
    if (!leaf->m_IsRecto) {
        leaf->Turn();
        split.m_Scalar = -split.m_Scalar;
    }
    return split;
}

// Merges one product with a like term of the same sum.
bool SimplifySide(CardGroupAdd& side) {
    for (const CardGroupMult* product : side.GetLGpMultRecursiv()) {
        auto* sum = As<CardGroupAdd>(product->parent);
        const auto first = AsMultipleOfLeaf(product);
        if (!sum || !first) continue;
        for (const Card* term : sum->GetLCardInGroup()) {
            const auto second = AsMultipleOfLeaf(term);
            if (term == product || !second || !RootAreEquivalent(*first->m_mcgm, *second->m_mcgm)) continue;

            const double scalar = ValueInPlaceOf(product, first->m_Scalar + second->m_Scalar);
            Card* number = MakeCard<CardElementNumber>(scalar, CardType::Transparent);
            first->m_mcgm->Add(number);
            sum->ReplaceChild(product, scalar == 0 ? number : first->m_mcgm);
            sum->RemoveChild(term);
            return true;
        }
    }
    return false;
}

// Lets the player add two terms of one sum that differ only in the number above the bar: 2·x and 3·x make 5·x.
// Whichever of its cards is touched, the whole term moves. A pair whose coefficient fits on no card is not offered.
class RlRuleNXAddNX final : public RlRuleSnapTargetBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        StartSnapTarget();
        m_CardStart = TermAround(card);
        if (!m_CardStart) return false;

        for (Card* term : Cast<CardGroupAdd>(m_CardStart->parent)->GetLCardInGroup()) {
            if (term != m_CardStart && SumWith(term)) RegisterSnapTarget(DetectTargetPosition(m_CardStart, term), term);
        }
        return !m_LSnapTarget.empty();
    }

    void ExecuteDragStart(const Evt&, Card*) override { m_CardStart->SetPhantom(true); }

    bool ExecuteSnappingDragEnd(const Evt&, Card*) override {
        Card* target = m_RSTFound->m_AssociatedCard;
        const auto sum = IsFreeToMove(m_CardStart) && IsFreeToMove(target) ? SumWith(target) : std::nullopt;
        if (!sum) {
            logger.Debug("Target Non trouvée dans Rule NAaddNAtoNA");
            return false;
        }

        AddAMove();
        CardGroupMult* result = sum->m_mcgm;
        const double coefficient = ValueInPlaceOf(target, sum->m_Scalar);
        result->Add(MakeCard<CardElementNumber>(coefficient, RlRuleMgr::PreferedCardType()), kNumerator, 0);
        PlaceOnScreen(result, target->m_WG2, target->m_ZG2);
        result->ComputeLocal();
        target->parent->ReplaceChild(target, result);
        m_CardStart->parent->RemoveChild(m_CardStart);

        Level().ActivateDplMgr();
        StartAction(Make<ActionRefreshBoard>());
        return true;
    }

    bool TrySimplify(CardLine& line) override { return RepeatOnBothSides(line, SimplifySide); }

private:
    // What the dragged term and `other` are worth together; none when they can't be added.
    std::optional<RootScalar> SumWith(const Card* other) const {
        if (!GroupMultCanBeAdded(m_CardStart) || !GroupMultCanBeAdded(other)) return std::nullopt;
        // As x and -x, the cards of x - x are left to cancel each other.
        if (!Is<CardGroupMult>(m_CardStart) && !Is<CardGroupMult>(other) && HaveOppositeWorth(m_CardStart, other)) {
            return std::nullopt;
        }
        RootScalar sum = GetRoot(m_CardStart);
        const RootScalar added = GetRoot(other);
        sum.m_Scalar += added.m_Scalar;
        if (!RootAreEquivalent(*sum.m_mcgm, *added.m_mcgm) || !FitsOnACard(sum.m_Scalar)) return std::nullopt;
        return sum;
    }
};

const RuleRegistration<RlRuleNXAddNX> registration{RuleName::kNXAddNX};

}  // namespace
}  // namespace rules
