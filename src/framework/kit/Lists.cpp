#include "framework/kit/Kit.h"

namespace framework::kit {

using namespace engine;

namespace {

constexpr PictureStyle kTrack{"Kit/SliderTrack", 8};
constexpr PictureStyle kFill{"Kit/SliderFill", 8};

}  // namespace

Node ScrollBar() {
    return Stack("Scrollbar", {Stack("Thumb").Plate({"Kit/ScrollThumb", 4})})
        .Plate({"Kit/ScrollTrack", 4})
        .With<Scrollbar>()
        .At(kRight, {14, 0})
        .Size(8, kAll - 24)
        .Or(Upright().Offset({6, 0}).Width(4));
}

Node List(std::string name, Node content) {
    return Scroll(std::move(name), std::move(content))
        .Plate(kWell)
        .Padding(8)
        .Or(Upright().Padding({6, 5}))
        .Add({ScrollBar()});
}

Node Card(std::string name, Nodes children) {
    return Row(std::move(name), {.padding = {0, 12}, .gap = 16}, std::move(children))
        .Plate(kCard)
        .Height(72)
        .Or(Upright().Padding({0, 6}).Gap(8));
}

Node DropdownRow(std::string name) {
    TextStyle words = kProse;
    words.align = kLeft;
    return Row(std::move(name), {.padding = {0, 16, 4}, .gap = 8},
               {Text("Label", words).Ellipsis().Grow(), Sign("Sign", "Icons/Menu", 24)})
        .Height(56)
        .With<Dropdown>(
            DropdownStyle{.sheet = kPanel, .padding = {12, 12, 20}, .chosenRow = kChosenCard, .text = words})
        .With<Face>(kRowFace);
}

Node SliderBar(std::string name, SliderSettings settings) {
    constexpr float kKnob = 44;
    settings.fill = "Track/Fill";
    settings.handle = "Track/Handle";
    const Nodes parts{Stack("Fill").Plate(kFill).Height(kAll), Icon("Handle", "Kit/Knob").Size(kKnob, kKnob)};
    return Stack(std::move(name), {Stack("Track", parts).Plate(kTrack).Height(16)})
        .Padding({0, kKnob / 2})
        .Height(48)
        .With<Slider>(settings);
}

Node ProgressBar(std::string name) {
    return Stack(std::move(name), {Stack("Fill").Plate(kFill).Height(kAll)})
        .Plate(kTrack)
        .Height(16)
        .With<Slider>()
        .Set<Slider>([](Slider& slider) { slider.SetInteractable(false); });
}

Node ProgressRing(std::string name, Color color) {
    Node fill = Stack("Fill").Plate({"Kit/ProgressRing", {}, color}).Set<Picture>([](Picture& ring) {
        ring.fillFrom = FillFrom::Clockwise;
        ring.fillAmount = 0;
    });
    return Stack(std::move(name), {std::move(fill)}).Plate({"Kit/ProgressTrack"}).Size(152, 152);
}

}  // namespace framework::kit
