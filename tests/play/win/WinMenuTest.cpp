/*
 * Checks the popups of both editions: which medal, stars, message and creature they show, when
 * these appear, and whether they stay inside the window. Each test builds a won level with a
 * chosen answer and number of moves, hooks the menu's OnGUI onto the bench, opens the menu and
 * reads the drawing after some time. Opening comes first; the Activate calls then release further
 * parts of the popup, which the second edition's tests use to separate its early parts from its
 * late ones.
 */
#include <gtest/gtest.h>

#include "board/SkelkTextureUtility.h"
#include "board/scenery/MthDecorAvatar.h"
#include "engine/core/Time.h"
#include "gui/app/ProfileContext.h"
#include "gui/text/FontManager.h"
#include "gui/text/TextManager.h"
#include "play/support/WonLevel.h"
#include "play/win/WinMenuWin2.h"
#include "play/win/WinMenuWin3.h"

namespace {

using namespace engine;
using namespace test;

constexpr int kBestCount = 2;
// Both answers are right, but the second keeps a 0 that the best solution does not have. With the
// default of kBestCount moves, the first earns all three stars.
const LevelText kTidy{.equation = "x = a", .bestSolution = "a", .bestCount = kBestCount};
const LevelText kUntidy{.equation = "x = a + 0", .bestSolution = "a", .bestCount = kBestCount};

struct Popup : WonLevel {
    explicit Popup(const LevelText& level, int moves = kBestCount, BenchSettings settings = {})
        : WonLevel(level, moves, settings) {
        Bench().AddHooks({{}, {}, [this] { menu.OnGUI(); }});
    }

    // Releases all parts in the same frame as the opening, so times measured from here hold for
    // the whole popup.
    void Show(int nextLevel = 0, bool levelChanged = false) {
        menu.Open(nextLevel, levelChanged);
        menu.ActivateHaloOpen();
        menu.ActivateMenuDisplay();
        menu.ActivateSkelkDisplay();
    }
    int Stars() { return static_cast<int>(Drawn().Pictures("etoile").size()); }
    bool Says(std::string_view key) { return Drawn().HasText(gui::TextManager::Instance().Get(key)); }

