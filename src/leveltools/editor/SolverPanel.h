#pragma once

namespace play {
class LevelController;
}

namespace leveltools {

// The solver as the level editor shows it, with its switches. The editor makes a new one for each of its starts.
// Left alone it shows its buttons and changes nothing.
class SolverPanel {
public:
    explicit SolverPanel(play::LevelController& level);

    // While it is open, the editor keeps all gestures from the board.
    bool IsOpen() const;

    // The controls of the two modes. The editor calls one of them in each GUI pass, in that mode's skin.
    void GUI_Editor();
    void GUI_PlayTest();
};

}  // namespace leveltools
