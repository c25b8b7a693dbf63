/*
 * Shows the children as a grid of buttons, which is built anew from each state that the profile
 * manager reports. A tap on a child goes to the SettingsPageController found among the parents, so
 * the list has to be mounted below one. The last button opens the screen for a new child. That
 * path only logs the event; the child's button comes with a later state.
 */
#include "hub/screens/settings/SettingsProfileListView.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "engine/tasks/Waits.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/Kit.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/screens/profiles/ProfileLaunchpadButton.h"
#include "hub/screens/settings/SettingsPageController.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;
using profiles::ProfilePtr;

namespace {

constexpr Vector2 kCell{180, 208};
constexpr Vector2 kUprightCell{132, 152};

Node AddButton() {
    constexpr TextStyle kWords = Type(FontFace::Title, 22, 18);
    // clang-format off
    return Stack("AddProfile", {
        RoundFace("Plus", Tone::Primary, "Icons/Add", 88).At(kCenter, {0, 20}).Or(Upright().Offset({0, 18}).Size(72, 72)),
        Text("Label", kWords, "new_profile").At(kBottom, {0, 12}).Size(kAll - 16, 32)
            .Or(Upright().Offset({0, 6}).Size(kAll - 12, 38)),
    }).Clickable().With<Face>(kTileFace);
    // clang-format on
}

}  // namespace

Node MyKidsView::Tree() {
    return Scroll("Kids", Embed<SettingsProfileListView>("Profiles").Height(kAll));
}

Node SettingsProfileListView::Tree() {
    return Grid("Profiles", {.gap = 16, .cell = kCell})
        .Or(Upright().AsGrid({.padding = {8, 0}, .gap = 14, .align = kTop, .cell = kUprightCell}));
}

void SettingsProfileListView::Start() {
    tovariFamilyManager = TovariFamilyManager::Instance();
    if (!tovariFamilyManager) return Log::Warning("No manager found to fetch profiles from");
    observationTask = tovariFamilyManager->ProfileManager->States().Subscribe(
        WhileAlive([this](const profiles::ProfileManagerStatePtr& state) { OnNext(state); }),
        [](std::exception_ptr error) { Log::Exception(error, "the list of children"); });
    // Not awaited: Start returns while this still waits for the next frame.
    SetCellSize();
}

void SettingsProfileListView::FillProfiles(const profiles::ProfileManagerState& state) {
    // Takes away everything in the grid, including the button for a new child, which is mounted
    // here as well.
    for (SceneObject* button : Object().Children()) button->Destroy();
    SettingsPageController* const controller = Object().GetComponentInParent<SettingsPageController>();
    // A copy for each turn. The click handler captures it and so keeps the profile after this
    // state is gone.
    for (const ProfilePtr profile : state.profiles) {
        SceneObject& object = Mount(Embed<ProfileLaunchpadButton>(profile->Id()), Object());
        auto& button = Node::Get<ProfileLaunchpadButton>(object);
        button.SetProfile(profile, profile->Id() == state.current);
        button.setOnClickListener([controller, profile] { controller->OpenProfileSettings(profile); });
        object.GetComponentInChildren<Label>()->SetColor(Color::Black());
    }
    // With a limit of 4, three children are followed by the button for a new one, and four are
    // not.
    const auto mostChildren = static_cast<std::size_t>(tovariFamilyManager->Settings->maxChildProfiles);
    if (state.profiles.size() >= mostChildren) return;
    Mount(AddButton().OnClick([this] { OnCreateProfileClick(); }), Object());
}

Task<> SettingsProfileListView::SetCellSize() {
    // The width is read a frame later, after the layout has had its turn.
    co_await NextFrame();
    CanvasRect& grid = CanvasRect::Of(Object());
    grid.Place(
        [width = grid.Width()](Placement& placement) {
            Vector2& cell = placement.layout.cell;
            // One factor for both sides keeps the shape, and it is never above 1: a cell of 180 by
            // 208 in a width of 90 becomes 90 by 104, and in a width of 500 it stays as it is.
            cell *= std::min(width, cell.x) / cell.x;
        },
        grid.GetShape());
}

// That screen lies in front of this one, and may outlive it.
Task<> SettingsProfileListView::OpenProfileCreation() {
    // A second tap ends before the guard below is made, so it can't clear the flag that belongs to
    // the first.
    if (std::exchange(m_IsOpening, true)) co_return;
    // Clears the flag on every way out, also if opening the screen throws.
    const ScopeExit done([this] { m_IsOpening = false; });
    // Captures the manager and not this list, since the call may come when the list no longer
    // exists. Without a profile there is nothing to log.
    const auto report = [manager = tovariFamilyManager](const ProfilePtr& profile) {
        if (!profile || !manager) return;
        manager->Analytics->LogEvent("Add Child Profile",
                                     {{"app_name", manager->Settings->tovariAppName}, {"position", "app settings"}});
    };
    co_await tovariFamilyManager->OpenProfileCreate(report, [] {});
}

}  // namespace hub
