#pragma once

#include <string>
#include <vector>

#include "engine/core/ColorField.h"
#include "hub/core/AppItem.h"

namespace hub {

// An app of the family as a parent sees it. Its pictures are named by their paths, its texts by its id.
struct LaunchpadAppItem : AppItem {
    // In the language of the hub, without the maker's name.
    std::string GetDisplayName() const;

    engine::Color learnMoreButtonColor = engine::Color::FromHex(0x3f4a8f);
    std::string logo;
    std::string island;
    // Such as "7–12".
    std::string ageSpan;
    std::string appIcon;
    // Behind the address of the family's pictures.
    std::vector<std::string> screenshotIds;

    void Fields(engine::FieldList& field);
};

}  // namespace hub
