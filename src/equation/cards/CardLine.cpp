/*
 * Treats an equation as one card over two sides, and answers searches, edits, printing, layout and
 * drawing by passing the work on to them. Code that goes through Sides() needs sums there and
 * throws otherwise; code that uses m_LeftSide and m_RightSide directly takes other cards too.
 * Layout must run before drawing: ComputeEqtPosZoom works out the places of the terms and of the
 * equal sign, and DrawLine relies on them.
 */
#include "equation/cards/CardLine.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>

#include "equation/cards/CardHost.h"
#include "equation/cards/Cards.h"
#include "equation/catalogue/CardPrototypeBank.h"
#include "equation/catalogue/DrawPicture.h"

namespace equation {
namespace {

using engine::Rect;
using engine::Vector2;

// The terms of a side that are of one class.
template <class T>
std::vector<T*> TermsOf(const CardGroupAdd* side) {
    // Only the side's own entries are tried, so a product inside a bracket isn't found. The sign
    // of an entry is lost.
    std::vector<T*> terms;
    for (const CardGroup::EqtGroupElt& entry : side->m_LEqtGroupElt) {
        if (T* term = As<T>(entry.m_Value)) terms.push_back(term);
    }
    return terms;
}

// Cuts one character from each end without looking at it: "(a+b)" becomes "a+b". Below two
// characters the result is empty, since size() - 2 would wrap round.
std::string TrimFirstAndLastParentheses(const std::string& text) {
    return text.size() < 2 ? std::string{} : text.substr(1, text.size() - 2);
}

}  // namespace

CardLine::CardLine() : CardLine(MakeCard<Card>(), MakeCard<Card>()) {}

CardLine::CardLine(Card* leftSide, Card* rightSide) : Card(kClass), m_LeftSide(leftSide), m_RightSide(rightSide) {
    leftSide->parent = this;
    rightSide->parent = this;
}

// The constructor makes the copy the parent of both cloned sides. m_IsInLine and m_REqualSign
// aren't carried over: the copy starts in line, with an empty rectangle until it is laid out.
CardLine* CardLine::Clone() const {
    return MakeCard<CardLine>(m_LeftSide->Clone(), m_RightSide->Clone());
}

std::array<CardGroupAdd*, 2> CardLine::Sides() const {
    return {Cast<CardGroupAdd>(m_LeftSide), Cast<CardGroupAdd>(m_RightSide)};
}

// The sides can't trade places: a=b and b=a are different equations here.
bool CardLine::IsIdentic(const Card* other) const {
    const auto* line = As<CardLine>(other);
    return line && line->m_RightSide->IsIdentic(m_RightSide) && line->m_LeftSide->IsIdentic(m_LeftSide);
}

bool CardLine::IsIdentic_Undo(const Card* other) const {
    const auto* line = As<CardLine>(other);
    return line && line->m_RightSide->IsIdentic_Undo(m_RightSide) && line->m_LeftSide->IsIdentic_Undo(m_LeftSide);
}

// For a+b/c=d the list holds a, b, c and d: the product itself is passed over, but its factors are
// visited.
CardList CardLine::GetEqCard() const {
    CardList leaves;
    for (const CardGroupAdd* side : Sides()) {
        side->ForEachBelow([&](Card* card) {
            if (!card->IsAGroup()) leaves.push_back(card);
        });
    }
    return leaves;
}

std::vector<CardGroup*> CardLine::GtAllGpInEqt() const {
    std::vector<CardGroup*> groups;
    for (const CardGroupAdd* side : Sides()) {
        side->ForEachBelow([&](Card* card) {
            if (auto* group = As<CardGroup>(card)) groups.push_back(group);
        });
    }
    return groups;
}

bool CardLine::ContainCardRecurs(const Card* card) const {
    return std::ranges::any_of(Sides(), [&](const CardGroupAdd* side) { return side->ContainCardRecurs(card); });
}

int CardLine::CountCard(CardClass exactClass) const {
    const auto [left, right] = Sides();
    return left->CountCard(exactClass) + right->CountCard(exactClass);
}

void CardLine::CollectCard(CardList& found, const CardElementString* pattern, LookInCpx look) {
    m_LeftSide->CollectCard(found, pattern, look);
    m_RightSide->CollectCard(found, pattern, look);
}

// A side without boxes passes, as all_of is true for an empty list. In 1/x=2 the left side alone
// decides, and the answer is true.
bool CardLine::AllXAreDeno() const {
    return std::ranges::all_of(Sides(), [](CardGroupAdd* side) {
        return std::ranges::all_of(side->ListCard(CardPrototypeBank::m_CardKey, LookInCpx::No), &Card::IsDeno);
    });
}

// Stops at the first product with an answer other than 0. Later products aren't asked, even if
// they hold the card on the other side of the bar.
int CardLine::IsQuadratic(const Card* card) const {
    for (const CardGroupAdd* side : Sides()) {
        for (const CardGroupMult* product : side->GetLGpMultRecursiv()) {
            if (const int power = product->IsAnyXPuissanceN(card)) return power;
        }
    }
    return 0;
}

// Each product adds what it counts in the given row; terms that are no products add nothing.
int CardLine::CountNbOverUnderInGroupOnLeftSide(bool row) const {
    int count = 0;
    for (const auto* product : TermsOf<CardGroupMult>(Sides().front())) count += product->CountPositiv(row);
    return count;
}

// Finds a 0 that is a term by itself, not one that is a factor in a product.
std::vector<CardElementNumber*> CardLine::FindZeroesOnLeftSide() const {
    auto numbers = TermsOf<CardElementNumber>(Sides().front());
    std::erase_if(numbers, [](const CardElementNumber* number) { return !number->Is0(); });
    return numbers;
}

int CardLine::CountGroupMultWithGauffreOnRightSide() const {
    return static_cast<int>(std::ranges::count_if(TermsOf<CardGroupMult>(Sides().back()), &CardGroupMult::HasGauffre));
}

int CardLine::CountGroupMultOnRightSide() const {
    return Sides().back()->CountCard(CardClass::Mult);
}

void CardLine::ApplyMult(const Card* factor) {
    // A group of the line's own would change while it is being copied into the terms.
    const Card* unchanging = factor->IsAGroup() ? factor->Clone() : factor;
    for (CardGroupAdd* side : Sides()) side->ApplyMult(unchanging);
}

void CardLine::ApplyDiv(const Card* divisor) {
    // As in ApplyMult, a group is cloned once for both sides, while a leaf is handed on as it is.
    const Card* unchanging = divisor->IsAGroup() ? divisor->Clone() : divisor;
    for (CardGroupAdd* side : Sides()) side->ApplyDiv(unchanging);
}

void CardLine::ComputeParenthood(Card* newParent) {
    parent = newParent;
    m_LeftSide->ComputeParenthood(this);
    m_RightSide->ComputeParenthood(this);
}

void CardLine::BlockCardInput(bool blocked) {
    m_LeftSide->BlockCardInput(blocked);
    m_RightSide->BlockCardInput(blocked);
}

void CardLine::SetPhantom(bool isPhantom) {
    m_IsPhantom = isPhantom;
    m_LeftSide->SetPhantom(isPhantom);
    m_RightSide->SetPhantom(isPhantom);
}

// Sides that print as (a+b) and (c) give a+b=c.
std::string CardLine::Print() const {
    return TrimFirstAndLastParentheses(m_LeftSide->Print()) + "=" + TrimFirstAndLastParentheses(m_RightSide->Print());
}

std::string CardLine::PrintAsJSON() const {
    return m_LeftSide->PrintAsJSON() + " = " + m_RightSide->PrintAsJSON();
}

std::string CardLine::ToString() const {
    return fmt::format("MthCardLine: Left: {} Right {}", m_LeftSide->ToString(), m_RightSide->ToString());
}

// Goes straight to the terms and never calls ComputeLocal on the sums, in keeping with the rule
// that the line doesn't place its terms. The returned {1, 1} is fixed, not measured.
Vector2 CardLine::ComputeLocal() {
    for (const CardGroupAdd* side : Sides()) {
        for (const CardGroup::EqtGroupElt& term : side->m_LEqtGroupElt) term.m_Value->ComputeLocal();
    }
    return {1, 1};
}

void CardLine::ComputeEqtPosZoom(Vector2 zoom, Vector2 origin) {
    // The local layout of all terms has to be up to date before ComputeGlobal turns it into places
    // on the board.
    ComputeLocal();
    for (const CardGroupAdd* side : Sides()) {
        for (const CardGroup::EqtGroupElt& term : side->m_LEqtGroupElt) term.m_Value->ComputeGlobal(zoom, origin);
    }
    m_ZG2 = zoom;
    m_REqualSign = GetEqualRect(zoom, origin);
}

Rect CardLine::GetEqualRect(Vector2 zoom, Vector2 origin) const {
    const engine::Texture* sign = CardPrototypeBank::m_TexButtonEqual;
    // The position is scaled before the origin is added: zoom (2, 2), origin (10, 20) and position
    // (5, 3) give the centre (20, 26). Without a picture the rectangle has no size.
    const Vector2 centre = origin + engine::Scale(zoom, CardHost::Current().EqualSignPos());
    return Rect::Around(centre, sign ? engine::Scale(zoom, sign->Size()) : Vector2{});
}

Rect CardLine::GetVisibleSizePos() const {
    const auto [leftSide, rightSide] = Sides();
    std::vector<Rect> terms = leftSide->GetLRectVisible();
    std::ranges::copy(rightSide->GetLRectVisible(), std::back_inserter(terms));
    // The searches for a minimum and maximum below need at least one element.
    if (terms.empty()) return {};

    // Terms from x 10 to 30 and from 40 to 70 give a width of 60. The height is the largest single
    // one, not the span: tops at 0 and 10 with heights of 20 and 30 give y 0 and height 30.
    const float left = std::ranges::min(terms, {}, &Rect::x).x;
    const float right = std::ranges::max(terms, {}, &Rect::XMax).XMax();
    return {left, std::ranges::min(terms, {}, &Rect::y).y, right - left,
            std::ranges::max(terms, {}, &Rect::height).height};
}

bool CardLine::IsMoving() const {
    return m_LeftSide->IsMoving() || m_RightSide->IsMoving();
}

void CardLine::DrawLine() {
    for (const CardGroupAdd* side : Sides()) DrawSide(side);
    // The line's own flag decides here, not the host's IsInLine. Signs are drawn after the terms,
    // so they lie on top where they overlap.
    if (!m_IsInLine) return;

    for (const CardGroupAdd* side : Sides()) side->DrawAllSign();
    if (CardHost::Current().ShowsEqualSign()) {
        DrawPicture(m_REqualSign, CardPrototypeBank::m_TexButtonEqual);
    }
}

void CardLine::DrawSide(const CardGroupAdd* side) {
    for (const CardGroup::EqtGroupElt& term : side->m_LEqtGroupElt) term.m_Value->DrawCard();
}

}  // namespace equation
