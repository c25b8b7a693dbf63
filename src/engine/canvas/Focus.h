#pragma once

#include <vector>

namespace engine {

class Control;

// The controls that keys may reach, in the order of their trees, canvases from the back to the front.
// Left out are those that are hidden or not interactable, and all that lies behind a backdrop.
std::vector<Control*> ControlsInReach();
// Escape is then none of the business of what lies behind.
bool IsDialogInFront();

}  // namespace engine
