#pragma once

#include <string>

#include "actions/ActionBase.h"
#include "board/RunningLevel.h"

namespace play {

class InputInfoReader;

// What a level needs of the screen that shows it. Only the actions and the gestures are a must:
// a host that leaves the rest alone runs the bare game, without tutorial, scenery or history panel.
class LevelHost {
public:
    enum class Mode {
        Game,
        Replay,    // a recording plays, and needs the cards in place from the start
        PlayTest,  // the level editor tries its level out
        Edition,   // the level editor changes its level
    };

    virtual ~LevelHost() = default;

    // Give it LevelFunc::ComputeParentHood to run after each step.
    virtual actions::ActionManager& Actions() = 0;
    virtual gui::MouseController& Mouse() = 0;

    virtual Mode LevelMode() const { return Mode::Game; }
    // What plays in the place of the finger, while a recording does.
    virtual InputInfoReader* Replay() const { return nullptr; }

    // Starts the level's tutorial, held back, if the player wants tutorials. Answers the action that lets it go,
    // which runs when the cards have come in; or none.
    virtual actions::ActionPtr StartTutorial(const std::string& /*name*/) { return nullptr; }
    virtual bool IsTutorialRunning() const { return false; }
    // The line holds a move that is the tutorial's, and so must not be stored.
    virtual bool IsTutorialMoveOnBoard() const { return false; }
    // The tutorial's banner hangs where the level's words may have their place.
    virtual bool IsTutorialBannerShown() const { return false; }
    // While the bars show, input that was blocked stays blocked.
    virtual bool AreCinemaBarsShown() const { return false; }
    // How far the history panel has been pulled down.
    virtual float HistoryPanelOffset() const { return 0; }
    // The gesture that began there is for the panel and not for the cards.
    virtual bool IsForHistoryPanel(engine::Vector2 /*start*/) const { return false; }

    virtual void SetAvatarState(board::AvatarState /*state*/, equation::Card* /*card*/) {}
    virtual void OpenXEliminationPopup() {}
};

}  // namespace play
