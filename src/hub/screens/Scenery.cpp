#include "hub/screens/Scenery.h"

namespace hub {

using namespace engine;
using namespace engine::ui;

Node ShapedPicture(std::string name, const std::string& path) {
    return Stack(std::move(name)).With<Picture>().OnShape([path](SceneObject& object, Shape shape) {
        object.GetComponent<Picture>()->SetPicture(path + (shape == Shape::Wide ? "Wide" : "Upright"));
    });
}

Node Seascape(Horizon horizon, Nodes weather) {
    constexpr Color kSea = Color::FromHex(0xa4e8dc);
    // The sky reaches a little under the sea, so that no gap shows between them.
    const auto sky = [](float level) { return Percent(50) + level + 1; };
    const auto sea = [](float level) { return Percent(50) - level; };
    // clang-format off
    return Stack("Scenery", {
        ShapedPicture("Sky", "Hub/Sky").At(kTop).Size(kAll, sky(horizon.wide))
            .Or(Upright().Height(sky(horizon.upright))),
        Stack("Weather", std::move(weather)).Fill(),
        ShapedPicture("Sea", "Hub/Sea").Tint(kSea).At(kBottom).Size(kAll, sea(horizon.wide))
            .Or(Upright().Height(sea(horizon.upright))),
    }).Fill();
    // clang-format on
}

}  // namespace hub
