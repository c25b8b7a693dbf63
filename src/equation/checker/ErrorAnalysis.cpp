/*
 * Compares the player's line with the line it came from and tries to pin the mistake on a single
 * card: one too many, one missing or one with the wrong sign. Each check pairs off the terms of
 * the sides and names a culprit only if exactly one candidate remains; otherwise it answers false.
 * CheckError stores the culprit that GetErrorResult then marks, so the second may be called only
 * after the first has answered true.
 */
#include "equation/checker/ErrorAnalysis.h"

#include <algorithm>
#include <optional>

#include "engine/core/Log.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/TreeTools.h"
#include "equation/checker/VerificationManager.h"

namespace equation {
namespace {

using enum Card::ComparedAbsoluteValue;
using SideResult = VerificationManager::SideResult;
using Term = CardGroup::EqtGroupElt;
using Terms = std::vector<Term>;

// The same side of the two lines.
struct SidePair {
    // References into the two lines, so a pair must not outlive them.
    const Terms& source;
    const Terms& player;
};

SidePair LeftSides(const CardLine* source, const CardLine* player) {
    return {source->Sides().front()->m_LEqtGroupElt, player->Sides().front()->m_LEqtGroupElt};
}

SidePair RightSides(const CardLine* source, const CardLine* player) {
    return {source->Sides().back()->m_LEqtGroupElt, player->Sides().back()->m_LEqtGroupElt};
}

// Answers none unless exactly one side is reported wrong; the callers rely on this to know where
// to look.
std::optional<SidePair> OnlyWrongSide(const CardLine* source, const CardLine* player) {
    switch (VerificationManager::CompareSides(source, player)) {
    case SideResult::LeftIsWrong: return LeftSides(source, player);
    case SideResult::RightIsWrong: return RightSides(source, player);
    default: return std::nullopt;
    }
}

// What is left of `terms` once each of `others` has taken one that equals it up to sign.
Terms Without(Terms terms, const Terms& others) {
    // Each of the others removes at most one term, so duplicates count: {a, a, b} without {a}
    // leaves {a, b}. The list is a copy, and the line itself is not changed.
    for (const Term& other : others) {
        const auto partner = std::ranges::find_if(
            terms, [&](const Term& term) { return CardGroupAdd::CompareTerms(term, other) != DifferentValue; });
        if (partner != terms.end()) terms.erase(partner);
    }
    return terms;
}

// Signs are ignored in the pairing: for source {a} and player {-a} nothing is left over in either
// direction, and the case falls to the sign check.
Terms GetCardEntrop(const SidePair& sides) {
    return Without(sides.player, sides.source);
}

Terms GetMissingCards(const SidePair& sides) {
    return Without(sides.source, sides.player);
}

// The player's terms that meet their like with the wrong sign, once for each such meeting before they find a match.
Terms CompareSign(Terms source, const Terms& player, Card::ComparedAbsoluteValue expected) {
    Terms suspects;
    for (const Term& term : player) {
        const auto partner = std::ranges::find_if(source, [&](const Term& other) {
            const auto relation = CardGroupAdd::CompareTerms(term, other);
            // With source {a, b}, player {-a, b} and SameSign expected, -a meets a and is noted,
            // while b finds its match. The search goes on after a wrong sign, as a proper partner
            // may still follow.
            if (relation != DifferentValue && relation != expected) suspects.push_back(term);
            return relation == expected;
        });
        // A matched source term is used up, so it cannot excuse a second player term.
        if (partner != source.end()) source.erase(partner);
    }
    return suspects;
}

// The terms that have left one side and stand on the other with the sign they had.
Terms CrossedUnchanged(const SidePair& from, const SidePair& to) {
    const Terms gone = GetMissingCards(from);
    // A term that changes sides should change its sign, so here the opposite sign is the match.
    // From a + b = c to b = c + a, the a on the right meets the a that left and is suspected; -a
    // would have matched.
    Terms suspects = CompareSign(from.source, to.player, OppositeSign);
    // Keeps only suspects that really left the first side. Otherwise a card that stood on both
    // sides from the start would be blamed.
    std::erase_if(suspects, [&](const Term& suspect) {
        return std::ranges::none_of(
            gone, [&](const Term& term) { return CardGroupAdd::CompareTerms(suspect, term) == SameSign; });
    });
    return suspects;
}

Terms TermsWithWrongSign(const CardLine* source, const CardLine* player) {
    if (const auto sides = OnlyWrongSide(source, player)) {
        // With unequal counts a term is missing or extra, which is not a matter of sign.
        return sides->source.size() == sides->player.size() ? CompareSign(sides->source, sides->player, SameSign)
                                                            : Terms{};
    }
    // When both sides are equal no term has left either, and this finds nothing.
    const SidePair left = LeftSides(source, player);
    const SidePair right = RightSides(source, player);
    Terms movedLeft = CrossedUnchanged(right, left);
    // Moves from right to left are looked at first; the other direction counts only if they show
    // nothing.
    return movedLeft.empty() ? CrossedUnchanged(left, right) : movedLeft;
}

const Card* OnlyCardOf(const Terms& suspects) {
    // Two entries give no culprit, even when they are the same card noted twice.
    return suspects.size() == 1 ? suspects.front().m_Value : nullptr;
}

const Card* OnlyUnpaired(const CardLine* source, const CardLine* player, Terms (*findUnpaired)(const SidePair&)) {
    const auto sides = OnlyWrongSide(source, player);
    const Card* card = sides ? OnlyCardOf(findUnpaired(*sides)) : nullptr;
    // A lone 0 does not change the value of a sum, so it is reported neither as extra nor as
    // missing.
    return IsNumber(card, 0) ? nullptr : card;
}

bool ShouldLog(const Card* culprit) {
    // The culprit is tested first because the callers go on to print it.
    return culprit && VerificationManager::m_ShowDebugInfo;
}

}  // namespace

bool ErrorElementAddition::CheckError(const CardLine* source, const CardLine* player) {
    m_Culprit = OnlyUnpaired(source, player, GetCardEntrop);
    if (ShouldLog(m_Culprit)) engine::Log::Info("Element en trop : -> " + m_Culprit->Print());
    return m_Culprit;
}

void ErrorElementAddition::GetErrorResult(Marks& onBoard, Marks&) const {
    onBoard.push_back(m_Culprit->GetVisibleCardRect());
}

bool ErrorMissedElement::CheckError(const CardLine* source, const CardLine* player) {
    m_Culprit = OnlyUnpaired(source, player, GetMissingCards);
    if (ShouldLog(m_Culprit)) engine::Log::Info("Il manque un element: -> " + m_Culprit->Print());
    return m_Culprit;
}

// The missing card exists only in the source line, so the mark goes to the history and not to the
// board.
void ErrorMissedElement::GetErrorResult(Marks&, Marks& inHistory) const {
    inHistory.push_back(m_Culprit->GetVisibleCardRect());
}

bool ErrorWrongSign::CheckError(const CardLine* source, const CardLine* player) {
    // The suspects are taken from the player's line in every case, which is why the mark belongs
    // on the board.
    m_Culprit = OnlyCardOf(TermsWithWrongSign(source, player));
    if (ShouldLog(m_Culprit)) engine::Log::Info("CardWrongSign");
    return m_Culprit;
}

void ErrorWrongSign::GetErrorResult(Marks& onBoard, Marks&) const {
    onBoard.push_back(m_Culprit->GetVisibleCardRect());
}

}  // namespace equation
