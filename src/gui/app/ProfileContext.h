#pragma once

#include <string>
#include <utility>

namespace gui {

class IAppContextServiceLayer;

// What the screens of one child's session hand to each other across scene changes.
// The profile's container owns it, and it is `Instance` while it lives.
class ProfileContext {
public:
    // False while the child is on the practice side of the title screen. Every session starts on the main side.
    static inline bool m_IsSideA = true;

    ProfileContext();
    ProfileContext(const ProfileContext&) = delete;
    ProfileContext& operator=(const ProfileContext&) = delete;
    ~ProfileContext();

    // Null while no child is playing.
    static ProfileContext* Instance();
    // What the host allows the game; null before there is one.
    static IAppContextServiceLayer* AppContextService();

    // The id of the level that the play screen opens next; empty until a menu has chosen one.
    const std::string& LevelToLoad() const { return m_LevelToLoad; }
    void SetLevelToLoad(std::string levelId) { m_LevelToLoad = std::move(levelId); }

private:
    std::string m_LevelToLoad;
};

}  // namespace gui
