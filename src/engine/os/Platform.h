#pragma once

#include <string_view>

namespace engine {

// Only one of them is ours, but servers and stored files know the others.
enum class RuntimePlatform {
    OSXEditor,
    OSXPlayer,
    WindowsPlayer,
    WindowsEditor,
    IPhonePlayer,
    Android,
    LinuxPlayer,
    LinuxEditor,
    WebGLPlayer,
    tvOS,
};

inline constexpr RuntimePlatform kRunningPlatform = RuntimePlatform::LinuxPlayer;

constexpr std::string_view ToString(RuntimePlatform platform) {
    constexpr std::string_view kNames[] = {"OSXEditor", "OSXPlayer",   "WindowsPlayer", "WindowsEditor", "IPhonePlayer",
                                           "Android",   "LinuxPlayer", "LinuxEditor",   "WebGLPlayer",   "tvOS"};
    return kNames[static_cast<int>(platform)];
}

}  // namespace engine
