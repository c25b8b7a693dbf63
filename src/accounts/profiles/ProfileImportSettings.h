#pragma once

#include <string>

#include "engine/core/Record.h"

namespace accounts {

enum class ProfileImportMode {
    Single = 0,    // Each student's row has a button of its own.
    Multiple = 1,  // One button imports all that are chosen.
};

// How a teacher gets students onto this device.
struct ProfileImportSettings {
    ProfileImportMode importMode = ProfileImportMode::Single;
    // The page on the school's website where classes are managed.
    std::string importPath = "classes";
    ENGINE_FIELDS(importMode, importPath)
};

}  // namespace accounts
