// The tools that go through the game's levels without a player.

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/app/CommandLine.h"
#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/files/Files.h"
#include "levels/ChapterBank.h"
#include "levels/LevelBank.h"
#include "levels/LevelBundleManager2.h"
#include "levels/LevelPrototype.h"
#include "leveltools/testers/ScTest.h"
#include "play/support/MoveTable.h"
#include "shell/support/TestApp.h"
#include "shell/support/TestChapter.h"

namespace test {
namespace {

using leveltools::ScTest;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

// Fewer frames for the same stretch of game time keep the long runs short.
constexpr BenchSettings kFewFrames{.framesPerSecond = 15};

// Cuts off the first field, which holds the index and the ID. Without a semicolon find gives npos,
// npos + 1 wraps to 0, and the whole line comes back.
std::string Verdict(const LevelText& text) {
    const std::string line = ScTest::ApplyTest(*MakeLevel(text), 1);
    return line.substr(line.find(';') + 1);
}

TEST(SolverTest, ComparesWhatItFindsWithTheBestSolution) {
    const TestBench bench;
    // The fields are the equation, the best solution, what the solver found, and the verdict.
    // Without a best solution there is no verdict, and an unsolvable equation ends the line with
    // those words.
    EXPECT_EQ(Verdict({"x + a = b", "", "", "b + -a"}), "x+a=b;(b+-a);(b+-a);TRUE;");
    EXPECT_EQ(Verdict({"x + a = b", "", "", "a + -b"}), "x+a=b;(a+-b);(b+-a);FALSE;");
    EXPECT_EQ(Verdict({"x + a = b", "", "", ""}), "x+a=b;Pas de best solution;(b+-a);");
    EXPECT_THAT(Verdict({"x*x = 4", "", "", "2"}), EndsWith("UNSOLVABLE EQUATION"));
}

TEST(SolverTest, SolvesEveryShippedLevel) {
    const TestBench bench;
    levels::LevelBundleManager2 bundles;
    int count = 0;
    for (const std::string& key : bundles.GetLevelBundleKeys()) {
        bundles.SetLevelBundle(key);
        levels::ChapterBank chapters{bundles};
        chapters.Initialize();
        for (const levels::ChapterPrototype& chapter : chapters.chapters) {
            levels::LevelBank bank{bundles};
            bank.LoadChapter(chapter);
            for (int index = 0; index < bank.NbLevels(); ++index, ++count) {
                const auto level = bank.LoadLevelById(bank.FindLevelId(index), levels::Decode::WithEquation);
                // A level without a best solution would fail here too, as its line never gets a
                // verdict.
                EXPECT_THAT(ScTest::ApplyTest(*level, index + 1), HasSubstr("TRUE")) << level->m_FullName;
            }
        }
    }
    // Empty bundles would let the loops pass without checking anything, so the number of levels is
    // checked as well.
    EXPECT_GT(count, 200);
}

TEST(SolverTest, WritesALineForEachLevelAndTheRateOfEachChapter) {
    TestApp app;
    // All three levels solve to a, but the second claims b as its best solution. That makes 2 of 3
    // right, and 66.67 is cut to 66 rather than rounded to 67.
    AddChapter(app, {TwoZeros(), TwoZeros({{"bestSolution", {"C2"}}}), TwoZeros()});
    app.Start("ScTest");
    EXPECT_THAT(app.Drawn().Texts(), testing::Contains(HasSubstr("Chapitre 1 Resultat -> 66% TRUE")));
    const std::string table = engine::Files::Read(app.UserFolder() / "Target/Test.csv");
    EXPECT_THAT(table,
                testing::StartsWith("Chapitre -> 1 (Classique) :\nIndex-> 1     ID-> 00;x+0=a+0;(a);(a);TRUE;\n"));
    EXPECT_THAT(table, HasSubstr("Result;--;--;--;66% TRUE\nChapitre -> 2"));
}

TEST(PlayThroughTest, PlaysTheTickedChaptersAndThenShowsTheResults) {
    TestApp app(kFewFrames);
    app.Start("ScTest2");
    const auto push = [&](std::string_view words) {
        app.Tap(app.Drawn().FindText(words)->Center());
        app.RunFor(0.5f);
    };
    // With no chapter ticked, Start leaves the scene where it is.
    push("Start");
    EXPECT_EQ(app.SceneName(), "ScTest2");
    // Ticked in reverse on purpose: the results below must follow the order of the chapters, not
    // that of the ticks.
    push("Chapter 4");
    push("Chapter 2");
    push("Start");
    // Seeing the play scene first matters, because ScTest2 is still current and the next wait
    // would otherwise be met at once.
    ASSERT_TRUE(app.RunUntilScene("MathPlay"));
    ASSERT_TRUE(app.RunUntilScene("ScTest2", 3600));
    push("Export");
    const std::string results = engine::Files::Read(app.UserFolder() / "Target/SolutionTest.xml");
    EXPECT_LT(results.find("Chapter 2 - lvl 13 :TRUE"), results.find("Chapter 4 - lvl 0 :TRUE"));
    EXPECT_THAT(results, testing::Not(HasSubstr("FALSE")));
}

// A game with the first chapter alone. Before it starts.
void KeepOneChapter(TestApp& app) {
    const engine::Json chapters = engine::ParseJson(*engine::Resources::LoadText("LevelCV2/ChapterBk"));
    // The single entry stays inside an array, the form that the shipped list has, and its contents
    // are unchanged.
    app.AddResource("LevelCV2/ChapterBk.txt", engine::Json::array({chapters[0]}).dump());
}

TEST(BatchReplay, FailsForAChapterThatCannotBeOpenedAndQuitsOnlyForAScript) {
    for (const bool isScript : {true, false}) {
        TestApp app(kFewFrames);
        KeepOneChapter(app);
        // A lone brace is not valid JSON, so the chapter is listed but cannot be read.
        app.AddResource("LevelCV2/Chapter01.txt", "{");
        if (isScript) engine::CommandLine::Read(std::vector<std::string>{"-executeMethod"});
        app.Start("ScPlayAllHelp");
        // Without the script argument this wait runs to its limit and gives false. The exit code
        // then stays 0, though the error is logged in both cases.
        EXPECT_EQ(app.RunUntil(engine::Application::IsQuitting), isScript);
        EXPECT_EQ(engine::Application::ExitCode(), isScript ? -1 : 0);
        EXPECT_THAT(app.TakeErrors(), testing::Contains(EndsWith("solution recording for levels: Ch01-Lvl1")));
    }
}

TEST(JsonTest, ShowsWhatTheGameReadsAndHowItWritesThat) {
    TestApp app;
    app.Start("ScTestMiniJSON");
    app.RunFrames();
    // Other texts may be drawn as well; these show the values read and the same object written
    // back without spaces.
    EXPECT_THAT(app.Drawn().Texts(), testing::IsSupersetOf({"2 object(s)", "int 1, float 1.2", R"({"a":1,"b":1.2})",
                                                            "array [1,2], boolean true"}));
}

TEST(ScreenShots, ShowTheScenesAndEachLevel) {
    TestApp app({.width = 256, .height = 192, .framesPerSecond = 15});
    KeepOneChapter(app);
    // These two levels take the place of the first chapter's own, which is why C01L01 and C01L02
    // are the only level pictures below.
    AddChapter(app, {TwoZeros(), TwoZeros()});
    app.Start("ScreenShotManager");
    app.RunFor(30);
    // This is the only error allowed, and the scene it names still gets its picture.
    EXPECT_THAT(app.TakeErrors(), ElementsAre(HasSubstr("ScProfile2")));
    std::vector<std::string> pictures;
    // A directory is listed in no fixed order, so the names are compared unordered, and stem()
    // drops the extension.
    for (const auto& file : std::filesystem::directory_iterator(app.UserFolder() / "Target/Screenshots/English")) {
        pictures.push_back(file.path().stem().string());
    }
    EXPECT_THAT(pictures, testing::UnorderedElementsAre("Intro", "ScOption", "ScProfile2", "ScMenuChap", "ScMenuLevel1",
                                                        "C01L01", "C01L02", "ScVictory1", "ScVictory5", "ScAbout"));
}

}  // namespace
}  // namespace test
