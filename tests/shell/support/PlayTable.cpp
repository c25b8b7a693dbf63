/*
 * Brings the real game to a level on its play screen and works its buttons by name. The ways into
 * a level end in AwaitStart, which lets the cards come in and settles the table before a test goes
 * on. Screen looks up the scene in front at each call, so the table keeps no pointer to a screen
 * that a restart or a scene change has replaced. Places from the game are shifted by the picture's
 * corner in the window before a finger goes there.
 */
#include "shell/support/PlayTable.h"

#include <gtest/gtest.h>

#include "board/history/CardLineHistory.h"
#include "engine/core/Errors.h"
#include "engine/graphics/Screen.h"
#include "framework/scenes/SceneContext.h"
#include "gui/app/AppStatusManager.h"
#include "levels/ChapterManager.h"
#include "levels/ILevelBundleManager.h"
#include "play/screen/ScPlayableSelection.h"

namespace test {
namespace {

using namespace engine;
using shell::LevelShortcut;

constexpr float kDeafSecondsAtStart = 0.55f;
constexpr float kLongestSolution = 300;
// Less than the replay waits before it asks its question.
constexpr float kSecondsAfterLastMove = 0.5f;

// The first button in the manager's order wins, so a beginning that fits several names takes the
// earliest. Null if none fits.
gui::ButtonPtr FindButton(std::string_view name) {
    for (const gui::ButtonPtr& button : gui::ButtonManager::Instance().Buttons()) {
        if (button->m_BtName.starts_with(name)) return button;
    }
    return nullptr;
}

// The play screen refuses a level without one.
LevelText WithSolution(LevelText level) {
    if (level.bestSolution.empty()) level.bestSolution = "0";
    return level;
}

}  // namespace

// m_App refers to what m_OwnApp holds, so m_OwnApp has to stay the first of the two members.
PlayTable::PlayTable(std::string_view place, BenchSettings settings)
    : m_OwnApp(std::make_unique<TestApp>(settings)), m_App(*m_OwnApp) {
    Open(LevelShortcut::Parse(place));
}

PlayTable::PlayTable(LevelText level, BenchSettings settings)
    : m_OwnApp(std::make_unique<TestApp>(settings)), m_App(*m_OwnApp) {
    Open({.typed = WithSolution(std::move(level))});
}

play::ScPlayHelp& PlayTable::Screen() const {
    // The cast gives null for a missing scene as well as for one of another kind, and both end in
    // the same error.
    auto* screen = dynamic_cast<play::ScPlayHelp*>(play::ScPlayBase::m_CurrentScene.Get());
    return screen ? *screen : throw MissingObjectError("No play screen in " + m_App.SceneName());
}

bool PlayTable::IsAtRest() const {
    const board::CardLineHistory* panel = Screen().historyManager.get();
    // The order matters: outside of play, or while the panel waits for the answer to be handed in,
    // the table counts as resting and Table isn't asked. The panel may be null.
    return Screen().CurrentState() != State::Play || (panel && panel->AwaitsHandIn()) || Table::IsAtRest();
}

bool PlayTable::IsButtonActive(std::string_view name) const {
    const gui::ButtonPtr button = FindButton(name);
    return button && button->m_Activated;
}

Rect PlayTable::ButtonRect(std::string_view name) const {
    if (!IsButtonActive(name)) throw MissingObjectError("No active button " + std::string(name));
    // The button's rectangle counts from the picture's corner. With the picture 100 pixels from
    // the window's left edge, a button at 20 is touched at 120.
    return FindButton(name)->GetTrueRect().Moved(engine::Screen::PlaceInWindow().Position());
}

void PlayTable::Start(const LevelText& level) {
    Enter({.typed = WithSolution(level)});
    AwaitStart();
}

void PlayTable::Open(const LevelShortcut& shortcut) {
    shortcut.Start();
    AwaitStart();
}

void PlayTable::Enter(const LevelShortcut& shortcut) {
    // Taken before the unloading, because the parents are found through the scene that is about to
    // go.
    const Container::Parents parents{framework::SceneContext::Of(Scenes::Active())->GetParentContext()->GetContainer()};
    Scenes::Unload(Scenes::Active());
    framework::SceneContext::LoadScene(
        play::kPlayScene, LoadSceneMode::Additive,
        {.parents = parents, .extraBindings = [&](Container& container) { shortcut.InstallBindings(container); }});
    m_App.RunFrames();
}

void PlayTable::StartWithoutTutorial(int index) {
    auto& settings = m_App.Resolve<gui::AppStatusManager>();
    // There is only a toggle, so the setting is read first. Without that a second call would
    // switch the tutorials on again.
    if (settings.GetShowTutorial()) settings.ToggleShowTutorial();
    Screen().StartNextLevel(index);
    AwaitStart();
}

void PlayTable::AwaitStart() {
    // The wait comes before the question, since right after a start the level may not be there
    // yet.
    m_App.RunFor(kDeafSecondsAtStart);
    if (!Screen().HasLevel()) throw MissingObjectError("The level has not started");
    Settle();
}

void PlayTable::AwaitPopup() {
    EXPECT_TRUE(m_App.RunUntil([this] { return Screen().PlayButtonRect().has_value(); })) << Equation() << " is no win";
}

void PlayTable::PressPlayButton() {
    // Without a popup the optional is empty and value() throws, so AwaitPopup comes first.
    m_App.Tap(Screen().PlayButtonRect().value().Center() + engine::Screen::PlaceInWindow().Position());
}

void PlayTable::PressButton(std::string_view name) {
    m_App.Tap(ButtonRect(name).Center());
}

void PlayTable::PressButtonWithOtherHand(std::string_view name) {
    constexpr int kOtherFinger = 7;
    const Vector2 place = ButtonRect(name).Center();
    // Posted straight to the input under another pointer id, so the bench's own finger keeps what
    // it holds. The frames after each event let the game see the press before the release.
    for (const auto action : {PointerEvent::Action::Press, PointerEvent::Action::Release}) {
        Input::Post(PointerEvent{action, place, kOtherFinger});
        m_App.RunFrames(3);
    }
}

void PlayTable::Undo() {
    PressButton("UndoMove");
    Settle();
}

void PlayTable::Restart() {
    PressButton("ReplayLevel");
    AwaitStart();
}

void PlayTable::StartRecording() {
    Level().m_Recoder.StartRecord();
    // A replay begins with its level, whose cards need this long to find their places.
    m_App.RunFor(1);
}

std::string PlayTable::StopRecording() {
    Level().m_Recoder.StopRecord();
    return Level().m_Recoder.ToText();
}

std::string PlayTable::SolutionPath() const {
    return play::LevelRecorder::ShippedPath(m_App.Resolve<levels::ILevelBundleManager>().GetCurrentLevelBundleKey(),
                                            m_App.Resolve<levels::ChapterManager>().currentChapterId,
                                            Screen().m_CurrentLevelIntIdx);
}

void PlayTable::WatchSolution() {
    Screen().PlaySolution();
    // An assertion leaves the method here, so without a solution nothing waits for a reader.
    ASSERT_TRUE(Screen().IsShowingSolution()) << "There is no " << SolutionPath();
    EXPECT_TRUE(m_App.RunUntil([this] { return Screen().m_Reader->ReadIsFinished(); }, kLongestSolution));
    // The reader has finished once the last move is given, but its cards may still be on their
    // way.
    m_App.RunUntil([this] { return Level().m_State == board::RunningLevel::State::Waiting; });
    m_App.RunFor(kSecondsAfterLastMove);
}

}  // namespace test
