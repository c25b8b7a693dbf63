/*
 * Builds the node trees of the school's backdrop, its stage, the figure and the two arrows. They
 * are only descriptions until somebody mounts them, and the sizes after Or are those for an
 * upright screen.
 */
#include "accounts/base/Scenery.h"

#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node Island() {
    // The order is that of depth, from the sky at the back to the palms in front. Upright, the
    // shore is wider than its parent: 260 percent of 400 units is 1040.
    return Layer("Island", depth::kHostScreen, {
        Stack("Sky").Plate({"School/Sky"}),
        Icon("CloudsLeft", "School/CloudsLeft").At(kTopLeft, {8, -84}).Size(300, 150)
            .Or(Upright().Offset({-50, -190}).Size(220, 110)),
        Icon("CloudsRight", "School/CloudsRight").At(kTopRight, {-8, -84}).Size(300, 150)
            .Or(Upright().Offset({30, -150}).Size(200, 100)),
        Stack("Shore").Plate({"School/Shore"}).At(kBottom).Size(kAll, 380)
            .Or(Upright().Size(Percent(260), 430)),
        Icon("House", "School/House").At(kBottomLeft, {-6, 68}).Size(250, 225)
            .Or(Upright().Offset({-22, 224}).Size(120, 108)),
        Icon("Palms", "School/Palms").At(kBottomRight, {16, 136}).Size(204, 289)
            .Or(Upright().Offset({34, 220}).Size(106, 150)),
    }).Fill();
}

Node Stage(std::string name, Nodes children) {
    // Both sizes of the pedestal keep its proportion of 10 to 3, 380 by 114 and 270 by 81, so
    // change them together.
    return Stack(std::move(name), {
        Icon("Pedestal", "School/Pedestal").At(kBottom).Size(380, 114).Or(Upright().Size(270, 81)),
    }).Add(std::move(children)).At(kBottom, {0, 148}).Size(400, 440)
      .Or(Upright().Offset({0, 180}).Size(288, 340));
}
// clang-format on

Node Figure(std::string name, std::string picture) {
    return Icon(std::move(name), std::move(picture))
        .At(kBottom, {0, 68})
        .Size(360, 360)
        .Or(Upright().Offset({0, 48}).Size(252, 252))
        .Do(Blink);
}

Node PreviousArrow(std::string name) {
    // The button shows only an icon, so this name gives a screen reader its words.
    return RoundButton(std::move(name), Tone::Secondary, "Icons/Previous", 88)
        .With<SpokenName>("Corvane.Spoken.Previous")
        .At(kLeft, {-64, 0})
        .Or(Upright().Offset({-34, 16}).Size(60, 60));
}

Node NextArrow(std::string name) {
    return RoundButton(std::move(name), Tone::Secondary, "Icons/Next", 88)
        .With<SpokenName>("Corvane.Spoken.Next")
        .At(kRight, {64, 0})
        .Or(Upright().Offset({34, 16}).Size(60, 60));
}

}  // namespace accounts
