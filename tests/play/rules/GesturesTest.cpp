/*
 * Checks how taps, drags and releases are shared out among rules, and how the dragged card behaves
 * on the way. Most tests put two SpyRules into the tool's lists, set which cards and places they
 * accept, make gestures and read their notes. TakeNotes and TakeSounds are read after each step so
 * that the next one starts from an empty list. The last tests use real rules, for the tool buttons
 * and the log.
 */
#include <gmock/gmock.h>

#include "play/support/SpyRule.h"
#include "rules/snapping/RlSnapMgr.h"

namespace test {
namespace {

using engine::Rect;
using engine::Vector2;
using rules::RlSnapMgr;
using Side = MoveTable::Side;

// Two spies, in this order, in the drag list.
class Gestures : public testing::Test {
protected:
    // The order matters: where both rules would do, the tests expect the first to win.
    Gestures() { Tool().m_LRuleDrag = {&first, &second}; }

    rules::RlToolBase& Tool() const { return *table.Rules().m_ToolMgr.m_CurrentTool; }
    SpyRule::Place On(const char* address) const { return {table.CardAt(address)->m_WG2, table.CardAt(address)}; }
    // Text of the last floating card, or an empty string when none floats.
    std::string Floating() const {
        const equation::CardList& cards = table.Level().m_LCardInde;
        return cards.empty() ? "" : Write(cards.back());
    }

