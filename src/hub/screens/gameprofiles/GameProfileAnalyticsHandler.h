#pragma once

#include "engine/scene/Component.h"

namespace hub {

// Reports each child that is created or chosen on the screen whose object it shares.
class GameProfileAnalyticsHandler : public engine::Component {
private:
    void Start() override;
};

}  // namespace hub
