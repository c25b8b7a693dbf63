#pragma once

#include "gui/screen/GUIUtility.h"
#include "play/win/ActionAnimExplosion2.h"

namespace play {

// The creature's growth for a popup that fills the left of the screen: it stands on the right, at its full size
// from the start and on any screen. Neither of the game's two popups uses it.
class ActionAnimExplosion : public ActionAnimExplosion2 {
public:
    using ActionAnimExplosion2::ActionAnimExplosion2;

private:
    engine::Vector2 MiddleScreen() const override {
        const engine::Vector2 screen = gui::GUIUtility::IpadScreen();
        return {screen.x * 0.75f, screen.y / 2 - kAboveTheMiddle * gui::GUIUtility::AdaptScreenHeightFactor()};
    }
    float ZoomAnimFactor() const override { return 1; }
};

}  // namespace play
