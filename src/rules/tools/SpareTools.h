#pragma once

#include "rules/RuleName.h"
#include "rules/tools/RlToolBase.h"

// Tools that the tool bar doesn't offer. To offer one, make it a member of RlToolMgr and list it in m_LTool.
namespace rules {

// Bursts the brackets that are tapped.
class RlToolKillBubble final : public RlToolBase {
public:
    RlToolKillBubble()
        : RlToolBase("RlToolKillBubble", "Images/Fx/Tools/ToolPin", {.clic = kRules, .doubleClic = kRules}) {}

private:
    static constexpr std::string_view kRules[] = {RuleName::kKillBubble2};
};

// These three have their buttons, and no moves.

class RlToolEquivalence final : public RlToolBase {
public:
    RlToolEquivalence() : RlToolBase("RlToolEquivalence", "Images/Fx/Tools/ToolEquivalence", {}) {}
};

class RlToolNinja final : public RlToolBase {
public:
    RlToolNinja() : RlToolBase("RlToolNinja", "Images/Fx/Tools/ToolNinja", {}) {}
};

class RlToolPower final : public RlToolBase {
public:
    RlToolPower() : RlToolBase("RlToolPower", "Images/Fx/Tools/ToolPower", {}) {}
};

}  // namespace rules
