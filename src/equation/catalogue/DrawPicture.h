#pragma once

#include "engine/imgui/GUI.h"
#include "gui/screen/GUIUtility.h"

namespace equation {

// Stretches a picture over a rectangle of the reference screen. No picture draws nothing.
inline void DrawPicture(const engine::Rect& reference, const engine::Texture* picture) {
    engine::GUI::DrawTexture(gui::GUIUtility::AdaptToScreenRect(reference), picture);
}

}  // namespace equation
