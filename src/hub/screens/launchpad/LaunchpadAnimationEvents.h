#pragma once

#include <string>
#include <utility>

#include "engine/canvas/Label.h"
#include "engine/canvas/Picture.h"
#include "engine/scene/SceneObject.h"

// What a clip of an Animator can do besides moving things. Each does nothing until it is called. They are for products
// with such clips; our launchpad has none.
namespace hub {

class LaunchpadAnimationHelpers : public engine::Component {
public:
    // Brings it in front of its siblings, or behind them.
    void ChangeSiblingIndex(int index) { assetChild->SetSiblingIndex(index); }
    // Its width alone, as of a card that turns over.
    void SetImageScale(float x) { assetImage->Object().m_LocalScale = {x, assetImage->Object().m_LocalScale.y, 1}; }

    engine::Ref<engine::Picture> assetImage;
    engine::Ref<engine::SceneObject> assetChild;
};

class LaunchpadAnimationEvents : public engine::Component {
public:
    void SetText(std::string text) {
        if (uiText) uiText->SetText(std::move(text));
    }

    // May be none.
    engine::Ref<engine::Label> uiText;
};

}  // namespace hub
