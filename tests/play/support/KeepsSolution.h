#pragma once

#include <gtest/gtest.h>

#include "equation/support/Oracle.h"
#include "play/support/MoveTable.h"

namespace test {

// Plays a move, and checks that the equation has the solution that it had and that the board is tidy.
template <class Play>
void ExpectSoundMove(MoveTable& table, Play play) {
    const std::optional<Exact> solution = ExactSolution(table.Level().GetEqtLine());
    ASSERT_TRUE(solution) << table.Equation() << " has no single solution";
    play();
    EXPECT_TRUE(IsSolvedBy(table.Level().GetEqtLine(), *solution)) << table.Equation();
    EXPECT_EQ(table.Leftovers(), "");
}

}  // namespace test
