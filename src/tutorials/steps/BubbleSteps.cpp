// Making a bubble, and filling it.

#include "tutorials/steps/Step.h"

namespace tutorials {
namespace {

using namespace board;
using namespace equation;
using engine::Vector2;
using rules::RuleName;

// Drags a term with a box into the first bubble, while that holds one term at most and two boxes share a side.
class MthTutoMoveToBubble : public MthTutoCycle {
public:
    MthTutoMoveToBubble()
        : MthTutoCycle({RuleName::kChangeSide, RuleName::kDeckToAdd, RuleName::kDeckToMult, RuleName::kDeckToDiv}) {}

protected:
    bool FindCardsForAction() override { return FindCardsMoveToBubble(); }

    bool FindCardsMoveToBubble() {
        const CardList bubbles = LevelFunc::FindAllBubbleBrackets();
        if (bubbles.empty()) return false;
        if (!std::exchange(m_FirstTimeSecondPartDone, true)) m_DelayBeforeNextAction = kDelayAfterFirstBubble;
        if (Cast<CardGroup>(bubbles.front())->Count() > 1) return false;

        CardList boxes = LevelFunc::FindAllX();
        if (boxes.size() < 2 || !LevelFunc::CardsAreOnSameSide(boxes[0], boxes[1])) return false;
        std::erase_if(boxes, LevelFunc::IsCardInBubble);
        if (boxes.empty()) return false;
        m_Box = boxes.back();
        m_DestCardFound = bubbles.front();
        return true;
    }

    void StartPointAndMoveHand() override {
        m_DelayBeforeNextAction = m_defaultDelayValue;
        MthTutoCycle::StartPointAndMoveHand();
    }

    // A product is taken by its first card. A bare box is its own term.
    Vector2 GetCardPosStart() const override {
        return TopOf(Is<CardGroupMult>(m_Box->parent) ? Cast<CardGroup>(m_Box->parent)->Get(0) : m_Box);
    }
    Vector2 GetCardPosEnd() const override { return HandAt(m_DestCardFound, 0.25f, 0.25f); }
    // The box stands for its term, under the finger.
    void ShowGesture() override {
        m_Hand.Play<MthTuto2MoveHandAnim>([&](auto& hand) {
            SetDragAndDropParams(hand, GetCardPosStart(), GetCardPosEnd(), m_Box, m_Box->GetGlobalPos() - TopOf(m_Box));
        });
    }

    Card* m_DestCardFound = nullptr;

private:
    static constexpr float m_defaultDelayValue = 1;
    static constexpr float kDelayAfterFirstBubble = 0.5f;

    Card* m_Box = nullptr;
    bool m_FirstTimeSecondPartDone = false;
};

// Makes the bubble first: the deck's first card goes onto the first of two products that hold a box.
class MthTutoDeckToBubble final : public MthTutoMoveToBubble {
    enum class SeqState { DeckToBubble, MoveToBubble };

    bool FindCardsForAction() override {
        m_SeqState = LevelFunc::FindAllBubbleBrackets().empty() ? SeqState::DeckToBubble : SeqState::MoveToBubble;
        return HasBubble() ? FindCardsMoveToBubble() : FindCardsDeckToBubble();
    }

    bool FindCardsDeckToBubble() {
        CardList boxes = LevelFunc::FindAllX();
        std::erase_if(boxes, [](const Card* box) { return !Is<CardGroupMult>(box->parent); });
        if (boxes.size() < 2) return false;
        m_DestCardFound = boxes.front()->parent;
        return DeckCard(0) != nullptr;
    }

    bool HasBubble() const { return m_SeqState == SeqState::MoveToBubble; }

    Vector2 GetCardPosStart() const override {
        return HasBubble() ? MthTutoMoveToBubble::GetCardPosStart() : TopOf(DeckCard(0));
    }
    Vector2 GetCardPosEnd() const override {
        return HasBubble() ? MthTutoMoveToBubble::GetCardPosEnd() : HandAt(m_DestCardFound, 0.25f, -0.5f);
    }
    void ShowGesture() override { HasBubble() ? MthTutoMoveToBubble::ShowGesture() : StartDraggingHand(DeckCard(0)); }

    SeqState m_SeqState = SeqState::DeckToBubble;
};

const TutoRegistration<MthTutoMoveToBubble> moveToBubble{"MthTutoMoveToBubble"};
const TutoRegistration<MthTutoDeckToBubble> deckToBubble{"MthTutoDeckToBubble"};

}  // namespace
}  // namespace tutorials
