/*
 * Follows the brackets round two sums: a bubble round the one that is a term of its own, and
 * armour round the one inside a product. The fixture settles the level once and keeps a pointer to
 * each bracket. A test then drags a card by writing its centre and the mouse gesture by hand and
 * lets time run, since the brackets react as frames pass. The outcome is read from the pictures
 * drawn, the sounds played and the shared CardFuncBracket.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "board/brackets/CardFuncBracket.h"
#include "board/support/Near.h"
#include "board/support/TestLevel.h"
#include "engine/graphics/DrawList.h"
#include "equation/cards/Cards.h"
#include "equation/support/Lines.h"

namespace board {
namespace {

using namespace equation;
using engine::Rect;
using engine::Vector2;
using ::test::IsNear;
using ::test::TestLevel;
using testing::ElementsAre;
using Filter = CardFuncBracket::Filter;
using Gesture = gui::MouseController::Type;

class BracketTest : public testing::Test {
protected:
    BracketTest() {
        level.Settle();
        bubble = Bracket::Of(Cast<CardGroupAdd>(level.Left().Get(0)));
        armour = Bracket::Of(Cast<CardGroup>(level.Right().Get(0))->GetLGpBracket().at(0));
    }

    // Starts the drag at y = 2000, far from both brackets, so that nothing is touched during the
    // first frame. The gesture is left at DragMove for the HoldAt calls that follow, which need
    // m_Dragged to be set.
    void PickUp(Card* card) {
        level.m_Dragged = card;
        card->m_WG2.SetCenter({512, 2000});
        level.Mouse().CurrentEvt().m_Type = Gesture::DragStart;
        bench.RunFrames();
        level.Mouse().CurrentEvt().m_Type = Gesture::DragMove;
    }

    // How long the card rests matters: 0.15 seconds at the centre only begins to absorb it, while
    // the usual 0.3 completes it.
    void HoldAt(Vector2 point, float seconds = 0.3f) {
        level.m_Dragged->m_WG2.SetCenter(point);
        bench.RunFor(seconds);
    }

    ::test::TestBench bench;
    TestLevel level{bench, "add(Key;C1) = mult(N2;add(C1;C2))"};
    CardFuncBracket& brackets = CardFuncBracket::GetInstance();
    Bracket* bubble = nullptr;
    Bracket* armour = nullptr;
};

TEST_F(BracketTest, ABubbleBreathesAndArmourStandsStill) {
    const Rect bubbleBefore = bubble->m_BreathingRect;
    bench.RunFor(0.4f);

    EXPECT_TRUE(bench.Drawn().HasPicture("BulleA"));
    EXPECT_TRUE(bench.Drawn().HasPicture("BulleArmure"));
    EXPECT_NE(bubble->m_BreathingRect, bubbleBefore);
    EXPECT_TRUE(IsNear(bubble->m_BreathingRect.Center(), bubble->m_Mcga->m_WG2.Center()));
    EXPECT_TRUE(IsNear(armour->m_BreathingRect, armour->m_Mcga->m_WG2));
}

TEST_F(BracketTest, ArmourFadesToABubbleWhenItsSumLeavesTheProduct) {
    // The sum itself takes the product's place, so the same Bracket lives on and merely changes
    // its kind.
    level.Right().ReplaceChild(level.Right().Get(0), armour->m_Mcga);
    bench.RunFor(0.1f);
    // A fifth of the armour is gone after 0.1 seconds, so it takes about 0.5 to vanish; the next
    // look is at 0.55.
    EXPECT_NEAR(bench.Drawn().Pictures("BulleArmure").at(0).color.a, 0.8f, 0.05f);

    bench.RunFor(0.45f);
    EXPECT_FALSE(bench.Drawn().HasPicture("BulleArmure"));
    EXPECT_THAT(brackets.GetListBracket(Filter::Bubbles), ElementsAre(bubble, armour));
}

TEST_F(BracketTest, ABubbleTakesACardInAndLetsItGoFurtherOut) {
    const Vector2 centre = bubble->GetCenterPos();
    // Half a height from the centre is too far out to be taken in, but near enough to be kept once
    // inside. Only at a whole height is the card let go.
    const Vector2 onTheRim = centre + Vector2{0, bubble->m_Where.height / 2};
    PickUp(::test::MakeTerm("C3"));

    HoldAt(onTheRim);
    EXPECT_EQ(brackets.GetAbsorbingBracket(), nullptr);
    HoldAt(centre, 0.15f);
    EXPECT_EQ(brackets.GetCursorState(), CardFuncBracket::CursorState::StartAbsorbed);
    HoldAt(onTheRim);
    EXPECT_EQ(brackets.GetAbsorbingBracket(), bubble);
    // Taking the sounds also empties the list, so the check below sees the exit alone.
    EXPECT_THAT(bench.TakeSounds(), ElementsAre("Sons/SndEff_Bubble_enter"));

    HoldAt(centre + Vector2{0, bubble->m_Where.height});
    EXPECT_EQ(brackets.GetAbsorbingBracket(), nullptr);
    EXPECT_THAT(bench.TakeSounds(), ElementsAre(testing::StartsWith("Sons/SndEff_Bubble_exit_")));
}

TEST_F(BracketTest, ACardThatIsFlickedAwayOrDroppedIsNoLongerAbsorbed) {
    PickUp(::test::MakeTerm("C3"));
    HoldAt(bubble->GetCenterPos());
    HoldAt({900, 700});
    EXPECT_EQ(brackets.GetAbsorbingBracket(), nullptr);

    HoldAt(bubble->GetCenterPos());
    EXPECT_EQ(brackets.GetAbsorbingBracket(), bubble);
    // The card still lies at the centre, so it is the end of the drag alone that frees it.
    level.Mouse().CurrentEvt().m_Type = Gesture::DragEnd;
    bench.RunFrames();
    EXPECT_EQ(brackets.GetAbsorbingBracket(), nullptr);
}

TEST_F(BracketTest, NeitherArmourNorTheDraggedBubblesOwnPlaceTakesItIn) {
    // The clone stands for the bubble's own sum on its way, which makes the bubble the place it
    // came from.
    PickUp(bubble->m_Mcga->CloneToCardDrag());
    for (const Bracket* bracket : {bubble, armour}) {
        HoldAt(bracket->GetCenterPos());
        EXPECT_FALSE(brackets.IsCursorAbsorbed());
    }
    EXPECT_TRUE(bench.TakeSounds().empty());
}

TEST_F(BracketTest, OneThatIsNotDrawnOrIsDestroyedIsForgotten) {
    level.Left().Clear();
    bench.RunFrames();
    EXPECT_THAT(brackets.GetListBracket(Filter::All), ElementsAre(armour));

    // No frame runs after this: destroying the bracket takes it off the list at once, and the
    // armour pointer must not be followed any more.
    armour->m_Mcga->m_Bracket.reset();
    EXPECT_TRUE(brackets.GetListBracket(Filter::All).empty());
}

TEST_F(BracketTest, ASearchAnswersTheFirstThatFits) {
    const Vector2 inArmour = armour->GetCenterPos();
    EXPECT_EQ(brackets.FindNearestBracketAtPos(inArmour, 10), armour);
    // Within 1000 both brackets fit, and the bubble wins by coming first in the list, though the
    // point is the armour's own centre.
    EXPECT_EQ(brackets.FindNearestBracketAtPos(inArmour, 1000), bubble);
    EXPECT_EQ(brackets.FindNearestBracketAtPos(inArmour, 10, {.ignoreArmored = true}), nullptr);
    EXPECT_EQ(brackets.FindNearestBracketAtPos(inArmour, 1000, {.mustBeAbsorbed = true}), nullptr);
}

TEST_F(BracketTest, TheCornerThatBurstsItHasALargestSize) {
    Bracket bracket;
    bracket.SetParams({0, 0, 100, 40}, {});
    EXPECT_TRUE(IsNear(bracket.m_KillZoneRect, Rect::Around({95.6f, 4}, {22, 20})));
    bracket.SetParams({0, 0, 300, 200}, {});
    // The small bracket's corner takes 22 of 100 in width and 20 of 40 in height. The same shares
    // would give 66 by 100 here, so both are held at 60.
    EXPECT_TRUE(IsNear(bracket.m_KillZoneRect, Rect::Around({278, 20}, {60, 60})));
}

}  // namespace
}  // namespace board
