#pragma once

#include <string>

#include "engine/core/Geometry.h"
#include "levels/Progression.h"

namespace engine {
class Texture;
}

namespace shell {

// One entry of the level menu: a tile with the creature that the level leads to, its number and its stars.
// It shows the progress as it was when the menu started. Rectangles are in device pixels.
struct OneSkelk {
    // Whether an entry that waits for stars shows its own padlock, or an animation does.
    enum class Gate { Shown, Hidden };

    bool IsOpen() const { return status.lockState != levels::LockState::Locked; }
    bool IsWon() const { return status.lockState == levels::LockState::Won; }
    bool IsGated() const { return m_NbrStarsRequired > 0 && !IsWon(); }
    // For a menu of so many entries.
    engine::Rect TapRect(int entries) const;
    engine::Rect LockRect(int entries) const;

    void Draw(int entries, Gate gate) const;

    // Its place in the chapter.
    int index = 0;
    levels::Progression::Level status;
    const engine::Texture* SkelkTex = nullptr;
    int m_MaxNbStars = 3;
    int m_NbrStarsRequired = 0;
    bool m_HasTutorial = false;
};

}  // namespace shell
