// Moves that bring a card from the deck to both sides, one after the other.

#include "engine/graphics/Texture.h"
#include "equation/catalogue/DrawPicture.h"
#include "rules/moves/IMarksSecondHalf.h"
#include "rules/snapping/RlRuleSnapTargetBase.h"
#include "tutorials/steps/Step.h"

namespace tutorials {
namespace {

using namespace board;
using namespace equation;
using engine::Vector2;
using rules::RuleName;

// A player who has played the first half must not wait long for the second.
constexpr float kDelayBeforeSecondHalf = 0.5f;

// The addition that waits for its second half, or none.
const rules::IMarksSecondHalf* HalfDoneAddition() {
    return dynamic_cast<const rules::IMarksSecondHalf*>(Rules().NonAutoRule());
}

// The hand point at which the card lies on its marking.
Vector2 HandAtMarkingOf(const rules::IMarksSecondHalf& addition) {
    const Card* card = addition.CardToBring();
    return addition.MarkedPlace() + TopOf(card) - card->GetGlobalPos();
}

// The deck's first card to the left side, and then to whichever side lacks it: to the move's marking, if it has one.
// A side has got the card when it holds one zero, or three terms on the left, or one more than before on the right.
class MthTuto2DeckToAdd final : public MthTutoCycle {
public:
    void StartAction() override {
        m_FirstCardLeftOK = m_FirstCardRightOK = false;
        m_NbCardsRight = RightSide()->Count();
        MthTutoCycle::StartAction();
    }

private:
    static constexpr Vector2 m_DragPos_1{340, 320};
    static constexpr Vector2 m_DragPos_2{720, 380};
    static constexpr float kDelayOfReminders = 2;

    bool LeadsOn(std::string_view move) const override { return move == RuleName::kDeckToAdd; }

    bool FindCardsForAction() override {
        CheckCards();
        return DeckCard(0) && !(m_FirstCardLeftOK && m_FirstCardRightOK);
    }

    void CheckCards() {
        if (!m_FirstCardLeftOK && (CountZeros(LeftSide()) == 1 || LeftSide()->Count() == 3)) {
            m_FirstCardLeftOK = true;
            m_DelayBeforeNextAction = kDelayBeforeSecondHalf;
        }
        if (CountZeros(RightSide()) == 1 || RightSide()->Count() == m_NbCardsRight + 1) m_FirstCardRightOK = true;
    }

    void StartPointAndMoveHand() override {
        if (m_State == State::InGame) m_DelayBeforeNextAction = kDelayOfReminders;
        MthTutoCycle::StartPointAndMoveHand();
    }

    static const Card* DraggedCard() { return HalfDoneAddition() ? HalfDoneAddition()->CardToBring() : DeckCard(0); }

    Vector2 GetCardPosStart() const override { return TopOf(DraggedCard()); }
    Vector2 GetCardPosEnd() const override {
        if (const auto* addition = HalfDoneAddition()) return HandAtMarkingOf(*addition);
        return OnThisScreen(m_FirstCardLeftOK ? m_DragPos_2 : m_DragPos_1);
    }
    void ShowGesture() override { StartDraggingHand(DraggedCard()); }

    bool m_FirstCardLeftOK = false;
    bool m_FirstCardRightOK = false;
    int m_NbCardsRight = 0;
};

// Frees the box of a card that shares its product: the deck's copy of that card goes to a slot at the box, which is
// marked, and then to each placeholder that the move has left. A card that was dropped beside the slot has been added,
// and goes to the other side first.
class DeckToProduct : public MthTutoCycle {
public:
    bool OnGUI() override {
        if (m_IsEnabled && m_CanDoAction && m_SeqState == SeqState::DeckToBox) {
            const engine::Texture* slot = CardGroupMult::m_TexGauffre;
            DrawPicture(engine::Rect::At(GetGauffrePos(), Scale(SizeOf(slot), m_BoardCardFound->m_ZG2)), slot);
        }
        return MthTutoCycle::OnGUI();
    }

protected:
    using MthTutoCycle::MthTutoCycle;

    // The card that the move would cancel; none if this product isn't one to show it on.
    virtual const Card* FindPartner(const CardGroupMult* product, const Card* box) const = 0;
    virtual Vector2 GetGauffrePos() const = 0;
    virtual Vector2 GetDropPos() const = 0;

    Card* m_BoardCardFound = nullptr;  // the box, later a placeholder

private:
    enum class SeqState { DeckToBox, DeckToGauffres, DeckToOtherSide };

