#include <gtest/gtest.h>

#include "play/support/MoveTable.h"

namespace test {
namespace {

using Side = MoveTable::Side;
using engine::Vector2;

TEST(DeckToDiv, HandsDivideEveryOtherTerm) {
    for (const bool inLine : {false, true}) {
        MoveTable table{{.equation = "2*x + 3 = 6", .rules = "DeckToDiv", .deck = "2", .inLine = inLine}};
        table.Press("deck:2");
        table.MoveTo(table.Under("2*x"));

        table.Film(inLine ? "DeckToDivInLine" : "DeckToDiv", [&] {
            table.Bench().RunFor(0.1f);
            table.Release();
            table.Bench().RunFor(0.5f);
            EXPECT_EQ(table.Bench().Drawn().Pictures("Images/Fx/main2").size(), 2u);
            table.Settle();
        });

        EXPECT_EQ(table.Equation(), "2*x/2 + 3/2 = 6/2");
        EXPECT_EQ(table.Moves(), 0);
        EXPECT_EQ(table.TakeSounds(), (Sounds{"A_SnapDetected_snap", "D_DeckToMult", "D_DeckToMult"}));
        EXPECT_EQ(table.Leftovers(), "");

        table.Undo();
        EXPECT_EQ(table.Equation(), "2*x + 3 = 6");
    }
}

TEST(DeckToDiv, ByHandEachPlaceholderMustBeFilled) {
    MoveTable table{{
        .equation = "2*x + 3 = 6",
        .rules = "DeckToDiv:manual DeckToAdd",
        .deck = "2 3",
        .adjust = [](auto& level) { level.m_OneCardInDeck = true; },
    }};
    const Vector2 home = table.At("deck:2");
    table.Press("deck:2");
    table.MoveTo(table.Under("6"));
    table.Film("DeckToDivFirstHalf", [&] {
        table.Bench().RunFor(0.1f);
        table.Release();
        table.Bench().RunFor(0.8f);
    });
    EXPECT_EQ(table.Equation(), "2*x/_ + 3/_ = 6/2");
    EXPECT_TRUE(table.CardAt("_")->m_ShowCard && table.CardAt("_#2")->m_ShowCard);
    EXPECT_TRUE(table.Bench().RunUntil([&] { return table.At("deck:2").y < home.y - 20; }));
    table.TakeSounds();

    table.Drag("deck:3", "_");
    EXPECT_EQ(table.TakeSounds(), Sounds{"Abort"});
    table.Drag("deck:2", Vector2{950, 500});
    EXPECT_EQ(table.TakeSounds().back(), "Abort");
    EXPECT_EQ(table.Equation(), "2*x/_ + 3/_ = 6/2");

    // Roughly near is enough.
    table.Drag("deck:2", table.Under("_#2", 200));
    EXPECT_EQ(table.Equation(), "2*x/_ + 3/2 = 6/2");
    EXPECT_EQ(table.TakeSounds().back(), "D_DeckToMult");
    EXPECT_EQ(table.Moves(), 0);

    table.Drag("deck:2", "_");
    EXPECT_EQ(table.Equation(), "2*x/2 + 3/2 = 6/2");
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.Deck(), "3");
    EXPECT_EQ(table.At("deck:2"), home);
    EXPECT_EQ(table.Leftovers(), "");

