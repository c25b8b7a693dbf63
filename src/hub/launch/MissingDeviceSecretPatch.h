#pragma once

#include "engine/tasks/Task.h"

namespace hub {

class TovariFamilyManager;

// Earlier releases kept a login without the device's secret, and without that no other app can take it over.
// An anonymous account that has none any more is replaced, since nobody could ever log in to it again.
namespace MissingDeviceSecretPatch {

engine::Task<> Patch(TovariFamilyManager& manager);

}  // namespace MissingDeviceSecretPatch
}  // namespace hub
