/*
 * Holds the current, latest and minimal version, filled from the store by Load and from the
 * release service by the refreshes. Each fetch passes through VersionOf, whose nullopt means that
 * nothing is to change. A flag stored with the versions lets RefreshMinimalVersionAsync skip the
 * server. The refreshes don't save; what they learn is kept by Save or Dispose.
 */
#include "backend/releases/AppVersionManager.h"

#include <fmt/core.h>

#include "engine/web/WebRequest.h"
#include "framework/persistence/DataStorageRecoveryExtensions.h"

namespace backend {

using namespace engine;
using namespace AppReleaseServiceExtensions;

namespace {

constexpr char kStorageKey[] = "AppVersion";

const framework::StoredType<AppVersionManager::State> storedState{"AppVersionManager/State",
                                                                  "Corvane.AccountServices.AppVersion"};

std::string Describe(const Error& error) {
    return fmt::format("AppVersionManager exception. {}: {}", TypeName(typeid(error)), error.what());
}

}  // namespace

AppVersionManager::State AppVersionManager::GetState() const {
    State state;
    state.currentVersion = m_Current.Get().ToString();
    state.latestVersion = m_Latest.Get().ToString();
    state.minimalVersion = m_Minimal.Get().ToString();
    state.shouldSynchronizeMinimalVersionOnStartup = m_ShouldSynchronizeMinimalVersion;
    return state;
}

void AppVersionManager::Initialize() {
    if (!m_DataStorage) throw InvalidOperationError("dataStorage not initialized");
    Load();
}

void AppVersionManager::Load() {
    const auto stored = framework::GetOrCreateSafe<State>(*m_DataStorage, kStorageKey);
    const Version running = Version::Running();
    // With empty texts the last run equals the running version, so a fresh record doesn't count as
    // an upgrade.
    const auto read = [&](const std::string& text) { return Version::TryParse(text).value_or(running); };

    const Version lastRun = read(stored->currentVersion);
    if (lastRun < running) NewVersionStartup = true;
    // With 1.2 stored and 1.3 running, the minimum is asked for again, even if 1.2 had settled it.
    m_ShouldSynchronizeMinimalVersion = stored->shouldSynchronizeMinimalVersionOnStartup || lastRun < running;
    // After a step back from 1.3 to 1.2 this stays 1.3, so a return to 1.3 is no new version.
    m_Current.Set(std::max(lastRun, running));
    m_Latest.Set(read(stored->latestVersion));
    m_Minimal.Set(read(stored->minimalVersion));
    m_IsLoaded = true;
}

void AppVersionManager::Save() {
    // Before Load the members hold no stored versions, and saving would overwrite the real ones.
    // This also lets Dispose follow an Initialize that threw for want of a store.
    if (m_IsLoaded) m_DataStorage->Set(kStorageKey, std::make_shared<State>(GetState()));
}

void AppVersionManager::Dispose() {
    Save();
    End();
}

Task<> AppVersionManager::RefreshAsync() {
    const std::optional<Version> latest = co_await VersionOf(GetLatestRelease(m_Service));
    // Without a latest release the minimum isn't asked for either.
    if (!latest) co_return;
    // Only a rise counts: if 1.4 is known, an answer of 1.3 is ignored. The value is set before
    // the event, so listeners already see it.
    if (*latest > m_Latest.Get()) {
        m_Latest.Set(*latest);
        onNewRelease(*latest);
    }

    const std::optional<Version> minimal = co_await VersionOf(GetMinimalRelease(m_Service));
    if (!minimal) co_return;
    // The minimum may also fall. It is compared before it is set, as afterwards the two would be
    // equal.
    if (*minimal != m_Minimal.Get()) m_ShouldSynchronizeMinimalVersion = true;
    m_Minimal.Set(*minimal);
}

Task<> AppVersionManager::RefreshMinimalVersionAsync() {
    // Whoever is refused can't come to where a refresh would learn that the minimum was a mistake.
    if (!m_ShouldSynchronizeMinimalVersion && !IsOutdated()) co_return;
    const std::optional<Version> minimal = co_await VersionOf(GetMinimalRelease(m_Service));
    // The flag stays as it was, so a check that is still due is tried at the next call.
    if (!minimal) co_return;
    m_Minimal.Set(*minimal);
    m_ShouldSynchronizeMinimalVersion = false;
}

Task<std::optional<Version>> AppVersionManager::VersionOf(Task<AppReleaseInfo> release) {
    try {
        // The wait and the parse both stand inside the try, so a failed fetch and a bad version
        // meet the same handlers. An error of a type not named below goes on to the caller.
        co_return Version::Parse((co_await release).version);
    } catch (const NoReleaseException&) {
        // Nothing has been published for this platform, which is no fault.
    } catch (const FormatError& error) {
        Log::Warning(Describe(error));
    } catch (const ArgumentError& error) {
        // The deployment's address is none. Nobody could log in, and nothing would tell why.
        Log::Warning("AppReleaseService.endPoint is no address. " + Describe(error));
    } catch (const WebError& error) {
        if (error.IsNetworkError()) {
            Log::Info("AppVersionManager exception: no internet connection");
        } else {
            Log::Error(Describe(error));
        }
    }
    co_return std::nullopt;
}

}  // namespace backend
