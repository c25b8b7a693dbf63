// Plainer ways to multiply a bracket out and to take a factor out of one. No tool lists them, so no level can
// allow them. To offer one, put its name into a tool's drag list, and into its tap list too if it begins with a tap.

#include <algorithm>
#include <utility>

#include "equation/cards/TreeTools.h"
#include "rules/moves/FactorSlot.h"
#include "rules/moves/Factors.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;
using engine::Rect;
using engine::Vector2;
using Gesture = gui::MouseController::Type;

constexpr float kSlideSeconds = 0.25f;
constexpr float kRoundOpeningSeconds = 0.5f;

// Where no factor would be left above the bar, puts a 1 in the card's place and answers true.
bool LeaveAOneIfLast(Card* factor) {
    if (!IsOnlyNumerator(factor)) return false;
    factor->parent->ReplaceChild(factor, MakeNumber(1));
    return true;
}

// Lets the player multiply a bracket out by dropping a factor behind any of its terms.
// It happens at once, and costs no move.
class RlRuleDistribute final : public RlRuleSnapTargetBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        StartSnapTarget();
        if (!card || card->IsAGroup()) return false;
        for (const Distribution& target : FindTargetGroupAdd(card)) {
            if (target.sum->parent != card->parent) continue;
            for (Card* term : target.sum->GetLCardInGroup())
                RegisterSnapTarget(RightOf(term), term, Orientation::Right);
        }
        return !m_LSnapTarget.empty();
    }

    bool ExecuteSnappingDragEnd(const Evt&, Card*) override {
        const auto* sum = Cast<CardGroupAdd>(m_RSTFound->m_AssociatedCard->parent);
        const bool row = CardIsAbove(m_CardStart) == CardIsAbove(sum);
        for (Card* term : sum->GetLCardInGroup()) WrapInProduct(term)->Add(m_CardStart->Clone(), row);
        m_CardStart->parent->RemoveChild(m_CardStart);
        return true;
    }
};

// Lets the player join two terms that share a factor, by dropping the one card on the other. Also on a side.
// It happens at once, leaves the other terms alone, and costs no move.
class RlRuleFactorize final : public RlRuleSnapTargetBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        StartSnapTarget();
        const CardGroupAdd* sum = card ? FindParentAdd(card) : nullptr;
        if (!sum) return false;
        sum->ForEachBelow([&](Card* other) {
            if (FindParentAdd(other) == sum && TermOf(other) != TermOf(card) && other->IsSameValue(card) &&
                CardIsAbove(other) == CardIsAbove(card)) {
                RegisterSnapTarget(On(other), other);
            }
        });
        return !m_LSnapTarget.empty();
    }

    bool PinsDragToItsCard() const override { return !m_LSnapTarget.empty(); }

    bool ExecuteSnappingDragEnd(const Evt&, Card*) override {
        Card* target = m_RSTFound->m_AssociatedCard;
        CardGroupAdd* sum = FindParentAdd(target);
        auto* rests = MakeCard<CardGroupAdd>();
        rests->m_CanSimplify = false;
        auto* product = MakeCard<CardGroupMult>();
        product->CopyPosInfo(TermOf(target));
        product->Add(m_CardStart->Clone(), CardIsAbove(m_CardStart));
        product->Add(rests);

        for (Card* occurrence : {m_CardStart, target}) {
            Card* term = TermOf(occurrence);
            const bool sign = sum->CardIsPositiv(term);
            sum->RemoveChild(term);
            rests->Add(term, sign);
            if (!LeaveAOneIfLast(occurrence)) occurrence->parent->RemoveChild(occurrence);
        }
        sum->Add(product);
        return true;
    }
};

// The base of the moves that begin with a tap on the factor: a round target opens on top of the bracket,
// and the rule owns all input until the factor has been dragged there.
class RlRuleRoundBase : public RlRuleSnapTargetBase {
public:
    void ExecuteClic(const Evt&, Card* card) override {
        Manager().SetNonAutoMode(this);
        const engine::Texture* picture = engine::Texture::Load("Anims/brackets/FactorizeArea");
        const Rect& bracket = m_ParentAdd->m_WG2;
        m_RectRound = Rect::Around({bracket.Center().x, bracket.y}, SizeOf(picture));
        m_ActionShowRound = MakeGrowingPicture(picture, m_RectRound, kRoundOpeningSeconds);
        StartAction(Parallel({Sound("Sons/SndEff_ParticleWizz"), m_ActionShowRound}));
        RegisterSnapTarget(m_RectRound, card);
    }

    void Abort() override {
        RlRuleSnapTargetBase::Abort();
        if (m_ActionShowRound) std::exchange(m_ActionShowRound, nullptr)->EndAction();
    }

    bool PinsDragToItsCard() const override { return IsRoundShown(); }

    void GetLEventRect(std::vector<Rect>& rects) const override {
        if (IsRoundShown()) rects.push_back(m_RectRound);
    }

protected:
    bool IsRoundShown() const { return m_ActionShowRound != nullptr; }

    CardGroupAdd* m_ParentAdd = nullptr;
    Rect m_RectRound;

private:
    ActionPtr m_ActionShowRound;
};

