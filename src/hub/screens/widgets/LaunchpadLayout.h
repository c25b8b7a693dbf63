#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace hub {

class TovariFamilyManager;

// Keeps the row on its object clear of a notch, on whichever side that is, when the launchpad lies on its side. This
// and the next are for phones; our launchpad is on none.
class LaunchpadLandscapeLayoutGroupSafeArea : public engine::Component {
public:
    TovariFamilyManager* Manager() const;

private:
    void OnEnable() override;
};

// Shows one of two objects, by how the product's launchpad is held. It decides once, when it starts.
class OrientationVisibilitySelector : public engine::Component {
public:
    engine::Ref<engine::SceneObject> portrait;
    engine::Ref<engine::SceneObject> landscape;

private:
    void Start() override;
};

}  // namespace hub
