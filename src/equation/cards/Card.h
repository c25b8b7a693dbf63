#pragma once

#include <string>

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "equation/cards/CardArena.h"
#include "equation/cards/CardClass.h"
#include "equation/cards/CardFwd.h"
#include "equation/cards/StringPos.h"
#include "equation/catalogue/CardType.h"

namespace engine {
class Texture;
}

namespace equation {

// Whether a search also enters the expressions that created cards stand for.
enum class LookInCpx { No, Yes };

// A node of an equation's tree: its link upwards, its place on the reference screen and how it is drawn.
// Made with MakeCard<T>(), owned by an arena and passed as a plain pointer; ask for its class with Is, As and Cast.
// A bare Card has no face, no value and no text, and the next simplification removes it.
class Card {
public:
    enum class ComparedAbsoluteValue { SameSign, OppositeSign, DifferentValue };

    static constexpr CardClass kClass = CardClass::Card;

    // The depth of an equation's two sides; the line is at 1.
    static constexpr int m_BoardLevel = 2;

    Card() = default;
    virtual ~Card() = default;
    Card(const Card&) = delete;
    Card& operator=(const Card&) = delete;

    // --- Copies. They are deep, go to the current arena and have no parent.

    virtual Card* Clone() const;
    virtual Card* CloneToCardDrag() const { return Clone(); }    // the copy that follows the finger
    virtual Card* CloneFromCardDrag() const { return Clone(); }  // the copy of that one which lands on the board

    // Both rectangles, both zooms and the unzoomed size.
    void CopyPosInfo(const Card* source);
    // Those, and the picture, face, margins, style and m_CanSimplify. Not colour, visibility or rotation.
    void CopyGraphicInfo(const Card* source);

    // --- The tree

    CardClass Class() const { return m_Class; }
    bool IsAGroup() const { return IsInFamily(m_Class, CardClass::Group); }

    // The ancestor so many steps up; the root when there are fewer, or when `levels` is negative.
    Card* GetParent(int levels);
    // The nearest ancestor of exactly this class, or none.
    Card* GetParent(CardClass exactClass) const;
    template <class T>
    T* GetParent() const {
        return static_cast<T*>(GetParent(T::kClass));
    }
    // The side that holds this card. A side, a line and a card of the deck answer themselves.
    Card* GetBoardParent();
    // 1 for a root.
    int CountLevel() const;
    // -1 when no group holds the card.
    int GetIndexInParent() const;
    // Whether the card, or a group round it, stands in a negative entry: below a bar, or subtracted.
    bool IsDeno() const;

    // The number of leaves.
    virtual int CountElt() const { return 0; }
    // How many leaves have the pattern's value text, or that text with "-" in front; and those leaves.
    int CountCard(const CardElementString* pattern, LookInCpx look);
    CardList ListCard(const CardElementString* pattern, LookInCpx look);
    // This card and those below it that show brackets, each before its children.
    CardList CountCardWithBracket();
    // The bracketed sums among this card and those below it, each before its children.
    CardList CountCardWithBubbleBracket();
    // What ListCard answers, appended to `found`.
    virtual void CollectCard(CardList& /*found*/, const CardElementString* /*pattern*/, LookInCpx) {}

    virtual void ComputeParenthood(Card* newParent) { parent = newParent; }
    virtual void RemoveChild(const Card* /*child*/) {}
    virtual void ReplaceChild(const Card* /*oldOne*/, Card* /*newOne*/) {}

    // --- Value

    // Built alike, whatever the order of a group's entries.
    virtual bool IsIdentic(const Card* /*other*/) const { return false; }
    // As IsIdentic, but a created card differs from the expression it stands for.
    virtual bool IsIdentic_Undo(const Card* /*other*/) const { return false; }
    virtual bool IsSameValue(const Card* /*other*/) const { return false; }
    virtual bool IsOppositeValue(const Card* /*other*/) const { return false; }
    virtual ComparedAbsoluteValue CompareAbsoluteValue(const Card* /*other*/) const {
        return ComparedAbsoluteValue::DifferentValue;
    }
    bool IsSameOrOpposite(const Card* other) const {
        return CompareAbsoluteValue(other) != ComparedAbsoluteValue::DifferentValue;
    }
    virtual bool IsCompletelyNegativ() const { return !m_IsRecto; }

    // Makes the card its own opposite.
    virtual void Turn() { m_IsRecto = !m_IsRecto; }
    // Answers the opposite, which the caller puts in this card's place: it may be this card, changed, or a new one.
    virtual Card* Negate() { return this; }
    virtual Card* Invert() { return this; }

    virtual void ComputeNumbers() {}
    virtual void SimplifyIdenticNumbersInAdd() {}
    virtual void SimplifyIdenticNumbersInMult() {}
    virtual void AddRemoveZero() {}
    virtual void MultRemoveOne() {}
    virtual void CheckBrackets() {}

    // --- Text

    // Infix, for logs.
    virtual std::string Print() const { return {}; }
    // The expression text of level files.
    virtual std::string PrintAsJSON() const { return {}; }
    // The expression text with the sign of the card's entry, when a sum holds it.
    StringPos ToStrPos();
    // Everything about the card, for debugging.
    virtual std::string ToString() const;

