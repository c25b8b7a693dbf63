#include "gui/support/KitServices.h"

#include "engine/files/Folders.h"
#include "framework/persistence/DataStorageManagerInstaller.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"
#include "framework/scenes/SceneContext.h"
#include "gui/screen/ScreenManager.h"
#include "gui/text/TextManager.h"

namespace test {

using namespace engine;
using namespace framework;

Container& StartKitServices(std::shared_ptr<FakeHost> host) {
    static const JsonUtilitySerializor serializer;
    return SceneContext::CreateRoot([&](Container& root) {
        const auto file = Folders::PersistentData() / "app.json";
        root.BindInstance(std::make_shared<FileBaseStorageWithId>(serializer, file, "app")).As<IFullDataStorage>();
        DataStorageManagerInstaller({}).InstallBindings(root);
        root.BindInstance(host).As<gui::IAppContextServiceLayer>();
        root.Bind<gui::AppStatusManager>();
        root.Bind<gui::TextManager>().Eager();
        root.Bind<gui::ScreenManager>();
    });
}

}  // namespace test
