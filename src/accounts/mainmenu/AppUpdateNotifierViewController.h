#pragma once

#include <memory>
#include <string>

#include "accounts/dialogs/IUserDialogManager.h"
#include "accounts/mainmenu/AppUpdateNotifierView.h"
#include "backend/releases/AppVersionManager.h"

namespace accounts {

class TeacherMode;

// Keeps the badge in step with the releases, and tells of a new version when it is tapped. It remembers the newest
// version that the user has been told of.
class AppUpdateNotifierViewController : public engine::Owner,
                                        public engine::IInitializable,
                                        public engine::IDisposable {
public:
    struct State : framework::StoredRecord<State> {
        // Left alone, the running version.
        State();

        // An empty or unreadable text counts as 0.0.0.
        backend::Version LatestSeenVersion() const;
        void SetLatestSeenVersion(const backend::Version& version) { latestSeen = version.ToString(); }

        std::string latestSeen;
        ENGINE_FIELDS(latestSeen)

        bool operator==(const State& other) const { return latestSeen == other.latestSeen; }
    };

    AppUpdateNotifierViewController(framework::IFullDataStorage& storage, backend::AppVersionManager& versionManager,
                                    IUserDialogManager& userDialog, IAppUpdateNotifierView& view)
        : m_Storage(storage), m_VersionManager(versionManager), m_UserDialog(userDialog), m_View(view) {}
    ~AppUpdateNotifierViewController() override { End(); }

    const State& MyState() const { return *m_MyState; }

    void Initialize() override;
    void LoadState();
    void Refresh();
    void OnAppUpdateNotifierClick();
    void Dispose() override { End(); }

    // Whether a tap does anything.
    bool Enabled = false;

private:
    framework::IFullDataStorage& m_Storage;
    backend::AppVersionManager& m_VersionManager;
    IUserDialogManager& m_UserDialog;
    IAppUpdateNotifierView& m_View;
    std::shared_ptr<State> m_MyState = std::make_shared<State>();
};

// Lets only an adult tap the badge. Bind it after the controller.
class AppUpdateNotifierTeacherMode : public engine::Owner, public engine::IInitializable, public engine::IDisposable {
public:
    AppUpdateNotifierTeacherMode(AppUpdateNotifierViewController& controller, TeacherMode& teacherMode)
        : m_Controller(controller), m_TeacherMode(teacherMode) {}
    ~AppUpdateNotifierTeacherMode() override { End(); }

    void Initialize() override;
    void RefreshActivation(bool teacherMode) { m_Controller.Enabled = teacherMode; }
    void Dispose() override { End(); }

private:
    AppUpdateNotifierViewController& m_Controller;
    TeacherMode& m_TeacherMode;
};

// For the scene that shows the badge. Mount the badge first, and hand it over.
struct AppUpdateNotifierInstaller {
    void InstallBindings(engine::Container& container) const;

    engine::Ref<AppUpdateNotifierView> view{};
};

struct AppUpdateNotifierTeacherModeInstaller {
    void InstallBindings(engine::Container& container) const;
};

struct AppUpdateNotifierMonoInstaller final : engine::Component, AppUpdateNotifierInstaller {};
struct AppUpdateNotifierTeacherModeMonoInstaller final : engine::Component, AppUpdateNotifierTeacherModeInstaller {};

}  // namespace accounts
