#pragma once

#include <functional>
#include <string>

namespace framework {
class ISceneContextLoader;
}

namespace levels {

// What the game needs to know of the level designers' tools, which stand above it.
// The tools fill it in; left alone it is empty, and the game behaves as it does for a child.
struct LevelTools {
    // The full path of the chapter file that the editor works on. Only the title screen empties it.
    static inline std::string m_CurrentChapter;
    // The play-through test goes on to its next chapter.
    static inline std::function<void(framework::ISceneContextLoader&)> Next;
};

}  // namespace levels
