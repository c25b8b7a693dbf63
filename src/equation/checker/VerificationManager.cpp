// The step check and its marks. The solver that it uses is in Solver.cpp.

#include "equation/checker/VerificationManager.h"

#include <array>
#include <optional>
#include <string>
#include <utility>

#include "engine/core/StaticReset.h"
#include "equation/cards/CardLine.h"
#include "equation/catalogue/DrawPicture.h"
#include "equation/catalogue/LazyTexture.h"
#include "equation/checker/ErrorAnalysis.h"
#include "equation/checker/FuncVerification.h"
#include "equation/checker/SampleValue.h"

namespace equation {
namespace {

using enum Card::ComparedAbsoluteValue;
using Verdict = Card::ComparedAbsoluteValue;
using Outcome = VerificationManager::Outcome;

const LazyTexture kMark{"Images/Fx/NoHelpBt"};

// The history panel asks in every frame, each time of a new manager. Texts outlive the cards of a level.
struct Check {
    // Both lines as JSON text, which together are the key of the remembered verdict.
    std::string source;
    std::string player;
    Verdict verdict;
};
std::optional<Check> lastCheck;

const engine::StaticReset reset{[] {
    lastCheck.reset();
    VerificationManager::m_ShowDebugInfo = false;
}};

// While it lives the solver leaves nothing behind: no cards in the level's arena, no trace.
class Scratchpad {
public:
    // Construction does the work through the member initialisers, so an object has only to stay in
    // scope for as long as the scratch cards are in use.
    Scratchpad() = default;
    ~Scratchpad() { FuncVerification::m_ShowSolverDebugInfo = m_WasTracing; }

private:
    // The arena is declared before the scope that refers to it, and so outlives it: members are
    // destroyed in reverse order.
    CardArena m_Arena;
    CardArena::Scope m_Scope{m_Arena};
    // One expression remembers the flag and switches tracing off. The destructor puts the old
    // value back on every way out, an exception included.
    bool m_WasTracing = std::exchange(FuncVerification::m_ShowSolverDebugInfo, false);
};

// Solves clones, because Solve rewrites the line it is given. The player's line goes first: if the
// solver gives up on it, the verdict is known without a second solve. The solutions lie in the
// scratch arena, so they are compared before this function returns.
Verdict CompareSolutions(const CardLine* source, const CardLine* player) {
    const Scratchpad scratchpad;
    const auto after = VerificationManager::Solve(player->Clone());
    if (after.outcome == Outcome::GaveUp) return DifferentValue;
    const auto before = VerificationManager::Solve(source->Clone());
    // A solved line never matches one without x. If the solver gave up on the source only, the
    // outcomes differ here too.
    if (before.outcome != after.outcome) return DifferentValue;
    // With x = 3 before and x = -3 after, the comparison answers OppositeSign. Two lines without x
    // have no solutions to compare and count as a right step.
    return after.outcome == Outcome::NoX ? SameSign : SampleValue::Compare(after.side, before.side);
}

// IsIdentic alone takes a picture for the letter of the same name.
bool AreIdentical(const CardLine* source, const CardLine* player) {
    const auto mayBeEqual = [](const Card* first, const Card* second) {
        // A side without a finite sample value can't be compared by number, so there the answer of
        // IsIdentic stands.
        return !SampleValue::IsFinite(first) || SampleValue::Compare(first, second) == SameSign;
    };
    return source->IsIdentic(player) && mayBeEqual(source->m_LeftSide, player->m_LeftSide) &&
           mayBeEqual(source->m_RightSide, player->m_RightSide);
}

Verdict Judge(const CardLine* source, const CardLine* player) {
    std::string sourceText = source->PrintAsJSON();
    std::string playerText = player->PrintAsJSON();
    // Only the latest pair is remembered: asking about another pair replaces it, and going back to
    // the first solves that one again.
    if (!lastCheck || lastCheck->source != sourceText || lastCheck->player != playerText) {
        const Verdict verdict = AreIdentical(source, player) ? SameSign : CompareSolutions(source, player);
        lastCheck = Check{std::move(sourceText), std::move(playerText), verdict};
    }
    return lastCheck->verdict;
}

void DrawMarks(const std::vector<engine::Rect>& marks) {
    for (const engine::Rect& mark : marks) DrawPicture(mark, kMark);
}

}  // namespace

Verdict VerificationManager::ProcessVerif(const CardLine* equation, const CardLine* playerEquation) {
    // Cleared before any return, so that a right step or a line with a hole shows no marks of an
    // earlier check.
    m_LErrorRect.clear();
    m_LErrorRectInHist.clear();
    if (FuncVerification::IsAnyHoleCArd(equation) || FuncVerification::IsAnyHoleCArd(playerEquation))
        return DifferentValue;

    const Verdict verdict = Judge(equation, playerEquation);
    if (verdict == SameSign) return verdict;

    // Marks are not remembered with the verdict: the cards may have moved since.
    ErrorElementAddition addition;
    ErrorMissedElement omission;
    ErrorWrongSign wrongSign;
    // The order is a ranking: the first analyser that finds its error supplies all the marks, and
    // the rest aren't asked. If none finds one, the step is still wrong but has no marks.
    for (CommonErrorBase* analyser : std::array<CommonErrorBase*, 3>{&addition, &omission, &wrongSign}) {
        if (!analyser->CheckError(equation, playerEquation)) continue;
        analyser->GetErrorResult(m_LErrorRect, m_LErrorRectInHist);
        break;
    }
    return verdict;
}

VerificationManager::SideResult VerificationManager::CompareSides(const CardLine* source, const CardLine* other) {
    // Only SameSign counts as equal here, so a side that merely changed its sign is reported as
    // wrong.
    const bool isLeftEqual = source->m_LeftSide->CompareAbsoluteValue(other->m_LeftSide) == SameSign;
    const bool isRightEqual = source->m_RightSide->CompareAbsoluteValue(other->m_RightSide) == SameSign;
    if (isLeftEqual) return isRightEqual ? SideResult::BothEqual : SideResult::RightIsWrong;
    return isRightEqual ? SideResult::LeftIsWrong : SideResult::BothWrong;
}

void VerificationManager::OnGUI() const {
    DrawMarks(m_LErrorRect);
}

void VerificationManager::OnGUIInHist() const {
    DrawMarks(m_LErrorRectInHist);
}

}  // namespace equation
