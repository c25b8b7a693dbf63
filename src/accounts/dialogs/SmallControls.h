#pragma once

#include <vector>

#include "engine/canvas/Button.h"
#include "engine/canvas/Picture.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"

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

// Fills the screen with the game, and makes it a window again. On a desktop every window has a way of its own for that,
// so there the toggle hides itself.
class FullScreenToggle final : public engine::Component {
public:
    static bool IsSupported() { return false; }

    // What its button does. The corners follow once the window has its new size.
    engine::Task<> Toggle();

    engine::Ref<engine::Button> button;
    // Of its picture: they point outwards in a window, and inwards on the full screen.
    std::vector<engine::Ref<engine::SceneObject>> corners;

private:
    void Start() override;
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
