#include "hub/screens/launchpad/LaunchpadAppReel.h"

#include <cmath>

#include "engine/app/Application.h"
#include "engine/canvas/Focus.h"
#include "engine/core/Errors.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/kit/Kit.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/launchpad/TovariFamilyManagerAppSwitchExtension.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

// The distance between two apps is half the reel, within these bounds. By the shape of the screen.
struct Bounds {
    float minWidth;
    float maxWidth;
};
constexpr std::array<Bounds, 2> kBounds{{{580, 650}, {304, 304}}};

}  // namespace

Node LaunchpadAppReel::Tree() {
    const auto listen = [this](PointerArea& area) {
        area.dragAxis = Axis::Horizontal;
        area.onDragBegin.Add(*this, [this](const PointerData& pointer) { OnDragStart(pointer); });
        area.onDrag.Add(*this, [this](const PointerData& pointer) { OnDrag(pointer); });
        area.onDragEnd.Add(*this, [this](const PointerData& pointer) { OnDragEnd(pointer); });
    };
    return Stack("AppReel", {Stack("Reel").At(kCenter).Height(kAll).Into(reel)})
        .With<PointerArea>()
        .Set<PointerArea>(listen)
        .Surface()
        .With<HasSideArrows>();
}

// --- The apps

void LaunchpadAppReel::Initalize(Apps items) {
    if (items.empty()) throw ArgumentError("The family has no apps");
    apps = std::move(items);
    RefreshAppStates();
    Application::FocusChanged().Add(*this, [this](bool hasFocus) {
        if (hasFocus) RefreshAppStates();
    });

    const auto isRunning = [](const LaunchpadAppItem& item) {
        return item.CurrentPlatformUri() == framework::AppInfoUtility::GetBundleId();
    };
    const auto running = std::ranges::find_if(apps, isRunning);
    currentIndex = running == apps.end() ? 0 : static_cast<int>(running - apps.begin());
    Respace();
    SetReelX(-m_Spacing * static_cast<float>(currentIndex));
    currentApp = SpawnApp(currentIndex);
    leftItem = SpawnApp(currentIndex - 1);
    rightItem = SpawnApp(currentIndex + 1);
    initalized = true;
}

void LaunchpadAppReel::RefreshAppStates() {
    appsState.clear();
    for (const LaunchpadAppItem& item : apps) {
        appsState.emplace(item.CurrentPlatformUri(), TovariFamilyManagerAppSwitchExtension::IsAppInstalled(
                                                         *TovariFamilyManager::Instance(), item));
    }
}

// The indexes go on without end in both directions, and the apps repeat.
const LaunchpadAppItem& LaunchpadAppReel::AppAt(int index) const {
    const int count = static_cast<int>(apps.size());
    return apps[static_cast<std::size_t>((index % count + count) % count)];
}

const LaunchpadAppItem& LaunchpadAppReel::GetClosestApp() const {
    return AppAt(static_cast<int>(std::nearbyint(-ReelX() / m_Spacing)));
}

LaunchpadAppReel::Element LaunchpadAppReel::SpawnApp(int index) {
    Element element;
    Mount(Embed<LaunchpadAppElement>("App").Into(element), reel->Object());
    element->Initialize(AppAt(index), [this](const std::string& bundleId) { OnLearnMore(bundleId); });
    element->onAnimate.Add(*this, [this, element](float alpha) {
        if (element == currentApp || element == to) SetLaunchButtonAlpha(alpha);
    });
    CanvasRect::Of(element->Object()).SetOffset({m_Spacing * static_cast<float>(index), 0});
    return element;
}

float LaunchpadAppReel::SideIslandPos(int index, bool isLeftSide) const {
    return m_Spacing * static_cast<float>(isLeftSide ? index - 1 : index + 1);
}

void LaunchpadAppReel::SetLaunchButtonAlpha(float alpha) {
    buttonGroup->alpha = alpha;
}

void LaunchpadAppReel::SetButtonAlpha(float alpha) {
    currentApp->SetAlpha(alpha);
}

// --- Following the reel

void LaunchpadAppReel::Update() {
    if (!initalized) return;
    if (reel->GetShape() != m_Shape) Respace();
    TakeKeys();
    FollowReel();
}

