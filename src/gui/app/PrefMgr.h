#pragma once

#include <string>

namespace gui {

// The edition of the game that is running, and the scene names that depend on it.
// The composition root chooses the edition at start-up; until then it is `CV`, the one we ship.
class PrefMgr {
public:
    enum class Game { CV, Orvel, Max };

    static inline Game m_Game = Game::CV;
    static inline std::string m_Game_MenuChapitre = "ScMenuChap";
    static inline const std::string m_Game_MenuChapPractice = "ScMenuChapPractice";
    static inline const std::string m_Game_MenuLevelPractice = "ScMenuLevelPractice";
    // Appended to the names of the edition's own scenes.
    static inline std::string m_Game_Suffix;

    static void SetGame(Game game);
};

}  // namespace gui
