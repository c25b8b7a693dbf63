#pragma once

#include "engine/canvas/Node.h"
#include "hub/screens/launchpad/LaunchpadAppItem.h"

namespace hub {

// An app's island on the rim of the planet. It turns with its item of a list, and lifts its logo as that comes near the
// middle of the screen. An app that isn't installed is a present.
class RadialCarouselItem : public engine::Component {
public:
    explicit RadialCarouselItem(LaunchpadAppItem item) : m_Item(std::move(item)) {}

    // Round the middle of the planet.
    engine::ui::Node Tree();

    engine::CanvasRect* LinearCarouselReferenceItem() const { return linearCarouselReferenceItem.Get(); }
    // What shows that the item is pressed.
    engine::Picture& ButtonTarget() const { return *buttonTarget; }

    void Initialize(engine::CanvasRect& referenceItem, bool isAppInstalled);

private:
    void Start() override;
    void Update() override;

    LaunchpadAppItem m_Item;
    engine::Ref<engine::CanvasRect> linearCarouselReferenceItem;
    engine::Ref<engine::CanvasRect> logo;
    engine::Ref<engine::SceneObject> playButton;
    engine::Ref<engine::Picture> island;
    engine::Ref<engine::Picture> present;
    engine::Ref<engine::Label> includedText;
    engine::Ref<engine::Picture> buttonTarget;
    engine::Vector2 logoInitialPosition;
};

}  // namespace hub
