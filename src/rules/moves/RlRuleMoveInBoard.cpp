#include "board/brackets/CardFuncBracket.h"
#include "gui/debug/DebugManager.h"
#include "rules/moves/Carrying.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;
using engine::Vector2;
using Side = LevelFunc::Side;

// A bracket keeps its last term, and one that is part of a product keeps them all.
bool LetsGo(const Bracket& bracket, const Card* term) {
    return !bracket.IsArmored() && &bracket != CardFuncBracket::GetInstance().GetAbsorbingBracket() &&
           !LevelFunc::IsCardInsideMultGroupRecursive(term) && bracket.m_Mcga->Count() > 1;
}

// Lets the player put a term anywhere on its side, or take one out of its bracket, which alone counts as a move.
// It claims no snap, and gets the releases that no other move wants.
class RlRuleMoveInBoard final : public RlRuleBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        m_IsOnLeftBoard = LevelFunc::CardIsOnLeftBoard(card);
        return m_IsOnLeftBoard || LevelFunc::CardIsOnRightBoard(card);
    }

    void ExecuteDragStart(const Evt&, Card* card) override { m_CardStart = card; }

    bool ExecuteDragEnd(const Evt& evt, Card*) override {
        const Board& board = Level().board;
        const bool isOnItsSide = m_IsOnLeftBoard ? board.IsInBoardLeft(evt.m_Pos) : board.IsInBoardRight(evt.m_Pos);
        if (!isOnItsSide || !IsFreeToMove(m_CardStart)) return false;

        ActionPtr arrival;
        if (const Bracket* bracket = LevelFunc::GetCardBubbleBracket(m_CardStart)) {
            if (Is<CardGroupMult>(m_CardStart->parent)) m_CardStart = m_CardStart->parent;
            if (!LetsGo(*bracket, m_CardStart)) return false;
            arrival = TakeOutOfBracket(m_CardStart, evt.m_Pos);
        } else {
            if (Is<CardGroupMult>(m_CardStart->parent)) return false;
            m_CardStart->MoveToCoordinates(evt.m_Pos);
        }

        gui::DebugManager::RecordLastMovedCardPosition(m_CardStart->m_WL2.Position());
        StartAndStep(Serie({arrival, Wait(0.02f), Make<ActionRefreshBoard>()}));
        StartSound("Sons/SndEff_M_MoveInBoard");
        return true;
    }

    void Abort() override {
        RlRuleBase::Abort();
        if (m_CardStart) m_CardStart->SetPhantom(false);
    }

private:
    // Answers the action that puts the term on its side.
    ActionPtr TakeOutOfBracket(Card* term, Vector2 centre) const {
        AddAMove();
        const bool sign = SignKeepingWorth(term, term->GetBoardParent());
        term->parent->RemoveChild(term);
        term->ShowCard(true);
        term->MoveToCoordinates(centre);
        term->m_ZL2 = term->m_ZG2;
        return Make<ActionCardAddToBoard>(term, term->m_WL2.Position(), m_IsOnLeftBoard ? Side::Left : Side::Right,
                                          sign);
    }

    Card* m_CardStart = nullptr;
    bool m_IsOnLeftBoard = false;
};

const RuleRegistration<RlRuleMoveInBoard> registration{RuleName::kMoveInBoard};

}  // namespace
}  // namespace rules
