#include "framework/kit/Kit.h"

namespace framework::kit {

using namespace engine;

namespace {

std::string_view PlateFor(FieldState state) {
    if (state.faulty) return "Kit/FieldError";
    if (!state.interactable) return "Kit/FieldOff";
    return state.focused ? "Kit/FieldSelected" : "Kit/Field";
}

Node FieldOf(std::string name, TextStyle type, Vector2 align, std::string placeholderKey, TextRules rules) {
    type.align = align;
    const TextFieldStyle style{type, kChosen, Color::White(), "Kit/Cursor", 3};
    return Stack(std::move(name), {Text("Placeholder", type, std::move(placeholderKey)).Tint(kQuiet)})
        .Plate({PlateFor({}), border::kField})
        .Padding({0, 20})
        .With<TextField>(style, std::move(rules))
        .Set<TextField>([](TextField& field) {
            field.placeholder = field.Object().FindChild("Placeholder");
            field.onStateShown.Add(
                field, [&field](FieldState state) { Node::Get<Picture>(field.Object()).SetPicture(PlateFor(state)); });
        });
}

}  // namespace

Node Field(std::string name, std::string placeholderKey, TextRules rules) {
    return FieldOf(std::move(name), kLabel, kLeft, std::move(placeholderKey), std::move(rules)).Height(64);
}

Node NumberField(std::string name, int digits) {
    return FieldOf(std::move(name), kBanner, kCenter, {}, {.limit = digits, .accepts = IsAsciiDigit})
        .Size(80 + 34 * static_cast<float>(digits), 80)
        .Or(Upright().Height(72));
}

Node TextArea(std::string name, std::string placeholderKey, int limit) {
    return FieldOf(std::move(name), kProse, kTopLeft, std::move(placeholderKey), {.limit = limit, .manyLines = true})
        .Padding({12, 20})
        .Height(160)
        .Or(Upright().Height(132));
}

Node UnseenField(std::string name, TextRules rules) {
    const TextFieldStyle unseen{{.color = Color::Clear()}, Color::Clear(), Color::Clear()};
    return Stack(std::move(name)).At(kCenter).Size(1, 1).With<TextField>(unseen, std::move(rules)).Surface();
}

}  // namespace framework::kit
