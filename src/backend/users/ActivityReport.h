#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Record.h"
#include "profiles/cloud/DateTime.h"

namespace backend {

// How one activity was played.
struct ActivityReport {
    struct AchievementCompletion {
        std::string achievementName;
        bool completed = false;
        ENGINE_FIELDS(achievementName, completed)

        bool operator==(const AchievementCompletion&) const = default;
    };

    std::string profileId;
    std::string activity;
    std::string activityConfigurationName;
    std::string sessionName;
    int year = 0;
    bool started = false;
    int timeSpent = 0;
    int stars = 0;
    std::string version;
    std::optional<std::vector<int>> errorsPerStep;
    profiles::DateTime reportedAt;
    // Each name once, in the order in which they came.
    std::vector<AchievementCompletion> achievements;

    void SetAchievement(const std::string& name, bool completed);
    bool operator==(const ActivityReport&) const = default;
};

}  // namespace backend

// A date that can't be read is logged, and becomes the present time.
template <>
struct engine::FieldKind<backend::ActivityReport> {
    static void Read(const FieldReader& in, backend::ActivityReport& report);
    static void Write(FieldWriter& out, const backend::ActivityReport& report);
};
