// Moves that are one drag of a card onto another, or across the board.

#include "gui/screen/GUIUtility.h"
#include "tutorials/steps/Step.h"

namespace tutorials {
namespace {

using namespace board;
using namespace equation;
using engine::Vector2;
using rules::RuleName;

// Drags one card onto another.
class DragOntoPartner : public MthTutoCycle {
protected:
    using MthTutoCycle::MthTutoCycle;

    Vector2 GetCardPosStart() const override { return TopOf(m_CardFound); }
    Vector2 GetCardPosEnd() const override { return TopOf(m_OtherCardFound); }
    void ShowGesture() override { StartDraggingHand(m_CardFound); }

    // Takes the first two, if there are two.
    bool FindCardPair(const CardList& cards) {
        if (cards.size() < 2) return false;
        m_CardFound = cards[0];
        m_OtherCardFound = cards[1];
        return true;
    }

    Card* m_CardFound = nullptr;
    Card* m_OtherCardFound = nullptr;
};

// A card onto its opposite, on the side of the box. Only the first card that is neither box nor zero is tried, with
// those after it, or the last box could be cancelled.
class MthTuto2XmX final : public DragOntoPartner {
    bool FindCardsForAction() override {
        const auto terms =
            (LevelFunc::CardIsOnLeftBoard(LevelFunc::FindX()) ? LeftSide() : RightSide())->GetLNumOrStrCard();
        const auto card = std::ranges::find_if(
            terms, [](const CardElementString* term) { return term->m_StrValue != "x" && !IsNumber(term, 0); });
        const auto opposite =
            std::find_if(card, terms.end(), [&](const Card* term) { return term->IsOppositeValue(*card); });
        return opposite != terms.end() && FindCardPair({*card, *opposite});
    }

    // A board that never had a pair has no new move to announce.
    bool OnGUI() override { return m_CardFound && DragOntoPartner::OnGUI(); }
};

// A card below the bar onto the same card above it.
class MthTutoADivA final : public DragOntoPartner {
    bool FindCardsForAction() override {
        for (const CardGroupMult* product : Products()) {
            for (Card* below : LeavesInRow(product, kDenominator)) {
                const auto isSame = [&](const Card* above) { return ValueOf(above) == ValueOf(below); };
                if (Card* above = FirstOf(LeavesInRow(product, kNumerator), isSame))
                    return FindCardPair({below, above});
            }
        }
        return false;
    }
};

// Two numbers of one side, neither of them zero.
class MthTutoNAddN final : public DragOntoPartner {
public:
    MthTutoNAddN()
        : DragOntoPartner({RuleName::kDeckToAdd, RuleName::kDeckToMult, RuleName::kDeckToDiv, RuleName::kChangeSide}) {}

private:
    bool FindCardsForAction() override {
        return std::ranges::any_of(Sides(), [this](const CardGroupAdd* side) {
            CardList numbers;
            for (CardElementNumber* number : side->GetLNumCard()) {
                if (!number->Is0()) numbers.push_back(number);
            }
            return FindCardPair(numbers);
        });
    }
};

// Two factors above the bar, in a product that begins with the box.
class MthTutoNMultN final : public DragOntoPartner {
public:
    MthTutoNMultN() : DragOntoPartner({RuleName::kChangeSide, RuleName::kSplitN, RuleName::kMoveInMult}) {}

private:
    bool FindCardsForAction() override {
        return std::ranges::any_of(Products(), [this](const CardGroupMult* product) {
            if (product->Count() == 0 || !LevelFunc::IsCardX(product->Get(0))) return false;
            CardList factors = LeavesInRow(product, kNumerator);
            std::erase(factors, product->Get(0));
            return FindCardPair(factors);
        });
    }
};

// Two products of one side, each of a number and the box. The hand takes them by their first cards.
class MthTutoNAAddNA final : public DragOntoPartner {
public:
    MthTutoNAAddNA() : DragOntoPartner({RuleName::kChangeSide, RuleName::kTurnInMult, RuleName::kDeckToBubble}) {}

private:
    static bool IsNumberTimesBox(const CardGroupMult* product) {
        const auto isPair = [&](int number, int box) {
            return Is<CardElementNumber>(product->Get(number)) && ValueOf(product->Get(box)) == "x";
        };
        return product->Count() == 2 && (isPair(0, 1) || isPair(1, 0));
    }

    bool FindCardsForAction() override {
        return std::ranges::any_of(Sides(), [this](const CardGroupAdd* side) {
            CardList firstCards;
            for (const CardGroupMult* product : side->GetLGpMult()) {
                if (IsNumberTimesBox(product)) firstCards.push_back(product->Get(0));
            }
            return FindCardPair(firstCards);
        });
    }
};

// The box from the left to the right; once it is there, the other cards from the right to the left.
class MthTutoChangeSide final : public MthTutoCycle {
    bool FindCardsForAction() override {
        m_CardFound = FirstOf(LeftSide()->GetLCardInGroup(), LevelFunc::IsCardX);
        m_DragToRight = m_CardFound != nullptr;
        if (m_DragToRight) return true;
        m_CardFound = FirstOf(RightSide()->GetLNumOrStrCard(),
                              [](const Card* term) { return !LevelFunc::IsCardX(term) && !IsNumber(term, 0); });
        return m_CardFound != nullptr;
    }

    Vector2 GetCardPosStart() const override { return TopOf(m_CardFound); }
    Vector2 GetCardPosEnd() const override {
        return {(m_DragToRight ? 0.75f : 0.25f) * gui::GUIUtility::IpadScreen().x, GetCardPosStart().y};
    }
    void ShowGesture() override { StartDraggingHand(m_CardFound); }

    Card* m_CardFound = nullptr;
    bool m_DragToRight = true;
};

const TutoRegistration<MthTuto2XmX> xMinusX{"MthTutoXmXTo0"};
const TutoRegistration<MthTutoADivA> aDivA{"MthTutoADivA"};
const TutoRegistration<MthTutoNAddN> nAddN{"MthTutoNAddN"};
const TutoRegistration<MthTutoNMultN> nMultN{"MthTutoNMultN"};
const TutoRegistration<MthTutoNAAddNA> naAddNA{"MthTutoNAAddNA"};
const TutoRegistration<MthTutoChangeSide> changeSide{"MthTutoChangeSide"};

}  // namespace
}  // namespace tutorials
