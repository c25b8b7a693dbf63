#include "engine/graphics/DrawList.h"

#include <cmath>
#include <functional>
#include <ostream>
#include <utility>

#include "engine/core/Strings.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/text/TextLayout.h"

namespace engine {
namespace {

template <class Predicate>
std::vector<DrawCommand> Visible(const DrawList& list, Predicate matches) {
    std::vector<DrawCommand> found;
    for (const DrawCommand& command : list.commands) {
        if (command.color.a > 0 && std::invoke(matches, command)) found.push_back(command);
    }
    return found;
}

int RevisionOf(const Texture* texture) {
    return texture ? texture->Revision() : 0;
}

}  // namespace

DrawCommand DrawCommand::Picture(const Rect& rect, const Material& material) {
    return {.rect = rect,
            .color = material.color,
            .texture = material.mainTexture,
            .blend = material.blend,
            .maskTexture = material.maskTexture,
            .maskSpace = material.maskSpace,
            .clearSpot = material.clearSpot};
}

void DrawCommand::SetTriangles(std::vector<ScreenVertex> corners) {
    kind = Kind::Mesh;
    triangles = std::move(corners);
    if (triangles.empty()) return;
    const auto [left, right] = std::ranges::minmax(triangles, {}, [](const auto& corner) { return corner.position.x; });
    const auto [top, bottom] = std::ranges::minmax(triangles, {}, [](const auto& corner) { return corner.position.y; });
    rect = Rect::Between({left.position.x, top.position.y}, {right.position.x, bottom.position.y});
}

float DrawCommand::Angle() const {
    return std::atan2(transform.xAxis.y, transform.xAxis.x) * kRadToDeg;
}

const std::string& DrawCommand::Text() const {
    static const std::string kNoText;
    return layout ? layout->Text() : kNoText;
}

std::vector<DrawCommand> DrawList::Pictures(std::string_view pathOrName) const {
    return Visible(*this, [pathOrName](const DrawCommand& command) {
        return command.texture && (EqualsIgnoreCase(command.texture->Path(), pathOrName) ||
                                   EqualsIgnoreCase(command.texture->Name(), pathOrName));
    });
}

std::vector<DrawCommand> DrawList::Pictures(const Texture* texture) const {
    return Visible(*this, [texture](const DrawCommand& command) { return texture && command.texture == texture; });
}

std::vector<std::string> DrawList::Texts() const {
    std::vector<std::string> texts;
    for (const DrawCommand& command : Visible(*this, &DrawCommand::layout)) texts.push_back(command.Text());
    return texts;
}

std::optional<DrawCommand> DrawList::FindText(std::string_view text) const {
    const auto found =
        Visible(*this, [text](const DrawCommand& command) { return command.layout && command.Text() == text; });
    return found.empty() ? std::nullopt : std::optional(found.back());
}

void DrawList::Add(DrawCommand command) {
    if (command.kind == DrawCommand::Kind::Picture && (!command.texture || command.texture->IsDestroyed())) return;
    command.revision = RevisionOf(command.texture) + RevisionOf(command.maskTexture);
    const Vector2 center = command.Center();
    if (std::isfinite(center.x + center.y)) commands.push_back(std::move(command));
}

void DrawList::Clear() {
    background = Color::Black();
    commands.clear();
}

std::ostream& operator<<(std::ostream& out, const DrawCommand& command) {
    if (command.kind == DrawCommand::Kind::Mesh) out << "mesh ";
    if (command.layout) out << '"' << command.Text() << "\" ";
    if (command.texture) out << command.texture->Path() << ' ';
    return out << "at " << command.Bounds() << ", alpha " << command.color.a << ", angle " << command.Angle();
}

std::ostream& operator<<(std::ostream& out, const DrawList& list) {
    for (const DrawCommand& command : list.commands) out << command << '\n';
    return out;
}

}  // namespace engine