    bool LeadsOn(std::string_view move) const final {
        return move == RuleName::kDeckToAdd || move == RuleName::kDeckToMult || move == RuleName::kDeckToDiv;
    }

    bool FindCardsForAction() final {
        const auto* addition = HalfDoneAddition();
        const CardList gauffres = LevelFunc::FindAllGauffres();
        const SeqState state = addition           ? SeqState::DeckToOtherSide
                               : gauffres.empty() ? SeqState::DeckToBox
                                                  : SeqState::DeckToGauffres;
        if (std::exchange(m_SeqState, state) != state) m_DelayBeforeNextAction = kDelayBeforeSecondHalf;
        if (!addition) return gauffres.empty() ? FindCardsDeckToBox() : FindCardsDeckToGauffres(gauffres.front());
        m_DeckCardFound = addition->CardToBring();
        return true;
    }

    bool FindCardsDeckToBox() {
        for (Card* box : LevelFunc::FindAllX()) {
            const auto* product = As<CardGroupMult>(box->parent);
            const Card* partner = product ? FindPartner(product, box) : nullptr;
            if (!partner) continue;
            m_BoardCardFound = box;
            m_DeckCardFound = FirstOf(Level().m_CardGroupDeck->GetLCardInGroup(),
                                      [&](const Card* card) { return ValueOf(card) == ValueOf(partner); });
            return m_DeckCardFound != nullptr;
        }
        return false;
    }

    // The move takes no card but the one that it began with.
    bool FindCardsDeckToGauffres(Card* gauffre) {
        const auto* move = dynamic_cast<rules::RlRuleSnapTargetBase*>(Rules().NonAutoRule());
        m_BoardCardFound = gauffre;
        m_DeckCardFound = move && LevelFunc::CardIsOnDeck(move->m_CardStart) ? move->m_CardStart : DeckCard(0);
        return m_DeckCardFound != nullptr;
    }

    Vector2 GetCardPosStart() const final { return TopOf(m_DeckCardFound); }
    Vector2 GetCardPosEnd() const final {
        switch (m_SeqState) {
        case SeqState::DeckToOtherSide: return HandAtMarkingOf(*HalfDoneAddition());
        case SeqState::DeckToGauffres: return TopOf(m_BoardCardFound);
        case SeqState::DeckToBox: break;
        }
        return GetDropPos();
    }
    void ShowGesture() final { StartDraggingHand(m_DeckCardFound); }

    SeqState m_SeqState = SeqState::DeckToBox;
    const Card* m_DeckCardFound = nullptr;
};

// The box's factor goes under the box.
class MthTuto2DeckToDiv final : public DeckToProduct {
    const Card* FindPartner(const CardGroupMult* product, const Card* box) const override {
        if (product->CountNegativ() > 0) return nullptr;
        return FirstOf(LeavesInRow(product, kNumerator), [&](const Card* card) { return card != box; });
    }

    Vector2 GetGauffrePos() const override { return Beside(m_BoardCardFound, -0.6f, 1); }
    Vector2 GetDropPos() const override { return HandAt(m_BoardCardFound, -0.5f, 0.5f); }
};

// The box's divisor goes beside the box.
class MthTuto2DeckToMult final : public DeckToProduct {
public:
    MthTuto2DeckToMult() : DeckToProduct({RuleName::kDeckToDiv}) {}

private:
    const Card* FindPartner(const CardGroupMult* product, const Card* box) const override {
        const CardList divisors = LeavesInRow(product, kDenominator);
        const bool isBoxAloneAbove = product->CountPositiv() == 1 && product->CardIsPositiv(box);
        return isBoxAloneAbove && !divisors.empty() ? divisors.front() : nullptr;
    }

    Vector2 GetGauffrePos() const override { return Beside(m_BoardCardFound, 1, -0.1f); }
    Vector2 GetDropPos() const override { return HandAt(m_BoardCardFound, 1, -0.5f); }

    // Only the first reminder of a half is hurried.
    void StartPointAndMoveHand() override {
        m_DelayBeforeNextAction = 1;
        DeckToProduct::StartPointAndMoveHand();
    }
};

const TutoRegistration<MthTuto2DeckToAdd> deckToAdd{"MthTutoDeckToAdd"};
const TutoRegistration<MthTuto2DeckToDiv> deckToDiv{"MthTutoDeckToDiv"};
const TutoRegistration<MthTuto2DeckToMult> deckToMult{"MthTutoDeckToMult"};

}  // namespace
}  // namespace tutorials
