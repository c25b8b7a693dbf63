#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "leveltools/testers/SceneWalker.h"

namespace leveltools {

// Walks through the menus to the play screen, and replays the recorded solution of every level of a bundle there.
// It logs each one that is not won in time, or takes more moves than the level's best count. At the end it quits a
// program that a script has started, with 0 or, after any fault, with -1; otherwise the last scene stays.
class ScPlayAllHelp final : public SceneWalker {
public:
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
    void PlaySolution();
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
    bool m_ChapterPrepared = false;
    int m_CurrentChapter = 0;
    int m_CurrentLevel = 0;
    float m_StartWaitTime = 0;
    std::vector<std::string> m_LRecordError;
};

}  // namespace leveltools
