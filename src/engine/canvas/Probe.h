#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"

namespace engine {

class CanvasRect;

// Finds things on the canvases by name, as a player would by eye: for tests and for scripted fingers.
// A path such as "Dialog/Ok" may skip levels. What is hidden or wholly faded out is not there.
// Where no single answer exists, a MissingObjectError says why.
class Probe {
public:
    // Everything, or all that the path fits. Parents come before their children.
    static std::vector<CanvasRect*> Visible();
    static std::vector<CanvasRect*> FindAll(std::string_view path);
    static CanvasRect& Find(std::string_view path);
    // Of its text field or label, or of the first one below it.
    static std::string TextOf(std::string_view path);

    // Scrolls it into view and answers where to press, in device pixels with y down: its middle, or for a backdrop
    // any free place. It fails if something else lies on top.
    static Vector2 Aim(std::string_view path);
};

}  // namespace engine
