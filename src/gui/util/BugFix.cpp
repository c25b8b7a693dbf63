#include "gui/util/BugFix.h"

#include <string>

#include "engine/core/Errors.h"

namespace gui {

void BugFix::FailIf(bool condition, std::string_view message, std::source_location origin) {
    if (condition) throw engine::InvalidOperationError(std::string(message), origin);
}

}  // namespace gui
