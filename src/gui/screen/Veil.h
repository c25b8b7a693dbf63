#pragma once

#include "engine/core/Color.h"

namespace gui {

// What lies between a question and the screen behind it, so that nothing else asks for a finger.
inline constexpr engine::Color kVeil = engine::Color::FromHex(0x272a52).WithAlpha(0.6f);

// Over all that the GUI pass has drawn so far.
void DrawVeil();

}  // namespace gui
