#include "accounts/login/ConnectionChecker.h"

#include "engine/core/Log.h"
#include "engine/web/Web.h"
#include "framework/settings/SettingsAsset.h"

namespace accounts {

using namespace engine;

namespace {

const framework::SettingsAsset<ConnectionChecker::Settings> checkerSettings{"ConnectionChecker"};

// A server that stays silent must not hold a login for ever.
constexpr int kTimeoutSeconds = 10;

Task<bool> Reaches(std::string endpoint, CancellationToken cancellationToken) {
    try {
        co_await Web::Send({.method = "HEAD", .url = endpoint, .timeout = kTimeoutSeconds}, cancellationToken);
    } catch (const WebError& error) {
        if (error.IsNetworkError()) Log::Warning(error.what());
        co_return !error.IsNetworkError();
    }
    co_return true;
}

}  // namespace

ConnectionChecker::Settings ConnectionChecker::Settings::Load() {
    return checkerSettings.Load();
}

Task<bool> ConnectionChecker::Ping(CancellationToken cancellationToken) {
    if (m_Settings.endpoint.empty()) return CompletedTask(true);
    return Reaches(m_Settings.endpoint, std::move(cancellationToken));
}

}  // namespace accounts
