#pragma once

namespace levels {

class LevelPrototype;

// The mode in which the next, or the present, play screen runs. The screens set it.
class LevelTypeUtility {
public:
    enum class LevelType {
        Editor,
        Game,
        GameNoHelp,  // no move is automatic, and only the history panel can end the level
    };

    // Game or GameNoHelp.
    static LevelType TypeFor(const LevelPrototype& level);

    static inline LevelType levelType = LevelType::Game;
};

}  // namespace levels
