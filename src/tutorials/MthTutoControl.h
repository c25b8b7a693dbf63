#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "actions/ActionShowTexture.h"
#include "equation/cards/CardFwd.h"
#include "tutorials/MthTutoBase.h"

namespace tutorials {

// A key, a button or a finger is down, or has only just been lifted and may still become a tap.
bool IsPlayerTouching();

// A step that teaches one move on the live board. It announces the move, looks for cards to play it on, and keeps
// the moves that compete with it off until there are no such cards any more.
// Those moves then are on and not automatic, whatever the level had said; the next level sets all afresh.
class MthTutoControl : public MthTutoBase {
public:
    using RuleNames = std::vector<std::string_view>;

    explicit MthTutoControl(RuleNames competitors = {})
        : MthTutoBase(Type::InGameInfo), m_Competitors(std::move(competitors)) {}

    void StartAction() override;
    // False while the player touches the screen: the step must then do no more.
    bool DoAction() override;
    bool OnGUI() override;
    bool HasBanner() const override { return m_ActionNewPower != nullptr; }
    void SetEnabled(bool enabled) override;
    // In every fixed step in which the player touches the screen.
    void AbortAll() override { m_StartTime.Restart(); }

protected:
    // Whether the move is possible. It keeps the cards that it found.
    virtual bool FindCardsForAction() { return true; }
    virtual void SetRules(bool enabled);

    // Searches, unless the step is held back, and sets m_CanDoAction. A move that is possible no longer frees its
    // competitors.
    bool ComputeCanDoAction();

    // Shows for two seconds where a card enters or leaves the bracket: `row` is kNumerator or kDenominator.
    void CreateSlotAppearsAnim(equation::CardGroupAdd* bracket, bool row);
    void HideSlot();

    bool m_CanDoAction = false;
    bool m_ShowNewPowerMsg = true;

private:
    RuleNames m_Competitors;
    actions::ActionPtr m_ActionNewPower;
    std::shared_ptr<actions::ActionShowTexture> m_ActionShowSlot;
};

}  // namespace tutorials
