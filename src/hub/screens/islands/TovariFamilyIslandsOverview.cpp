/*
 * Builds the overview of islands where a family chooses who plays, and drives it by three
 * animations whose poses are computed from the elapsed seconds. Start picks QuickOverview for a
 * new family with fewer than two profiles, and otherwise ShowOverview, after which a child's
 * button or the play button triggers OpenLaunchpad. QuickOverview and OpenLaunchpad both end in
 * OnIslandDisappeared, which goes to the game or the launchpad depending on skipLaunchpad. Taps
 * are blocked until the controls begin to appear, and again once the way on has begun.
 */
#include "hub/screens/islands/TovariFamilyIslandsOverview.h"

#include "framework/kit/Kit.h"
#include "hub/core/HubTexts.h"
#include "hub/core/Scenery.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/screens/islands/FloatingCloud.h"
#include "hub/screens/launchpad/FamilyCatalogue.h"
#include "hub/screens/profiles/ProfileLaunchpadButton.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;
using profiles::ProfilePtr;

namespace {

// How long the islands take to come and to go, and stay in between when nobody has to choose.
constexpr float kIslandSeconds = 0.6f;
// Longer than kIslandSeconds by 0.3 seconds, in which Arrive fades in the controls.
constexpr float kArriveSeconds = 0.9f;
// From this number on, the bank "Many" takes the place of "Few", and an upright screen hides the
// other islands.
constexpr int kManyChildren = 4;
// How far below its place the cloud bank starts in Arrive and ends in Leave.
constexpr float kHighestBank = 380;

// How far the horizon sinks on the way to the launchpad.
float SinkIn(Shape shape) {
    return shape == Shape::Wide ? 154 : 184;
}

// The eased share of a movement that lasts from one second to another.
float Part(float seconds, float from, float to, Easing easing = Easing::QuadEaseOut) {
    // Clamped, so the result stays 0 before the start and 1 after the end, and poses can call this
    // at any second of their clip. From 0.2 to 0.7, second 0.45 is half way before easing. The two
    // ends must differ, as their distance is the divisor.
    return Interpolation::Interpol(easing, Clamp01((seconds - from) / (to - from)), 0, 1, 1);
}

AnimationClip Clip(float length, std::function<void(float seconds)> pose, std::function<void()> onEnd = {}) {
    return {.seconds = length,
            .pose = [length, pose](SceneObject&, float t) { pose(t * length); },
            .onEnd = std::move(onEnd)};
}

// From the middle of the screen: a share of its width to the right, and units up.
Node Beside(Node node, float right, float up) {
    return node.At({0.5f + right, 0.5f}, {0, up}).Pivot(kCenter);
}

// Round ours there is room for four, beginning with the first apps'. An upright screen has room for one at each side.
struct Spot {
    float right;
    float up;
    Vector2 size;
};
constexpr Spot kSpots[] = {
    {-0.37f, 14, {266, 190}}, {0.28f, 188, {224, 160}}, {-0.28f, 188, {224, 160}}, {0.37f, 14, {266, 190}}};

Node Island(const LaunchpadAppItem& app) {
    return Icon(app.iOSBundleId, app.island);
}

Nodes IslandsAround(const FamilyCatalogue& catalogue) {
    Nodes islands;
    for (const LaunchpadAppItem& app : catalogue.appItems) {
        // Our own app is recognised by its address, not by its contents. The loop therefore has to
        // go over references, and Own has to return an element of this same list, or our island
        // would appear twice. Apps beyond the number of spots are left out.
        if (&app == &catalogue.Own() || islands.size() == std::size(kSpots)) continue;
        const auto& [right, up, size] = kSpots[islands.size()];
        // Upright, only the side is taken from the spot: copysign turns -0.37 into -0.32 and 0.28
        // into 0.32. The first two islands thus stand left and right at the same height, and the
        // third and fourth, which would cover them, are absent.
        Node upright = Beside(Upright(), std::copysign(0.32f, right), 186).Size(140, 100);
        if (islands.size() >= 2) upright.Absent();
        islands.push_back(Beside(Island(app), right, up).Size(size.x, size.y).Or(upright));
    }
    return islands;
}

Node Sky() {
    constexpr Color kHighSky = Color::FromHex(0x7cc5e4);
    // clang-format off
    return Seascape({.wide = -170, .upright = -180}, {
        // Comes into sight as the horizon sinks.
        Stack("HighSky").Plate({.tint = kHighSky}).At(kTop, {0, -1}).Pivot(kBottom).Size(kAll, 200),
        Icon("Sun", "Hub/Sun").At(kCenter, {0, 176}).Size(380, 380).Or(Upright().Offset({0, 190}).Size(260, 260)),
    });
    // clang-format on
}

Node Clouds() {
    // clang-format off
    return Stack("Clouds", {
        Icon("Cloud1", "Hub/Cloud1").At(kTopLeft, {272, -24}).Pivot(kTopRight).Size(170, 85).With<FloatingCloud>(9)
            .Or(Upright().At({0, 0.92f}, {90, 0}).Pivot(kTopRight).Size(100, 50)),
        Icon("Cloud2", "Hub/Cloud2").At(kTopLeft, {901, -10}).Pivot(kTopRight).Size(150, 75).With<FloatingCloud>(6)
            .Or(Upright().At({0, 0.89f}, {395, 0}).Pivot(kTopRight).Size(90, 45)),
        Icon("Cloud3", "Hub/Cloud3").At(kTopLeft, {70, -128}).Pivot(kTopRight).Size(100, 50).With<FloatingCloud>(4)
            .Or(Upright().At({0, 0.84f}, {262, 0}).Pivot(kTopRight).Size(70, 35)),
    }).PassThrough();
    // clang-format on
}

}  // namespace

