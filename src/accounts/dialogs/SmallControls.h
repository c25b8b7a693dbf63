#pragma once

#include "engine/canvas/Button.h"
#include "engine/canvas/Picture.h"

namespace accounts {

// Knocks its object at each click of its button: the one that is set, or else the one beside it.
class ButtonPunchScale final : public engine::Component {
public:
    engine::Ref<engine::Button> button;
    float scaleBump = 0.3f;
    // In seconds.
    float duration = 0.4f;
    int vibrato = 2;
    float elasticity = 1;

private:
    void Start() override;
};

// Has to be held down for a while, so that nobody fires it by mistake. Let go too early, it drains as it has filled.
// It fires once, and then stays full; with `resetOnEnd` it starts afresh.
class TimedButton final : public engine::Control {
public:
    using TimedButtonEvent = engine::Event<TimedButton&>;

    // More than 0 seconds.
    explicit TimedButton(float seconds) : duration(seconds) {}

    void OnPointerDown(const engine::PointerData&) override;
    void OnPointerUp(const engine::PointerData&) override;

    TimedButtonEvent TimerStart;
    TimedButtonEvent TimerEnd;
    // Let go too early.
    TimedButtonEvent TimerReset;
    // Shows how far it is.
    engine::Ref<engine::Picture> background;
    bool resetOnEnd = false;
    float duration;

private:
    void Update() override;

    float m_Elapsed = 0;
    bool m_PointerDown = false;
    bool m_Fired = false;
};

namespace AppQuitUtility {

// The program ends after this frame.
void Quit();

}  // namespace AppQuitUtility

class AppQuitButtonController final : public engine::Component {
public:
    engine::Ref<engine::Button> button;

private:
    void Start() override;
};

}  // namespace accounts
