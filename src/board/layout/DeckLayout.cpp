// The part of RunningLevel that places the deck's cards and flies them in.

#include <algorithm>
#include <utility>

#include "actions/ActionManager.h"
#include "actions/Compose.h"
#include "board/CardGroupDeck.h"
#include "board/RunningLevel.h"
#include "board/animations/ActionCardGoTo.h"
#include "board/animations/ActionCardTurn.h"
#include "equation/cards/SpecialCards.h"
#include "gui/app/AppStatusManager.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace actions;
using namespace engine;
using namespace equation;

namespace {

// Of the screen's width.
constexpr float kDeckShare = 0.65f;
constexpr float kDeckShareInEditor = 0.35f;

constexpr int kCardsInLowerRow = 10;
constexpr float kCardGap = 20;
constexpr float kTopMargin = 5;
constexpr float kGapToToolBar = 10;

constexpr float kSecondsBetweenCards = 0.1f;
constexpr float kFlightSpeed = 2500;
constexpr float kTurnSeconds = 0.5f;

// The bubble is a tool more than a card: it lies beside the tool bar.
bool StandsInRow(const Card* card) {
    return !Is<CardElementBubble>(card);
}

// In steps from the middle of the lower row. What that row can't take goes into one above it.
Vector2 Slot(int index, int count) {
    // With 13 cards, index 11 is column 1 of an upper row of 3, which gives 0, the middle. Index 0
    // starts the lower row of 10 at -4.5.
    const bool isUpper = index >= kCardsInLowerRow;
    const int column = isUpper ? index - kCardsInLowerRow : index;
    const int rowLength = isUpper ? count - kCardsInLowerRow : std::min(count, kCardsInLowerRow);
    return {static_cast<float>(column) - static_cast<float>(rowLength - 1) / 2, isUpper ? -1.0f : 0.0f};
}

ActionPtr TurnTogether(const CardList& cards) {
    auto turns = Make<ActionParallel>();
    for (Card* card : cards) {
        if (StandsInRow(card)) {
            turns->AddAction(Make<ActionCardTurn>(card, kTurnSeconds));
        }
    }
    return turns;
}

}  // namespace

std::vector<Vector2> RunningLevel::CreateDeckPosition() {
    const CardList cards = m_CardGroupDeck->GetLCardInGroup();
    const int count = static_cast<int>(std::ranges::count_if(cards, StandsInRow));
    const float cardSize = gui::AppStatusManager::CardSize;
    const float screenWidth = gui::GUIUtility::IpadScreen().x;

    Rect& deck = board.m_RectDeck;
    deck.width = screenWidth * (IsBeingEdited() ? kDeckShareInEditor : kDeckShare);
    // The bubble isn't counted. With a deck 650 wide and cards of 80, 8 cards need 800 and get a
    // zoom of 0.81; a deck without row cards falls back to 1.
    const float zoom = std::min(1.0f, DivideOr(deck.width, (cardSize + kCardGap) * static_cast<float>(count), 1));
    CardGroupDeck::m_DeckZoom = zoom;
    deck.x = (screenWidth - deck.width + cardSize * zoom) / 2;

    // Together with deck.x this centres the row by the cards' left edges: a screen of 1000, a deck
    // of 650 and a card of 100 give deck.x 225 and a middle of 450, so a lone card spans 450 to
    // 550. Vertically, the last term lowers shrunken cards so that their bottom edge stays put.
    const Vector2 middle{deck.Center().x - cardSize * zoom, deck.y + kTopMargin + cardSize * (1 - zoom)};
    const float step = (cardSize + kCardGap) * zoom;
    const Rect toolBar = ToolBarRect();

    std::vector<Vector2> places;
    int placedInRows = 0;
    for (Card* card : cards) {
        // Only row cards advance the counter, so a bubble in the list leaves no gap. It still gets
        // an entry, which keeps places in step with the cards.
        places.push_back(StandsInRow(card)
                             ? middle + Slot(placedInRows++, count) * step
                             : Vector2{toolBar.XMax() + kGapToToolBar, toolBar.y + card->m_WG2.height / 3});
        card->m_WL2.SetPosition(places.back());
    }
    return places;
}

// Expects one place per card in the deck's order, as CreateDeckPosition returns them; at() throws
// if a row card has none.
void RunningLevel::CreateDeckPositionAnim(DeckEntry entry, const std::vector<Vector2>& places, ActionPtr endAction) {
    const CardList cards = m_CardGroupDeck->GetLCardInGroup();
    auto serie = Serie({CallOnStep([this] { SetHandCounter(HandCounter() + 1); })});

    for (std::size_t index = 0; index < cards.size(); ++index) {
        Card* card = cards[index];
        // Takes effect at once, not when the queued actions run, so no card is free before its
        // flight. The bubble is blocked too, though it doesn't fly.
        card->m_InputCardBlocked = true;
        if (StandsInRow(card)) {
            card->m_WL2.SetPosition({0, gui::GUIUtility::IpadScreen().y / 2});
            serie->AddAction(Wait(kSecondsBetweenCards));
            serie->AddAction(Make<ActionCardGoTo>(card, places.at(index), kFlightSpeed));
        }
    }
    if (entry == DeckEntry::TurnCardsOnce) {
        serie->AddAction(TurnTogether(cards));
        serie->AddAction(TurnTogether(cards));
    }

    serie->AddAction(CallOnStep([this] { SetHandCounter(0); }));
    // The list is captured by copy because this runs after the function has returned.
    serie->AddAction(Call([this, cards] {
        // The deck may have changed meanwhile, and those cards may come back.
        for (Card* card : cards) {
            card->m_InputCardBlocked = false;
        }
        // The deck is released separately, as it may by now hold cards that the copied list lacks.
        m_CardGroupDeck->BlockCardInput(false);
    }));
    // Holds back only endAction: the cards have already been released while the equation is still
    // entering.
    serie->AddAction(While([this] { return IsEquationEntering(); }));
    if (endAction) {
        serie->AddAction(std::move(endAction));
    }
    Actions().Add(serie);
}

}  // namespace board