// clang-format off
Node TovariFamilyIslandsOverview::Tree() {
    const auto leave = [this] { OnIslandDisappeared(); };
    const FamilyCatalogue catalogue = FamilyCatalogue::Load();
    const Node others = Stack("Others", {
        Beside(Icon("Balloon", "Hub/Overview/Balloon"), -0.44f, 256).Size(54, 84).Or(Upright().Absent()),
        Beside(Icon("Gulls", "Hub/Overview/Gulls"), 0.43f, 250).Size(72, 40).Or(Upright().Absent()),
    }).Add(IslandsAround(catalogue)).Into(m_OtherIslands);
    Node own = Beside(Island(catalogue.Own()), 0, 100).Size(490, 350).Or(Beside(Upright(), 0, 40).Size(350, 250));
    // The islands, the container and the settings start at alpha 0 and wait for the code below to
    // show them. The logo is there from the first frame and only fades on the way out.
    return Layer("Islands", depth::kHostScreen, {
        Sky().Into(m_Scenery).Into(m_Sun, "Weather/Sun"),
        Clouds(),
        Stack("Islands", {others, own.Into(m_OwnIsland)}).Alpha(0).Into(m_Islands)
            .OnShape([this](SceneObject&, Shape shape) { ArrangeIslands(shape); }),
        Icon("Logo", catalogue.Own().logo).At(kTop, {0, -8}).Size(350, 98).Or(Upright().Offset({0, -14}).Size(218, 61))
            .Alpha(1).Into(m_Logo),
        Stack("Bank", {CloudBank("Few").Hidden(), CloudBank("Many").Hidden()}).PassThrough().Into(cloudsContainer),
        Stack("Container", {
            Scroll("ScrollView", Column("Who", {.gap = 8}, {
                Text("Title", Type(FontFace::Title, 32, 24), "who_plays_title"),
                Grid("Children", {.gap = 16, .cell = {144, 168}})
                    .Or(Upright().AsGrid({.gap = 10, .cell = {104, 124}}).MaxWidth(340))
                    .Into(m_ButtonsHolder),
            })).At(kBottom, {0, 16}).Width(kAll).MaxHeight(240).Or(Upright().MaxHeight(310)).Into(m_ScrollView),
            PrimaryButton("Play", "launchpad_play", "Icons/Launch").At(kBottom, {0, 92}).Size(300, 88)
                .Or(Upright().Offset({0, 72}).Size(260, 72)).Hidden().Into(playButton)
                .OnClick([this] { TransitionToLaunchpad(); }),
        }).Alpha(0).Into(m_Container),
        Safe({RoundButton("Settings", Tone::Secondary, "Icons/Settings", 64).At(kTopRight, {-16, -16})
            .Or(Upright().Size(52, 52)).OnClick(OnGoToSettings)}).Alpha(0).Into(m_Settings),
    }).Fill()
        .Animate("ShowOverview", Clip(kArriveSeconds, [this](float seconds) { Arrive(seconds); }))
        .Animate("OpenLaunchpad", Clip(kIslandSeconds, [this](float seconds) { Leave(seconds); }, leave))
        .Animate("QuickOverview", Clip(3 * kIslandSeconds, [this](float seconds) {
            // Three stretches of 0.6 seconds: the islands come, stand still because ShowIslands is
            // clamped after its end, and leave from 1.2 on. At second 1.5, Leave gets 0.3.
            seconds < 2 * kIslandSeconds ? ShowIslands(seconds) : Leave(seconds - 2 * kIslandSeconds);
        }, leave))
        .Into(canvasAnimator);
}
// clang-format on

