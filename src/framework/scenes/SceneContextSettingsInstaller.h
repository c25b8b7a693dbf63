#pragma once

#include <memory>

#include "framework/core/StandaloneScriptableInstaller.h"
#include "framework/scenes/SceneContextLoader.h"

namespace framework {

// Tells the scene loaders of a container, and of all below it, where in the hierarchy their scenes belong.
struct SceneContextSettingsInstaller : IInstaller {
    void InstallBindings(engine::Container& container) const override {
        container.BindInstance(std::make_shared<SceneContextLoader::Settings>(scenes));
    }

    SceneContextLoader::Settings scenes;
};

}  // namespace framework
