#pragma once

#include <string>
#include <string_view>

#include "engine/canvas/Node.h"
#include "engine/graphics/GUITexture.h"

// The words in which the game's screens set out their pictures and popups. Lengths are units of a screen that is
// 768 high, offsets run to the right and up, and everything follows the window when it is resized.
namespace shell {

inline constexpr engine::Color kInk = engine::Color::FromHex(0x272a52);
inline constexpr engine::Color kPaper = engine::Color::FromHex(0xfff6e2);

// Device pixels to such a unit.
float Unit();

// Where the middle of a picture lies.
struct Spot {
    engine::Vector2 anchor = engine::kCenter;  // In fractions of the window, from the parent's if there is one.
    engine::Vector2 offset{};
    float z = 0;             // Higher lies on top.
    engine::Vector2 size{};  // None: the picture's own.
};

// These two make the object a screen picture.
engine::GUITexture& PlacePicture(engine::SceneObject& object, std::string_view path, const Spot& spot = {});
// A background that keeps its shape and covers the window.
engine::GUITexture& PlacePanorama(engine::SceneObject& object, std::string_view path, float z = 0);

// A canvas over the game's own drawing and under the fader.
engine::ui::Node GameLayer(std::string name, engine::ui::Nodes children);
// Darkens what lies behind a popup, and keeps the pointer from it.
engine::ui::Node Veil();
// A button that is one picture, of that picture's size. It darkens under the finger.
engine::ui::Node PictureButton(std::string name, std::string path);
// A text of the game's tables, this far from its parent's middle. It shrinks to its width, and follows the language.
engine::ui::Node Caption(std::string name, std::string key, const engine::TextStyle& style, engine::Vector2 offset,
                         float width, int lines = 1);

}  // namespace shell
