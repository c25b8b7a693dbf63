#include "profiles/sessions/ProfileSessionManagerStub.h"

#include <fmt/core.h>

#include "engine/core/StaticReset.h"

namespace profiles {
namespace {

using namespace engine;

int nextId = 0;
const StaticReset reset{[] { nextId = 0; }};

}  // namespace

ProfileSessionManagerStub::Session::Session(ProfilePtr profile) : ProfileSession(std::move(profile)), m_Id(nextId++) {}

std::string ProfileSessionManagerStub::Session::ToString() const {
    return fmt::format("Session {} of {}", m_Id, Profile()->ToString());
}

Task<PlaySessionPtr> ProfileSessionManagerStub::Session::Start() {
    Setup();
    return CompletedTask(PlaySession());
}

Task<PlaySessionPtr> ProfileSessionManagerStub::Session::Quit() {
    if (PlaySession()) PlaySession()->End();
    return CompletedTask(TakePlaySession());
}

ProfileSessionPtr ProfileSessionManagerStub::CreateProfileContext(const ProfilePtr& profile) {
    return std::make_shared<Session>(profile);
}

}  // namespace profiles
