/*
 * Fills a grid with one button for each avatar and keeps references to them, so that Choose can
 * mark one and unmark the rest before it tells the id. Apart from that, each change of the
 * screen's shape sets the largest cell size and starts SizeCells, which fits cells and gaps to the
 * grid's width.
 */
#include "hub/screens/profiles/ProfileCreateAvatarButtonsView.h"

#include <algorithm>

#include "engine/tasks/Waits.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/profiles/AvatarStore.h"

namespace hub {

using namespace engine;
using namespace engine::ui;

Node ProfileCreateAvatarButtonsView::Tree() {
    return Grid("Avatars", {.gap = 15, .cell = {120, 120}})
        .Or(Upright().AsGrid({.gap = 11, .cell = {88, 88}}))
        .OnShape([this](SceneObject&, Shape shape) {
            // Keep these equal to the cells in the grid above. A maxCellSize set from outside
            // lasts only until the next change of shape.
            maxCellSize = shape == Shape::Wide ? 120 : 88;
            SizeCells();
        });
}

void ProfileCreateAvatarButtonsView::Start() {
    for (const AvatarContentBundle& avatar : TovariFamilyManager::Instance()->AvatarContentBundle->Avatars()) {
        AvatarButtonView& view = Node::Get<AvatarButtonView>(Mount(Embed<AvatarButtonView>(avatar.Key()), Object()));
        view.avatarImage->SetTexture(avatar.AvatarSprite());
        view.button->onClick.Add(*this, [this, &view, id = avatar.Key()] { Choose(view, id); });
        avatarButtonViews.emplace_back(view);
    }
}

// A frame later, when the width stands.
Task<> ProfileCreateAvatarButtonsView::SizeCells() {
    co_await NextFrame();
    CanvasRect& grid = CanvasRect::Of(Object());
    // A grid 300 wide gives cells of 99, a gap of 12.375 and a top padding of 12. At 600 the share
    // would be 198, so the wide limit holds: cells of 120 and a gap of 15.
    const float cell = std::min(grid.Width() * preferredCellRatio, static_cast<float>(maxCellSize));
    const float gap =
        Clamp(cell * preferredSpacingRatio, static_cast<float>(minCellSpacing), static_cast<float>(maxCellSpacing));
    const auto size = [=](Placement& placement) {
        placement.layout.cell = {cell, cell};
        placement.layout.gap = gap;
        placement.layout.padding.top = std::trunc(gap);
    };
    grid.Place(size, grid.GetShape());
}

void ProfileCreateAvatarButtonsView::Choose(const AvatarButtonView& chosen, const std::string& id) {
    // Compares addresses, so exactly the tapped button keeps its highlight, even if two avatars
    // had the same id.
    for (const auto& view : avatarButtonViews) view->buttonHighlight->Object().SetActive(view.Get() == &chosen);
    onAvatarSelected(id);
}

}  // namespace hub
