#pragma once

#include <optional>
#include <string>

#include "engine/core/Errors.h"
#include "engine/os/Platform.h"

namespace engine {
class JavaBridge;
}

namespace framework {

ENGINE_ERROR_KIND(NotSupportedError, engine::Error);

// What this build is, and how it was started.
namespace AppInfoUtility {

std::string GetBundleId();
// "1.4.0"
std::string GetVersion();
// "1.4.0 (27)"
std::string GetFullVersion();
bool IsDebugBuild();
// As the release files have it, such as "linux".
std::string GetPlatformName(engine::RuntimePlatform platform = engine::kRunningPlatform);

// From the link of the start, in any letter case and not unescaped; else, on Android, from the intent.
std::optional<std::string> ExtractLaunchParameter(const std::string& parameterName, engine::JavaBridge* java = nullptr);
bool IsLaunchParameterPresent(const std::string& parameterName);

}  // namespace AppInfoUtility
}  // namespace framework
