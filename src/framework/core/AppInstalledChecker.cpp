#include "framework/core/AppInstalledChecker.h"

#include "engine/os/JavaBridge.h"

namespace framework {

using namespace engine;

bool AppInstalledChecker::IsAppInstalled(JavaBridge* java, const std::string& bundleID) {
    if (!java) return false;
    const JavaObjectPtr packages = java->CurrentActivity()->CallForObject("getPackageManager");
    try {
        constexpr int kNoFlags = 0;
        packages->CallForObject("getPackageInfo", {bundleID, kNoFlags});
        return true;
    } catch (const JavaError&) {
        // That is how Android says "no such package".
        return false;
    }
}

}  // namespace framework
