#pragma once

#include "backend/users/IUserService.h"
#include "profiles/sync/IProfileService.h"

namespace accounts {

// Tells the user backend a child's new name. Children are made and removed on the website, so all else is refused.
class ProfileUserService : public profiles::IProfileService, public engine::Owner {
public:
    explicit ProfileUserService(backend::IStudentService& studentService) : m_StudentService(studentService) {}
    ~ProfileUserService() override { End(); }

    engine::Task<profiles::ProfilePtr> Update(profiles::ProfilePtr profile, engine::CancellationToken token) override;

    engine::Task<profiles::ProfilePtr> Create(std::string nickname, engine::CancellationToken token) override;
    engine::Task<profiles::ProfilePtr> Delete(profiles::ProfilePtr profile, engine::CancellationToken token) override;
    engine::Task<profiles::ProfilePtr> Get(std::string id, engine::CancellationToken token) override;
    engine::Task<std::vector<profiles::ProfilePtr>> GetProfiles(engine::CancellationToken token) override;

private:
    backend::IStudentService& m_StudentService;
};

}  // namespace accounts
