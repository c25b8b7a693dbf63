/*
 * Passes a rename on to the student service and meets the other calls with one shared error.
 */
#include "accounts/profiles/ProfileUserService.h"

namespace accounts {

using namespace engine;
using profiles::ProfilePtr;

namespace {

InvalidOperationError NotImplemented() {
    return InvalidOperationError("The user backend only takes the new name of a profile");
}

}  // namespace

Task<ProfilePtr> ProfileUserService::Update(ProfilePtr profile, CancellationToken token) {
    // Only the id and nickname are sent; the caller gets back the same pointer it gave.
    co_await m_StudentService.UpdateStudent(backend::UserStudentInfo(profile->Id(), profile->Nickname()), token);
    co_return profile;
}

Task<ProfilePtr> ProfileUserService::Create(std::string, CancellationToken) {
    // With no co_return this is a plain function, so it throws at the call, before any task
    // exists.
    throw NotImplemented();
}

Task<ProfilePtr> ProfileUserService::Delete(ProfilePtr, CancellationToken) {
    throw NotImplemented();
}

Task<ProfilePtr> ProfileUserService::Get(std::string, CancellationToken) {
    return FailedTask<ProfilePtr>(NotImplemented());
}

Task<std::vector<ProfilePtr>> ProfileUserService::GetProfiles(CancellationToken) {
    throw NotImplemented();
}

}  // namespace accounts
