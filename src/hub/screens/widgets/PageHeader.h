#pragma once

#include <string>

#include "framework/kit/Kit.h"

// What stands at the top left of a page that is read by parents.
namespace hub {

inline engine::ui::Node BackButton(std::string name) {
    using namespace framework::kit;
    return RoundButton(std::move(name), Tone::Secondary, "Icons/Back", 64)
        .At(engine::kTopLeft, {16, -16})
        .Or(Upright().Size(52, 52));
}

// Beside that button.
inline engine::ui::Node PageTitle(std::string name, std::string key = {}) {
    using namespace framework::kit;
    constexpr TextStyle kStyle = Type(FontFace::Title, 36, 28);
    return Text(std::move(name), kStyle, std::move(key))
        .Ellipsis()
        .Align(engine::kLeft)
        .At(engine::kTopLeft, {100, -22})
        .Size(440, 52)
        .Or(Upright().Offset({80, -22}).Size(280, 40));
}

}  // namespace hub
