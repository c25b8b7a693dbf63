/*
 * Compares, rewrites, lays out and draws a sum of signed terms. Comparison ignores the order of
 * terms and any zeros, and folds an entry's sign in by swapping SameSign and OppositeSign. The
 * rewriting steps change the entries in place, and walk a copy where terms are replaced on the
 * way. A sum that can't be simplified gets a bracket from CardHost when drawn, and keeps it. Signs
 * are placed from the terms' global rectangles, so the layout must be done before drawing.
 */
#include "equation/cards/CardGroupAdd.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

#include "equation/cards/CardHost.h"
#include "equation/cards/Cards.h"
#include "equation/cards/EntryMatching.h"
#include "equation/cards/TreeTools.h"
#include "equation/catalogue/CardPrototypeBank.h"
#include "equation/catalogue/DrawPicture.h"

namespace equation {

using namespace engine;

namespace {

using Compared = Card::ComparedAbsoluteValue;
using Term = CardGroup::EqtGroupElt;

bool IsZero(const Card* card) {
    return IsNumber(card, 0);
}

// Subtracting a card turns its relation round; different values stay different.
Compared WithSignSwapped(Compared compared) {
    if (compared == Compared::DifferentValue) return compared;
    return compared == Compared::SameSign ? Compared::OppositeSign : Compared::SameSign;
}

// A sum can equal a leaf if at most one term isn't zero. For 0 - a against a, the zero is skipped,
// the cards have the same sign, and the subtraction makes that OppositeSign. Numbers aren't added
// up: 2 + 3 against 5 is DifferentValue. A sum without terms, or with zeros alone, equals 0.
Compared CompareWithLeaf(const CardGroupAdd& sum, const Card* leaf) {
    const Term* only = nullptr;
    for (const Term& term : sum.m_LEqtGroupElt) {
        if (IsZero(term.m_Value)) continue;
        if (only) return Compared::DifferentValue;
        only = &term;
    }
    if (!only) return IsZero(leaf) ? Compared::SameSign : Compared::DifferentValue;
    const Compared cards = only->m_Value->CompareAbsoluteValue(leaf);
    return only->m_Positiv ? cards : WithSignSwapped(cards);
}

// Whether every term of `wanted` but its zeros has a partner of its own in `sum`.
template <class Fits>
bool HasPartnersFor(const CardGroupAdd& sum, const CardGroupAdd& wanted, Fits fits) {
    // Made anew for each search, so partners taken in one are free again in the next.
    EntryMatching matching{sum};
    return std::ranges::all_of(wanted.m_LEqtGroupElt, [&](const Term& term) {
        return IsZero(term.m_Value) || matching.Take([&](const Term& partner) { return fits(term, partner); });
    });
}

// Tries to pair all terms as equal, then all as opposite. For a - b against b - a the first try
// fails, while the second pairs a with -a and -b with b, so the answer is OppositeSign. Both
// directions are searched, because a alone would find its partner in a + b and leave b over.
Compared CompareSums(const CardGroupAdd& first, const CardGroupAdd& second) {
    // Up to four searches ask about the same pair. Each pair is compared once, or nested brackets would take for ever.
    std::vector<std::optional<Compared>> known(first.m_LEqtGroupElt.size() * second.m_LEqtGroupElt.size());
    const auto relationOf = [&](const Term& ofFirst, const Term& ofSecond) {
        // The place in the table comes from the addresses, so both terms must be references into
        // the two entry lists, not copies. The third term of the first sum and the second of a
        // four-term sum give 2 * 4 + 1 = 9.
        auto& cards = known[(&ofFirst - first.m_LEqtGroupElt.data()) * second.Count() +
                            (&ofSecond - second.m_LEqtGroupElt.data())];
        if (!cards) cards = CompareBothWays(ofFirst.m_Value, ofSecond.m_Value);
        // The table holds the relation of the bare cards, and the entry signs are applied
        // afterwards.
        return ofFirst.m_Positiv == ofSecond.m_Positiv ? *cards : WithSignSwapped(*cards);
    };
    for (const Compared relation : {Compared::SameSign, Compared::OppositeSign}) {
        const auto fits = [&](const Term& ofFirst, const Term& ofSecond) {
            return relationOf(ofFirst, ofSecond) == relation;
        };
        // The wanted term now comes from the second sum, so the arguments change places to keep
        // the table index right.
        const auto fitsReversed = [&](const Term& ofSecond, const Term& ofFirst) { return fits(ofFirst, ofSecond); };
        if (HasPartnersFor(second, first, fits) && HasPartnersFor(first, second, fitsReversed)) return relation;
    }
    return Compared::DifferentValue;
}

// The term must hold a number. A subtracted 3 gives -3, and a subtracted -3 gives 3.
double SignedValue(const Term& numberTerm) {
    const double value = Cast<CardElementNumber>(numberTerm.m_Value)->Value();
    return numberTerm.m_Positiv ? value : -value;
}

// Takes over the term itself but clones the factor, which serves several terms while a card has
// just one parent.
Card* ProductOf(Card* term, const Card* factor, bool factorPlace) {
    auto* product = MakeCard<CardGroupMult>();
    product->Add(term);
    product->Add(factor->Clone(), factorPlace);
    return product;
}

}  // namespace

// The link is cleared only while it points here, so a bracket that follows another sum keeps its
// own.
CardGroupAdd::~CardGroupAdd() {
    // The renderer may hold on to the bracket for another frame.
    if (m_Bracket && m_Bracket->m_Mcga == this) m_Bracket->m_Mcga = nullptr;
}

// The bracket isn't copied. The two drag clones below ask for one at once; otherwise the copy gets
// it when it is drawn.
CardGroupAdd* CardGroupAdd::Clone() const {
    auto* copy = MakeCard<CardGroupAdd>();
    copy->CopyFrom(*this);
    return copy;
}

CardGroupAdd* CardGroupAdd::CloneToCardDrag() const {
    CardGroupAdd* copy = Clone();
    if (m_Bracket) copy->m_Bracket = CardHost::Current().MakeBracket(*copy);
    // In the player's hand the sum is no factor any more, and would lose its armour.
    if (copy->m_Bracket) copy->m_Bracket->m_ForceArmoredStyle = m_Bracket->IsArmored();
    copy->m_SrcMcga = this;
    copy->FreezeBubbleAnimRecursive(true);
    return copy;
}

// Unlike CloneToCardDrag, this records no source, forces no armour and lets the bubbles move
// again.
CardGroupAdd* CardGroupAdd::CloneFromCardDrag() const {
    CardGroupAdd* copy = Clone();
    if (m_Bracket) copy->m_Bracket = CardHost::Current().MakeBracket(*copy);
    copy->FreezeBubbleAnimRecursive(false);
    return copy;
}

bool CardGroupAdd::IsSameValue(const Card* other) const {
    return CompareAbsoluteValue(other) == Compared::SameSign;
}

bool CardGroupAdd::IsOppositeValue(const Card* other) const {
    return CompareAbsoluteValue(other) == Compared::OppositeSign;
}

// Whatever is neither a leaf nor a sum is DifferentValue from this side; CompareSums uses
// CompareBothWays for its pairs of terms.
Compared CardGroupAdd::CompareAbsoluteValue(const Card* other) const {
    if (Is<CardElementString>(other)) return CompareWithLeaf(*this, other);
    const auto* sum = As<CardGroupAdd>(other);
    return sum ? CompareSums(*this, *sum) : Compared::DifferentValue;
}

// A subtracted a against an added "-a": the cards are opposite, the entry signs differ, and the
// swap gives SameSign.
Compared CardGroupAdd::CompareTerms(const Term& first, const Term& second) {
    const Compared cards = first.m_Value->CompareAbsoluteValue(second.m_Value);
    return first.m_Positiv == second.m_Positiv ? cards : WithSignSwapped(cards);
}

// An added term must itself be completely negative, and a subtracted one must not be. A sum
// without terms passes.
bool CardGroupAdd::IsCompletelyNegativ() const {
    return std::ranges::all_of(m_LEqtGroupElt,
                               [](const Term& term) { return term.m_Positiv == term.m_Value->IsCompletelyNegativ(); });
}

bool CardGroupAdd::ContainDeno() const {
    return std::ranges::any_of(m_LEqtGroupElt, [](const Term& term) {
        const auto* group = As<CardGroup>(term.m_Value);
        return group && group->ContainDeno();
    });
}

// A bracket with a single term stays a bubble, even as a factor.
bool CardGroupAdd::BubbleBracketHasArmorConfig() const {
    return Is<CardGroupMult>(parent) && Count() > 1;
}

std::string CardGroupAdd::Print() const {
    std::string text = "(";
    for (const Term& term : m_LEqtGroupElt) text += term.m_Value->Print() + '+';
    // Trims the '+' after the last term. With no terms the opening bracket stops the search, and
    // the result is "()".
    text.erase(text.find_last_not_of('+') + 1);
    return text + ')';
}

std::string CardGroupAdd::PrintAsJSON() const {
    std::string terms;
    for (const Term& term : m_LEqtGroupElt) {
        const std::string text = TermAsJSON(term);
        // A term with an empty text leaves no separator behind.
        if (!terms.empty() && !text.empty()) terms += ';';
        terms += text;
    }
    return "add(" + terms + ')';
}

std::string CardGroupAdd::TermAsJSON(const Term& term) {
    std::string text = term.m_Value->PrintAsJSON();
    // Zeros and empty texts take no minus, which avoids "-0" and a lone "-". Otherwise the entry's
    // sign is merged into the text: a subtracted "-a" reads "a", and a subtracted "a" reads "-a".
    if (term.m_Positiv || text.empty() || IsZero(term.m_Value)) return text;
    return text.starts_with('-') ? text.substr(1) : '-' + text;
}

// Turns the cards and leaves the entry signs alone, which is enough to change the sign of every
// term.
void CardGroupAdd::Turn() {
    for (const Term& term : m_LEqtGroupElt) term.m_Value->Turn();
}

Card* CardGroupAdd::Negate() {
    // A leaf answers with a new product and a nested sum with itself; ReplaceChild copes with both
    // and keeps the entry's sign.
    for (Card* term : GetLCardInGroup()) ReplaceChild(term, term->Negate());
    return this;
}

void CardGroupAdd::ApplyMult(const Card* factor) {
    // The loop removes and adds entries, so it needs its own copy of the list.
    const std::vector<Term> terms = m_LEqtGroupElt;
    for (const Term& term : terms) {
        if (auto* group = As<CardGroup>(term.m_Value)) {
            group->ApplyMult(factor);
        } else {
            // A term that isn't a group moves to the end with its new product, while groups
            // multiply themselves where they stand. So a + b·c times d puts the product with b·c
            // first and a·d after it.
            RemoveChild(term.m_Value);
            Add(ProductOf(term.m_Value, factor, kNumerator), term.m_Positiv);
        }
    }
}

void CardGroupAdd::ApplyDiv(const Card* divisor) {
    // ProductOf has already made the term a child of the new product, but the sum's entry still
    // holds it, so ReplaceChild finds the place. Groups are wrapped too, and order and signs stay:
    // a - b over c becomes a/c - b/c.
    for (Card* term : GetLCardInGroup()) ReplaceChild(term, ProductOf(term, divisor, kDenominator));
}

void CardGroupAdd::ComputeNumbers() {
    for (Card* term : GetLCardInGroup()) term->ComputeNumbers();
    ComputeNumbers_NoRecursion();
}

// Replaces all the numbers by one at the end: 2 + a - 5 totals -3 and becomes a - 3, with the sign
// in the entry and the last number's style. A total of 0 adds nothing, so 2 - 2 leaves the sum
// empty.
void CardGroupAdd::ComputeNumbers_NoRecursion() {
    const auto isNumber = [](const Term& term) { return Is<CardElementNumber>(term.m_Value); };
    double total = 0;
    CardType style = CardType::Pokemon;
    for (const Term& term : m_LEqtGroupElt) {
        if (!isNumber(term)) continue;
        total += SignedValue(term);
        style = term.m_Value->m_CardType;
    }
    std::erase_if(m_LEqtGroupElt, isNumber);
    if (total != 0) Add(MakeCard<CardElementNumber>(std::abs(total), style), total > 0);
}

// 3 + a - 3 becomes 0 + a: the later number goes and the first turns into a zero, which
// AddRemoveZero can take out. Two zeros count as a pair as well.
bool CardGroupAdd::SimplifyOneIdenticNumberInAdd() {
    for (auto first = m_LEqtGroupElt.begin(); first != m_LEqtGroupElt.end(); ++first) {
        auto* number = As<CardElementNumber>(first->m_Value);
        if (!number) continue;
        const auto opposite = std::find_if(first + 1, m_LEqtGroupElt.end(), [&](const Term& second) {
            return Is<CardElementNumber>(second.m_Value) && SignedValue(second) == -SignedValue(*first);
        });
        if (opposite == m_LEqtGroupElt.end()) continue;
        // The erased entry lies behind the first one, and `number` points to the card rather than
        // the entry, so it stays valid.
        m_LEqtGroupElt.erase(opposite);
        number->SetValue(0);
        return true;
    }
    return false;
}

void CardGroupAdd::AddRemoveZero() {
    // The base method has the same test but returns only from itself; without this one the zeros
    // below would still be erased.
    if (!m_CanSimplify) return;
    CardGroup::AddRemoveZero();
    std::erase_if(m_LEqtGroupElt, [](const Term& term) { return IsZero(term.m_Value); });
}

void CardGroupAdd::CheckBrackets() {
    CardGroup::CheckBrackets();
    for (const Term& term : m_LEqtGroupElt) {
        auto* product = As<CardGroupMult>(term.m_Value);
        // Besides products of several factors, this catches a lone factor below the bar, such as
        // 1/a. The flag is only switched on here.
        if (product && (product->Count() > 1 || product->CountNegativ() == 1)) product->m_ShowBracket = true;
    }
}

// With a border of 10, a zoom of 1 and terms 100 and 50 wide, the terms start at 10 and 120, and
// the sum is 180 wide. A term's own layout must come first, as it yields the size used here.
Vector2 CardGroupAdd::ComputeLocal() {
    float x = m_Border * m_ZoomChildren;
    float tallest = 0;
    for (const Term& term : m_LEqtGroupElt) {
        Card& card = *term.m_Value;
        card.ComputeLocal();
        card.m_WL2.x = x;
        card.m_ZL2 = {m_ZoomChildren, m_ZoomChildren};
        x += m_ZoomChildren * (card.m_OrigineSize.x + m_Border);
        tallest = std::max(tallest, card.m_OrigineSize.y);
    }
    // Centring needs a second pass, because the tallest term is known only now. With a tallest
    // term of 80 and a border of 10 the height is 100, and a term 40 high starts at 30.
    const float height = tallest + 2 * m_Border;
    for (const Term& term : m_LEqtGroupElt) {
        term.m_Value->m_WL2.y = m_ZoomChildren * (height - term.m_Value->m_WL2.height) / 2;
    }

    // Without terms x holds just the left border, so it is doubled to make room for the right one.
    m_OrigineSize = {Count() > 0 ? x : 2 * x, m_ZoomChildren * height};
    m_WL2.SetSize(m_OrigineSize);
    return m_OrigineSize;
}

// The bracket is brought up to date before anything is drawn; the signs come last, over the terms
// and the bracket.
void CardGroupAdd::DrawCard() {
    if (!m_ShowCard) return;
    ComputeBubbleBracket();
    CardGroup::DrawCard();
    if (m_Bracket && m_Bracket->m_DoUpdateDisplay) m_Bracket->Draw();
    DrawAllSign();
}

void CardGroupAdd::DrawWithoutBracket() {
    // The explicit base call skips this sum's own bracket. Sums further down still draw theirs,
    // since the children are called virtually.
    CardGroup::DrawCard();
    // The signs are pale for the board, and would be lost on a card's face.
    constexpr Color kInk = Color::FromHex(0x272a52);
    // Multiplies the colour in force. CurrentSignColor picks the result up as long as m_SignColor
    // is opaque black; another sign colour takes its place.
    const GUIScope ink{GUI::Color() * kInk};
    DrawAllSign();
}

void CardGroupAdd::DrawAllSign() const {
    const GUIScope tint{CurrentSignColor()};
    for (int term = 0; term < Count(); ++term) {
        // A leading plus is left out, a leading minus is drawn.
        if (term == 0 && IsPositiv(term)) continue;
        const Texture* glyph =
            IsPositiv(term) ? CardPrototypeBank::m_TexButtonPlus : CardPrototypeBank::m_TexButtonMinus;
        if (glyph) DrawPicture(SignRect(term, *glyph), glyph);
    }
}

Rect CardGroupAdd::SignRect(int term, const Texture& glyph) const {
    const Card& card = *Get(term);
    // The first term's minus stands as if another term came before it.
    const float gapStart = term > 0 ? Get(term - 1)->m_WG2.XMax() : card.m_WG2.x - m_Border * card.m_ZG2.x;
    // Midway between two terms: if one ends at 100 and the next starts at 120, the sign is centred
    // on 110.
    const Vector2 centre{(gapStart + card.m_WG2.x) / 2, card.m_WG2.Center().y};
    return Rect::Around(centre, Scale(card.m_ZG2, glyph.Size()) * m_ZoomSignFactor);
}

void CardGroupAdd::ComputeBubbleBracket() {
    if (m_CanSimplify) return;
    using Style = SumBracket::GraphicStyle;
    const Style style = BubbleBracketHasArmorConfig() ? Style::Armored : Style::Bubble;
    if (!m_Bracket) {
        m_Bracket = CardHost::Current().MakeBracket(*this);
        // The host may have no bracket to give; the next drawing asks again.
        if (!m_Bracket) return;
        m_Bracket->m_currentStyle = style;
    }

    m_Bracket->m_DoUpdateDisplay = true;
    m_Bracket->m_FreezeBubbleAnim = m_FreezeBubbleAnim;
    m_Bracket->FollowSum(style);
    if (!m_Bracket->m_ForceArmoredStyle || style == Style::Bubble) m_Bracket->m_currentStyle = style;
}

// The flag is kept in the sum and handed to the bracket when it is next updated, so it can be set
// before there is one.
void CardGroupAdd::FreezeBubbleAnimRecursive(bool freeze) {
    m_FreezeBubbleAnim = freeze;
    CardGroup::FreezeBubbleAnimRecursive(freeze);
}

}  // namespace equation
