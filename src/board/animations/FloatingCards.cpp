/*
 * Keeps the running level's list of floating cards, m_LCardInde, and makes the copies that
 * animations put into it. The list's order is the drawing order, with the last card on top. Copies
 * are clones placed by the original's global rectangle and zoom.
 */
#include "board/animations/FloatingCards.h"

#include <algorithm>
#include <vector>

#include "board/RunningLevel.h"
#include "equation/cards/CardElementNumber.h"
#include "equation/cards/CardGroup.h"
#include "equation/cards/CardHost.h"

namespace board {

using namespace equation;

void Float(Card* card) {
    // Removing the card first keeps it in the list once at most, and lets a second call raise it
    // to the top.
    Unfloat(card);
    RunningLevel::instance->m_LCardInde.push_back(card);
}

void Unfloat(const Card* card) {
    std::erase(RunningLevel::instance->m_LCardInde, card);
}

bool IsFloating(const Card* card) {
    return std::ranges::count(RunningLevel::instance->m_LCardInde, card) > 0;
}

void PlaceOnScreen(Card* card, const engine::Rect& rect, engine::Vector2 zoom) {
    card->m_WL2 = card->m_WG2 = rect;
    card->m_ZL2 = card->m_ZG2 = zoom;
}

Card* CopyOnScreen(const Card* card) {
    Card* copy = card->Clone();
    // The original's global values also become the copy's local ones, since a floating card has no
    // parent to add an offset or zoom.
    PlaceOnScreen(copy, card->m_WG2, card->m_ZG2);
    return copy;
}

Card* FloatCopy(const Card* card) {
    Card* copy = CopyOnScreen(card);
    Float(copy);
    return copy;
}

Card* ShownCopy(const Card* card) {
    Card* copy = card->Clone();
    copy->ShowCard(true);
    // The 0 that a swallowed product leaves behind is deaf for as long as it is hidden.
    copy->BlockCardInput(false);
    return copy;
}

CardList HideCards(Card* card) {
    CardList cards{card};
    if (const auto* group = As<CardGroup>(card)) group->ForEachBelow([&](Card* inner) { cards.push_back(inner); });
    card->ShowCard(false);
    return cards;
}

void ShowCards(const CardList& cards) {
    // Each card is shown one by one, so an inner card that was already hidden before HideCards
    // shows too.
    for (Card* card : cards) card->ShowCard(true);
}

CardElementNumber* MakeNumber(int value) {
    return MakeCard<CardElementNumber>(value, CardHost::Current().PreferredCardType());
}

}  // namespace board
