#include "accounts/support/TeacherDevice.h"

#include "accounts/install/AccountServicesScriptableInstaller.h"
#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/support/PlayedProfile.h"
#include "backend/http/BackendErrors.h"
#include "engine/canvas/Probe.h"
#include "engine/tasks/Combine.h"
#include "framework/localization/AccountServicesLocales.h"
#include "framework/localization/LegacyLocalizationManager.h"

namespace test {
namespace {

using namespace engine;
using namespace profiles;
using namespace accounts;

Task<> Never(CancellationToken token) {
    co_await WithCancellation(TaskCompletionSource().GetTask(), token);
}

class CloudCopy : public SynchronizerBase<IProfile> {
public:
    CloudCopy(ProfilePtr child, TeacherDevice& device)
        : SynchronizerBase<IProfile>(std::move(child), {}, {}), m_Device(device) {}

protected:
    Task<SynchronizationState> SynchronizeState(SynchronizationState state, int, CancellationToken token) override {
        const std::string id = Entity()->Id();
        const std::exception_ptr failure = m_Device.cloud[id];
        if (ErrorAs<OperationCancelled>(failure)) co_await Never(token);
        co_await Delay(0.1f, token);
        if (failure) throw SynchronizationException(state, failure);
        m_Device.sent[id] = Entity()->Nickname() + " " + GetAvatar(*Entity());
        co_return SynchronizationState::Synchronized;
    }

private:
    TeacherDevice& m_Device;
};

}  // namespace

Task<std::vector<backend::GroupInfo>> TeacherDevice::School::GetGroupsInfo(CancellationToken token) {
    ++requests;
    if (ErrorAs<OperationCancelled>(failure)) co_await Never(token);
    co_await Delay(seconds, token);
    if (failure) std::rethrow_exception(failure);
    co_return classes;
}

Task<backend::GroupInfo> TeacherDevice::School::Find(std::string backend::GroupInfo::*field, std::string value,
                                                     CancellationToken token) {
    const std::vector<backend::GroupInfo> known = co_await GetGroupsInfo(std::move(token));
    const auto found = std::ranges::find(known, value, field);
    if (found == known.end()) throw backend::BackendException(HttpStatusCode::NotFound, "No such class");
    co_return *found;
}

Task<backend::GroupInfo> TeacherDevice::School::AddStudentToGroup(std::string, std::string, CancellationToken) {
    return FailedTask<backend::GroupInfo>(InvalidOperationError());
}

TeacherDevice::TeacherDevice(int capacity, ProfileImportMode importMode) : m_ImportMode(importMode), m_List(capacity) {
    m_Spinner = ui::Node::Get<framework::SpinnerView>(Mount(ui::Embed<framework::SpinnerView>("Busy"), Scenes::Kept()));
    framework::SceneContext::CreateRoot([this](Container& container) { Install(container); });
}

void TeacherDevice::Install(Container& container) {
    framework::AccountServicesGlocalization().Install(container);
    framework::LegacyLocalizationManagerInstaller().InstallBindings(container);
    container.BindInstance(analytics).As<framework::IAnalytics>();
    container.BindBorrowed<backend::ILoginAccessController>(login);
    container.BindBorrowed<backend::IGroupService>(school);
    container.BindBorrowed<ISyncProfileManager>(profiles).As<IProfileManager>();
    container.BindBorrowed<ISynchronizerManager<IProfile>>(m_Synchronizers);
    container.BindBorrowed(*m_Spinner);
    container.BindInstance(std::make_shared<backend::BackendSettings>());
    container.BindInstance(std::make_shared<ProfileAvatarBundle>());
    container.BindInstance(std::make_shared<AccountServicesScriptableInstaller::SceneInstallers>());
    container.BindInstance(std::make_shared<ProfileImportSettings>(ProfileImportSettings{m_ImportMode}));
    container.BindInstance(std::make_shared<ProfileManagementController::Settings>(
        ProfileManagementController::Settings{.localProfilesEnabled = true}));
    container.BindInstance(
        std::make_shared<Factory<framework::ITransitioner>>([this] { return std::make_unique<NotedCover>(covers); }));
    container.Bind<framework::TransitionerManager>().As<framework::ITransitionerManager>();
}

std::shared_ptr<IProfileSynchronizerFactory> TeacherDevice::MakeSynchronizers() {
    struct Factory : IProfileSynchronizerFactory {
        explicit Factory(TeacherDevice& home) : device(home) {}
        ProfileSynchronizerPtr Create(const ProfilePtr& child) override {
            return std::make_shared<CloudCopy>(child, device);
        }
        TeacherDevice& device;
    };
    return std::make_shared<Factory>(*this);
}

ProfilePtr TeacherDevice::Seat(const std::string& name, const std::vector<std::string>& classes) {
    const auto child = std::make_shared<Profile>(name, name);
    SetAvatar(*child, "panda");
    for (const std::string& group : classes) AddGroup(*child, {.id = group, .name = group});
    Await(profiles.SynchronizedAdd(child, {}));
    return child;
}

void TeacherDevice::Open(const std::string& scene) {
    framework::SceneContext::LoadScene(scene, LoadSceneMode::Single, {});
    RunFor(0.5f);
}

std::vector<std::string> TeacherDevice::Rows() const {
    std::vector<std::string> names;
    const auto* const list = Scenes::FindComponent<ProfileListView>();
    for (const ProfileListItemView* row : list->ProfileItems()) names.push_back(row->Profile().name);
    return names;
}

std::string TeacherDevice::Names() const {
    std::string names;
    for (const ProfilePtr& child : profiles.Profiles()) names += child->Nickname() + " ";
    return names;
}

SceneObject& TeacherDevice::Find(std::string_view path) const {
    return Probe::Find(path).Object();
}

Vector2 TeacherDevice::PlaceOf(std::string_view path) const {
    return Probe::Aim(path);
}

}  // namespace test
