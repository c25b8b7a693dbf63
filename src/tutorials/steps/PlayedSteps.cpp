// Swipes whose result is easier seen than told: the step plays the move on the board, and takes it back.

#include "rules/moves/RlRuleAppears1.h"
#include "rules/moves/RlRuleCreateAOnA.h"
#include "tutorials/steps/Step.h"

namespace tutorials {
namespace {

using namespace board;
using namespace equation;
using engine::Vector2;
using rules::RuleName;

// Takes its move back at the end of the round, and before anybody else can build on it: at a touch, an undo or its end.
// The level stores no line meanwhile.
class PlayedMove : public MthTutoCycle {
public:
    bool HasMoveOnBoard() const final { return m_IsPlayed; }

    void EndAction() final {
        MthTutoCycle::EndAction();
        SetInGameMode();
    }

protected:
    using MthTutoCycle::MthTutoCycle;

    // An automatic move, or an undo, may have changed the board since.
    virtual void Revert() = 0;

    void SetInGameMode() final {
        MthTutoCycle::SetInGameMode();
        TakeBack();
    }

    void TakeBack() {
        if (!std::exchange(m_IsPlayed, false)) return;
        Revert();
        LayOutAnew();
    }

    // The layout goes by the terms' sizes, and one has just changed.
    static void LayOutAnew() {
        Level().PlaceCards();
        Level().ActivateDplMgr();
    }

    bool m_IsPlayed = false;
};

// To the right across a box that is a term of the right side, which is then the box times 1.
class MthTutoAppears1 final : public PlayedMove {
public:
    MthTutoAppears1()
        : PlayedMove({RuleName::kChangeSide, RuleName::kDeckToAdd, RuleName::kDeckToMult, RuleName::kDeckToDiv,
                      RuleName::kDeckToBubble}) {}

private:
    bool FindCardsForAction() override {
        if (m_IsPlayed) return true;
        m_CardFound = FirstOf(RightSide()->GetLCardInGroup(), [](const Card* term) { return ValueOf(term) == "x"; });
        return m_CardFound != nullptr;
    }

    Vector2 GetCardPosStart() const override { return TopOf(m_CardFound); }
    Vector2 GetCardPosEnd() const override { return GetCardPosStart() + Vector2{m_CardFound->m_WG2.width, 0}; }

    void ShowGesture() override {
        StartSwipe();
        DoAppearsOne();
    }

    void DoAppearsOne() {
        m_IsPlayed = true;
        auto& rule = RuleNamed<rules::RlRuleAppears1>(RuleName::kAppears1);
        rule.m_IsLeftDirSwipe = false;
        rule.ExecuteClic({}, m_CardFound);
        Level().m_EqtLineList.RemoveOneMove();
        m_Product = m_CardFound->parent;
    }

    void Revert() override {
        if (!Level().GetEqtLine()->ContainCardRecurs(m_Product)) return;
        ReplaceInPlace(m_Product, m_CardFound);
    }

    Card* m_CardFound = nullptr;
    Card* m_Product = nullptr;
};

// Down across the 1 beside the later of two boxes, which becomes a hole over a hole. When the player has done that,
// a tap on the 2 under the other box, or else on the deck's second card.
class MthTutoCreateAOnA final : public PlayedMove {
public:
    MthTutoCreateAOnA()
        : PlayedMove({RuleName::kMoveInBoard, RuleName::kAppears1, RuleName::kKill1, RuleName::kTurnInMult,
                      RuleName::kTurnOnlyCard, RuleName::kMoveInMult, RuleName::kChangeSide, RuleName::kDeckToAdd,
                      RuleName::kDeckToMult, RuleName::kDeckToDiv, RuleName::kDeckToBubble}) {
        m_WaitBeforeFadeDuration = kSecondsOfHoles;
    }

    bool DoAction() override {
        if (m_SinceSwipe.Passed(kSecondsOfHoles)) TakeBack();
        if (!PlayedMove::DoAction()) return false;
        CheckRulesActivation();
        return true;
    }

private:
    using Rule = rules::RlRuleCreateAOnA;

    static constexpr float kSecondsOfHoles = 1;

    bool LeadsOn(std::string_view move) const override { return move == RuleName::kCreateAOnA; }

    static bool IsCreateAOnAActive() {
        return RuleNamed<Rule>(RuleName::kCreateAOnA).m_State == Rule::State::ChooseTheCard;
    }

