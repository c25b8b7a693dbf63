/*
 * Feeds eased shares to a step function from a coroutine, which shares one flag with the Tween
 * that started it. Stop only clears the flag, and the coroutine sees that after its next wait.
 */
#include "engine/canvas/Tween.h"

#include "engine/core/ScopeExit.h"
#include "engine/core/Time.h"
#include "engine/tasks/Waits.h"

namespace engine {
namespace {

Task<> Run(const Owner&, std::shared_ptr<bool> isRunning, float seconds, Easing easing,
           std::function<void(float)> step) {
    const ScopeExit over([&isRunning] { *isRunning = false; });
    // With 0.25 seconds and frames of 0.1, the steps come at 0, 0.1 and 0.2, and then the final 1.
    for (float elapsed = 0; elapsed < seconds; elapsed += Time::DeltaTime()) {
        step(Interpolation::Interpol(easing, elapsed, 0, 1, seconds));
        co_await NextFrame();
        if (!*isRunning) co_return;
    }
    step(1);
}

}  // namespace

Tween::Tween(const Owner& owner, float seconds, Easing easing, std::function<void(float)> step)
    : m_IsRunning(std::make_shared<bool>(true)) {
    Run(owner, m_IsRunning, seconds, easing, std::move(step));
}

Tween& Tween::operator=(Tween&& other) noexcept {
    if (m_IsRunning != other.m_IsRunning) Stop();
    m_IsRunning = std::exchange(other.m_IsRunning, {});
    return *this;
}

Task<> Tween::Done() const {
    // The flag is copied, so the wait follows this run even if the Tween is assigned another.
    return WaitUntil([isRunning = m_IsRunning] { return !isRunning || !*isRunning; });
}

void Tween::Stop() {
    if (m_IsRunning) *m_IsRunning = false;
}

}  // namespace engine
