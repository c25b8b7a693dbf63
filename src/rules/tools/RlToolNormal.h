#pragma once

#include "rules/tools/RlToolBase.h"

namespace rules {

// The tool that every level starts with: it holds all ordinary moves and shows the deck.
// It has no button; other tools hand back to it when they are done.
class RlToolNormal final : public RlToolBase {
public:
    static constexpr std::string_view kName = "RlToolNormal";

    RlToolNormal();

    void Start() override;
};

}  // namespace rules
