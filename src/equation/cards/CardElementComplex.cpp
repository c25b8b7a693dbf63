/*
 * Wraps a private clone of an expression in one card, and answers comparison, printing, layout and
 * drawing through it. The sign is the card's face, so comparing, printing and exploding all take
 * m_IsRecto into account. ComputeLocal fits the clone into the card's frame, ComputeGlobal then
 * carries the card's zoom and position down to it, and drawing relies on both having run. Layout
 * and drawing both ask BareSum whether the brackets are painted on the card or belong to the sum,
 * and must agree on it.
 */
#include "equation/cards/CardElementComplex.h"

#include <algorithm>
#include <array>

#include "engine/core/StaticReset.h"
#include "equation/cards/CardGroupAdd.h"
#include "equation/catalogue/DrawPicture.h"

namespace equation {

using namespace engine;

namespace {

struct Backdrop {
    LazyTexture faceUp;
    LazyTexture turned;
};

const std::array<Backdrop, 4> kBackdrops{{
    {LazyTexture{"Images/CartesCreees/CC1"}, LazyTexture{"Images/CartesCreees/CC1b"}},
    {LazyTexture{"Images/CartesCreees/CC2"}, LazyTexture{"Images/CartesCreees/CC2b"}},
    {LazyTexture{"Images/CartesCreees/CC3"}, LazyTexture{"Images/CartesCreees/CC3b"}},
    {LazyTexture{"Images/CartesCreees/CC4"}, LazyTexture{"Images/CartesCreees/CC4b"}},
}};
const Backdrop kSeeThroughBackdrop{LazyTexture{"Images/CartesT/N_Bg"}, LazyTexture{"Images/CartesT/NNeg_Bg"}};

const LazyTexture kBrackets{"Images/CartesCreees/Brackets"};

constexpr float kBorder = 5;
constexpr float kBracketWidth = 3;

int lastBackdrop = 0;

const StaticReset reset{[] { lastBackdrop = 0; }};

int ChooseBackdrop(CardElementComplex::Background background) {
    if (background == CardElementComplex::Background::Next) {
        // Steps on before answering, and wraps: 0 gives 1, and 3 gives 0. Last leaves the counter
        // alone.
        lastBackdrop = (lastBackdrop + 1) % static_cast<int>(kBackdrops.size());
    }
    return lastBackdrop;
}

// The even zoom at which `size` just fits into `room`.
float ZoomToFit(Vector2 size, Vector2 room) {
    // An empty value has nothing to scale and would divide by zero. Otherwise the tighter side
    // decides: 200 by 50 in a room of 100 by 100 gives min(0.5, 2) = 0.5.
    if (size.x == 0 || size.y == 0) return 1;
    return std::min(room.x / size.x, room.y / size.y);
}

// The sum of a face-up card is drawn larger, between brackets that are painted on the card.
// A turned card keeps the bracket, or -(a + b) would read as -a + b.
CardGroupAdd* BareSum(const CardElementComplex& card) {
    auto* sum = As<CardGroupAdd>(card.m_CardValue);
    return card.m_IsRecto && sum && sum->Count() > 0 && sum->IsPositiv(0) ? sum : nullptr;
}

}  // namespace

CardElementComplex::CardElementComplex(const Card* value, CardType style, Background background)
    : CardElementString(kClass, style), m_CardValue(value->Clone()), m_TexBgId(ChooseBackdrop(background)) {
    SimplifyOnlyAddCardValue();
    SetValue("z");
    FreezeAllBubblesAnim(true);
}

CardElementComplex* CardElementComplex::Clone() const {
    // Last, so that copying doesn't use up a background; the copy then takes this card's own id.
    auto* copy = MakeCard<CardElementComplex>(m_CardValue, m_CardType, Background::Last);
    copy->CopyGraphicInfo(this);
    copy->m_TexBgId = m_TexBgId;
    return copy;
}

bool CardElementComplex::IsIdentic_Undo(const Card* other) const {
    // Stricter than IsIdentic: a plain expression of the same value doesn't count.
    return Is<CardElementComplex>(other) && IsSameValue(other);
}

bool CardElementComplex::IsSameValue(const Card* other) const {
    return StandsFor(other, true);
}

bool CardElementComplex::IsOppositeValue(const Card* other) const {
    return StandsFor(other, false);
}

bool CardElementComplex::StandsFor(const Card* other, bool withSameSign) const {
    // Each turned card on the way swaps the question.
    if (!m_IsRecto) withSameSign = !withSameSign;
    // Two swaps cancel out: two turned cards for a compare a with a. A turned card for a against a
    // plain -a asks whether a is the opposite of -a, which makes them the same.
    if (const auto* created = As<CardElementComplex>(other)) {
        if (!created->m_IsRecto) withSameSign = !withSameSign;
        other = created->m_CardValue;
    }
    return withSameSign ? m_CardValue->IsSameValue(other) : m_CardValue->IsOppositeValue(other);
}

Card::ComparedAbsoluteValue CardElementComplex::CompareAbsoluteValue(const Card* other) const {
    return CompareBySameAndOpposite(other);
}

void CardElementComplex::CollectCard(CardList& found, const CardElementString* pattern, LookInCpx look) {
    if (look == LookInCpx::Yes) m_CardValue->CollectCard(found, pattern, look);
}

std::string CardElementComplex::Print() const {
    return (m_IsRecto ? "" : "-") + m_CardValue->Print();
}

std::string CardElementComplex::PrintAsJSON() const {
    // The reader wants a group here. A product of one factor writes itself as that factor, so ask the text.
    std::string value = m_CardValue->PrintAsJSON();
    const bool isGroup = value.starts_with("add(") || value.starts_with("mult(") || value.starts_with("div(");
    // A lone N3 becomes cpx(add(N3)), or -cpx(add(N3)) on a turned card.
    if (!isGroup) value = "add(" + value + ")";
    return (m_IsRecto ? "cpx(" : "-cpx(") + value + ")";
}

void CardElementComplex::Explose() {
    if (!parent) return;
    auto* group = Cast<CardGroup>(parent);

    Card* expression = m_CardValue->Clone();
    // The clone of the value knows nothing of this card's face, so the sign has to be moved onto
    // it.
    if (!m_IsRecto) expression->Turn();
    expression->m_WG2 = m_WG2;
    expression->m_WL2 = m_WL2;
    expression->ComputeLocal();
    expression->ComputeGlobal({1, 1}, {});
    group->ReplaceChild(this, expression);
}

void CardElementComplex::SimplifyOnlyAddCardValue() {
    const auto* sum = As<CardGroupAdd>(m_CardValue);
    // A single term that is subtracted stays in its sum, which holds the minus.
    if (!sum || sum->Count() != 1 || !sum->IsPositiv(0)) return;
    m_CardValue = sum->Get(0);
    // The term is now the root of the private tree and must not point up to the shed sum.
    m_CardValue->parent = nullptr;
    SimplifyOnlyAddCardValue();  // or a copy would shed one more bracket, and differ from this card
}

void CardElementComplex::FreezeAllBubblesAnim(bool freeze) {
    for (Card* bubble : m_CardValue->CountCardWithBubbleBracket()) {
        auto* sum = Cast<CardGroupAdd>(bubble);
        sum->m_FreezeBubbleAnim = true;
        if (sum->m_Bracket) sum->m_Bracket->m_FreezeBubbleAnim = freeze;
    }
}

Vector2 CardElementComplex::ComputeLocal() {
    const Vector2 size = CardElementString::ComputeLocal();
    m_CardValue->ComputeLocal();

    Rect room = Rect::At({}, size).Grown(-kBorder);
    if (!m_IsRecto) {
        // Moves the left edge by 15 and takes 15 off the width, so the right edge stays where it
        // was.
        room.x += m_BorderSign;
        room.width -= m_BorderSign;
    }
    const Vector2 valueSize = m_CardValue->m_WL2.Size();
    const CardGroupAdd* bare = BareSum(*this);
    if (bare) room = room.Grown(-kBracketWidth);
    // The first term's offset is the space of the bracket that won't be drawn. Leaving it out of
    // the measured size allows a larger zoom, while the position below still centres the full
    // size.
    const float unseenMargin = bare ? bare->Get(0)->m_WL2.x : 0;
    const float zoom = ZoomToFit(m_CardValue->m_WL2.Grown(-unseenMargin).Size(), room.Size());
    m_CardValue->m_WL2.SetPosition(room.Center() - valueSize * zoom / 2);
    m_CardValue->m_ZL2 = {zoom, zoom};
    return size;
}

void CardElementComplex::ComputeGlobal(Vector2 zoom, Vector2 origin) {
    Card::ComputeGlobal(zoom, origin);
    m_CardValue->ComputeGlobal(m_ZG2, GetGlobalPos());
}

void CardElementComplex::DrawCardOnly_LL(const Rect&) {
    const Backdrop& backdrop = m_CardType == CardType::Transparent ? kSeeThroughBackdrop : kBackdrops.at(m_TexBgId);
    DrawPicture(m_WG2.Moved(m_GraphicDecalage), m_IsRecto ? backdrop.faceUp : backdrop.turned);
    // Comes after the backdrop, so that the value lies on top of it.
    if (CardGroupAdd* sum = BareSum(*this)) {
        DrawPicture(m_WG2.Moved(m_GraphicDecalage), kBrackets);
        sum->DrawWithoutBracket();
    } else {
        m_CardValue->DrawCard();
    }
}

}  // namespace equation
