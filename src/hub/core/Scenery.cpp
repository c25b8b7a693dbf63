#include "hub/core/Scenery.h"

#include <cmath>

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

Node CloudBank(const std::string& name) {
    const auto adapt = [name](SceneObject& bank, Shape shape) {
        const char* const layout = shape == Shape::Wide ? "Wide" : "Upright";
        bank.GetComponent<Picture>()->SetPicture("Hub/Overview/Bank" + std::string(layout) + name);
    };
    return Icon(name).At(kBottom).Size(2736, 310).Or(Upright().Size(680, name == "Few" ? 250 : 380)).OnShape(adapt);
}

Node Voyage() {
    constexpr Vector2 kKeel{0.5f, 0.12f};
    // So large a picture is dear to turn, and on so slow a swell it looks the same with every other pose left out.
    constexpr float kSeconds = 4;
    constexpr float kPoses = 30 * kSeconds;
    constexpr float kOffTheEdge = 0.25f;  // Or rounding would hold some poses for one frame and others for three.
    const auto rock = [](SceneObject& boat, float t) {
        boat.m_LocalRotation = 2 * std::sin(2 * kPi * std::floor(t * kPoses + kOffTheEdge) / kPoses);
    };
    // clang-format off
    return Stack("Voyage", {
        Seascape({.wide = 70, .upright = -100}, {
            Icon("Sun", "Hub/Sun").At(kCenter, {-250, 20}).Size(520, 520)
                .Or(Upright().Offset({0, 150}).Size(330, 330)),
            Icon("Cloud1", "Hub/Cloud1").At({0.02f, 1}, {0, -56}).Pivot(kTopLeft).Size(190, 95)
                .Or(Upright().At({0, 0.88f}, {-30, 0}).Pivot(kTopLeft).Size(120, 60)),
            Icon("Cloud2", "Hub/Cloud2").At({0.94f, 1}, {0, -28}).Pivot(kTopRight).Size(160, 80)
                .Or(Upright().At({1, 0.96f}, {20, 0}).Pivot(kTopRight).Size(110, 55)),
        }),
        Icon("Boat", "Hub/Welcome").At(kCenter, {-246, -10 - 530 * (0.5f - kKeel.y)}).Pivot(kKeel).Size(530, 530)
            .Or(Upright().Offset({0, 172 - 300 * (0.5f - kKeel.y)}).Size(300, 300))
            .Animate("Rock", {.seconds = kSeconds, .pose = rock, .loops = true, .playsByItself = true}),
    }).Fill();
    // clang-format on
}

}  // namespace hub
