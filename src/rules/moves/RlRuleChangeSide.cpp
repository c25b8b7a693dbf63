#include "equation/cards/TreeTools.h"
#include "rules/moves/Carrying.h"
#include "rules/moves/Move.h"
#include "rules/moves/SignChange.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;
using engine::Vector2;
using Side = LevelFunc::Side;

// Lets the player carry a term across the equals sign: it arrives as its opposite, which the dragged copy shows
// beforehand. Dropped on its like it leaves a 0, dropped on another number the difference; both count two moves.
// Whichever of its cards is touched, the whole term moves.
class RlRuleChangeSide final : public RlRuleSnapCardBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        m_IsFromLeftBoard = m_IsInLeftBoard = LevelFunc::CardIsOnLeftBoard(card);
        if (!m_IsFromLeftBoard && !LevelFunc::CardIsOnRightBoard(card)) return false;
        m_DraggedCard = LevelFunc::GetParentOnBoard(card);
        return m_DraggedCard && !IsNumber(card, 0);
    }

    void ExecuteDragStart(const Evt&, Card*) override {
        m_CardSnapped = nullptr;
        m_Preview = {};
    }

    bool ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo& target) override {
        FollowFinger(evt.m_Pos);
        Card* term = TermNear(evt.m_Pos);
        return CombinesWith(term) && ClaimCardWithPriority(term, evt, target);
    }

    void ExecuteSnappingDragMove(const Evt& evt) override {
        // A term near the equals sign catches the finger before it has crossed.
        FollowFinger(evt.m_Pos);
        if (TermNear(evt.m_Pos) != m_CardSnapped) ReleaseSnappedCard();
    }

    bool ExecuteSnappingDragEnd(const Evt& evt, Card* card) override {
        ReleaseSnappedCard();
        if (!IsFreeToMove(m_DraggedCard) || !IsFreeToMove(m_CardSnapped)) return ExecuteDragEnd(evt, card);

        AddAMove();
        if (HaveSameWorth(m_CardSnapped, m_DraggedCard)) {
            CreateFinalActionNMinN(m_CardSnapped);
        } else {
            CreateFinalActionNAddN(m_CardSnapped);
        }
        CreateFinalActionChangeSide(nullptr);
        return true;
    }

    bool ExecuteDragEnd(const Evt& evt, Card*) override {
        if (!HasCrossed() || !IsFreeToMove(m_DraggedCard)) {
            m_Preview.Drop();
            return false;
        }

        Card* arriving = m_DraggedCard->CloneFromCardDrag();
        arriving->ShowCard(true);
        arriving->BlockCardInput(false);
        if (!IsSubtracted(m_DraggedCard)) arriving = MakeOpposite(arriving);
        const Vector2 halfMargin{static_cast<float>(arriving->m_DecalCardX / 2),
                                 static_cast<float>(arriving->m_DecalCardY / 2)};
        const Vector2 place = evt.m_Pos - arriving->GetGlobalSize() / 2 + halfMargin;
        StartSound("Sons/SndEff_D_DeckToAdd");
        CreateFinalActionChangeSide(
            Make<ActionCardAddToBoard>(arriving, place, m_IsInLeftBoard ? Side::Left : Side::Right));
        return true;
    }

private:
    static Card* TermNear(Vector2 point) { return LevelFunc::GetParentOnBoard(CardNear(point)); }

    bool HasCrossed() const { return m_IsInLeftBoard != m_IsFromLeftBoard; }

    // Between the two boards, and outside them, the finger still counts as on the side that it came from.
    void FollowFinger(Vector2 finger) {
        const Board& board = Level().board;
        if (!(m_IsInLeftBoard ? board.IsInBoardRight(finger) : board.IsInBoardLeft(finger))) return;
        m_IsInLeftBoard = !m_IsInLeftBoard;
        StartSound("Sons/SndEff_T_TurnInMult");

        // A subtracted term loses its minus, and its card stays as it is.
        if (IsSubtracted(m_DraggedCard) || !Manager().m_CardDrag) return;
        if (HasCrossed()) {
            m_Preview.ShowOpposite();
        } else {
            m_Preview.ShowOriginal();
        }
    }

    bool CombinesWith(const Card* term) const {
        if (!term || term->Class() != m_DraggedCard->Class()) return false;
        if (LevelFunc::CardIsOnLeftBoard(term) == m_IsFromLeftBoard) return false;
        return Is<CardElementNumber>(term) ? FitsOnACard(DifferenceWith(term)) : HaveSameWorth(term, m_DraggedCard);
    }

    double DifferenceWith(const Card* number) const {
        return WorthOf(Cast<CardElementNumber>(number)) - WorthOf(Cast<CardElementNumber>(m_DraggedCard));
    }

    static void CreateFinalActionNMinN(Card* target) {
        StartSound("Sons/SndEff_A_XmXTo0");
        StartAndStep(Serie({
            Make<ActionCardReplaceOnBoard>(MakeNumber(0), target),
            Make<ActionAnimPouf>(target->GetGlobalPos(), target->m_ZG2, 0.5f),
        }));
    }

    void CreateFinalActionNAddN(Card* target) const {
        const double value = ValueInPlaceOf(target, DifferenceWith(target));
        StartAndStep(Make<ActionCardReplaceOnBoard>(MakeNumber(static_cast<int>(value)), target));
        StartSound("Sons/SndEff_A_NaddN");
    }

    // The term leaves its side, in the same step as `arrival`, which may be none.
    void CreateFinalActionChangeSide(ActionPtr arrival) const {
        const ActionPtr zero = LevelFunc::ShouldRespawnZero(m_DraggedCard) ? RespawnZero(m_DraggedCard) : nullptr;
        StartAndStep(Parallel({std::move(arrival), Make<ActionCardDestroy>(m_DraggedCard), zero}));
        AddAMove();
    }

    Card* m_DraggedCard = nullptr;  // the whole term
    bool m_IsFromLeftBoard = false;
    bool m_IsInLeftBoard = false;  // the side that the finger entered last
    SignPreview m_Preview;
};

const RuleRegistration<RlRuleChangeSide> registration{RuleName::kChangeSide};

}  // namespace
}  // namespace rules