// Lets the player multiply the first bracket of a product out: a tap on a factor, then a drag of it to the round.
// It costs no move.
class RlRuleDistribute2 final : public RlRuleRoundBase {
public:
    bool CanExecute(const Evt& evt, Card* card) override {
        if (IsRoundShown()) return evt.m_Type == Gesture::DragStart && card == m_CardStart;
        const std::vector<Distribution> targets = FindTargetGroupAdd(card);
        if (targets.empty()) return false;
        m_CardStart = card;
        m_ParentAdd = targets.front().sum;
        m_IsAbove = targets.front().row;
        return true;
    }

    void ExecuteDragStart(const Evt&, Card*) override {}

    bool ExecuteNonAutoSnappingDragEnd(const Evt&, Card*) override {
        const auto slides = Parallel({Make<ActionAnimKill1>(m_CardStart, SlideDirection::Right, kSlideSeconds)});
        for (Card* term : m_ParentAdd->GetLCardInGroup()) {
            Card* copy = m_CardStart->Clone();
            WrapInProduct(term)->Add(copy, m_IsAbove, CardGroup::At::Front);
            slides->AddAction(Make<ActionAnimAppears1>(copy, SlideDirection::Left, kSlideSeconds));
        }
        StartAction(slides);
        m_IsNonAutoFinished = true;
        return true;
    }

private:
    bool m_IsAbove = true;
};

// Lets the player take a common factor out of a bracket of products: a tap on it, then a drag of it from every
// term to the round. The cards stay in their terms until the last has been brought.
class RlRuleFactorize2 final : public RlRuleRoundBase {
public:
    bool CanExecute(const Evt& evt, Card* card) override {
        if (IsRoundShown()) return evt.m_Type == Gesture::DragStart && std::ranges::count(m_ListFactorTmp, card) > 0;
        m_ListFactor = m_ListFactorTmp = FindCommonFactor(card);
        const auto isWholeTerm = [](Card* occurrence) { return TermOf(occurrence) == occurrence; };
        if (m_ListFactor.empty() || std::ranges::any_of(m_ListFactor, isWholeTerm)) return false;
        m_ParentAdd = FindParentAdd(card);
        return true;
    }

    void ExecuteClic(const Evt& evt, Card* card) override {
        RlRuleRoundBase::ExecuteClic(evt, card);
        ForceArmour(true);
    }

    bool ExecuteNonAutoSnappingDragEnd(const Evt&, Card*) override {
        std::erase(m_ListFactorTmp, m_CardStart);
        m_LActionDrawFactor.push_back(
            Make<ActionDrawCard>(m_CardStart->Clone(), PlaceInRound(), Vector2{1, 1}, kForever));
        StartAction(Parallel({m_LActionDrawFactor.back(), Sound("Sons/SndEff_D_DeckToMult")}));
        if (m_ListFactorTmp.empty()) AnimAndDoFactorize();
        return true;
    }

    void Abort() override {
        if (IsRoundShown()) ForceArmour(false);
        for (const ActionPtr& waiting : std::exchange(m_LActionDrawFactor, {})) waiting->EndAction();
        RlRuleRoundBase::Abort();
    }

private:
    Vector2 PlaceInRound() const { return m_RectRound.Center() - m_CardStart->GetGlobalSize() / 2; }

    void ForceArmour(bool isForced) const {
        if (m_ParentAdd->HasBracket()) m_ParentAdd->m_Bracket->m_ForceArmoredStyle = isForced;
    }

    void AnimAndDoFactorize() {
        AddAMove();
        const Rect bracket = m_ParentAdd->m_WG2;
        const Vector2 goal{bracket.x, bracket.Center().y - m_CardStart->m_WG2.height / 2};
        Card* factor = m_CardStart->Clone();
        WrapInProduct(m_ParentAdd)->Add(factor, CardIsAbove(m_CardStart), CardGroup::At::Front);

        const auto slides = Parallel({
            Sound("Sons/SndEff_D_DeckToMult"),
            Make<ActionAnimAppears1>(factor, SlideDirection::Left, kSlideSeconds),
            Make<ActionDrawCard>(m_CardStart->Clone(), PlaceInRound(), goal, m_CardStart->m_ZG2, kSlideSeconds),
        });
        for (Card* occurrence : m_ListFactor) {
            if (LeaveAOneIfLast(occurrence)) continue;
            slides->AddAction(Make<ActionAnimKill1>(occurrence, SlideDirection::Right, kSlideSeconds));
        }
        StartAction(slides);
        m_IsNonAutoFinished = true;
    }

    CardList m_ListFactor;
    CardList m_ListFactorTmp;  // those still to be brought
    std::vector<ActionPtr> m_LActionDrawFactor;
};

const RuleRegistration<RlRuleDistribute> distribute{RuleName::kDistribute};
const RuleRegistration<RlRuleDistribute2> distribute2{RuleName::kDistribute2};
const RuleRegistration<RlRuleFactorize> factorize{RuleName::kFactorize};
const RuleRegistration<RlRuleFactorize2> factorize2{RuleName::kFactorize2};

}  // namespace
}  // namespace rules
