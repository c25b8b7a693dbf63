#pragma once

#include "engine/canvas/Widget.h"

namespace engine {

class CanvasGroup;

// One finger, or the mouse, on a canvas. Device pixels with y up, as Input has them; see CanvasRect::ToLocal.
struct PointerData {
    Vector2 position{};
    Vector2 pressPosition{};
    // Since the last frame.
    Vector2 delta{};
    int tapCount = 1;
};

// A widget that answers the pointer. A press goes to the controls of the nearest object that has any, from the one
// that was hit upwards. One that is not interactable hears nothing, but still keeps the press from those above it.
class Control : public Widget {
public:
    // Its own switch, and that of every group above it.
    bool IsInteractable() const;
    void SetInteractable(bool interactable) { m_Interactable = interactable; }
    // Says that it is not a thing to aim at, such as a backdrop: it may be of any size and lie under other controls.
    void MarkAsSurface() { m_IsSurface = true; }
    bool IsSurface() const { return m_IsSurface; }
    // Whether the finger is on it or on one of its children, or has hardly moved since it pressed there.
    bool IsUnder(const PointerData& pointer) const;

    bool StopsPointer() const override { return true; }
    // Whether it also keeps the keys from what it covers, as the backdrop of a dialog does.
    virtual bool StopsKeys() const { return true; }

    // Every press is followed by one release, however it ends; a click comes after it if the finger lifted inside.
    virtual void OnPointerDown(const PointerData&) {}
    virtual void OnPointerHeld(const PointerData&) {}
    virtual void OnPointerUp(const PointerData&) {}
    virtual void OnPointerClick(const PointerData&) {}

    // Once a finger has travelled, the nearest control that takes its direction gets the drag, and there is no click.
    virtual bool TakesDrag(Axis) const { return false; }
    virtual void OnDragBegin(const PointerData&) {}
    // In every frame of the drag, also while the finger rests.
    virtual void OnDragMove(const PointerData&) {}
    virtual void OnDragEnd(const PointerData&) {}
    // While it is, a press anywhere inside comes to it instead.
    virtual bool IsGliding() const { return false; }

    // False passes it on upwards.
    virtual bool OnWheel(float /*notches*/) { return false; }

private:
    bool m_Interactable = true;
    bool m_IsSurface = false;
    // Every button asks in every frame, so the groups above are looked for only when the tree has changed.
    mutable std::vector<const CanvasGroup*> m_Groups;
    mutable Ref<const SceneObject> m_GroupsTop;
    mutable unsigned m_GroupsRevision = 0;
};

}  // namespace engine
