#pragma once

#include "engine/scene/Component.h"

namespace engine {

// An object is built switched off. This mark asks whoever builds it, from a template or a node, to leave it so.
class StartsHidden final : public Component {};

}  // namespace engine
