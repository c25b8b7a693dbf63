#pragma once

#include <memory>

#include "engine/container/Lifecycle.h"
#include "engine/core/Event.h"
#include "framework/persistence/IStateable.h"
#include "levels/Progression.h"

namespace framework {
class IFullDataStorage;
}

namespace levels {

class ILevelBundleManager;

// Owns the live progression of the child who is playing, for as long as that profile's session lasts.
// Callers change the record itself. Save puts it into the profile's store; writing the file is the store manager's job.
class ProgressionManager final : public framework::IStateable<levels::Progression>, public engine::IInitializable {
public:
    static constexpr const char* StorageKey = "Progression";

    explicit ProgressionManager(framework::IFullDataStorage& storage) : m_Storage(storage) {}

    // Reset and SetState replace the record: don't keep it.
    levels::Progression& Progression() const { return *m_Progression; }
    std::shared_ptr<levels::Progression> GetState() override { return m_Progression; }

    void Initialize() override { Load(); }
    // A missing or unreadable value gives a new record.
    void Load();
    void Save();
    // A new record of the next generation, not yet saved.
    void Reset();
    void SetState(std::shared_ptr<levels::Progression> state) override;

private:
    framework::IFullDataStorage& m_Storage;
    std::shared_ptr<levels::Progression> m_Progression = std::make_shared<levels::Progression>();
};

// Keeps the progression's current bundle and the bundle manager in step.
// At the start the saved bundle wins, from then on the manager's.
class ProgressionLevelBundleUpdater final : public engine::IInitializable, public engine::IDisposable {
public:
    ProgressionLevelBundleUpdater(ILevelBundleManager& levelBundleManager, ProgressionManager& progressionManager)
        : m_Bundles(levelBundleManager), m_Progress(progressionManager) {}

    void Initialize() override;
    void Dispose() override { m_BundleChange.Cancel(); }

private:
    ILevelBundleManager& m_Bundles;
    ProgressionManager& m_Progress;
    engine::Subscription m_BundleChange;
};

}  // namespace levels
