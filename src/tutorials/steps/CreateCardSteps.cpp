// Making one card of several, with the tool for it.

#include "rules/moves/RlRuleCreateCard.h"
#include "tutorials/steps/Step.h"

namespace tutorials {
namespace {

using namespace board;
using namespace equation;
using engine::Vector2;
using rules::RuleName;

// Taps the tool's button, the cards, and the button again. Each round shows what the player has to do next.
class CreateCardStep : public MthTutoCycle {
protected:
    CreateCardStep() : MthTutoCycle({RuleName::kChangeSide, RuleName::kTurnInMult, RuleName::kDeckToBubble}) {}

    static const CardList& Selected() {
        return RuleNamed<rules::RlRuleCreateCard>(RuleName::kCreateCard).m_Selection.Cards();
    }
    bool IsSelecting() const {
        const rules::RlToolMgr& tools = Rules().m_ToolMgr;
        return tools.m_CurrentTool == &tools.m_ToolCreateCard && !IsSelectionComplete();
    }

    virtual bool IsSelectionComplete() const = 0;
    virtual Vector2 GetTapCardPos() const = 0;

    Vector2 GetCardPosStart() const final {
        return IsSelecting() ? GetTapCardPos() : Rules().m_ToolMgr.m_ToolCreateCard.TexRect().Center() - kFingertip;
    }
    void ShowGesture() final { StartTappingAtPos(); }
};

// A bracket of two cards that is a factor. One tap picks it whole.
class MthTutoCreateCard final : public CreateCardStep {
    bool FindCardsForAction() override {
        for (const CardGroupMult* product : Products()) {
            for (const CardGroupAdd* bracket : product->GetLGpBracket()) {
                if (bracket->Count() != 2 || bracket->CountNegativ() > 0) continue;
                if (!std::ranges::all_of(bracket->GetLCardInGroup(), Is<CardElementString>)) continue;
                m_Card1Found = bracket->Get(0);
                return true;
            }
        }
        return false;
    }

    bool IsSelectionComplete() const override { return Selected().size() == 1 && Is<CardGroupAdd>(Selected().front()); }
    Vector2 GetTapCardPos() const override { return HandAt(m_Card1Found, 0.5f, -0.5f); }

    Card* m_Card1Found = nullptr;
};

// The two cards under the bar of a/(b c), as long as the deck holds one card at most.
class MthTutoCreateCard2 final : public CreateCardStep {
    bool FindCardsForAction() override {
        if (DeckCard(1)) return false;
        return std::ranges::any_of(Products(), [this](const CardGroupMult* product) {
            if (product->Count() != 3 || !product->IsPositiv(0) || product->CountNegativ() != 2) return false;
            m_Card1Found = product->Get(1);
            m_Card2Found = product->Get(2);
            return !Is<CardElementComplex>(m_Card1Found) && !Is<CardElementComplex>(m_Card2Found);
        });
    }

    static Vector2 TapPosOf(const Card* card) { return HandAt(card, -0.333f, -0.333f); }

    bool IsSelectionComplete() const override { return Selected().size() == 2; }
    Vector2 GetTapCardPos() const override {
        return TapPosOf(m_IsFirstCardTapped || Selected() == CardList{m_Card1Found} ? m_Card2Found : m_Card1Found);
    }
    Vector2 GetHandStartPos() const override {
        return m_IsFirstCardTapped ? TapPosOf(m_Card1Found) : GetCardPosStart();
    }

    // With nothing picked yet, the hand goes on from the first card to the second.
    void StartFade() override {
        if (m_IsFirstCardTapped || !IsSelecting() || !Selected().empty()) return CreateCardStep::StartFade();
        m_IsFirstCardTapped = true;
        StartPointAndMoveHand();
    }

    void SetInGameMode() override {
        CreateCardStep::SetInGameMode();
        m_IsFirstCardTapped = false;
    }

    Card* m_Card1Found = nullptr;
    Card* m_Card2Found = nullptr;
    bool m_IsFirstCardTapped = false;  // by the hand, in this round
};

const TutoRegistration<MthTutoCreateCard> createCard{"MthTutoCreateCard"};
const TutoRegistration<MthTutoCreateCard2> createCard2{"MthTutoCreateCard2"};

}  // namespace
}  // namespace tutorials