    // --- Layout: first ComputeLocal, from the leaves up, then ComputeGlobal, from the root down.

    // Answers the unzoomed size.
    virtual engine::Vector2 ComputeLocal() { return {}; }
    // `zoom` and `origin` are the parent's global zoom and top left corner.
    virtual void ComputeGlobal(engine::Vector2 zoom, engine::Vector2 origin);
    // Takes the local rectangle for the global one, as befits a card that nothing holds.
    void ComputeZoomAndWhereGlobal() { m_WG2 = m_WL2; }
    // Sets the local position so that the card is centred on a point.
    void MoveToCoordinates(engine::Vector2 centre);

    engine::Vector2 GetGlobalPos() const { return {m_WG2.x, m_WG2.y}; }
    engine::Vector2 GetGlobalSize() const { return {m_WG2.width, m_WG2.height}; }
    engine::Rect GetVisibleCardRect() const { return m_WG2; }

    // The leaf whose rectangle, scaled by `zoom` about its centre, holds the point.
    virtual Card* FindCardAtPos(engine::Vector2 where, float zoom);
    // A card no farther from the point than `distMin`, which it lowers to its own distance.
    virtual Card* FindNearestCardAtPos(float& distMin, engine::Vector2 where);
    // Whether a zoom animation runs on the card.
    virtual bool IsMoving() const;

    // --- Drawing. Groups pass the switches on to their children.

    virtual void DrawCard();
    virtual void DrawShadow() {}
    virtual void DrawCardOnly() {}

    virtual void ShowCard(bool show) { m_ShowCard = show; }
    virtual void SetPhantom(bool isPhantom) { m_IsPhantom = isPhantom; }
    virtual void SetAlpha(float alpha) { m_Color.a = alpha; }
    virtual void BlockCardInput(bool blocked) { m_InputCardBlocked = blocked; }
    virtual void ReloadTex() {}

    // Lets go of pictures and of running animations; unlinks nothing. The end of its arena releases the card itself.
    virtual void Kill() { m_Tex = nullptr; }

    Card* parent = nullptr;  // stays as it is when the card is removed from its group

    engine::Rect m_WG2{};  // on the reference screen
    engine::Rect m_WL2{};  // position in the parent's unzoomed units, size in the card's own
    engine::Vector2 m_ZL2{1, 1};
    engine::Vector2 m_ZG2{1, 1};
    engine::Vector2 m_OrigineSize{1, 1};  // unzoomed
    engine::Vector2 m_GraphicDecalage{};  // moves the picture but not the card

    // Where the automatic layout wants the card.
    engine::Rect m_DplMgrComputedRect{};
    engine::Vector2 m_DplMgrComputedZoom{};

    const engine::Texture* m_Tex = nullptr;
    engine::Color m_Color{1, 1, 1, 1};
    float m_RotationAngleDegree = 0;
    int m_DecalCardX = 56;  // margin of the picture to the right of the visible card
    int m_DecalCardY = 56;  // and below it
    CardType m_CardType = CardType::Pokemon;

    // How far a factor has slid behind its neighbour, -1 to 1 of its own size.
    float m_PercentMvtBehindX = 0;
    float m_PercentMvtBehindY = 0;
    bool m_IsBehind = false;

    bool m_IsRecto = true;  // face up; a turned leaf is negative
    bool m_ShowCard = true;
    bool m_IsPhantom = false;  // drawn as a ghost
    bool m_ShowShadow = true;
    bool m_IsSnapPossible = false;
    bool m_IsSnapSelected = false;
    bool m_ShowBracket = false;
    bool m_CanSimplify = true;  // false keeps a group from dissolving into its parent
    bool m_InputCardBlocked = false;

protected:
    explicit Card(CardClass cardClass) : m_Class(cardClass) {}

private:
    CardClass m_Class = kClass;
};

// Whether the card is a T or of a class below T. None is nothing.
template <class T>
bool Is(const Card* card) {
    return card && IsInFamily(card->Class(), T::kClass);
}

// Whether the card is a T and of no class below it.
template <class T>
bool IsExactly(const Card* card) {
    return card && card->Class() == T::kClass;
}

// The card as a T, or none when it isn't one.
template <class T>
T* As(Card* card) {
    return Is<T>(card) ? static_cast<T*>(card) : nullptr;
}

template <class T>
const T* As(const Card* card) {
    return Is<T>(card) ? static_cast<const T*>(card) : nullptr;
}

[[noreturn]] void ThrowBadCardCast(const Card* card, CardClass wanted);

// The card as a T. Throws when it isn't one, or is none.
template <class T>
T* Cast(Card* card) {
    if (!Is<T>(card)) ThrowBadCardCast(card, T::kClass);
    return static_cast<T*>(card);
}

template <class T>
const T* Cast(const Card* card) {
    if (!Is<T>(card)) ThrowBadCardCast(card, T::kClass);
    return static_cast<const T*>(card);
}

}  // namespace equation