void TovariFamilyIslandsOverview::Start() {
    manager = TovariFamilyManager::Instance();
    SetTouchable(false);
    const std::vector<ProfilePtr> children = manager->ProfileManager->Profiles();
    m_HasManyChildren = std::ssize(children) >= kManyChildren;
    // The shape callback may have arranged the islands before the number of children was known, so
    // this is done again now that m_HasManyChildren is set.
    ArrangeIslands(m_Scenery->GetShape());
    // The limit itself still counts as new: with a setting of 3, a session count of 3 takes the
    // short way and 4 doesn't.
    const bool isNew = manager->Session->Data.sessionCount <= manager->Settings->sessionsBeforeShowingAppsHub;
    if (children.size() < 2 && isNew) {
        skipLaunchpad = true;
        m_Container->Object().SetActive(false);
        return canvasAnimator->SetTrigger("QuickOverview");
    }
    cloudsContainer->Object().FindChild(m_HasManyChildren ? "Many" : "Few")->SetActive(true);
    const bool choose = children.size() > 1;
    // With one profile or none there is nothing to choose, so the play button takes the place of
    // the list. It leaves the current profile as it is.
    m_ScrollView->SetActive(choose);
    playButton->SetActive(!choose);
    for (const ProfilePtr& child : children) {
        if (choose) ShowChild(child);
    }
    canvasAnimator->SetTrigger("ShowOverview");
}

void TovariFamilyIslandsOverview::ShowChild(const ProfilePtr& child) {
    auto& button =
        Node::Get<ProfileLaunchpadButton>(Mount(Embed<ProfileLaunchpadButton>(child->Nickname()), *m_ButtonsHolder));
    button.SetProfile(child, false);
    // The child becomes current before the transition starts, so the choice is already made when
    // the launchpad opens.
    button.setOnClickListener([this, child] {
        manager->ProfileManager->SetCurrent(child);
        TransitionToLaunchpad();
    });
}

// Beside many children, an upright screen has room for our own island only.
void TovariFamilyIslandsOverview::ArrangeIslands(Shape shape) {
    const bool isCrowded = m_HasManyChildren && shape == Shape::Upright;
    m_OtherIslands->SetActive(!isCrowded);
    // Only the upright offset is changed, and 40 is the value from Tree, so a call without a crowd
    // restores the first layout. The scale below isn't bound to a shape, which is why it has to go
    // back to 1 when the screen is turned wide.
    m_OwnIsland->SetOffset({0, isCrowded ? 136.0f : 40.0f}, Shape::Upright);
    const float scale = isCrowded ? 0.86f : 1;
    m_OwnIsland->Object().m_LocalScale = {scale, scale, 1};
}

