// The game's build of the family hub: what the hub has to know of the game, and the game's container beside it.

#include "framework/persistence/DataStorageManagerScriptableProxy.h"
#include "framework/scenes/SceneContext.h"
#include "hub/core/TovariFamilyBridge.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/launch/IntroScene.h"
#include "shell/hosts/CorvaneLocaleFilter.h"
#include "shell/hosts/FamilyCommands.h"
#include "shell/hosts/ProfileSystemInstaller.h"
#include "shell/root/AppContextScriptableInstaller.h"
#include "shell/root/ProfileContextScene.h"

namespace shell {
namespace {

using namespace engine;
using framework::DataStorageManagerScriptableProxy;
using framework::SceneField;

using StoragePtr = std::shared_ptr<DataStorageManagerScriptableProxy>;

// Starts from the loaded settings and fills in the parts that are the game's own: profiles,
// locales and the commands that the hub runs. The storage goes to the profile system, and is the
// same one that the game's container gets.
hub::TovariFamilyProductSettings FamilyProduct(const StoragePtr& storage) {
    hub::TovariFamilyProductSettings product = hub::TovariFamilyProductSettings::Load();
    const auto profiles = std::make_shared<ProfileSystemInstaller>(storage);
    profiles->startProfile =
        std::make_shared<StartGameCommand>(SceneField(std::string(kProfileContextScene)), SceneField("Intro"));
    // Reloading shares the very command object of starting, so a change to one changes both.
    profiles->reloadProfile = profiles->startProfile;
    profiles->quitProfile = std::make_shared<LoadGameSettingsMenuCommand>();
    product.profileSystemInstaller = profiles;
    product.projectLocaleFilter = std::make_shared<CorvaneLocaleFilter>();
    product.clearDataCommand = std::make_shared<ClearGameDataCommandScriptableObject>();
    product.beforeShowUIModalCommand = std::make_shared<BeforeShowUIModalCommand>();
    product.afterClosingUIModalCommand = std::make_shared<AfterCloseUIModalCommand>();
    return product;
}

// Makes the game's container as soon as there is a hub that it can find.
class GameBesideHub : public Component {
public:
    explicit GameBesideHub(StoragePtr storage) : m_Storage(std::move(storage)) {}

private:
    void OnCreate() override {
        // A kept container means that the game's root exists already, as when this scene is built
        // again; a second one must not be made.
        if (Scenes::Kept().GetContainer()) return;
        const AppContextScriptableInstaller installer{.dataStorageManagerScriptableProxy = m_Storage};
        // The lambda borrows the local installer, so it must run before OnCreate returns. The
        // game's bindings go in first, then the bridge to the hub.
        framework::SceneContext::CreateRoot([&](Container& root) {
            installer.InstallBindings(root, hub::kIntroScene);
            hub::TovariFamilyBridge().Install(root);
        });
    }

    StoragePtr m_Storage;
};

void Build(Scene& scene) {
    // One storage is made for each build of the scene and shared by the hub's product and the
    // game's container, so both work on the same data. The lambda holds it by value and may
    // therefore run after Build has returned.
    const auto storage = std::make_shared<DataStorageManagerScriptableProxy>();
    hub::BuildIntroScene(scene, [storage] { return FamilyProduct(storage); });
    scene.CreateObject("GameBesideHub").AddComponent<GameBesideHub>(storage);
}

const SceneEntry entry{hub::kIntroScene, Build};

}  // namespace
}  // namespace shell