    play::WinMenuWin3 menu{Status()};
};

// The medal's number is one plus the stars on offer. One star is certain, the second needs a tidy
// answer, and the third needs at most kBestCount moves as well as a tidy answer: kUntidy in 1 move
// stays at one star with both on offer, kTidy in 3 moves gets two, and in 2 moves three. The stamp
// asks for fewer moves than the best count and for both stars on offer, so kTidy in 1 move has it
// only in the last case.
TEST(WinMenu, TheMedalShowsWhatCouldBeWonAndTheStarsWhatWas) {
    const struct {
        LevelText level;
        int moves;
        bool yumStar, movesStar;
        const char* medal;
        int stars;
        bool stamp;
    } cases[] = {
        {kTidy, 1, false, false, "Medal1", 1, false},  {kTidy, 1, true, false, "Medal2", 2, false},
        {kUntidy, 1, true, false, "Medal2", 1, false}, {kTidy, 1, false, true, "Medal3", 2, false},
        {kUntidy, 1, true, true, "Medal3", 1, false},  {kTidy, 3, true, true, "Medal3", 2, false},
        {kTidy, 2, true, true, "Medal3", 3, false},    {kTidy, 1, true, true, "Medal3", 3, true},
    };
    // A copy, because adjust is filled in here. The lambda refers to this copy, which outlives the
    // popup built from it.
    for (auto win : cases) {
        SCOPED_TRACE(testing::Message() << win.medal << " with " << win.stars);
        win.level.adjust = [&](auto& level) {
            level.m_ShowStarYum = win.yumStar;
            level.m_ShowStarNbCoup = win.movesStar;
        };
        Popup popup{win.level, win.moves};
        popup.Show();
        // Long enough for the stars and the button, which the next test expects within the first
        // second.
        popup.Bench().RunFor(2);
        EXPECT_TRUE(popup.Shows(win.medal));
        EXPECT_EQ(popup.Stars(), win.stars);
        EXPECT_EQ(popup.Says("Play.Yum"), win.yumStar || win.movesStar);
        EXPECT_EQ(popup.Shows("Stamp"), win.stamp);
        EXPECT_EQ(popup.Says("Win.BetterThanPossible"), win.stamp);
    }
}

TEST(WinMenu, StarsComeOnTheBeatAndThenTheButtonAtEveryWin) {
    Popup popup{kTidy};
    // The second round shows that Close resets the popup: stars, button and sounds must all come
    // again at the same times.
    for (int win = 0; win < 2; ++win) {
        const float start = Time::Now();
        popup.Show();
        EXPECT_FALSE(popup.menu.HasFinished());
        for (const int star : {1, 2, 3}) {
            ASSERT_TRUE(popup.Bench().RunUntil([&] { return popup.Stars() == star; }));
            // Stars are due at 0.2, 0.4 and 0.6 after the opening. The popup counts as finished
            // with the third, while the button follows only at 0.95.
            EXPECT_NEAR(Time::Now() - start, 0.2 * star, 0.04);
        }
        EXPECT_TRUE(popup.menu.HasFinished());
        ASSERT_TRUE(popup.Bench().RunUntil([&] { return popup.menu.IsButtonPlayerEnabled(); }));
        EXPECT_NEAR(Time::Now() - start, 0.95, 0.04);
        EXPECT_EQ(popup.TakeSounds(),
                  (Sounds{"A_SnapDetected_star_sound", "A_SnapDetected_star_sound", "A_3rd_star_sound"}));

        popup.menu.Close();
        // Shows looks at what was last drawn, so a frame has to pass before the closed popup can
        // be missing from it.
        popup.Bench().RunFrames();
        for (const char* picture : {"Medal3", "etoile", "BtnSuivant", "Scenes/WinMenu/Halo", "L1_01"}) {
            EXPECT_FALSE(popup.Shows(picture)) << picture;
        }
    }
}

TEST(WinMenu, ItStaysWholeAndItsButtonIsWhereItIsDrawnInAnyWindow) {
    // One move is fewer than the best count, which brings the stamp into the picture to be checked
    // as well.
    Popup popup{kTidy, 1};
    popup.Show();
    popup.Bench().RunFor(2);
    for (const auto& [width, height] : {std::pair{1024, 768}, {1366, 768}, {1920, 1080}, {2400, 1080}, {800, 600}}) {
        SCOPED_TRACE(width);
        popup.Bench().Resize(width, height);
        popup.Bench().RunFrames(3);
        const auto place = [&](const char* picture) { return popup.Drawn().Pictures(picture).at(0).Bounds(); };
        const Rect window{0, 0, static_cast<float>(width), static_cast<float>(height)};
        for (const char* picture : {"Medal3", "BtnSuivant", "Stamp", "L1_01"}) {
            // The upper left and lower right corners together prove that the whole picture is
            // inside.
            EXPECT_TRUE(window.Contains(place(picture).Position())) << picture;
            EXPECT_TRUE(window.Contains(place(picture).Position() + place(picture).Size())) << picture;
        }
        // The area that takes the click is kept apart from the drawn picture, and the two must
        // move together when the window changes.
        EXPECT_LT(Distance(popup.menu.m_RButtonPlayNext.Center(), place("BtnSuivant").Center()), 1);
        EXPECT_NEAR(place("Medal3").Center().x, window.Center().x, 1);
        EXPECT_NEAR(place("L1_01").Center().x, window.Center().x, 1);
    }
}

// Without growth, level n shows picture n + 1 but stops at L1_07, which both 6 and 9 give. With
// growth, it begins with picture n and ends with n + 1: 3 goes from L1_03 to L1_04, and 7 gets to
// L1_08. Growing from 0 has no picture to begin with and so starts at L1_01.
TEST(WinMenu, TheCreatureShowsItsStageOrGrowsIntoIt) {
    const struct {
        int nextLevel;
        bool grows;
        const char *first, *last;
    } cases[] = {
        {0, false, "L1_01", "L1_01"}, {6, false, "L1_07", "L1_07"}, {9, false, "L1_07", "L1_07"},
        {0, true, "L1_01", "L1_02"},  {3, true, "L1_03", "L1_04"},  {7, true, "L1_07", "L1_08"},
    };
    // One popup serves all cases without being closed, so each opening must replace the creature
    // and the growth of the one before.
    Popup popup{kTidy};
    for (const auto& [nextLevel, grows, first, last] : cases) {
        popup.Show(nextLevel, grows);
        popup.Bench().RunFor(0.5f);
        EXPECT_TRUE(popup.Shows(std::string("Skelks/") + first)) << first;
        // The flash must come within the limit if the creature grows, and must stay away for the
        // whole limit if it does not.
        EXPECT_EQ(popup.Bench().RunUntil([&] { return popup.Shows("eclair"); }, 1), grows);
        popup.Bench().RunFor(1);
        EXPECT_EQ(popup.Drawn().Pictures(last).at(0).Bounds().width, 440) << last;
    }
}

TEST(WinMenu, HalfSizeCreaturesServeSmallScreensAndMissingOnesDrawNothing) {
    Popup popup{kTidy};
    popup.Status().SetScreen(gui::AppStatusManager::Screen::Small);
    popup.Show();
    popup.Bench().RunFor(1);
    EXPECT_EQ(popup.Drawn().Pictures("SkelksDemi/L1_01").at(0).Bounds().width, 440);

    // No pictures are expected for this chapter. The popup must still reach its button, or the
    // player could not go on.
    board::SkelkTextureUtility::SetChapter(98);
    popup.Show();
    popup.Bench().RunFor(1);
    EXPECT_FALSE(popup.Shows("L1_01"));
    EXPECT_TRUE(popup.menu.IsButtonPlayerEnabled());
}

TEST(WinMenu, PracticeShowsTheTidyAnswerUnderTheTaskInPlaceOfTheCreature) {
    LevelText level = kUntidy;
    level.style = equation::CardType::Transparent;
    level.inLine = true;
    Popup popup{level};
    const auto timesDrawn = [&](const char* card) {
        return popup.Drawn().Pictures(equation::Cast<equation::CardElementString>(popup.CardAt(card))->Face()).size();
    };
    gui::ProfileContext::m_IsSideA = false;
    popup.Show();
    popup.Bench().RunFor(1);
    // Once on the table, once in the task, once in the answer.
    EXPECT_EQ(timesDrawn("x"), 3u);
    EXPECT_EQ(timesDrawn("a"), 3u);
    // The 0 is on the table and in the task, but the tidy answer leaves it out.
    EXPECT_EQ(timesDrawn("0"), 2u);
    EXPECT_FALSE(popup.Shows("L1_01"));
}

TEST(WinMenu, TheSecondEditionsThreeMessagesFitInOneSizeInEveryLanguage) {
    const WonLevel won{kTidy, kBestCount};
    for (const gui::LanguageInfo& info : gui::AllLanguages()) {
        won.Status().SetCurrentLanguage(info.language);
        const int size = play::WinMenuWin2::FindGoodSkinForMessage();
        EXPECT_GE(size, 1) << info.name;
        // The measurement depends on the font in use, so the size found for this language has to
        // be set first.
        gui::FontManager::UseFont(gui::FontManager::Type::Title, size);
        EXPECT_LE(play::WinMenuWin2::MeasureThreeMessages(), 380) << info.name;
    }
}

TEST(WinMenu, TheSecondEditionsPopupStaysWholeAndItsMessageOffThePictureInAnyWindow) {
    WonLevel won{kTidy, kBestCount};
    play::WinMenuWin2 menu;
    won.Bench().AddHooks({{}, {}, [&] { menu.OnGUI(); }});
    menu.Open(0, false);
    menu.ActivateMenuDisplay();
    won.Bench().RunFor(2);
    for (const auto& [width, height] : {std::pair{1024, 768}, {1280, 720}, {2400, 1000}, {800, 640}}) {
        SCOPED_TRACE(width);
        won.Bench().Resize(width, height);
        won.Bench().RunFrames(3);
        const Rect message = won.Drawn().FindText(gui::TextManager::Instance().Get("LevelComplete")).value().Bounds();
        const Rect picture = won.Drawn().Pictures("happySquirrel").at(0).Bounds();
        const Rect button = won.Drawn().Pictures("BtnSuivant").at(0).Bounds();
        EXPECT_GE(message.y, 0);
        EXPECT_LE(message.y + message.height, picture.y);
        EXPECT_LE(button.y + button.height, static_cast<float>(height));
    }
}

// Leftover cards are named before superfluous moves: the third case has both and speaks of the
// cards. Where the level offers no further stars, nothing is missing and the plain message stays.
TEST(WinMenu, TheSecondEditionSaysWhyAStarIsMissing) {
    const struct {
        LevelText level;
        int moves;
        bool hasStars;
        const char* message;
    } cases[] = {{kTidy, kBestCount, true, "LevelComplete"},
                 {kTidy, kBestCount + 1, true, "UselessMoves"},
                 {kUntidy, kBestCount + 1, true, "UselessCards"},
                 {kUntidy, kBestCount + 1, false, "LevelComplete"}};
    for (auto win : cases) {
        win.level.adjust = [&](auto& level) { level.m_ShowStarYum = level.m_ShowStarNbCoup = win.hasStars; };
        WonLevel won{win.level, win.moves};
        play::WinMenuWin2 menu;
        won.Bench().AddHooks({{}, {}, [&] { menu.OnGUI(); }});
        menu.Open(0, false);
        menu.ActivateMenuDisplay();
        won.Bench().RunFor(1);
        EXPECT_TRUE(won.Drawn().HasText(gui::TextManager::Instance().Get(win.message))) << win.message;
    }
}

TEST(WinMenu, TheSecondEditionRunsByItselfAndAnnouncesANewMove) {
    LevelText level = kTidy;
    level.adjust = [](auto& prototype) { prototype.m_NewPowerKey = "Play.Yum"; };
    WonLevel won{level, kBestCount + 1};
    play::WinMenuWin2 menu;
    auto& avatar = board::MthDecorAvatar::GetInstance();
    won.Bench().AddHooks({[&] { avatar.UpdateTextDisplay(); }, {}, [&] { menu.OnGUI(); }});

    menu.Open(0, false);
    won.Bench().RunFor(2);
    // Opening alone is enough for stars and button. Two stars, because the answer is tidy but took
    // one move too many. The picture and the speech wait for ActivateMenuDisplay.
    EXPECT_EQ(won.Drawn().Pictures("etoile").size(), 2u);
    EXPECT_TRUE(menu.m_RButtonPlayNext.Contains(won.Drawn().Pictures("BtnSuivant").at(0).Center()));
    EXPECT_FALSE(won.Shows("happySquirrel") || avatar.IsSpeaking()) << "in the middle of the box's meal";
    menu.ActivateMenuDisplay();
    won.Bench().RunFor(0.3f);
    EXPECT_TRUE(won.Shows("happySquirrel") && avatar.IsSpeaking());

    menu.Close();
    won.Bench().RunFrames(2);
    EXPECT_FALSE(avatar.IsSpeaking());
}

TEST(WinMenu, TheSecondEditionsAnnouncementLeavesTheWordOnTheLevelFree) {
    LevelText level = kTidy;
    level.adjust = [](auto& prototype) { prototype.m_NewPowerKey = "NewPower.ChangeSide"; };
    for (const auto& [width, height] : {std::pair{640, 480}, {1024, 768}, {1280, 960}, {2560, 1440}}) {
        // Each size gets a level of its own that starts in it, in contrast to the tests that
        // resize a running one.
        WonLevel won{level, kBestCount, {.width = width, .height = height}};
        play::WinMenuWin2 menu;
        won.Bench().AddHooks({{}, {}, [&] {
                                  menu.OnGUI();
                                  board::MthDecorAvatar::GetInstance().DrawSpeech();
                              }});
        menu.Open(0, false);
        menu.ActivateMenuDisplay();
        won.Bench().RunFor(2);
        const float frame = won.Drawn().Pictures("Dialog_Bg").back().rect.YMax();
        const Rect message = won.Drawn().FindText(gui::TextManager::Instance().Get("LevelComplete")).value().Bounds();
        // The lower edge of the speech frame may touch the message's upper edge but not pass it.
        EXPECT_LE(frame, message.y) << width;
    }
}

}  // namespace