    void SetRules(bool enabled) override {
        m_AreRulesActive = enabled;
        PlayedMove::SetRules(enabled);
    }

    // Unlike other steps, it takes the competing moves away again whenever its own comes back.
    void CheckRulesActivation() {
        if (m_CanDoAction == m_AreRulesActive && m_IsEnabled) SetRules(!m_CanDoAction);
    }

    bool FindCardsForAction() override {
        if (m_IsPlayed) return true;
        const CardList boxes = LevelFunc::FindAllX();
        if (boxes.size() != 2) return false;
        return IsCreateAOnAActive() ? FindCardSelect(boxes) : FindCardForSwipeDown(boxes);
    }

    bool FindCardForSwipeDown(const CardList& boxes) {
        const auto* product = As<CardGroupMult>(boxes.back()->parent);
        if (!product) product = As<CardGroupMult>(boxes.front()->parent);
        if (!product) return false;
        CardList numbers = product->GetLCardInGroup();
        std::erase_if(numbers, std::not_fn(Is<CardElementNumber>));
        m_CardOne = numbers.empty() ? nullptr : numbers.front();
        return m_CardOne && std::ranges::all_of(numbers, [](const Card* number) { return IsNumber(number, 1); });
    }

    bool FindCardSelect(const CardList& boxes) {
        m_Card3Found = DeckCard(1);
        for (const Card* box : boxes) {
            const auto* product = As<CardGroupMult>(box->parent);
            if (!product || product->Count() != 2) continue;
            const CardList below = LeavesInRow(product, kDenominator);
            if (!below.empty() && IsNumber(below.front(), 2)) m_Card3Found = below.front();
        }
        return m_Card3Found != nullptr;
    }

    Vector2 GetCardPosStart() const override {
        return IsCreateAOnAActive() ? HandAt(m_Card3Found, -0.333f, -0.333f) : HandAt(m_CardOne, 0, -0.85f);
    }
    // No farther: a 1 that is pulled clear of its product takes the whole product along.
    Vector2 GetCardPosEnd() const override {
        return GetCardPosStart() + Vector2{0, IsCreateAOnAActive() ? 0 : 0.9f * m_CardOne->m_WG2.height};
    }
    void ShowGesture() override { IsCreateAOnAActive() ? StartTappingAtPos() : StartSwipeDown(); }

    // Slower than other swipes.
    void StartSwipeDown() {
        m_Hand.Play<MthTuto2MoveHandAnim>([&](auto& hand) {
            SetSwipeParams(hand, GetCardPosStart(), GetCardPosEnd());
            hand.SetDurations(0.3f, 0.2f, 0.15f);
        });
    }

    void StartFade() override {
        PlayedMove::StartFade();
        if (!Level().IsMoveHalfDone()) CreateAOnA();
    }

    void CreateAOnA() {
        Rule& rule = RuleNamed<Rule>(RuleName::kCreateAOnA);
        const Card* product = m_CardOne->parent;
        const int place = m_CardOne->GetIndexInParent();
        rule.m_Card = m_CardOne;
        m_IsPlayed =
            rule.ExecuteDragEndWaiting({.m_Pos = Beside(m_CardOne, 0, 1), .m_StartPos = Beside(m_CardOne, 0, 0)});
        if (!m_IsPlayed) return;

        // Nobody is going to name a card for these holes.
        Rules().SetNonAutoMode(nullptr);
        m_UpperHole = Cast<CardGroup>(product)->Get(place);
        m_LowerHole = Cast<CardGroup>(product)->GetLastNegativ();
        m_SinceSwipe.Restart();
        LayOutAnew();
    }

    void Revert() override {
        m_LowerHole->parent->RemoveChild(m_LowerHole);
        ReplaceInPlace(m_UpperHole, m_CardOne);
    }

    Card* m_CardOne = nullptr;
    Card* m_Card3Found = nullptr;
    Card* m_UpperHole = nullptr;
    Card* m_LowerHole = nullptr;
    actions::Stopwatch m_SinceSwipe;
    bool m_AreRulesActive = true;
};

const TutoRegistration<MthTutoAppears1> appears1{"MthTutoAppears1"};
const TutoRegistration<MthTutoCreateAOnA> createAOnA{"MthTutoCreateAOnA"};

}  // namespace
}  // namespace tutorials
