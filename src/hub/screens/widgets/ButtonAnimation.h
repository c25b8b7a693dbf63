#pragma once

#include "hub/screens/widgets/RectTransformExtensions.h"

namespace hub {

// Lets the face of a button sink by 3 units while it is pressed, for a button that has its edge as a picture behind the
// face. It does nothing by itself: whoever builds the button calls it. For products with such buttons; no screen of
// ours has one.
class ButtonAnimation : public engine::Component {
public:
    void SetPressed(bool pressed) {
        SetTop(pressed ? 3 : 0);
        SetBottom(pressed ? 1 : 4);
    }
    void SetTop(float top) { RectTransformExtensions::SetTop(*surface, top); }
    void SetBottom(float bottom) { RectTransformExtensions::SetBottom(*surface, bottom); }

    engine::Ref<engine::CanvasRect> surface;
};

}  // namespace hub
