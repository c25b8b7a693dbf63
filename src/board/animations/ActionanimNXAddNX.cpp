/*
 * Plays the merging of two like terms as one series that grows while it runs. The constructor
 * turns the terms into products with a number, and the start brings both into the order of the
 * result. After a pause the dragged term settles on the other; then the result takes the place in
 * the equation while copies of the two numbers part, meet and fade into the sum. The end removes
 * the original term, drops the floating cards and frees the input.
 */
#include "board/animations/ActionanimNXAddNX.h"

#include <algorithm>

#include "actions/ActionInterpolate.h"
#include "actions/Compose.h"
#include "board/RunningLevel.h"
#include "board/animations/ActionBlockInput.h"
#include "board/animations/ActionCardZoom.h"
#include "board/animations/FloatingCards.h"
#include "board/animations/Reordering.h"
#include "equation/cards/CardElementNumber.h"
#include "equation/cards/CardGroupMult.h"

namespace board {

using namespace actions;
using namespace equation;
using engine::Vector2;

namespace {

constexpr float kReorderSeconds = 0.35f;
constexpr float kPauseSeconds = 0.5f;
constexpr float kSettleSeconds = 0.2f;
constexpr float kPartSeconds = 0.25f;
constexpr float kFadeOutSeconds = 0.5f;
constexpr float kFadeInSeconds = 1;

CardGroupMult* WrapCopyInProduct(Card* leaf) {
    auto* product = MakeCard<CardGroupMult>();
    // The product holds a clone, so the leaf itself is left out of the tree once it is replaced.
    // Pointers to the leaf no longer lead to the card on the board.
    product->Add(leaf->Clone());
    product->CopyPosInfo(leaf);
    if (leaf->parent) leaf->parent->ReplaceChild(leaf, product);
    return product;
}

Card* OutermostProduct(Card* card) {
    while (Is<CardGroupMult>(card->parent)) card = card->parent;
    return card;
}

ActionPtr Glide(Card* card, Vector2 position, float seconds) {
    return Make<ActionCardZoom>(card, position, card->m_ZL2, seconds);
}

ActionPtr Fade(Card* card, float from, float to, float seconds) {
    // The action keeps the bare pointer, so the card must live until the fade is over.
    return Make<ActionInterpolate>(engine::Easing::Linear, from, to, seconds, [card](float a) { card->SetAlpha(a); });
}

}  // namespace

ActionanimNXAddNX::ActionanimNXAddNX(Card* term, Card* dragged, Card* snapped, CardGroupMult* result)
    : m_OriginalCard(TransformToMult(term)),
      m_CardDrag(TransformToMult(dragged)),
      m_CardSnap(TransformToMult(OutermostProduct(snapped))),
      m_Result(result) {
    // A wrapped leaf has a new product standing for it, which StartAction floats instead.
    if (m_CardDrag != dragged) Unfloat(dragged);
}

Card* ActionanimNXAddNX::TransformToMult(Card* card) {
    CardGroupMult* product = Is<CardElementString>(card) ? WrapCopyInProduct(card) : As<CardGroupMult>(card);
    if (!product) return card;
    // A product that already has a number above the line is left alone. A bare x becomes a product
    // of x and a hidden 1, so that both terms have a number to melt. Cards that are neither
    // strings nor products come back unchanged above.
    if (std::ranges::any_of(product->Factors(kNumerator), Is<CardElementNumber>)) return product;
    Card* one = MakeNumber(1);
    one->ShowCard(false);
    product->Add(one, kNumerator);
    LayOutOver(product, product);
    return product;
}

void ActionanimNXAddNX::StartAction() {
    Float(m_CardDrag);
    // The number must come first in the result, because MeltNumbers takes child 0 of all three
    // products as their number.
    m_Result = m_Result->ReOrderNumLeft();
    LayOutOver(m_Result, m_CardSnap);

    // The dragged term waits just above the other, overlapping it a little.
    const float overlap = m_Result->m_WG2.height / 5;
    // With both heights at 100 the overlap is 20, and the term waits 20 to the left and 80 higher.
    const Vector2 waitingPlace = m_CardSnap->GetGlobalPos() - Vector2{overlap, m_CardSnap->m_WG2.height - overlap};
    m_SnapReorder = Make<ActionAnimReOrder>(m_CardSnap, m_Result, kReorderSeconds);
    m_DragReorder =
        Make<ActionAnimReOrder>(m_CardDrag, m_Result, kReorderSeconds, waitingPlace - m_CardDrag->GetGlobalPos());

    // Each later part needs the cards that the one before it leaves, and adds itself when its time has come.
    m_ActSerie.AddAction(Parallel({m_SnapReorder, m_DragReorder}));
    m_ActSerie.AddAction(Wait(kPauseSeconds));
    m_ActSerie.AddAction(Call([this] { SettleDraggedTerm(); }));
    m_ActSerie.StartAction();
    m_OriginalCard->ShowCard(false);
}

void ActionanimNXAddNX::SettleDraggedTerm() {
    // The cards are taken from the finished reorderings, since those may have left other ones than
    // they were given.
    m_CardSnap = m_SnapReorder->m_Card;
    m_CardDrag = m_DragReorder->m_Card;
    m_ActSerie.AddAction(
        Make<ActionCardZoom>(m_CardDrag, m_CardSnap->GetGlobalPos(), m_CardSnap->m_ZG2, kSettleSeconds));
    m_ActSerie.AddAction(Call([this] { MeltNumbers(); }));
}

void ActionanimNXAddNX::MeltNumbers() {
    const Card* place = Cast<CardGroup>(m_CardSnap)->Get(0);
    Card* lower = Cast<CardGroup>(m_CardDrag)->Get(0)->Clone();
    Card* upper = place->Clone();
    // This replaces the whole list of floating cards, so from here on just the two numbers float.
    RunningLevel::instance->m_LCardInde = {lower, upper};
    for (Card* number : {lower, upper}) {
        PlaceOnScreen(number, place->m_WG2, place->m_ZG2);
        // A clone of the hidden 1 has to be made visible.
        number->ShowCard(true);
    }

    m_CardSnap->parent->ReplaceChild(m_CardSnap, m_Result);
    Card* sum = m_Result->Get(0);
    sum->SetAlpha(0);

    // `place` belongs to the term that was just replaced, so that term must still be alive here.
    const Vector2 home = place->GetGlobalPos();
    // Each number moves by half a height, so the two end up one full height apart.
    const Vector2 apart{0, place->m_WG2.height / 2};
    m_ActSerie.AddAction(
        Parallel({Glide(lower, home + apart, kPartSeconds), Glide(upper, home - apart, kPartSeconds)}));
    m_ActSerie.AddAction(Wait(kPauseSeconds));
    // The old numbers are gone after half a second, when the sum is half visible; it needs another
    // half second to become solid.
    m_ActSerie.AddAction(Parallel({
        Glide(lower, home, kPartSeconds),
        Glide(upper, home, kPartSeconds),
        Fade(lower, 1, 0, kFadeOutSeconds),
        Fade(upper, 1, 0, kFadeOutSeconds),
        Fade(sum, 0, 1, kFadeInSeconds),
    }));
}

// The level lifts every block while it waits for input, so one is not enough.
bool ActionanimNXAddNX::Step() {
    ActionBlockInput::ForceBlockInput();
    return m_ActSerie.DoAction();
}

void ActionanimNXAddNX::EndAction() {
    RunningLevel::instance->m_LCardInde.clear();
    if (m_OriginalCard->parent) m_OriginalCard->parent->RemoveChild(m_OriginalCard);
    ActionBlockInput::ForceUnblockInput();
}

}  // namespace board
