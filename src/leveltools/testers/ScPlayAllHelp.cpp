/*
 * Drives the game by itself, as a state machine that Update moves on once its waits are over. The
 * menu states lead to MathPlay, where each level goes through NotPlaying, Playing and Waiting
 * before it is judged and the next one is loaded. After the last level of a chapter OpenChapter
 * moves on, and past the last chapter it calls Finish. Faults don't stop the run: they are
 * collected in m_LRecordError, which decides the exit code.
 */
#include <fmt/format.h>

#include <algorithm>
#include <span>
#include <string>
#include <vector>

#include "board/LevelFunc.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "gui/app/AudioManager.h"
#include "gui/app/PrefMgr.h"
#include "levels/ChapterBank.h"
#include "levels/LevelBank.h"
#include "levels/LevelPrototype.h"
#include "leveltools/ToolScene.h"
#include "leveltools/testers/QuitBatchModeUtility.h"
#include "leveltools/testers/SceneWalker.h"
#include "play/LevelController.h"
#include "play/screen/ScPlayHelp.h"
#include "shell/practice/Practice.h"

namespace leveltools {
namespace {

using namespace engine;
using gui::AudioManager;
using gui::PrefMgr;
using play::ScPlayHelp;

// The least that a replay is given, and then the time for its last card to land.
constexpr float kSecondsOfReplay = 5.2f;
constexpr float m_WaitForEndOfLevel = 3;

void FallSilent() {
    AudioManager::AddMusicVol(-10);
    AudioManager::AddSoundEffectVol(-10);
}

// None when a broken level has sent the player back to the menu.
ScPlayHelp* PlayScreen() {
    ScPlayHelp* const screen = Scenes::FindComponent<ScPlayHelp>();
    return screen && screen->HasLevel() ? screen : nullptr;
}

// Walks through the menus to the play screen, and replays the recorded solution of every level of a bundle there.
// It logs each one that is not won in time, or takes more moves than the level's best count. At the end it quits a
// program that a script has started, with 0 or, after any fault, with -1; otherwise the last scene stays.
class ScPlayAllHelp final : public SceneWalker {
public:
    // Chapters and levels count from 0. The start level holds for the first chapter only; later
    // ones begin at level 0. With m_RepeatLevelForever the level number stays put, so the run
    // doesn't come to its end by itself.
    struct Settings {
        int m_StartChapter = 0;
        int m_StartLevel = 0;
        bool m_RepeatLevelForever = false;
        bool m_PlayPracticeLevel = false;
    };

    explicit ScPlayAllHelp(Settings settings) : m_Settings(settings) {}

private:
    // The names are those of the scenes. There is no ScProfile3: the walk goes on without it.
    enum class State {
        Intro,
        ScMenuChapPractice,
        ScMenuLevelPractice,
        MathPlay,
        Max,
        ScProfile3,
        ScMenuChap,
        ScMenuLevel1
    };
    enum class PlayState { NotPlaying, Playing, Waiting };

    void Start() override;
    void Update() override;

    void UpdateStd();
    void UpdateChapterMenu();
    void UpdateMathPlay();
    void AdvanceToNextStateInSequence();

    // Past the last chapter the run is over.
    void OpenChapter(int index);
    bool HasReadAll() const;
    void JudgeLevel();
    void GoToNextLevel();
    void Finish();

    // Such as "Ch03-Lvl1".
    std::string CurrentChapterAndLevelAsString() const;
    void LogLevelError(std::string_view message);

