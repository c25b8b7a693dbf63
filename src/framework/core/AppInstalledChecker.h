#pragma once

#include <string>

namespace engine {
class JavaBridge;
}

namespace framework::AppInstalledChecker {

// Whether an Android package is on the device. Without a bridge there is no Android, and so no package.
bool IsAppInstalled(engine::JavaBridge* java, const std::string& bundleID);

}  // namespace framework::AppInstalledChecker
