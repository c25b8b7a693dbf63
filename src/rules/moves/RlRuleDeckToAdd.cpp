#include "board/CardGroupDeck.h"
#include "board/brackets/CardFuncBracket.h"
#include "board/scenery/FxCrack.h"
#include "board/scenery/MthDecor.h"
#include "engine/core/Time.h"
#include "equation/catalogue/DrawPicture.h"
#include "gui/app/AudioManager.h"
#include "rules/moves/IMarksSecondHalf.h"
#include "rules/moves/Move.h"
#include "rules/moves/SecondHalf.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace engine;
using namespace equation;
using gui::AppStatusManager;
using LevelFunc::Side;

constexpr float kHandSpeed = 1000;
constexpr float kHandPause = 0.1f;
// The ground cracks round the marking when the player hesitates for so long.
constexpr float kCrackDelay = 1.5f;
// Of the marking's picture, round the outline of a card.
constexpr float kMarkingMargin = 9 * AppStatusManager::CardZoomFactor;

Side Across(Side side) {
    return side == Side::Left ? Side::Right : Side::Left;
}

Side SideOf(const Card* card) {
    return LevelFunc::CardIsOnLeftBoard(card) ? Side::Left : Side::Right;
}

Side SideAt(Vector2 point) {
    return Board::m_Instance->IsInBoardLeft(point) ? Side::Left : Side::Right;
}

Vector2 CornerCentring(const Card* card, Vector2 centre) {
    return centre - card->GetGlobalSize() / 2;
}

// The value of the card that stands for both numbers in the entry of `term`.
double SumInPlaceOf(const Card* term, const Card* added) {
    return ValueInPlaceOf(term, WorthOf(Cast<CardElementNumber>(term)) + Cast<CardElementNumber>(added)->Value());
}

// A factor would multiply what it takes in, so only a bracket that counts once for its side may. The flying copy of a
// bracket would take the card along into nothing.
CardGroupAdd* FindAbsorbingSum() {
    const Bracket* bracket = CardFuncBracket::GetInstance().GetAbsorbingBracket();
    CardGroupAdd* sum = bracket ? bracket->m_Mcga : nullptr;
    const bool isClosed = !LevelFunc::GetParentOnBoard(sum) || LevelFunc::IsCardInsideArmoredBubbleRecursive(sum) ||
                          LevelFunc::IsCardInsideMultGroupRecursive(sum);
    return isClosed ? nullptr : sum;
}

// Lets the player add a deck card to a side: as a new term, inside a bracket, or straight onto its opposite or onto
// a number. In guided levels the other side must get the same card next, at a marking or anywhere else.
class RlRuleDeckToAdd final : public WithSecondHalf<RlRuleSnapCardBase>, public IMarksSecondHalf {
public:
    bool CanExecute(const Evt&, Card* card) override {
        if (!card || Is<CardCapsule>(card) || Is<CardElementBubble>(card) || !card->m_ShowCard) return false;
        return AwaitedCard() ? card == AwaitedCard() : LevelFunc::CardIsOnDeck(card);
    }