    Settings m_Settings;
    State m_State = State::Intro;
    PlayState m_PlayState = PlayState::NotPlaying;
    // Set at the first step in the chapter menu, so that the chapter is opened one step later.
    bool m_ChapterPrepared = false;
    int m_CurrentChapter = 0;
    int m_CurrentLevel = 0;
    float m_StartWaitTime = 0;
    // One entry for each fault, so a level that fails both tests of JudgeLevel is in it twice.
    std::vector<std::string> m_LRecordError;
};

void ScPlayAllHelp::Start() {
    SceneWalker::Start();
    m_CurrentLevel = m_Settings.m_StartLevel;
}

void ScPlayAllHelp::Update() {
    switch (m_State) {
    case State::Intro:
    case State::ScProfile3:
    case State::ScMenuLevelPractice:
    case State::ScMenuLevel1: return UpdateStd();
    case State::ScMenuChapPractice:
    case State::ScMenuChap: return UpdateChapterMenu();
    case State::MathPlay: return UpdateMathPlay();
    case State::Max: return;
    }
}

// --- The way to the play screen

void ScPlayAllHelp::AdvanceToNextStateInSequence() {
    using enum State;
    static constexpr std::array m_stateSequencePracticeLevels{Intro, ScMenuChapPractice, ScMenuLevelPractice, MathPlay,
                                                              Max};
    static constexpr std::array m_stateSequenceOriginalLevels{Intro,        ScProfile3, ScMenuChap,
                                                              ScMenuLevel1, MathPlay,   Max};
    const std::span<const State> sequence = m_Settings.m_PlayPracticeLevel
                                                ? std::span<const State>(m_stateSequencePracticeLevels)
                                                : std::span<const State>(m_stateSequenceOriginalLevels);
    // The present state must be in the chosen sequence and must not be Max, which has no
    // successor. From Intro the practice walk goes to ScMenuChapPractice, the other to ScProfile3.
    m_State = *std::next(std::ranges::find(sequence, m_State));
}

void ScPlayAllHelp::UpdateStd() {
    if (!HasWaited(kSecondsPerStep)) return;
    AdvanceToNextStateInSequence();
    // The state has already moved on, so this loads the scene of the new one. The default is
    // MathPlay, reached from either level menu.
    switch (m_State) {
    case State::ScProfile3: LoadScene("ScProfile3"); break;
    case State::ScMenuChap: LoadScene("ScMenuChap"); break;
    case State::ScMenuChapPractice: LoadScene(PrefMgr::m_Game_MenuChapPractice); break;
    default: LoadLevel(m_CurrentLevel); break;
    }
    RestartClock();
    FallSilent();
}

void ScPlayAllHelp::UpdateChapterMenu() {
    if (!HasWaited(kSecondsPerStep)) return;
    RestartClock();
    // The first pass only prepares, and enters practice if that is asked for. The clock has been
    // restarted, so the second pass comes after another full wait.
    if (!std::exchange(m_ChapterPrepared, true)) {
        if (m_Settings.m_PlayPracticeLevel) shell::EnterPractice(Services());
        return;
    }
    // Must come before OpenChapter, which may set Max when no chapter is left. Advancing after
    // that would step past the end of the sequence.
    AdvanceToNextStateInSequence();
    OpenChapter(m_Settings.m_StartChapter);
    if (m_State != State::Max) {
        LoadScene(m_Settings.m_PlayPracticeLevel ? PrefMgr::m_Game_MenuLevelPractice : "ScMenuLevel");
    }
}

// StartChapter answers with the chapter it opened, which may be later than the one asked for. If 2
// is asked for and 4 opens, 2 and 3 are logged as faults. m_CurrentChapter is the loop's counter
// because LogLevelError takes the chapter's name from it, and it ends at the opened one.
void ScPlayAllHelp::OpenChapter(int index) {
    const int opened = StartChapter(index);
    for (m_CurrentChapter = index; m_CurrentChapter < opened; ++m_CurrentChapter) {
        LogLevelError("The chapter can't be opened");
    }
    if (opened >= Services().Resolve<levels::ChapterBank>().GetNbChapter()) Finish();
}

// --- The replays

void ScPlayAllHelp::UpdateMathPlay() {
    switch (m_PlayState) {
    case PlayState::NotPlaying:
        if (!HasWaited(kSecondsPerStep)) return;
        m_PlayState = PlayState::Playing;
        // Without a screen the level still goes through its waits, and JudgeLevel then records the
        // fault.
        if (ScPlayHelp* const screen = PlayScreen()) screen->PlaySolution();
        return;
    case PlayState::Playing:
        if (!HasWaited(kSecondsOfReplay) || !HasReadAll()) return;
        m_PlayState = PlayState::Waiting;
        // This last wait has a start time of its own, apart from the walker's clock.
        m_StartWaitTime = Time::Now();
        return;
    case PlayState::Waiting:
        if (Time::Now() < m_StartWaitTime + m_WaitForEndOfLevel) return;
        m_PlayState = PlayState::NotPlaying;
        JudgeLevel();
        GoToNextLevel();
    }
}

bool ScPlayAllHelp::HasReadAll() const {
    const ScPlayHelp* const screen = PlayScreen();
    // No screen counts as finished, or the run would wait here for good.
    return !screen || screen->m_Reader->ReadIsFinished();
}

// The two tests are separate, so a level can fail both. A missing screen fails the first and skips
// the second, which needs the prototype. With a best count of 5, 5 moves pass and 6 are a fault.
void ScPlayAllHelp::JudgeLevel() {
    const ScPlayHelp* const screen = PlayScreen();
    if (!screen || !board::LevelFunc::IsWon()) LogLevelError("Solver unable to solve level within timeout");
    if (screen && board::RunningLevel::GetNbMove() > screen->levelController->levelPrototype->m_BestCountPossible) {
        LogLevelError("Solver had more moves than expected");
    }
}

void ScPlayAllHelp::GoToNextLevel() {
    // When repeating, the left side is false and the level number isn't raised. Otherwise, with 10
    // levels, going on from 9 gives 10, and the next chapter begins at 0.
    if (!m_Settings.m_RepeatLevelForever && ++m_CurrentLevel >= levels::LevelBank::CountAllSubLevel()) {
        m_CurrentLevel = 0;
        OpenChapter(m_CurrentChapter + 1);
        // OpenChapter has finished the run, so there is no level to load.
        if (m_State == State::Max) return;
        FallSilent();
    }
    LoadLevel(m_CurrentLevel);
    // Gives the new level its full wait before PlaySolution.
    RestartClock();
}

// --- The verdict

void ScPlayAllHelp::Finish() {
    // Set first, because quit returns when no script started the program, and the updates then go
    // on.
    m_State = State::Max;
    if (m_LRecordError.empty()) {
        Log::Info("PlayHelp: no error found");
        QuitBatchModeUtility::quit(0);
    } else {
        Log::Error("PlayHelp: please check solution recording for levels: " + Join(m_LRecordError, ", "));
        QuitBatchModeUtility::quit(-1);
    }
}

std::string ScPlayAllHelp::CurrentChapterAndLevelAsString() const {
    // Shown from 1: chapter 2 and level 0 give "Ch03-Lvl1".
    return fmt::format("Ch{:02}-Lvl{}", m_CurrentChapter + 1, m_CurrentLevel + 1);
}

void ScPlayAllHelp::LogLevelError(std::string_view message) {
    // Only the place is kept for the final list; the message goes to the log now.
    m_LRecordError.push_back(CurrentChapterAndLevelAsString());
    Log::Error(fmt::format("PlayHelp: [{}] ERROR: {}", m_LRecordError.back(), message));
}

void AddTo(Scene& scene, ScPlayAllHelp::Settings settings) {
    scene.CreateObject("PlayAllHelp").AddComponent<ScPlayAllHelp>(settings);
}

// Both tools start at the first chapter and level without repeating, and differ only in the
// practice flag.
const ToolScene entry{"ScPlayAllHelp", [](Scene& scene) { AddTo(scene, {}); }};
const ToolScene practice{"ScPlayAllHelpPractice", [](Scene& scene) { AddTo(scene, {.m_PlayPracticeLevel = true}); }};

}  // namespace
}  // namespace leveltools
