#pragma once

#include <vector>

#include "engine/canvas/Control.h"
#include "engine/canvas/Node.h"
#include "engine/input/InputEvent.h"

namespace framework::kit {

// Marks the control on which the keys begin.
class FirstFocus : public engine::Component {};

// Marks a control that moves with the left and right arrows itself, wherever the ring is. The ring then keeps to the
// others.
class HasSideArrows : public engine::Component {};

// Lets the keys into its object and all below it, or not.
class FocusGroup : public engine::Component {
public:
    bool IsOpen() const { return m_IsOpen; }
    void SetOpen(bool open) { m_IsOpen = open; }

private:
    bool m_IsOpen = true;
};

// Works the canvases by keys: Tab and the arrows move a ring from control to control, Return and Space press.
// It stays away until such a key is used, goes at a touch, and never leaves a dialog; afterwards it is back where it
// was. A field shows its focus itself. Give each scene one; of several only the oldest acts.
class FocusRing : public engine::Picture {
public:
    static engine::ui::Node Layer();

    // Where it can go, in its order.
    static std::vector<engine::Control*> Stops();
    engine::Control* Target() const { return m_Target.Get(); }

    // To where the keys begin, if anywhere.
    void Begin();
    // None hides it.
    void MoveTo(engine::Control* target);

    void Draw(const engine::CanvasPen& pen) override;
    bool StopsPointer() const override { return false; }

protected:
    void LateUpdate() override;

private:
    void Take(const engine::KeyStroke& stroke);
    void Step(int direction);
    void KeepInReach();
    void NoteTarget();

    engine::Ref<engine::Control> m_Target;
    // Where it was when each dialog opened.
    std::vector<engine::Ref<engine::Control>> m_Earlier;
    // Also while its target is gone: it then looks for another.
    bool m_IsInUse = false;
    // It found no control to begin with, and nobody has moved it since: the next screen may be on its way.
    bool m_WaitsForFirst = false;
    // Whether a field had the focus in the last frame.
    bool m_IsEditing = false;
};

}  // namespace framework::kit
