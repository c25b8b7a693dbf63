#pragma once

#include <string>

#include "framework/kit/Kit.h"

namespace hub {

// A field with a rim that the screen colours: white, or red for what can't be accepted. The rim is the picture of the
// node itself, the field its child "Face".
inline engine::ui::Node CheckedField(std::string name, engine::ui::Node field) {
    field.Fill(4);
    return engine::ui::Stack(std::move(name), {field.Do([](engine::SceneObject& face) { face.SetName("Face"); })})
        .Plate(framework::kit::kWhitePlate);
}

}  // namespace hub
