#pragma once

#include "gui/app/AppStatusManager.h"
#include "gui/widgets/ButtonManager.h"

namespace play {

// The buttons in the top right corner of the play screen: restart, undo and "show the solution".
// Making them hands them to the button manager; the screen gives them their handlers and says which are active.
struct PlayButtons {
    explicit PlayButtons(gui::AppStatusManager::Screen screen);

    void PutSolutionRightOf(const gui::CVButton& neighbour);
    // Left of the undo button, in device pixels.
    engine::Rect HintRect() const;

    gui::ButtonPtr restart;
    gui::ButtonPtr undo;
    gui::ButtonPtr solution;
};

}  // namespace play
