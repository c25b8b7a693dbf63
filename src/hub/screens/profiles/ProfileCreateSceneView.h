#pragma once

#include "engine/scene/Component.h"
#include "profiles/model/Profile.h"

namespace hub {

// Creates a child: a name, an age and an avatar, one step after the other. Its scene lies on top of the one that asked
// for it, and whoever asked takes it away again.
class ProfileCreateSceneView : public engine::Component {
public:
    // With the new child, or with none when it could not be created.
    engine::Event<const profiles::ProfilePtr&> OnProfileCreated;
};

}  // namespace hub