    // The spies come before the table so that they outlive it, since its tool points to them.
    SpyRule first{"First"};
    SpyRule second{"Second"};
    MoveTable table{{"a + 2*x + 0 = b + c", "", "d"}};
    const Vector2 bottomLeft{250, 520};
};

TEST_F(Gestures, ATapGoesToTheFirstActiveRuleThatAccepts) {
    Tool().m_LRuleClic = {&first, &second};
    first.onlyCard = "a";

    table.Tap("a");
    table.Tap("b");
    first.m_IsActive = false;
    table.Tap("a");
    // A card with blocked input reaches neither rule, so no "tap c" is noted.
    table.CardAt("c")->BlockCardInput(true);
    table.Tap("c");

    EXPECT_EQ(first.TakeNotes(), "tap a");
    EXPECT_EQ(second.TakeNotes(), "tap b, tap a");
}

TEST_F(Gestures, TwoMissedTapsCloseTogetherMakeADoubleTap) {
    Tool().m_LRuleDoubleClic = {&first};
    const auto isDouble = [&](Vector2 apart, float pause) {
        // A full second keeps the last tap of one trial from pairing with the first tap of the
        // next. The limits lie between 95 and 105 in distance and between 0.6 and 0.9 seconds in
        // pause.
        table.Bench().RunFor(1);
        table.Tap(table.At("b") + apart);
        table.Bench().RunFor(pause);
        table.Tap("b");
        return first.TakeNotes() == "tap b";
    };

    EXPECT_TRUE(isDouble({0, 95}, 0.6f));
    EXPECT_FALSE(isDouble({0, 105}, 0.6f));
    EXPECT_FALSE(isDouble({0, 0}, 0.9f));
}

// Every accepting rule hears the start, but the release is offered in list order and stops at the
// first taker. That is why second notes no release once first takes it.
TEST_F(Gestures, AllAcceptingRulesStartAndTheFirstThatWantsTheReleaseGetsIt) {
    second.takesRelease = true;
    table.Drag("a", bottomLeft);
    EXPECT_EQ(first.TakeNotes(), "start a, release");
    EXPECT_EQ(second.TakeNotes(), "start a, release");

    first.takesRelease = true;
    table.Drag("a", bottomLeft);
    EXPECT_EQ(second.TakeNotes(), "start a");
}

// With equal places the earlier rule wins. Then first claims the same area for c, which is farther
// from the finger than b, so second wins although it is later in the list.
TEST_F(Gestures, TheNearerClaimWinsAndOnATieTheEarlierRule) {
    first.places = second.places = {On("b")};
    table.Drag("d", "b");
    EXPECT_EQ(first.TakeNotes(), "start d, drop on b");
    EXPECT_EQ(second.TakeNotes(), "start d");

    // The same area, but for a card that is farther from the finger.
    first.places.front().card = table.CardAt("c");
    table.Drag("d", "b");
    EXPECT_EQ(second.TakeNotes(), "start d, drop on b");
}

TEST_F(Gestures, ATargetFarFromItsCardSnapsAtTheLeftEdgeOfTheScreenToo) {
    first.places = {{Rect{50, 480, 40, 40}, table.CardAt("a")}};
    table.Drag("a", Vector2{70, 500});
    EXPECT_EQ(first.TakeNotes(), "start a, drop on a");
}

// On the board, 0.1 seconds of movement isn't enough for a copy, but another 0.15 is, and the copy
// is then already at the finger. From the deck it is there within the first 0.1 seconds.
TEST_F(Gestures, TheCopyComesLateOnTheBoardAndAtOnceFromTheDeck) {
    table.Press("a");
    table.MoveTo(table.Under("a"), 0.1f);
    EXPECT_EQ(Floating(), "");
    table.Bench().RunFor(0.15f);
    EXPECT_EQ(Floating(), "a");
    EXPECT_TRUE(table.CardAt("a")->m_IsPhantom);
    EXPECT_LT(Distance(table.Rules().m_CardDrag->m_WG2.Center(), table.Under("a")), 1);
    table.Release();
    table.Settle();

    table.Press("d");
    table.MoveTo(table.Above("d"), 0.1f);
    EXPECT_EQ(Floating(), "d");
}

TEST_F(Gestures, ACardThatNoRuleTakesFliesBack) {
    table.Press("a");
    table.MoveTo(table.At("a") + Vector2{0, 400});
    table.Release();

    // The flight takes between 0.9 and 1.1 seconds, and until it ends the card at home stays a
    // phantom.
    table.Bench().RunFor(0.9f);
    EXPECT_EQ(Floating(), "a");
    EXPECT_TRUE(table.CardAt("a")->m_IsPhantom);
    table.Bench().RunFor(0.2f);
    EXPECT_EQ(table.Leftovers(), "");
}

TEST_F(Gestures, ACardStopsAtTheEdgeOfItsSideWithOneSoundEachTime) {
    table.Press("a");
    for (int attempt = 0; attempt < 2; ++attempt) {
        // Going back inside arms the sound again, so two attempts make two sounds.
        table.MoveTo(bottomLeft);
        table.MoveTo(table.EmptySpot(Side::Right));
        EXPECT_TRUE(table.Level().board.IsInBoardLeft(table.Rules().m_CardDrag->m_WG2.Center()));
    }
    EXPECT_EQ(table.TakeSounds(), (Sounds{"Abort4", "Abort4"}));
}

// Ten quick shakes over the edge or a target must give 3 or 4 sounds, not 10. The goal 2 lies on
// the other side of the equation, and -a is a snap target.
TEST(TremblingFinger, DoesNotRattleAtTheEdgeOrAtASnap) {
    for (const auto& [goal, sound] : {std::pair{"2", "Abort4"}, {"-a", "A_SnapDetected_snap"}}) {
        MoveTable table{{"x + a + -a = 2", "XMinusX"}};
        const engine::Vector2 home = table.At("a");
        const engine::Vector2 away = table.At(goal);
        table.Press("a");
        table.MoveTo(table.Under("a", 10));
        // The drag is well under way and its first sounds are thrown away, so that only the
        // shaking is counted.
        table.Bench().RunFor(1);
        table.TakeSounds();
        for (int shake = 0; shake < 10; ++shake) {
            table.MoveTo(away, 0);
            table.Bench().RunFrames(2);
            table.MoveTo(home + engine::Vector2{0, 250}, 0);
            table.Bench().RunFrames(2);
        }
        EXPECT_THAT(table.TakeSounds(), testing::AllOf(testing::Each(sound), testing::SizeIs(testing::AnyOf(3, 4))));
    }
}

TEST_F(Gestures, AFactorPulledClearTakesItsProductAlongAndGivesItBack) {
    table.Press("x");
    table.MoveTo(table.Under("x"));
    EXPECT_EQ(Floating(), "x");

    table.MoveTo(bottomLeft);
    EXPECT_EQ(Floating(), "2*x");
    EXPECT_TRUE(table.CardAt("2")->m_IsPhantom);

    table.MoveTo("x");
    EXPECT_EQ(Floating(), "x");
    EXPECT_FALSE(table.CardAt("2")->m_IsPhantom);
    EXPECT_EQ(table.Level().m_LCardInde.size(), 1u);
    // Each change between the factor and its product starts the rules again with the new card.
    EXPECT_EQ(first.TakeNotes(), "start x, start 2*x, start x");
}

// The rule accepts the 0 and has a place for it, yet there is no drop.
TEST_F(Gestures, AZeroOnTheBoardCannotBeDragged) {
    first.places = {On("a")};
    table.Drag("0", "a");
    EXPECT_EQ(first.TakeNotes(), "start 0");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST_F(Gestures, AFlickWithinOneFrameStillMakesItsMove) {
    first.places = {On("c")};
    table.Press("b");
    // The move takes no time and the release follows at once, so start and drop both have to come
    // out of this one flick.
    table.Bench().Finger().MoveTo(table.At("c"), 0).Release();
    table.Bench().RunFinger();
    table.Settle();
    EXPECT_EQ(first.TakeNotes(), "start b, drop on c");
}

// The area ends at x = 720. From outside, 40 beyond the edge is too far and 34 is near enough;
// once held, the target keeps its grip at 40 and loses it at 45. The order of the checks matters,
// because 40 gives both answers.
TEST_F(Gestures, AHeldTargetReachesFartherAndSendsABeamToTheCard) {
    const Rect area{700, 400, 20, 20};
    first.places = {{area, table.CardAt("b")}};
    const auto snapsAt = [&](float beyondEdge) {
        table.MoveTo(Vector2{area.XMax() + beyondEdge, 410}, 0);
        table.Bench().RunFrames(2);
        return table.SnappedRule() == "First";
    };
    table.Press("d");
    table.MoveTo(Vector2{900, 410});

    EXPECT_FALSE(snapsAt(40));
    EXPECT_TRUE(snapsAt(34));
    EXPECT_TRUE(snapsAt(40));
    ASSERT_TRUE(RlSnapMgr::ShownBeam());
    // The beam runs from the area's centre, (710, 410), to the dragged card at 720 + 40 = 760.
    EXPECT_EQ(RlSnapMgr::ShownBeam()->from, area.Center());
    EXPECT_LT(Distance(RlSnapMgr::ShownBeam()->to, {760, 410}), 1);
    EXPECT_FALSE(snapsAt(45));
    EXPECT_FALSE(RlSnapMgr::ShownBeam());
}

TEST_F(Gestures, OfTwoTargetsInReachTheOneWithTheNearerCentreIsFound) {
    first.places = {{Rect{700, 400, 20, 20}, table.CardAt("b")}, {Rect{720, 400, 20, 20}, table.CardAt("c")}};
    // No gesture runs here, so CanExecute is called by hand before the snap targets are read.
    first.CanExecute({}, table.CardAt("d"));

    // The centres are at x = 710 and 730. From 721 they are 11 and 9 away, so the second wins;
    // from 720 both are 10 away and the earlier one wins. An inactive target is passed over even
    // when it is nearer.
    EXPECT_EQ(first.FindSnapTargetAtPos({721, 410}), first.m_LSnapTarget[1]);
    EXPECT_EQ(first.FindSnapTargetAtPos({720, 410}), first.m_LSnapTarget[0]);
    first.m_LSnapTarget[0]->m_IsActive = false;
    EXPECT_EQ(first.FindSnapTargetAtPos({700, 410}), first.m_LSnapTarget[1]);
}

// While second owns the move, first hears nothing, although it comes earlier in the list. Each of
// the three wrong gestures counts as one error with one Abort.
TEST_F(Gestures, TheOwnerOfAHalfDoneMoveGetsAllInputAndRefusesOnceAGesture) {
    second.onlyCard = "d";
    second.places = {On("b")};
    second.stepsLeft = 2;
    table.Rules().SetNonAutoMode(&second);

    table.Tap("a");
    table.Drag("a", bottomLeft);
    table.Drag("d", Vector2{20, 740});
    EXPECT_EQ(table.Rules().NonAutoNbError(), 3);
    EXPECT_EQ(std::ranges::count(table.TakeSounds(), "Abort"), 3);
    EXPECT_EQ(first.TakeNotes(), "");

    // A drop 300 below b still counts as a step. With stepsLeft at 2, the first drag leaves the
    // move half done and the second ends it.
    const Vector2 farFromTarget = table.Under("b", 300);
    table.Drag("d", farFromTarget);
    EXPECT_TRUE(table.Level().IsMoveHalfDone());
    table.Drag("d", farFromTarget);
    EXPECT_FALSE(table.Level().IsMoveHalfDone());
    EXPECT_EQ(std::ranges::count(table.TakeSounds(), "Abort"), 0);
}

TEST_F(Gestures, AHalfDoneMoveEndsWithUndoWithARestartAndAtTheLimitOfRefusals) {
    second.onlyCard = "d";

    table.Rules().SetNonAutoMode(&second);
    table.Undo();
    EXPECT_TRUE(second.IsNonAutoFinished());

    // With a limit of 2, the first wrong tap does nothing more, and the second makes the owner
    // play its solution, which ends the move.
    rules::RlRuleMgr::NonAutoMaxError = 2;
    table.Rules().SetNonAutoMode(&second);
    table.Tap("a");
    EXPECT_EQ(second.TakeNotes(), "");
    table.Tap("a");
    EXPECT_EQ(second.TakeNotes(), "solution");
    EXPECT_FALSE(table.Level().IsMoveHalfDone());

    table.Rules().SetNonAutoMode(&second);
    table.Start({"x = 1"});
    EXPECT_FALSE(table.Level().IsMoveHalfDone());
}

TEST(ToolBar, ACardThatIsDroppedOnAToolsButtonDoesNotPressIt) {
    MoveTable table{{"x = 2", "DeckToAdd:manual CreateCard", "a"}};
    table.Drag("deck:a", table.Rules().m_ToolMgr.m_ToolCreateCard.m_Where.Center());
    EXPECT_TRUE(table.Rules().m_ToolMgr.IsNormalToolCurrent());
    EXPECT_TRUE(table.Level().m_DeckIsVisible);
}

TEST(ToolBar, ADragEndsQuietlyWhenItsToolIsCancelledMeanwhile) {
    MoveTable table{{"x = 2*b", "Kill0 CreateCard", "a"}};
    table.Tap(table.Rules().m_ToolMgr.m_ToolCreateCard.TexRect().Center());
    table.Press("b");
    table.MoveTo("deck:a");
    // Cancelled between press and release, so the release finds its tool gone and must change
    // neither equation nor deck.
    table.Rules().FindRule("CreateCard")->DoCancel();
    table.Release();
    table.Settle();
    EXPECT_EQ(table.Equation(), "x = 2*b");
    EXPECT_EQ(table.Deck(), "a");
}

TEST(RuleTrace, TellsWhichRuleGetsEachGesture) {
    MoveTable table{{"x + a + -a = 2", "XMinusX"}};
    rules::RlRuleMgr::Instance().m_Logger.SetLevel(engine::Logger::Level::Debug);
    table.Drag("a", "-a");
    std::string log;
    // The messages are joined into one text so that a single pattern can check their order too:
    // start, snap, end.
    for (const engine::LogEntry& entry : table.Bench().Logs()) log += entry.message;
    EXPECT_THAT(log, testing::ContainsRegex("For ExecuteDragStart: XMinusX.*Set SnappedRule: XMinusX.*"
                                            "For ExecuteSnappingDragEnd: XMinusX"));
}

}  // namespace
}  // namespace test
