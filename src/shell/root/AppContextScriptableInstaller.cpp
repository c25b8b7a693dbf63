/*
 * Fills the game's root container in one pass whose order matters. Old saves are migrated before
 * the store is created, storage is bound before the proxy asks for its manager, and the host's
 * layer is bound before the services that may use it. The layer follows from the first scene, then
 * from the presence of a family hub, then from the configured default. Most services are bound by
 * type, while a few objects are made or borrowed on the spot.
 */
#include "shell/root/AppContextScriptableInstaller.h"

#include <algorithm>

#include "accounts/install/BackendScriptableInstaller.h"
#include "engine/container/Container.h"
#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/core/BuildEnv.h"
#include "framework/persistence/DataStorageManagerInstaller.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/PrefMgr.h"
#include "gui/debug/DebugManager.h"
#include "gui/screen/ScreenManager.h"
#include "gui/stats/AnalyticsManager.h"
#include "gui/stats/GamingStatsManager.h"
#include "gui/stats/StatisticsServices.h"
#include "gui/text/TextManager.h"
#include "hub/core/TovariFamilyManager.h"
#include "levels/ChapterManager.h"
#include "levels/LevelBank.h"
#include "levels/LevelBundleManager2.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "shell/hosts/AppContextServiceLayerLifecycle.h"
#include "shell/hosts/CorvaneAccountServiceLayer.h"
#include "shell/hosts/DefaultServiceLayer.h"
#include "shell/hosts/TovariFamilyServiceLayer.h"
#include "shell/root/PlayerPrefToFileMigrator.h"
#include "shell/root/StorageUtility.h"

namespace shell {
namespace {

using namespace engine;
using namespace framework;
using namespace gui;
using namespace levels;

void MarkDevelopmentBuild(Container& container) {
    // An id with these three letters in a row counts, whatever their case: "Game-DEV" does. A
    // missing id does not.
    if (!Contains(ToLower(BuildEnv::GetBuildProductId().value_or("")), "dev")) return;
    using BackendBuild = accounts::BackendScriptableInstaller::Settings;
    container.BindInstance(std::make_shared<BackendBuild>(BackendBuild{.isDev = true}));
}

void BindStorage(Container& container, const DataStorageManager::Settings& settings) {
    // Has to come first: the store below resolves it at once, during installation.
    container.Bind<JsonUtilitySerializor>().As<ISerializor>();
    container
        .BindInstance(std::make_shared<FileBaseStorageWithId>(container.Resolve<ISerializor>(),
                                                              StorageUtility::GetAppSavePath(), "app"))
        .OnlyAs<IFullDataStorage, IDataStorage>();
    DataStorageManagerInstaller(settings).InstallBindings(container);
}

void ConnectProxy(Container& container, const std::shared_ptr<DataStorageManagerScriptableProxy>& proxy) {
    // Resolves the manager now, so BindStorage must have run. The proxy gets a plain address,
    // which is good for as long as the manager exists.
    proxy->SetImplementation(&container.Resolve<IDataStorageManager>());
    container.BindInstance(proxy);
}

void BindFamilyHub(Container& container) {
    hub::TovariFamilyManager* const manager = hub::TovariFamilyManager::Instance();
    // Happens when a scene selection imposes Tovari without a hub. It stops before anything of the
    // hub is bound.
    if (!manager) throw InvalidOperationError("The family hub is the host, but there is no hub manager");
    // These belong to the hub, so they must exist for as long as the container hands them out.
    container.BindBorrowed(*manager->Analytics);
    container.BindBorrowed(*manager);
    container.BindBorrowed(*manager->ProfileSessionManager);
    container.Bind<TovariFamilyServiceLayer>().OnlyAs<IAppContextServiceLayer>();
}

void BindServiceLayer(Container& container, ServiceLayer layer) {
    switch (layer) {
    case ServiceLayer::Default: container.Bind<DefaultServiceLayer>().OnlyAs<IAppContextServiceLayer>(); return;
    case ServiceLayer::Tovari: return BindFamilyHub(container);
    case ServiceLayer::Corvane: container.Bind<CorvaneAccountServiceLayer>().OnlyAs<IAppContextServiceLayer>(); return;
    }
    // The known values have returned by now, so this meets a number cast to ServiceLayer that
    // matches none of them. As there is no default case, a compiler can point out a value that is
    // added later and not handled.
    throw ArgumentError("serviceLayer");
}

// A new service that exists once for the whole game goes here. They are initialised in this order.
void BindGameServices(Container& container) {
    container.Bind<TextManager>().Eager();
    container.Bind<AppStatusManager>();
    container.Bind<LevelBank>();
    container.Bind<ChapterBank>();
    container.Bind<DebugManager>().As<IMenuOverlay>();
    container.Bind<ChapterManager>();
    container.Bind<LevelBundleManager2>().OnlyAs<ILevelBundleManager>();
    container.Bind<ScreenManager>();
}

void BindStatistics(Container& container, bool withDummy) {
    if (withDummy) {
        container.Bind<DummyStatisticsService>(Logger::Level::Error)
            .OnlyAs<IStatisticService>()
            .OnlyFor<CompositeStatisticsService>();
    }
    // Two services can share IStatisticService, and OnlyFor tells them apart: GamingStatsManager
    // gets the composite, and the composite gets the dummy if it is bound.
    container.Bind<CompositeStatisticsService>().OnlyAs<IStatisticService>().OnlyFor<GamingStatsManager>();
    container.Bind<GamingStatsManager>();
    container.Bind<AnalyticsManager>();
}

}  // namespace

bool AppContextScriptableInstaller::ServiceLayerSelection::IsSelected(std::string_view sceneName) const {
    // Names must match exactly. An empty list selects nothing.
    return std::ranges::count(scenes, sceneName, &SceneField::SceneName) > 0;
}

ServiceLayer AppContextScriptableInstaller::ChooseServiceLayer(std::string_view firstScene) const {
    for (const ServiceLayerSelection& selection : serviceLayerSelections) {
        if (selection.IsSelected(firstScene)) return selection.serviceLayer;
    }
    return hub::TovariFamilyManager::Instance() ? ServiceLayer::Tovari : serviceLayer;
}

void AppContextScriptableInstaller::InstallBindings(Container& container, std::string_view firstScene) const {
    // The migrator takes an existing app file as proof that it has run, so it goes before
    // BindStorage, which sets up the store for that same path.
    PlayerPrefToFileMigrator::TryMigrate();
    MarkDevelopmentBuild(container);
    BindStorage(container, settings);
    BindServiceLayer(container, ChooseServiceLayer(firstScene));
    // Before the game's services, which may ask for the host as they are initialised.
    container.Bind<AppContextServiceLayerLifecycle>();
    if (dataStorageManagerScriptableProxy) ConnectProxy(container, dataStorageManagerScriptableProxy);
    BindGameServices(container);
    BindStatistics(container, showDummyAnalytics);
    PrefMgr::SetGame(PrefMgr::Game::CV);
}

}  // namespace shell
