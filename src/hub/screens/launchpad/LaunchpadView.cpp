/*
 * Shows the home with its reel of apps, and slides it up to uncover a drawer about one of them.
 * After Initalize, the app nearest the middle is read from the reel in each update; it decides
 * which of the two buttons shows and which id OnPlay and OnDownload carry. Opening and closing are
 * both tweens through ShowDrawer, which moves the scroll content and fades one half out and the
 * other in. While they run, neither scrolling nor the drawer's taps are let through, and
 * learnMoreAnimationFinished keeps the opening's own movement from being taken for a wish to
 * close.
 */
#include "hub/screens/launchpad/LaunchpadView.h"

#include "framework/kit/Kit.h"
#include "hub/core/Scenery.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/debug/DebugMenu.h"
#include "hub/screens/profiles/LaunchpadProfileButtonView.h"
#include "hub/screens/profiles/ProfileSheetBehaviour.h"
#include "hub/screens/seasons/LaunchpadSeasonLayer.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

constexpr float kArriveSeconds = 0.2f;
constexpr float kDrawerSeconds = 0.3f;
// How far the home goes up for it.
constexpr float kDrawerHeight = 200;

Node Sky() {
    // clang-format off
    return Seascape({.wide = -116, .upright = -96}, {
        Icon("Sun", "Hub/Sun").At(kCenter, {0, 140}).Size(560, 560).Or(Upright().Offset({0, 110}).Size(350, 350)),
        Icon("Cloud1", "Hub/Cloud1").At({0.1f, 1}, {0, -70}).Pivot(kTopLeft).Size(170, 85)
            .Or(Upright().At({0, 0.9f}, {-24, 0}).Pivot(kTopLeft).Size(110, 55)),
        Icon("Cloud2", "Hub/Cloud2").At({0.91f, 1}, {0, -96}).Pivot(kTopRight).Size(150, 75)
            .Or(Upright().At({0.86f, 0.97f}).Pivot(kTopRight).Size(90, 45)),
    }).With<SeaColoriser>().Set<SeaColoriser>([](SeaColoriser& coloriser) {
        coloriser.sea = Node::Get<Picture>(coloriser.Object(), "Sea");
    });
    // clang-format on
}

// The way on, for the app in the middle. There are two in the same place, of which one shows.
Node Way(Node button) {
    return button.At(kCenter, {0, -308}).Size(300, 88).Or(Upright().Offset({0, -244}).Size(260, 72));
}

}  // namespace

// clang-format off
Node LaunchpadView::Tree() {
    // The handlers read closestAppBundleId when they are clicked, not when the tree is built, so
    // they carry the app that is in the middle by then.
    const Node buttons = Stack("Buttons", {
        Way(PrimaryButton("Play", "launchpad_play", "Icons/Launch"))
            .OnClick([this] { OnPlay(closestAppBundleId); }).Into(playButton),
        Way(SecondaryButton("Download", "launchpad_download", "Icons/Download")).With<FirstFocus>().Hidden()
            .OnClick([this] { OnDownload(closestAppBundleId); }).Into(downloadButton),
    }).Alpha(0).Set<CanvasGroup>([this](CanvasGroup& group) { appReel->buttonGroup = group; });
    const Node corners = Safe({
        Embed<LaunchpadProfileButtonView>("Profile").At(kTopLeft, {16, -16})
            .OnClick([this] { OnProfileButtonClicked(); }),
        RoundButton("Settings", Tone::Secondary, "Icons/Settings", 64).At(kTopRight, {-16, -16})
            .Or(Upright().Size(52, 52)).OnClick(OnGoToSettings),
        RoundButton("Debug", Tone::Paper, "Icons/Report", 48).At(kBottomLeft, {16, 16}).With<DebugOpener>(),
    });
    // The buttons above hand their CanvasGroup to appReel, so that has to be filled first; the
    // reel stands before them here. The home is as high as the view: where that is 800, the
    // content is 1000 and the home 800 of it, which leaves 200 to scroll.
    const Node home = Stack("Home", {
        Embed<LaunchpadAppReel>("AppReel").Alpha(0).Into(appReel),
        Stack("HomeButtons", {buttons, corners}).Alpha(1).Into(homeButtonGroup),
    }).At(kTop).Size(kAll, kAll - kDrawerHeight).Alpha(1).Into(homeCanvasGroup);
    const Node drawer = Embed<LaunchpadLearnMore>("LearnMore").At(kBottom, {0, -52}).Size(1000, 540)
        .Or(Upright().Offset({0, -52}).Size(375, 580)).Alpha(0).Hidden()
        .Into(learnMore).Into(learnMoreButtonGroup);
    return ScreenLayer("Launchpad", {
        Scroll("Pages", Stack("Content", {Sky(), SeasonLayer(), home, drawer}).Height(kAll + kDrawerHeight))
            .Into(verticalScrollRect),
        Embed<ProfileSheetBehaviour>("ProfileSheet").Hidden().Into(profileSheet),
    });
}
// clang-format on

