/*
 * Lays out the profiles screen as one panel with a heading, the list and a pair of buttons. Clicks
 * on back and create go out through the view's own events, whereas the import button gets no
 * handler here and is only handed out by reference, as are the list and the create button.
 */
#include "accounts/profiles/ProfileManagementView.h"

#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

namespace {

// The row of buttons is pinned to a corner of the panel. In the upright layout its anchor and
// offset have to go, or it would keep that corner instead of taking its turn below the list.
void JoinTheColumn(Placement& placement) {
    placement.anchor.reset();
    placement.offset = {};
}

}  // namespace

// clang-format off
Node ProfileManagementView::Tree() {
    return ScreenLayer("ProfileManagement", {Safe({
        Column("Panel", {.padding = {20, 28, 34}, .gap = 16}, {
            Row("Head", {.gap = 16}, {
                RoundButton("Back", Tone::Secondary, "Icons/Back")
                    .With<SpokenName>("Corvane.Spoken.Back").OnClick(onBack),
                Text("Title", kHero, "Corvane.Profiles.Title").Align(kLeft).Grow(),
            }).Height(56),
            Embed<ProfileListView>("Profiles").Grow().Into(profileList),
            Row("Actions", {.gap = 12}, {
                PaperButton("Create", "Corvane.Profiles.CreateButton", "Icons/Add")
                    .OnClick(onCreateProfile).Into(createProfileButton),
                PrimaryButton("Import", "Corvane.Profiles.ImportButton", "Icons/Import").Into(importLaunchButton),
            }).At(kTopRight, {-28, -20}).Or(Upright().AsColumn({.gap = 8}).Place(JoinTheColumn)),
        }).Plate(kPanel).At(kCenter).Size(928, kAll - 48)
          .Or(Upright().Padding({12, 10, 22}).Gap(12).Size(kAll - 8, kAll - 16)),
    })});
}
// clang-format on

}  // namespace accounts
