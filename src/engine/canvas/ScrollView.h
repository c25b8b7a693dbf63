#pragma once

#include "engine/canvas/Control.h"
#include "engine/core/Event.h"

namespace engine {

// What happens at the ends of the content.
enum class ScrollEdges {
    Elastic,  // It can be pulled a little beyond, and springs back.
    Firm,
    Endless,
};

// Moves the one child of its "Viewport" by finger and wheel, and lets it glide on. ui::Scroll builds the three.
// The content's offset is all its state, so others may move the content too. Canvas units, y up.
class ScrollView : public Control {
public:
    explicit ScrollView(Axis axis = Axis::Vertical);

    // Has every view round it that the player could scroll bring it into sight.
    static void Reveal(CanvasRect& target);

    CanvasRect& Viewport() const;
    CanvasRect& Content() const;
    // How far the content can move in each direction; 0 where it fits.
    Vector2 Range() const { return Limits().Size(); }
    // From 0 to 1: x from the left, y from the bottom, so 1 is the top.
    Vector2 NormalizedPosition() const;
    // Of the content, a second.
    Vector2 Velocity() const { return m_Velocity; }

    // These two also stop it.
    void SetNormalizedPosition(Vector2 position);
    // At once, and no further than needed.
    virtual void ScrollIntoView(CanvasRect& inside);
    void SetVelocity(Vector2 velocity) { m_Velocity = velocity; }

    void OnLaidOut() override;
    void OnPointerDown(const PointerData&) override { m_Velocity = {}; }
    bool TakesDrag(Axis axis) const override;
    void OnDragBegin(const PointerData& pointer) override;
    void OnDragMove(const PointerData& pointer) override;
    void OnDragEnd(const PointerData& pointer) override;
    bool IsGliding() const override;
    bool OnWheel(float notches) override;

    // Whether the player may move it that way.
    bool horizontal;
    bool vertical;
    ScrollEdges edges = ScrollEdges::Elastic;
    // With the normalised position, once in each frame in which the content has moved.
    Event<Vector2> onValueChanged;

protected:
    void Update() override;
    void OnDisable() override { m_Velocity = {}; }

    // The offsets that the content may rest at.
    virtual Rect Limits() const;
    // One frame without a finger.
    virtual void Glide(float seconds);
    Vector2 Limited(Vector2 offset) const;
    void StopAt(Vector2 offset);

private:
    bool Allows(Axis axis) const { return axis == Axis::Horizontal ? horizontal : vertical; }

    // Where the finger was last, and where the content would be if it had no ends.
    struct Grip {
        Vector2 finger;
        Vector2 pulledTo;
        Vector2 shownAt;
        float restingSeconds = 0;
    };

    std::optional<Grip> m_Grip;
    Vector2 m_Velocity;
    Vector2 m_ToldOffset;
    Rect m_LaidOutLimits;
};

// Shows where the nearest ScrollView above it stands, by its first child, the thumb, and moves it when dragged.
// It is unseen while all the content fits.
class Scrollbar : public Control {
public:
    explicit Scrollbar(Axis axis = Axis::Vertical) : m_Axis(axis) { MarkAsSurface(); }

    void OnLaidOut() override { PlaceThumb(); }
    void AdjustPen(CanvasPen& pen) const override;
    void OnPointerDown(const PointerData& pointer) override;
    void OnPointerHeld(const PointerData& pointer) override;
    bool TakesDrag(Axis) const override { return true; }

    // From 2 on, the thumb can be dragged only to that many places.
    int numberOfSteps = 0;

protected:
    void LateUpdate() override { PlaceThumb(); }

private:
    CanvasRect* Thumb() const;
    void PlaceThumb();

    Axis m_Axis;
    bool m_IsNeeded = false;
    // How far from the thumb's middle the finger holds it.
    float m_Grip = 0;
};

}  // namespace engine
