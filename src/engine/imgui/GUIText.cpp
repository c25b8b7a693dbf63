/*
 * Draws a label at its object's position, read as a fraction of the screen.
 */
#include "engine/imgui/GUIText.h"

#include "engine/graphics/Screen.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"

namespace engine {

Rect GUIText::GetScreenRect() const {
    constexpr Vector2 kSize{200, 100};
    const Vector3 place = Object().Position();
    // The object's y points up: on an 800 x 600 screen (0.5, 0.75) becomes the corner (400, 150).
    return Rect::At(Scale({place.x, 1 - place.y}, Screen::Size()), kSize);
}

void GUIText::OnGUI() {
    GUI::Label(GetScreenRect(), text, {.font = font, .fontSize = fontSize, .textColor = color, .alignment = alignment});
}

}  // namespace engine
