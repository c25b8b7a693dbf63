#pragma once

#include "engine/graphics/Screen.h"
#include "framework/views/View.h"

namespace hub {

// A view that can lay itself out anew when the screen is turned. It hears of that whenever it is shown, and whenever
// its own size has changed with the screen's shape. For phones; our product is on none.
class ViewSupportingOrientationChange : public framework::View {
public:
    using framework::View::View;

    engine::Routine SetVisibleAnimation(bool visible) override;

protected:
    virtual void ChangeOrientation() {}
    // An override calls this first.
    void LateUpdate() override;

private:
    void OnRectTransformDimensionsChange();

    engine::ScreenOrientation orientation = engine::ScreenOrientation::LandscapeLeft;
    engine::Vector2 m_Size;
};

}  // namespace hub
