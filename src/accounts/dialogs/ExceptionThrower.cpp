/*
 * Counts quick taps on an object and, once there are enough, logs one error straight from the call
 * and another from inside a routine.
 */
#include "accounts/dialogs/ExceptionThrower.h"

#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace accounts {

using namespace engine;

void ExceptionThrower::ThrowExceptions() {
    Log::Exception(Error("Test throw Exception"));
    StartRoutine(ThrowLater());
}

Routine ExceptionThrower::ThrowLater() {
    co_yield NextStep{};
    Log::Exception(Error("Test throw Coroutine Exception"));
    co_yield NextStep{};
}

void ExceptionThrowerController::Start() {
    onPointerDown.Add(*this, [this](const PointerData&) { OnTap(); });
}

void ExceptionThrowerController::OnTap() {
    const float pause = Time::Now() - std::exchange(m_TimeStamp, Time::Now());
    // A slow tap starts a new run at 1. With the defaults, ten taps with nine pauses below 0.2
    // seconds fire.
    m_SuccessiveTap = pause < tapTimeThreshold ? m_SuccessiveTap + 1 : 1;
    if (m_SuccessiveTap < tapCountThreshold) return;
    m_SuccessiveTap = 0;
    if (exceptionThrower) exceptionThrower->ThrowExceptions();
}

}  // namespace accounts
