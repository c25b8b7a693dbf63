#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "accounts/profiles/ProfileImportSettings.h"
#include "accounts/profiles/ProfileManagementController.h"
#include "accounts/support/FakeUser.h"
#include "accounts/support/SchoolStage.h"
#include "profiles/model/ProfileManager.h"
#include "profiles/sync/ProfileServiceStub.h"
#include "profiles/sync/SyncProfileManager.h"

namespace test {

// A teacher's device: real lists, synchronisers and controllers, and a school and a cloud that answer in a later frame,
// as the test has planned it. Its services live in the root container, so that any scene can be opened.
class TeacherDevice : public TestBench {
public:
    explicit TeacherDevice(int capacity = 100, accounts::ProfileImportMode importMode = {});

    // A child who is in step with the cloud.
    profiles::ProfilePtr Seat(const std::string& name, const std::vector<std::string>& classes = {"3A"});
    void Open(const std::string& scene);
    // From top to bottom.
    std::vector<std::string> Rows() const;
    std::string Names() const;
    // By a path as `Tap` takes it.
    engine::SceneObject& Find(std::string_view path) const;
    engine::Vector2 PlaceOf(std::string_view path) const;

    struct School : backend::IGroupService, engine::Owner {
        ~School() override { End(); }
        engine::Task<std::vector<backend::GroupInfo>> GetGroupsInfo(engine::CancellationToken token) override;
        engine::Task<backend::GroupInfo> GetGroupInfo(std::string id, engine::CancellationToken token) override {
            return Find(&backend::GroupInfo::id, std::move(id), std::move(token));
        }
        engine::Task<backend::GroupInfo> JoinGroup(std::string code, engine::CancellationToken token) override {
            return Find(&backend::GroupInfo::code, std::move(code), std::move(token));
        }
        engine::Task<backend::GroupInfo> AddStudentToGroup(std::string, std::string,
                                                           engine::CancellationToken) override;
        framework::IAuthenticator* Authenticator() const override { return nullptr; }
        void SetAuthenticator(framework::IAuthenticator*) override {}
        engine::Task<backend::GroupInfo> Find(std::string backend::GroupInfo::*field, std::string value,
                                              engine::CancellationToken token);

        std::vector<backend::GroupInfo> classes;
        std::exception_ptr failure;
        float seconds = 0.1f;
        int requests = 0;
    };

    School school;
    // With which the cloud refuses a child, by id. In place of an error, a cancelled one never answers.
    std::map<std::string, std::exception_ptr> cloud;
    // The nickname and avatar with which each child was last sent.
    std::map<std::string, std::string> sent;
    FakeLogin login;
    const std::shared_ptr<AnalyticsNotes> analytics = std::make_shared<AnalyticsNotes>();
    // "cover uncover", and whatever else is hidden behind a cover.
    std::string covers;

private:
    std::shared_ptr<profiles::IProfileSynchronizerFactory> MakeSynchronizers();
    void Install(engine::Container& container);

    accounts::ProfileImportMode m_ImportMode;
    profiles::ProfileManager m_List;
    profiles::ProfileServiceStub m_Service;
    profiles::ProfileSynchronizerManager m_Synchronizers{MakeSynchronizers()};
    engine::Ref<framework::SpinnerView> m_Spinner;

public:
    profiles::SyncProfileManager profiles{m_List, m_Service, m_Synchronizers};
};

}  // namespace test
