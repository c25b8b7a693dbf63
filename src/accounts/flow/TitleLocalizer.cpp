#include "accounts/flow/TitleLocalizer.h"

#include <algorithm>

#include "engine/container/Container.h"
#include "engine/scene/ObjectTemplate.h"
#include "framework/kit/Kit.h"

namespace accounts {

using namespace engine;

namespace {

const ObjectTemplate title{"Navigation/Title_UI", [](SceneObject& object) {
                               ui::MountOn(framework::kit::Icon("Title", "School/Title"), object);
                           }};

}  // namespace

void TitleLocalizer::Inject(Container& container) {
    m_Settings = &container.Resolve<MainMenuController::Settings>();
}

void TitleLocalizer::Start() {
    for (SceneObject* child : Object().Children()) child->Destroy();
    ObjectTemplate::Instantiate(m_Settings->titleResourcePath, &Object());
}

void UITextCoordinatedScaler::Start() {
    constexpr float kNoLimit = 1000;
    float common = kNoLimit;
    for (const Ref<Label>& text : textsToCoordinate) text->SetBestFit(text->MinSize(), kNoLimit);
    for (const Ref<Label>& text : textsToCoordinate) common = std::min(common, text->UsedSize());
    for (const Ref<Label>& text : textsToCoordinate) text->SetBestFit(std::min(text->MinSize(), common), common);
}

}  // namespace accounts
