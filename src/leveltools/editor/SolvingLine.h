#pragma once

#include <string_view>
#include <vector>

#include "equation/cards/CardLine.h"
#include "equation/checker/VerificationManager.h"

namespace leveltools {

// An equation on its way to x = something, with the steps that the tools' three solvers have in common. Each solver
// has its own order and bounds, since designers compare its results with those of before.
// It rewrites the line in place, in the current arena. A number that grows too large raises an error.
class SolvingLine {
public:
    using EqtFunction = equation::VerificationManager::EqtFunction;

    enum class Freeing { Nothing, Freed, Endless };

    // The seven rules in the order of every solver.
    static const std::vector<EqtFunction>& AllRules();

    // `complaint` is logged before the line when the rules never come to rest.
    SolvingLine(equation::CardLine* line, std::vector<EqtFunction> rules, std::string_view complaint);

    // With some rules off a line can grow for ever, until the tree is too deep to walk. It is then left as it is.
    bool HasGrownTooLarge() const;

    // The rules in turn until a whole pass changes nothing, 50 times at most. Answers whether any changed the line.
    bool ApplyLEqtFunc();
    // The structural clean-up of both sides, which changes no card.
    void Simplify();
    // The clean-up before and after the rules.
    void Tidy();

    // Where x stands squared or below a bar, both sides are divided or multiplied by it.
    void LowerDegree();
    // Brings every x to the left, as one factor where that is possible, and out of its brackets.
    void GatherX();
    // Multiplies both sides by whatever a box stands below.
    void ClearDenominators();
    // Peels the factors off a lone x, one layer after the other.
    Freeing FreeX();
    // Opens created cards, and then brackets. Answers whether a bracket went.
    bool Unwrap();
    // A lone box that lies face down is turned by a factor of -1.
    void TurnOnlyBox();

private:
    bool RemoveBrackets();

    equation::CardLine* m_Line;
    std::vector<EqtFunction> m_Rules;
    std::string_view m_Complaint;
    std::size_t m_MostCards;
};

}  // namespace leveltools
