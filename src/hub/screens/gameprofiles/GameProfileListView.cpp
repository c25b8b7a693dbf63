/*
 * Shows profiles as tiles in a fixed set of slots and passes clicks on as events. SetProfiles
 * stores a new list, and Redraw then goes over the slots, reusing a profile's tile where there is
 * one and building the creation tile anew. A click travels from the tile's OnClicked, with the
 * data last given to that tile, to OnGameProfileClicked.
 */
#include "hub/screens/gameprofiles/GameProfileListView.h"

#include <fmt/core.h>

#include "engine/core/Log.h"
#include "framework/kit/Kit.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

Node Tile(std::string name, Nodes children) {
    return Row(std::move(name), {.padding = {0, 16, 6}, .gap = 12}, std::move(children))
        .Clickable()
        .With<Face>(kTileFace);
}

}  // namespace

// --- One child

// clang-format off
Node GameProfileButton::Tree() {
    // The longest names have 20 letters.
    TextStyle name = Type(FontFace::Title, 28, 22);
    name.shrinksTo = 0.6f;
    return Tile("Profile", {
        Icon("Avatar", "Avatars/default").Size(64, 64).Or(Upright().Size(44, 44)).Into(picture),
        Text("Name", name).Align(kLeft).Ellipsis().Grow().Into(text),
    }).OnClick([this] { OnClicked(profile); });
}
// clang-format on

void GameProfileButton::SetProfile(ProfileViewData data) {
    profile = std::move(data);
    text->SetText(profile.nickname);
    if (profile.avatar) picture->SetTexture(profile.avatar);
}

// --- The list

Node GameProfileListView::Tree() {
    constexpr int kSlots = 6;
    Nodes wells;
    // Each well is collected in slots in this order, so slots[0] is "Slot1" and takes the first
    // profile.
    for (int i = 1; i <= kSlots; ++i) wells.push_back(Stack(fmt::format("Slot{}", i)).Plate(kWell).Into(slots));
    return Grid("Profiles", {.gap = 14, .align = kTop, .columns = 2, .cell = {312, 96}}, std::move(wells))
        .Or(Upright().AsGrid({.gap = 4, .align = kTop, .columns = 1, .cell = {303, 60}}));
}

void GameProfileListView::Start() {
    View::Start();
    if (refreshOnStart) Redraw();
}

void GameProfileListView::SetProfiles(std::vector<ProfileViewData> newProfiles) {
    profiles = std::move(newProfiles);
    Redraw();
}

void GameProfileListView::Redraw() {
    // Profiles beyond the last slot are only logged: of 8, the first 6 show.
    if (profiles.size() > slots.size()) {
        Log::Error(fmt::format("More profiles ({}) than slots ({})", profiles.size(), slots.size()));
    }
    for (std::size_t i = 0; i < slots.size(); ++i) {
        if (i < profiles.size()) {
            ShowProfile(*slots[i], profiles[i]);
            continue;
        }
        // Also removes the creation tile of the last redraw, so that tiles don't pile up.
        for (SceneObject* child : slots[i]->Children()) child->Destroy();
        // With 2 profiles, slots 0 and 1 hold them, slot 2 gets the creation tile and slots 3 to 5
        // stay empty. With 6, no slot is left for it.
        if (i > profiles.size() || !creationEnabled) continue;
        Mount(Tile("Create", {RoundFace("Sign", Tone::Secondary, "Icons/Add", 64).Or(Upright().Size(44, 44)),
                              Text("Label", Type(FontFace::Title, 22, 18), "new_profile").Align(kLeft).Grow()})
                  .OnClick(OnGameProfileCreationRequest),
              *slots[i]);
    }
}

void GameProfileListView::ShowProfile(SceneObject& slot, const ProfileViewData& profile) {
    GameProfileButton* button = nullptr;
    for (SceneObject* child : slot.Children()) {
        button = child->GetComponent<GameProfileButton>();
        // A child without a GameProfileButton is the creation tile, which gives way to the
        // profile.
        if (!button) child->Destroy();
    }
    if (!button) {
        button = &Node::Get<GameProfileButton>(Mount(Embed<GameProfileButton>("Profile"), slot));
        // Subscribed only when the tile is built; doing so on each redraw would report one click
        // several times.
        button->OnClicked.Add(*this, [this](const ProfileViewData& clicked) { OnGameProfileClicked(clicked); });
    }
    button->SetProfile(profile);
    button->Object().SetName(profile.nickname);
}

}  // namespace hub
