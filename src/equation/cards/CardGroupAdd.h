#pragma once

#include <memory>
#include <string>

#include "equation/cards/CardGroup.h"
#include "equation/cards/SumBracket.h"

namespace equation {

// A sum: a row of added and subtracted terms with their signs between them. Each side of an equation is one.
// With m_CanSimplify false it is a bracket, drawn as a bubble, and stays until the player removes it;
// any other sum inside a side dissolves at the next simplification.
class CardGroupAdd : public CardGroup {
public:
    static constexpr CardClass kClass = CardClass::Add;

    static constexpr float m_ZoomChildren = 0.9f;
    static constexpr float m_Border = 40;  // round and between the terms, before that zoom

    CardGroupAdd() : CardGroup(kClass) {}
    ~CardGroupAdd() override;

    CardGroupAdd* Clone() const override;
    CardGroupAdd* CloneToCardDrag() const override;
    CardGroupAdd* CloneFromCardDrag() const override;

    bool IsSameValue(const Card* other) const override;
    bool IsOppositeValue(const Card* other) const override;
    // Term against term, in any order; zeros don't count.
    ComparedAbsoluteValue CompareAbsoluteValue(const Card* other) const override;
    // Two terms with the signs of their entries.
    static ComparedAbsoluteValue CompareTerms(const EqtGroupElt& first, const EqtGroupElt& second);
    bool IsCompletelyNegativ() const override;
    bool ContainDeno() const override;

    bool HasBracket() const { return m_Bracket != nullptr; }
    // Several terms that are one factor of a product can't be taken apart, and look it.
    bool BubbleBracketHasArmorConfig() const;

    std::string Print() const override;
    std::string PrintAsJSON() const override;
    // The expression text of one term, with the sign of its entry.
    static std::string TermAsJSON(const EqtGroupElt& term);

    void Turn() override;
    Card* Negate() override;
    // Terms that are leaves become products, and move behind the others.
    void ApplyMult(const Card* factor) override;
    void ApplyDiv(const Card* divisor) override;
    void ComputeNumbers() override;
    void ComputeNumbers_NoRecursion();
    bool SimplifyOneIdenticNumberInAdd() override;
    void AddRemoveZero() override;
    void CheckBrackets() override;

    engine::Vector2 ComputeLocal() override;
    void DrawCard() override;
    // Terms and signs alone, for a created card: its face has their brackets.
    void DrawWithoutBracket();
    void DrawCardOnly() override { DrawCard(); }
    void DrawAllSign() const;
    // Gives a bracketed sum its bracket, and brings that up to date. Every draw does it.
    void ComputeBubbleBracket();
    void FreezeBubbleAnimRecursive(bool freeze) override;

    std::shared_ptr<SumBracket> m_Bracket;  // none until a bracketed sum is first drawn
    bool m_FreezeBubbleAnim = false;
    const CardGroupAdd* m_SrcMcga = nullptr;  // of a dragged copy: the sum that it was copied from

private:
    engine::Rect SignRect(int term, const engine::Texture& glyph) const;
};

}  // namespace equation
