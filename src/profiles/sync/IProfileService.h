#pragma once

#include <exception>
#include <string>
#include <vector>

#include "engine/tasks/Task.h"
#include "profiles/model/Profile.h"

namespace profiles {

// Whether a request was answered with 404, at any depth of the failure. The cloud store's don't count: there it is only
// a file that is missing.
bool IsAnsweredNotFound(const std::exception_ptr& failure);

// The remote authority on which profiles exist and what they are called. Its failures are those of its tasks.
class IProfileService {
public:
    virtual ~IProfileService() = default;

    // Whether a failure, at any depth, is this service saying that it has no such profile.
    virtual bool IsUnknownProfile(const std::exception_ptr& failure) const { return IsAnsweredNotFound(failure); }

    // The service gives the id.
    virtual engine::Task<ProfilePtr> Create(std::string nickname, engine::CancellationToken token) = 0;
    virtual engine::Task<ProfilePtr> Delete(ProfilePtr profile, engine::CancellationToken token) = 0;
    virtual engine::Task<ProfilePtr> Update(ProfilePtr profile, engine::CancellationToken token) = 0;
    virtual engine::Task<ProfilePtr> Get(std::string id, engine::CancellationToken token) = 0;
    virtual engine::Task<std::vector<ProfilePtr>> GetProfiles(engine::CancellationToken token) = 0;
};

}  // namespace profiles