    bool ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo& target) override {
        m_SnapGauffre = false;
        Card* nearest = CardNear(evt.m_Pos);
        bool hasClaim = CombinesWith(nearest) && ClaimCardWithPriority(nearest, evt, target);
        if (IsAtMarking(evt.m_Pos)) {
            target = {.DistMin = 0, .Priority = kHighPriority, .m_IsGauffre = true, .m_Target = nullptr};
            hasClaim = true;
        }
        m_BubbleMcga = FindAbsorbingSum();
        return hasClaim && !m_BubbleMcga;
    }

    void ExecuteDragMoveSecondPass(const Evt& evt, const TargetInfo& target) override {
        m_SnapGauffre = target.m_IsGauffre;
        RlRuleSnapCardBase::ExecuteDragMoveSecondPass(evt, target);
    }

    void ExecuteSnappingDragMove(const Evt& evt) override {
        if (!m_SnapGauffre) return RlRuleSnapCardBase::ExecuteSnappingDragMove(evt);
        if (!IsAtMarking(evt.m_Pos)) ReleaseSnap();
    }

    // --- The first half

    bool ExecuteDragEnd(const Evt& evt, Card*) override {
        if (!Level().board.IsInBoard(evt.m_Pos)) {
            gui::AudioManager::PlayClip2D("Sons/SndEff_Abort");
            return false;
        }
        StartSound("Sons/SndEff_D_DeckToAdd");
        AddTerm(SideAt(evt.m_Pos), evt.m_Pos);
        if (!IsSecondHalfDue()) return true;

        StartSecondHalf(Across(SideAt(evt.m_Pos)), evt.m_Pos);
        if (m_IsAutomatic) CardGroupDeck::ShowCard(m_CardStart, false);
        return true;
    }

    bool ExecuteSnappingDragEnd(const Evt& evt, Card*) override {
        if (!CombinesWith(m_CardSnapped)) return false;
        Combine(m_CardSnapped);
        if (!IsSecondHalfDue()) return true;

        StartSecondHalf(Across(SideOf(m_CardSnapped)), evt.m_Pos);
        if (m_IsAutomatic) AddAMove();
        Level().SetAvatarState(AvatarState::DeckToAdd, nullptr);
        return true;
    }

    // --- The second half

    const Card* CardToBring() const override { return AwaitedCard(); }
    Vector2 MarkedPlace() const override { return m_RectGauffre.Position(); }

    bool ExecuteNonAutoDragEnd(const Evt& evt, Card*) override {
        const bool isOnItsSide = Level().board.IsInBoard(evt.m_Pos) && SideAt(evt.m_Pos) == m_NonAutoTargetSide;
        if (!m_SnapGauffre && !isOnItsSide) return false;
        AddTerm(m_NonAutoTargetSide, evt.m_Pos);
        EndOfRule();
        return true;
    }

    bool ExecuteNonAutoSnappingDragEnd(const Evt& evt, Card* card) override {
        if (m_SnapGauffre) return ExecuteNonAutoDragEnd(evt, card);
        if (!CombinesWith(m_CardSnapped)) return false;
        Combine(m_CardSnapped);
        EndOfRule();
        return true;
    }

    // The card joins its side at once, unseen, so that the layout makes room and an undo finds the line in balance.
    void ShowSolution() override {
        Card* card = m_NonAutoCard;
        card->m_ShowCard = false;
        const Vector2 place = CornerCentring(card, Board::GetMirrorPos(m_NonAutoEvtPos));
        const float seconds = Distance(m_CardStart->GetGlobalPos(), place) / kHandSpeed;

        StartAction(Serie({Make<ActionCardAddToBoard>(card, place, m_NonAutoTargetSide), Make<ActionActiveDplMgr>()}));
        Demonstrate(*this, Serie({
                               BringByHand(m_CardStart, card, {kHandPause, seconds, kHandPause}),
                               Call([card] { card->m_ShowCard = true; }),
                           }));
    }

    void GUIDrawGauffre() override {
        const Rect rect = m_RectGauffre.Moved({-kMarkingMargin, -kMarkingMargin});
        DrawPicture(RlRuleSnapTargetBase::DoZoomTarget(rect, Time::Now() - m_TimeStartDrawingTarget),
                    CardGroupMult::m_TexGauffre);
    }

    void Abort() override {
        StopCrack();
        WithSecondHalf::Abort();
    }

    using RlRuleBase::ApplyRule;
    // Each card on both sides; then each card and its opposite on the left, and on the right.
    void ApplyRule(SearchNode current, std::vector<SearchNode>& nodes, const CardList& cards) override {
        for (const Card* card : cards) {
            CardLine* line = current.m_Eqt->Clone();
            for (CardGroupAdd* side : line->Sides()) side->Add(card->Clone());
            AppendSearchNode(nodes, current, line);
        }
        for (const Card* card : cards) {
            for (const std::size_t side : {0, 1}) {
                CardLine* line = current.m_Eqt->Clone();
                line->Sides()[side]->Add(card->Clone());
                line->Sides()[side]->Add(Cast<CardElementString>(card)->GetOpposite());
                AppendSearchNode(nodes, current, line);
            }
        }
    }

