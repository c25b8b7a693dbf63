#pragma once

#include <functional>
#include <string>

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Node.h"
#include "engine/canvas/Tween.h"
#include "hub/screens/launchpad/LaunchpadAppItem.h"

namespace hub {

// One app on the reel: its island, with its logo in the sky and a way to learn more while it stands in the middle.
// It watches its own place, so whoever moves the reel need not tell it.
class LaunchpadAppElement : public engine::Component {
public:
    using LearnMoreAction = std::function<void(const std::string& bundleId)>;

    engine::ui::Node Tree();

    // Of the logo and the button, from 0 to 1.
    float alpha() const { return _alpha; }

    void Initialize(const LaunchpadAppItem& item, LearnMoreAction learnMoreAction);
    void OnLearnMoreClicked() { onLearnMore(bundleId); }
    void SetAlpha(float ofButton) { learnMoreButtonCanvasGroup->alpha = ofButton; }
    void KillAnimationRoutine() { animationRoutine.Stop(); }

    // In seconds, from hidden to shown.
    float animDuration = 0.35f;
    // With the new alpha, while the logo comes and goes.
    engine::Event<float> onAnimate;

private:
    void Update() override;

    void SetAlphaOfAll(float value);
    void ShowLogo(bool shown);
    void PlaceLogo(float t);

    engine::Ref<engine::CanvasGroup> learnMoreButtonCanvasGroup;
    engine::Ref<engine::Picture> learnMoreButton;
    engine::Ref<engine::Picture> logo;
    engine::Ref<engine::SceneObject> islandContainer;
    std::string bundleId;
    LearnMoreAction onLearnMore;
    bool logoShowing = false;
    engine::Tween animationRoutine;
    float _alpha = 0;
};

}  // namespace hub
