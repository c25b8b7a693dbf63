#pragma once

#include <memory>

#include "engine/core/Record.h"
#include "framework/persistence/DataPersistenceObjectModel.h"
#include "levels/Progression.h"

namespace profiles {

// How far a child has come. It travels beside the save, so that two saves can be compared without a download.
struct ProfileProgression {
    float Percentage() const { return static_cast<float>(levelsComplete) / static_cast<float>(totalLevels); }
    // -1, 0 or 1, by the won levels alone.
    int CompareTo(const ProfileProgression& other) const {
        return (levelsComplete > other.levelsComplete) - (levelsComplete < other.levelsComplete);
    }

    int generation = 0;
    int levelsComplete = 0;
    int totalLevels = 0;
    ENGINE_FIELDS(generation, levelsComplete, totalLevels)
};

namespace ProfileProgressionCalculator {

// A store without a progression counts as a fresh start.
std::shared_ptr<const levels::Progression> Find(const framework::DataPersistenceObjectModel& model);
ProfileProgression Compute(const framework::DataPersistenceObjectModel& model);

}  // namespace ProfileProgressionCalculator
}  // namespace profiles
