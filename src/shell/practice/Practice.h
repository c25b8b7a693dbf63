#pragma once

#include <string>

namespace engine {
class Container;
}

namespace levels {
struct ChapterPrototype;
}

// What the two practice menus share.
namespace shell {

// Both change the side of the title screen, and the bundle with it.
void EnterPractice(engine::Container& services);
void LeavePractice(engine::Container& services);

// In the player's language. A chapter without a name goes by its number.
std::string ChapterTitle(const levels::ChapterPrototype& chapter, int index);

}  // namespace shell