void LaunchpadView::Initalize(LaunchpadAppReel::Apps items) {
    appReel->Initalize(std::move(items));
    // The id in the event is not used, as the drawer tells about the app that the reel has in the
    // middle.
    appReel->OnLearnMore.Add(*this, [this](const std::string&) { OpenLearnMoreDrawer(appReel->GetClosestApp()); });
    learnMore->OnPlay.Add(*this, [this] { OnPlay(closestAppBundleId); });
    learnMore->OnDownload.Add(*this, [this] { OnDownload(closestAppBundleId); });
    learnMore->OnClose.Add(*this, [this] { OnCloseLearnMore(); });
    // The home can't be scrolled by hand. Only a drawer that has finished opening turns this on.
    verticalScrollRect->vertical = false;
    verticalScrollRect->onValueChanged.Add(*this, [this](Vector2 position) { OnScrollRectMoved(position); });
    // Set after the reel has its apps, because from here on Update asks it for the closest one.
    initalized = true;
    // A quick finger is there before the next update.
    UpdateButtons();
    Tween(*this, kArriveSeconds, Easing::QuadEaseOut,
          [this](float t) { Node::Get<CanvasGroup>(appReel->Object()).alpha = t; });
}

void LaunchpadView::Update() {
    if (initalized) UpdateButtons();
}

// Asks anew in each update instead of waiting for an event, so the buttons follow the reel as it
// moves and also a changed answer about whether the app is installed.
void LaunchpadView::UpdateButtons() {
    closestAppBundleId = appReel->GetClosestApp().CurrentPlatformUri();
    const bool isInstalled = appReel->GetAppState(closestAppBundleId);
    downloadButton->SetActive(!isInstalled);
    playButton->SetActive(isInstalled);
}

void LaunchpadView::OnGoToSettings() {
    TovariFamilyManager::Instance()->GoToSettings(SettingsOrigin::Launchpad);
}

void LaunchpadView::OnProfileButtonClicked() {
    OnProfileSelected();
    KillAnimation();
    profileSheet->Object().SetActive(true);
    Node::Get<Animator>(profileSheet->Object()).SetBool(ProfileSheetBehaviour::IsVisible, true);
}

// --- The drawer

void LaunchpadView::OpenLearnMoreDrawer(const LaunchpadAppItem& app) {
    learnMore->SetAppInfo(app, appReel->GetAppState(app.CurrentPlatformUri()));
    learnMore->Object().SetActive(true);
    // The home takes no taps from here until the closing tween has ended.
    homeCanvasGroup->blocksRaycasts = false;
    SetDrawerTouchable(false);
    // The app is captured by value, since the tween goes on after this call and the reference may
    // not. The lines after the check for 1 run at the end alone.
    drawerAnim = Tween(*this, kDrawerSeconds, Easing::Linear, [this, app](float t) {
        ShowDrawer(t, kDrawerHeight);
        if (t < 1) return;
        SetDrawerTouchable(true);
        learnMoreAnimationFinished = true;
        learnMore->LazyLoadImages(app);
    });
}

void LaunchpadView::OnCloseLearnMore() {
    learnMore->DropImages();
    SetDrawerTouchable(false);
    // The parent may have scrolled part of the way back, so closing starts from where the content
    // is: from 30, say, instead of jumping to 200 first.
    const float height = verticalScrollRect->Content().Offset().y;
    drawerAnim = Tween(*this, kDrawerSeconds, Easing::Linear, [this, height](float t) {
        ShowDrawer(1 - t, height);
        if (t < 1) return;
        homeCanvasGroup->blocksRaycasts = true;
        learnMoreAnimationFinished = false;
        learnMore->Object().SetActive(false);
    });
}

void LaunchpadView::OnScrollRectMoved(Vector2 position) {
    constexpr float kNearlyClosed = 0.85f;
    // position.y grows towards the home, so scrolling nearly all the way back closes the drawer.
    // The flag rules out the opening. It stays set while the drawer closes, so the check of the
    // tween is what keeps that movement from starting another closing.
    if (learnMoreAnimationFinished && position.y >= kNearlyClosed && !drawerAnim.IsRunning()) OnCloseLearnMore();
}

void LaunchpadView::ShowDrawer(float t, float height) {
    // The home's buttons make room before the drawer's arrive.
    constexpr float kFadedAt = 0.3f;
    // At 0.15 the home's buttons are at half their alpha, and from 0.3 on they are gone. With 0.3
    // seconds for the whole way, that takes the first 0.09 seconds of opening and the last 0.09 of
    // closing.
    const float fade = 1 - Clamp01(t / kFadedAt);
    appReel->SetLaunchButtonAlpha(fade);
    homeButtonGroup->alpha = fade;
    appReel->SetButtonAlpha(fade);
    learnMoreButtonGroup->alpha = t;
    // The tween is linear, so that the fades keep to its time, and the easing is added here for
    // the movement alone. A quarter of the way at a height of 200 gives 2 * 0.25 * 0.25 * 200 =
    // 25.
    const float y = Interpolation::Interpol(Easing::QuadEaseInOut, t, 0, height, 1);
    verticalScrollRect->Content().SetOffset({0, y});
}

// Scrolling and the drawer's taps go on and off together, so that neither a finger nor the close
// button gets in the way of a running tween.
void LaunchpadView::SetDrawerTouchable(bool touchable) {
    verticalScrollRect->vertical = touchable;
    learnMoreButtonGroup->blocksRaycasts = touchable;
}

}  // namespace hub
