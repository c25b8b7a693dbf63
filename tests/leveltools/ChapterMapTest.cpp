// The chapter map, as a designer uses it.

#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/files/Files.h"
#include "equation/cards/CardLine.h"
#include "levels/LevelTools.h"
#include "leveltools/chapters/OpenChapter.h"
#include "leveltools/editor/ScPlayEditor2.h"
#include "play/support/MoveTable.h"
#include "shell/support/TestApp.h"

namespace test {
namespace {

using engine::Vector2;
using leveltools::OpenChapter;
using leveltools::ChapterFiles::FolderOf;
using testing::ElementsAre;
using testing::HasSubstr;

// The tools are pictures without words, so the tests find them by their place on the screen.
constexpr Vector2 kFinder{512, 30};
constexpr Vector2 kNodeTool{61, 130};
constexpr Vector2 kPencil{61, 207};
constexpr Vector2 kRubber{61, 268};
constexpr Vector2 kScissors{61, 345};
constexpr Vector2 kSwap{61, 422};
// The middles of the first icons of a chain.
constexpr Vector2 kFirst{174, 174};
// The icons zigzag: this one is 80 to the right of the first and 50 lower, and the third is back
// at the first one's height.
constexpr Vector2 kSecond{254, 224};
constexpr Vector2 kThird{334, 174};

// Runs the map scene in a test app over real chapter folders. The tests act by taps and keys, and
// judge by what is drawn and by what the files say.
class ChapterMap : public testing::Test {
protected:
    // A chapter "01" with a level for each equation, opened by hand.
    void Open(const std::vector<std::string>& equations) {
        OpenChapter::Open("01");
        for (const std::string& equation : equations) {
            auto level = MakeLevel({equation, "*"});
            // Each term is also listed by side in its text form, 0 being left and 1 right: "x = a"
            // puts x in the one list and a in the other.
            for (const auto& [side, terms] : {std::pair{0, &level->m_LLeftEqt}, std::pair{1, &level->m_LRightEqt}}) {
                for (equation::Card* term : level->m_EqtLine->Sides()[side]->GetLCardInGroup()) {
                    terms->push_back(term->ToStrPos());
                }
            }
            OpenChapter::m_LPto.push_back(std::move(level));
        }
        OpenChapter::SaveAndGenerateFiles();
        // Closed again before the scene starts, so that the map has to get the chapter from its
        // files and not from what is left in memory.
        OpenChapter::Close();
        Start();
        Choose("01");
    }

    void Start() {
        app.Start("ScCreateChapter");
        app.RunFor(1);
    }

    // Taps the middle of a text that is on the screen. If it is not there the test ends with its
    // name, instead of tapping at nothing and failing later for another reason.
    void Push(std::string_view words) {
        const auto text = app.Drawn().FindText(words);
        if (!text) throw engine::MissingObjectError("Nothing says " + std::string(words));
        app.Tap(text->Center());
        app.RunFor(0.5f);
    }

    // The first push selects a row and the second opens it. A single Push is therefore enough to
    // pick a chapter for deletion while another stays open.
    void Choose(std::string_view chapter) {
        Push(chapter);
        Push(chapter);
    }

    std::size_t CountNodes() const { return app.Drawn().Pictures("btnLevelOpen").size(); }
    // The links are the only red.
    std::size_t CountLinks() const {
        return std::ranges::count(app.Drawn().commands, engine::Color{1, 0, 0, 1}, &engine::DrawCommand::color);
    }

    // Reads the chapter from its files each time, so it shows what was saved and not what the map
    // holds.
    static std::vector<std::string> SavedEquations() {
        std::vector<std::string> equations;
        for (const auto& level : leveltools::ChapterFiles::ComputeLvlPtoListFromChapter(FolderOf("01"))) {
            equations.push_back(level->m_EqtLine->Print());
        }
        return equations;
    }

