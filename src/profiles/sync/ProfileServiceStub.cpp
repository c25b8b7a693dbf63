#include "profiles/sync/ProfileServiceStub.h"

#include <algorithm>

#include "engine/tasks/Waits.h"

namespace profiles {
namespace {

using namespace engine;

ENGINE_ERROR_KIND(UnknownProfileError, ArgumentError);

}  // namespace

bool ProfileServiceStub::IsUnknownProfile(const std::exception_ptr& failure) const {
    return FindError<UnknownProfileError>(failure);
}

std::string ProfileServiceStub::FreeId() const {
    std::size_t number = m_Profiles.size();
    while (std::ranges::count(m_Profiles, std::to_string(number), &IProfile::Id) > 0) ++number;
    return std::to_string(number);
}

Task<ProfilePtr> ProfileServiceStub::Create(std::string nickname, CancellationToken token) {
    co_await Delay(m_Delay, token);
    co_return m_Profiles.emplace_back(std::make_shared<Profile>(FreeId(), std::move(nickname)));
}

Task<ProfilePtr> ProfileServiceStub::Delete(ProfilePtr profile, CancellationToken token) {
    co_await Delay(m_Delay, token);
    const ProfilePtr held = Held(profile->Id());
    std::erase_if(m_Profiles, [&](const ProfilePtr& each) { return *each == *held; });
    co_return profile;
}

Task<ProfilePtr> ProfileServiceStub::Update(ProfilePtr profile, CancellationToken token) {
    co_await Delay(m_Delay, token);
    Held(profile->Id())->SetNickname(profile->Nickname());
    co_return profile;
}

Task<ProfilePtr> ProfileServiceStub::Get(std::string id, CancellationToken token) {
    co_await Delay(m_Delay, token);
    co_return Held(id);
}

Task<std::vector<ProfilePtr>> ProfileServiceStub::GetProfiles(CancellationToken token) {
    co_await Delay(m_Delay, token);
    std::vector<ProfilePtr> copies;
    for (const ProfilePtr& held : m_Profiles) copies.push_back(std::make_shared<Profile>(held->Id(), held->Nickname()));
    co_return copies;
}

const ProfilePtr& ProfileServiceStub::Held(std::string_view id) const {
    const auto found = std::ranges::find(m_Profiles, id, &IProfile::Id);
    if (found == m_Profiles.end()) throw UnknownProfileError("This should be a status code");
    return *found;
}

}  // namespace profiles
