/*
 * Reads and writes activity reports through a second record, in which the date is text and the
 * achievements are a plain list. Reading passes each achievement through SetAchievement, which
 * keeps names unique.
 */
#include "backend/users/ActivityReport.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

using backend::ActivityReport;
using namespace profiles;

namespace {

// Deriving from the report lets the plain fields be listed as they are. The members reportedAt and
// achievements aren't in the list; the two added here stand in for them.
struct WrittenReport : ActivityReport {
    std::string serializableReportedAt;
    std::vector<AchievementCompletion> serializableAchievements;
    ENGINE_FIELDS(profileId, activity, activityConfigurationName, sessionName, year, started, timeSpent, stars, version,
                  errorsPerStep, serializableReportedAt, serializableAchievements)
};

DateTime DateOrNow(const std::string& text) {
    try {
        return CloudStorageUtility::DeserializeDateTime(text);
    } catch (const engine::FormatError& error) {
        engine::Log::Warning("Impossible to parse date, string: " + text + " (" + error.what() + ")");
        return DateTime::Now();
    }
}

}  // namespace

void ActivityReport::SetAchievement(const std::string& name, bool completed) {
    const auto known = std::ranges::find(achievements, name, &AchievementCompletion::achievementName);
    // A known name keeps its place and takes the newer value: "a" false, "b" true, "a" true ends
    // as "a" true, "b" true.
    if (known == achievements.end()) {
        achievements.push_back({name, completed});
    } else {
        known->completed = completed;
    }
}

void engine::FieldKind<ActivityReport>::Read(const FieldReader& in, ActivityReport& report) {
    WrittenReport written{report};
    FieldKind<WrittenReport>::Read(in, written);
    report = written;
    report.reportedAt = DateOrNow(written.serializableReportedAt);
    for (const auto& [name, completed] : written.serializableAchievements) report.SetAchievement(name, completed);
}

void engine::FieldKind<ActivityReport>::Write(FieldWriter& out, const ActivityReport& report) {
    // The values are matched by position: the base first, then the members in the order in which
    // WrittenReport declares them.
    const WrittenReport written{report, CloudStorageUtility::SerializeDateTime(report.reportedAt), report.achievements};
    FieldKind<WrittenReport>::Write(out, written);
}
