#pragma once

#include <functional>
#include <optional>

#include "engine/canvas/Control.h"

namespace engine {
class Scene;
}

namespace shell {

// Stands before a path that is meant for adults: the action runs only after one press has stayed on the sheet for more
// than three seconds. Letting go, sliding off or pressing beside it closes the gate, and drops the action.
// It starts closed. While it is open its menu leaves the buttons alone, and answers Escape with `Reset`.
class AgeGatePopUp final : public engine::Control {
public:
    using PassThroughAction = std::function<void()>;

    // Add it last: it then lies over the scene's other canvases.
    static AgeGatePopUp& AddTo(engine::Scene& scene);

    bool IsOpened() const;

    void Open(PassThroughAction action);
    void Reset();

    void OnPointerDown(const engine::PointerData&) override;
    void OnPointerHeld(const engine::PointerData& pointer) override;
    void OnPointerUp(const engine::PointerData&) override { Reset(); }

private:
    void Update() override;

    std::optional<float> m_StartInputTime;
    PassThroughAction m_Action;
};

}  // namespace shell
