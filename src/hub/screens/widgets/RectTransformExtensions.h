#pragma once

#include "engine/canvas/CanvasRect.h"

// How far the edges of a rectangle lie inside its anchors, each by itself. For products that move edges by code; ours
// doesn't.
namespace hub::RectTransformExtensions {

inline float GetLeft(const engine::CanvasRect& rect) {
    return rect.OffsetMin().x;
}
inline float GetRight(const engine::CanvasRect& rect) {
    return -rect.OffsetMax().x;
}
inline float GetTop(const engine::CanvasRect& rect) {
    return -rect.OffsetMax().y;
}
inline float GetBottom(const engine::CanvasRect& rect) {
    return rect.OffsetMin().y;
}

inline void SetLeft(engine::CanvasRect& rect, float left) {
    rect.SetOffsets({left, rect.OffsetMin().y}, rect.OffsetMax());
}
inline void SetRight(engine::CanvasRect& rect, float right) {
    rect.SetOffsets(rect.OffsetMin(), {-right, rect.OffsetMax().y});
}
inline void SetTop(engine::CanvasRect& rect, float top) {
    rect.SetOffsets(rect.OffsetMin(), {rect.OffsetMax().x, -top});
}
inline void SetBottom(engine::CanvasRect& rect, float bottom) {
    rect.SetOffsets({rect.OffsetMin().x, bottom}, rect.OffsetMax());
}

}  // namespace hub::RectTransformExtensions
