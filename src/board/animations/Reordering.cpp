/*
 * Animates a product into a new order. StartAction asks the subclass for a plan, floats a copy of
 * each traveller, hides the product and matches copies to places in the new product, whose global
 * positions are the targets of the flights. EndAction drops the copies and puts the new product
 * where the old one was.
 */
#include "board/animations/Reordering.h"

#include <algorithm>

#include "board/animations/ActionCardZoom.h"
#include "board/animations/FloatingCards.h"
#include "equation/cards/CardGroupMult.h"
#include "equation/cards/CardHost.h"

namespace board {

using namespace equation;

namespace {

// Removes the first place that fits from `places`, and answers it.
template <class Fits>
Card* TakePlace(CardList& places, Fits fits) {
    // A place that is taken leaves the list, so no two copies fly to the same one.
    const auto found = std::ranges::find_if(places, fits);
    if (found == places.end()) return nullptr;
    Card* place = *found;
    places.erase(found);
    return place;
}

}  // namespace

void LayOutOver(Card* card, const Card* model, engine::Vector2 offset) {
    card->ComputeLocal();
    // Positions are set twice. The model's global position and zoom, with a neutral parent, first
    // give the card and its contents their global places, which the flights read. Then the local
    // values become the model's, so that the card fits into the model's parent later.
    // ComputeGlobal has to run between the two.
    card->m_WL2.SetPosition(model->GetGlobalPos() + offset);
    card->m_ZL2 = model->m_ZG2;
    card->ComputeGlobal({1, 1}, {0, 0});
    card->m_WL2.SetPosition(model->m_WL2.Position() + offset);
    card->m_ZL2 = model->m_ZL2;
}

ActionAnimRearrange::ActionAnimRearrange(Card* product, float seconds)
    : ActionCardScript(product),
      m_Duration(seconds),
      m_WasFloating(product && CardHost::Current().IsFloating(*product)) {}

void ActionAnimRearrange::StartAction() {
    auto* product = As<CardGroupMult>(m_Card);
    if (!product) return;
    Plan plan = MakePlan(*product);
    m_GpMFinal = plan.product;
    // The copies are made while the product still shows, because FloatCopy does not unhide its
    // clone.
    for (const Card* card : plan.travellers) m_LCardInGp.push_back(FloatCopy(card));
    product->ShowCard(false);

    // Exact matches go first, so that a misfit cannot take a place that a later card needs. With
    // travellers 2, a and places a, b, the 2 waits, a flies to a, and then 2 gets b.
    CardList unplaced;
    for (Card* copy : m_LCardInGp) {
        const Card* place =
            TakePlace(plan.places, [copy](const Card* candidate) { return copy->IsSameOrOpposite(candidate); });
        if (place) {
            Fly(copy, place);
        } else {
            unplaced.push_back(copy);
        }
    }
    for (Card* copy : unplaced) {
        // Only direct children of the new product qualify, since ReplaceChild is called on that
        // product. When none is left, the remaining copies stay where they are until EndAction.
        const Card* place = TakePlace(plan.places, [this](const Card* card) { return card->parent == m_GpMFinal; });
        if (!place) break;
        Fly(copy, place);
        // The new product gets a clone of its own, because the flying copy stays among the
        // floating cards until the end.
        Card* substitute = copy->Clone();
        substitute->CopyPosInfo(place);
        m_GpMFinal->ReplaceChild(place, substitute);
    }
    m_ActPara.StartAction();
}

void ActionAnimRearrange::Fly(Card* copy, const Card* place) {
    m_ActPara.AddAction(actions::Make<ActionCardZoom>(copy, place->GetGlobalPos(), place->m_ZG2, m_Duration));
}

void ActionAnimRearrange::EndAction() {
    // No copies means that the card was no product or had nothing to move, and m_GpMFinal may be
    // null.
    if (m_LCardInGp.empty()) return;
    for (const Card* copy : m_LCardInGp) Unfloat(copy);
    if (m_Card->parent) m_Card->parent->ReplaceChild(m_Card, m_GpMFinal);
    if (m_WasFloating) {
        Unfloat(m_Card);
        Float(m_GpMFinal);
    }
    m_Card = m_GpMFinal;
}

ActionAnimRearrange::Plan ActionAnimMoveNumGpMultOnLeft::MakePlan(const CardGroupMult& product) const {
    CardGroupMult* sorted = product.ReOrderNumLeft();
    LayOutOver(sorted, &product);
    return {sorted, product.GetLCardInGroup(), sorted->GetLCardInGroup()};
}

ActionAnimRearrange::Plan ActionAnimReOrder::MakePlan(const CardGroupMult& product) const {
    // Working on a clone keeps the caller's product intact when StartAction replaces children. The
    // caller's product has to live until then.
    CardGroupMult* reordered = m_NewOrder->Clone();
    LayOutOver(reordered, &product, m_Decalage);
    return {reordered, product.GetAllChildRecus(), reordered->GetAllChildRecus()};
}

}  // namespace board
