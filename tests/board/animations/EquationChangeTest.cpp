/*
 * Checks the animations that rewrite an equation, mainly through one table of changes, each with
 * the text before and after. One test plays every row to its end and inspects the board, another
 * abandons each row partway and destroys the level. The remaining tests look inside single
 * animations at moments where order or timing matters.
 */
#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "board/animations/ActionCreateCardCpx.h"
#include "board/animations/ActionanimNXAddNX.h"
#include "board/animations/Animations.h"
#include "board/animations/Reordering.h"
#include "board/support/TestLevel.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/support/Lines.h"

namespace board {
namespace {

using namespace actions;
using namespace equation;
using engine::Vector2;
using ::test::MakeTerm;
using ::test::TestBench;
using ::test::TestLevel;

// Counts terms on the left side from 0. The term must be a group, such as a product, a bubble or a
// fraction.
CardGroup* GroupAt(TestLevel& level, int term) {
    return Cast<CardGroup>(level.Left().Get(term));
}

// One row of the table. The action is built by a function because it needs pointers to cards of
// the level at hand, and each run makes a new level.
struct Change {
    const char* what;
    const char* before;
    std::function<ActionPtr(TestLevel&)> action;
    const char* after;
};

ActionPtr KillZeroOfLastTerm(TestLevel& level) {
    // Taking the last term lets the same helper serve a product beside another term and one that
    // stands alone. The zero has to be the product's first card.
    CardGroup* product = GroupAt(level, level.Left().Count() - 1);
    return Make<ActionAnimKillZero>(product->Get(0), product);
}

ActionPtr IntoBubble(TestLevel& level, Card* card, ActionCardMoveToBubble::Flight flight, bool sign) {
    // The bubble must be the first term on the left; the card may come from anywhere else.
    return Make<ActionCardMoveToBubble>(card, Cast<CardGroupAdd>(GroupAt(level, 0)), Vector2{50, 50}, flight, sign);
}

const Change kChanges[] = {
    {"a zero comes back to an emptied side", "Key = C1",
     [](TestLevel& level) {
         // The series runs in order: the right side is emptied first, and the zero then lands on a
         // side without terms.
         return Serie({Make<ActionCardDestroy>(level.Right().Get(0)),
                       Make<ActionCardAddToBoard>(MakeTerm("N0"), Vector2{700, 300}, LevelFunc::Side::Right)});
     },
     "Key = N0"},
    {"a term enters the board subtracted", "Key = C1",
     [](TestLevel&) {
         return Make<ActionCardAddToBoard>(MakeTerm("mult(N2;C1)"), Vector2{}, LevelFunc::Side::Left, kSubtracted);
     },
     "Key; -mult(N2;C1) = C1"},
    {"a card enters a bubble", "add(Key;C1) = C2",
     [](TestLevel& level) {
         return Make<ActionCardAddToBubble>(MakeTerm("N3"), Vector2{}, Cast<CardGroupAdd>(GroupAt(level, 0)));
     },
     "add(Key;C1;N3) = C2"},
    {"a factor goes below the bar", "mult(Key;C1) = C2",
     [](TestLevel& level) { return Make<ActionAddToGroup>(MakeTerm("N3"), kDenominator, GroupAt(level, 0)); },
     "div(mult(Key;C1);N3) = C2"},
    {"a replacement keeps the row", "div(Key;C1) = C2",
     [](TestLevel& level) { return Make<ActionCardReplace>(GroupAt(level, 0)->Get(1), MakeTerm("N3")); },
     "div(Key;N3) = C2"},
    {"cards without a parent are left alone", "Key = C2",
     [](TestLevel&) {
         // Cards fresh from MakeTerm have no parent, so there is nothing to replace them in or
         // remove them from, and the equation must stay as it was.
         return Serie(
             {Make<ActionCardReplace>(MakeTerm("C1"), MakeTerm("N3")), Make<ActionCardDestroy>(MakeTerm("C1"))});
     },
     "Key = C2"},
    {"a product of one card gives way to it", "mult(Key;C1); C3 = C2",
     [](TestLevel& level) {
         const CardGroup* product = GroupAt(level, 0);
         // Destroying C1 leaves a product holding only Key. Replacing that last card replaces the
         // product as well, so the side reads "N3" and not "mult(N3)".
         return Serie({Make<ActionCardDestroy>(product->Get(1)),
                       Make<ActionCardReplaceOnBoard>(MakeTerm("N3"), product->Get(0))});
     },
     "N3; C3 = C2"},
    {"a side of one card stays", "Key = C2",
     [](TestLevel& level) { return Make<ActionCardReplaceOnBoard>(MakeTerm("N3"), level.Right().Get(0)); }, "Key = N3"},
    {"a factor takes its product into a bubble", "add(Key;C1); mult(N2;C3) = C2",
     [](TestLevel& level) {
         // Only the factor C3 is handed over, but its whole product moves, and the minus goes
         // before the product.
         return IntoBubble(level, GroupAt(level, 1)->Get(1), ActionCardMoveToBubble::Flight::Play, kSubtracted);
     },
     "add(Key;C1;-mult(N2;C3)) = C2"},
    {"a card goes into a bubble without a flight", "add(Key;C1); C3 = C2",
     [](TestLevel& level) {
         return IntoBubble(level, level.Left().Get(1), ActionCardMoveToBubble::Flight::Skip, kAdded);
     },
     "add(Key;C1;C3) = C2"},
    {"a one slides away", "mult(Key;N1;C1) = C2",
     [](TestLevel& level) { return Make<ActionAnimKill1>(GroupAt(level, 0)->Get(1), SlideDirection::Left, 0.1f); },
     "mult(Key;C1) = C2"},
    {"a zero swallows its product beside another term", "Key; mult(N0;C1;C3) = C2", KillZeroOfLastTerm, "Key = C2"},
    {"a zero swallows the only term", "mult(N0;C1;C3) = Key", KillZeroOfLastTerm, "N0 = Key"},
    {"a card over itself becomes a one", "div(C1;C1) = Key",
     [](TestLevel& level) {
         DisplayManager::ComputeEquationRect(*level.GetEqtLine());
         // A copy of the lower card is laid over the upper one. The upper card turns into N1,
         // while the original C1 stays below the bar.
         return Make<ActionAnimAdivA>(GroupAt(level, 0)->Get(0), FloatCopy(GroupAt(level, 0)->Get(1)));
     },
     "div(N1;C1) = Key"},
    {"numbers move to the front", "mult(Key;N3;N3) = C2",
     [](TestLevel& level) { return Make<ActionAnimMoveNumGpMultOnLeft>(GroupAt(level, 0)); }, "mult(N3;N3;Key) = C2"},
    {"a card that the new order lacks takes the place left over", "mult(Key;N3) = C2",
     [](TestLevel& level) {
         // Key is wanted in second place and goes there. N5 matches nothing in the product, and N3
         // is missing from the wanted order, so N3 takes the free first place.
         return Make<ActionAnimReOrder>(GroupAt(level, 0), Cast<CardGroupMult>(MakeTerm("mult(N5;Key)")));
     },
     "mult(N3;Key) = C2"},
    {"like terms merge", "mult(Key;N2); Key = C2",
     [](TestLevel& level) {
         Card* term = level.Left().Get(1);
         // The merged product is handed over as "mult(Key;N3)" but ends as "mult(N3;Key)", because
         // numbers move to the front here too.
         return Make<ActionanimNXAddNX>(term, FloatCopy(term), GroupAt(level, 0)->Get(0),
                                        Cast<CardGroupMult>(MakeTerm("mult(Key;N3)")));
     },
     "mult(N3;Key) = C2"},
};

// What must hold after any change: no card left floating, input unblocked, parents and children
// linked properly, and each leaf visible, opaque and open to input. A change that forgets to undo
// a temporary state fails here even if its text is right.
void ExpectReadyForTheNextMove(const TestLevel& level) {
    EXPECT_TRUE(level.m_LCardInde.empty());
    EXPECT_TRUE(ActionBlockInput::IsUnblockedInput());
    EXPECT_TRUE(::test::IsWellLinked(level.GetEqtLine()));
    for (const Card* leaf : level.GetEqtLine()->GetEqCard()) {
        EXPECT_TRUE(leaf->m_ShowCard && !leaf->m_IsPhantom && !leaf->m_InputCardBlocked) << leaf->Print();
        EXPECT_EQ(leaf->m_Color.a, 1) << leaf->Print();
    }
}

TEST(EquationChangeTest, EachLeavesItsEquationAndATidyBoard) {
    for (const Change& change : kChanges) {
        SCOPED_TRACE(change.what);
        TestBench bench;
        TestLevel level(bench, change.before);
        level.Settle();
        level.Actions().Add(change.action(level));
        // A change that doesn't finish in five seconds ends the whole test, so later rows aren't
        // tried. A wrong text only marks its row as failed.
        ASSERT_TRUE(level.RunActions(5));
        EXPECT_EQ(level.Text(), change.after);
        ExpectReadyForTheNextMove(level);
    }
}

// Worth most under the sanitisers.
TEST(EquationChangeTest, ALevelMayBeLeftInTheMiddleOfAnyOfThem) {
    TestBench bench;
    for (const Change& change : kChanges) {
        for (const int frames : {0, 3, 25, 70}) {
            // The level dies at the end of each pass, usually with its action still under way,
            // while the bench lives on. With 0 frames the action has been added but has never run;
            // 70 frames are a little over a second.
            TestLevel level(bench, change.before);
            level.ActivateDplMgr(Placement::Immediate);
            level.PlaceCards();
            level.Actions().Add(change.action(level));
            bench.RunFrames(frames);
        }
    }
    EXPECT_TRUE(bench.TakeErrors().empty());
}

TEST(EquationChangeTest, OnlyAnEmptiedBubbleMayBeSimplifiedAway) {
    TestBench bench;
    TestLevel level(bench, "add(C1;C2); Key = C3");
    const CardGroup* bubble = GroupAt(level, 0);
    for (const bool emptied : {false, true}) {
        // The first pass leaves "add(C2)", which must not count as emptied. The remaining card has
        // then moved up to index 0, so the second pass removes that one.
        level.Actions().Add(Make<ActionCardDestroy>(bubble->Get(0)));
        bench.RunFrames();
        EXPECT_EQ(bubble->m_CanSimplify, emptied);
    }
}

TEST(EquationChangeTest, AFactorSlidesWhileItFadesAndItsProductMakesRoom) {
    TestBench bench;
    TestLevel level(bench, "mult(Key;N1;C1) = C2");
    level.Settle();
    const CardGroup* product = GroupAt(level, 0);
    Card* one = product->Get(1);
    const float fullWidth = product->m_WG2.width;

    level.Actions().Add(Make<ActionAnimAppears1>(one, SlideDirection::Left, 1));
    bench.RunFrames(15);
    // A quarter through its arrival the card is still three quarters of the way off and a quarter
    // opaque. Its product is narrower meanwhile and must regain exactly its old width.
    EXPECT_NEAR(one->m_PercentMvtBehindX, 0.75f, 0.01f);
    EXPECT_NEAR(one->m_Color.a, 0.25f, 0.01f);
    EXPECT_LT(product->m_WG2.width, fullWidth);
    ASSERT_TRUE(level.RunActions());
    EXPECT_EQ(product->m_WG2.width, fullWidth);

    level.Actions().Add(Make<ActionAnimKill1>(one, SlideDirection::Up, 1));
    bench.RunFrames(15);
    // Leaving runs the other way: a quarter gone, three quarters opaque. The minus stands for up.
    EXPECT_NEAR(product->Get(1)->m_PercentMvtBehindY, -0.25f, 0.01f);
    EXPECT_NEAR(one->m_Color.a, 0.75f, 0.01f);
}

TEST(EquationChangeTest, ARefusalShakesBothWaysAndEndsInPlace) {
    TestBench bench;
    TestLevel level(bench, "Key = C2");
    Card* card = level.Left().Get(0);
    level.Actions().Add(Make<ActionAnimKill1Forbidden>(card));
    EXPECT_TRUE(bench.RunUntil([&] { return card->m_GraphicDecalage.x > 10; }, 0.1f));
    // Picks up where the first wait stopped, so the card has to swing right and then left, each
    // within a tenth of a second.
    EXPECT_TRUE(bench.RunUntil([&] { return card->m_GraphicDecalage.x < -10; }, 0.1f));
    ASSERT_TRUE(level.RunActions(0.35f));
    EXPECT_EQ(card->m_GraphicDecalage.x, 0);
}

TEST(EquationChangeTest, AZeroSwallowsItsCardsOneAfterAnother) {
    TestBench bench;
    TestLevel level(bench, "Key; mult(N0;C1;C2;C3) = C4");
    level.Settle();
    level.Actions().Add(KillZeroOfLastTerm(level));
    // The cards are floating as soon as the action is added. The list holds C1, C2 and C3, so
    // index 2 is the last to be swallowed.
    const Card* third = level.m_LCardInde.at(2);
    const Vector2 zoom = third->m_ZL2;
    bench.RunFor(0.6f);
    // At 0.6 seconds its turn hasn't come and the zoom is untouched; by 0.8 it is shrinking, still
    // last in the list.
    EXPECT_EQ(third->m_ZL2, zoom);
    bench.RunFor(0.2f);
    EXPECT_LT(third->m_ZL2.x, zoom.x);
    EXPECT_EQ(level.m_LCardInde.back(), third);
}

TEST(EquationChangeTest, EqualCardsEachFlyToTheirOwnPartOfACreatedCard) {
    TestBench bench;
    TestLevel level(bench, "mult(Key;C1;C1) = C2");
    level.Settle();
    CardGroup* product = GroupAt(level, 0);
    // Both cards are C1, so they can be told apart only by pointer and position.
    const CardList cards{product->Get(1), product->Get(2)};
    auto* created = Cast<CardElementComplex>(MakeTerm("cpx(mult(C1;C1))"));
    // Handed to the action, which calls it when the equation is to change. The created card takes
    // the place of the first card before the second is removed, so the product keeps its row.
    const auto fuse = [&](const CardList& place) {
        product->ReplaceChild(place[0], created);
        product->RemoveChild(place[1]);
        return created;
    };
    level.Actions().Add(Make<ActionCreateCardCpx>(cards, fuse, 0.4f));

    bench.RunFor(0.35f);
    // Just short of the 0.4 seconds the equation is still the old one; by 0.5 both cards float, in
    // their original order.
    EXPECT_EQ(level.Text(), "mult(Key;C1;C1) = C2");
    bench.RunFor(0.15f);
    EXPECT_EQ(level.m_LCardInde, cards);
    ASSERT_TRUE(level.RunActions());
    for (const int part : {0, 1}) {
        // Each card must end on the part with its own index. Matching by value would send both to
        // the same C1.
        const Vector2 goal = Cast<CardGroup>(created->m_CardValue)->Get(part)->m_DplMgrComputedRect.Position();
        EXPECT_EQ(cards[part]->m_WL2.Position(), goal) << part;
        EXPECT_TRUE(created->m_WG2.Contains(goal)) << part;
    }
    ExpectReadyForTheNextMove(level);
}

}  // namespace
}  // namespace board
