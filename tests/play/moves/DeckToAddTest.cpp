#include <gtest/gtest.h>

#include "board/animations/FloatingCards.h"
#include "board/brackets/CardFuncBracket.h"
#include "play/support/MoveTable.h"
#include "rules/RuleName.h"

namespace test {
namespace {

using Side = MoveTable::Side;
using engine::Vector2;

constexpr const char* kMarking = "Images/Fx/gauffre";
constexpr const char* kHand = "Images/Fx/main2";
constexpr Vector2 kOffTheBoard{60, 740};

void UseEachCardOnce(levels::LevelPrototype& level) {
    level.m_OneCardInDeck = true;
}

TEST(DeckToAdd, AHandBringsTheSameCardToTheOtherSide) {
    for (const bool inLine : {false, true}) {
        MoveTable table{{.equation = "x + a = b",
                         .rules = "DeckToAdd",
                         .deck = "-a c",
                         .inLine = inLine,
                         .adjust = UseEachCardOnce}};
        table.Press("deck:c");
        table.MoveTo(table.EmptySpot(Side::Left));

        table.Film(inLine ? "DeckToAddInLine" : "DeckToAdd", [&] {
            table.Release();
            table.Bench().RunFor(0.3f);
            EXPECT_TRUE(table.Shows(kHand));
            EXPECT_EQ(table.Level().HandCounter(), 1);
            table.Settle();
        });

        EXPECT_EQ(table.Equation(), "x + a + c = b + c");
        EXPECT_EQ(table.Deck(), "-a");
        EXPECT_EQ(table.Moves(), 0);
        EXPECT_EQ(table.TakeSounds(), Sounds{"D_DeckToAdd"});
        EXPECT_EQ(table.avatarState, board::AvatarState::DeckToAdd);
        EXPECT_EQ(table.Level().HandCounter(), 0);
        EXPECT_EQ(table.Leftovers(), "");

        table.Undo();
        EXPECT_EQ(table.Equation(), "x + a = b");
        EXPECT_EQ(table.Deck(), "-a c");
    }
}

TEST(DeckToAdd, ByHandTheMoveWaitsForTheSameCardOnTheOtherSide) {
    MoveTable table{
        {.equation = "x + a = b", .rules = "DeckToAdd:manual XMinusX", .deck = "-a c", .adjust = UseEachCardOnce}};
    const Vector2 home = table.At("deck:c");
    table.Film("DeckToAddFirstHalf", [&] {
        table.Drag("deck:c", table.EmptySpot(Side::Left));
        table.Bench().RunFor(0.4f);
    });
    EXPECT_EQ(table.Equation(), "x + a + c = b");
    EXPECT_TRUE(table.Shows(kMarking));
    EXPECT_TRUE(table.Bench().RunUntil([&] { return table.At("deck:c").y < home.y - 20; }));
    table.TakeSounds();

    const std::pair<Spot, Spot> refused[] = {
        {"deck:-a", table.EmptySpot(Side::Right)},
        {"deck:c", table.EmptySpot(Side::Left)},
        {"deck:c", kOffTheBoard},
        {"a", "x"},
    };
    for (const auto& [from, to] : refused) {
        table.Drag(from, to);
        EXPECT_EQ(table.TakeSounds(), Sounds{"Abort"});
        EXPECT_EQ(table.Equation(), "x + a + c = b");
    }
    table.Bench().Tap(table.At("x"));
    EXPECT_TRUE(table.Bench().RunUntil([&] { return table.Shows("Anims/animOubli/point"); }));
    EXPECT_EQ(table.TakeSounds(), Sounds{"Abort"});
    table.Settle();
    EXPECT_EQ(table.Moves(), 0);

    table.Drag("deck:c", table.EmptySpot(Side::Right));
    EXPECT_EQ(table.Equation(), "x + a + c = b + c");
    EXPECT_EQ(table.TakeSounds(), Sounds{"A_SnapDetected_snap"});
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.Deck(), "-a");
    EXPECT_EQ(table.At("deck:c"), home);
    EXPECT_FALSE(table.Shows(kMarking));
    EXPECT_EQ(table.Leftovers(), "");

