#pragma once

#include <vector>

#include "rules/RlRuleBase.h"
#include "rules/moves/CardSelection.h"

namespace rules {

// The move of the card-creation tool: taps pick cards that belong together, and a tap on the tool's button fuses them.
// The new card goes into the deck and replaces those cards wherever they stand together, all for one move.
// When there is nothing to fuse, the button just leaves the tool.
class RlRuleCreateCard final : public RlRuleBase {
public:
    void Start() override;
    bool CanExecute(const Evt& evt, equation::Card* card) override;
    void ExecuteClic(const Evt& evt, equation::Card* card) override;
    // A finger that slips still taps the card where it lifts.
    bool ExecuteDragEnd(const Evt& evt, equation::Card* card) override;
    void DoCancel() override;
    void GUIDraw() override;
    void GetLEventRect(std::vector<engine::Rect>& rects) const override;

    // The corner of the tool's button, where it is tapped to finish.
    static engine::Vector2 GetPosRectOK() { return RectOK().Position(); }

    CardSelection m_Selection;
    // What the last validation made, until the next picking begins.
    equation::CardElementComplex* m_CardCpx = nullptr;

private:
    static engine::Rect RectOK();
    void Validate();

    float m_LastCanExecuteTime = 0;
};

}  // namespace rules
