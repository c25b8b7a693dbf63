#include "engine/graphics/SideBars.h"

#include <algorithm>

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Texture.h"

namespace engine {
namespace {

constexpr Color kBarColor = Color::FromHex(0x272a52);

}  // namespace

void MoveDrawing(DrawList& list, Vector2 offset) {
    if (offset == Vector2{}) return;
    for (DrawCommand& command : list.commands) {
        if (command.kind == DrawCommand::Kind::Mesh) {
            command.rect = command.rect.Moved(offset);
            for (ScreenVertex& corner : command.triangles) corner.position += offset;
        } else {
            command.transform = Transform2D::Translation(offset) * command.transform;
        }
        if (command.clip) command.clip = command.clip->Moved(offset);
    }
}

void SetBetweenSideBars(DrawList& frame) {
    const Rect screen = Screen::PlaceInWindow();
    const Vector2 window = Screen::WindowSize();
    if (screen.Size() == window) return;
    MoveDrawing(frame, screen.Position());
    DrawList bars;
    for (const Rect& bar : {Rect::Between({}, {screen.x, window.y}), Rect::Between({screen.XMax(), 0}, window),
                            Rect::Between({}, {window.x, screen.y}), Rect::Between({0, screen.YMax()}, window)}) {
        if (bar.width > 0 && bar.height > 0) bars.Add({.rect = bar, .color = kBarColor, .texture = Texture::White()});
    }
    const auto above = std::ranges::find_if(frame.commands, &DrawCommand::isOnWindow);
    frame.commands.insert(above, bars.commands.begin(), bars.commands.end());
}

}  // namespace engine
