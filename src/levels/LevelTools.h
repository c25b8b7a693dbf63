#pragma once

#include <filesystem>
#include <functional>
#include <memory>

namespace framework {
class ISceneContextLoader;
}

namespace levels {

class LevelPrototype;

// What the level designers' tools, which stand above the game, tell it and each other from scene to scene.
// The tools fill it in; left alone it is as new, and the game behaves as it does for a child.
struct LevelTools {
    // The full path of the chapter folder that the level editor works on. Only the title screen empties it.
    static inline std::filesystem::path m_CurrentChapter;
    // The level under work: its panels write into it. None before the first visit to the editor.
    static inline std::shared_ptr<LevelPrototype> m_LvlPtoEdition;
    // The play-through test goes on to its next chapter.
    static inline std::function<void(framework::ISceneContextLoader&)> Next;
};

}  // namespace levels
