/*
 * Loads, saves and replaces the progression record under one storage key, and ties its current
 * bundle to the bundle manager. The updater has to be initialised after Load, which replaces the
 * record it reads.
 */
#include "levels/ProgressionManager.h"

#include "framework/persistence/DataStorageRecoveryExtensions.h"
#include "levels/ILevelBundleManager.h"

namespace levels {

void ProgressionManager::Load() {
    m_Progression = framework::GetOrCreateSafe<levels::Progression>(m_Storage, StorageKey);
}

void ProgressionManager::Save() {
    m_Storage.Set(StorageKey, m_Progression);
}

void ProgressionManager::Reset() {
    const int generation = m_Progression->generation + 1;
    m_Progression = std::make_shared<levels::Progression>();
    m_Progression->generation = generation;
}

void ProgressionManager::SetState(std::shared_ptr<levels::Progression> state) {
    // Null throws before the assignment, so the old record stays and nothing is saved.
    m_Progression = state ? std::move(state) : throw engine::ArgumentError("A profile needs a progression");
    Save();
}

void ProgressionLevelBundleUpdater::Initialize() {
    std::string& saved = m_Progress.Progression().currentBundle;
    if (saved.empty()) {
        saved = m_Bundles.GetCurrentLevelBundleKey();
        m_Progress.Save();
    } else {
        m_Bundles.SetLevelBundleOrDefault(saved);
        // A game that was closed in practice starts in the main bundle, whose stars must be filed under its own name.
        saved = m_Bundles.GetCurrentLevelBundleKey();
    }
    // The callback asks for the record each time instead of keeping the reference above, which
    // dangles once Reset or SetState has replaced the record.
    m_BundleChange = m_Bundles.OnLevelBundleChange().Subscribe(
        [this](const std::string& key) { m_Progress.Progression().currentBundle = key; });
}

}  // namespace levels
