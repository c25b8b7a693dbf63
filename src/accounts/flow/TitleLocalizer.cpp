#include "accounts/flow/TitleLocalizer.h"

#include <algorithm>
#include <utility>

#include "engine/container/Container.h"
#include "engine/graphics/Screen.h"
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

std::function<void(SceneObject&)> UITextCoordinatedScaler::For(std::vector<std::string> labels) {
    return [labels = std::move(labels)](SceneObject& object) {
        auto& scaler = object.AddComponent<UITextCoordinatedScaler>();
        for (const std::string& label : labels) {
            scaler.textsToCoordinate.emplace_back(ui::Node::Get<Label>(object, label));
        }
    };
}

void UITextCoordinatedScaler::LateUpdate() {
    std::vector<std::string> texts;
    for (const Ref<Label>& text : textsToCoordinate) texts.push_back(text->Text());
    const bool isSameText = std::exchange(m_Texts, texts) == texts;
    const bool isSameScreen = std::exchange(m_ScreenSize, Screen::Size()) == Screen::Size();
    if (!isSameText || !isSameScreen) Coordinate();
}

void UITextCoordinatedScaler::Coordinate() const {
    float common = kInfinity;
    for (const Ref<Label>& text : textsToCoordinate) text->ResetBestFit();
    for (const Ref<Label>& text : textsToCoordinate) common = std::min(common, text->UsedSize());
    for (const Ref<Label>& text : textsToCoordinate) text->SetBestFit(std::min(text->MinSize(), common), common);
}

}  // namespace accounts
