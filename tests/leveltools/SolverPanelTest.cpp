// The solver in the level editor, as a designer uses it.

#include <gmock/gmock.h>

#include "leveltools/support/EditorTable.h"

namespace test {
namespace {

TEST(SolverPanel, SolvesTheBoardWithWhatIsSwitchedOn) {
    EditorTable editor{{"x + 2 = 5"}};
    editor.Open(0);
    editor.Push("Solver");
    editor.Flip("NAddN");
    // With NAddN off the 2 still crosses over as -2, but 5 and -2 stay unadded.
    editor.Push("Solve");
    EXPECT_EQ(editor.Equation(), "x = 5 + -2");

    editor.Push("Solver");
    // Flip toggles, so this second one switches NAddN back on, and solving goes on from x = 5 +
    // -2.
    editor.Flip("NAddN");
    editor.Push("Solve");
    EXPECT_EQ(editor.Equation(), "x = 3");
}

TEST(SolverPanel, ShowsTheStepsOfATestWithoutTouchingThem) {
    EditorTable editor{{"x + 2 = 5"}};
    editor.Open(0);
    editor.Push("Tester");
    editor.Push("Next");
    editor.Push("Solve");
    EXPECT_EQ(editor.Equation(), "x + 2 = 5");
    editor.Push("Next");
    EXPECT_EQ(editor.Equation(), "x = 5 + -2");
    editor.Drag("5", "-2");
    EXPECT_EQ(editor.Equation(), "x = 3");
    // The first push reaches the last step, and the second finds nothing beyond it.
    editor.Push("Next");
    editor.Push("Next");
    EXPECT_EQ(editor.Equation(), "x = 3");
    // Going back shows the recorded step, whatever was dragged by hand.
    editor.Push("Prec");
    EXPECT_EQ(editor.Equation(), "x = 5 + -2");
}

}  // namespace
}  // namespace test
