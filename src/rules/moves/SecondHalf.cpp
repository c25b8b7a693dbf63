#include "rules/moves/SecondHalf.h"

#include <utility>

#include "actions/ActionShowTexture.h"
#include "equation/catalogue/DrawPicture.h"
#include "rules/moves/Move.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace engine;
using namespace equation;
using gui::AppStatusManager;

namespace {

// The hand holds a floating card by its middle and takes it to another card, whose place and zoom it follows.
// The card floats for just as long as the action runs.
class ActionHandCarry final : public ActionCardBase {
public:
    ActionHandCarry(Card* card, const Card* goal, const HandTiming& timing)
        : ActionCardBase(card),
          m_Goal(goal),
          m_Timing(timing),
          m_PosStart(card->GetGlobalPos()),
          m_ZoomStart(card->m_ZG2) {}

    void StartAction() override {
        if (IsGoalOnBoard()) Float(m_Card);
        m_Clock.Restart();
    }

    bool DoAction() override {
        if (!IsGoalOnBoard()) return false;
        const float progress = m_Clock.Progress(m_Timing.carry);
        m_Card->m_WL2.SetPosition(Lerp(m_PosStart, m_Goal->GetGlobalPos(), progress));
        m_Card->m_ZL2 = Lerp(m_ZoomStart, m_Goal->m_ZG2, progress);
        if (!m_Clock.Reached(m_Timing.carry + m_Timing.rest)) return true;
        Unfloat(m_Card);
        return false;
    }

    bool OnGUI() override {
        if (const Texture* hand = RlRuleMgr::Instance().m_NonAutoHand) {
            DrawPicture(Rect::At(m_Card->m_WG2.Center(), hand->Size() * AppStatusManager::CardZoomFactor), hand);
        }
        return true;
    }

private:
    // An undo takes it away, and the floating card as well.
    bool IsGoalOnBoard() const { return LevelFunc::CardIsOnLeftBoard(m_Goal) || LevelFunc::CardIsOnRightBoard(m_Goal); }

    const Card* m_Goal;
    HandTiming m_Timing;
    Vector2 m_PosStart;
    Vector2 m_ZoomStart;
    Stopwatch m_Clock;
};

}  // namespace

ActionPtr BringByHand(const Card* deckCard, const Card* place, const HandTiming& timing) {
    return Serie({
        Make<ActionShowTexture>(RlRuleMgr::m_PosHandWaiting, deckCard->m_WG2.Center(),
                                AppStatusManager::GetCardZoomVector(), RlRuleMgr::Instance().m_NonAutoHand,
                                timing.reach),
        Make<ActionHandCarry>(CopyOnScreen(deckCard), place, timing),
    });
}

void Demonstrate(const RlRuleBase& rule, ActionPtr hands) {
    RunningLevel& level = *RunningLevel::instance;
    const auto& handsAtWork = RlRuleMgr::Instance().m_ShowHandCounter;
    level.Actions().Add(Serie({
        Make<ActionCounter>(ActionCounter::Change::Increase, handsAtWork),
        std::move(hands),
        Make<ActionCounter>(ActionCounter::Change::Decrease, handsAtWork),
        Make<ActionBlockInput>(rule.m_Name),
        Make<ActionRefreshBoard>(),
    }));
    // A refusal can ask for this at the start of a drag, and a level that goes on waiting lifts every block.
    level.EnterActionRunning();
}

}  // namespace rules
