// Plays the steps of solutions.json on the real play screen, and writes what the game's recorder saw to assets/.
// Each level is a test, since the fixtures report through GoogleTest; tools/levels/record runs them.

#include <gtest/gtest.h>

#include <cmath>
#include <fstream>

#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/core/Strings.h"
#include "shell/support/SolutionPlayer.h"

namespace {

using namespace engine;
using play::LevelRecorder;

// A replay shows the hand as the next event has it, so of a rest only the end is needed.
bool IsRestBefore(const LevelRecorder::InputInfo& event, const LevelRecorder::InputInfo& next) {
    return !event.m_DoEmit && !next.m_DoEmit && event.m_Pos == next.m_Pos && event.m_State == next.m_State;
}

// Whole units and milliseconds: the digits beyond them would be a third of the file.
Json Shortened(Json event) {
    for (const char* key : {"PosX", "PosY", "StartPosX", "StartPosY"})
        event[key] = std::lround(event[key].get<double>());
    for (const char* key : {"Time", "RecordTime"}) event[key] = std::round(event[key].get<double>() * 1000) / 1000;
    return event;
}

std::string SmallText(const LevelRecorder::Recording& recording) {
    Json events = Json::array();
    for (auto event = recording.begin(); event != recording.end(); ++event) {
        if (event + 1 == recording.end() || !IsRestBefore(event[0], event[1]))
            events.push_back(Shortened(event->ToJson()));
    }
    return events.dump();
}

std::vector<test::Solution> AllSolutions() {
    std::vector<test::Solution> solutions;
    for (const test::SolvedChapter& chapter : test::LoadSolutions()) {
        solutions.insert(solutions.end(), chapter.levels.begin(), chapter.levels.end());
    }
    return solutions;
}

class Record : public testing::TestWithParam<test::Solution> {};

TEST_P(Record, Level) {
    test::PlayTable table{GetParam().place};
    table.StartWithoutTutorial(table.Screen().m_CurrentLevelIntIdx);
    test::SolutionPlayer player{table};
    table.StartRecording();
    player.Play(GetParam());
    table.StopRecording();
    if (HasFailure()) return;

    const std::filesystem::path file = Resources::Root() / (table.SolutionPath() + ".txt");
    std::filesystem::create_directories(file.parent_path());
    EXPECT_TRUE(std::ofstream(file) << SmallText(table.Level().m_Recoder.Recorded()) << std::flush) << file;
}

INSTANTIATE_TEST_SUITE_P(, Record, testing::ValuesIn(AllSolutions()), [](const auto& level) {
    return ReplaceAll(ReplaceAll(level.param.name, " ", "_"), "-", "_");
});

}  // namespace
