/*
 * Plays the practice menus with a simulated finger and checks what each gesture leads to. A test
 * opens a scene in the fixture's MenuApp, lets it run, and then reads drawn positions, the scene
 * reached or the stored progress. Where it needs other chapters or levels, it puts an edited copy
 * over the shipped file, and does so before the scene starts.
 */
#include <gmock/gmock.h>

#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "gui/app/ProfileContext.h"
#include "levels/ChapterManager.h"
#include "levels/LevelBank.h"
#include "shell/developer/LevelShortcut.h"
#include "shell/menus/ScMenuChapBase.h"
#include "shell/support/MenuApp.h"

namespace test {
namespace {

using namespace engine;

class PracticeMenus : public testing::Test {
protected:
    void OpenNamelessChapters(int count) {
        // Builds the list from count copies of the first shipped chapter. Without a name a tile is
        // titled by its number, which is how the swipe test can look for "Chapter 7".
        Json chapter = ParseJson(*Resources::LoadText("LevelPractice/ChapterBk")).at(0);
        chapter.erase("name");
        app.AddResource("LevelPractice/ChapterBk.txt", Json(count, chapter).dump());
        app.Start("ScMenuChapPractice");
    }

    MenuApp app;
};

TEST_F(PracticeMenus, ChaptersThatFitDoNotScroll) {
    OpenNamelessChapters(3);
    const Vector2 before = app.Where("Tile");
    app.Drag({600, 200}, {100, 200});
    app.RunFor(1);
    EXPECT_EQ(app.Where("Tile"), before);
    EXPECT_EQ(shell::ScMenuChapBase::m_T, 0);
}

TEST_F(PracticeMenus, TheLastOfManyChaptersIsReachedByASwipeAndOpenFromTheStart) {
    OpenNamelessChapters(7);
    app.Drag({1000, 200}, {20, 200});
    app.RunFor(2);
    app.Tap(app.Drawn().FindText("Chapter 7")->Center());
    app.ArriveIn("ScMenuLevelPractice");
    // Ids count from 0, so the seventh chapter has the id 6.
    EXPECT_EQ(app.Resolve<levels::ChapterManager>().currentChapterId, 6);
}

TEST_F(PracticeMenus, TheListFollowsTheFingerAndOnlyATapPlays) {
    app.Start("ScMenuLevelPractice");
    const auto heightOfThird = [&] { return app.Drawn().FindText("3.").value().Center().y; };
    const float before = heightOfThird();
    app.Press({500, 600});
    app.MoveTo({500, 300});
    // The finger rests before it lets go, so that the distance compared is the drag alone: 600 -
    // 300 = 300, give or take 2.
    app.RunFor(0.5f);
    app.Release();
    app.RunFor(2);
    EXPECT_NEAR(heightOfThird(), before - 300, 2);

    app.Tap(Vector2{500, heightOfThird()});
    app.ArriveIn("MathPlay");
    EXPECT_EQ(gui::ProfileContext::Instance()->LevelToLoad(), app.Resolve<levels::LevelBank>().FindLevelId(2));
    app.EscapeTo("ScMenuLevelPractice");
}

TEST_F(PracticeMenus, AnEquationIsReadWhenItsRowComesIntoViewAndABrokenOneCostsOnlyItself) {
    Json chapter = ParseJson(*Resources::LoadText("LevelPractice/Chapter01"));
    // Index 5 is the sixth row. It is out of view at the start, so its error comes only with the
    // scroll, and "7." shows that the rows behind it are still drawn.
    chapter["levels"][5]["config"].erase("rules");
    app.AddResource("LevelPractice/Chapter01.txt", chapter.dump());
    app.Start("ScMenuLevelPractice");
    EXPECT_THAT(app.TakeErrors(), testing::IsEmpty());
    app.Drag({500, 740}, {500, 40}, 2);
    EXPECT_THAT(app.TakeErrors(), testing::SizeIs(1));
    EXPECT_TRUE(app.Drawn().HasText("7."));
}

TEST_F(PracticeMenus, TheOptionsStayInPracticeAndOnlyTheWayBackLeavesIt) {
    app.Start("ScMenuChapPractice");
    app.TapPicture("btnOptions");
    app.ArriveIn("ScOption");
    EXPECT_EQ(app.Progress().currentBundle, "Practice");
    app.EscapeTo("ScMenuChapPractice");
    app.EscapeTo("Intro");
    EXPECT_TRUE(gui::ProfileContext::m_IsSideA);
    EXPECT_EQ(app.Progress().currentBundle, "AppCV2");
}

TEST_F(PracticeMenus, AShortcutIntoPracticeLeadsBackToTheMainGame) {
    shell::LevelShortcut::Parse("Practice/1-1").Start();
    app.RunFor(2);
    for (const char* scene : {"ScMenuLevelPractice", "ScMenuChapPractice", "Intro"}) app.EscapeTo(scene);
    EXPECT_EQ(app.Progress().currentBundle, "AppCV2");
}

}  // namespace
}  // namespace test
