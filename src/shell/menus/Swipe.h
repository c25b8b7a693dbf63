#pragma once

#include <functional>
#include <optional>

#include "engine/canvas/Placement.h"
#include "gui/input/SliderUtility.h"

namespace shell {

// Scrolls a menu: its value, from 0 to 1, follows the finger, slides on after a flick and comes back softly from
// beyond either end. It also tells a tap from a swipe. What scrolls is the menu's business.
class Swipe {
public:
    // The scroll value after the finger has travelled so many pixels left, or down, from where the value was `t0`.
    using Conversion = std::function<float(float travel, float t0)>;

    struct Release {
        // Device pixels, y up.
        engine::Vector2 position;
        // By how much the value has changed since the press.
        float scrolled = 0;
        // The press was short and still.
        bool isTap = false;
    };

    // `speedKept` is for each fixed step of a slide.
    Swipe(float& value, engine::Axis axis, double speedKept) : m_T(value), m_Axis(axis), m_SpeedKept(speedKept) {}

    // When the menu starts: whatever finger the last screen has followed, any may scroll now.
    static void ListenToAnyFinger();

    // Once a frame. Answers when a press ends that has begun on this screen.
    std::optional<Release> Follow(const Conversion& convert);
    // Once a fixed step.
    void Slide();

private:
    struct Press {
        engine::Vector2 position;
        float time = 0;
        float t = 0;
    };

    float Travel() const;

    float& m_T;
    engine::Axis m_Axis;
    double m_SpeedKept;
    std::optional<Press> m_Press;
    gui::SliderUtility m_SliderUtility;
    // In scroll units a fixed step.
    double m_Speed = 0;
};

}  // namespace shell
