// A card into a bracket or out of it, through the slot that opens on the bracket's edge.

#include "rules/moves/RlRuleDeckToBubble.h"
#include "rules/moves/RlRuleFactorize3.h"
#include "rules/moves/RlRuleMoveToBubble.h"
#include "tutorials/steps/Step.h"

namespace tutorials {
namespace {

using namespace board;
using namespace equation;
using engine::Vector2;
using rules::RuleName;

// Drags a card to the slot of a bracket, which shows meanwhile.
class DragToSlot : public MthTutoCycle {
protected:
    // `row` says which slot: kNumerator the upper one, kDenominator the lower.
    DragToSlot(bool row, RuleNames competitors) : MthTutoCycle(std::move(competitors)), m_Row(row) {}

    Vector2 GetCardPosStart() const final { return TopOf(m_FactorCardFound); }
    void ShowGesture() final { StartDraggingHand(m_FactorCardFound); }

    void StartGesture() override {
        MthTutoCycle::StartGesture();
        CreateSlotAppearsAnim(m_AddGroupFound, m_Row);
    }

    // With the card centred on the bracket, so many of the bracket's heights below its top.
    Vector2 InTheMiddle(float heights) const {
        return HandAt(m_AddGroupFound, 0.5f, heights) - Vector2{m_FactorCardFound->m_WG2.width / 2, 0};
    }

    Card* m_FactorCardFound = nullptr;
    CardGroupAdd* m_AddGroupFound = nullptr;

private:
    bool m_Row;
};

// The a of a(b + c).
class MthTutoDistribute final : public DragToSlot {
public:
    MthTutoDistribute() : DragToSlot(kNumerator, {RuleName::kChangeSide}) {}

private:
    bool FindCardsForAction() override {
        return std::ranges::any_of(Products(), [this](const CardGroupMult* product) {
            if (product->Count() != 2 || product->CountNegativ() > 0) return false;
            m_FactorCardFound = As<CardElementString>(product->Get(0));
            m_AddGroupFound = As<CardGroupAdd>(product->Get(1));
            return m_FactorCardFound && m_AddGroupFound;
        });
    }

    Vector2 GetCardPosEnd() const override {
        return HandAt(m_AddGroupFound, 0, -0.4f) + Vector2{0.8f * m_FactorCardFound->m_WG2.width, 0};
    }
};

// The a of (b + c)/a.
class MthTutoDistribute2 final : public DragToSlot {
public:
    MthTutoDistribute2() : DragToSlot(kDenominator, {RuleName::kChangeSide}) {}

private:
    bool FindCardsForAction() override {
        return std::ranges::any_of(Products(), [this](const CardGroupMult* product) {
            if (product->Count() != 2 || !product->IsPositiv(0) || product->IsPositiv(1)) return false;
            m_AddGroupFound = As<CardGroupAdd>(product->Get(0));
            m_FactorCardFound = As<CardElementString>(product->Get(1));
            return m_FactorCardFound && m_AddGroupFound && m_AddGroupFound->Count() > 1;
        });
    }

    Vector2 GetCardPosEnd() const override { return InTheMiddle(0.5f); }
};

// Takes what two products have in common out of the first bracket that holds just two: from one, then from the other.
class TakeOutOfBracket : public DragToSlot {
protected:
    TakeOutOfBracket(bool row, RuleNames competitors) : DragToSlot(row, std::move(competitors)) {
        rules::RlRuleFactorize3::m_NbFactorsCollected = 0;
        rules::RlRuleDeckToBubble::m_IsFirstBubbleCreatedTuto = false;
        rules::RlRuleMoveToBubble::m_FirstMoveToBubbleDoneTuto = false;
    }

    virtual bool IsCommonCard(const Card* card) const = 0;

private:
    bool LeadsOn(std::string_view move) const final { return move == RuleName::kFactorize3; }

    static bool HoldsTwoProducts(const CardGroupAdd* bracket) {
        return bracket->Count() == 2 && bracket->CountNegativ() == 0 &&
               std::ranges::all_of(bracket->GetLCardInGroup(), Is<CardGroupMult>);
    }

    // Among its first two. While a move plays, a product may be down to one.
    Card* FindCommonCard(Card* product) const {
        CardList factors = Cast<CardGroup>(product)->GetLCardInGroup();
        if (factors.size() > 2) factors.resize(2);
        return FirstOf(factors, [this](const Card* card) { return IsCommonCard(card); });
    }

    bool FindCardsForAction() final {
        if (rules::RlRuleFactorize3::m_NbFactorsCollected > 1) return false;
        m_AddGroupFound = FirstOf(LeftSide()->GetLGpBracket(), HoldsTwoProducts);
        if (!m_AddGroupFound) m_AddGroupFound = FirstOf(RightSide()->GetLGpBracket(), HoldsTwoProducts);
        if (!m_AddGroupFound) return false;

        Card* first = FindCommonCard(m_AddGroupFound->Get(0));
        Card* second = FindCommonCard(m_AddGroupFound->Get(1));
        m_FactorCardFound = first ? first : second;
        m_PlayerHasDoneFirstFactor = !first || !second;
        return m_FactorCardFound != nullptr;
    }

    // For the second card the move's own slot is open already, and the player is looking there.
    void StartPointAndMoveHand() final {
        m_PlayerHasDoneFirstFactor ? MthTutoCycle::StartGesture() : MthTutoCycle::StartPointAndMoveHand();
    }

    bool m_PlayerHasDoneFirstFactor = false;
};

// The box, through the top.
class MthTutoFactorize final : public TakeOutOfBracket {
public:
    MthTutoFactorize()
        : TakeOutOfBracket(
              kNumerator, {RuleName::kChangeSide, RuleName::kDeckToAdd, RuleName::kDeckToMult, RuleName::kDeckToDiv}) {}

private:
    bool IsCommonCard(const Card* card) const override { return LevelFunc::IsCardX(card); }
    Vector2 GetCardPosEnd() const override { return InTheMiddle(-0.666f); }
};

// The divisor 3, through the bottom.
class MthTutoFactorizeDiv final : public TakeOutOfBracket {
public:
    MthTutoFactorizeDiv() : TakeOutOfBracket(kDenominator, {}) {}

private:
    bool IsCommonCard(const Card* card) const override { return IsNumber(card, 3); }
    Vector2 GetCardPosEnd() const override { return InTheMiddle(0.666f); }
};

const TutoRegistration<MthTutoDistribute> distribute{"MthTutoDistribute"};
const TutoRegistration<MthTutoDistribute2> distribute2{"MthTutoDistribute2"};
const TutoRegistration<MthTutoFactorize> factorize{"MthTutoFactorize"};
const TutoRegistration<MthTutoFactorizeDiv> factorizeDiv{"MthTutoFactorizeDiv"};

}  // namespace
}  // namespace tutorials
