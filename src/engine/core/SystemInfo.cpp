#include "engine/core/SystemInfo.h"

#include <sys/utsname.h>

#include <fstream>

namespace engine::SystemInfo {

std::string DeviceModel() {
    std::string model;
    std::getline(std::ifstream("/sys/class/dmi/id/product_name"), model);
    if (!model.empty()) return model;
    utsname system{};
    return uname(&system) == 0 ? system.machine : "unknown";
}

}  // namespace engine::SystemInfo
