#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "play/LevelText.h"
#include "profiles/model/Profile.h"

namespace engine {
class Container;
}

namespace shell {

// Its wins skip levels or are not its own, and its bundle is remembered, none of which may reach a child's save.
inline constexpr const char* kDeveloperProfile = "developer";

// Leads a developer, or a test, straight to the play screen: to a shipped level, open or not, or to a typed one.
// It does what the menus would have done on the way there. A typed level borrows the scenery of the shipped one.
// Left alone it names the game's first level.
struct LevelShortcut {
    // As the play screen's label has it, "3-12", perhaps after a bundle's key: "Practice/1-4". Raises an ArgumentError.
    static LevelShortcut Parse(std::string_view place);
    // None when the command line asks for no level. It plays on a profile of its own.
    static std::optional<LevelShortcut> FromCommandLine();

    // In the place of shell::StartGame. Raises an error when there is no such level.
    void Start() const;
    // For the container of the play scene.
    void InstallBindings(engine::Container& container) const;

    std::string bundleKey = {};  // empty for the game itself
    int chapterIndex = 0;
    int levelIndex = 0;
    std::optional<play::LevelText> typed = {};
    profiles::Profile player = {};
};

}  // namespace shell
