#include "hub/screens/settings/LearningPathFeedbackController.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/kit/Kit.h"
#include "hub/screens/launchpad/FamilyCatalogue.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

constexpr LearningPathIconAnimator::Times kTimes{.iconScaleTime = 0.3f, .lineFillTime = 0.35f};

// The pictures of as many apps as fit side by side. The path leads to this one.
std::vector<std::string> AppsOnThePath() {
    constexpr std::size_t kMostOthers = 4;
    std::vector<std::string> icons;
    std::string ours;
    for (const LaunchpadAppItem& app : FamilyCatalogue::Load().appItems) {
        if (app.CurrentPlatformUri() == framework::AppInfoUtility::GetBundleId()) {
            ours = app.appIcon;
        } else if (icons.size() < kMostOthers) {
            icons.push_back(app.appIcon);
        }
    }
    if (!ours.empty()) icons.push_back(ours);
    return icons;
}

void SetScale(SceneObject& object, float scale) {
    object.m_LocalScale = {scale, scale, scale};
}

}  // namespace

// --- One app

Node LearningPathIconAnimator::Tree() {
    Node app = Stack("App", {Icon("Border", "Hub/Path/Border").Fill().Into(border),
                             Icon("Icon", m_AppIcon).Fill(12).Or(Upright().Fill(5)).Into(icon)});
    if (m_IsLast) return app;
    return app.Add({Stack("Line")
                        .Plate({"Hub/Path/Line"})
                        .At(kRight, {56, 0})
                        .Size(56, 14)
                        .Or(Upright().Offset({14, 0}).Size(16, 4))
                        .Into(connectedLine)});
}

void LearningPathIconAnimator::Initialize(Times times) {
    m_Times = times;
    border->color.a = 0;
    SetScale(icon->Object(), 0);
}

void LearningPathIconAnimator::AnimateAppIcon() {
    if (connectedLine) StartRoutine(FillLine());
    StartRoutine(Grow());
}

Routine LearningPathIconAnimator::Grow() {
    constexpr float kAhead = 0.15f;
    for (float t = border->color.a; t < 1;) {
        t += Time::DeltaTime() / m_Times.iconScaleTime;
        border->color.a = Clamp01(t);
        ScaleIcon(t + kAhead);
        co_yield NextStep{};
    }
}

void LearningPathIconAnimator::ScaleIcon(float t) {
    SetScale(icon->Object(), 0.45f + 0.55f * Clamp01(t));
}

Routine LearningPathIconAnimator::FillLine() {
    for (float filled = 0; filled <= 1; filled += Time::DeltaTime() / m_Times.lineFillTime) {
        connectedLine->fillAmount = filled;
        co_yield NextStep{};
    }
    connectedLine->fillAmount = 1;
    if (onAnimationComplete) onAnimationComplete();
}

Routine LearningPathIconAnimator::Bounce() {
    constexpr float kBounceTime = 0.25f;
    constexpr float kStretched = 1.05f;
    SceneObject& app = icon->Object();
    app.m_LocalRotation = Random::Range(-3.5f, 3.5f);
    for (float time = 0; time < kBounceTime;) {
        time += Time::DeltaTime();
        SetScale(app, Lerp(app.m_LocalScale.x, kStretched, time / kBounceTime));
        co_yield NextStep{};
    }
    co_yield WaitForSeconds{0.09f};
    SetScale(app, 1);
    app.m_LocalRotation = 0;
}

void LearningPathIconAnimator::OnDisable() {
    if (icon) icon->Object().m_LocalRotation = 0;
    if (border) border->color.a = 0;
    if (connectedLine) connectedLine->fillAmount = 0;
}

// --- The path

Node LearningPathFeedbackController::Tree() {
    Nodes apps;
    const std::vector<std::string> icons = AppsOnThePath();
    for (const std::string& icon : icons) {
        apps.push_back(Embed<LearningPathIconAnimator>(icon.substr(icon.rfind('/') + 1), icon, &icon == &icons.back())
                           .Size(144, 144)
                           .Or(Upright().Size(62, 62))
                           .Into(appIcons));
    }
    return Stack("Path", {Text("Caption", kBody, "learning_path_message")
                              .Tint(kPaper)
                              .At(kCenter, {0, 176})
                              .Size(900, 64)
                              .Or(Upright().Offset({0, 160}).Size(320, 80))
                              .Into(setupText),
                          Row("Apps", {.gap = 52}, apps).At(kCenter, {0, 10}).Or(Upright().Gap(12).Offset({0, 40}))});
}

void LearningPathFeedbackController::OnEnable() {
    animatorIndex = 0;
    animationComplete = false;
    setupText->SetColor(kPaper.WithAlpha(0));
    for (const auto& app : appIcons) {
        app->Initialize(kTimes);
        app->onAnimationComplete = [this] { PlayAnimationSequenceAtIndex(); };
    }
    PlayAnimationSequenceAtIndex();
}

void LearningPathFeedbackController::PlayAnimationSequenceAtIndex() {
    appIcons[animatorIndex++]->AnimateAppIcon();
    if (animatorIndex == appIcons.size()) StartRoutine(FadeInCaption());
}

Routine LearningPathFeedbackController::FadeInCaption() {
    constexpr float kFadeTime = 0.55f;
    constexpr float kReadTime = 0.25f;
    co_yield WaitForSeconds{0.25f};
    for (float alpha = 0; alpha <= 1 + kReadTime; alpha += Time::DeltaTime() / kFadeTime) {
        setupText->SetColor(kPaper.WithAlpha(Clamp01(alpha)));
        co_yield NextStep{};
    }
    animationComplete = true;
}

void LearningPathFeedbackController::Update() {
    if (!animationComplete) return;
    bounceTimer += Time::DeltaTime();
    if (bounceTimer < bounceInterval) return;
    // All but the last, which is where the path leads.
    appIcons[static_cast<std::size_t>(Random::Range(0, static_cast<int>(appIcons.size()) - 1))]->BounceIcon();
    bounceTimer = 0;
    bounceInterval = Random::Range(0.6f, 1.5f);
}

}  // namespace hub
