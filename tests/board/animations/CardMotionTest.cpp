/*
 * Plays motions of single cards on a live level and samples place, zoom, angle or colour at chosen
 * frames. The fixture floats a card at (100, 100) above a settled equation, and Play adds an
 * action while handing it back, so a test can redirect, end or cancel it midway. Sixty frames make
 * a second, so 15 frames are a quarter of a one-second motion.
 */
#include <gtest/gtest.h>

#include "board/animations/Animations.h"
#include "board/support/TestLevel.h"
#include "engine/graphics/DrawList.h"
#include "equation/cards/Cards.h"

namespace board {
namespace {

using namespace actions;
using namespace engine;
using namespace equation;

// Compares by distance, so x and y share a single tolerance of 0.1, and prints the actual point on
// failure.
#define EXPECT_AT(point, x, y) EXPECT_NEAR(Distance(point, Vector2{x, y}), 0, 0.1f) << (point)

class CardMotionTest : public testing::Test {
protected:
    // The level settles first, so the terms have their places before a test aims at them. The
    // closing frame runs before any test body reads the card's global rectangle.
    CardMotionTest() {
        level.Settle();
        card->ComputeLocal();
        card->m_WL2.SetPosition({100, 100});
        Float(card);
        bench.RunFrames();
    }

    template <class Action, class... Args>
    std::shared_ptr<Action> Play(Args... args) {
        const auto action = Make<Action>(args...);
        level.Actions().Add(action);
        return action;
    }

    Vector2 Place() const { return card->m_WL2.Position(); }
    bool IsIdle() { return level.Actions().GetNbAction() == 0; }

