#include "hub/core/HubTexts.h"

#include "engine/canvas/Canvas.h"
#include "engine/container/Container.h"
#include "engine/scene/Scenes.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {
namespace {

using namespace engine;

ITextSource* Texts() {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    return manager ? manager->LocalizationProvider.get() : nullptr;
}

}  // namespace

void UseHubTexts(Scene& scene) {
    ITextSource* const texts = Texts();
    if (!texts) return;
    Container::Parents parents;
    if (const auto& root = Scenes::Kept().GetContainer()) parents.push_back(root);
    const auto container = std::make_shared<Container>(parents);
    container->BindBorrowed<ITextSource>(*texts);
    scene.SetContainer(container);
}

void UseHubTexts(SceneObject& object) {
    for (Canvas* canvas : object.GetComponentsInChildren<Canvas>()) canvas->SetTextSource(Texts());
}

}  // namespace hub
