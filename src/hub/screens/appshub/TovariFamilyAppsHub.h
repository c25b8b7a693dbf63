#pragma once

#include <vector>

#include "engine/canvas/SnapList.h"
#include "hub/screens/appshub/RadialCarouselItem.h"

namespace hub {

class TovariFamilyManager;

// An app of the apps hub, with the island that shows it.
struct AppHubItem : LaunchpadAppItem {
    engine::Ref<RadialCarouselItem> radialItem;
};

// The family's apps on a planet that turns under the finger. A tap brings an app to the middle, and the next opens it.
class TovariFamilyAppsHubView : public engine::Component {
public:
    engine::ui::Node Tree();

    // The running app comes first.
    void Initialize(std::vector<LaunchpadAppItem> items);

    engine::Event<> onClose;

private:
    void Start() override;
    void AddItem(LaunchpadAppItem item);
    void OnItemClick(const AppHubItem& app);

    engine::Ref<engine::SnapList> linearCarousel;
    engine::Ref<engine::SceneObject> m_Islands;
    std::vector<std::shared_ptr<AppHubItem>> itemData;
};

// Fills the planet when its scene starts, and leads from there into the game.
class TovariFamilyAppsHubController : public engine::Component {
public:
    engine::Ref<TovariFamilyAppsHubView> view;
    std::vector<LaunchpadAppItem> items;

private:
    void Start() override { Open(); }
    engine::Task<> Open();
};

}  // namespace hub
