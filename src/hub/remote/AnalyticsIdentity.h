#pragma once

#include "engine/container/Lifecycle.h"
#include "engine/tasks/Owner.h"
#include "framework/analytics/IAnalytics.h"
#include "hub/core/Session.h"
#include "profiles/model/IProfileManager.h"

// Whose events the analytics gets: each of these follows one id from the moment it is made.
namespace hub {

// The child's, as the property "profile_id"; "not_set" before one is chosen.
class AnalyticsProfileIdSetter : public engine::IDisposable, public engine::Owner {
public:
    AnalyticsProfileIdSetter(profiles::IProfileManager& profileManager, framework::IAnalytics& analytics);
    ~AnalyticsProfileIdSetter() override { End(); }

    void Dispose() override { End(); }
};

// The family's. A family without an account has none.
class AnalyticsUserIdSetter : public engine::IDisposable, public engine::Owner {
public:
    AnalyticsUserIdSetter(IUserIdProvider& provider, framework::IAnalytics& analytics);
    ~AnalyticsUserIdSetter() override { End(); }

    void Dispose() override { End(); }
};

}  // namespace hub
