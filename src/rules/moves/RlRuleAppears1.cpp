/*
 * Adds a factor 1 beside a card after a quick horizontal swipe. CanExecute remembers the card,
 * ExecuteDragEnd checks the gesture and sets the direction, and ExecuteClic then changes the tree
 * and starts the animation. A direct call of ExecuteClic skips those checks and uses the direction
 * that was set last, which is left at first.
 */
#include "rules/moves/RlRuleAppears1.h"

#include "equation/cards/TreeTools.h"
#include "rules/moves/Move.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace equation;
using engine::Vector2;
using gui::MouseController;

namespace {

constexpr float kSlideSeconds = 0.1f;

const RuleRegistration<RlRuleAppears1> registration{RuleName::kAppears1};

// A term grows to the right. This moves it left by as much, so that the swiped card stays where it is.
ActionPtr MakeRoomOnTheLeft(Card* term) {
    // One card's width at the term's own zoom: at a zoom of 0.5 the term moves by half a card.
    const Vector2 shift{gui::AppStatusManager::CardSize * term->m_ZG2.x, 0};
    return Parallel({
        Make<ActionPutOffLayout>(),
        Make<ActionCardZoom>(term, term->m_WL2.Position() - shift, term->m_ZL2, kSlideSeconds),
    });
}

}  // namespace

bool RlRuleAppears1::CanExecute(const Evt&, Card* card) {
    if (!card || LevelFunc::IsCardEmptyBubble(card) || IsNumber(card, 0)) return false;
    if (!Is<CardGroupMult>(card->parent) && !Is<CardGroupAdd>(card->parent)) return false;
    // Kept because ExecuteDragEnd works on this card and ignores the one it is given.
    m_Card = card;
    return true;
}

bool RlRuleAppears1::ExecuteDragEnd(const Evt& evt, Card*) {
    if (!MouseController::HasSwipeTiming(evt)) return false;
    if (MouseController::m_SwipeType != MouseController::SwipeType::Horizontal) return false;
    // Another move's animation may have taken the card away since the drag began.
    if (!Level().GetEqtLine()->ContainCardRecurs(m_Card)) return false;

    m_IsLeftDirSwipe = evt.m_Pos.x < evt.m_StartPos.x;
    if (const auto* product = As<CardGroupMult>(m_Card->parent)) {
        // In a·b, a can be swiped only to the left and b only to the right, so the 1 doesn't come
        // out between them.
        const bool goesOutwards =
            m_IsLeftDirSwipe ? product->IsCardTheLeftMostElt(m_Card) : product->IsCardTheRightMostElt(m_Card);
        if (!goesOutwards) return false;
    }
    ExecuteClic(evt, m_Card);
    return true;
}

void RlRuleAppears1::ExecuteClic(const Evt&, Card* card) {
    AddAMove();
    // Asked before ProductAround, because afterwards the product is the term and the card a factor
    // in it.
    const bool wasTerm = LevelFunc::CardIsOnTopOfBoard(card);
    CardGroupMult* product = ProductAround(card);
    Card* one = MakeNumber(1);
    // The 1 joins the card's own row: swiping y in x/y gives x/(y·1).
    product->Add(one, product->CardIsPositiv(card), m_IsLeftDirSwipe ? CardGroup::At::Front : CardGroup::At::Back);

    const SlideDirection direction = m_IsLeftDirSwipe ? SlideDirection::Left : SlideDirection::Right;
    StartAction(Serie({
        Parallel({
            Make<ActionAnimAppears1>(one, direction, kSlideSeconds),
            wasTerm && m_IsLeftDirSwipe ? MakeRoomOnTheLeft(product) : nullptr,
        }),
        Make<ActionRefreshBoard>(),
    }));
    StartSound("Sons/SndEff_A_Kill1");
}

}  // namespace rules
