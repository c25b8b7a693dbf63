#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/canvas/Node.h"

namespace hub {

// One app on the learning path: it grows, and then its line fills towards the next one.
class LearningPathIconAnimator : public engine::Component {
public:
    // In seconds.
    struct Times {
        float iconScaleTime;
        float lineFillTime;
    };

    // The last one has no line.
    LearningPathIconAnimator(std::string appIcon, bool isLast) : m_AppIcon(std::move(appIcon)), m_IsLast(isLast) {}

    engine::ui::Node Tree();

    // Makes it unseen again.
    void Initialize(Times times);
    void AnimateAppIcon();
    void BounceIcon() { StartRoutine(Bounce()); }

    // When the line is full.
    std::function<void()> onAnimationComplete;

private:
    void OnDisable() override;

    engine::Routine Grow();
    engine::Routine FillLine();
    engine::Routine Bounce();
    void ScaleIcon(float t);

    std::string m_AppIcon;
    bool m_IsLast;
    engine::Ref<engine::Picture> icon;
    engine::Ref<engine::Picture> border;
    engine::Ref<engine::Picture> connectedLine;
    Times m_Times{};
};

// The learning path, which appears app by app whenever it is shown. Then its caption fades in, and now and then an app
// hops.
class LearningPathFeedbackController : public engine::Component {
public:
    engine::ui::Node Tree();

private:
    void OnEnable() override;
    void Update() override;

    void PlayAnimationSequenceAtIndex();
    engine::Routine FadeInCaption();

    std::vector<engine::Ref<LearningPathIconAnimator>> appIcons;
    engine::Ref<engine::Label> setupText;
    std::size_t animatorIndex = 0;
    bool animationComplete = false;
    // In seconds.
    float bounceTimer = 0;
    float bounceInterval = 5.6f;
};

}  // namespace hub
