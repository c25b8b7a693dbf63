#pragma once

#include <optional>
#include <string>
#include <vector>

#include "backend/releases/AppReleaseInfo.h"
#include "engine/os/Platform.h"
#include "engine/tasks/Owner.h"
#include "engine/tasks/Task.h"

namespace backend {

// The server has no such release file.
class NoReleaseException : public engine::Error {
public:
    NoReleaseException(const std::string& message, std::string wantedBundleId,
                       std::optional<std::string> wantedPlatform, std::exception_ptr inner = {},
                       std::source_location origin = std::source_location::current())
        : Error(message, std::move(inner), origin),
          bundleId(std::move(wantedBundleId)),
          platform(std::move(wantedPlatform)) {}

    std::string bundleId;
    std::optional<std::string> platform;
};

class IAppReleaseService {
public:
    using Releases = std::vector<AppReleaseInfo>;

    virtual ~IAppReleaseService() = default;

    // Those of all platforms, even when one is named.
    virtual engine::Task<Releases> GetReleases(std::string bundleId, std::optional<std::string> platform = {}) = 0;
    // `version` may also be "latest", or "minimal" for the oldest that may still be used.
    virtual engine::Task<AppReleaseInfo> GetRelease(std::string bundleId, std::string platform,
                                                    std::string version) = 0;
};

namespace AppReleaseServiceExtensions {

using engine::RuntimePlatform;
using engine::Task;

Task<IAppReleaseService::Releases> GetReleases(IAppReleaseService& service, std::string bundleId,
                                               RuntimePlatform platform);
Task<AppReleaseInfo> GetRelease(IAppReleaseService& service, std::string bundleId, RuntimePlatform platform,
                                std::string version);
Task<AppReleaseInfo> GetLatestRelease(IAppReleaseService& service, std::string bundleId, std::string platform);
Task<AppReleaseInfo> GetMinimalRelease(IAppReleaseService& service, std::string bundleId, std::string platform);
// Of this app, on this platform.
Task<AppReleaseInfo> GetLatestRelease(IAppReleaseService& service);
Task<AppReleaseInfo> GetMinimalRelease(IAppReleaseService& service);

}  // namespace AppReleaseServiceExtensions

// Reads plain files from the server that a deployment names: {"AppReleaseService": {"endPoint": "…/releases"}}.
// A missing file is a NoReleaseException, an unreadable one a FormatError, and any other failure a WebError.
class AppReleaseService : public engine::Owner, public IAppReleaseService {
public:
    AppReleaseService();
    ~AppReleaseService() override { End(); }

    const std::string& EndPoint() const { return m_EndPoint; }

    engine::Task<Releases> GetReleases(std::string bundleId, std::optional<std::string> platform = {}) override;
    engine::Task<AppReleaseInfo> GetRelease(std::string bundleId, std::string platform, std::string version) override;

private:
    // The route begins with the bundle id.
    engine::Task<std::string> Fetch(std::vector<std::string> route, std::optional<std::string> platform);

    std::string m_EndPoint;
};

struct AppReleaseServiceSettings {
    // Answers from `stubVersions` in place of the server.
    bool stub = false;
    std::vector<std::string> stubVersions;
    ENGINE_FIELDS(stub, stubVersions)
};

// Whatever is asked for, the release is the last of the settings' versions, or without any the running one.
class AppReleaseServiceStub : public IAppReleaseService {
public:
    explicit AppReleaseServiceStub(const AppReleaseServiceSettings& settings);

    engine::Task<Releases> GetReleases(std::string bundleId, std::optional<std::string> platform = {}) override;
    engine::Task<AppReleaseInfo> GetRelease(std::string bundleId, std::string platform, std::string version) override;

private:
    std::vector<std::string> m_Versions;
};

}  // namespace backend
