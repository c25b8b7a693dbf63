/*
 * Runs a list of drags on one table, restarting the level with each case's equation. The exact
 * worth of the line is taken before the drag and compared after it, and a counted move is then
 * undone.
 */
#include "play/support/DragCases.h"

#include <gtest/gtest.h>

#include "equation/support/Oracle.h"

namespace test {
namespace {

// For "<a" the spot is 5 to the left of card a, for "a>" 5 to the right. Anything else is passed
// on as an address.
Spot Destination(const MoveTable& table, std::string_view to) {
    constexpr float kJustBeside = 5;
    if (to == "left") return table.EmptySpot(MoveTable::Side::Left);
    if (to == "right") return table.EmptySpot(MoveTable::Side::Right);
    if (to.starts_with('<')) return table.LeftOf(to.substr(1), kJustBeside);
    if (to.ends_with('>')) return table.RightOf(to.substr(0, to.size() - 1), kJustBeside);
    return std::string(to);
}

}  // namespace

void ExpectDrags(LevelText level, std::initializer_list<DragCase> cases) {
    MoveTable table{{"x = 1"}};
    for (const auto& [before, from, to, after, moves] : cases) {
        SCOPED_TRACE(std::string(before) + ": " + from + " to " + to);
        level.equation = before;
        table.Start(level);
        const Formula worth = ExactValue(table.Level().GetEqtLine());

        table.Drag(from, Destination(table, to));

        // Without an expected equation the old one must stand and the count must be 0, whatever
        // the case's moves say.
        EXPECT_EQ(table.Equation(), after ? after : before);
        EXPECT_EQ(table.Moves(), after ? moves : 0);
        EXPECT_EQ(ExactValue(table.Level().GetEqtLine()), worth);
        EXPECT_EQ(table.Leftovers(), "");
        if (table.Moves() == 0) continue;

        table.Undo();
        EXPECT_EQ(table.Equation(), before);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

}  // namespace test
