/*
 * Tells which releases an app has, from JSON files on a server or from a fixed list of versions.
 * The real service sends both queries through Fetch and parses the body afterwards, so a missing
 * file is reported before any JSON is read. The stub answers with completed tasks and no network.
 * The extension functions work on the interface and so serve both; they fill in platform names,
 * this app's own id, or the word that stands for a version.
 */
#include "backend/releases/AppReleaseService.h"

#include "backend/http/UrlUtility.h"
#include "engine/web/Web.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/settings/SettingsAsset.h"

namespace backend {

using namespace engine;
using namespace framework;
using profiles::DateTime;
using Releases = IAppReleaseService::Releases;

namespace {

// The login waits for one of these requests.
constexpr int kTimeout = 10;

struct ReleaseServer {
    // Names under .invalid never resolve, so this default reaches no server.
    std::string endPoint = "https://releases.invalid/releases";
    ENGINE_FIELDS(endPoint)
};
const SettingsAsset<ReleaseServer> releaseServer{"AppReleaseService"};

}  // namespace

// The address is read once; a later change of the settings doesn't reach this object.
AppReleaseService::AppReleaseService() : m_EndPoint(releaseServer.Load().endPoint) {}

Task<Releases> AppReleaseService::GetReleases(std::string bundleId, std::optional<std::string> platform) {
    // The platform isn't part of the route, and only ends up in the exception.
    co_return JsonArrayUtility::FromJsonArray<AppReleaseInfo>(co_await Fetch({bundleId}, platform));
}

Task<AppReleaseInfo> AppReleaseService::GetRelease(std::string bundleId, std::string platform, std::string version) {
    co_return FromJsonText<AppReleaseInfo>(co_await Fetch({bundleId, platform, version}, platform));
}

Task<std::string> AppReleaseService::Fetch(std::vector<std::string> route, std::optional<std::string> platform) {
    std::vector<std::string> parts{m_EndPoint};
    // Only the steps become segments. The end point is an address already, and goes in as it is.
    for (const std::string& step : route) parts.push_back(UrlUtility::Segment(step));
    try {
        // The suffix ends the last step: {"app", "ios", "latest"} asks for latest.json, and
        // {"app"} for app.json.
        co_return (co_await Web::Send({.url = UrlUtility::Join(parts) + ".json", .timeout = kTimeout})).body;
    } catch (const WebError& error) {
        // Only a 404 that the server has answered means that there is no release. Being offline
        // must not look like that.
        if (error.IsNetworkError() || error.Status() != HttpStatusCode::NotFound) throw;
        throw NoReleaseException(std::string("No release found: ") + error.what(), route.front(), platform,
                                 std::current_exception());
    }
}

AppReleaseServiceStub::AppReleaseServiceStub(const AppReleaseServiceSettings& settings)
    : m_Versions(settings.stubVersions) {
    // From here on the list is never empty, which `back()` in GetRelease relies on.
    if (m_Versions.empty()) m_Versions.push_back(AppInfoUtility::GetVersion());
}

Task<Releases> AppReleaseServiceStub::GetReleases(std::string bundleId, std::optional<std::string>) {
    Releases releases;
    for (const std::string& version : m_Versions) {
        releases.push_back({bundleId, version, DateTime::Now(), AppInfoUtility::GetPlatformName()});
    }
    return CompletedTask(std::move(releases));
}

Task<AppReleaseInfo> AppReleaseServiceStub::GetRelease(std::string bundleId, std::string platform, std::string) {
    // With the versions 1.0 and 1.2, "latest" and "minimal" both give 1.2, so an app at 1.1 is
    // outdated too.
    return CompletedTask(AppReleaseInfo{bundleId, m_Versions.back(), DateTime::Now(), platform});
}

namespace AppReleaseServiceExtensions {

Task<Releases> GetReleases(IAppReleaseService& service, std::string bundleId, RuntimePlatform platform) {
    return service.GetReleases(bundleId, AppInfoUtility::GetPlatformName(platform));
}

Task<AppReleaseInfo> GetRelease(IAppReleaseService& service, std::string bundleId, RuntimePlatform platform,
                                std::string version) {
    // The name becomes a step of the address, so it must be the one under which the files are
    // published.
    return service.GetRelease(bundleId, AppInfoUtility::GetPlatformName(platform), version);
}

Task<AppReleaseInfo> GetLatestRelease(IAppReleaseService& service, std::string bundleId, std::string platform) {
    return service.GetRelease(bundleId, platform, "latest");
}

Task<AppReleaseInfo> GetMinimalRelease(IAppReleaseService& service, std::string bundleId, std::string platform) {
    return service.GetRelease(bundleId, platform, "minimal");
}

Task<AppReleaseInfo> GetLatestRelease(IAppReleaseService& service) {
    return GetLatestRelease(service, AppInfoUtility::GetBundleId(), AppInfoUtility::GetPlatformName());
}

Task<AppReleaseInfo> GetMinimalRelease(IAppReleaseService& service) {
    return GetMinimalRelease(service, AppInfoUtility::GetBundleId(), AppInfoUtility::GetPlatformName());
}

}  // namespace AppReleaseServiceExtensions
}  // namespace backend
