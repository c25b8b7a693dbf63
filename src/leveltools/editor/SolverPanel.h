#pragma once

#include <memory>
#include <vector>

#include "leveltools/editor/SolverPipelines.h"

namespace play {
class LevelController;
}

namespace leveltools {

class BtToggle;

// The solver as the level editor shows it, with its switches. The editor makes a new one for each of its starts.
// Left alone it shows its buttons and changes nothing.
class SolverPanel {
public:
    explicit SolverPanel(play::LevelController& level);
    SolverPanel(const SolverPanel&) = delete;
    ~SolverPanel();

    // While it is open, the editor keeps all gestures from the board.
    bool IsOpen() const { return m_ShowSolver; }

    // In this test it has laid out a line of its own.
    bool HasShownStep() const { return m_HasShownStep; }

    // The controls of the two modes. The editor calls one of them in each GUI pass, in that mode's skin.
    // Building a level, the solver works on the board's equation.
    void GUI_Editor();
    // In a test it works on a copy, and the designer leafs through its steps.
    void GUI_PlayTest();

private:
    using Toggles = std::vector<std::shared_ptr<BtToggle>>;

    void ActivateBTSolver(bool isActive);
    SolverSwitches Switches() const;

    void SolveBoard();
    void SolveCopy();
    void Next();
    void Prec();
    void ShowStep(int step);

    play::LevelController& m_Level;
    Toggles m_VfLBtRules;
    Toggles m_VfLBtSteps;
    bool m_ShowSolver = false;
    int m_SolverIndex = 0;
    bool m_HasShownStep = false;
};

}  // namespace leveltools
