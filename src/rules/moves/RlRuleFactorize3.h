#pragma once

#include <optional>
#include <vector>

#include "rules/moves/FactorSlot.h"
#include "rules/snapping/RlRuleSnapTargetBase.h"

namespace rules {

// Lets the player take a common factor out of a bracket, by dragging it from every term into the slot at its edge.
// From the first drop on it owns all input, and a faint card marks each place that the factor has left.
// Only the last drop builds the product and counts the move; the way back before that is undo.
class RlRuleFactorize3 final : public RlRuleSnapTargetBase {
public:
    bool CanExecute(const Evt& evt, equation::Card* card) override;
    void ExecuteDragStart(const Evt&, equation::Card* card) override { m_CardStart = card; }
    bool ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo& target) override;
    bool ExecuteSnappingDragEnd(const Evt& evt, equation::Card* card) override;
    bool ExecuteNonAutoSnappingDragEnd(const Evt& evt, equation::Card* card) override;
    void Abort() override;
    // The slot lies outside the factor's product, which would otherwise come along.
    bool PinsDragToItsCard() const override { return m_Slot && m_Slot->IsOpen(); }
    void GetLEventRect(std::vector<engine::Rect>& rects) const override;
    void ResetSharedState() override { m_NbFactorsCollected = 0; }

    // Puts a card, or each card of a group, into the corner of whatever holds it.
    static void SetCardPosToNull(equation::Card* card);
    static void SetChildPosToNull(const equation::CardGroup* group);

    // Of the collection under way; tutorials follow the player by it.
    static inline int m_NbFactorsCollected = 0;

private:
    enum class State { Waiting, AddToSlot };

    bool CanExecuteWaiting(const Evt& evt, equation::Card* card);
    bool IsCardRegistered(const equation::Card* card) const;
    // The terms that haven't given their factor yet.
    equation::CardList TermsToCollect() const;
    void Collect(equation::Card* occurrence);

    void CreateSlotAppearsAnim();
    void HideSlot();
    void DrawFactorsHighlight();
    void HideFactorsHighlight();
    void EndCollection();

    // RlRuleFactorize3Product.cpp
    void StartFactorize();
    void AnimAndDoFactorize(actions::ActionPtr unblock);
    actions::ActionPtr MakeFaintCardsVanish() const;
    actions::ActionPtr DoFactorizeStep1();
    actions::ActionPtr MakeFlight() const;
    void DoFactorizeStep2();

    State m_State = State::Waiting;
    std::optional<FactorSlot> m_Slot;
    equation::Card* m_FactorCard = nullptr;  // a copy of the card that began the collection
    equation::CardList m_FaintCards;
    std::vector<actions::ActionPtr> m_LActionDrawFactor;
    actions::ActionPtr m_ActionHighlightFactors;
    bool m_HasStartedFading = false;

    // While the product is being built.
    equation::Card* m_CreatedFactor = nullptr;
    equation::CardGroupMult* m_ResultMult = nullptr;
};

}  // namespace rules
