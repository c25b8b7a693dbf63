/*
 * Binds the release service and the version manager. The settings are settled first, as they
 * decide between the server and the stub.
 */
#include "backend/releases/AppVersionInstallers.h"

#include "backend/releases/AppVersionManager.h"
#include "engine/container/Container.h"

namespace backend {

void AppReleaseServiceInstaller::InstallBindings(engine::Container& container) const {
    // After this step the container has settings either way, which the Resolve below needs.
    if (!container.Has<AppReleaseServiceSettings>()) {
        container.BindInstance(std::make_shared<AppReleaseServiceSettings>(settings));
    }
    if (const auto& chosen = container.Resolve<AppReleaseServiceSettings>(); chosen.stub) {
        container.Bind<AppReleaseServiceStub>(chosen).As<IAppReleaseService>();
    } else {
        container.Bind<AppReleaseService>().As<IAppReleaseService>();
    }
}

void AppVersionInstaller::InstallBindings(engine::Container& container) const {
    container.Bind<AppVersionManager>();
    container.BindInstance(std::make_shared<Version>(Version::Running()));
}

}  // namespace backend
