#include "profiles/game/ProfileProgression.h"

#include "levels/ProgressionManager.h"

namespace profiles {

std::shared_ptr<const levels::Progression> ProfileProgressionCalculator::Find(
    const framework::DataPersistenceObjectModel& model) {
    const auto stored = model.GetData().find(levels::ProgressionManager::StorageKey);
    std::shared_ptr<const levels::Progression> progression;
    if (stored != model.GetData().end()) progression = std::dynamic_pointer_cast<levels::Progression>(stored->second);
    return progression ? progression : std::make_shared<levels::Progression>();
}

ProfileProgression ProfileProgressionCalculator::Compute(const framework::DataPersistenceObjectModel& model) {
    constexpr int kTotalLevels = 200;
    const auto progression = Find(model);
    return {progression->generation, progression->GetCompleteLevelCount(), kTotalLevels};
}

}  // namespace profiles
