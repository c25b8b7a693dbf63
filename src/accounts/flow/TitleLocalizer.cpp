#include "accounts/flow/TitleLocalizer.h"

#include <algorithm>

#include "engine/container/Container.h"
#include "engine/scene/ObjectTemplate.h"

namespace accounts {

using namespace engine;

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
