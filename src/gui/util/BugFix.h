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
    static void FailIfNull(const void* object, std::string_view message,
                           std::source_location origin = std::source_location::current()) {
        FailIf(!object, message, origin);
    }

    // For what would come in every frame: only the first call with an id is logged, as a note or as an error.
    static void LogOnce(std::string_view id, std::string_view message);
    static void ReportOnce(std::string_view id, std::string_view message);
};

}  // namespace gui