    // The order counts: the level is built with the bench, and members are destroyed in reverse,
    // so the bench outlives it.
    test::TestBench bench;
    test::TestLevel level{bench, "Key; C1; C2 = N2"};
    CardElementString* card = MakeCard<CardElementString>("a", CardType::Pokemon);
};

TEST_F(CardMotionTest, AZoomMovesEvenlyAndMakesItsCardCountAsMoving) {
    const auto zoom = Play<ActionCardZoom>(card, Vector2{300, 200}, Vector2{3, 3}, 1.0f);
    bench.RunFrames(15);
    // A quarter of the way from 100 to 300 is 150, from 100 to 200 is 125, and from zoom 1 to 3 is
    // 1.5.
    EXPECT_AT(Place(), 150, 125);
    EXPECT_AT(card->m_ZL2, 1.5f, 1.5f);
    EXPECT_TRUE(card->IsMoving());
    EXPECT_FALSE(level.Left().Get(0)->IsMoving());

    ASSERT_TRUE(level.RunActions(1));
    EXPECT_EQ(Place(), (Vector2{300, 200}));

    card->m_WL2.SetPosition({0, 0});
    level.Actions().Add(zoom);
    bench.RunFrames();
    EXPECT_AT(Place(), 0, 0) << "a zoom plays once";
}

TEST_F(CardMotionTest, ActionsInsideASeriesAreNotFoundByTheirCard) {
    level.Actions().Add(Serie({Make<ActionCardZoom>(card, Vector2{2, 2}, 1)}));
    const auto onTop = Play<ActionCardDelegate>(card);
    EXPECT_EQ(GetLActionCBFromCard(level.Actions(), card), std::vector<ActionCardBase*>{onTop.get()});
    // Neither action counts as movement: the zoom is hidden by its series, and the delegate is
    // found but doesn't move the card.
    EXPECT_FALSE(card->IsMoving());
}

TEST_F(CardMotionTest, AZoomWithoutAPlaceKeepsTheCentre) {
    const Vector2 centre = card->m_WG2.Center();
    // With no time given, one frame applies the whole zoom. The card shrinks about its centre, so
    // its corner has to shift.
    Play<ActionCardZoom>(card, Vector2{0.5f, 0.25f}, 0.0f);
    bench.RunFrames();
    EXPECT_AT(card->m_WG2.Center(), centre.x, centre.y);
    EXPECT_AT(card->m_ZG2, 0.5f, 0.25f);
}

TEST_F(CardMotionTest, FlightsWithoutACardEndAtOnce) {
    Play<ActionCardZoom>(nullptr, Vector2{1, 1}, 1.0f);
    Play<ActionCardGoToCard>(nullptr, card, 100.0f);
    Play<ActionCardIndeGoToCard>(nullptr, card, 100.0f);
    bench.RunFrames();
    EXPECT_TRUE(IsIdle());
    // Here the card is the target. A flight hides its goal until it lands, so one with nothing to
    // fly must not leave the goal hidden.
    EXPECT_TRUE(card->m_ShowCard);
}

TEST_F(CardMotionTest, AGoToKeepsItsSpeedAndLandsExactlyOnAChangedTarget) {
    const auto flight = Play<ActionCardGoTo>(card, Vector2{400, 500}, 500.0f);
    bench.RunFrames(30);
    // The way is 300 across and 400 down, 500 in all, which takes one second at this speed. Half a
    // second covers half of it.
    EXPECT_AT(Place(), 250, 300);
    // The new target is about 33 away, or 0.066 seconds at the same speed, so 0.1 is enough. The
    // landing is compared exactly, without tolerance.
    flight->SetTarget({249, 333});
    ASSERT_TRUE(level.RunActions(0.1f));
    EXPECT_EQ(Place(), (Vector2{249, 333}));
}

TEST_F(CardMotionTest, ADroppedCopySettlesOnItsGoalWhichShowsOnlyThen) {
    Card* goal = level.Left().Get(1);
    Play<ActionCardIndeGoToCard>(card, goal, 600.0f);
    // The goal is hidden as soon as the flight is added, before a frame has run, so the card isn't
    // seen twice.
    EXPECT_FALSE(goal->m_ShowCard);
    EXPECT_EQ(level.m_LCardInde, CardList{card});
    ASSERT_TRUE(bench.RunUntil([&] { return goal->m_ShowCard; }));
    EXPECT_EQ(Place(), goal->GetGlobalPos());
    EXPECT_EQ(card->m_ZL2, goal->m_ZG2);
    // The goal reappears before the flight is fully over; only after the rest has run is the list
    // of floating cards empty.
    ASSERT_TRUE(level.RunActions());
    EXPECT_TRUE(level.m_LCardInde.empty());
}

TEST_F(CardMotionTest, AHintHopsAndFallsBackUntilItIsEnded) {
    const auto hint = Play<ActionCardWantsToGo>(card, Vector2{100, 0});
    // One hop takes a second. Going up the card starts slowly: after a quarter second it has
    // covered a quarter of the way, 100 to 75, and after half a second it is at 0. Halfway down it
    // is at 70.7, then home at 100, and the last value shows the next hop beginning.
    for (const float y : {75.0f, 0.0f, 70.7f, 100.0f, 75.0f}) {
        bench.RunFrames(15);
        EXPECT_NEAR(Place().y, y, 0.2f);
    }
    hint->EndAction();
    // Ending the hint puts the card back at once; no frame is run in between.
    EXPECT_AT(Place(), 100, 100);
}

TEST_F(CardMotionTest, ASpiralEndsInTheMiddleOfItsPivot) {
    Card* pivot = FloatCopy(card);
    pivot->m_WL2.SetPosition({220, 100});
    Play<ActionCardTurnAround>(card, pivot, 1.0f);
    // Positions are top left corners. Going back a quarter of the full size from the pivot's
    // centre is where a card of half size would be centred on it.
    const Vector2 home = pivot->m_WL2.Center() - card->m_WL2.Size() / 4;
    bench.RunFrames(30);
    // The two cards start 120 apart, so half the time leaves half of that.
    EXPECT_NEAR(Distance(Place(), home), 60, 0.1f);
    ASSERT_TRUE(level.RunActions(0.6f));
    EXPECT_LT(Distance(Place(), home), 2.1f);
}

TEST_F(CardMotionTest, ATurnedCardChangesItsFaceEdgeOnAndKeepsItsPlace) {
    Card* term = level.Left().Get(1);
    const Rect before = term->m_WG2;
    const auto turn = Play<ActionCardTurn>(term, 0.5f);
    // The face changes when the card is at its narrowest, a tenth of its width, where the swap
    // can't be seen.
    ASSERT_TRUE(bench.RunUntil([&] { return !term->m_IsRecto; }));
    EXPECT_TRUE(turn->m_IsCardTurned);
    EXPECT_NEAR(term->m_WG2.width, before.width / 10, 0.1f);
    ASSERT_TRUE(level.RunActions(0.3f));
    EXPECT_EQ(level.Text(), "Key; -C1; C2 = N2");
    // The rectangle must come back exactly; any remainder would add up over repeated turns.
    EXPECT_EQ(term->m_WG2, before);
}

TEST_F(CardMotionTest, ACancelledTurnLeavesNoCapsuleBehind) {
    Card* term = level.Left().Get(1);
    const Rect before = term->m_WG2;
    const auto turn = Play<ActionCardTurn>(term, 0.5f);
    // Five frames are well before the face changes, so cancelling must restore both the unsigned
    // term and its exact rectangle.
    bench.RunFrames(5);
    turn->CancelAction();
    bench.RunFrames();
    EXPECT_TRUE(IsIdle());
    EXPECT_EQ(level.Text(), "Key; C1; C2 = N2");
    EXPECT_EQ(term->m_WG2, before);
}

TEST_F(CardMotionTest, ASpinSpeedsUpAndEndsUprightWhileATiltStays) {
    Play<ActionCardRotation>(card, 1.0f, 0.5f);
    bench.RunFrames(3);
    // The step grows by 15 percent each frame: 1, then 1.15, then 1.3225 degrees.
    EXPECT_FLOAT_EQ(card->m_RotationAngleDegree, 1 + 1.15f + 1.3225f);
    ASSERT_TRUE(level.RunActions(0.6f));
    EXPECT_EQ(card->m_RotationAngleDegree, 0);

    // Without a duration the card turns to the given angle and keeps it, where the timed spin
    // above returned to 0.
    Play<ActionCardRotation>(card, -32.0f);
    ASSERT_TRUE(level.RunActions(0.2f));
    EXPECT_EQ(card->m_RotationAngleDegree, -32);
}

TEST_F(CardMotionTest, AShakingCardPumpsMoreThanOnceAndComesToRest) {
    Play<ActionCardShaking>(card, Vector2{2, 2}, 0.25f, 0.8f);
    for (const float zoom : {2.0f, 1.0f, 2.0f, 1.0f}) {
        bench.RunFrames(15);
        EXPECT_AT(card->m_ZL2, zoom, zoom);
    }
    EXPECT_TRUE(IsIdle());
}

TEST_F(CardMotionTest, FadingTheBoxIntoAPictureLeavesOtherBoxesAlone) {
    auto* box = Cast<CardElementString>(level.Left().Get(0));
    const CardElementString* otherBox = box->Clone();
    const Texture* picture = card->Face();
    ASSERT_NE(picture, nullptr);
    for (const float fraction : {0.5f, 1.0f}) {
        // The fade is paced for one second and stops at the given fraction, so 0.5 ends with the
        // box wearing the picture at half opacity. The second pass starts from full opacity again,
        // although the first left the box at 0.5.
        level.Actions().Add(Serie({Make<ActionCardFadeTex>(box, picture, 1, fraction)}));
        bench.RunFrames(15);
        EXPECT_NEAR(box->m_Color.a, 0.75f, 0.01f);
        // The floating card wears this picture too, and in the second pass so does the box, so the
        // check takes the one drawn last.
        EXPECT_NEAR(bench.Drawn().Pictures(picture).back().color.a, 0.25f, 0.01f);
        ASSERT_TRUE(level.RunActions(fraction));
        EXPECT_EQ(box->Face(), picture);
        EXPECT_EQ(box->m_Color.a, fraction);
    }
    EXPECT_NE(otherBox->Face(), picture);
}

TEST_F(CardMotionTest, ADisappearanceCountsFromWhenItWasMade) {
    const ActionPtr disappear = Make<ActionAnimCardDisapear>(card);
    bench.RunFor(2);
    // Two seconds have passed since the action was made, so a single frame after adding it is
    // enough to hide the card.
    level.Actions().Add(disappear);
    bench.RunFrames();
    EXPECT_FALSE(card->m_ShowCard);
}

TEST_F(CardMotionTest, ALooseCardIsDrawnAlongItsWayUntilItIsEnded) {
    // This card is neither on the board nor floated; the action alone draws it, so it must vanish
    // from the screen when the action ends.
    auto* loose = MakeCard<CardElementString>("d", CardType::Pokemon);
    const auto draw = Play<ActionDrawCard>(loose, Vector2{0, 0}, Vector2{200, 400}, Vector2{2, 2}, 1.0f);
    bench.RunFrames(30);
    EXPECT_AT(loose->GetGlobalPos(), 100, 200);
    EXPECT_EQ(bench.Drawn().Pictures(loose->Face()).size(), 1U);
    draw->EndAction();
    bench.RunFrames();
    EXPECT_TRUE(bench.Drawn().Pictures(loose->Face()).empty());
    EXPECT_TRUE(IsIdle());
}

}  // namespace
}  // namespace board