// --- On

void TovariFamilyIslandsOverview::TransitionToLaunchpad() {
    // Keeps a second tap from triggering the transition again while the islands leave.
    SetTouchable(false);
    // A tap is possible from second 0.6 on, while ShowOverview still runs. Its pose would compete
    // with Leave for the same alphas and offsets and make the controls touchable again.
    canvasAnimator->Stop();
    canvasAnimator->SetTrigger("OpenLaunchpad");
}

void TovariFamilyIslandsOverview::OnIslandDisappeared() {
    // Whoever comes back from creating a child finds no other way on.
    m_Settings->alpha = 1;
    m_Settings->blocksRaycasts = true;
    if (skipLaunchpad) {
        manager->GoToGame(false);
    } else {
        manager->GoToLaunchpadMenu(false);
    }
}

void TovariFamilyIslandsOverview::OnGoToSettings() {
    TovariFamilyManager::Instance()->GoToSettings(SettingsOrigin::IslandsOverview);
}

void TovariFamilyIslandsOverview::SetTouchable(bool touchable) {
    m_Container->blocksRaycasts = m_Settings->blocksRaycasts = touchable;
}

// --- The animations

void TovariFamilyIslandsOverview::ShowIslands(float seconds) {
    const float t = Part(seconds, 0, kIslandSeconds);
    m_Islands->alpha = t;
    const float scale = Lerp(0.9f, 1, t);
    m_Islands->Object().m_LocalScale = {scale, scale, 1};
}

void TovariFamilyIslandsOverview::Arrive(float seconds) {
    ShowIslands(seconds);
    // The bank rises between seconds 0.2 and 0.7. At 0.45 the eased share is 0.75, so it is still
    // 95 units below its place. The controls follow from 0.6 on, when the islands are complete.
    cloudsContainer->SetOffset({0, -kHighestBank * (1 - Part(seconds, 0.2f, 0.7f))});
    m_Container->alpha = m_Settings->alpha = Part(seconds, 0.6f, kArriveSeconds);
    // Nobody taps what isn't there yet.
    SetTouchable(m_Container->alpha > 0);
}

// The controls and the logo are gone after 0.15 seconds, while the islands stay opaque until 0.4,
// so that one sees them grow and sink. Half way, at 0.3, the eased share is 0.25: the bank is 95
// units down, the islands 30, and their scale is 1.0625.
void TovariFamilyIslandsOverview::Leave(float seconds) {
    const float t = Part(seconds, 0, kIslandSeconds, Easing::QuadEaseIn);
    m_Container->alpha = m_Logo->alpha = 1 - Part(seconds, 0, 0.15f);
    cloudsContainer->SetOffset({0, -kHighestBank * t});
    m_Islands->alpha = 1 - Part(seconds, 0.4f, kIslandSeconds);
    m_Islands->GetRect().SetOffset({0, -120 * t});
    const float scale = Lerp(1, 1.25f, t);
    m_Islands->Object().m_LocalScale = {scale, scale, 1};
    // Read anew for each pose, so that a screen turned on the way continues with the distance and
    // the sun's size of its new shape.
    const Shape shape = m_Scenery->GetShape();
    m_Scenery->SetOffset({0, -SinkIn(shape) * t});
    // As large as the next one.
    const float sunScale = Lerp(1, shape == Shape::Wide ? 560.0f / 380 : 350.0f / 260, t);
    // The divisors above are the sun's sizes in Sky, 380 wide and 260 upright, so they must change
    // together with it. The scale ends at about 1.47 or 1.35.
    m_Sun->m_LocalScale = {sunScale, sunScale, 1};
}

// --- The scene

namespace {

const SceneEntry entry{"TovariFamilyIslandsOverview", [](Scene& scene) {
                           UseHubTexts(scene);
                           Mount(Embed<TovariFamilyIslandsOverview>("Islands"), scene);
                           Mount(FocusRing::Layer(), scene);
                       }};

}  // namespace

}  // namespace hub
