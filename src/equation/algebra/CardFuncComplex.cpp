/*
 * Searches a tree for the entries that make up a created card's value, and answers them as
 * occurrences. Each group of the value's class is searched by itself, on a copy of its entry list
 * from which matched entries are struck, so no entry serves two occurrences. The cards in the
 * answer are those of the tree, not copies.
 */
#include "equation/algebra/CardFuncComplex.h"

#include <algorithm>
#include <optional>

#include "equation/cards/Cards.h"

namespace equation::CardFuncComplex {
namespace {

using Entry = CardGroup::EqtGroupElt;

enum class Way { Straight, Inverted };

// Takes one entry out of `unused` for every entry of the value. What a failed attempt took stays taken.
std::optional<Occurrence> FindInGroup_LL(std::vector<Entry>& unused, const CardGroup* value, Way way) {
    Occurrence occurrence{.cards = {}, .isInverted = way == Way::Inverted};
    for (const Entry& wanted : value->m_LEqtGroupElt) {
        // A straight match needs equal signs, an inverted one opposite signs. For the value a / b,
        // the entries of b / a match inverted: a is found below the bar and b above it.
        const auto match = std::ranges::find_if(unused, [&](const Entry& entry) {
            return (entry.m_Positiv != wanted.m_Positiv) == occurrence.isInverted &&
                   wanted.m_Value->IsIdentic(entry.m_Value);
        });
        // The caller's list is already shorter by the entries matched so far, so later attempts
        // can't use them.
        if (match == unused.end()) return std::nullopt;
        occurrence.cards.push_back(match->m_Value);
        unused.erase(match);
    }
    return occurrence;
}

std::vector<Occurrence> FindInGroup(const CardGroup* group, const CardGroup* value) {
    std::vector<Occurrence> found;
    std::vector<Entry> unused = group->m_LEqtGroupElt;
    const auto findOne = [&](Way way) {
        auto occurrence = FindInGroup_LL(unused, value, way);
        if (occurrence) found.push_back(std::move(*occurrence));
        return occurrence.has_value();
    };

    if (Is<CardGroupAdd>(group)) {
        // Each success strikes at least one entry, as the value is not empty, so the loop ends.
        // For the value a + b, the sum a + b + a + b + c gives two occurrences, and the third
        // attempt fails.
        while (findOne(Way::Straight)) {
        }
    } else {
        // A product is searched again only after an inverted occurrence.
        do {
            // The outcome of the straight search doesn't steer the loop. For the value a b, the
            // product a b a b gives one occurrence: the inverted search then fails and ends it.
            findOne(Way::Straight);
        } while (findOne(Way::Inverted));
    }
    return found;
}

}  // namespace

std::vector<Occurrence> FindCpxCard_L0(const CardGroup* group, const CardElementComplex* created) {
    const auto* value = As<CardGroup>(created->m_CardValue);
    // An empty value would be found everywhere, without end.
    if (!value || value->Class() != group->Class() || value->Count() == 0) return {};
    return FindInGroup(group, value);
}

std::vector<Occurrence> FindCpxCard_recursiv(const CardGroup* group, const CardElementComplex* created) {
    std::vector<Occurrence> found = FindCpxCard_L0(group, created);
    group->ForEachBelow([&](const Card* card) {
        if (const auto* inner = As<CardGroup>(card)) {
            std::ranges::move(FindCpxCard_L0(inner, created), std::back_inserter(found));
        }
    });
    return found;
}

}  // namespace equation::CardFuncComplex