private:
    bool CombinesWith(const Card* term) const {
        if (!LevelFunc::CardIsOnTopOfBoard(term) || term->Class() != m_CardStart->Class()) return false;
        if (AwaitedCard() && SideOf(term) != m_NonAutoTargetSide) return false;
        if (HaveOppositeWorth(term, m_CardStart)) return true;
        return Is<CardElementNumber>(term) && Manager().IsRuleActive(RuleName::kNAddN) &&
               FitsOnACard(SumInPlaceOf(term, m_CardStart));
    }

    bool IsAtMarking(Vector2 point) const {
        return AwaitedCard() && m_RectGauffre.Grown(SnappingRadius()).Contains(point);
    }

    void AddTerm(Side side, Vector2 finger) const {
        Card* term = Manager().m_CardDrag->Clone();
        const Vector2 place = CornerCentring(term, finger);
        ActionPtr joining = Make<ActionCardAddToBoard>(term, place, side);
        if (m_BubbleMcga && SideOf(m_BubbleMcga) == side) {
            joining = Make<ActionCardAddToBubble>(term, place, m_BubbleMcga, SignKeepingWorth(term, m_BubbleMcga));
        }
        StartAction(Serie({joining, Make<ActionRefreshBoard>()}));
        Level().SetAvatarState(AvatarState::DeckToAdd, nullptr);
    }

    void Combine(Card* term) const {
        const bool cancels = HaveOppositeWorth(term, m_CardStart);
        Card* result =
            MakeCard<CardElementNumber>(cancels ? 0 : SumInPlaceOf(term, m_CardStart), RlRuleMgr::PreferedCardType());

        AddAMove();
        StartSound(cancels ? "Sons/SndEff_A_XmXTo0" : "Sons/SndEff_A_NaddN");
        StartAction(Serie({
            Make<ActionCardReplaceOnBoard>(result, term),
            cancels ? Make<ActionAnimPouf>(term->GetGlobalPos(), term->m_ZG2, 0.5f) : nullptr,
            Make<ActionRefreshBoard>(),
        }));
    }

    void StartSecondHalf(Side side, Vector2 firstDrop) {
        m_NonAutoTargetSide = side;
        m_NonAutoEvtPos = firstDrop;
        m_NonAutoCard = Manager().m_CardDrag->Clone();
        if (m_IsAutomatic) return ShowSolution();

        AwaitSecondHalf(m_CardStart);
        ComputeRectGauffre();
        StartCrack();
    }

    void ComputeRectGauffre() {
        const bool isLeft = m_NonAutoTargetSide == Side::Left;
        const Rect area = isLeft ? Level().board.m_RectBoard1 : Level().board.m_RectBoard2;
        const CardGroupAdd* side = Level().GetEqtLine()->Sides()[isLeft ? 0 : 1];
        const Texture* picture = CardGroupMult::m_TexGauffre;
        m_RectGauffre = Rect::At(DisplayManager::FindFurtherPosition(area, side->GetLRectVisible()),
                                 picture ? picture->Size() * AppStatusManager::CardZoomFactor : Vector2{});
        m_TimeStartDrawingTarget = Time::Now();
    }

    void StartCrack() const {
        if (!MthDecor::m_FxCrack) return;
        MthDecor::m_FxCrack->StartCrack(m_RectGauffre.Center(), Level().board.m_RectPokemonTwoBoards, kCrackDelay);
    }

    static void StopCrack() {
        if (MthDecor::m_FxCrack) MthDecor::m_FxCrack->StopCrack();
    }

    // The manager answers with Abort, which puts the hints out.
    void EndOfRule() {
        AddAMove();
        CardGroupDeck::ShowCard(m_CardStart, false);
        m_IsNonAutoFinished = true;
    }

    bool m_SnapGauffre = false;            // the snap is on the marking, not on a card
    CardGroupAdd* m_BubbleMcga = nullptr;  // the bracket that is taking the dragged card in

    Side m_NonAutoTargetSide = Side::Right;
    Vector2 m_NonAutoEvtPos;  // where the first half was dropped
    Card* m_NonAutoCard = nullptr;
    Rect m_RectGauffre;
    float m_TimeStartDrawingTarget = 0;
};

const RuleRegistration<RlRuleDeckToAdd> registration{RuleName::kDeckToAdd};

}  // namespace
}  // namespace rules
