#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "framework/core/SceneField.h"
#include "framework/persistence/DataStorageManager.h"
#include "framework/persistence/DataStorageManagerScriptableProxy.h"
#include "gui/app/IAppContextServiceLayer.h"

namespace engine {
class Container;
}

namespace shell {

// The composition root: it fills the container that is the ancestor of every scene's, with the app's store, the
// host's layer and the services that exist once. As it is made, it holds the settings of the game without a host.
struct AppContextScriptableInstaller {
    // Starting in one of these scenes imposes a host.
    struct ServiceLayerSelection {
        std::vector<framework::SceneField> scenes;
        gui::ServiceLayer serviceLayer;

        bool IsSelected(std::string_view sceneName) const;
    };

    // Where there is a family hub, that is the host.
    gui::ServiceLayer serviceLayer = gui::ServiceLayer::Default;
    // The first that matches wins, over all else.
    std::vector<ServiceLayerSelection> serviceLayerSelections{};
    framework::DataStorageManager::Settings settings{.persistOnUnloadedScenes = {"ScVictory"},
                                                     .persistOnLoadedScenes = {"ScVictory"}};
    // A host that exists before the container reaches the storage manager through this.
    std::shared_ptr<framework::DataStorageManagerScriptableProxy> dataStorageManagerScriptableProxy{};
    bool showDummyAnalytics = false;

    gui::ServiceLayer ChooseServiceLayer(std::string_view firstScene) const;
    void InstallBindings(engine::Container& container, std::string_view firstScene) const;
};

}  // namespace shell
