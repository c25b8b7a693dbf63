/*
 * Fits an object into its parent by one uniform scale.
 */
#include "hub/screens/widgets/ParentRectTransformFitter.h"

#include <algorithm>

namespace hub {

using namespace engine;

void ParentRectTransformFitter::Update() {
    if (!needResize) return;
    const Vector2 room = CanvasRect::Of(Object()).Parent()->Size();
    if (room.x == 0 || room.y == 0) return;
    // The tighter side decides: a parent of 800 x 600 for an ideal 1000 x 1000 gives 0.6.
    const float scale = std::min(room.x / idealParentSize.x, room.y / idealParentSize.y);
    Object().m_LocalScale = {scale, scale, 1};
    needResize = false;
}

}  // namespace hub
