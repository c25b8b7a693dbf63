#pragma once

#include "engine/core/Color.h"
#include "engine/imgui/GUI.h"

namespace actions {

// In place of a colour: draw in whatever colour the GUI has at the time.
inline constexpr engine::Color kNoTint = engine::Color::Clear();

inline engine::Color TintOrCurrent(engine::Color tint) {
    return tint == kNoTint ? engine::GUI::Color() : tint;
}

}  // namespace actions
