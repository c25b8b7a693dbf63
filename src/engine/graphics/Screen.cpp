#include "engine/graphics/Screen.h"

#include "engine/core/StaticReset.h"

namespace engine {
namespace {

struct ScreenState {
    int width = 1024;
    int height = 768;
    float dpi = 96;
};

ScreenState screen;
const StaticReset reset{[] { screen = {}; }};

}  // namespace

int Screen::Width() {
    return screen.width;
}

int Screen::Height() {
    return screen.height;
}

Vector2 Screen::Size() {
    return {static_cast<float>(screen.width), static_cast<float>(screen.height)};
}

float Screen::Dpi() {
    return screen.dpi;
}

void Screen::SetSize(int width, int height) {
    screen.width = width;
    screen.height = height;
}

void Screen::SetDpi(float dpi) {
    screen.dpi = dpi;
}

}  // namespace engine
