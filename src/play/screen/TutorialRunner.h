#pragma once

#include <memory>
#include <string>

namespace play {

// Runs the tutorial that a level names, one step at a time, for the play screen that owns it.
// This base knows no tutorial and does nothing; the game's runner is LevelTutorials.
class TutorialRunner {
public:
    virtual ~TutorialRunner() = default;

    // True freezes the level and hides its buttons; only the tutorial goes on.
    virtual bool IsBlocking() const { return false; }
    // There is a step, and it has not finished.
    virtual bool HasUnfinishedStep() const { return false; }
    // The board shows a move that the step has played, and will take back.
    virtual bool HasMoveOnBoard() const { return false; }
    // The step announces a new move with a banner over the board.
    virtual bool HasBanner() const { return false; }
    virtual bool HasHintTuto() const { return false; }

    virtual void StartTuto(const std::string& /*name*/) {}
    // A step is held back until the cards have come in.
    virtual void SetStepEnabled(bool /*enabled*/) {}
    // An undo has come back to the first equation.
    virtual void RestartTuto() {}
    // Any other undo.
    virtual void DoUndoTuto() {}
    virtual void DoHintTuto() {}
    // A question lies over the board. EndTuto ends this too.
    virtual void SetPaused(bool /*paused*/) {}
    virtual void EndTuto() {}

    virtual void FixedUpdate() {}
    // Only while it blocks, and after the end of a drag.
    virtual void Update() {}
    virtual void OnGUI() {}
};

// Bind one, and every play screen gets its runner from it, in place of the game's own.
class ITutorialRunnerFactory {
public:
    virtual ~ITutorialRunnerFactory() = default;

    // The running level and the decor exist by then, and outlive the runner.
    virtual std::unique_ptr<TutorialRunner> Create() = 0;
};

}  // namespace play
