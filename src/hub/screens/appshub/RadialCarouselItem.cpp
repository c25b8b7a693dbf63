#include "hub/screens/appshub/RadialCarouselItem.h"

#include <cmath>

#include "engine/canvas/Canvas.h"
#include "framework/kit/Kit.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

// The measures of the ride are in tenths of the scene's height.
float WorldX(CanvasRect& rect) {
    constexpr float kUnits = 76.8f;
    CanvasRect& canvas = rect.GetCanvas()->GetRect();
    return (rect.RectIn(canvas).Center().x - canvas.Width() / 2) / kUnits;
}

}  // namespace

// clang-format off
Node RadialCarouselItem::Tree() {
    const auto above = [](Node node, float height) { return node.At(kBottom, {0, height}); };
    return Stack("Island", {
        above(Icon("Logo", m_Item.logo), 3270).Size(400, 112).Into(logo).Add({
            Text("Included", Type(FontFace::Title, 24, 24)).Tint(kPaper).At(kBottom, {0, -30}).Size(300, 32)
                .Into(includedText),
        }),
        above(Icon("Picture", m_Item.island), 2900).Size(490, 350).Into(island),
        above(Icon("Present", "Hub/Planet/Present"), 2900).Size(490, 350).Hidden().Into(present),
        above(Icon("Go", "Kit/RoundPrimary").Add({Sign("Sign", "Icons/Launch", 64, kPaper).At(kCenter, {0, 3})}), 2780)
            .Size(104, 104).Into(playButton),
    }).At(kBottom).Size(0, 0).PassThrough();
}
// clang-format on

void RadialCarouselItem::Initialize(CanvasRect& referenceItem, bool isAppInstalled) {
    linearCarouselReferenceItem = referenceItem;
    present->Object().SetActive(!isAppInstalled);
    island->Object().SetActive(isAppInstalled);
    buttonTarget = isAppInstalled ? island : present;
    includedText->SetText(isAppInstalled ? "" : "Tap to install");
}

void RadialCarouselItem::Start() {
    logoInitialPosition = logo->Offset();
}

void RadialCarouselItem::Update() {
    constexpr float kItemXPosToAngleRatio = 1.3f;
    constexpr float kScaleOverDistanceRatio = 2;
    constexpr float kLogoYMovement = 400;
    if (!linearCarouselReferenceItem) return;
    const Canvas& canvas = *linearCarouselReferenceItem->GetCanvas();
    const float spacing = kItemXPosToAngleRatio + 1 - canvas.ReferenceSize().x / canvas.GetRect().Width();
    const float x = WorldX(*linearCarouselReferenceItem);
    Object().m_LocalRotation = -x * spacing;

    const float away = std::abs(x) / kScaleOverDistanceRatio;
    const float scale = std::max(0.0f, 1 - away);
    logo->Object().m_LocalScale = playButton->m_LocalScale = {scale, scale, 1};
    logo->SetOffset(logoInitialPosition - Vector2{0, kLogoYMovement * std::min(kLogoYMovement, away)});
}

}  // namespace hub
