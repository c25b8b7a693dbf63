#pragma once

#include "engine/canvas/Widget.h"

namespace hub {

// Keeps the children of its object in the middle when that grows beyond a largest size. Where the object stands outside
// its parent's arrangement, it takes that size itself. Left alone it knows no limit. For products with such a list; no
// screen of ours has one.
class UIMaxSize : public engine::Widget {
public:
    bool useMaxWidth = false;
    float maxWidth = 100;
    bool useMaxHeight = false;
    float maxHeight = 100;

private:
    void OnLaidOut() override;
    void Limit(engine::Axis axis, float most) const;
};

}  // namespace hub
