#pragma once

#include <string>

// Facts about the machine. None of them names its owner.
namespace engine::SystemInfo {

// The maker's name for the computer, or else its kind of processor.
std::string DeviceModel();

}  // namespace engine::SystemInfo
