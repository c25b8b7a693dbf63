#include "engine/canvas/Widget.h"

#include "engine/canvas/CanvasRect.h"

namespace engine {

CanvasRect& Widget::GetRect() const {
    // While the object is being destroyed the reference reads as none, and the new one goes with it.
    if (CanvasRect* known = m_Rect.Get()) return *known;
    CanvasRect& rect = CanvasRect::Of(Object());
    m_Rect = rect;
    return rect;
}

void Widget::InvalidateLayout() const {
    if (m_Rect) m_Rect->InvalidateLayout();
}

}  // namespace engine
