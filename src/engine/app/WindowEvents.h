#pragma once

namespace engine {

// Hands what the desktop has reported since the last call to Input and Application.
void PumpWindowEvents();

}  // namespace engine
