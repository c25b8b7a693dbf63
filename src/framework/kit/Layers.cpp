#include "framework/kit/Kit.h"
#include "framework/views/CanvasGroupViewAnimator.h"

namespace framework::kit {

using namespace engine;

namespace {

constexpr float kFadeSeconds = 0.2f;
constexpr float kCloseSeconds = 0.15f;

// What stands on a dialog's backdrop grows as the dialog opens.
class SheetGrower final : public ViewHandler {
public:
    Routine SetVisibleAnimation(bool visible) override {
        for (SceneObject* child : Object().Children()) {
            const Control* const control = child->GetComponent<Control>();
            if (visible && !(control && control->IsSurface())) GrowOpen(*child);
        }
        co_return;
    }
};

}  // namespace

Node ScreenLayer(std::string name, Nodes children) {
    return Layer(std::move(name), depth::kHostScreen, std::move(children))
        .Fill()
        .With<CanvasGroupViewAnimator>(kFadeSeconds, Easing::QuadEaseOut);
}

Node DialogLayer(std::string name, Nodes children) {
    return Layer(std::move(name), depth::kDialog, std::move(children))
        .Fill()
        .With<CanvasGroupViewAnimator>(kFadeSeconds, Easing::QuadEaseOut)
        .Set<CanvasGroupViewAnimator>([](auto& fade) { fade.SetFadeOut(kCloseSeconds, Easing::QuadEaseIn); })
        .With<SheetGrower>();
}

Node Safe(Nodes children) {
    return Stack("Safe", std::move(children)).With<SafeArea>();
}

}  // namespace framework::kit
