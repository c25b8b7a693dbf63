/*
 * Runs the ending of a won level frame by frame and checks its pictures, flags and sounds. The
 * fixture starts the animation in its constructor and hooks OnGUI onto the bench, so the frames
 * that a test runs also drive the animation. Tests wait for a picture or for the popup flag, then
 * look at the latest drawing and at the state of the cards.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/graphics/Texture.h"
#include "gui/app/PrefMgr.h"
#include "gui/text/TextManager.h"
#include "play/support/WonLevel.h"
#include "play/win/ActionAnimWinSousLevel3.h"

namespace {

using namespace engine;
using namespace test;
using equation::CardType;

// The end animation, just started on a won level.
struct Feast : WonLevel {
    explicit Feast(const LevelText& level, BenchSettings settings = {}) : WonLevel(level, 0, settings) {
        animation.SetCard(box);
        animation.StartAction();
        Bench().AddHooks({{}, {}, [this] { animation.OnGUI(); }});
    }

    // False means that the limit of 8 ran out. A test that expects no picture plays on to that
    // limit, so the checks after it see the ending at that later moment.
    bool RunUntilShown(std::string_view picture) {
        return Bench().RunUntil([&] { return Shows(picture); }, 8);
    }
    bool RunUntilPopup() {
        return Bench().RunUntil([&] { return animation.m_CanShowMenuWin; });
    }

    equation::Card* box = CardAt("x");
    play::ActionAnimWinSousLevel3 animation;
};

TEST(Feast, TheBoxEatsARightAnswerAndThenCallsThePopup) {
    // The second frame rate catches steps that count frames instead of time. The tolerance of 0.1
    // below is three frames at 30 per second.
    for (const int framesPerSecond : {30, 60}) {
        Feast feast{{.equation = "x = a + 2*b", .bestSolution = "a + 2*b"}, {.framesPerSecond = framesPerSecond}};

        ASSERT_TRUE(feast.RunUntilShown("Yum"));
        EXPECT_TRUE(feast.animation.m_CanDisplayOpenBoxHalo);
        EXPECT_FALSE(feast.animation.m_CanShowMenuWin);
        EXPECT_TRUE(feast.Drawn().HasText(gui::TextManager::Instance().Get("Play.Yum")));

        const float yum = Time::Now();
        ASSERT_TRUE(feast.RunUntilPopup());
        EXPECT_NEAR(Time::Now() - yum, 1, 0.1f);
        EXPECT_TRUE(feast.animation.m_CanShowSkelk);
        EXPECT_EQ(feast.result.m_PlayerSolution->Count(), 0);

        EXPECT_FALSE(feast.RunUntilShown("FondWin"));
        EXPECT_FALSE(feast.Shows("ClefOuvert"));
        EXPECT_EQ(feast.TakeSounds(), (Sounds{"A_SkelkEats", "A_CardsToBox", "A_CardsToBox", "A_Victory-SHORT"}));
    }
}

TEST(Feast, AWrongCardIsRefusedWhereItLiesAndSpoilsTheYum) {
    Feast feast{{.equation = "x = a + 0", .bestSolution = "a"}};
    // Taken before the first frame, because the solution is empty once the ending is over.
    const Vector2 zero = feast.At("0");

    ASSERT_TRUE(feast.RunUntilShown("Yeurk"));
    const Rect bubble = feast.Drawn().Pictures("Yeurk").front().Bounds();
    EXPECT_NEAR(bubble.Center().x, zero.x, 1);
    EXPECT_LT(bubble.YMax(), zero.y);

    EXPECT_FALSE(feast.RunUntilShown("Yum"));
    EXPECT_TRUE(feast.animation.m_CanShowMenuWin);
    EXPECT_EQ(feast.result.m_PlayerSolution->Count(), 0);
    EXPECT_EQ(std::ranges::count(feast.TakeSounds(), "A_WrongSolution-3000"), 1);
}

TEST(Feast, ARefusalAtTheTopOfTheScreenHangsUnderItsCard) {
    Feast feast{{.equation = "x = 0", .bestSolution = "a"}};
    equation::Card* zero = feast.CardAt("0");
    // This close to the top edge a bubble above the card would not fit, so its upper edge is
    // expected at the card's lower one.
    zero->m_WL2.y = 40;
    ASSERT_TRUE(feast.RunUntilShown("Yeurk"));
    EXPECT_NEAR(feast.Drawn().Pictures("Yeurk").front().Bounds().y, zero->m_WG2.YMax(), 1);
}

TEST(Feast, NothingIsChewedWhenNothingFlies) {
    // The first level holds only a wrong term, the second shows its left side alone. Both must
    // still reach the popup, and not even the refusal sound may be heard.
    const LevelText levels[] = {
        {.equation = "x = b", .bestSolution = "a"},
        {.equation = "x = a", .bestSolution = "a", .adjust = [](auto& level) { level.m_DisplayLeftSideOnly = true; }},
    };
    for (const LevelText& level : levels) {
        Feast feast{level};
        ASSERT_TRUE(feast.RunUntilPopup());
        EXPECT_EQ(feast.TakeSounds(), Sounds{}) << level.equation;
    }
}

TEST(Feast, APictureBoxNeverBlinksWhileItOpensAndChews) {
    Feast feast{{.equation = "x = a", .bestSolution = "a"}};
    // Plain fills use the white texture and are left out, since one across the box would hide a
    // missing picture.
    const auto isOverTheBox = [&](const DrawCommand& drawn) {
        return drawn.texture != Texture::White() && drawn.Bounds().Contains(feast.box->m_WG2.Center());
    };
    int framesWithoutBox = 0;
    ASSERT_TRUE(feast.Bench().RunUntil([&] {
        if (std::ranges::none_of(feast.Drawn().commands, isOverTheBox)) ++framesWithoutBox;
        return feast.animation.m_CanShowMenuWin;
    }));
    EXPECT_EQ(framesWithoutBox, 0);
    EXPECT_FALSE(feast.box->m_ShowCard);
}

TEST(Feast, ALetterBoxChewsByItself) {
    Feast feast{{.equation = "x = a", .bestSolution = "a", .style = CardType::Letter}};
    EXPECT_TRUE(feast.Bench().RunUntil([&] { return feast.box->m_ZL2.x > 1.15f; }));
    ASSERT_TRUE(feast.RunUntilPopup());
    EXPECT_TRUE(feast.box->m_ShowCard);
    // Plays on past the popup: the letter card is still shown when the popup is called and must be
    // hidden by the end of this wait.
    EXPECT_FALSE(feast.RunUntilShown("ClefOuvert"));
    EXPECT_FALSE(feast.box->m_ShowCard);
}

TEST(Feast, RaysShineForACreatureThatGrows) {
    Feast feast{{.equation = "x = a", .bestSolution = "a"}};
    feast.animation.m_DoSkelkTransform = true;
    ASSERT_TRUE(feast.RunUntilShown("FondWin"));
    EXPECT_TRUE(feast.animation.m_CanShowSkelk);
    feast.Bench().RunFor(4.1f);
    EXPECT_FALSE(feast.Shows("FondWin"));
}

TEST(Feast, TheSecondEditionRefusesWithAWord) {
    Feast feast{{.equation = "x = a + 0", .bestSolution = "a"}};
    // The edition changes after StartAction, so the animation has to look it up while it runs.
    gui::PrefMgr::SetGame(gui::PrefMgr::Game::Orvel);
    const std::string word = gui::TextManager::Instance().Get("Play.MissedCard");
    EXPECT_TRUE(feast.Bench().RunUntil([&] { return feast.Drawn().HasText(word); }));
    EXPECT_FALSE(feast.Shows("Yeurk"));
}

}  // namespace
