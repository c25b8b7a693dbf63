/*
 * Turns a broken expectation into an exception, or into a single log entry for each id. Notes and
 * errors keep separate sets, so one id can appear once as each.
 */
#include "gui/util/BugFix.h"

#include <fmt/core.h>

#include <set>
#include <string>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/StaticReset.h"

namespace gui {
namespace {

std::set<std::string> loggedIds;
std::set<std::string> reportedIds;

// After a reset both sets are empty, and every id can be logged again.
const engine::StaticReset reset{[] { loggedIds = reportedIds = {}; }};

}  // namespace

void BugFix::FailIf(bool condition, std::string_view message, std::source_location origin) {
    if (condition) throw engine::InvalidOperationError(std::string(message), origin);
}

void BugFix::LogOnce(std::string_view id, std::string_view message) {
    if (loggedIds.emplace(id).second) engine::Log::Info(fmt::format("{} : {}", id, message));
}

void BugFix::ReportOnce(std::string_view id, std::string_view message) {
    if (!reportedIds.emplace(id).second) return;
    // The error is built only to be logged and is not thrown, so the caller carries on.
    engine::Log::Exception(engine::InvalidOperationError(fmt::format("{} : {}", id, message)));
}

}  // namespace gui
