#pragma once

#include "rules/RlRuleBase.h"
#include "rules/snapping/RlSnapTarget.h"

namespace rules {

// The base of moves that drop a card on one of several places: it finds the place under the finger, holds it
// while the finger wavers, and draws the beam. A move registers its places in CanExecute, after StartSnapTarget,
// and acts on m_RSTFound in ExecuteSnappingDragEnd. A release elsewhere does nothing.
class RlRuleSnapTargetBase : public RlRuleBase {
public:
    using Orientation = RlSnapTarget::Orientation;

    // Areas over, beside and under a card.
    static engine::Rect On(const equation::Card* card);
    static engine::Rect LeftOf(const equation::Card* card);
    static engine::Rect RightOf(const equation::Card* card);
    static engine::Rect Under(const equation::Card* card);

    // A marking swoops in: its rectangle so many seconds after it first showed.
    static engine::Rect DoZoomTarget(const engine::Rect& rect, float age);

    bool IsOneActivTarget() const;
    // Of the active targets within reach, the one whose centre is nearest. `prior` reaches a little farther.
    SnapTargetPtr FindSnapTargetAtPos(engine::Vector2 point, const SnapTargetPtr& prior = nullptr) const;

    void ExecuteDragStart(const Evt& evt, equation::Card* card) override;
    bool ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo& target) override;
    void ExecuteDragMoveSecondPass(const Evt& evt, const TargetInfo& target) override;
    void ExecuteSnappingDragMove(const Evt& evt) override;
    bool ExecuteDragEnd(const Evt& evt, equation::Card* card) override;
    void NonAutoAbortDrag() override { m_RSTFound = nullptr; }
    void GUIDrawSnap() override;
    void Abort() override;

    // Draws the areas of the snapped rule.
    static inline bool DebugSnap = false;

    equation::Card* m_CardStart = nullptr;
    SnapTargetPtr m_RSTFound;  // held, or held last
    SnapTargetList m_LSnapTarget;

protected:
    // Forgets the card and the targets of the last drag.
    void StartSnapTarget();
    SnapTargetPtr RegisterSnapTarget(const engine::Rect& area, equation::Card* card,
                                     Orientation orientation = Orientation::Complete);

private:
    SnapTargetPtr m_RSTFoundPrior;  // as of the last GUI pass
};

}  // namespace rules
