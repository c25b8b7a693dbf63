#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "play/screen/ScPlayHelp.h"
#include "play/support/Table.h"
#include "shell/developer/LevelShortcut.h"
#include "shell/support/TestApp.h"

namespace test {

// The real game on its play screen, with the finger and the addresses of a Table:
//
//     PlayTable table{"1-1"};                  // or {"Practice/2-3"}, or {LevelText{"x + 0 = 2", "Kill0", "", "2"}}
//     table.Tap("0");
//     table.AwaitPopup();
class PlayTable : public Table {
public:
    using State = play::ScPlayHelp::State;

    // The cards have come in, and the level listens.
    explicit PlayTable(std::string_view place, BenchSettings settings = {});
    // Without a best solution of its own it gets 0.
    explicit PlayTable(LevelText level, BenchSettings settings = {});
    // On an app that the test starts itself. Nothing is run yet.
    explicit PlayTable(TestApp& app) : m_App(app) {}

    TestApp& Bench() const override { return m_App; }
    // Both raise an error when no play screen is in front.
    play::ScPlayHelp& Screen() const;
    play::LevelController& Level() const override { return *Screen().levelController; }
    // Also from the moment a win has been found: a gesture then returns at once.
    bool IsAtRest() const override;
    bool IsButtonActive(std::string_view name) const;
    // In device pixels. Raises an error unless the button is active.
    engine::Rect ButtonRect(std::string_view name) const;

    // Leaves whatever is in front for it.
    void Start(const LevelText& level) override;
    // Starts the game, which must not be running, on that level.
    void Open(const shell::LevelShortcut& shortcut);
    // Goes there from whatever scene is in front, without a fade. Returns after the first frame.
    void Enter(const shell::LevelShortcut& shortcut);
    // A level of the open chapter, by its index, as for a player who has switched the tutorials off.
    void StartWithoutTutorial(int index);
    // After any start of a level: until the cards have come in.
    void AwaitStart();
    // Until the win popup's play button can be pressed. Fails the test if it never can.
    void AwaitPopup();
    void PressPlayButton();

    // By its name in the button manager: "Back", "ReplayLevel", "UndoMove", "ShowSolution", "PlayPause", "Stop".
    // The beginning of a name will do: "BTValidation" and "BTCancel" answer a question. Doesn't settle.
    void PressButton(std::string_view name);
    // While the finger may hold a card. Needs the pointer kind Touch.
    void PressButtonWithOtherHand(std::string_view name);
    void Undo() override;
    void Restart();

    // To record a solution: StartRecording on a fresh level in a 4:3 window, play, and write the text that
    // StopRecording answers to assets/ under SolutionPath and ".txt".
    void StartRecording();
    std::string StopRecording();
    std::string SolutionPath() const;
    // Shows the level's solution, and runs until its last move has come to rest.
    void WatchSolution();

private:
    std::unique_ptr<TestApp> m_OwnApp;
    TestApp& m_App;
};

}  // namespace test
