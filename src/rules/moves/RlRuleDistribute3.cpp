#include <algorithm>

#include "equation/cards/TreeTools.h"
#include "rules/moves/Carrying.h"
#include "rules/moves/FactorSlot.h"
#include "rules/moves/Factors.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;
using engine::Vector2;

constexpr float kSlideSeconds = 0.75f;
// The factor's own place has begun to close before the terms make room.
constexpr float kRoomDelay = 0.25f;
constexpr float kFlightSeconds = kSlideSeconds / 2;

Card* MakeHiddenPlaceholder() {
    Card* placeholder = MakePlaceholder();
    placeholder->m_IsPhantom = true;
    placeholder->m_ShowShadow = false;
    placeholder->SetAlpha(0);
    return placeholder;
}

// Makes `placeholder` the first factor above the term's bar, or the last below it, still behind its neighbours.
// Answers the way it has to slide to come out.
SlideDirection JoinTerm(Card* term, Card* placeholder, bool row) {
    CardGroupMult* product = AsProduct(term);
    const bool startsFraction = row == kDenominator && product->CountNegativ() == 0;
    product->Add(placeholder, row, row == kNumerator ? CardGroup::At::Front : CardGroup::At::Back);

    (startsFraction ? placeholder->m_PercentMvtBehindY : placeholder->m_PercentMvtBehindX) = 1;
    if (row == kNumerator) return SlideDirection::Left;
    return startsFraction ? SlideDirection::Down : SlideDirection::Right;
}

// Lets the player multiply a bracket out, by dropping a factor of its product on the slot at its edge.
// Each term makes room, and then a copy of the factor flies there. Input is blocked meanwhile.
class RlRuleDistribute3 final : public RlRuleSnapTargetBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        StartSnapTarget();
        m_LCardSlot.clear();
        for (const auto& [sum, row] : FindTargetGroupAdd(card)) {
            RegisterSnapTarget(m_LCardSlot.emplace_back(sum, row).PictureArea(), card);
        }
        return !m_LCardSlot.empty();
    }

    bool ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo& target) override {
        for (FactorSlot& slot : m_LCardSlot) slot.Open();
        return !IsSwipedOne(evt, m_CardStart) && RlRuleSnapTargetBase::ExecuteDragMoveFirstPass(evt, target);
    }

    bool ExecuteSnappingDragEnd(const Evt& evt, Card*) override {
        HideSlot();
        const FactorSlot& slot = SelectNearestSlot(evt.m_Pos);
        if (!IsFreeToMove(m_CardStart) || !IsFreeToMove(slot.Sum())) return false;
        DoDistribute(m_CardStart, slot);
        return true;
    }

    bool ExecuteDragEnd(const Evt&, Card*) override {
        HideSlot();
        StartSound(FactorSlot::kShutSound);
        return false;
    }

    void Abort() override {
        RlRuleSnapTargetBase::Abort();
        HideSlot();
    }

private:
    void HideSlot() {
        for (FactorSlot& slot : m_LCardSlot) slot.Close();
    }

    const FactorSlot& SelectNearestSlot(Vector2 finger) const {
        return *std::ranges::min_element(m_LCardSlot, {}, [finger](const FactorSlot& slot) {
            return (slot.Area().Center() - finger).SqrMagnitude();
        });
    }

    void DoDistribute(Card* factor, const FactorSlot& slot) {
        AddAMove();
        CardGroupMult::m_PatchAnimFactoDev = true;
        m_ParentMult = Cast<CardGroupMult>(factor->parent);
        if (!CardIsAbove(factor) && m_ParentMult->CountNegativ() == 1) m_ParentMult->m_ShowDivisionBar = false;

        m_FactorCard = ShownCopy(factor);
        m_FactorStartPos = slot.IsAbove() ? slot.CardPlace() : factor->GetGlobalPos();
        m_Zoom = slot.Sum()->m_ZG2;
        m_ApDrawFactor = Make<ActionDrawCard>(ShownCopy(factor), m_FactorStartPos, m_Zoom, kForever);
        StartAction(m_ApDrawFactor);
        factor->ShowCard(false);

        const SlideDirection leaving = slot.IsAbove() ? SlideDirection::Right : SlideDirection::Up;
        StartAction(Serie({
            Parallel({
                Sound("Sons/SndEff_Factorization_Anim_Distribution"),
                MakeRoomInTerms(slot),
                Make<ActionAnimKill1>(factor, leaving, kSlideSeconds),
            }),
            CallOnStep([this] { DivideFactor(); }),
            Make<ActionBlockInput>(m_Name),
        }));
    }

    ActionPtr MakeRoomInTerms(const FactorSlot& slot) {
        m_LOnes.clear();
        const auto slides = Parallel();
        for (Card* term : slot.Sum()->GetLCardInGroup()) {
            Card* placeholder = m_LOnes.emplace_back(MakeHiddenPlaceholder());
            const SlideDirection direction = JoinTerm(term, placeholder, slot.IsAbove());
            slides->AddAction(Make<ActionAnimAppears1>(placeholder, direction, kSlideSeconds));
        }
        return Serie({Wait(kRoomDelay), slides});
    }

    // Only now have the placeholders come to rest, so that the copies know where to fly.
    void DivideFactor() {
        m_ApDrawFactor->EndAction();
        const auto flights = Parallel();
        for (const Card* placeholder : m_LOnes) {
            Card* flyer = m_FactorCard->Clone();
            flyer->SetPhantom(true);
            flights->AddAction(
                Make<ActionDrawCard>(flyer, m_FactorStartPos, placeholder->GetGlobalPos(), m_Zoom, kFlightSeconds));
        }
        StartAction(Serie({
            flights,
            Call([this] { OnEndRule(); }),
            Make<ActionBlockInput>(m_Name),
            Make<ActionRefreshBoard>(),
        }));
    }

    void OnEndRule() {
        for (const Card* placeholder : m_LOnes) placeholder->parent->ReplaceChild(placeholder, m_FactorCard->Clone());
        m_ParentMult->m_ShowDivisionBar = true;
        CardGroupMult::m_PatchAnimFactoDev = false;
    }

    std::vector<FactorSlot> m_LCardSlot;

    // Of the move that is playing.
    Card* m_FactorCard = nullptr;  // a copy, as it was before it faded
    CardGroupMult* m_ParentMult = nullptr;
    CardList m_LOnes;  // the placeholders, one in each term
    Vector2 m_FactorStartPos;
    Vector2 m_Zoom;
    ActionPtr m_ApDrawFactor;
};

const RuleRegistration<RlRuleDistribute3> registration{RuleName::kDistribute3};

}  // namespace
}  // namespace rules
