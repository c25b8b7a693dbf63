#pragma once

#include <string>
#include <vector>

#include "equation/cards/Card.h"

namespace equation {

// The sign of an entry, as it reads in a sum and in a product.
inline constexpr bool kAdded = true;
inline constexpr bool kSubtracted = false;
inline constexpr bool kNumerator = true;
inline constexpr bool kDenominator = false;

// An inner node of the tree: a row of cards, each in an entry with a sign. Sums, products and the deck are groups.
// It passes what it is told on to its children, and answers the searches of the rules and the algebra.
// Put cards in with Add or ReplaceChild, which set their parent.
class CardGroup : public Card {
public:
    struct EqtGroupElt {
        bool m_Positiv = true;  // false: a subtracted term, or a factor below the bar
        Card* m_Value = nullptr;
    };

    enum class At { Front, Back };

    static constexpr CardClass kClass = CardClass::Group;

    CardGroup() : CardGroup(kClass) {}

    // A plain group, unless the class below says otherwise.
    CardGroup* Clone() const override;

    // --- The entries

    int Count() const { return static_cast<int>(m_LEqtGroupElt.size()); }
    // Both throw when there is no such entry.
    Card* Get(int index) const;
    bool IsPositiv(int index) const;

    // -1 when no entry holds the card.
    int FindPositionOfCardInGroup(const Card* card) const;
    bool ContainCard(const Card* card) const { return FindPositionOfCardInGroup(card) >= 0; }
    bool CardIsInGroup(const Card* card) const { return ContainCard(card); }
    bool ContainCardRecurs(const Card* card) const;
    // False as well when no entry holds the card.
    bool CardIsPositiv(const Card* card) const;
    int CountPositiv(bool sign = true) const;
    int CountNegativ() const { return CountPositiv(false); }
    Card* GetLastPositiv() const;
    Card* GetLastNegativ() const;
    virtual bool ContainDeno() const { return false; }

    void Add(Card* card, bool positiv = true, At end = At::Back);
    // A negative index adds nothing; one beyond Count() throws.
    void Add(Card* card, bool positiv, int index);
    void Add(Card* card, bool positiv, bool) = delete;
    void RemoveChild(const Card* child) override;
    // The new card takes the old one's entry and its sign.
    void ReplaceChild(const Card* oldOne, Card* newOne) override;
    void Clear() { m_LEqtGroupElt.clear(); }
    void ComputeParenthood(Card* newParent) override;

    // --- Searches among the children, in entry order

    CardList GetLCardInGroup() const;
    std::vector<engine::Rect> GetLRectVisible() const;
    // The numbers, and the leaves, that are terms of this sum. Nothing in other groups.
    std::vector<CardElementNumber*> GetLNumCard() const;
    std::vector<CardElementString*> GetLNumOrStrCard() const;
    std::vector<CardGroupAdd*> GetLGpBracket() const;

    // --- Searches at every depth, each card before those inside it

    // Every card that isn't a group.
    CardList GetAllChildRecus() const;
    std::vector<CardGroupAdd*> GetLGpAddRecursiv() const;
    std::vector<CardGroupMult*> GetLGpMultRecursiv() const;
    // The products that stand in no other product.
    std::vector<CardGroupMult*> GetLGpMult() const;
    std::vector<CardElementComplex*> GetLGpCpx() const;
    int CountElt() const override;
    using Card::CountCard;
    int CountCard(CardClass exactClass) const;
    void CollectCard(CardList& found, const CardElementString* pattern, LookInCpx look) override;

    // Calls `visit(Card*)` for every card below the group. It must not change the tree.
    template <class Visit>
    void ForEachBelow(Visit&& visit) const {
        for (const EqtGroupElt& entry : m_LEqtGroupElt) {
            visit(entry.m_Value);
            if (const auto* group = As<CardGroup>(entry.m_Value)) group->ForEachBelow(visit);
        }
    }

    // --- Value

    bool IsIdentic(const Card* other) const override;
    bool IsIdentic_Undo(const Card* other) const override;
    std::string ToString() const override;

    // Multiplies or divides the group by copies of a card.
    virtual void ApplyMult(const Card* /*factor*/) {}
    virtual void ApplyDiv(const Card* /*divisor*/) {}
    // Cancels one pair of numbers, and answers whether there was one.
    virtual bool SimplifyOneIdenticNumberInAdd() { return false; }
    virtual bool SimplifyOneIdenticNumberInMult() { return false; }
    void SimplifyIdenticNumbersInAdd() override;
    void SimplifyIdenticNumbersInMult() override;
    void AddRemoveZero() override;
    void MultRemoveOne() override;
    void CheckBrackets() override;

    // --- Layout and drawing

    void ComputeGlobal(engine::Vector2 zoom, engine::Vector2 origin) override;
    // Of cards that overlap, the later one. Never the group itself.
    Card* FindCardAtPos(engine::Vector2 where, float zoom) override;
    // The group itself when the point is nearer to it than to any child.
    Card* FindNearestCardAtPos(float& distMin, engine::Vector2 where) override;
    bool IsMoving() const override;

    void DrawCard() override;
    void ShowCard(bool show) override;
    void SetPhantom(bool isPhantom) override;
    void SetAlpha(float alpha) override;
    void BlockCardInput(bool blocked) override;
    virtual void FreezeBubbleAnimRecursive(bool freeze);
    void ReloadTex() override;
    void Kill() override;

    std::vector<EqtGroupElt> m_LEqtGroupElt;  // from left to right

    // Size and colour of the signs between the children. Opaque black leaves the current colour alone.
    float m_ZoomSignFactor = 1;
    engine::Color m_SignColor{0, 0, 0, 1};

protected:
    explicit CardGroup(CardClass cardClass);

    // Makes this empty group look like `source`, and fills it with copies of its children.
    void CopyFrom(const CardGroup& source, Card* (Card::*copy)() const = &Card::Clone);

    // The colour in which the signs are to be drawn now.
    engine::Color CurrentSignColor() const;
};

}  // namespace equation
