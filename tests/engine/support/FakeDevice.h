#pragma once

#include "engine/os/Device.h"

namespace test {

struct FakeDevice : engine::IDevice {
    engine::DeviceFacts Facts() const override { return facts; }
    bool IsNetworkReachable() const override { return hasNetwork; }

    engine::DeviceFacts facts{.operatingSystem = "Paper 1.0", .deviceModel = "Slate", .systemMegabytes = 2048};
    bool hasNetwork = true;
};

}  // namespace test
