#include <gtest/gtest.h>

#include "board/brackets/Bracket.h"
#include "equation/support/Oracle.h"
#include "play/support/MoveTable.h"
#include "rules/moves/RlRuleFactorize3.h"

namespace test {
namespace {

using equation::CardGroupAdd;
using rules::RlRuleFactorize3;

constexpr const char* kTopSlot = "Anims/brackets/FactorizeAreaMult";
constexpr const char* kHalo = "Images/Fx/halo4";

// The text must name a sum, since the cast result is used directly as a CardGroupAdd.
bool IsArmored(const MoveTable& table, const char* bracket) {
    return equation::Cast<CardGroupAdd>(table.CardAt(bracket))->m_Bracket->IsArmored();
}

TEST(Factorize, CollectsTheFactorFromEveryTermAndOnlyThenBuildsTheProduct) {
    MoveTable table{{"(x*a + x*b) = 2", "Factorize3"}};
    // Measured once, before the first drag: that drag changes the bracket's text to (1*a + x*b),
    // and the old text would no longer find it.
    const engine::Vector2 slot = table.Above("(x*a + x*b)", 0);

    table.Film("FactorizeFirst", [&] { table.Drag("x", slot); });
    // The taken x leaves a phantom 1 in its place, so the term keeps its shape while the second x
    // is awaited. Moves stays at 0 because the line is only half way.
    EXPECT_EQ(table.Equation(), "(1*a + x*b) = 2");
    EXPECT_TRUE(table.CardAt("1")->m_IsPhantom);
    EXPECT_TRUE(IsArmored(table, "(1*a + x*b)"));
    EXPECT_TRUE(table.Shows(kTopSlot));
    EXPECT_EQ(table.Bench().Drawn().Pictures(kHalo).size(), 1U);
    EXPECT_EQ(RlRuleFactorize3::m_NbFactorsCollected, 1);
    EXPECT_EQ(table.Moves(), 0);
    EXPECT_EQ(table.TakeSounds(),
              (Sounds{"Bubble_enter", "Factorization_door_open", "A_SnapDetected_snap", "Factorization_put_card"}));

    // The name x now finds the x of the second term, as the first one has become a 1. The slot is
    // still open, so no door sound comes this time.
    table.Film("FactorizeLast", [&] { table.Drag("x", slot); });
    EXPECT_EQ(table.Equation(), "x*(a + b) = 2");
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.TakeSounds(),
              (Sounds{"A_SnapDetected_snap", "Factorization_put_card", "Factorization_Anim_Factorization"}));
    EXPECT_FALSE(table.Shows(kTopSlot));
    EXPECT_EQ(table.Leftovers(), "");

