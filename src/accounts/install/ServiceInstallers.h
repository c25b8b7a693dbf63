#pragma once

#include <string>

#include "framework/core/StandaloneScriptableInstaller.h"
#include "framework/persistence/IFullDataStorage.h"
#include "framework/scenes/SceneContextLoader.h"
#include "profiles/sessions/ProfileSessionManager.h"

namespace accounts {

// A store of the host's own, for a build whose root has none to share. It is loaded at once.
struct StorageScriptableInstaller : framework::StandaloneScriptableInstaller<framework::IFullDataStorage> {
    void InstallBindings(engine::Container& container) const override;

    // In the data folder.
    std::string filePath;
};

// For a build that brings its own session manager.
class ProfileSessionManagerScriptableInstaller
    : public framework::StandaloneScriptableInstaller<profiles::IProfileSessionManager> {};

// Tells every scene's loader where in the hierarchy its scenes belong.
struct SceneContextHierarchyScriptableInstaller : framework::IInstaller {
    void InstallBindings(engine::Container& container) const override;

    framework::SceneContextLoader::Settings settings;
};

}  // namespace accounts
