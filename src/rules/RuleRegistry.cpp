#include "rules/RuleRegistry.h"

#include <algorithm>
#include <cassert>
#include <vector>

namespace rules {
namespace {

std::vector<RuleRegistry::Kind>& Kinds() {
    static std::vector<RuleRegistry::Kind> kinds;
    return kinds;
}

const RuleRegistry::Kind* FindKind(std::string_view name) {
    const auto found = std::ranges::find(Kinds(), name, &RuleRegistry::Kind::name);
    return found == Kinds().end() ? nullptr : &*found;
}

}  // namespace

void RuleRegistry::Add(const Kind& kind) {
    assert(!FindKind(kind.name));
    Kinds().push_back(kind);
}

std::unique_ptr<RlRuleBase> RuleRegistry::Make(std::string_view name) {
    const Kind* kind = FindKind(name);
    if (!kind) return nullptr;
    auto rule = kind->make();
    rule->m_Name = name;
    return rule;
}

void RuleRegistry::Renew(RlRuleBase& rule) {
    const Kind* kind = FindKind(rule.m_Name);
    assert(kind);
    const bool isActive = rule.m_IsActive;
    const bool isAutomatic = rule.m_IsAutomatic;

    kind->assignNew(rule);
    rule.m_Name = kind->name;
    rule.m_IsActive = isActive;
    rule.m_IsAutomatic = isAutomatic;
    rule.ResetSharedState();
}

}  // namespace rules