    table.Undo();
    EXPECT_EQ(table.Equation(), "x + a = b");
    EXPECT_EQ(table.Deck(), "-a c");
}

TEST(DeckToAdd, UndoGivesUpAHalfDoneMoveAndNothingElse) {
    MoveTable table{{.equation = "x = b", .rules = "DeckToAdd:manual", .deck = "a c", .adjust = UseEachCardOnce}};
    const Vector2 home = table.At("deck:c");
    table.Drag("deck:a", table.EmptySpot(Side::Left));
    table.Drag("deck:a", table.Under("b"));
    table.Drag("deck:c", table.EmptySpot(Side::Right));

    table.Undo();

    EXPECT_EQ(table.Equation(), "x + a = b + a");
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.Deck(), "c");
    EXPECT_EQ(table.At("deck:c"), home);
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(DeckToAdd, AfterTooManyRefusalsTheHandFinishesTheMove) {
    MoveTable table{{"x = b", "DeckToAdd:manual", "c"}};
    rules::RlRuleMgr::NonAutoMaxError = 2;
    const Vector2 home = table.At("deck:c");
    table.Drag("deck:c", table.EmptySpot(Side::Right));

    table.Tap("x");
    table.Drag("x", "b");

    EXPECT_EQ(table.Equation(), "x + c = b + c");
    EXPECT_EQ(table.At("deck:c"), home);
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(DeckToAdd, CombinesWithAnOppositeOrANumber) {
    const struct {
        LevelText level;
        const char* onto;
        const char* after;
        int moves;
        const char* sound;
    } cases[] = {
        {{"x + -a = b", "DeckToAdd", "a"}, "-a", "x + 0 = b + a", 2, "A_XmXTo0"},
        {{"x - a = b", "DeckToAdd", "a"}, "a", "x - 0 = b + a", 2, "A_XmXTo0"},
        {{"x - -a = b", "DeckToAdd", "a"}, "-a", "x - -a + a = b + a", 0, "D_DeckToAdd"},
        {{"x = 5", "DeckToAdd NAddN", "2"}, "5", "x + 2 = 7", 2, "A_NaddN"},
        {{"x - 5 = b", "DeckToAdd NAddN", "2"}, "5", "x - 3 = b + 2", 2, "A_NaddN"},
        {{"x = 5", "DeckToAdd", "2"}, "5", "x + 2 = 5 + 2", 0, "D_DeckToAdd"},
        {{"x = 95", "DeckToAdd NAddN", "5"}, "95", "x + 5 = 95 + 5", 0, "D_DeckToAdd"},
        {{"x = 2*-a", "DeckToAdd", "a"}, "-a", "x + a = 2*-a + a", 0, "D_DeckToAdd"},
        // The targets of the other deck moves stand back.
        {{"x + -3 = b", "DeckToAdd DeckToMult DeckToDiv", "3"}, "-3", "x + 0 = b + 3", 2, "A_XmXTo0"},
        {{.equation = "x + -3 = b", .rules = "DeckToAdd", .deck = "3", .guidance = false},
         "-3",
         "x + 0 = b",
         1,
         "A_XmXTo0"},
        {{.equation = "x = b", .rules = "DeckToAdd", .deck = "3", .guidance = false},
         "b",
         "x = b + 3",
         0,
         "D_DeckToAdd"},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [level, onto, after, moves, sound] : cases) {
        SCOPED_TRACE(level.equation + " with " + level.rules);
        table.Start(level);
        table.Drag("deck:" + level.deck, onto);
        EXPECT_EQ(table.Equation(), after);
        EXPECT_EQ(table.Moves(), moves);
        EXPECT_EQ(table.TakeSounds().back(), sound);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

TEST(DeckToAdd, ByHandBothHalvesMayCombineButOnlyOnTheirOwnSides) {
    MoveTable table{{"x + -a + -a = -a + b", "DeckToAdd:manual", "a"}};
    table.Drag("deck:a", "-a");
    EXPECT_EQ(table.Moves(), 1);

    table.Drag("deck:a", "left:-a");
    EXPECT_EQ(table.Equation(), "x + 0 + -a = -a + b");

    table.Drag("deck:a", "right:-a");
    EXPECT_EQ(table.Equation(), "x + 0 + -a = 0 + b");
    EXPECT_EQ(table.Moves(), 3);
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(DeckToAdd, ABracketTakesTheCardOnlyWhereThatKeepsTheBalance) {
    const std::pair<const char*, const char*> cases[] = {
        {"(x + a) = b", "(x + a + c) = b + c"},
        {"x - (a + d) = b", "x - (a + d - c) = b + c"},
        {"2*(x + a) = b", "2*(x + a) + c = b + c"},
        {"2*(a) = x", "2*(a) + c = x + c"},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [before, after] : cases) {
        table.Start({before, "DeckToAdd", "c"});
        table.Drag("deck:c", "a");
        EXPECT_EQ(table.Equation(), after);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

TEST(DeckToAdd, AFlyingCopyOfABracketTakesNoCard) {
    MoveTable table{{"(a + b) = x", "DeckToAdd", "c"}};
    const Vector2 goal = table.EmptySpot(Side::Right);
    table.Press("deck:c");
    equation::Card* copy = board::FloatCopy(table.CardAt("(a + b)"));
    copy->m_WL2 = engine::Rect::At(goal - copy->m_WG2.Size() / 2, copy->m_WG2.Size());
    table.MoveTo(goal);
    table.Bench().RunFor(0.3f);
    EXPECT_TRUE(board::CardFuncBracket::GetInstance().GetAbsorbingBracket());
    table.Release();
    board::Unfloat(copy);
    table.Settle();
    EXPECT_EQ(table.Equation(), "(a + b) + c = x + c");
}

TEST(DeckToAdd, ACardDroppedBesideTheBoardFliesBack) {
    MoveTable table{{"x = b", "DeckToAdd", "c"}};
    table.Drag("deck:c", kOffTheBoard);
    EXPECT_EQ(table.Equation(), "x = b");
    EXPECT_EQ(table.TakeSounds(), Sounds{"Abort"});
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(DeckToAdd, OffersASearchThreeLinesForEachCard) {
    MoveTable table{{"x = b", "DeckToAdd", "c"}};
    std::vector<rules::RlRuleBase::SearchNode> nodes{{table.Level().GetEqtLine()}};

    table.Rules().FindRule(rules::RuleName::kDeckToAdd)->ApplyRule(nodes[0], nodes, {table.CardAt("deck:c")});

    std::vector<std::string> lines;
    for (const auto& node : nodes) lines.push_back(Write(node.m_Eqt));
    EXPECT_EQ(lines, (std::vector<std::string>{"x = b", "x + c = b + c", "x + c + -c = b", "x = b + c + -c"}));
}

TEST(DeckToAdd, AnUndoInTheFrameOfTheSecondDropTakesBothHalvesBack) {
    MoveTable table{{"x = 2", "DeckToAdd:manual", "a"}};
    table.Drag("deck:a", table.EmptySpot(Table::Side::Right));
    table.Press("deck:a");
    table.MoveTo(table.EmptySpot(Table::Side::Left));
    table.Release();
    table.Undo();
    EXPECT_EQ(table.Equation(), "x = 2");
    EXPECT_EQ(table.Leftovers(), "");
}

}  // namespace
}  // namespace test
