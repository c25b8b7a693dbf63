#pragma once

#include <cstddef>
#include <vector>

#include "equation/cards/CardGroup.h"

namespace equation {

// How two cards of groups that are being compared relate, if each says the same of the other.
// They needn't: a created card knows the sum that it stands for, but that sum sees just a leaf.
inline Card::ComparedAbsoluteValue CompareBothWays(const Card* first, const Card* second) {
    const auto relation = first->CompareAbsoluteValue(second);
    // Groups of one class ask both ways themselves. Asking again would double the work at every depth.
    const bool isMutual =
        (first->IsAGroup() && first->Class() == second->Class()) || second->CompareAbsoluteValue(first) == relation;
    return isMutual ? relation : Card::ComparedAbsoluteValue::DifferentValue;
}

// Hands out the entries of a group, each at most once.
// This is how two groups are compared whatever the order of their entries.
class EntryMatching {
public:
    explicit EntryMatching(const CardGroup& group) : m_Entries(group.m_LEqtGroupElt), m_Taken(m_Entries.size()) {}

    // Takes the first free entry that `fits`, and answers whether there was one.
    template <class Fits>
    bool Take(Fits fits) {
        for (std::size_t i = 0; i < m_Entries.size(); ++i) {
            if (m_Taken[i] || !fits(m_Entries[i])) continue;
            m_Taken[i] = true;
            return true;
        }
        return false;
    }

private:
    const std::vector<CardGroup::EqtGroupElt>& m_Entries;
    std::vector<bool> m_Taken;
};

}  // namespace equation
