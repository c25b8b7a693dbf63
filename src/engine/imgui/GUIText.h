#pragma once

#include <string>

#include "engine/core/Color.h"
#include "engine/graphics/GUIElement.h"
#include "engine/imgui/GUIStyle.h"

namespace engine {

// A screen text: a label that the GUI pass draws with its top left corner at the object's place.
// It does not wrap, and follows its object and the size of the window.
class GUIText : public GUIElement {
public:
    // With y down, and always 200 x 100, whatever the text.
    Rect GetScreenRect() const override;

    std::string text;
    const Font* font = nullptr;  // None: the default skin's.
    int fontSize = 0;            // 0: the font's own.
    Color color;
    TextAnchor alignment = TextAnchor::UpperLeft;  // Within its rectangle.

protected:
    void OnGUI() override;
};

}  // namespace engine
