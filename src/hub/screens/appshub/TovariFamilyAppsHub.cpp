#include "hub/screens/appshub/TovariFamilyAppsHub.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>

#include "framework/analytics/AppInfoUtility.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/Kit.h"
#include "hub/core/HubTexts.h"
#include "hub/core/ScreenOrientationUtility.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/appshub/AppsHubSky.h"
#include "hub/screens/launchpad/FamilyCatalogue.h"
#include "hub/screens/launchpad/TovariFamilyManagerAppSwitchExtension.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

constexpr int kStars = 36;
// How far the planet's middle lies below the screen.
constexpr float kRadius = 2740;
// With which the sky ends.
constexpr Color kHaze = Color::FromHex(0xf7c4a8);

Node Stars() {
    Nodes stars;
    for (int i = 0; i < kStars; ++i) {
        // This sequence never puts two of them close together.
        const Vector2 place{std::fmod(0.7549f * static_cast<float>(i), 1.0f),
                            std::fmod(0.5698f * static_cast<float>(i), 1.0f)};
        stars.push_back(Icon("Star", "Hub/Planet/Star").At(place).Pivot(kCenter).Size(14, 14).With<SmallStar>());
    }
    return Stack("Stars", std::move(stars)).At(kTop).Size(kAll, Percent(55));
}

Node NearCloud(float angle) {
    return Stack("Near", {Icon("Cloud", "Hub/Planet/Cloud1").At(kBottom, {0, 3070}).Size(220, 110)})
        .At(kBottom, {0, -kRadius})
        .Size(0, 0)
        .Turned(angle)
        .With<RadialCloud>();
}

}  // namespace

// clang-format off
Node TovariFamilyAppsHubView::Tree() {
    return Layer("AppsHub", depth::kHostScreen, {
        Stack("Ground").Plate({"Hub/Dusk"}).Fill({0, 0, 130}),
        // On a very wide screen, the planet's rim sinks below that.
        Stack("Haze").Plate({.tint = kHaze}).At(kBottom).Size(kAll, 131),
        Stars(),
        Icon("Far", "Hub/Planet/Cloud2").At(kTopLeft, {60, -200}).Size(170, 85).With<LinearCloud>(),
        Icon("Far", "Hub/Planet/Cloud3").At(kTopRight, {-110, -130}).Size(130, 65).With<LinearCloud>(),
        NearCloud(-11), NearCloud(5), NearCloud(14),
        Icon("Planet", "Hub/Planet/Cap").At(kBottom).Size(2736, 320),
        Stack("Islands").At(kBottom, {0, -kRadius}).Size(0, 0).Into(m_Islands),
        Carousel("Carousel").Fill().Into(linearCarousel),
        RoundButton("Back", Tone::Paper, "Icons/Back", 64).At(kTopLeft, {16, -16}).Or(Upright().Size(84, 84))
            .OnClick(onClose),
    // One layout for both shapes: an upright screen shows one island, and the rim of the next.
    }).Fill().Set<Canvas>([](Canvas& canvas) { canvas.SetReferenceSize({1024, 768}, {640, 768}); });
}
// clang-format on

void TovariFamilyAppsHubView::Start() {
    for (LinearCloud* cloud : Object().GetComponentsInChildren<LinearCloud>()) cloud->snapList = linearCarousel;
    for (RadialCloud* cloud : Object().GetComponentsInChildren<RadialCloud>()) cloud->snapList = linearCarousel;
    const auto& analytics = TovariFamilyManager::Instance()->Analytics;
    if (analytics) analytics->LogEvent("Reach AppsHub");
}

void TovariFamilyAppsHubView::Initialize(std::vector<LaunchpadAppItem> items) {
    const auto isRunning = [](const LaunchpadAppItem& item) {
        return item.CurrentPlatformUri() == framework::AppInfoUtility::GetBundleId();
    };
    const auto running = std::ranges::find_if(items, isRunning);
    if (running != items.end()) std::rotate(items.begin(), running, running + 1);
    for (LaunchpadAppItem& item : items) AddItem(std::move(item));
}

void TovariFamilyAppsHubView::AddItem(LaunchpadAppItem item) {
    constexpr float kMargin = 175;
    constexpr Color kPressed = Color::Gray(0.85f);
    const auto app = std::make_shared<AppHubItem>(AppHubItem{item});
    itemData.push_back(app);
    Mount(Embed<RadialCarouselItem>("Island", item).Into(app->radialItem), *m_Islands);

    // Unseen, and as wide as the way to the next one.
    const std::string name = fmt::format("item_{}", itemData.size() - 1);
    const Node area = Stack("Area").Plate({.tint = Color::Clear()}).At(kCenter).Size(520, kAll);
    SceneObject& button = Mount(Stack(name, {area}).Size(170, kAll - 200).OnClick([this, app] { OnItemClick(*app); }),
                                linearCarousel->Content().Object());
    const bool isInstalled =
        TovariFamilyManagerAppSwitchExtension::IsAppInstalled(*TovariFamilyManager::Instance(), item);
    app->radialItem->Initialize(linearCarousel->AddItem(CanvasRect::Of(button), kMargin, kMargin), isInstalled);
    Node::Get<Button>(button).onStateShown.Add(*this, [app, kPressed](ControlState state) {
        app->radialItem->ButtonTarget().color = state.pressed ? kPressed : Color::White();
    });
}

void TovariFamilyAppsHubView::OnItemClick(const AppHubItem& app) {
    CanvasRect* const item = app.radialItem->LinearCarouselReferenceItem();
    if (item != linearCarousel->NearestItem()) return linearCarousel->SnapTo(*item);
    TovariFamilyManagerAppSwitchExtension::OpenApp(*TovariFamilyManager::Instance(), app, [this] { onClose(); });
}

// --- The scene

Task<> TovariFamilyAppsHubController::Open() {
    co_await ScreenOrientationUtility::ForceLandscape();
    view->Initialize(items);
    view->onClose.Add(*this, [] { TovariFamilyManager::Instance()->GoToGame(true); });
}

namespace {

const SceneEntry entry{"TovariFamilyAppsHub", [](Scene& scene) {
                           UseHubTexts(scene);
                           auto& controller =
                               scene.CreateObject("Controller").AddComponent<TovariFamilyAppsHubController>();
                           controller.items = FamilyCatalogue::Load().appItems;
                           Mount(Embed<TovariFamilyAppsHubView>("AppsHub").Into(controller.view), scene);
                           Mount(FocusRing::Layer(), scene);
                       }};

}  // namespace

}  // namespace hub
