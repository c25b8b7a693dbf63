#pragma once

#include <functional>
#include <string_view>

#include "engine/scene/Component.h"

namespace play {

inline constexpr std::string_view kPlayScene = "MathPlay";

// The play scene serves the game and the level editor alike. This puts the screen that
// `LevelTypeUtility::levelType` asks for on its own object, and goes.
class ScPlayableSelection final : public engine::Component {
public:
    // The level tools stand on a later floor, and bind one of these to bring their screen in.
    struct Editor {
        std::function<void(engine::SceneObject&)> addScreenTo;
    };

    void Inject(engine::Container& container) override;

private:
    void OnCreate() override;

    const Editor* m_Editor = nullptr;
};

}  // namespace play
