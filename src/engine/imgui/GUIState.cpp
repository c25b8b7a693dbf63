#include "engine/imgui/GUIState.h"

#include <algorithm>
#include <utility>

#include "engine/core/StaticReset.h"
#include "engine/graphics/Display.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/text/TextLayout.h"
#include "engine/imgui/GUI.h"
#include "engine/input/Input.h"

namespace engine {
namespace {

constexpr float kOpacityWhenOff = 0.5f;

const StaticReset reset{[] { GUIState::Get() = {}; }};

}  // namespace

GUIState& GUIState::Get() {
    static GUIState state;
    return state;
}

Vector2 GUIState::PointerOnScreen() {
    return {Input::MousePosition().x, Screen::Size().y - Input::MousePosition().y};
}

Transform2D GUIState::ToScreen() const {
    return pen.groups.empty() ? pen.matrix : pen.matrix * Transform2D::Translation(Offset());
}

void GUIState::Record(DrawCommand command) const {
    command.transform = ToScreen();
    command.color = command.color * pen.color;
    if (!pen.isEnabled) command.color.a *= kOpacityWhenOff;
    if (!pen.groups.empty()) {
        command.clip = pen.groups.back().clip;
        if (!command.clip->Overlaps(command.Bounds())) return;
    }
    Display::CurrentFrame().Add(std::move(command));
}

void DrawPlate(const Rect& rect, Color color) {
    static const Texture* const plate = Texture::FromBytes(
        R"(<svg width="24" height="24"><rect width="24" height="24" rx="7" fill="#fff"/></svg>)", "Plate");
    constexpr float kCorner = 8;
    const GUIScope tinted(GUI::Color() * color);
    GUI::DrawTextureSliced(rect, plate, RectOffset::All(kCorner));
}

void DrawBackground(const Rect& rect, const GUIStyle& style, Color shade) {
    if (style.background) {
        // A style that names a picture but no colour wants the picture as it is.
        const Color tint = style.backgroundColor == Color::Clear() ? Color::White() : style.backgroundColor;
        const GUIScope tinted(GUI::Color() * tint * shade);
        GUI::DrawTextureSliced(rect, style.background, style.border);
    } else if (style.backgroundColor.a > 0) {
        DrawPlate(rect, style.backgroundColor * shade);
    }
}

void DrawText(const Rect& rect, std::string_view text, const GUIStyle& style) {
    if (text.empty()) return;
    // The anchors are listed row by row, three to a row.
    const int column = static_cast<int>(style.alignment) % 3;
    const int row = static_cast<int>(style.alignment) / 3;
    const Rect room = style.padding.Shrink(rect);
    const float maxWidth = style.wordWrap && room.width > 0 ? room.width : kInfinity;
    auto layout = TextLayout::Get(style.EffectiveFont(), text, maxWidth, {static_cast<LineAlignment>(column)});

    const Vector2 share{static_cast<float>(column) / 2, static_cast<float>(row) / 2};
    const Vector2 corner = room.Position() + Scale(room.Size() - layout->Size(), share);
    GUIState::Get().Record({.kind = DrawCommand::Kind::Text,
                            .rect = Rect::At(corner, layout->Size()),
                            .color = style.textColor,
                            .layout = std::move(layout)});
}

}  // namespace engine
