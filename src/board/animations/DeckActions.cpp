/*
 * Fills the running level's deck from its equation, or swaps its cards with an animation. The swap
 * has two phases, shrinking and growing, and each wraps the deck's cards in capsules, hands one
 * zoom per card to the level's action manager and keeps the last zoom as its clock. Step waits for
 * that zoom, removes the capsules and either starts the second phase or ends.
 */
#include "board/animations/DeckActions.h"

#include <algorithm>
#include <string>
#include <utility>

#include "actions/ActionManager.h"
#include "board/CardGroupDeck.h"
#include "board/RunningLevel.h"
#include "board/animations/ActionCardZoom.h"
#include "board/animations/FloatingCards.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/catalogue/CardPrototypeBank.h"
#include "equation/text/CardDecoder.h"
#include "levels/LevelPrototype.h"

namespace board {

using namespace equation;
using actions::Make;
using engine::Vector2;

namespace {

constexpr float kZoomSeconds = 0.25f;
constexpr Vector2 kCollapsed{0.001f, 0.001f};

// Notes a leaf's prototype name once, at its first appearance. The linear search keeps the order
// of the list, which becomes the order of the deck.
void NoteKind(std::vector<std::string>& names, const Card* card) {
    const auto* leaf = As<CardElementString>(card);
    if (!leaf || !leaf->prototype || Is<CardElementComplex>(leaf)) return;
    const std::string& name = leaf->prototype->m_CardName;
    if (std::ranges::find(names, name) == names.end()) names.push_back(name);
}

// Where a card collapses to, inside its capsule.
Vector2 MiddleOf(const Card* card) {
    // A card 100 wide with an m_DecalCardX of 10 gives 50 - 5 = 45.
    const Vector2 halfMargin{static_cast<float>(card->m_DecalCardX / 2), static_cast<float>(card->m_DecalCardY / 2)};
    return card->m_WL2.Size() / 2 - halfMargin;
}

}  // namespace

void ActionComputeDeckFromEq::StartAction() {
    RunningLevel& level = *RunningLevel::instance;
    // This is a reference into the level's prototype, so the new names stay there. Without the
    // clearing, a second start would add to the old list.
    std::vector<std::string>& names = level.levelPrototype->m_LDeckCardStr;
    names.clear();
    // These two numbers are made only for their prototype names. Noting them before the board
    // fixes their places in front: a 1 or 0 of the same prototype met later is a duplicate and is
    // skipped.
    NoteKind(names, MakeNumber(1));
    NoteKind(names, CardPrototypeBank::m_CardBubble);
    NoteKind(names, MakeNumber(0));
    const auto [left, right] = level.GetEqtLine()->Sides();
    for (const CardGroup* side : {right, left}) side->ForEachBelow([&](const Card* card) { NoteKind(names, card); });

    level.m_CardGroupDeck->Clear();
    for (const std::string& name : names) level.m_CardGroupDeck->Add(CardDecoder::Decode(name).card);
    level.CreateDeckPosition();
}

ActionChangeDeck::ActionChangeDeck(CardList newDeck) : m_NewDeck(std::move(newDeck)) {}

void ActionChangeDeck::StartAction() {
    if (CardGroupDeck::Instance()->Count() > 0) {
        ShrinkOldCards();
    } else {
        GrowNewCards();
    }
}

bool ActionChangeDeck::Step() {
    if (m_LastZoom && m_LastZoom->m_DoAction) return true;
    // The capsules of the finished phase go first, because GrowNewCards collects its own in the
    // same list.
    UnwrapCards();
    if (m_DeckChanged) return false;
    GrowNewCards();
    // An empty new deck makes no capsules and no zooms, so there is nothing to wait for and the
    // action ends here.
    return !m_LCapsule.empty();
}

void ActionChangeDeck::ShrinkOldCards() {
    const CardList cards = WrapDeckCards();
    // The first card's middle is the target for all, which is the true centre only for cards of
    // its size. With an empty list the loop body never runs, so front() is not reached.
    for (Card* card : cards) Play(Make<ActionCardZoom>(card, MiddleOf(cards.front()), kCollapsed, kZoomSeconds));
}

void ActionChangeDeck::GrowNewCards() {
    m_DeckChanged = true;
    CardGroupDeck::ChangeDeck(m_NewDeck);
    const CardList cards = WrapDeckCards();
    for (Card* card : cards) {
        // Position and zoom are set before the zoom is played, so that the card starts out
        // collapsed and not at full size.
        card->m_WL2.SetPosition(MiddleOf(cards.front()));
        card->m_ZL2 = kCollapsed;
        Play(Make<ActionCardZoom>(card, Vector2{0, 0}, Vector2{1, 1}, kZoomSeconds));
    }
}

CardList ActionChangeDeck::WrapDeckCards() {
    // The list is a copy, so wrapping the cards cannot disturb the loop. Callers get the cards
    // themselves, not their capsules.
    const CardList cards = CardGroupDeck::Instance()->GetLCardInGroup();
    for (Card* card : cards) m_LCapsule.push_back(MakeCard<CardCapsule>(card));
    return cards;
}

void ActionChangeDeck::UnwrapCards() {
    for (CardCapsule* capsule : std::exchange(m_LCapsule, {})) capsule->Destroy();
}

// The zooms run in the manager itself, so that the cards count as moving.
void ActionChangeDeck::Play(std::shared_ptr<ActionCardZoom> zoom) {
    m_LastZoom = std::move(zoom);
    RunningLevel::instance->Actions().Add(m_LastZoom);
}

}  // namespace board
