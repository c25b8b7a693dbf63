#include "tutorials/steps/Step.h"

#include <utility>

#include "gui/screen/GUIUtility.h"

namespace tutorials {

using namespace equation;
using engine::Vector2;
using gui::GUIUtility;

std::array<CardGroupAdd*, 2> Sides() {
    return Level().GetEqtLine()->Sides();
}

CardGroupAdd* LeftSide() {
    return Sides().front();
}

CardGroupAdd* RightSide() {
    return Sides().back();
}

std::vector<CardGroupMult*> Products() {
    std::vector<CardGroupMult*> products = LeftSide()->GetLGpMult();
    for (CardGroupMult* product : RightSide()->GetLGpMult()) products.push_back(product);
    return products;
}

CardList NumbersIn(const CardGroup* group, int number) {
    CardList cards = group->GetAllChildRecus();
    std::erase_if(cards, [&](const Card* card) { return !IsNumber(card, number) && !IsNumber(card, -number); });
    return cards;
}

int CountZeros(const CardGroup* group) {
    return static_cast<int>(NumbersIn(group, 0).size());
}

CardList LeavesInRow(const CardGroupMult* product, bool row) {
    CardList leaves;
    for (const auto& [isAbove, card] : product->m_LEqtGroupElt) {
        if (isAbove == row && Is<CardElementString>(card)) leaves.push_back(card);
    }
    return leaves;
}

std::string_view ValueOf(const Card* card) {
    const auto* leaf = As<CardElementString>(card);
    return leaf ? std::string_view{leaf->m_StrValue} : std::string_view{};
}

Card* DeckCard(int index) {
    const CardGroup* deck = Level().m_CardGroupDeck;
    return index < deck->Count() ? deck->Get(index) : nullptr;
}

Vector2 Beside(const Card* card, float widths, float heights) {
    return card->GetGlobalPos() + Scale(card->GetGlobalSize(), {widths, heights});
}

Vector2 HandAt(const Card* card, float widths, float heights) {
    return Beside(card, widths, heights) + Scale(kFingertip, card->m_ZG2) - kFingertip;
}

Vector2 OnThisScreen(Vector2 place) {
    return {place.x, place.y * GUIUtility::IpadScreen().y / GUIUtility::RefScreen.y};
}

MthTutoTextArrow::Text Note(std::string key, Vector2 place) {
    return {.m_Texte = std::move(key), .m_TextePos = place, .m_TexteAlpha = -6, .m_LetterByLetter = false};
}

}  // namespace tutorials
