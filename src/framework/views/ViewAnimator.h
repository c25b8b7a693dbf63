#pragma once

#include "engine/canvas/Animator.h"
#include "engine/scene/SceneObject.h"
#include "framework/views/IView.h"

namespace framework {

// Shows and hides its view with the clip "visible" of an animator. For products with animated views; no view of ours
// has one.
class ViewAnimator final : public ViewHandler, public IViewInitializer {
public:
    void Initialize(bool visible) override {
        if (!animator) animator = Object().GetComponent<engine::Animator>();
        if (animator) animator->JumpToBool(kClip, visible);
    }

    engine::Routine SetVisibleAnimation(bool visible) override {
        if (animator) animator->SetBool(kClip, visible);
        co_yield engine::NextStep{};
        if (animator) co_yield engine::WaitForSeconds{animator->LengthOf(kClip)};
    }

    // Left alone, that of its object.
    engine::Ref<engine::Animator> animator;

private:
    static constexpr const char* kClip = "visible";
};

}  // namespace framework
