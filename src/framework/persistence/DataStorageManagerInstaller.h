#pragma once

#include <utility>

#include "framework/core/StandaloneScriptableInstaller.h"
#include "framework/persistence/DataStorageManager.h"

namespace framework {

// Gives a container its storage manager. The container's stores are added to that by themselves.
class DataStorageManagerInstaller : public IInstaller {
public:
    explicit DataStorageManagerInstaller(DataStorageManager::Settings settings) : m_Settings(std::move(settings)) {}

    void InstallBindings(engine::Container& container) const override {
        container.Bind<DataStorageManager>(m_Settings).As<IDataStorageManager>();
    }

private:
    DataStorageManager::Settings m_Settings;
};

}  // namespace framework
