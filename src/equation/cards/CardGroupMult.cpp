// A product's structure: copies, shape, changes and text.
// Comparisons are in CardGroupMultCompare.cpp, layout and drawing in CardGroupMultLayout.cpp.

#include "equation/cards/CardGroupMult.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/StaticReset.h"
#include "engine/core/Strings.h"
#include "equation/cards/Cards.h"
#include "equation/cards/TreeTools.h"

namespace equation {
namespace {

const engine::StaticReset reset{[] { CardGroupMult::m_PatchAnimFactoDev = false; }};

// Drops at most one leading minus and leaves the card's own text as it is: "-x" gives "x".
std::string UnsignedText(const CardElementString* leaf) {
    return leaf->m_StrValue.substr(leaf->m_StrValue.starts_with('-') ? 1 : 0);
}

// Brackets depend on the count alone: a and b give "(a*b)", a single factor stays bare, and an
// empty row gives an empty text.
std::string RowAsInfix(const CardList& factors) {
    std::vector<std::string> texts;
    for (const Card* factor : factors) texts.push_back(factor->Print());
    const std::string row = engine::Join(texts, "*");
    return factors.size() > 1 ? "(" + row + ")" : row;
}

std::string FactorAsJSON(const Card* factor) {
    std::string text = factor->PrintAsJSON();
    // The reader drops a "-" before a form that is a factor, so the sign becomes a factor of its own.
    if (Is<CardElementComplex>(factor) && text.starts_with('-')) return fmt::format("mult(-N1;{})", text.substr(1));
    return text;
}

// Factors without text are dropped before the count, so a row of two cards of which one writes
// nothing gives the other's text bare, without "mult()".
std::string RowAsJSON(const CardList& factors) {
    std::vector<std::string> texts;
    for (const Card* factor : factors) {
        if (std::string text = FactorAsJSON(factor); !text.empty()) texts.push_back(std::move(text));
    }
    const std::string row = engine::Join(texts, ";");
    return texts.size() > 1 ? "mult(" + row + ")" : row;
}

}  // namespace

CardGroupMult* CardGroupMult::Clone() const {
    auto* copy = MakeCard<CardGroupMult>();
    copy->CopyFrom(*this);
    return copy;
}

CardGroupMult* CardGroupMult::CloneToCardDrag() const {
    auto* copy = MakeCard<CardGroupMult>();
    copy->CopyFrom(*this, &Card::CloneToCardDrag);
    return copy;
}

// Each entry moves together with its row flag, so the value stays the same: x*2*3 becomes 2*3*x,
// with the numbers in their old order. Numbers below the bar come to the front as well, so the
// copy needn't have its numerators first, which FindRectInter counts on.
CardGroupMult* CardGroupMult::ReOrderNumLeft() const {
    CardGroupMult* copy = Clone();
    if (IsFullNum()) return copy;

    std::ranges::stable_partition(copy->m_LEqtGroupElt,
                                  [](const EqtGroupElt& entry) { return Is<CardElementNumber>(entry.m_Value); });
    // Positions follow the order of the entries, so those taken over from this product no longer
    // fit after the partition.
    copy->ComputeLocal();
    copy->ComputeGlobal({1, 1}, {0, 0});
    return copy;
}

CardList CardGroupMult::Factors(bool row) const {
    CardList factors;
    for (const auto& [positiv, card] : m_LEqtGroupElt) {
        if (positiv == row) factors.push_back(card);
    }
    return factors;
}

bool CardGroupMult::ContainDeno() const {
    return std::ranges::any_of(m_LEqtGroupElt, [](const EqtGroupElt& entry) {
        const auto* group = As<CardGroup>(entry.m_Value);
        return entry.m_Positiv == kDenominator || (group && group->ContainDeno());
    });
}

bool CardGroupMult::HasGauffre() const {
    return std::ranges::any_of(m_LEqtGroupElt, [](const EqtGroupElt& entry) {
        const auto* leaf = As<CardElementString>(entry.m_Value);
        return leaf && leaf->IsGauffre();
    });
}

// True for an empty product. False as soon as a group is among the factors, even if that is a
// nested product of numbers.
bool CardGroupMult::IsFullNum() const {
    return std::ranges::all_of(m_LEqtGroupElt,
                               [](const EqtGroupElt& entry) { return Is<CardElementNumber>(entry.m_Value); });
}

// Numbers are leaves too, so 2*x has two of them and gives an empty text. Groups are passed over:
// (a+b)*x gives "x", and 5*(a+b) gives "5".
std::string CardGroupMult::IsNX() const {
    if (IsFullNum()) return {};
    const CardElementString* onlyLeaf = nullptr;
    for (const auto& [positiv, card] : m_LEqtGroupElt) {
        const auto* leaf = As<CardElementString>(card);
        if (!leaf) continue;
        if (onlyLeaf || positiv == kDenominator) return {};
        onlyLeaf = leaf;
    }
    return onlyLeaf ? UnsignedText(onlyLeaf) : std::string{};
}

// The row makes no difference: 2*x/y gives "xy". Letters inside nested groups are left out.
std::string CardGroupMult::IsNXN() const {
    std::string letters;
    for (const EqtGroupElt& entry : m_LEqtGroupElt) {
        const auto* leaf = As<CardElementString>(entry.m_Value);
        if (leaf && !Is<CardElementNumber>(leaf)) letters += UnsignedText(leaf);
    }
    return letters;
}

// Both rows add up, nothing is subtracted: x*x/x gives 3 for x. The search goes into nested
// products at any depth, but not into sums.
int CardGroupMult::CountCard(const Card* card) const {
    int count = 0;
    for (const EqtGroupElt& entry : m_LEqtGroupElt) {
        if (entry.m_Value->IsIdentic(card)) ++count;
        if (const auto* product = As<CardGroupMult>(entry.m_Value)) count += product->CountCard(card);
    }
    return count;
}

// Turning one factor changes the sign of the whole; turning two would cancel out. An empty product
// stays as it is.
void CardGroupMult::Turn() {
    if (Count() > 0) Get(0)->Turn();
}

Card* CardGroupMult::Negate() {
    // Negate answers with a card that may be another one, so the result has to go back into the
    // entry.
    if (Count() > 0) ReplaceChild(Get(0), Get(0)->Negate());
    return this;
}

// The entries keep their places, so 2*x/3 then holds two denominators followed by a numerator.
// Code that needs the numerators first can't run straight after this.
Card* CardGroupMult::Invert() {
    for (EqtGroupElt& entry : m_LEqtGroupElt) entry.m_Positiv = !entry.m_Positiv;
    return this;
}

void CardGroupMult::ApplyMult(const Card* factor) {
    Add(factor->Clone(), kNumerator);
}

void CardGroupMult::ApplyDiv(const Card* divisor) {
    Add(divisor->Clone(), kDenominator);
}

void CardGroupMult::RemoveMultChild(int index) {
    Dissolve(this, index);
}

void CardGroupMult::MultRemoveChildMult() {
    for (int i = 0; i < Count();) {
        if (Is<CardGroupMult>(Get(i))) {
            // The index stays put after a dissolve: what now stands at i hasn't been looked at and
            // may be a product itself. This is how deeper levels are reached without recursion.
            RemoveMultChild(i);
        } else {
            ++i;
        }
    }
}

// Cancels one pair of equal numbers across the bar and answers whether it found one: 3*x/3 becomes
// 1*x. A second pair needs another call.
bool CardGroupMult::SimplifyOneIdenticNumberInMult() {
    for (auto first = m_LEqtGroupElt.begin(); first != m_LEqtGroupElt.end(); ++first) {
        auto* number = As<CardElementNumber>(first->m_Value);
        if (!number) continue;
        const auto second = std::find_if(first + 1, m_LEqtGroupElt.end(), [&](const EqtGroupElt& entry) {
            return entry.m_Positiv != first->m_Positiv && IsNumber(entry.m_Value, number->Value());
        });
        if (second == m_LEqtGroupElt.end()) continue;
        // The 1 keeps the product from running empty when nothing else is left, as in 3/3. It goes
        // above the bar even when the number found first was a denominator.
        number->SetValue(1);
        first->m_Positiv = kNumerator;
        m_LEqtGroupElt.erase(second);
        return true;
    }
    return false;
}

void CardGroupMult::MultRemoveOne() {
    CardGroup::MultRemoveOne();
    // 1 goes from both rows, while -1 stays because it carries a sign. 1/x is left without a
    // numerator, for which PrintAsJSON writes N1.
    std::erase_if(m_LEqtGroupElt, [](const EqtGroupElt& entry) { return IsNumber(entry.m_Value, 1); });
}

// Works through the entries in order: 6*x*4/3 passes 6, 24 and 8, and leaves 8 and x. Numbers
// inside nested groups take no part. A total of 1 adds no card, so 3/3 leaves the product empty.
void CardGroupMult::ComputeNumbers() {
    double total = 1;
    CardType style = CardType::Pokemon;
    for (const auto& [positiv, card] : m_LEqtGroupElt) {
        const auto* number = As<CardElementNumber>(card);
        if (!number) continue;
        if (positiv == kDenominator && number->Is0()) return;  // no card could show the result
        total = positiv ? total * number->Value() : total / number->Value();
        // The last number among the entries decides how the result looks.
        style = number->m_CardType;
    }
    // Cards are removed only after the whole row of numbers has been read, so the early return
    // above leaves the product untouched.
    std::erase_if(m_LEqtGroupElt, [](const EqtGroupElt& entry) { return Is<CardElementNumber>(entry.m_Value); });
    if (total != 1) Add(MakeCard<CardElementNumber>(total, style));
}

void CardGroupMult::CheckBrackets() {
    CardGroup::CheckBrackets();
    for (const EqtGroupElt& entry : m_LEqtGroupElt) {
        auto* sum = As<CardGroupAdd>(entry.m_Value);
        // A sum of one subtracted term needs its bracket too, or its minus would stand right
        // behind the dot. This only ever sets the flag, and does so after the base class has had
        // its turn.
        if (sum && (sum->Count() > 1 || sum->CountNegativ() == 1)) sum->m_ShowBracket = true;
    }
}

std::string CardGroupMult::Print() const {
    const std::string numerator = RowAsInfix(Factors(kNumerator));
    if (CountNegativ() == 0) return numerator;
    return fmt::format("({}/{})", numerator, RowAsInfix(Factors(kDenominator)));
}

std::string CardGroupMult::PrintAsJSON() const {
    const std::string numerator = RowAsJSON(Factors(kNumerator));
    const std::string denominator = RowAsJSON(Factors(kDenominator));
    // The text decides, not the entries: a denominator whose cards write nothing is left out. A
    // missing numerator becomes 1, so 1/x without its 1 gives "div(N1;...)".
    if (denominator.empty()) return numerator;
    return fmt::format("div({};{})", numerator.empty() ? "N1" : numerator, denominator);
}

std::string CardGroupMult::ToString() const {
    return "CardGroup: " + CardGroup::ToString();
}

}  // namespace equation
