#include "shell/root/ProfileContextScene.h"

#include <algorithm>

#include "accounts/profiles/ProfileViewInstallers.h"
#include "accounts/sessions/ProfileSessionInstallers.h"
#include "engine/scene/SceneObject.h"
#include "framework/persistence/DataStorageManager.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"
#include "framework/scenes/SceneContext.h"
#include "gui/app/ProfileContext.h"
#include "hub/core/TovariFamilyManager.h"
#include "levels/ChapterBank.h"
#include "levels/ILevelBundleManager.h"
#include "levels/ProgressionManager.h"
#include "profiles/model/Profile.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "shell/root/AndroidLowProfile.h"
#include "shell/root/StorageUtility.h"

namespace shell {
namespace {

using namespace engine;
using namespace framework;

// The play may be paused: that is how the game is loaded anew with a save from another device.
void BindPlayerOfFamily(Container& container) {
    const auto sessions = container.Resolve<profiles::IProfileSessionManager>().Sessions();
    const auto playing =
        std::ranges::find_if(sessions, [](const auto& session) { return session->PlaySession() != nullptr; });
    if (playing == sessions.end()) throw InvalidOperationError("No child of the family plays");
    container.BindInstance((*playing)->Profile());
}

// Where there is a host, it knows who plays.
void BindPlayer(Container& container) {
    if (!container.Has<profiles::IProfileSessionManager>()) return;
    if (container.Has<hub::TovariFamilyManager>()) return BindPlayerOfFamily(container);
    accounts::ProfileSessionMonoInstaller installer;
    installer.resetProgressionCommand = container.TryResolve<accounts::ResetProgressionCommand>();
    installer.InstallBindings(container);
    // For the menus, which show the child's avatar.
    const profiles::ProfilePtr& player = container.Resolve<profiles::IProfileSession>().Profile();
    accounts::ProfileViewerInstaller{player}.InstallBindings(container);
}

// Every other class that asks for a store gets the app's.
void BindProfileStore(Container& container) {
    const std::string& id = container.Resolve<profiles::IProfile>().Id();
    const bool isAtHome = container.Has<hub::TovariFamilyManager>();
    const auto file = isAtHome ? StorageUtility::GetSavePathAtHome(id) : StorageUtility::GetProfileSavePath(id);
    container.BindInstance(std::make_shared<FileBaseStorageWithId>(container.Resolve<ISerializor>(), file, id))
        .OnlyAs<IFullDataStorage>()
        .OnlyFor<DataStorageManagerAdderAndRemover, levels::ProgressionManager>();
    container.Bind<DataStorageManagerAdderAndRemover>();
}

// The child's bundle may be another than that of which the game has read the chapters.
class ChaptersOfPlayer final : public IInitializable {
public:
    explicit ChaptersOfPlayer(levels::ChapterBank& chapters) : m_Chapters(chapters) {}

    void Initialize() override {
        m_Chapters.Clear();
        m_Chapters.Initialize();
    }

private:
    levels::ChapterBank& m_Chapters;
};

// A new service that exists once for each child goes at the end: it then finds the store loaded.
void InstallBindings(Container& container) {
    // The child before may have left in the middle of a practice chapter.
    container.Resolve<levels::ILevelBundleManager>().SwitchToDefault();
    container.Bind<gui::ProfileContext>().Eager();
    BindPlayer(container);
    BindProfileStore(container);
    container.Bind<levels::ProgressionManager>().As<IStateable<levels::Progression>>();
    container.Bind<levels::ProgressionLevelBundleUpdater>();
    container.Bind<ChaptersOfPlayer>();
}

const SceneEntry entry{std::string(kProfileContextScene), [](Scene& scene) {
                           SceneContext::Create(
                               scene, {.contractNames = {std::string(kProfileContract)}, .install = InstallBindings});
                           scene.CreateObject("LowProfile").AddComponent<AndroidLowProfile>();
                       }};

}  // namespace
}  // namespace shell
