#pragma once

struct SDL_Window;

// When the X server ends, its library ends the process on the spot, in mid-frame and with nothing saved. When a Wayland
// desktop does, the window may never hear of it. This turns both into an ordinary request to quit.
namespace engine::DesktopLoss {

void WatchFor(SDL_Window* window);
// From then on the window must be left alone: closing it would wait for ever for the server's answer.
bool HasHappened();

}  // namespace engine::DesktopLoss
