#include "engine/os/Device.h"

#include <SDL.h>
#include <fmt/core.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <pixman.h>
#include <sys/utsname.h>

#include <fstream>

#include "engine/app/CommandLine.h"
#include "engine/core/Strings.h"
#include "engine/core/SystemInfo.h"

namespace engine {
namespace {

const Option online{"--online", "", "takes the machine to be on a network, for a server on the machine itself"};
const Option offline{"--offline", "", "takes the machine to be on no network"};

// What follows the separator on the file's first line that begins with the name, without quotation marks.
std::string ValueIn(const char* path, std::string_view name, char separator) {
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        if (line.starts_with(name)) return ReplaceAll(Trim(line.substr(line.find(separator) + 1)), "\"", "");
    }
    return "";
}

bool LeadsOut(const ifaddrs& link) {
    const bool hasAddress =
        link.ifa_addr && (link.ifa_addr->sa_family == AF_INET || link.ifa_addr->sa_family == AF_INET6);
    return hasAddress && (link.ifa_flags & IFF_RUNNING) && !(link.ifa_flags & IFF_LOOPBACK);
}

}  // namespace

DeviceFacts ThisDevice::Facts() const {
    utsname system{};
    uname(&system);
    const std::string distribution = ValueIn("/etc/os-release", "PRETTY_NAME", '=');
    const std::string processor = ValueIn("/proc/cpuinfo", "model name", ':');
    const char* const videoDriver = SDL_GetCurrentVideoDriver();
    return {
        .operatingSystem = std::string(Trim(fmt::format("{} {} {}", system.sysname, system.release, distribution))),
        .deviceModel = SystemInfo::DeviceModel(),
        .deviceName = system.nodename,
        .processorType = processor.empty() ? system.machine : processor,
        .systemMegabytes = SDL_GetSystemRAM(),
        // The processor paints every pixel, so these tell of the painter, and of what shows its picture.
        .graphicsDeviceName = videoDriver ? videoDriver : "none",
        .graphicsDeviceVendor = "pixman",
        .graphicsDeviceVersion = pixman_version_string(),
        .graphicsDeviceType = "Software",
    };
}

bool ThisDevice::IsNetworkReachable() const {
    if (offline.IsSet()) return false;
    ifaddrs* first = nullptr;
    // Where the system won't tell, a request will.
    if (online.IsSet() || getifaddrs(&first) != 0) return true;
    const std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> links(first, freeifaddrs);
    for (const ifaddrs* link = first; link; link = link->ifa_next) {
        if (LeadsOut(*link)) return true;
    }
    return false;
}

}  // namespace engine
