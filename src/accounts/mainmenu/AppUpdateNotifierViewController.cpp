#include "accounts/mainmenu/AppUpdateNotifierViewController.h"

#include "accounts/dialogs/UserChoiceDialog.h"
#include "accounts/teacher/TeacherMode.h"
#include "framework/localization/LegacyLocalizationManager.h"
#include "framework/persistence/DataStorageRecoveryExtensions.h"

namespace accounts {

using namespace engine;
using backend::Version;
using framework::LegacyLocalizationManager;
using enum AppUpdateNotifierViewState;

namespace {

constexpr char kStorageKey[] = "AppUpdateNotifierState";

const framework::StoredType<AppUpdateNotifierViewController::State> storedState{
    "AppUpdateNotifierViewController/State", "Corvane.AccountServices.AppVersion.UpdateNotifier"};

}  // namespace

AppUpdateNotifierViewController::State::State() : latestSeen(Version::Running().ToString()) {}

Version AppUpdateNotifierViewController::State::LatestSeenVersion() const {
    return Version::TryParse(latestSeen).value_or(Version::Parse("0.0.0"));
}

void AppUpdateNotifierViewController::Initialize() {
    Enabled = true;
    LoadState();
    Refresh();
    m_VersionManager.onNewRelease.Add(*this, [this](const Version&) { Refresh(); });
    m_VersionManager.Refresh();
    m_View.OnClick().Add(*this, [this] { OnAppUpdateNotifierClick(); });
}

void AppUpdateNotifierViewController::LoadState() {
    m_MyState = framework::GetOrCreateSafe<State>(m_Storage, kStorageKey);
}

void AppUpdateNotifierViewController::Refresh() {
    const Version current = m_VersionManager.CurrentVersion().Get();
    const Version latest = m_VersionManager.LatestVersion().Get();
    // A version from before the release is neither old nor new.
    if (current <= latest) {
        const bool isSeen = m_MyState->LatestSeenVersion() == latest;
        if (current == latest || !isSeen) m_MyState->SetLatestSeenVersion(current);
        m_View.SetState(current == latest ? UpToDate : isSeen ? AvailableUpdateSeen : AvailableUpdate);
    }
    m_Storage.Set(kStorageKey, m_MyState);
}

void AppUpdateNotifierViewController::OnAppUpdateNotifierClick() {
    if (!Enabled || m_View.State() == UpToDate) return;
    const Version latest = m_VersionManager.LatestVersion().Get();
    m_MyState->SetLatestSeenVersion(latest);
    Refresh();
    const auto refresh = [this](bool) { m_VersionManager.Refresh(); };
    const std::string version = latest.ToString();
    RequestChoice(
        m_UserDialog,
        {.title = LegacyLocalizationManager::Get("Corvane.AppUpdateNotifier.UpdateAvailable.Title"),
         .message = LegacyLocalizationManager::Get("Corvane.AppUpdateNotifier.UpdateAvailable.Message", version),
         .ok = LegacyLocalizationManager::Get("Corvane.Accept")})
        .Add(*this, refresh, [](const std::exception_ptr&) {});
}

void AppUpdateNotifierTeacherMode::Initialize() {
    RefreshActivation(m_TeacherMode.Active());
    m_TeacherMode.onTeacherModeChanged.Add(*this, [this](bool teacherMode) { RefreshActivation(teacherMode); });
}

void AppUpdateNotifierInstaller::InstallBindings(Container& container) const {
    container.BindBorrowed(*view).As<IAppUpdateNotifierView>();
    container.Bind<AppUpdateNotifierViewController>();
}

void AppUpdateNotifierTeacherModeInstaller::InstallBindings(Container& container) const {
    container.Bind<AppUpdateNotifierTeacherMode>();
}

}  // namespace accounts
