/*
 * Plays the remaining endings on won levels and checks where they leave cards, sounds and
 * particles. An ending gets its card first, is then started, and advances only when it is called
 * again. Most tests make that call inside the condition they wait on, while the last one hooks it
 * onto the bench.
 */
#include <gtest/gtest.h>

#include "board/scenery/PlayScenery.h"
#include "engine/core/Time.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Scenes.h"
#include "play/support/WonLevel.h"
#include "play/win/ActionAnimExplosion.h"
#include "play/win/ActionAnimWinLevel.h"
#include "play/win/ActionAnimWinSousLevel1.h"
#include "play/win/ActionAnimWinSousLevel2.h"

namespace {

using namespace engine;
using namespace test;

// OnGUI returns false once the ending is over, so the wait itself drives the ending and stops with
// it.
void PlayToItsEnd(WonLevel& level, play::ActionAnimWinSousLevel& ending) {
    ending.SetCard(level.CardAt("x"));
    ending.StartAction();
    EXPECT_TRUE(level.Bench().RunUntil([&] { return !ending.OnGUI(); }));
}

TEST(OtherEndings, TheFirstEatsRightAndWrongTermsAlike) {
    WonLevel level{{.equation = "x = a + b", .bestSolution = "a"}};
    play::ActionAnimWinSousLevel1 ending;
    PlayToItsEnd(level, ending);
    EXPECT_EQ(level.TakeSounds(), (Sounds{"A_CardsToBox", "A_CardsToBox", "A_SkelkEats"}));
    EXPECT_EQ(level.result.m_EmptySide->Count(), 1);
}

TEST(OtherEndings, TheSecondLaysTheBestSolutionOutAndMarksThePlayersTerms) {
    WonLevel level{{.equation = "x = a + c", .bestSolution = "a + b"}};
    board::FurnishPlayScene(Scenes::Active());
    // Counted after the scene is furnished, so that only emitters added by the ending make the
    // difference of two.
    const std::size_t emitters = Scenes::FindComponents<ParticleSystem>().size();
    play::ActionAnimWinSousLevel2 ending;
    PlayToItsEnd(level, ending);

    EXPECT_EQ(level.Equation(), "x + a + b = a + c");
    // The two copies of a mirror each other about the middle of the 1024 wide window: one at 300
    // would put the other at 724.
    EXPECT_NEAR(level.At("left:a").x, 1024 - level.At("right:a").x, 1);
    EXPECT_GT(Distance(level.At("left:b"), level.At("left:a")), 100);
    EXPECT_EQ(Scenes::FindComponents<ParticleSystem>().size(), emitters + 2);
}

TEST(OtherEndings, ThePlainestRestsInTheMiddle) {
    WonLevel level{{.equation = "x = a", .bestSolution = "a"}};
    play::ActionAnimWinLevel ending;
    ending.SetCard(level.CardAt("x"));
    ending.StartAction();
    const float start = Time::Now();
    ASSERT_TRUE(level.Bench().RunUntil([&] { return !ending.DoAction(); }));
    EXPECT_GT(Time::Now() - start, 1.5f);
    EXPECT_LT(Distance(level.At("x"), Vector2{512, 384}), 15);
}

TEST(OtherEndings, TheCreatureCanStandOnTheRightAtItsFullSizeAtOnce) {
    WonLevel level{{.equation = "x = a", .bestSolution = "a"}};
    play::ActionAnimExplosion growth{level.Status()};
    growth.StartAction(2, false);
    level.Bench().AddHooks({{}, {}, [&] { growth.OnGUI(); }});
    level.Bench().RunFrames(2);
    // Stage 2 draws L1_03, as stages count from zero. After two frames it already has its
    // texture's own width, centred at 768, the middle of the right half.
    const DrawCommand creature = level.Drawn().Pictures("Skelks/L1_03").at(0);
    EXPECT_NEAR(creature.Center().x, 768, 1);
    EXPECT_NEAR(creature.Bounds().width, creature.texture->Size().x, 1);
    EXPECT_FALSE(growth.IsFinished());
    level.Bench().RunFor(1.3f);
    EXPECT_TRUE(growth.IsFinished());
}

}  // namespace
