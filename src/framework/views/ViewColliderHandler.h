#pragma once

#include "engine/canvas/Widget.h"
#include "engine/scene/SceneObject.h"
#include "framework/views/IView.h"

namespace framework {

// Stops the pointer on its object's rectangle, and shows nothing.
class BoxCollider final : public engine::Widget {
public:
    bool StopsPointer() const override { return true; }
};

// Lets the BoxCollider of its object stop the pointer only while the view is visible. Both are for products with such a
// view; ours has none.
class ViewColliderHandler final : public ViewHandler, public IViewInitializer {
public:
    void Initialize(bool visible) override {
        if (auto* collider = Object().GetComponent<BoxCollider>()) collider->SetEnabled(visible);
    }

    engine::Routine SetVisibleAnimation(bool visible) override {
        Initialize(visible);
        co_yield engine::NextStep{};
    }
};

}  // namespace framework
