#include "hub/screens/launchpad/LaunchpadAppElement.h"

#include <cmath>

#include "framework/kit/Kit.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node LaunchpadAppElement::Tree() {
    return Stack("App", {
        // Behind the island, from which the logo rises.
        Stack("LogoSeat", {
            Icon("Logo").At(kCenter).Size(500, 140).Or(Upright().Size(330, 92)).Into(logo),
        }).At(kCenter, {0, 356}).Size(0, 0).Or(Upright().Offset({0, 284})),
        Stack("Island").At(kCenter, {0, 8}).Size(588, 420).Or(Upright().Offset({0, -10}).Size(329, 235))
            .Into(islandContainer),
        WordButton("LearnMore", Tone::Tinted, "launchpad_learn_more", "Icons/Info").At(kCenter, {0, -222})
            .Size(kFit, 52).MinWidth(220).Or(Upright().Offset({0, -156}).Height(48).MinWidth(200))
            .Alpha(0).OnClick([this] { OnLearnMoreClicked(); })
            .Into(learnMoreButton).Into(learnMoreButtonCanvasGroup),
    });
}
// clang-format on

void LaunchpadAppElement::Initialize(const LaunchpadAppItem& item, LearnMoreAction learnMoreAction) {
    bundleId = item.CurrentPlatformUri();
    onLearnMore = std::move(learnMoreAction);
    learnMoreButton->color = item.learnMoreButtonColor;
    logo->SetPicture(item.logo);
    Mount(Icon("Picture", item.island).Fill(), *islandContainer);
    SetAlphaOfAll(0);
    PlaceLogo(0);
    learnMoreButtonCanvasGroup->blocksRaycasts = false;
}

void LaunchpadAppElement::SetAlphaOfAll(float value) {
    _alpha = Clamp01(value);
    logo->color.a = _alpha;
    SetAlpha(_alpha);
}

void LaunchpadAppElement::Update() {
    constexpr float kNear = 0.99f;
    constexpr float kAway = 0.94f;
    CanvasRect& self = CanvasRect::Of(Object());
    CanvasRect& reel = *self.Parent();
    const float fromMiddle = std::abs(reel.Offset().x + self.Offset().x);
    const float closeness = 1 - Clamp01(DivideOr(fromMiddle, reel.Width(), 0));
    if (logoShowing ? closeness < kAway : closeness > kNear) ShowLogo(!logoShowing);
}

void LaunchpadAppElement::ShowLogo(bool shown) {
    logoShowing = shown;
    learnMoreButtonCanvasGroup->blocksRaycasts = shown;
    const float from = _alpha;
    const float to = shown ? 1 : 0;
    animationRoutine = Tween(*this, std::abs(to - from) * animDuration, Easing::Linear, [this, from, to](float t) {
        SetAlphaOfAll(Lerp(from, to, t));
        onAnimate(_alpha);
        PlaceLogo(_alpha);
    });
}

void LaunchpadAppElement::PlaceLogo(float t) {
    CanvasRect& rect = logo->GetRect();
    rect.SetOffset({rect.Offset().x, -220 + 135 * t});
    const float scale = 0.25f + 0.75f * t;
    logo->Object().m_LocalScale = {scale, scale, scale};
}

}  // namespace hub
