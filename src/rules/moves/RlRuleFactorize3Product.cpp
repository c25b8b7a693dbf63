// What follows the last drop of a collection: the bracket and its factor become a product.

#include <algorithm>
#include <cmath>
#include <utility>

#include "board/brackets/Bracket.h"
#include "equation/algebra/CardFunc.h"
#include "equation/cards/TreeTools.h"
#include "rules/moves/Factors.h"
#include "rules/moves/Move.h"
#include "rules/moves/RlRuleFactorize3.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace equation;
using engine::Vector2;

namespace {

// Long enough to see the last card lie in the slot.
constexpr float kPauseSeconds = 0.2f;
constexpr float kSlideSeconds = 0.75f;
constexpr int kFlightKeyFrames = 10;

// The product that `sum` is a factor of, if that has a bar.
CardGroupMult* FractionAround(const CardGroupAdd* sum) {
    auto* product = As<CardGroupMult>(sum->parent);
    return product && product->CountNegativ() > 0 ? product : nullptr;
}

// So that the new divisor comes to stand after the plain cards below the bar, and before the brackets.
void MovePlainDenominators(CardGroupMult& from, CardGroupMult& to) {
    for (Card* denominator : from.Factors(kDenominator)) {
        if (!Is<CardElementString>(denominator)) continue;
        from.RemoveChild(denominator);
        to.Add(denominator, kDenominator);
    }
}

// Behind a neighbour in its row; without one, up behind the bar.
SlideDirection WayOut(const Card* faint) {
    const bool hasNeighbour = Cast<CardGroupMult>(faint->parent)->CountPositiv(CardIsAbove(faint)) > 1;
    return hasNeighbour ? SlideDirection::Right : SlideDirection::Up;
}

void HoldBracketLook(const CardGroupAdd* sum, bool isHeld) {
    if (Bracket* bracket = Bracket::Of(sum)) bracket->m_IgnoreTextureFading = isHeld;
}

}  // namespace

void RlRuleFactorize3::StartFactorize() {
    const ActionPtr unblock = Make<ActionBlockInput>(m_Name);
    StartAction(Serie({Wait(kPauseSeconds), Call([this, unblock] { AnimAndDoFactorize(unblock); })}));
}

void RlRuleFactorize3::AnimAndDoFactorize(ActionPtr unblock) {
    const bool wasUndone = !Level().GetEqtLine()->ContainCardRecurs(m_Slot->Sum());
    if (wasUndone) {
        StartAction(std::move(unblock));
    } else {
        AddAMove();
        const ActionPtr vanishing = MakeFaintCardsVanish();
        StartAction(Serie({
            Parallel({Sound("Sons/SndEff_Factorization_Anim_Factorization"), vanishing, DoFactorizeStep1(),
                      Wait(kSlideSeconds)}),
            Call([this] { DoFactorizeStep2(); }),
            std::move(unblock),
            Make<ActionRefreshBoard>(),
        }));
    }
    EndCollection();
}

// A 1 stays where nothing else would be left above the bar.
ActionPtr RlRuleFactorize3::MakeFaintCardsVanish() const {
    const auto slides = Parallel();
    for (Card* faint : m_FaintCards) {
        if (!IsOnlyNumerator(faint)) slides->AddAction(Make<ActionAnimKill1>(faint, WayOut(faint), kSlideSeconds));
    }
    return slides;
}

// Changes the tree, and answers the factor's entrance.
ActionPtr RlRuleFactorize3::DoFactorizeStep1() {
    CardGroupAdd* sum = m_Slot->Sum();
    CardGroupMult* fraction = FractionAround(sum);
    // Below a bar the new product is turned upside down, and would take the other denominators up with it.
    const bool sharesBar = fraction && !m_Slot->IsAbove() && CardIsAbove(sum);
    CardGroupMult::m_PatchAnimFactoDev = true;
    HoldBracketLook(sum, true);

    m_CreatedFactor = m_FactorCard->Clone();
    CardGroupMult* product = WrapInProduct(sum);
    if (sharesBar) MovePlainDenominators(*fraction, *product);
    product->Add(m_CreatedFactor, m_Slot->IsAbove(), m_Slot->IsAbove() ? CardGroup::At::Front : CardGroup::At::Back);
    CardFunc::SimplifyMultMult(product->parent);
    m_ResultMult = Cast<CardGroupMult>(sum->parent);

    if (m_Slot->IsAbove()) {
        m_CreatedFactor->ShowCard(false);
        return Parallel({Make<ActionAnimAppears1>(m_CreatedFactor, SlideDirection::Left, kSlideSeconds), MakeFlight()});
    }
    // The terms' own bars are still there; the common one takes over when they have gone.
    m_ResultMult->m_ShowDivisionBar = false;
    if (!fraction) return nullptr;
    return Make<ActionAnimAppears1>(m_CreatedFactor, SlideDirection::Right, kSlideSeconds,
                                    ActionAnimAppears1::Fade::No);
}

// From the slot along the top of the bracket, and down to where the bracket began.
ActionPtr RlRuleFactorize3::MakeFlight() const {
    const CardGroupAdd* sum = m_Slot->Sum();
    const Vector2 start = m_Slot->CardPlace();
    const Vector2 goal{sum->m_WG2.x, sum->m_WG2.Center().y - m_FactorCard->m_WG2.height / 2};
    Card* flyer = m_FactorCard->Clone();
    flyer->m_ZL2 = {1, 1};

    const auto flight = Make<ActionDrawCard>(flyer, start, goal, sum->m_ZG2, kSlideSeconds);
    flight->m_LPosTarget.clear();
    for (int frame = 0; frame < kFlightKeyFrames; ++frame) {
        const float progress = static_cast<float>(frame) / kFlightKeyFrames;
        const float bend = std::cos(std::max(progress - 1.0f / kFlightKeyFrames, 0.0f) * engine::kPi / 2);
        flight->m_LPosTarget.push_back({
            .m_P = {engine::Lerp(start.x, goal.x, progress), engine::Lerp(goal.y, start.y, bend)},
            .m_Zoom = sum->m_ZG2,
            .m_Time = progress * kSlideSeconds,
        });
    }
    return flight;
}

void RlRuleFactorize3::DoFactorizeStep2() {
    m_ResultMult->m_ShowDivisionBar = true;
    m_ResultMult->SetPhantom(false);
    m_CreatedFactor->ShowCard(true);
    m_CreatedFactor->m_IsBehind = false;
    HoldBracketLook(m_Slot->Sum(), false);
    CardGroupMult::m_PatchAnimFactoDev = false;
}

}  // namespace rules
