#include "framework/analytics/AppInfoUtility.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/os/JavaBridge.h"
#include "engine/os/Links.h"
#include "framework/core/BuildEnv.h"

namespace framework::AppInfoUtility {

using namespace engine;

namespace {

std::optional<std::string> FromLaunchLink(const std::string& name) {
    const std::string& link = Links::LaunchLink();
    const std::size_t found = ToLower(link).find(ToLower(name) + "=");
    if (found == link.npos) return std::nullopt;
    const std::string rest = link.substr(found + name.size() + 1);
    return rest.substr(0, rest.find_first_of("=?&"));
}

std::optional<std::string> FromIntent(const std::string& name, JavaBridge& java) {
    const JavaObjectPtr intent = java.CurrentActivity()->CallForObject("getIntent");
    const JavaValue hasExtra = intent->Call("hasExtra", {name});
    if (const bool* has = std::get_if<bool>(&hasExtra); !has || !*has) {
        Log::Info("ExtractLaunchParameter no " + name);
        return std::nullopt;
    }
    const JavaValue extra = intent->CallForObject("getExtras")->Call("getString", {name});
    const std::string* value = std::get_if<std::string>(&extra);
    Log::Info("ExtractLaunchParameter try getting extra " + name + " value:" + (value ? *value : ""));
    return value ? std::optional(*value) : std::nullopt;
}

}  // namespace

std::string GetBundleId() {
    return BuildEnv::GetPref("BUILD_BUNDLE_ID").value_or("");
}

std::string GetVersion() {
    return BuildEnv::GetBuildVersion().value_or("");
}

std::string GetFullVersion() {
    return BuildEnv::GetFullVersionNumber().value_or("");
}

bool IsDebugBuild() {
    // Every build keeps its assertions, so NDEBUG tells nothing.
#ifdef __OPTIMIZE__
    return false;
#else
    return true;
#endif
}

std::string GetPlatformName(RuntimePlatform platform) {
    using enum RuntimePlatform;
    switch (platform) {
    case OSXEditor:
    case OSXPlayer: return "mac";
    case WindowsPlayer:
    case WindowsEditor: return "windows";
    case IPhonePlayer:
    case tvOS: return "ios";
    case Android: return "android";
    case LinuxPlayer:
    case LinuxEditor: return "linux";
    case WebGLPlayer: break;
    }
    throw NotSupportedError(std::string(ToString(platform)) + " is not a platform supported by the AppUpdateService");
}

std::optional<std::string> ExtractLaunchParameter(const std::string& parameterName, JavaBridge* java) {
    const std::optional<std::string> value = FromLaunchLink(parameterName);
    return value || !java ? value : FromIntent(parameterName, *java);
}

bool IsLaunchParameterPresent(const std::string& parameterName) {
    return FromLaunchLink(parameterName).has_value();
}

}  // namespace framework::AppInfoUtility
