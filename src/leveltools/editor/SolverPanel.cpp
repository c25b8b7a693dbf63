/*
 * Lets a designer run the solver on the level, in two ways. While a level is being built, a panel
 * of toggles chooses the solver's rules and steps, and the solved line replaces the one on the
 * board. In a test, the solver runs on a copy, and its trace in FuncVerification::m_LEqt is then
 * shown step by step. The toggles belong to the shared ButtonManager from the constructor to the
 * destructor.
 */
#include "leveltools/editor/SolverPanel.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>

#include "engine/core/Log.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/CardLine.h"
#include "equation/checker/FuncVerification.h"
#include "gui/widgets/ButtonManager.h"
#include "leveltools/editor/PutOnBoard.h"
#include "leveltools/panels/BtToggle.h"
#include "leveltools/panels/ReferenceScreen.h"
#include "play/LevelController.h"

namespace leveltools {

using namespace engine;
using equation::CardArena;
using equation::CardLine;
namespace FuncVerification = equation::FuncVerification;

namespace {

// In units of a screen that is 1024 wide, as all the editor's panels are.
constexpr Rect kSolver{774, 10, 80, 40};
// Between the first toggle at 90 and the Solve button at 394 there is room for ten rows of 30,
// which end at 390.
constexpr Rect kPanel{674, 60, 340, 427};
constexpr Rect kSolve{774, 394, 80, 40};
constexpr float kRulesX = 704;
constexpr float kStepsX = 834;
constexpr float kFirstToggleY = 90;
constexpr float kToggleHeight = 30;

// To the right of the history panel's buttons.
constexpr Rect kTestSolve{912, 12, 104, 36};
constexpr Rect kTestPrec{912, 54, 50, 36};
constexpr Rect kTestNext{966, 54, 50, 36};
constexpr Rect kTestStep{912, 96, 104, 26};

template <class Names>
std::vector<std::shared_ptr<BtToggle>> MakeToggles(const Names& names, float x) {
    std::vector<std::shared_ptr<BtToggle>> toggles;
    for (const char* name : names) {
        auto toggle = std::make_shared<BtToggle>(name, true);
        // The size is read before the toggle is added, so it is the toggle's own index: the first
        // lies at 90, the third at 150.
        toggle->m_BtPixelInset = {x, kFirstToggleY + kToggleHeight * static_cast<float>(toggles.size())};
        gui::ButtonManager::Instance().AddButton(toggle);
        toggles.push_back(std::move(toggle));
    }
    return toggles;
}

// The line may be half rewritten then, so it must be a copy.
bool Solve(CardLine* copy, const SolverSwitches& switches) {
    // After a failure the copy must not be used. The exception ends here, so callers just see
    // false.
    try {
        TestSolverEqt(copy, switches);
        return true;
    } catch (const std::exception& error) {
        Log::Info(fmt::format("Solver failed solving eqt {}: {}", copy->Print(), error.what()));
        return false;
    }
}

}  // namespace

SolverPanel::SolverPanel(play::LevelController& level)
    : m_Level(level),
      m_VfLBtRules(MakeToggles(SolverSwitches::m_RuleName, kRulesX)),
      m_VfLBtSteps(MakeToggles(SolverSwitches::m_StepName, kStepsX)) {
    ActivateBTSolver(false);
}

SolverPanel::~SolverPanel() {
    // ButtonManager shares ownership of the toggles, so without this they would stay in its list
    // after each restart of the level.
    for (const Toggles* toggles : {&m_VfLBtRules, &m_VfLBtSteps}) {
        for (const auto& toggle : *toggles) gui::ButtonManager::Instance().RemoveButton(toggle);
    }
}

void SolverPanel::ActivateBTSolver(bool isActive) {
    m_ShowSolver = isActive;
    for (const Toggles* toggles : {&m_VfLBtRules, &m_VfLBtSteps}) {
        for (const auto& toggle : *toggles) toggle->m_Activated = isActive;
    }
}

// Toggle number i sets switch number i, so the name lists and the switch arrays must keep the same
// order.
SolverSwitches SolverPanel::Switches() const {
    SolverSwitches switches;
    std::ranges::transform(m_VfLBtRules, switches.m_RulesSimplify.begin(), [](const auto& bt) { return bt->m_Toggle; });
    std::ranges::transform(m_VfLBtSteps, switches.m_Steps.begin(), [](const auto& bt) { return bt->m_Toggle; });
    return switches;
}

// --- While the level is being built

void SolverPanel::GUI_Editor() {
    if (GUI::Button(OnScreen(kSolver), "Solver")) ActivateBTSolver(!m_ShowSolver);
    if (!m_ShowSolver) return;

    GUI::Box(OnScreen(kPanel));
    if (!GUI::Button(OnScreen(kSolve), "Solve")) return;
    SolveBoard();
    // The panel closes after a failed attempt as well; the reason is then found in the log.
    ActivateBTSolver(false);
}

// The solver works on a clone, so a failure leaves the board as it was. A solved line is also put
// into the line list's memory.
void SolverPanel::SolveBoard() {
    CardLine* line = m_Level.GetEqtLine()->Clone();
    if (!Solve(line, Switches())) return;
    PutOnBoard(m_Level, line);
    m_Level.m_EqtLineList.PutEqtLineInMemory();
}

// --- In a test

void SolverPanel::GUI_PlayTest() {
    if (GUI::Button(OnScreen(kTestPrec), "Prec")) Prec();
    if (GUI::Button(OnScreen(kTestSolve), "Solve")) SolveCopy();
    if (GUI::Button(OnScreen(kTestNext), "Next")) Next();
    GUI::Box(OnScreen(kTestStep), fmt::format("{}/{}", m_SolverIndex, FuncVerification::m_LEqt.size()));
}

// The old trace and index are dropped together, so that the index can't point past a shorter new
// trace. The solved clone itself is not used. As the toggles start switched on and stay hidden in
// a test, the solver has all its switches on.
void SolverPanel::SolveCopy() {
    FuncVerification::ClearTrace();
    m_SolverIndex = 0;
    CardArena scratchpad;
    const CardArena::Scope scope{scratchpad};
    Solve(m_Level.GetEqtLine()->Clone(), Switches());
}

void SolverPanel::Next() {
    // With 4 steps the index stops at 3, and an empty trace shows nothing. The size is signed
    // here, like the index.
    if (m_SolverIndex + 1 < std::ssize(FuncVerification::m_LEqt)) ShowStep(m_SolverIndex + 1);
}

void SolverPanel::Prec() {
    if (m_SolverIndex > 0) ShowStep(m_SolverIndex - 1);
}

// A copy, since the next move changes the line on the board.
void SolverPanel::ShowStep(int step) {
    m_SolverIndex = step;
    // From here on the editor no longer counts a won line as the player's, even after going back
    // to an earlier step.
    m_HasShownStep = true;
    PutOnBoard(m_Level, FuncVerification::m_LEqt[step]->Clone());
}

}  // namespace leveltools
