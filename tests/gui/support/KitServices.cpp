#include "gui/support/KitServices.h"

#include "engine/files/Folders.h"
#include "engine/scene/Scenes.h"
#include "framework/persistence/DataStorageManager.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"
#include "gui/screen/ScreenManager.h"
#include "gui/text/TextManager.h"

namespace test {

using namespace engine;
using namespace framework;

Container& StartKitServices(std::shared_ptr<FakeHost> host) {
    static const JsonUtilitySerializor serializer;
    const auto root = std::make_shared<Container>();
    root->BindInstance(
            std::make_shared<FileBaseStorageWithId>(serializer, Folders::PersistentData() / "app.json", "app"))
        .As<IFullDataStorage>();
    root->Bind<DataStorageManager>(DataStorageManager::Settings{});
    root->BindInstance(std::move(host)).As<gui::IAppContextServiceLayer>();
    root->Bind<gui::AppStatusManager>();
    root->Bind<gui::TextManager>().Eager();
    root->Bind<gui::ScreenManager>();
    Scenes::Kept().SetContainer(root);
    root->Initialize();
    return *root;
}

}  // namespace test