    TestApp app;
};

TEST_F(ChapterMap, LeadsFromANewChapterToItsLevelsAndBack) {
    Start();
    Push("Nouveau");
    Push("01");
    Push("Creation Eqt");
    ASSERT_TRUE(app.RunUntilScene("MathPlay"));
    EXPECT_TRUE(engine::Scenes::FindComponent<leveltools::ScPlayEditor2>());
    // The editor learns which chapter to work on through this static member, set before the scene
    // changes.
    EXPECT_EQ(levels::LevelTools::m_CurrentChapter, FolderOf("01"));

    app.RunFor(1);
    app.PressKey(engine::Key::Escape);
    ASSERT_TRUE(app.RunUntilScene("ScCreateChapter"));
    app.RunFor(1);
    // This button is only there while a chapter is open, so the way back has opened the same
    // chapter again.
    EXPECT_TRUE(app.Drawn().HasText("Creation Eqt"));
}

TEST_F(ChapterMap, CopiesTheChosenChapterAndDeletesNoOther) {
    const auto chapters = [] { return leveltools::ChapterFiles::FolderNames(leveltools::ChapterFiles::Root()); };
    Open({"x = a"});
    app.Tap(kFinder);
    app.RunFor(0.5f);
    // From the levels of the open one back to the list, and there once.
    Choose("01");
    Push("Dupliquer");
    EXPECT_THAT(chapters(), ElementsAre("01", "02"));
    EXPECT_EQ(CountNodes(), 1);

    // One push only: "01" is selected while the copy remains the open chapter. The deletion must
    // go by the selection.
    Push("01");
    Push("Supprimer");
    EXPECT_THAT(chapters(), ElementsAre("02"));
    EXPECT_EQ(CountNodes(), 1) << "the copy is still open";
}

TEST_F(ChapterMap, CanBeDrawnOnUntilItIsSaved) {
    Open({"x = a", "x = b"});
    EXPECT_EQ(CountNodes(), 2);
    EXPECT_EQ(CountLinks(), 1);

    // A tool stays in hand until it is tapped again. The cut is made halfway between two icons,
    // where nothing but the link lies.
    app.Tap(kScissors);
    app.Tap((kFirst + kSecond) / 2);
    app.Tap(kScissors);
    app.RunFrames();
    EXPECT_EQ(CountLinks(), 0);

    app.Tap(kNodeTool);
    app.Tap(kPencil);  // not while another tool is in use
    app.Tap({600, 500});
    app.Tap({100, 660});  // a button, and no place for a node
    app.Tap(kNodeTool);
    app.RunFrames();
    EXPECT_EQ(CountNodes(), 3);
    EXPECT_TRUE(app.Drawn().HasText("No File"));

    // Links the second icon to the node just made at the same spot, in the order of the taps.
    app.Tap(kPencil);
    app.Tap(kSecond);
    app.Tap({600, 500});
    app.Tap(kPencil);
    app.RunFrames();
    EXPECT_EQ(CountLinks(), 1);

    // The second tap hits empty ground and does nothing. The first icon had lost its link to the
    // scissors, so the new link survives its removal.
    app.Tap(kRubber);
    app.Tap(kFirst);
    app.Tap({400, 600});
    app.Tap(kRubber);
    app.RunFrames();
    EXPECT_EQ(CountNodes(), 2);
    EXPECT_EQ(CountLinks(), 1);

    Push("Save");
    EXPECT_EQ(CountNodes(), 2);
    EXPECT_FALSE(app.Drawn().HasText("No File"));
    // Rubbing out a node does not delete its level. Both equations are still there, and after
    // saving the two nodes stand for the two levels again.
    EXPECT_THAT(SavedEquations(), ElementsAre("x=a", "x=b"));
}

TEST_F(ChapterMap, SwapsTwoLevelsInTheFilesToo) {
    Open({"x = a", "x = b", "x = c"});
    // The first round swaps a and c. The second swaps the first level with itself, which must
    // change nothing, so c, b, a remains.
    for (const Vector2 other : {kThird, kFirst}) {
        app.Tap(kSwap);
        app.Tap(kFirst);
        app.Tap(other);
        app.RunFrames();
    }
    EXPECT_THAT(SavedEquations(), ElementsAre("x=c", "x=b", "x=a"));

    // A node whose id is that of no level.
    app.Tap({208, 180});
    // Replaces the node's id by 7, while the chapter has only levels 0 to 2. Swapping such a node
    // has no level to move and must leave the files alone.
    app.PressKey(engine::Key::Backspace);
    app.Type("7");
    app.RunFrames();
    EXPECT_TRUE(app.Drawn().HasText("No File"));
    app.Tap(kSwap);
    app.Tap(kFirst);
    app.Tap(kSecond);
    app.RunFrames();
    EXPECT_THAT(SavedEquations(), ElementsAre("x=c", "x=b", "x=a"));
}

TEST_F(ChapterMap, NamesABrokenChapterAndLeavesItAlone) {
    engine::Files::WriteSafely(FolderOf("01") / "ChapterData.txt", "{");
    Start();
    Choose("01");
    EXPECT_THAT(app.TakeErrors(), ElementsAre(HasSubstr("01/ChapterData.txt")));
    EXPECT_THAT(app.Drawn().Texts(), testing::Contains(HasSubstr("ChapterData.txt")));
    // The list of chapters is still up and no chapter counts as open, so the designer can go on
    // with another one.
    EXPECT_TRUE(app.Drawn().HasText("Nouveau"));
    EXPECT_FALSE(app.Drawn().HasText("Creation Eqt"));
}

}  // namespace
}  // namespace test
