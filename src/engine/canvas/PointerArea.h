#pragma once

#include "engine/canvas/Control.h"
#include "engine/core/Event.h"

namespace engine {

// Hands on what a finger does on its rectangle, for gestures that no other control knows. It draws nothing.
// It takes a drag, from the buttons in it too, only while somebody listens to one of the three drag events.
class PointerArea : public Control {
public:
    using Signal = Event<const PointerData&>;

    void OnPointerDown(const PointerData& pointer) override { onPointerDown(pointer); }
    void OnPointerUp(const PointerData& pointer) override { onPointerUp(pointer); }
    void OnPointerClick(const PointerData& pointer) override { onClick(pointer); }
    bool TakesDrag(Axis axis) const override {
        return dragAxis.value_or(axis) == axis &&
               (onDragBegin.HasHandlers() || onDrag.HasHandlers() || onDragEnd.HasHandlers());
    }
    void OnDragBegin(const PointerData& pointer) override { onDragBegin(pointer); }
    void OnDragMove(const PointerData& pointer) override {
        if (pointer.delta != Vector2{}) onDrag(pointer);
    }
    void OnDragEnd(const PointerData& pointer) override { onDragEnd(pointer); }

    // Leaves drags in the other direction to what lies round it.
    std::optional<Axis> dragAxis;
    Signal onPointerDown, onPointerUp, onClick;
    Signal onDragBegin, onDrag, onDragEnd;
};

}  // namespace engine
