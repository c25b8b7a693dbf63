#pragma once

#include <array>

#include "engine/tasks/Task.h"

// What a product may say when its children's progress can't be brought in step. Ours says nothing of it.
namespace hub::TovariFamilySynchronizerDefaults {

inline constexpr char Url[] = "https://storage.tovari.invalid/v2/storage";
// Whoever comes back to one of these scenes doesn't play.
inline constexpr std::array OnApplicationResumedBlacklist{"TovariFamilyIntro", "TovariFamilyGameMenu",
                                                          "TovariFamilyQuickGameMenu", "TovariFamilyLaunchpad",
                                                          "TovariFamilyLoginMenu"};

// Both end the program once the parent has read them.
engine::Task<> DisplayOutdatedClientDialog();
engine::Task<> DisplayMandatorySynchronizationFailedPopup();

}  // namespace hub::TovariFamilySynchronizerDefaults
