#pragma once

#include "engine/canvas/CanvasRect.h"

namespace hub {

// Scales its object once, whenever it is switched on, so that what was drawn for a parent of the ideal size fits into
// the real one. It waits for a parent that has no size yet. For products with such drawings; ours has none.
class ParentRectTransformFitter : public engine::Component {
public:
    engine::Vector2 idealParentSize;

private:
    void OnEnable() override { needResize = true; }
    void Update() override;

    bool needResize = false;
};

}  // namespace hub