    table.Undo();
    EXPECT_EQ(table.Equation(), "2*x + 3 = 6");
    EXPECT_EQ(table.Deck(), "2 3");
}

TEST(DeckToMultOrDiv, AllTermsGetTheFactorAtTheSameEnd) {
    using Aim = Vector2 (MoveTable::*)(std::string_view, float) const;
    const struct {
        const char* before;
        const char* card;
        Aim aim;
        const char* at;
        float gap;
        const char* after;
    } cases[] = {
        {"x + 2*b = d", "c", &MoveTable::LeftOf, "d", 30, "c*x + c*2*b = c*d"},
        {"x + 2*b = d", "c", &MoveTable::RightOf, "d", 30, "x*c + 2*b*c = d*c"},
        {"2*x = d", "c", &MoveTable::LeftOf, "2", 0, "c*2*x = c*d"},
        {"2*x = d", "c", &MoveTable::RightOf, "2", 0, "2*c*x = d*c"},
        {"x/a = d/b", "c", &MoveTable::RightOf, "x", 0, "x*c/a = d*c/b"},
        {"x/a = d/b", "c", &MoveTable::LeftOf, "a", 0, "x/c*a = d/c*b"},
        {"x/a = d/b", "c", &MoveTable::RightOf, "a", 0, "x/a*c = d/b*c"},
        {"x - a = (b + d)", "c", &MoveTable::Under, "x", 45, "x/c - a/c = (b + d)/c"},
        {"x + ? = 0", "c", &MoveTable::LeftOf, "x", 20, "c*x + ? = c*0"},
        {"x = d", "0", &MoveTable::LeftOf, "d", 30, "0*x = 0*d"},
        {"x = d", "0", &MoveTable::Under, "d", 60, "x = d"},
        // Close to an opposite nothing catches.
        {"x = -c", "c", &MoveTable::RightOf, "-c", 10, "x = -c"},
        {"x = -c", "c", &MoveTable::RightOf, "-c", 65, "x*c = -c*c"},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [before, card, aim, at, gap, after] : cases) {
        SCOPED_TRACE(after);
        table.Start({before, "DeckToMult DeckToDiv", card});
        table.Press(std::string("deck:") + card);
        // From above, so that no target on the way holds on to the card.
        const Vector2 goal = (table.*aim)(at, gap);
        table.MoveTo(Vector2{goal.x, 20});
        table.MoveTo(goal, 0);
        table.Bench().RunFor(0.1f);
        table.Release();
        table.Settle();
        EXPECT_EQ(table.Equation(), after);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

TEST(DeckToMult, UndoTakesThePlaceholdersAway) {
    MoveTable table{{.equation = "x/a + b = d", .rules = "DeckToMult:manual", .deck = "a", .inLine = true}};
    table.Film("DeckToMultByHand", [&] {
        table.Drag("deck:a", table.RightOf("d"));
        table.Drag("deck:a", "_");
    });
    EXPECT_EQ(table.Equation(), "x*a/a + b*_ = d*a");

    table.Undo();
    EXPECT_EQ(table.Equation(), "x/a + b = d");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(DeckToMult, AfterTooManyRefusalsAHandFillsWhatIsLeft) {
    MoveTable table{{"x + b = d", "DeckToMult:manual", "a"}};
    rules::RlRuleMgr::NonAutoMaxError = 1;
    table.Drag("deck:a", table.RightOf("d"));
    table.Drag("deck:a", "_");

    table.Tap("d");

    EXPECT_EQ(table.Equation(), "x*a + b*a = d*a");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(DeckToMult, WithNoOtherTermToTakeItTheFirstFactorIsTheWholeMove) {
    MoveTable table{{"x = ?", "DeckToMult:manual", "a"}};
    table.Drag("deck:a", table.RightOf("x"));
    EXPECT_EQ(table.Equation(), "x*a = ?");
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.Leftovers(), "");

    table.Start({.equation = "x = d", .rules = "DeckToMult", .deck = "a", .guidance = false});
    table.Drag("deck:a", table.RightOf("x"));
    EXPECT_EQ(table.Equation(), "x*a = d");
    EXPECT_EQ(table.Moves(), 0);
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(DeckToDiv, KeepsTheBalanceWhenAProductDissolvesDuringTheDrag) {
    const std::pair<const char*, const char*> cases[] = {{"x", "x = d"}, {"d", "x/a = d/a"}};
    MoveTable table{{"x = 1"}};
    for (const auto& [under, after] : cases) {
        table.Start({"1*x = d", "DeckToDiv", "a"});
        table.Press("deck:a");
        table.MoveTo(table.Under(under));
        table.CardAt("1*x")->RemoveChild(table.CardAt("1"));
        table.Bench().RunFor(0.1f);
        table.Release();
        table.Settle();
        EXPECT_EQ(table.Equation(), after);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

}  // namespace
}  // namespace test
