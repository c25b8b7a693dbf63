#include <gtest/gtest.h>

#include "play/support/KeepsSolution.h"

namespace test {
namespace {

constexpr engine::Vector2 kDown{0, 80};

TEST(CreateAOnA, MakesTwoHolesOfAOneAndFillsThemWithTheTappedCard) {
    MoveTable table{{"x + 1 = a", "CreateAOnA"}};

    table.Film("CreateAOnA", [&] {
        table.Flick("1", kDown);
        EXPECT_EQ(table.Equation(), "x + ?/? = a");
        EXPECT_EQ(table.Moves(), 0);
        EXPECT_EQ(table.TakeSounds(), Sounds{});
        table.Tap("a");
    });

    EXPECT_EQ(table.Equation(), "x + a/a = a");
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.TakeSounds(), Sounds{"Rule_a_by_a"});
    EXPECT_EQ(table.Leftovers(), "");

    table.Undo();
    EXPECT_EQ(table.Equation(), "x + 1 = a");
    EXPECT_EQ(table.Moves(), 0);
}

TEST(CreateAOnA, TakesAFactorEvenWhereOnesCanBeSwipedAway) {
    MoveTable table{{"2*1*x/3 = a", "CreateAOnA Kill1 TurnInDeck", "-b"}};
    ExpectSoundMove(table, [&] {
        table.Flick("1", kDown);
        table.Tap("deck:-b");
    });
    EXPECT_EQ(table.Equation(), "2*-b*x/3*-b = a");
    EXPECT_EQ(table.Deck(), "-b");
}

// Out of a product that long pull takes the whole product along.
TEST(CreateAOnA, TakesAOneThatIsPulledAnyWayDownButNoProductThatIsCarriedAside) {
    const struct {
        engine::Vector2 by;
        const char* after;
    } cases[] = {
        {{0, 80}, "x/2 + ?*x/? = a"},   {{0, 130}, "x/2 + ?*x/? = a"}, {{40, 300}, "x/2 + ?*x/? = a"},
        {{-150, 130}, "x/2 + 1*x = a"}, {{0, -130}, "x/2 + 1*x = a"},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [by, after] : cases) {
        for (const bool isFlick : {false, true}) {
            SCOPED_TRACE(testing::Message() << by << (isFlick ? " at once" : ""));
            table.Start({.equation = "x/2 + 1*x = a", .rules = "CreateAOnA MoveInMult ChangeSide", .inLine = true});
            isFlick ? table.Flick("1", by) : table.Drag("1", table.At("1") + by);
            EXPECT_EQ(table.Equation(), after);
            table.Undo();
            EXPECT_EQ(table.Equation(), "x/2 + 1*x = a");
            EXPECT_EQ(table.Leftovers(), "");
        }
    }
}

TEST(CreateAOnA, WantsAOneAboveTheBarDraggedFarEnoughDown) {
    const struct {
        const char* equation;
        const char* card;
        engine::Vector2 by;
    } cases[] = {
        {"x + 1 = a", "1", {0, -80}}, {"x + 1 = a", "1", {80, 20}}, {"x + -1 = a", "-1", kDown},
        {"x/1 = a", "1", kDown},      {"x = a", "deck:1", kDown},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [equation, card, by] : cases) {
        table.Start({equation, "CreateAOnA", "1"});
        table.Flick(card, by);
        EXPECT_EQ(table.Equation(), equation);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

TEST(CreateAOnA, WaitsForACardThatCanDivideAndThenFillsEveryHole) {
    MoveTable table{{"x + 1 = ? + 0", "CreateAOnA Kill0", "() 3"}};
    table.Flick("1", kDown);

    for (const char* refused : {"0", "?", "deck:()"}) {
        table.Tap(refused);
        EXPECT_EQ(table.TakeSounds(), Sounds{"Abort"}) << refused;
    }
    EXPECT_EQ(table.Equation(), "x + ?/? = ? + 0");

    table.Tap("deck:3");
    EXPECT_EQ(table.Equation(), "x + 3/3 = 3 + 0");
}

TEST(CreateAOnA, UndoAndRestartGiveTheEmptyFractionUp) {
    const LevelText level{"x + 1 = a", "CreateAOnA"};
    MoveTable table{level};
    for (const bool restarts : {false, true}) {
        table.Flick("1", kDown);
        ASSERT_EQ(table.Equation(), "x + ?/? = a");
        restarts ? table.Start(level) : table.Undo();

        table.Tap("a");
        EXPECT_EQ(table.Equation(), "x + 1 = a");
        EXPECT_EQ(table.Moves(), 0);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

}  // namespace
}  // namespace test
