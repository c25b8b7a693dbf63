#include <algorithm>

#include "equation/cards/TreeTools.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;
using gui::MouseController;
using Swipe = MouseController::SwipeDirection;

constexpr float kSlideSeconds = 0.1f;

bool IsOne(const Card* card) {
    return IsNumber(card, 1);
}

// A factor that is still sliding away sits in a capsule, and is as good as gone.
bool IsWholeNumerator(const CardGroupMult& product, const Card* one) {
    return product.CardIsPositiv(one) && std::ranges::all_of(product.Factors(kNumerator), [one](const Card* factor) {
               return factor == one || Is<CardCapsule>(factor);
           });
}

bool SimplifySide(CardGroupAdd& side) {
    for (CardGroupMult* product : side.GetLGpMultRecursiv()) {
        const CardList factors = product->GetLCardInGroup();
        const auto one = std::find_if(factors.rbegin(), factors.rend(), IsOne);
        if (one == factors.rend() || IsWholeNumerator(*product, *one)) continue;

        product->RemoveChild(*one);
        if (product->Count() == 1) product->parent->ReplaceChild(product, product->Get(0));
        return true;
    }
    return false;
}

// Lets the player tap a factor 1 away, or swipe it behind its neighbours.
// Swipes downwards and out of the product are left to the moves that make a fraction or another 1.
// The 1 of 1/x stays, and trying costs a move.
class RlRuleKill1 final : public RlRuleBase {
public:
    RlRuleKill1() { m_AcceptSwipe = m_IsStroke = true; }

    bool CanExecute(const Evt&, Card* card) override {
        if (!IsOne(card) || !Is<CardGroupMult>(card->parent)) return false;
        m_Card = card;
        return true;
    }

    void ExecuteClic(const Evt&, Card* one) override {
        Remove(one->GetIndexInParent() == 0 ? SlideDirection::Right : SlideDirection::Left);
    }

    bool ExecuteDragEnd(const Evt& evt, Card*) override {
        // Another animation may have dissolved the product since the drag began.
        const auto* product = As<CardGroupMult>(m_Card->parent);
        if (!product || !MouseController::HasSwipeTiming(evt)) return false;

        const bool isFirst = product->IsCardTheLeftMostElt(m_Card);
        const bool isLast = product->IsCardTheRightMostElt(m_Card);
        const Swipe swipe = MouseController::m_SwipeDirection;
        const bool goesRight = swipe == Swipe::Right || swipe == Swipe::UpRight || swipe == Swipe::DownRight;
        const bool goesLeft = swipe == Swipe::Left || swipe == Swipe::UpLeft || swipe == Swipe::DownLeft;
        const bool goesOutwards = (goesRight && isLast) || (goesLeft && isFirst);

        if (swipe == Swipe::Down || (goesOutwards && (swipe == Swipe::DownRight || swipe == Swipe::DownLeft))) {
            return !Manager().IsRulesActivated(RuleName::kCreateAOnA);
        }
        if (goesOutwards) return false;

        Remove(goesRight || (swipe == Swipe::Up && isFirst) ? SlideDirection::Right : SlideDirection::Left);
        return true;
    }

    bool TrySimplify(CardLine& line) override { return RepeatOnBothSides(line, SimplifySide); }

private:
    void Remove(SlideDirection direction) const {
        AddAMove();
        auto* product = Cast<CardGroupMult>(m_Card->parent);
        if (IsWholeNumerator(*product, m_Card)) return RefuseRemoval(m_Card);

        const ActionPtr slide = Parallel({Make<ActionAnimKill1>(m_Card, direction, kSlideSeconds), CloseGap(product)});
        StartAction(Serie({slide, Make<ActionRefreshBoard>()}));
        StartSound("Sons/SndEff_A_Kill1");
    }

    // A term that loses the first factor of its longer row would jump to the left. This keeps the rest in place.
    ActionPtr CloseGap(CardGroupMult* product) const {
        const int above = product->CountPositiv();
        const int below = product->CountNegativ();
        const bool leadsItsRow = product->Factors(product->CardIsPositiv(m_Card)).front() == m_Card;
        if (!leadsItsRow || above <= below || !LevelFunc::CardIsOnTopOfBoard(product)) return nullptr;

        const float shift = m_Card->m_WG2.width * (below > 0 && above == below + 1 ? 0.5f : 1);
        const engine::Vector2 place = product->GetGlobalPos() + engine::Vector2{shift, 0};
        return Parallel(
            {Make<ActionPutOffLayout>(), Make<ActionCardZoom>(product, place, product->m_ZG2, kSlideSeconds)});
    }

    Card* m_Card = nullptr;
};

const RuleRegistration<RlRuleKill1> registration{RuleName::kKill1};

}  // namespace
}  // namespace rules
