/*
 * Holds what a card does unless its class overrides it: copying, climbing the tree, listing,
 * layout, hit tests and drawing. Climbing follows the parent links, while a card's sign is read
 * from its entry in the parent group. ComputeGlobal turns local rectangles into global ones, and
 * hit tests and drawing read those, so they go by the last layout. Whether a card floats or zooms
 * is not stored in it but asked of the current CardHost.
 */
#include "equation/cards/Card.h"

#include <fmt/format.h>

#include "engine/core/Errors.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/CardGroupAdd.h"
#include "equation/cards/CardHost.h"
#include "gui/math/GeometryUtility.h"
#include "gui/screen/GUIUtility.h"

namespace equation {

using namespace engine;

namespace {

// A card that flies over the board still has its old parent, but has left its entry.
bool StandsInNegativeEntry(const Card& card) {
    // The index is -1 when no group holds the card, and testing it first keeps the Cast from
    // throwing on a missing parent.
    const int index = card.GetIndexInParent();
    return index >= 0 && !Cast<CardGroup>(card.parent)->IsPositiv(index) && !CardHost::Current().IsFloating(card);
}

template <class Test>
CardList SelectFromTree(Card* root, Test test) {
    CardList found;
    const auto visit = [&](Card* card) {
        if (test(card)) found.push_back(card);
    };
    // The root is tested by itself because ForEachBelow starts beneath it; a leaf has only this
    // one visit.
    visit(root);
    if (const auto* group = As<CardGroup>(root)) group->ForEachBelow(visit);
    return found;
}

std::string Describe(const Rect& rect) {
    return fmt::format("({}, {}, {}, {})", rect.x, rect.y, rect.width, rect.height);
}

std::string Describe(Vector2 vector) {
    return fmt::format("({}, {})", vector.x, vector.y);
}

}  // namespace

void ThrowBadCardCast(const Card* card, CardClass wanted) {
    throw InvalidCastError(
        fmt::format("Expected a {} but found {}", NameOf(wanted), card ? NameOf(card->Class()) : "no card"));
}

Card* Card::Clone() const {
    Card* copy = MakeCard<Card>();
    // The three switches below are not part of CopyGraphicInfo and have to be copied singly.
    // Colour, rotation and the phantom state start afresh in the copy.
    copy->CopyGraphicInfo(this);
    copy->m_ShowBracket = m_ShowBracket;
    copy->m_ShowCard = m_ShowCard;
    copy->m_InputCardBlocked = m_InputCardBlocked;
    return copy;
}

void Card::CopyPosInfo(const Card* source) {
    m_WG2 = source->m_WG2;
    m_WL2 = source->m_WL2;
    m_ZL2 = source->m_ZL2;
    m_ZG2 = source->m_ZG2;
    m_OrigineSize = source->m_OrigineSize;
}

void Card::CopyGraphicInfo(const Card* source) {
    CopyPosInfo(source);
    m_Tex = source->m_Tex;
    m_IsRecto = source->m_IsRecto;
    m_DecalCardX = source->m_DecalCardX;
    m_DecalCardY = source->m_DecalCardY;
    m_CardType = source->m_CardType;
    m_CanSimplify = source->m_CanSimplify;
}

Card* Card::GetParent(int levels) {
    Card* card = this;
    // The test is for inequality, so a negative count is not met on the way up and the climb ends
    // at the root.
    for (int climbed = 0; climbed != levels && card->parent; ++climbed) card = card->parent;
    return card;
}

Card* Card::GetParent(CardClass exactClass) const {
    Card* ancestor = parent;
    while (ancestor && ancestor->Class() != exactClass) ancestor = ancestor->parent;
    return ancestor;
}

Card* Card::GetBoardParent() {
    // A card at level 5 stands 5 - 2 = 3 steps below its side. At level 2 or 1 nothing is left to
    // climb, and the card answers itself.
    const int levelsBelowSide = CountLevel() - m_BoardLevel;
    return levelsBelowSide > 0 ? GetParent(levelsBelowSide) : this;
}

int Card::CountLevel() const {
    int level = 1;
    for (const Card* ancestor = parent; ancestor; ancestor = ancestor->parent) ++level;
    return level;
}

int Card::GetIndexInParent() const {
    const auto* group = As<CardGroup>(parent);
    return group ? group->FindPositionOfCardInGroup(this) : -1;
}

bool Card::IsDeno() const {
    // A floating card still has its old parent, so without this test the groups it has left would
    // decide the answer.
    if (!Is<CardGroup>(parent) || CardHost::Current().IsFloating(*this)) return false;
    if (StandsInNegativeEntry(*this)) return true;

    const Card* side = parent->GetBoardParent();
    if (!side->IsAGroup()) return false;
    // One negative entry on the way is enough, and two don't cancel out. In a / (b c), b is
    // positive in its own product, but that product stands below the bar, so b counts as a
    // denominator. The side itself is not tested, since it is no entry of an expression.
    for (const Card* ancestor = parent; ancestor != side; ancestor = ancestor->parent) {
        if (StandsInNegativeEntry(*ancestor)) return true;
    }
    return false;
}

int Card::CountCard(const CardElementString* pattern, LookInCpx look) {
    return static_cast<int>(ListCard(pattern, look).size());
}

CardList Card::ListCard(const CardElementString* pattern, LookInCpx look) {
    CardList found;
    CollectCard(found, pattern, look);
    return found;
}

CardList Card::CountCardWithBracket() {
    return SelectFromTree(this, [](const Card* card) { return card->m_ShowBracket; });
}

CardList Card::CountCardWithBubbleBracket() {
    // A sum that may not dissolve into its parent is what counts as a bubble here, whatever
    // m_ShowBracket says.
    return SelectFromTree(this, [](const Card* card) { return Is<CardGroupAdd>(card) && !card->m_CanSimplify; });
}

StringPos Card::ToStrPos() {
    // Only a sum's entry puts a sign into the text. A denominator, or a card without a group, gets
    // -1 and is written as if it were added.
    const int index = Is<CardGroupAdd>(parent) ? GetIndexInParent() : -1;
    const bool isAdded = index < 0 || Cast<CardGroup>(parent)->IsPositiv(index);
    std::string text = CardGroupAdd::TermAsJSON({isAdded, this});
    // The minus of a token turns its card over; only that of a form is reported as a sign.
    const bool isPositiv = !text.starts_with('-') || text.find('(') == std::string::npos;
    // The sign has to be read before this line, which moves the text away. A text such as "-(a+b)"
    // is reported as negative, and "-3" as positive.
    return {std::move(text), GetGlobalPos(), isPositiv, this};
}

std::string Card::ToString() const {
    // The placeholders are numbered and don't follow the order of the arguments, so a new argument
    // belongs at the end; put in between, it would shift the later ones.
    return fmt::format("{7}: WG: {0} WL {1} recto:{2} show: {3} phantom: {4} snap: {6}/{5} ZG:{8} ZL:{9}",
                       Describe(m_WG2), Describe(m_WL2), m_IsRecto, m_ShowCard, m_IsPhantom, m_IsSnapPossible,
                       m_IsSnapSelected, NameOf(m_Class), Describe(m_ZG2), Describe(m_ZL2));
}

void Card::ComputeGlobal(Vector2 zoom, Vector2 origin) {
    m_ZG2 = Scale(m_ZL2, zoom);
    // The parent's zoom scales the position, and both zooms scale the size. With a parent zoom of
    // 2, an origin of 100, a local position of 10, a size of 50 and a local zoom of 0.5, the
    // global zoom is 1, the position 120 and the size 50.
    m_WG2 = Rect::At(origin + Scale(zoom, m_WL2.Position()), Scale(m_ZG2, m_WL2.Size()));
}

void Card::MoveToCoordinates(Vector2 centre) {
    // The size is the global one of the last layout, so that must be up to date. A centre of 200
    // and a width of 80 give a left edge of 160.
    m_WL2.SetPosition(centre - GetGlobalSize() / 2);
}

Card* Card::FindCardAtPos(Vector2 where, float zoom) {
    const Rect reach = zoom == 1 ? m_WG2 : gui::GeometryUtility::ZoomRect(m_WG2, zoom);
    return reach.Contains(where) ? this : nullptr;
}

Card* Card::FindNearestCardAtPos(float& distMin, Vector2 where) {
    const float distance = gui::GeometryUtility::DistToRect(m_WG2, where);
    // The caller's first distMin is the farthest reach. A card at exactly that distance is still
    // taken, so of two equally near cards the one asked later wins.
    if (distance > distMin) return nullptr;
    distMin = distance;
    return this;
}

bool Card::IsMoving() const {
    return CardHost::Current().IsZooming(*this);
}

void Card::DrawCard() {
    // The matrix is shared by whatever is drawn next, so it is kept here and put back at the end;
    // otherwise one card's rotation would carry over to the following ones.
    const Transform2D upright = GUI::Matrix();
    if (m_RotationAngleDegree != 0) {
        // The pivot is the centre of the rectangle as adapted to the real screen, because m_WG2 is
        // in units of the reference screen.
        GUI::RotateAroundPivot(m_RotationAngleDegree, gui::GUIUtility::AdaptToScreenRect(m_WG2).Center());
    }
    // The shadow is drawn first so that the card covers it, and both turn together under the same
    // matrix.
    DrawShadow();
    DrawCardOnly();
    GUI::SetMatrix(upright);
}

}  // namespace equation
