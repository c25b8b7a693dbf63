#pragma once

#include <array>
#include <functional>
#include <optional>
#include <vector>

#include "engine/support/TestBench.h"

namespace test {

// A player who knows no rule and no card. It sees in the drawn frames where the teaching hand presses and lifts,
// waits until the hand has gone, and does the same: a little off, and at its own pace.
class CopyingChild {
public:
    struct Manner {
        float secondsOfDrag;
        // In reference units.
        engine::Vector2 missOfPress;
        engine::Vector2 missOfDrop;
    };

    static constexpr Manner kHasty{0.5f, {8, -8}, {8, -8}};
    static constexpr Manner kCareful{1.8f, {-8, 8}, {-8, 8}};
    // By a quarter of a card: of a small one where they pick it up, and a good quarter where they drop it.
    static constexpr std::array<Manner, 4> kOffTheMark{
        {{1, {15, 0}, {20, 0}}, {1, {0, 15}, {0, 20}}, {1, {-15, 0}, {-20, 0}}, {1, {0, -15}, {0, -20}}}};

    CopyingChild(TestBench& bench, Manner manner) : m_Bench(bench), m_Manner(manner) {}

    // Answers false when no hand has pressed anything for a long while.
    bool CopyTheHand();

    // Of the hand in the last frame, in device pixels.
    std::optional<engine::Vector2> Fingertip() const;

    // Called in the frames that tell the story: as the hand presses, and as it has lifted after a drag.
    std::function<void()> onSight = [] {};

private:
    // In device pixels.
    struct Touch {
        engine::Vector2 down;
        engine::Vector2 up;
        float seconds;
    };

    std::optional<engine::Vector2> FingertipOf(std::string_view hand) const;
    std::optional<engine::Vector2> PressingFingertip() const;
    std::vector<Touch> Watch();

    TestBench& m_Bench;
    Manner m_Manner;
};

}  // namespace test
