#pragma once

#include "engine/canvas/Node.h"

// The archipelago behind the hub's screens.
namespace hub {

// A picture of which the hub has one for each shape: "Hub/Sky" is "Hub/SkyWide" or "Hub/SkyUpright".
engine::ui::Node ShapedPicture(std::string name, const std::string& path);

// How far below the middle of the screen sky and sea meet.
struct Horizon {
    float wide = 0;
    float upright = 0;
};

// Behind all that a parent reads in the settings.
inline constexpr Horizon kSettingsHorizon{.wide = 190, .upright = 230};

// Fills the screen. What stands in the sky lies behind the sea.
engine::ui::Node Seascape(Horizon horizon, engine::ui::Nodes weather);
// The boat on which a family sets out. What the screen is about stands at the right of it, or below on an upright one.
engine::ui::Node Voyage();

// Clouds along the lower edge, white enough for words to stand on. "Few" and "Many" say for how many children: on an
// upright screen, many need a second row.
engine::ui::Node CloudBank(const std::string& name);

}  // namespace hub
