#pragma once

#include "actions/ActionBase.h"
#include "engine/core/Geometry.h"

namespace board {

// Pulses a padlock between nothing and the size of a rectangle in device pixels. Step it once a frame.
class ActionPadlockPulse : public actions::EndsOneStepLater<> {
public:
    ActionPadlockPulse(const engine::Rect& padlock, float seconds) : m_RLock(padlock), m_Duration(seconds) {}

    void StartAction() override;
    bool OnGUI() override;

    engine::Rect m_RLock;

private:
    bool Step() override;

    float m_Duration;
    float m_Elapsed = 0;
};

// On the level map: the level wants more stars.
class ActionShowLevelLock : public ActionPadlockPulse {
public:
    explicit ActionShowLevelLock(const engine::Rect& padlock) : ActionPadlockPulse(padlock, 5) {}
};

// On the level map: the level opens when the pulse ends.
class ActionUnlockLvl : public ActionPadlockPulse {
public:
    explicit ActionUnlockLvl(const engine::Rect& padlock) : ActionPadlockPulse(padlock, 2.5f) {}
};

}  // namespace board
