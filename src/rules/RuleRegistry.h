#pragma once

#include <memory>
#include <string_view>

#include "rules/RlRuleBase.h"
#include "rules/RuleName.h"

namespace rules {

// Knows every move of the program by its name, so that nobody else has to know its class.
// Moves enter it through a RuleRegistration at the foot of their own file.
class RuleRegistry {
public:
    struct Kind {
        std::string_view name;
        std::unique_ptr<RlRuleBase> (*make)();
        void (*assignNew)(RlRuleBase& rule);
    };

    static void Add(const Kind& kind);

    // None when no move has that name.
    static std::unique_ptr<RlRuleBase> Make(std::string_view name);

    // Makes a rule forget all but its name and the level's two flags, without touching the cards that it held.
    static void Renew(RlRuleBase& rule);
};

// The one line that makes a move known:
//     const RuleRegistration<RlRuleKill0> registration{RuleName::kKill0};
template <class Rule>
struct RuleRegistration {
    explicit RuleRegistration(std::string_view name) {
        RuleRegistry::Add({
            .name = name,
            .make = []() -> std::unique_ptr<RlRuleBase> { return std::make_unique<Rule>(); },
            .assignNew = [](RlRuleBase& rule) { static_cast<Rule&>(rule) = Rule{}; },
        });
    }
};

}  // namespace rules
