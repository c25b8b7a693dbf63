#pragma once

#include <string_view>

#include "engine/core/Geometry.h"

namespace engine {
class Texture;
}

// Words and star counts of the chapter and level menus. They stand on paper plates, since the ten places behind
// them have every lightness. Places are device pixels, y down; sizes follow the window's height.
namespace shell {

// `stars` is shown behind a star, on a second line when there is a caption too. Either may be empty.
void DrawPlate(engine::Vector2 center, std::string_view caption, std::string_view stars);
// At the bottom right. The avatar of who plays stands beside it, where there is one.
void DrawStarTotal(int stars, const engine::Texture* avatar);
// The height at which the plates of the bottom row have their middle.
float BottomRowY();

}  // namespace shell
