#pragma once

#include "rules/tools/RlToolBase.h"

namespace rules {

// The tool with which the player picks cards and fuses them into one.
// Its rule hands back to the normal tool when its button is tapped again.
class RlToolCreateCard final : public RlToolBase {
public:
    static constexpr std::string_view kName = "RlToolCreateCard";

    RlToolCreateCard();

    void Start() override;
    void GUIDrawButton(const engine::Rect& where, bool isCurrent) override;

    // Where the button is drawn, which is not quite m_Where.
    engine::Rect TexRect() const;
};

}  // namespace rules
