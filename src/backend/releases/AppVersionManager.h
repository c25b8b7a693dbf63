#pragma once

#include <memory>
#include <optional>
#include <string>

#include "backend/releases/AppReleaseService.h"
#include "backend/releases/Version.h"
#include "engine/container/Lifecycle.h"
#include "engine/core/Event.h"
#include "engine/tasks/Subject.h"
#include "framework/persistence/IFullDataStorage.h"
#include "framework/persistence/StoredRecord.h"

namespace backend {

// Knows the highest version that has run here, the newest release, and the oldest that may still be used.
// A release that can't be fetched or read changes nothing and fails nobody: the login must go on without it.
class AppVersionManager : public engine::Owner, public engine::IInitializable, public engine::IDisposable {
public:
    // Texts, so that a bad one spoils no store. It reads as the running version, and so does an empty one.
    struct State : framework::StoredRecord<State> {
        std::string currentVersion;
        std::string latestVersion;
        std::string minimalVersion;
        bool shouldSynchronizeMinimalVersionOnStartup = true;
        ENGINE_FIELDS(currentVersion, latestVersion, minimalVersion, shouldSynchronizeMinimalVersionOnStartup)

        // The flag doesn't count.
        bool operator==(const State& other) const {
            return currentVersion == other.currentVersion && latestVersion == other.latestVersion &&
                   minimalVersion == other.minimalVersion;
        }
    };

    AppVersionManager(framework::IFullDataStorage* dataStorage, IAppReleaseService& service)
        : m_DataStorage(dataStorage), m_Service(service) {}
    ~AppVersionManager() override { End(); }

    const engine::Watched<Version>& CurrentVersion() const { return m_Current; }
    const engine::Watched<Version>& LatestVersion() const { return m_Latest; }
    const engine::Watched<Version>& MinimalVersion() const { return m_Minimal; }
    bool AvailableUpdate() const { return m_Current.Get() < m_Latest.Get(); }
    bool IsOutdated() const { return m_Current.Get() < m_Minimal.Get(); }
    State GetState() const;

    void Initialize() override;
    void Load();
    void Save();
    void Refresh() { RefreshAsync(); }
    engine::Task<> RefreshAsync();
    // Asks once for each installed version, and again when a refresh has seen the answer change or the version is
    // outdated.
    engine::Task<> RefreshMinimalVersionAsync();
    void Dispose() override;

    engine::Event<Version> onNewRelease;
    // This is the first start of a higher version.
    bool NewVersionStartup = false;

private:
    engine::Task<std::optional<Version>> VersionOf(engine::Task<AppReleaseInfo> release);

    framework::IFullDataStorage* m_DataStorage;
    IAppReleaseService& m_Service;
    engine::Watched<Version> m_Current;
    engine::Watched<Version> m_Latest;
    engine::Watched<Version> m_Minimal;
    bool m_ShouldSynchronizeMinimalVersion = true;
    bool m_IsLoaded = false;
};

}  // namespace backend
