/*
 * Keeps the ids in the analytics in step with the chosen child and the logged-in family. Both
 * constructors work alike: they report the present id at once, and then hand the same function to
 * the event for later changes. That function holds the analytics by reference, so the analytics
 * must outlive the subscription.
 */
#include "hub/remote/AnalyticsIdentity.h"

namespace hub {

using profiles::ProfilePtr;

AnalyticsProfileIdSetter::AnalyticsProfileIdSetter(profiles::IProfileManager& profileManager,
                                                   framework::IAnalytics& analytics) {
    const auto follow = [&analytics](const ProfilePtr& child) {
        analytics.SetUserProperty("profile_id", child ? child->Id() : "not_set");
    };
    // The event tells of changes, so a child chosen before this was made has to be reported here.
    follow(profileManager.Current());
    profileManager.onSelected().Add(*this, follow);
}

AnalyticsUserIdSetter::AnalyticsUserIdSetter(IUserIdProvider& provider, framework::IAnalytics& analytics) {
    const auto follow = [&analytics](const std::optional<std::string>& userId) {
        const std::string id = userId.value_or("");
        // An empty id, or one that begins with "auto_", is not passed on.
        if (!id.empty() && !id.starts_with("auto_")) analytics.SetUserID(id);
    };
    follow(provider.GetUserIdOrDefault());
    provider.OnUserIdModified().Add(*this, follow);
}

}  // namespace hub
