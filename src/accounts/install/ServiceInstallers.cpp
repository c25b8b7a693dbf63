#include "accounts/install/ServiceInstallers.h"

#include <memory>

#include "engine/files/Folders.h"
#include "framework/persistence/DataStorageManager.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"
#include "framework/scenes/SceneContextSettingsInstaller.h"

namespace accounts {

using namespace engine;

namespace {

struct JsonFileStorage : private framework::JsonUtilitySerializor, framework::FileBaseDataStorage {
    explicit JsonFileStorage(const std::filesystem::path& path)
        : FileBaseDataStorage(std::make_unique<framework::ObjectFileStorer>(
              static_cast<const framework::JsonUtilitySerializor&>(*this), path)) {}
};

}  // namespace

void StorageScriptableInstaller::InstallBindings(Container& container) const {
    const std::filesystem::path path = Folders::PersistentData() / filePath;
    std::filesystem::create_directories(path.parent_path());
    const auto storage = std::make_shared<JsonFileStorage>(path);
    framework::DataStorageManager::LoadOrStartAfresh(*storage);
    container.BindInstance(storage).OnlyAs<framework::IFullDataStorage, framework::IDataStorage>();
}

void SceneContextHierarchyScriptableInstaller::InstallBindings(Container& container) const {
    framework::SceneContextSettingsInstaller installer;
    installer.scenes = settings;
    installer.InstallBindings(container);
}

}  // namespace accounts