// What lies in front of it keeps the keys, as it keeps the pointer.
void LaunchpadAppReel::TakeKeys() {
    const bool goesLeft = Input::KeyDown(Key::Left);
    if (!goesLeft && !Input::KeyDown(Key::Right)) return;
    if (std::ranges::count(ControlsInReach(), Object().GetComponent<Control>()) == 0) return;
    goesLeft ? Left() : Right();
}

// Each shape of the screen has islands of its own size. Within one, a resized window moves no island.
void LaunchpadAppReel::Respace() {
    m_Shape = reel->GetShape();
    const float width = CanvasRect::Of(Object()).Width();
    reel->SetWidth(width);
    const auto [least, most] = kBounds[static_cast<std::size_t>(*m_Shape)];
    const float before = std::exchange(m_Spacing, Clamp(width / 2, least, most));
    const float change = DivideOr(m_Spacing, before, 1);
    SetReelX(ReelX() * change);
    for (SceneObject* app : reel->Object().Children()) {
        CanvasRect& rect = CanvasRect::Of(*app);
        rect.SetOffset({rect.Offset().x * change, 0});
    }
}

float LaunchpadAppReel::Offset() const {
    // Rounding must not keep an app from ever being reached.
    constexpr float kHair = 0.0001f;
    const float offset = ReelX() / m_Spacing + static_cast<float>(currentIndex);
    const float whole = Round(offset);
    return std::abs(offset - whole) < kHair ? whole : offset;
}

// Brings the elements in line with where the reel is, by one app at most, and answers whether it has passed one.
bool LaunchpadAppReel::FollowReel() {
    const float offset = Offset();
    const int side = offset >= 0 ? 1 : -1;
    if (to && transitionDirection != side) {
        ItemOn(transitionDirection)->Object().Destroy();
        ItemOn(transitionDirection) = std::exchange(to, nullptr);
    }
    if (!to && offset != 0) {
        transitionDirection = side;
        to = std::exchange(ItemOn(side), SpawnApp(currentIndex - 2 * side));
    }
    if (std::abs(offset) < 1) return false;
    currentIndex -= side;
    ItemOn(-side)->Object().Destroy();
    ItemOn(-side) = std::exchange(currentApp, std::exchange(to, nullptr));
    return true;
}

// From wherever the reel is on its way.
void LaunchpadAppReel::Move(int side) {
    if (!initalized || transition.IsRunning()) return;
    const int from = currentIndex;
    // The eased way that lies behind it, as a share of the time.
    const float begun = 1 - std::sqrt(1 - Clamp01(std::abs(Offset())));
    transition = Tween(*this, TRANSITION_DURATION * (1 - begun), Easing::Linear, [this, from, side, begun](float t) {
        const auto start = static_cast<float>(-from);
        SetReelX(m_Spacing * OutQuad(start, start + static_cast<float>(side), Lerp(begun, 1, t)));
    });
}

// --- The finger

float LaunchpadAppReel::XOf(Vector2 pointer) const {
    return CanvasRect::Of(Object()).ToLocal(pointer).x;
}

void LaunchpadAppReel::OnDragStart(const PointerData& pointer) {
    m_Finger = XOf(pointer.position - pointer.delta);
    dragStartTime = Time::Now();
}

// A reel that is on its way finishes that first, and then goes with the finger.
void LaunchpadAppReel::OnDrag(const PointerData& pointer) {
    const float finger = XOf(pointer.position);
    const float step = finger - std::exchange(m_Finger, finger);
    if (!transition.IsRunning()) SetReelX(ReelX() + step);
}

void LaunchpadAppReel::OnDragEnd(const PointerData& pointer) {
    if (!initalized || transition.IsRunning()) return;
    // The finger has moved on since the last frame.
    while (FollowReel()) {
    }
    const float travel = XOf(pointer.position) - XOf(pointer.pressPosition);
    if (Time::Now() - dragStartTime < SWIPE_DURATION && std::abs(travel) > MIN_SWIPE_DISTANCE) {
        return Move(transitionDirection < 0 ? -1 : 1);
    }
    const float offset = Offset();
    if (offset == 0) return;
    const int side = offset > 0 ? 1 : -1;
    if (std::abs(offset) >= 0.5f) return Move(side);
    // Back, as if the neighbour had been reached already.
    transitionDirection = -side;
    currentIndex -= side;
    std::swap(currentApp, to);
    Move(-side);
}

}  // namespace hub
