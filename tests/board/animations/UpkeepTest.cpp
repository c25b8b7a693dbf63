/*
 * Checks actions that keep the board in order between moves: input blocks, layout refreshes,
 * clean-ups, locks on a lone zero and changes of the deck. A test makes a TestBench, then usually
 * a TestLevel on it, adds actions to the level's manager and runs frames of the bench, which step
 * those actions through the level's hooks. The outcome is read from the level and its cards. The
 * bench must be declared before the level, which holds a reference to it.
 */
#include <gtest/gtest.h>

#include "board/CardGroupDeck.h"
#include "board/animations/ActionCreateCardCpx.h"
#include "board/animations/ActionRadar.h"
#include "board/animations/Animations.h"
#include "board/animations/DeckActions.h"
#include "board/support/TestLevel.h"
#include "equation/cards/Cards.h"
#include "equation/support/Lines.h"

namespace board {
namespace {

using namespace actions;
using namespace equation;
using ::test::MakeTerm;
using Gesture = gui::MouseController::Type;
using ::test::TestBench;
using ::test::TestLevel;

TEST(BlockInputTest, InputIsBlockedFromTheMakingOfABlockUntilTheLastHasPlayed) {
    TestBench bench;
    // Both blocks exist before either is played, and making one already counts. Playing the first
    // therefore leaves one open, and input comes back with the second.
    ActionBlockInput first("move");
    ActionBlockInput second("move");
    ActionBlockInput::ForceBlockInput();
    first.DoAction();
    EXPECT_TRUE(ActionBlockInput::IsBlockedInput());
    second.DoAction();
    EXPECT_TRUE(ActionBlockInput::IsUnblockedInput());
}

TEST(BlockInputTest, ABlockThatWasLiftedByForceDoesNotEatTheNextOne) {
    TestBench bench;
    // The force takes away the count that this block added when it was made, so playing it arrives
    // at -1, which is logged. If the count stayed there, the next block would only bring it to 0
    // and input would remain free.
    ActionBlockInput stale("move");
    ActionBlockInput::ForceUnblockInput();
    stale.DoAction();
    ASSERT_FALSE(bench.Logs().empty());
    EXPECT_TRUE(bench.Logs().back().message.ends_with("Invalid BlockInput count = -1"));
    const ActionBlockInput next("move");
    EXPECT_TRUE(ActionBlockInput::IsBlockedInput());
}

TEST(UpkeepTest, ASplitNeedsNoTimeAndASweepOfSomebodyElsesAllItIsGiven) {
    TestBench bench;
    TestLevel level(bench, "Key; C1 = C2");
    // Counts are compared with this start value, so actions that the level itself may have queued
    // do not matter. Two are added and one is left after three seconds: the sweep, which stays
    // until it is removed.
    const int before = level.Actions().GetNbAction();
    level.Actions().Add(Make<ActionAntiCreateCardCpx>());
    const auto sweep = Make<ActionRadarRdTxt>();
    level.Actions().Add(sweep);
    bench.RunFor(3);
    EXPECT_EQ(level.Actions().GetNbAction(), before + 1);
    level.Actions().Remove(sweep);
    EXPECT_EQ(level.Actions().GetNbAction(), before);
}

TEST(UpkeepTest, ARefreshLaysTheBoardOutAndLeavesTheStateToADrag) {
    for (const Gesture gesture : {Gesture::DoubleClic, Gesture::DragEnd}) {
        TestBench bench;
        TestLevel level(bench, "Key; C1 = C2");
        // The gesture decides who owns the state. After a double click the refresh sets
        // ActionRunning and puts the counter from 5 to 0; after the end of a drag it leaves
        // Waiting and 5 as they were.
        level.Mouse().CurrentEvt().m_Type = gesture;
        level.countPassActionRunning = 5;
        level.m_DplMgrMoveDone = true;
        // No frame runs after this, so the checks below hold only if the refresh does its work
        // while it is being added.
        level.Actions().Add(Make<ActionRefreshBoard>());
        const bool isDrag = gesture == Gesture::DragEnd;
        EXPECT_TRUE(level.Left().IsMoving());
        EXPECT_FALSE(level.m_DplMgrMoveDone);
        EXPECT_EQ(level.m_State, isDrag ? RunningLevel::State::Waiting : RunningLevel::State::ActionRunning);
        EXPECT_EQ(level.countPassActionRunning, isDrag ? 5 : 0);
    }
}

TEST(UpkeepTest, CleaningSweepsUpADragAndIdlesUntilSomethingHappens) {
    TestBench bench;
    TestLevel level(bench, "Key; mult(C1;C3) = C2");
    // The left side is Key, then the product, so Get(1) is mult(C1;C3) and its Get(0) is C1. The
    // phantom flag and the floating copy imitate a drag that was never finished.
    Card* factor = Cast<CardGroup>(level.Left().Get(1))->Get(0);
    factor->SetPhantom(true);
    level.m_Dragged = FloatCopy(factor);

    const auto clean = Make<ActionCleanBoard>();
    level.Actions().Add(clean);
    EXPECT_FALSE(factor->m_IsPhantom);
    EXPECT_EQ(level.m_Dragged, nullptr);
    EXPECT_TRUE(level.m_LCardInde.empty());
    bench.RunFor(2);
    // The clean-up has done its work but stays in the queue as the sole entry, waiting for a
    // reason to end.
    EXPECT_EQ(level.Actions().Actions(), std::vector<ActionPtr>{clean});

    // Another action is such a reason, even one without duration: both must be gone within 0.1
    // seconds.
    level.Actions().Add(Wait(0));
    EXPECT_TRUE(level.RunActions(0.1f));

    level.Actions().Add(Make<ActionCleanBoard>());
    // An event from the mouse is the other reason, here with no second action in the queue.
    level.Mouse().m_DoEmit = true;
    EXPECT_TRUE(level.RunActions(1));
}

TEST(UpkeepTest, ALoneZeroIsLockedUntilItHasCompany) {
    TestBench bench;
    TestLevel level(bench, "Key = N0");
    auto* zero = Cast<CardElementString>(level.Right().Get(0));
    level.Actions().Add(Make<ActionBlockAloneZero>(zero));
    bench.RunFor(1);
    EXPECT_TRUE(zero->m_Locked);
    // The lock depends on the zero being the side's one term, so the action must keep watching
    // after it has locked: N3 arrives later and the lock has to go within two frames.
    level.Right().Add(MakeTerm("N3"));
    bench.RunFrames(2);
    EXPECT_FALSE(zero->m_Locked);
}

TEST(DeckActionsTest, TheDeckGetsEachKindOfTheBoardOnceRightSideFirstAndNoCreatedCard) {
    TestBench bench;
    TestLevel level(bench, "mult(C2;C3); Key; cpx(mult(C4;C4)); N1 = -C1; bra(C2;N0)", {.deck = {"C4"}});
    level.Actions().Add(Make<ActionComputeDeckFromEq>());
    // C2 stands on both sides but is listed once, and -C1 gives a plain C1. C4 is missing although
    // the old deck held it, because the equation has it only inside the cpx.
    EXPECT_EQ(level.DeckText(), "N1; Bubble; N0; C1; C2; C3; Key");
    EXPECT_EQ(level.levelPrototype->m_LDeckCardStr.size(), 7U);
}

TEST(DeckActionsTest, OldCardsShrinkBeforeNewOnesGrow) {
    TestBench bench;
    TestLevel level(bench, "Key = C1", {.deck = {"C1", "C2", "C3"}});
    level.Settle();
    const Card* oldCard = level.m_CardGroupDeck->Get(2);
    const float fullWidth = oldCard->m_WG2.width;
    Card* newCard = MakeTerm("N4");
    level.Actions().Add(Make<ActionChangeDeck>(CardList{MakeTerm("N3"), newCard}));

    // The two halves of the change do not overlap: after 12 frames the old card is down to about a
    // fifth of its width, and 8 frames later the new one has begun to grow but is below half.
    bench.RunFrames(12);
    EXPECT_NEAR(oldCard->m_WG2.width, fullWidth / 5, 1);
    bench.RunFrames(8);
    EXPECT_GT(newCard->m_WG2.width, 0);
    EXPECT_LT(newCard->m_WG2.width, fullWidth / 2);
    ASSERT_TRUE(level.RunActions(0.3f));
    EXPECT_EQ(level.DeckText(), "N3; N4");
    EXPECT_NEAR(newCard->m_WG2.width, fullWidth, 0.1f);
}

TEST(DeckActionsTest, EitherDeckMayBeEmpty) {
    TestBench bench;
    TestLevel level(bench, "Key = C1");
    // With nothing to shrink and nothing to grow, the change must end almost at once. The cases
    // below have cards on one side and get 0.35 seconds.
    level.Actions().Add(Make<ActionChangeDeck>(CardList{}));
    EXPECT_TRUE(level.RunActions(0.05f));
    level.Actions().Add(Make<ActionChangeDeck>(CardList{MakeTerm("C2")}));
    EXPECT_TRUE(level.RunActions(0.35f));
    EXPECT_EQ(level.DeckText(), "C2");
    level.Actions().Add(Make<ActionChangeDeck>(CardList{}));
    EXPECT_TRUE(level.RunActions(0.35f));
    EXPECT_EQ(level.DeckText(), "");
}

TEST(DeckActionsTest, FlippingPagesFasterThanTheyTurnEndsOnTheLastPageAtFullSize) {
    // The second change cuts into the first at different points: before any frame has run, while
    // old cards shrink, and while new ones grow.
    for (const int frames : {0, 5, 15, 22, 30}) {
        SCOPED_TRACE(frames);
        TestBench bench;
        TestLevel level(bench, "Key = C1", {.deck = {"C1", "C2"}});
        level.Settle();
        // The same card objects come back, perhaps half shrunk. A change that took their present
        // width as the full one would leave them small, hence the exact comparison with the place
        // saved here.
        const CardList firstPage = level.m_CardGroupDeck->GetLCardInGroup();
        const engine::Rect place = firstPage[1]->m_WG2;
        level.Actions().Add(Make<ActionChangeDeck>(CardList{MakeTerm("N3")}));
        bench.RunFrames(frames);
        level.Actions().Add(Make<ActionChangeDeck>(firstPage));
        ASSERT_TRUE(level.RunActions());
        EXPECT_EQ(level.DeckText(), "C1; C2");
        EXPECT_EQ(firstPage[1]->m_WG2, place);
    }
}

}  // namespace
}  // namespace board
