/*
 * Draws one child's tile and turns a tap on it into a change of the current child. SetProfile
 * stores the child, and ShowValues copies its name and picture into the widgets that Tree has
 * bound, so the tree must exist before either runs. Start calls ShowValues as well, so a tile that
 * was given nobody still gets an empty name. A tap goes to OnClick until setOnClickListener puts
 * another action in its place.
 */
#include "hub/screens/profiles/ProfileLaunchpadButton.h"

#include "engine/core/Log.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/Kit.h"
#include "hub/core/Extensions.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/profiles/ProfileExtensions.h"
#include "hub/screens/profiles/AvatarStore.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node ProfileLaunchpadButton::Tree() {
    constexpr TextStyle kName = Type(FontFace::Title, 22, 18);
    return Stack("Profile", {
        Stack("Selected", {
            Icon("Tick", "Icons/StatusOk").At(kTopRight, {8, 8}).Size(40, 40)
                .Or(Upright().Offset({6, 6}).Size(32, 32)),
        }).Plate(kChosenTile).PassThrough().Hidden().Into(selectedIndicator),
        Icon("Avatar", "Avatars/default").At(kTop, {0, -14}).Width(kAll - 36).Aspect(1)
            .Or(Upright().Offset({0, -10}).Width(kAll - 28)).Into(avatarImage),
        Text("Name", kName).Ellipsis().At(kBottom, {0, 12}).Size(kAll - 16, 32)
            .Or(Upright().Offset({0, 9}).Size(kAll - 12, 26)).Into(text),
    }).OnClick([this] { OnClick(); }).With<Face>(kTileFace);
}
// clang-format on

void ProfileLaunchpadButton::SetProfile(profiles::ProfilePtr newProfile, bool isSelected) {
    profile = std::move(newProfile);
    selectedIndicator->SetActive(isSelected);
    ShowValues();
    TovariFamilyManager::Instance()->Analytics->LogEvent("Switch profile");
}

// Runs from Start with whatever profile is held by then, so both reads of it have to allow for
// null.
void ProfileLaunchpadButton::ShowValues() {
    text->SetText(profile ? StringExtensions::Truncate(profile->Nickname(), maxNameLength) : "");
    const AvatarStore& avatars = *TovariFamilyManager::Instance()->AvatarContentBundle;
    avatarImage->SetTexture(avatars.GetSprite(profile ? GetEmoteId(*profile) : ""));
}

void ProfileLaunchpadButton::setOnClickListener(Action action) {
    auto* const button = Object().GetComponentInChildren<Button>();
    if (!button) return Log::Error("Tried setting an OnClick without a registered button");
    // Drops the handler that Tree registered; without this a tap would run OnClick and the new
    // action one after the other.
    button->onClick.Clear();
    button->onClick.Add(*this, std::move(action));
}

void ProfileLaunchpadButton::OnClick() {
    // Stops here so that SetCurrent never gets a null profile from this tile.
    if (!profile) return Log::Warning("Profile button pressed without a profile");
    TovariFamilyManager::Instance()->ProfileManager->SetCurrent(profile);
}

}  // namespace hub
