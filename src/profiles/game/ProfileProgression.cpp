#include "profiles/game/ProfileProgression.h"

#include "levels/ProgressionManager.h"

namespace profiles {

ProfileProgression ProfileProgressionCalculator::Compute(const framework::DataPersistenceObjectModel& model) {
    constexpr int kTotalLevels = 200;
    const auto stored = model.GetData().find(levels::ProgressionManager::StorageKey);
    const auto* const progression =
        stored != model.GetData().end() ? dynamic_cast<const levels::Progression*>(stored->second.get()) : nullptr;
    if (!progression) return {.totalLevels = kTotalLevels};
    return {progression->generation, progression->GetCompleteLevelCount(), kTotalLevels};
}

}  // namespace profiles
