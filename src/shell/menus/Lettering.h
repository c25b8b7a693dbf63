#pragma once

#include <string_view>

#include "engine/graphics/Font.h"
#include "shell/menus/SceneArt.h"

// For a screen's GUI pass: words and pictures that move or change, at the spots of SceneArt.h.
namespace shell {

struct Lettering {
    float size = 26;
    engine::Color color = kInk;
    // A wider text shrinks to this.
    float fit = 1000;
    // A language without Latin letters has its own.
    engine::FontFace face = engine::FontFace::Title;
};

// In device pixels, y down.
engine::Rect RectOf(const Spot& spot);

void DrawPicture(const Spot& spot, std::string_view path);
void DrawWords(const Spot& spot, std::string_view text, const Lettering& lettering);
// The count with a star behind it, centred together.
void DrawStarCount(const Spot& spot, std::string_view count, const Lettering& lettering);

}  // namespace shell
