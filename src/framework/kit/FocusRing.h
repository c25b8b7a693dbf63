#pragma once

#include "engine/canvas/Control.h"
#include "engine/canvas/Node.h"
#include "engine/input/InputEvent.h"

namespace framework::kit {

// Marks the control on which the keys begin.
class FirstFocus : public engine::Component {};

// Works the canvases by keys: Tab and the arrows move a ring from control to control, Return and Space press.
// It stays away until such a key is used, goes at a touch, and never leaves a dialog; afterwards it is back where it
// was. A field shows its focus itself. Give each scene one; of several only the oldest acts.
class FocusRing : public engine::Picture {
public:
    static engine::ui::Node Layer();

    engine::Control* Target() const { return m_Target.Get(); }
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

    engine::Ref<engine::Control> m_Target;
    // Where it was when each dialog opened.
    std::vector<engine::Ref<engine::Control>> m_Earlier;
    // Also while its target is gone: it then looks for another.
    bool m_IsInUse = false;
};

}  // namespace framework::kit
