#pragma once

#include <source_location>
#include <string_view>

namespace gui {

// Guards against states that should be impossible.
// The failure is an exception, so it ends the frame's hook and not the child's game.
class BugFix {
public:
    static void FailIf(bool condition, std::string_view message,
                       std::source_location origin = std::source_location::current());
};

}  // namespace gui
