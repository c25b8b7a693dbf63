#include "engine/imgui/GUI.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <utility>

#include "engine/graphics/Display.h"
#include "engine/imgui/GUIState.h"
#include "engine/input/Input.h"

namespace engine {
namespace {

GUIState::Pen& Pen() {
    return GUIState::Get().pen;
}

Rect Overlap(const Rect& a, const Rect& b) {
    const Vector2 min{std::max(a.x, b.x), std::max(a.y, b.y)};
    return Rect::Between(
        min, {std::max(min.x, std::min(a.XMax(), b.XMax())), std::max(min.y, std::min(a.YMax(), b.YMax()))});
}

// Where a length is cut in three. Borders that don't fit shrink, and those of a mirrored length are mirrored.
std::array<float, 4> Cuts(float start, float length, float before, float after) {
    const float fit = std::copysign(std::min(1.0f, DivideOr(std::abs(length), before + after, 1)), length);
    return {start, start + before * fit, start + length - after * fit, start + length};
}

void CloseLayer(GUIState& state) {
    const std::size_t end = Display::CurrentFrame().commands.size();
    const std::size_t first = state.layers.empty() ? end : state.layers.back().end;
    state.layers.push_back({first, end, state.pen.depth});
    state.pen = {};
}

void SortByDepth(std::vector<GUIState::Layer>& layers, std::vector<DrawCommand>& commands) {
    if (std::ranges::is_sorted(layers, std::greater{}, &GUIState::Layer::depth)) return;
    const auto at = [&commands](std::size_t index) { return commands.begin() + static_cast<std::ptrdiff_t>(index); };
    const auto start = at(layers.front().first);
    std::ranges::stable_sort(layers, std::greater{}, &GUIState::Layer::depth);

    std::vector<DrawCommand> sorted;
    for (const GUIState::Layer& layer : layers) std::move(at(layer.first), at(layer.end), std::back_inserter(sorted));
    std::ranges::move(sorted, start);
}

}  // namespace

Color GUI::Color() {
    return Pen().color;
}

void GUI::SetColor(engine::Color color) {
    Pen().color = color;
}

bool GUI::IsEnabled() {
    return Pen().isEnabled;
}

void GUI::SetEnabled(bool isEnabled) {
    Pen().isEnabled = isEnabled;
}

int GUI::Depth() {
    return Pen().depth;
}

void GUI::SetDepth(int depth) {
    Pen().depth = depth;
}

GUISkin& GUI::Skin() {
    return Pen().skin ? *Pen().skin : GUIState::Get().defaultSkin;
}

void GUI::SetSkin(GUISkin* skin) {
    Pen().skin = skin;
}

Transform2D GUI::Matrix() {
    return Pen().matrix;
}

void GUI::SetMatrix(const Transform2D& matrix) {
    Pen().matrix = matrix;
}

void GUI::RotateAroundPivot(float degrees, Vector2 pivot) {
    SetMatrix(Transform2D::Rotation(degrees, pivot + GUIState::Get().Offset()) * Matrix());
}

void GUI::DrawTexture(const Rect& rect, const Texture* texture, ScaleMode mode) {
    if (!texture) return;
    if (mode == ScaleMode::StretchToFill) return DrawTextureWithTexCoords(rect, texture, DrawCommand::kWholePicture);

    // The share of the rectangle that the picture takes when it is fitted inside.
    const float wider = std::abs(DivideOr(rect.width * texture->Size().y, rect.height * texture->Size().x, 1));
    const Vector2 share = wider > 1 ? Vector2{1 / wider, 1} : Vector2{1, wider};
    if (mode == ScaleMode::ScaleToFit) {
        DrawTexture(Rect::Around(rect.Center(), Scale(rect.Size(), share)), texture);
    } else {
        DrawTextureWithTexCoords(rect, texture, Rect::Around({0.5f, 0.5f}, {share.y, share.x}));
    }
}

void GUI::DrawTexture(const Rect& rect, const Texture* texture, const Material& material, const Rect& source) {
    DrawCommand picture = DrawCommand::Picture(rect, material);
    picture.texture = texture;
    picture.source = source;
    GUIState::Get().Record(std::move(picture));
}

void GUI::DrawTextureWithTexCoords(const Rect& rect, const Texture* texture, const Rect& source) {
    GUIState::Get().Record({.rect = rect, .texture = texture, .source = source});
}

void GUI::DrawTextureSliced(const Rect& rect, const Texture* texture, const RectOffset& border, float borderScale) {
    if (!texture) return;
    const Vector2 size = texture->Size();
    const auto x = Cuts(rect.x, rect.width, border.left * borderScale, border.right * borderScale);
    const auto y = Cuts(rect.y, rect.height, border.top * borderScale, border.bottom * borderScale);
    const auto u = Cuts(0, 1, border.left / size.x, border.right / size.x);
    const auto v = Cuts(1, -1, border.top / size.y, border.bottom / size.y);
    for (std::size_t row = 0; row < 3; ++row) {
        for (std::size_t column = 0; column < 3; ++column) {
            const Rect piece = Rect::Between({x[column], y[row]}, {x[column + 1], y[row + 1]});
            if (piece.width == 0 || piece.height == 0) continue;
            DrawTextureWithTexCoords(piece, texture, Rect::Between({u[column], v[row + 1]}, {u[column + 1], v[row]}));
        }
    }
}

void GUI::FillRect(const Rect& rect, engine::Color color) {
    GUIState::Get().Record({.rect = rect, .color = color, .texture = Texture::White()});
}

void GUI::DrawTriangles(std::vector<ScreenVertex> corners) {
    DrawCommand mesh{.color = Color()};
    mesh.SetTriangles(std::move(corners));
    Display::CurrentFrame().Add(std::move(mesh));
}

void GUI::Label(const Rect& rect, std::string_view text, const GUIStyle& style) {
    DrawBackground(rect, style);
    DrawText(rect, text, style);
}

void GUI::Box(const Rect& rect, std::string_view text, const GUIStyle& style) {
    Label(rect, text, style);
}

void GUI::BeginGroup(const Rect& rect) {
    GUIState& state = GUIState::Get();
    const Rect onScreen = state.ToScreen().Apply(rect);
    std::vector<GUIState::Group>& groups = state.pen.groups;
    groups.push_back(
        {state.Offset() + rect.Position(), groups.empty() ? onScreen : Overlap(onScreen, groups.back().clip)});
}

void GUI::EndGroup() {
    if (!Pen().groups.empty()) Pen().groups.pop_back();
}

void GUI::BeginPass() {
    GUIState& state = GUIState::Get();
    state.layers.clear();
    state.pen = {};
    CloseLayer(state);
    if (Input::MouseButtonDown()) {
        state.press = GUIState::Press{GUIState::PointerOnScreen()};
        state.focus.reset();
    }
}

void GUI::BeginComponent() {
    CloseLayer(GUIState::Get());
}

void GUI::EndPass() {
    GUIState& state = GUIState::Get();
    CloseLayer(state);
    SortByDepth(state.layers, Display::CurrentFrame().commands);
    state.layers.clear();
    if (!Input::MouseButton()) state.press.reset();
    if (state.focus && !std::exchange(state.focus->isKept, false)) state.focus.reset();
}

GUIScope::GUIScope() = default;

GUIScope::GUIScope(Color color) {
    GUI::SetColor(color);
}

GUIScope::~GUIScope() {
    GUI::SetColor(m_Color);
    GUI::SetMatrix(m_Matrix);
    GUI::SetSkin(m_Skin);
    GUI::SetEnabled(m_IsEnabled);
}

}  // namespace engine
