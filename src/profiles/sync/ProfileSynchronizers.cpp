#include "profiles/sync/ProfileSynchronizers.h"

#include <fmt/core.h>

#include "framework/core/BuildEnv.h"
#include "profiles/sync/CompositeSynchronizer.h"

namespace profiles {
namespace {

using namespace engine;

SynchronizationFault AsFault(const std::exception_ptr& failure) {
    if (const SynchronizationFault fault{failure}) return fault;
    return SynchronizationFault(AsExceptionPtr(SynchronizationException(SynchronizationState::Faulted, failure)));
}

}  // namespace

ProfileSynchronizationException::ProfileSynchronizationException(ProfilePtr profile, const std::exception_ptr& failure,
                                                                 std::source_location origin)
    : SynchronizationException(AsFault(failure)->State(), AsFault(failure).Error(), origin),
      m_Profile(std::move(profile)) {}

std::string GetCloudResourcePath(const IProfile& profile, std::string_view resource) {
    return fmt::format("{}/{}/{}", profile.Id(), framework::BuildEnv::GetPref("BUILD_BUNDLE_ID").value_or(""),
                       resource);
}

ProfileSynchronizerPtr ProfileSynchronizerManager::Create(const ProfilePtr& profile) {
    if (Contains(*profile)) throw ProfileException(*profile, "{0} synchronizer already created");
    return Hold(*profile, m_Factory->Create(profile));
}

ProfileSynchronizerPtr ProfileSynchronizerFactory::Create(const ProfilePtr& profile) {
    std::vector<ProfileSynchronizerPtr> children;
    for (const auto& factory : m_SynchronizerFactories) children.push_back(factory->Create(profile));
    return std::make_shared<CompositeSynchronizer<IProfile>>(profile, children, m_TriggerFactory.Create());
}

ProfileSynchronizerStub::ProfileSynchronizerStub(ProfilePtr profile)
    : SynchronizerBase<IProfile>(std::move(profile), {}, {.enabled = true, .color = {0, 1, 1, 1}}) {}

std::string ProfileSynchronizerStub::ToString() const {
    return fmt::format("{}({})", ISynchronizer<>::ToString(), Entity()->Id());
}

Task<SynchronizationState> ProfileSynchronizerStub::SynchronizeState(SynchronizationState, int, CancellationToken) {
    return CompletedTask(SynchronizationState::Synchronized);
}

ProfileSynchronizerPtr ProfileSynchronizerFactoryStub::Create(const ProfilePtr& profile) {
    return std::make_shared<ProfileSynchronizerStub>(profile);
}

}  // namespace profiles
