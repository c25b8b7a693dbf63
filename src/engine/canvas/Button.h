#pragma once

#include <optional>

#include "engine/canvas/Control.h"
#include "engine/core/Event.h"

namespace engine {

// What a button or a toggle shows of itself.
struct ControlState {
    bool pressed = false;
    bool interactable = true;
    bool on = false;

    bool operator==(const ControlState&) const = default;
};

// What buttons and toggles share: being pressed while the finger is on them, and telling their look about it.
// Left alone they look the same in every state.
class Pressable : public Control {
public:
    virtual ControlState State() const { return {.pressed = m_IsPressed, .interactable = IsInteractable()}; }
    // Does what a tap does, unless it is hidden or not interactable: for keys and the screen reader.
    void Activate();

    void OnPointerDown(const PointerData&) override { m_IsPressed = true; }
    void OnPointerHeld(const PointerData& pointer) override { m_IsPressed = IsUnder(pointer); }
    void OnPointerUp(const PointerData&) override { m_IsPressed = false; }
    void OnPointerClick(const PointerData&) override { Activate(); }

    // For the look: raised before it is first drawn, and before the next picture whenever the state has changed.
    Event<ControlState> onStateShown;

protected:
    virtual void OnActivated() = 0;
    void Start() override { ShowState(); }
    void LateUpdate() override { ShowState(); }

private:
    void ShowState();

    bool m_IsPressed = false;
    std::optional<ControlState> m_Shown;
};

class Button : public Pressable {
public:
    Event<> onClick;

protected:
    void OnActivated() override { onClick(); }
};

}  // namespace engine
