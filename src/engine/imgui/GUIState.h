#pragma once

#include <cstddef>
#include <optional>
#include <vector>

#include "engine/graphics/DrawList.h"
#include "engine/imgui/GUIStyle.h"

namespace engine {

// What the GUI knows between its calls. Only the files of the GUI itself use it.
// Controls have no names: one is known again in the next frame by its rectangle.
struct GUIState {
    struct Group {
        Vector2 offset;
        Rect clip;  // On the screen.
    };

    // What each component starts afresh with.
    struct Pen {
        Color color;
        int depth = 0;
        GUISkin* skin = nullptr;
        bool isEnabled = true;
        Transform2D matrix;
        std::vector<Group> groups;
    };

    // The commands of one component.
    struct Layer {
        std::size_t first;
        std::size_t end;
        int depth;
    };

    struct Press {
        Vector2 origin;  // On the screen.
        std::optional<Rect> owner{};
        float scrollAtStart = 0;
    };

    struct Focus {
        Rect field;  // On the screen.
        std::size_t cursor;
        bool isKept = true;  // A field that is no longer drawn loses the keyboard.
    };

    static GUIState& Get();
    // With y down.
    static Vector2 PointerOnScreen();

    Vector2 Offset() const { return pen.groups.empty() ? Vector2{} : pen.groups.back().offset; }
    // From the coordinates of the calls to the screen.
    Transform2D ToScreen() const;
    // Adds the command to the frame, under the present colour, matrix and groups.
    void Record(DrawCommand command) const;

    Pen pen;
    GUISkin defaultSkin;
    std::vector<Layer> layers;
    std::optional<Press> press;
    std::optional<Focus> focus;
};

// A rounded plate of any size.
void DrawPlate(const Rect& rect, Color color);
// The style's picture or plate, if it has one.
void DrawBackground(const Rect& rect, const GUIStyle& style, Color shade = Color::White());
// The text alone.
void DrawText(const Rect& rect, std::string_view text, const GUIStyle& style);

}  // namespace engine
