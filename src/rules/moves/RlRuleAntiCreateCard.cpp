#include "board/CardGroupDeck.h"
#include "equation/cards/TreeTools.h"
#include "gui/app/AudioManager.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;

// What the card stands for; after a -1 when the card is turned.
Card* Unpack(const CardElementComplex& created) {
    Card* value = created.m_CardValue->Clone();
    if (auto* group = As<CardGroup>(value)) group->FreezeBubbleAnimRecursive(false);
    const bool becomesFactor = !created.m_IsRecto || Is<CardGroupMult>(created.parent);
    if (Is<CardGroupAdd>(value) && becomesFactor) value->m_CanSimplify = false;
    if (created.m_IsRecto) return value;

    auto* product = MakeCard<CardGroupMult>();
    product->Add(MakeCard<CardElementNumber>(-1, created.m_CardType));
    product->Add(value);
    return product;
}

// Lets the player split a created card back into its cards with a double tap.
// All others of the same or the opposite value split with it, for the one move, and the deck loses the card.
class RlRuleAntiCreateCard final : public RlRuleBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        return Is<CardElementComplex>(card) && !LevelFunc::CardIsOnDeck(card);
    }

    void ExecuteClic(const Evt&, Card* tapped) override {
        AddAMove();
        Level().m_CardGroupDeck->RemoveCardCpx(tapped);

        CardLine* line = Level().GetEqtLine();
        for (const Card* leaf : line->GetEqCard()) {
            const auto* created = As<CardElementComplex>(leaf);
            if (!created) continue;
            if (created == tapped || created->IsSameOrOpposite(tapped)) {
                ReplaceInPlace(created, Unpack(*created));
            }
        }

        line->ComputeEqtPosZoom({1, 1}, {0, 0});
        Level().ActivateDplMgr(Placement::Immediate);
        gui::AudioManager::PlayClip2D("Sons/SndEff_CreateCard_destroy");
        StartAction(Make<ActionRefreshBoard>());
    }
};

const RuleRegistration<RlRuleAntiCreateCard> registration{RuleName::kAntiCreateCard};

}  // namespace
}  // namespace rules
