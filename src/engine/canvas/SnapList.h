#pragma once

#include <vector>

#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/ScrollView.h"

namespace engine {

// A row of items that scrolls sideways and always comes to rest with one of them in the middle, at first the first.
// ui::Carousel builds one.
class SnapList : public ScrollView {
public:
    SnapList() : ScrollView(Axis::Horizontal) {}

    // None while it is empty.
    CanvasRect* NearestItem() const { return NearestTo(Content().Offset().x); }

    // At the end. The item becomes a child of the content, and keeps its size.
    CanvasRect& AddItem(CanvasRect& item, float startMargin = 0, float endMargin = 0);
    // It glides there.
    void SnapTo(CanvasRect& item) { m_Target = item; }
    // It jumps to the item that holds this.
    void ScrollIntoView(CanvasRect& inside) override;

    void OnLaidOut() override;
    void OnDragEnd(const PointerData& pointer) override;
    // A tap on an item that is on its way to the middle is meant.
    bool IsGliding() const override { return false; }
    bool OnWheel(float notches) override;

protected:
    Rect Limits() const override;
    void Glide(float seconds) override;

private:
    struct Item {
        Ref<CanvasRect> rect;
        float startMargin;
        float endMargin;
    };

    std::vector<CanvasRect*> Items() const;
    CanvasRect* NearestTo(float offset) const;
    // The content's offset at which the item is in the middle.
    float RestOf(CanvasRect& item) const;

    std::vector<Item> m_Items;
    Ref<CanvasRect> m_Target;
    float m_Notches = 0;
};

}  // namespace engine
