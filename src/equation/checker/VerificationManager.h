#pragma once

#include <span>
#include <vector>

#include "engine/core/Geometry.h"
#include "equation/cards/Card.h"

namespace equation {

// The step checker: does a new line keep the solution of the line that it was written from?
// It solves copies of both for x, with card moves, and keeps the places of the cards to blame for a wrong step.
// Making one costs nothing, and asking again about the same two lines doesn't solve them again.
class VerificationManager {
public:
    enum class SideResult { RightIsWrong, LeftIsWrong, BothWrong, BothEqual };

    enum class Outcome { Solved, NoX, GaveUp };

    struct Solution {
        Outcome outcome = Outcome::GaveUp;
        CardGroupAdd* side = nullptr;  // what x equals, when the line is solved
    };

    // One rule of the rule pass. Answers whether it changed the line.
    using EqtFunction = bool (*)(CardLine*);

    // SameSign for a right step, OppositeSign when the solution changed its sign, else DifferentValue:
    // also for a line with a hole, and for one that the solver gives up on. Leaves both lines alone.
    Card::ComparedAbsoluteValue ProcessVerif(const CardLine* equation, const CardLine* playerEquation);

    // Rewrites the line until x stands alone. Pictures and other letters are constants, and stay in the answer.
    static Solution Solve(CardLine* line);
    // The same in short: the solution, a sum holding 0 for a line without x, or an empty sum on giving up.
    static CardGroupAdd* EquationSolver(CardLine* line);

    // Runs the rules in turn until none changes the line, 50 times at most. Answers whether any did.
    static bool ApplyLEqtFunc(CardLine* line, std::span<const EqtFunction> rules);

    static SideResult CompareSides(const CardLine* source, const CardLine* other);

    // Draw the marks of the last check: on the board, and in the history panel.
    void OnGUI() const;
    void OnGUIInHist() const;

    // Makes the analysis of a wrong step log what it finds.
    static inline bool m_ShowDebugInfo = false;

    std::vector<engine::Rect> m_LErrorRect;        // cards of the player's line
    std::vector<engine::Rect> m_LErrorRectInHist;  // cards of the line before
};

}  // namespace equation
