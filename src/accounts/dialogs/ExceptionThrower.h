#pragma once

#include "engine/canvas/PointerArea.h"

namespace accounts {

// Writes two errors to the log, to see whether such a thing is reported. Nothing is thrown.
class ExceptionThrower final : public engine::Component {
public:
    void ThrowExceptions();

private:
    engine::Routine ThrowLater();
};

// The hidden gesture for that: many quick taps on its object. Both are for a build that tries out its reporter of
// errors; no screen of ours has them.
class ExceptionThrowerController final : public engine::PointerArea {
public:
    engine::Ref<ExceptionThrower> exceptionThrower;
    // The longest pause between two taps, in seconds.
    float tapTimeThreshold = 0.2f;
    int tapCountThreshold = 10;

private:
    void Start() override;
    void OnTap();

    int m_SuccessiveTap = 0;
    float m_TimeStamp = 0;
};

}  // namespace accounts
