#include <functional>

#include "equation/cards/TreeTools.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;

bool IsZero(const Card* card) {
    return IsNumber(card, 0);
}

// The outermost product that is 0 because of this zero; none when the zero is just a term.
// A bracket with nothing else in it is 0 too, however many of them lie round the zero.
CardGroupMult* ProductSwallowedBy(const Card* zero) {
    CardGroupMult* outermost = nullptr;
    for (auto* group = As<CardGroup>(zero->parent); group; group = As<CardGroup>(group->parent)) {
        if (auto* product = As<CardGroupMult>(group)) {
            outermost = product;
        } else if (group->Count() > 1) {
            break;
        }
    }
    return outermost;
}

// However many brackets lie round it. The board locks such a 0 as well, but only once the frame is over.
bool IsAllOfItsSide(Card* zero) {
    return Cast<CardGroup>(zero->GetBoardParent())->GetAllChildRecus().size() == 1;
}

bool RemoveZeros(const CardLine& line) {
    CardList zeros = line.GetEqCard();
    std::erase_if(zeros, std::not_fn(IsZero));
    for (Card* zero : zeros) ActionCardDestroy(zero).DoAction();
    return !zeros.empty();
}

// Lets the player tap a 0 away, or begin to drag it. As a factor it swallows its whole product.
// Refuses to empty a side, and to swallow the last boxes of the equation.
class RlRuleKill0 final : public RlRuleBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        return IsZero(card) && (Is<CardGroupAdd>(card->parent) || Is<CardGroupMult>(card->parent));
    }

    void ExecuteClic(const Evt& evt, Card* zero) override {
        CardGroupMult* product = ProductSwallowedBy(zero);
        if (product && LevelFunc::GroupContainsLastRemainingXInstances(product)) return RefuseLosingLastBox(zero);
        if (IsAllOfItsSide(zero) || Cast<CardElementNumber>(zero)->m_Locked) return RefuseRemoval(zero);

        if (product) {
            AddAMove();
            StartAction(Serie({Make<ActionAnimKillZero>(zero, product), Make<ActionRefreshBoard>()}));
            // The product has left the equation, so the line is stored now: one undo would else take the next move
            // back, too. The other terms close up when the 0 has gone. A drag does all that at its end.
            if (evt.m_Type == gui::MouseController::Type::Clic) Level().EnterActionRunning();
            StartAction(Make<ActionPutOffLayout>());
        } else {
            DestroyOrRespawn(zero);
            StartAction(Make<ActionRefreshBoard>());
        }
        Level().SetAvatarState(AvatarState::Kill0, zero);
    }

    void ExecuteDragStart(const Evt& evt, Card* zero) override { ExecuteClic(evt, zero); }

    bool TrySimplify(CardLine& line) override { return RemoveZeros(line); }

    using RlRuleBase::ApplyRule;
    void ApplyRule(SearchNode current, std::vector<SearchNode>& nodes, const CardList&) override {
        CardLine* line = current.m_Eqt->Clone();
        RemoveZeros(*line);
        AppendSearchNode(nodes, current, line);
    }
};

const RuleRegistration<RlRuleKill0> registration{RuleName::kKill0};

}  // namespace
}  // namespace rules
