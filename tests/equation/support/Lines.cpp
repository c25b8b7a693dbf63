/*
 * Converts between one line of text and a tree of cards, and checks the links of such a tree.
 * MakeLine splits at the equal sign, MakeSide splits each part into terms, and CardDecoder reads a
 * term as a card with a separate sign. The way back joins the terms that CardGroupAdd writes.
 */
#include "equation/support/Lines.h"

#include <set>

#include "engine/core/Strings.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/text/CardDecoder.h"
#include "equation/text/StringUtility.h"

namespace test {

using namespace equation;

namespace {

CardList ChildrenOf(const Card* card) {
    if (const auto* line = As<CardLine>(card)) return {line->m_LeftSide, line->m_RightSide};
    if (const auto* group = As<CardGroup>(card)) return group->GetLCardInGroup();
    if (const auto* capsule = As<CardCapsule>(card)) return {capsule->m_Card};
    return {};
}

bool IsWellLinked(const Card* card, std::set<const Card*>& seen) {
    for (const Card* child : ChildrenOf(card)) {
        // A card met twice fails at the insert, which also stops the walk if the links form a
        // loop.
        if (child->parent != card || !seen.insert(child).second || !IsWellLinked(child, seen)) return false;
    }
    return true;
}

}  // namespace

Card* MakeTerm(std::string_view text) {
    const auto [card, isPositiv] = CardDecoder::Decode(text);
    // Without a side to hold the sign, the card itself has to carry it.
    if (!isPositiv) card->Turn();
    return card;
}

CardGroupAdd* MakeSide(std::string_view terms) {
    auto* side = MakeCard<CardGroupAdd>();
    // Blank text has no term to decode, so it must not reach FindParam and the decoder.
    if (engine::Trim(terms).empty()) return side;
    for (const std::string_view term : StringUtility::FindParam(terms)) {
        const auto [card, isPositiv] = CardDecoder::Decode(term);
        side->Add(card, isPositiv);
    }
    return side;
}

CardLine* MakeLine(std::string_view text) {
    const std::size_t equalSign = text.find('=');
    // Without an equal sign, the length is npos and substr takes the whole text.
    CardGroupAdd* left = MakeSide(text.substr(0, equalSign));
    return MakeCard<CardLine>(left, MakeSide(equalSign == text.npos ? "" : text.substr(equalSign + 1)));
}

std::string SideText(const CardGroup* side) {
    std::vector<std::string> terms;
    for (const CardGroup::EqtGroupElt& term : side->m_LEqtGroupElt) terms.push_back(CardGroupAdd::TermAsJSON(term));
    return engine::Join(terms, "; ");
}

std::string LineText(const CardLine* line) {
    const auto [left, right] = line->Sides();
    return right->Count() == 0 ? SideText(left) : SideText(left) + " = " + SideText(right);
}

bool IsWellLinked(const Card* root) {
    std::set<const Card*> seen;
    return IsWellLinked(root, seen);
}

}  // namespace test