    // One undo goes back over both drags to the full sum and does not stop at the half-collected
    // line.
    table.Undo();
    EXPECT_EQ(table.Equation(), "(x*a + x*b) = 2");
    EXPECT_EQ(table.Moves(), 0);
}

TEST(Factorize, PutsCardsIntoTheCornerOfWhatHoldsThem) {
    const MoveTable table{{"x + a = (b + c)"}};
    const auto placeOf = [&](const char* card) { return table.CardAt(card)->m_WL2.Position(); };
    // The first call puts the given card itself at zero, the second one the children of the given
    // group.
    RlRuleFactorize3::SetCardPosToNull(table.CardAt("a"));
    RlRuleFactorize3::SetChildPosToNull(equation::Cast<CardGroupAdd>(table.CardAt("(b + c)")));
    for (const char* card : {"a", "b", "c"}) EXPECT_EQ(placeOf(card), engine::Vector2()) << card;
    // The untouched x shows that places are not zero to begin with, without which the checks above
    // would prove nothing.
    EXPECT_NE(placeOf("x"), engine::Vector2());
}

TEST(Factorize, KeepsSignsAndRowsAndSoTheSolution) {
    enum Edge { Top, Bottom };
    // A term that is nothing but the factor leaves a 1, and signs stay put: c - (a*x - x + b*x)
    // becomes c - x*(a - 1 + b). The factor lands on the side of the bar that keeps the value.
    // From x/(a*b + a*c) the a stays below, but in c/b*(a/x + d/x) the bracket is itself a
    // divisor, so its x ends up on top. Refused are a term without the factor, a factor on the
    // wrong side of the bar, a against -a, a single term and a sum without a bracket.
    const struct {
        const char* before;
        const char* bracket;
        Edge edge;
        // Names are looked up anew for each drag, and #2 means the second match. In (a*a + a*x)
        // the first a#2 is the second factor of a*a; once that is a 1, a#2 is the a of a*x.
        std::vector<const char*> drags;
        const char* after;  // none: refused
    } cases[] = {
        {"(x + x*b) = 2", "(x + x*b)", Top, {"x", "x"}, "x*(1 + b) = 2"},
        {"(x/a + x/b) = 2", "(x/a + x/b)", Top, {"x#2", "x"}, "x*(1/a + 1/b) = 2"},
        {"c - (a*x - x + b*x) = 2", "(a*x - x + b*x)", Top, {"x", "x", "x"}, "c - x*(a - 1 + b) = 2"},
        {"(a*a + a*x) = 2", "(a*a + a*x)", Top, {"a#2", "a#2"}, "a*(a + x) = 2"},
        {"3*(-a*x + -a*b) = 2", "(-a*x + -a*b)", Top, {"-a", "-a"}, "3*-a*(x + b) = 2"},
        {"x/(a*b + a*c) = 2", "(a*b + a*c)", Top, {"a", "a"}, "x/a*(b + c) = 2"},
        {"([a + b]*x + [a + b]) = 2", "([a + b]*x + [a + b])", Top, {"[a + b]", "[a + b]"}, "[a + b]*(x + 1) = 2"},
        {"(x/a + b/c*a) = 2", "(x/a + b/c*a)", Bottom, {"a", "a"}, "(x + b/c)/a = 2"},
        {"(x/a + b/a)/c = 2", "(x/a + b/a)", Bottom, {"a", "a"}, "(x + b)/c*a = 2"},
        {"c/b*(a/x + d/x) = 2", "(a/x + d/x)", Bottom, {"x", "x"}, "c*x/b*(a + d) = 2"},
        {"(x*a + b) = 2", "(x*a + b)", Top, {"x"}, nullptr},
        {"(x*a + b/a) = 2", "(x*a + b/a)", Top, {"a"}, nullptr},
        {"(x*a + -a) = 2", "(x*a + -a)", Top, {"a"}, nullptr},
        {"(x*a) = 2", "(x*a)", Top, {"a"}, nullptr},
        {"x*a + x*b = 2", "x*a", Top, {"x"}, nullptr},
    };
    MoveTable table{{"x = 1"}};
    for (const bool inLine : {false, true}) {
        for (const auto& [before, bracket, edge, drags, after] : cases) {
            SCOPED_TRACE(before);
            table.Start({.equation = before, .rules = "Factorize3", .inLine = inLine});
            const auto solution = ExactSolution(table.Level().GetEqtLine());
            ASSERT_TRUE(solution);
            // Throws away sounds from before the drags, so that the check below hears only this
            // case.
            table.TakeSounds();

            // Fixed before the loop, since the bracket's text changes with the first drag.
            const engine::Vector2 slot = edge == Top ? table.Above(bracket, 0) : table.Under(bracket, 0);
            for (const char* card : drags) table.Drag(card, slot);

            EXPECT_EQ(table.Equation(), after ? after : before);
            EXPECT_TRUE(IsSolvedBy(table.Level().GetEqtLine(), *solution));
            EXPECT_EQ(table.Moves(), after ? 1 : 0);
            // A refused factor makes no sound at all, so its slot has not even opened.
            EXPECT_EQ(table.TakeSounds().empty(), !after);
            EXPECT_EQ(table.Leftovers(), "");
        }
    }
}

TEST(Factorize, ItsSlotIsWithinReachAmongAllOtherMoves) {
    MoveTable table{{"x = 1"}};
    for (const bool inLine : {false, true}) {
        table.Start({.equation = "(x*2 + x) = (b/a + c/a)", .rules = "*", .inLine = inLine});
        // Both drags of a side share a point measured before the first of them. The lower point is
        // measured only after the left product is built, when the line has its new layout.
        const engine::Vector2 top = table.Above("(x*2 + x)", 0);
        table.Drag("x", top);
        table.Drag("x", top);
        const engine::Vector2 bottom = table.Under("(b/a + c/a)", 0);
        table.Drag("a", bottom);
        table.Drag("a", bottom);
        EXPECT_EQ(table.Equation(), "x*(2 + 1) = (b + c)/a") << inLine;
    }
}

TEST(Factorize, ADivisorLeavesAPlaceholderBelowItsBar) {
    MoveTable table{{"(x/a + b/a) = 2", "Factorize3"}};
    const engine::Vector2 slot = table.Under("(x/a + b/a)", 0);

    table.Drag("a", slot);
    EXPECT_EQ(table.Equation(), "(x/_ + b/a) = 2");
    EXPECT_TRUE(table.Shows("Anims/brackets/FactorizeAreaDiv"));

    table.Film("FactorizeDivisor", [&] { table.Drag("a", slot); });
    // Looks the new product up by its full text, so this also checks that the quotient was built
    // as (x + b)/a.
    EXPECT_TRUE(equation::Cast<equation::CardGroupMult>(table.CardAt("(x + b)/a"))->m_ShowDivisionBar);
}

TEST(Factorize, RefusesEverythingElseWhileItCollects) {
    // The right side offers a 0 that Kill0 could remove and an a that equals the factor, so both
    // have to be refused because of the collecting and not for lack of a rule or a match.
    MoveTable table{{"(a*a + a*x) = 0 + a", "Factorize3 Kill0"}};
    const engine::Vector2 slot = table.Above("(a*a + a*x)", 0);
    // Takes the first a of a*a. From here on a means the other factor of that term and a#2 the a
    // of a*x, the only card still wanted.
    table.Drag("a", slot);
    table.TakeSounds();

    const std::function<void()> gestures[] = {
        [&] { table.Tap("0"); },
        [&] { table.Tap("a#2"); },
        [&] { table.Drag("x", slot); },
        [&] { table.Drag("right:a", slot); },
        [&] { table.Drag("a", slot); },  // its term has given one already
        [&] {
            // The right card in the wrong place: even the wanted a has to land on the slot.
            table.Drag("a#2", engine::Vector2{1000, 600});
        },
    };
    for (const auto& gesture : gestures) {
        gesture();
        // TakeSounds empties the record, so each gesture must bring exactly one Abort of its own.
        // The pointer difference gives the gesture's index for the message.
        EXPECT_EQ(std::ranges::count(table.TakeSounds(), "Abort"), 1) << "gesture " << &gesture - gestures;
        EXPECT_EQ(table.Equation(), "(1*a + a*x) = 0 + a");
        EXPECT_TRUE(table.CardAt("1")->m_IsPhantom);
    }

    // After six refusals the collection is still intact, and the missing a completes it.
    table.Drag("a#2", slot);
    EXPECT_EQ(table.Equation(), "a*(a + x) = 0 + a");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(Factorize, ADropBesideTheSlotShutsItAndSoftensTheBubbleAgain) {
    MoveTable table{{"(x*a + x*b) = 2", "Factorize3"}};

    // Far enough for the whole product to come along in any other drag.
    table.Press("x");
    table.MoveTo(table.Under("x", 200));
    // Checked while the card is held, since the drag is over after Release.
    EXPECT_EQ(Write(table.Rules().m_CardDrag), "x");
    table.Release();
    table.Settle();

    EXPECT_EQ(table.Equation(), "(x*a + x*b) = 2");
    // With nothing collected yet, a miss gives up the whole attempt: the door shuts and the armour
    // and halos go. Once a factor is in, a miss is only refused.
    EXPECT_EQ(table.TakeSounds(), (Sounds{"Bubble_enter", "Factorization_door_open", "Factorization_door_shut"}));
    EXPECT_FALSE(IsArmored(table, "(x*a + x*b)"));
    EXPECT_FALSE(table.Shows(kHalo));
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(Factorize, StartsAfreshAfterAnUndoOrARestartAtAnyMoment) {
    const LevelText level{"(x*a + x*b) = 2", "Factorize3"};
    MoveTable table{level};
    const engine::Vector2 slot = table.Above("(x*a + x*b)", 0);

    // A marker and not a delay: with 0 there is no second drop at all, so the break comes between
    // the two drags.
    constexpr int kHalfCollected = 0;
    for (const bool restarts : {false, true}) {
        for (const int framesAfterLastDrop : {kHalfCollected, 5, 30}) {
            SCOPED_TRACE(testing::Message() << restarts << " " << framesAfterLastDrop);
            table.Drag("x", slot);
            if (framesAfterLastDrop != kHalfCollected) {
                // Done by hand in place of Drag, so that only the given number of frames passes
                // before the undo or restart cuts into the final animation.
                table.Press("x");
                table.MoveTo(slot);
                table.Release();
                table.Bench().RunFrames(framesAfterLastDrop);
            }
            restarts ? table.Start(level) : table.Undo();

            ASSERT_EQ(table.Equation(), level.equation);
            EXPECT_EQ(table.Moves(), 0);
            EXPECT_EQ(table.Leftovers(), "");
            EXPECT_FALSE(table.Shows(kTopSlot));
            // These flags and the counter are not part of the written line, so an equation that
            // looks right would not reveal that one was left set. The next round would then start
            // with a wrong count.
            EXPECT_FALSE(table.Rules().m_KeepPhantomCards);
            EXPECT_FALSE(equation::CardGroupMult::m_PatchAnimFactoDev);
            EXPECT_EQ(RlRuleFactorize3::m_NbFactorsCollected, 0);
        }
    }

    // A complete run after all six interruptions shows that the move still works from a fresh
    // start.
    table.Drag("x", slot);
    table.Drag("x", slot);
    EXPECT_EQ(table.Equation(), "x*(a + b) = 2");
}

}  // namespace
}  // namespace test
