#include "engine/graphics/Screen.h"

#include <algorithm>
#include <cmath>

#include "engine/core/StaticReset.h"

namespace engine {
namespace {

struct ScreenState {
    Vector2 window{1024, 768};
    // The part of the window that the player sees. Everything that draws asks for it, so it is worked out beforehand.
    Vector2 size = window;
    float dpi = 96;
    std::optional<AspectRange> aspectRange;
    std::optional<AspectRange> keptAspect;
    std::optional<Rect> safeArea;
    std::optional<ScreenOrientation> orientation;
};

ScreenState screen;
const StaticReset reset{[] { screen = {}; }};

void FitIntoWindow() {
    const Vector2 window = screen.window;
    const std::optional<AspectRange>& range = screen.keptAspect ? screen.keptAspect : screen.aspectRange;
    screen.size = !range ? window
                         : Vector2{std::min(window.x, std::round(window.y * range->widest)),
                                   std::min(window.y, std::round(window.x / range->narrowest))};
}

}  // namespace

int Screen::Width() {
    return static_cast<int>(Size().x);
}

int Screen::Height() {
    return static_cast<int>(Size().y);
}

Vector2 Screen::Size() {
    return screen.size;
}

Rect Screen::PlaceInWindow() {
    const Vector2 margin = (WindowSize() - Size()) / 2;
    return Rect::At({std::floor(margin.x), std::floor(margin.y)}, Size());
}

Rect Screen::WindowAround() {
    return Rect::At(Vector2{} - PlaceInWindow().Position(), WindowSize());
}

Vector2 Screen::WindowSize() {
    return screen.window;
}

float Screen::Dpi() {
    return screen.dpi;
}

Rect Screen::SafeArea() {
    return screen.safeArea.value_or(Rect::At({}, Size()));
}

ScreenOrientation Screen::Orientation() {
    return screen.orientation.value_or(Width() < Height() ? ScreenOrientation::Portrait
                                                          : ScreenOrientation::LandscapeLeft);
}

void Screen::SetSize(int width, int height) {
    screen.window = {static_cast<float>(width), static_cast<float>(height)};
    FitIntoWindow();
}

void Screen::LimitAspect(std::optional<AspectRange> range) {
    screen.aspectRange = range;
    FitIntoWindow();
}

void Screen::KeepAspect(std::optional<float> aspect) {
    screen.keptAspect = aspect ? std::optional(AspectRange{*aspect, *aspect}) : std::nullopt;
    FitIntoWindow();
}

void Screen::SetDpi(float dpi) {
    screen.dpi = dpi;
}

void Screen::SetSafeArea(std::optional<Rect> area) {
    screen.safeArea = area;
}

void Screen::RequestOrientation(ScreenOrientation orientation) {
    screen.orientation = orientation;
}

}  // namespace engine
