#pragma once

#include <memory>
#include <optional>
#include <string>

#include "actions/Stopwatch.h"
#include "engine/core/Event.h"
#include "engine/core/Geometry.h"
#include "play/screen/SuspendedRules.h"

namespace gui {
class AppStatusManager;
}

namespace play {

class ActionAnimWinSousLevel3;
class ScPlayBase;
class WinMenuBase;

// Takes a level from its last move to the popup's play button: the box hops, is opened, eats the answer, and the
// stars fly in. It runs the level meanwhile, and stays in `Play` for as long as the equation is not solved.
// What a win is worth and where it leads is for its screen to say.
class WinSequence {
public:
    enum class State {
        Play,
        WinDetected,  // the box hops and waits for a tap; an undo still takes the win back
        AnimWin,      // the box eats
        MenuScore,    // the popup shows
    };

    // What the win does for the chapter's creature.
    struct Growth {
        int stage = 0;
        bool isNewStage = false;
    };

    WinSequence(ScPlayBase& screen, const gui::AppStatusManager& status);
    WinSequence(const WinSequence&) = delete;
    ~WinSequence();

    State CurrentState() const { return m_State; }
    // From here on nothing can change the result.
    bool IsScored() const { return m_State == State::AnimWin || m_State == State::MenuScore; }
    // In device pixels; none until it can be pressed.
    std::optional<engine::Rect> PlayButtonRect() const;

    // For each new attempt.
    void Start(Growth growth);
    // Before the attempt's cards go.
    void End();
    void GiveRulesBack() { m_SuspendedRules.ResetRulesStatus(); }

    // Once a frame in `Play`, unless the win is not to count.
    void LookForWin();
    // Once a frame.
    void Update();
    // Draws the level, and whatever the win adds to it.
    void OnGUI();

    // The level's result has been computed.
    engine::Event<> Scored;
    engine::Event<> PopupShown;

private:
    bool IsInBalance();
    bool HasBoardComeToRest();
    void WinDetected();
    void WaitForTapOnBox();
    void StartMenuWin();
    void PlayEndAnimation();

    ScPlayBase& m_Screen;
    State m_State = State::Play;
    Growth m_Growth;
    actions::Stopwatch m_SinceWin;
    // The line that the checker has seen last, and what it said.
    std::string m_WeighedLine;
    bool m_IsInBalance = false;
    SuspendedRules m_SuspendedRules;
    std::unique_ptr<WinMenuBase> m_Menu;
    std::unique_ptr<ActionAnimWinSousLevel3> m_ActionAnimWinSousLevel;
};

}  // namespace play
