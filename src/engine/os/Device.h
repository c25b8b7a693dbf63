#pragma once

#include <string>

namespace engine {

struct DeviceFacts {
    std::string operatingSystem;
    std::string deviceModel;
    // Its name on the network, which may be its owner's: only for a report that the user sends.
    std::string deviceName;
    std::string processorType;
    int systemMegabytes = 0;
    int graphicsMegabytes = 0;
    std::string graphicsDeviceName;
    std::string graphicsDeviceVendor;
    std::string graphicsDeviceVersion;
    std::string graphicsDeviceType;
};

class IDevice {
public:
    virtual ~IDevice() = default;

    virtual DeviceFacts Facts() const = 0;
    // Whether it is on any network. That says nothing about a server.
    virtual bool IsNetworkReachable() const = 0;
};

// The machine that we run on. `--online` and `--offline` decide for it whether it has a network.
class ThisDevice : public IDevice {
public:
    DeviceFacts Facts() const override;
    bool IsNetworkReachable() const override;
};

}  // namespace engine
