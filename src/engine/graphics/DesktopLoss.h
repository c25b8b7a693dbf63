#pragma once

struct SDL_Window;

// When the X server ends, its library ends the process on the spot, in mid-frame and with nothing saved.
// This turns that into an ordinary request to quit. Other desktops send one by themselves.
namespace engine::DesktopLoss {

void WatchFor(SDL_Window* window);
// From then on the window must be left alone: closing it would wait for ever for the server's answer.
bool HasHappened();

}  // namespace engine::DesktopLoss
