#pragma once

#include "engine/canvas/Node.h"

namespace accounts {

// Room for badges, in a row that is its child "Badges". It cuts none in half: one that doesn't fit whole is unseen.
engine::ui::Node ClassBadges(std::string name);
// Such a badge, with a GroupView.
engine::ui::Node ClassBadge();

}  // namespace accounts
