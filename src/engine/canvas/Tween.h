#pragma once

#include <functional>
#include <memory>

#include "engine/core/Interpolation.h"
#include "engine/tasks/Owner.h"
#include "engine/tasks/Task.h"

namespace engine {

// A change over time: calls `step` at once and then once a frame with an eased share of the way, last with exactly 1.
// It ends with its owner, and runs on when it is dropped; assigning another stops the old one where it is.
//     m_Fade = Tween(*this, 0.2f, Easing::QuadEaseOut, [this](float t) { group->alpha = t; });
class Tween {
public:
    // One that is over.
    Tween() = default;
    // Without a length, `step` is called once, with 1.
    Tween(const Owner& owner, float seconds, Easing easing, std::function<void(float)> step);
    Tween(Tween&&) noexcept = default;
    Tween& operator=(Tween&& other) noexcept;

    bool IsRunning() const { return m_IsRunning && *m_IsRunning; }
    // Goes on when it is over, however that came.
    [[nodiscard]] Task<> Done() const;

    void Stop();

private:
    std::shared_ptr<bool> m_IsRunning;
};

}  // namespace engine
