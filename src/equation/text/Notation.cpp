/*
 * Converts between a compact notation for equations and the cards themselves. Reading descends by
 * precedence, from Line through Sum and Term to Factor, each taking its characters off the front
 * of m_Rest, and Whole then insists that nothing is left over. Writing walks the cards by type. It
 * can show more than the reader accepts, such as terms in braces, so not every written text can be
 * read back.
 */
#include "equation/text/Notation.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/text/CardDecoder.h"

namespace equation {
namespace {

class Reader {
public:
    Reader(std::string_view text, CardType style) : m_Text(text), m_Rest(text), m_Style(style) {}

    CardLine* Line() {
        // The left side is read in a statement of its own, because the text has to be consumed
        // from left to right.
        CardGroupAdd* left = Sum();
        Expect(" = ");
        return MakeCard<CardLine>(left, Sum());
    }

    CardGroupAdd* Sum() {
        auto* sum = MakeCard<CardGroupAdd>();
        // The space decides: "- a" subtracts the entry a, while "-a" adds a turned card, which
        // Factor handles.
        bool sign = Take("- ") ? kSubtracted : kAdded;
        do {
            sum->Add(Term(), sign);
            // Only looks ahead; the loop condition takes the operator. The sign must be set before
            // that, while " - " is still there to be seen.
            sign = m_Rest.starts_with(" - ") ? kSubtracted : kAdded;
        } while (Take(" + ") || Take(" - "));
        return sum;
    }

    Card* Term() {
        auto* product = MakeCard<CardGroupMult>();
        bool row = kNumerator;
        do {
            product->Add(Factor(), row);
            // Once below the bar, the row stays there: a*b/c*d puts both c and d in the
            // denominator.
            if (m_Rest.starts_with('/')) row = kDenominator;
        } while (Take("*") || Take("/"));
        if (product->Count() > 1) return product;
        // A single factor needs no product around it. Its link to the discarded product is cut, so
        // that it doesn't name a parent it no longer belongs to.
        product->Get(0)->parent = nullptr;
        return product->Get(0);
    }

    template <class Result>
    Result* Whole(Result* result) const {
        // Catches text that begins well and then goes wrong: "a b" reads as a and leaves " b".
        if (!m_Rest.empty()) Fail();
        return result;
    }

private:
    Card* Factor() {
        // Every minus and every bracket is a call deeper.
        if (++m_Depth > CardDecoder::kMaxNesting) Fail();
        // The count drops again afterwards, so it measures nesting and not the number of factors.
        // A failure skips that, but its exception ends the whole read.
        Card* factor = FactorAtThisDepth();
        --m_Depth;
        return factor;
    }

    Card* FactorAtThisDepth() {
        if (Take("-")) {
            // Recursion lets a minus stand before any factor, a bracket or another minus included.
            Card* card = Factor();
            card->Turn();
            return card;
        }
        // Must come before the test for "(", which would otherwise take the bubble for a bracket
        // and fail on finding no term in it.
        if (Take("()")) return MakeCard<CardElementBubble>();
        if (Take("?")) return MakeCard<CardHole>();
        if (Take("_")) return MakeCard<CardElementString>("Gauffre", CardType::Pokemon);
        if (Take("(")) return Bracket(")");
        if (Take("[")) return MakeCard<CardElementComplex>(Bracket("]"), m_Style, CardElementComplex::Background::Next);
        if (StartsBetween('a', 'z')) return MakeCard<CardElementString>(TakeFirst(1), m_Style);

        const auto value = engine::ParseInt(m_Rest.substr(0, DigitCount()));
        // Fails when no digit stands here, which also covers every character that no case above
        // has taken. The digits are removed only afterwards, so the message still shows the text
        // that couldn't be read.
        if (!value) Fail();
        TakeFirst(DigitCount());
        return MakeCard<CardElementNumber>(*value, m_Style);
    }

    CardGroupAdd* Bracket(std::string_view closing) {
        CardGroupAdd* sum = Sum();
        // Marks the sum as a written bracket. Write looks at the same flag to decide on round
        // brackets.
        sum->m_CanSimplify = false;
        sum->m_CardType = m_Style;
        Expect(closing);
        return sum;
    }

    bool StartsBetween(char low, char high) const { return !m_Rest.empty() && m_Rest[0] >= low && m_Rest[0] <= high; }
    // When only digits are left the search finds nothing and answers npos, which min turns into
    // the length of the rest.
    std::size_t DigitCount() const { return std::min(m_Rest.find_first_not_of("0123456789"), m_Rest.size()); }

    std::string_view TakeFirst(std::size_t count) {
        const std::string_view characters = m_Rest.substr(0, count);
        m_Rest.remove_prefix(count);
        return characters;
    }

    bool Take(std::string_view text) {
        if (!m_Rest.starts_with(text)) return false;
        m_Rest.remove_prefix(text.size());
        return true;
    }

    void Expect(std::string_view text) {
        if (!Take(text)) Fail();
    }

    [[noreturn]] void Fail() const {
        throw engine::FormatError(fmt::format("Cannot read \"{}\" at \"{}\"", m_Text, m_Rest));
    }

    std::string_view m_Text;
    std::string_view m_Rest;
    CardType m_Style;
    int m_Depth = 0;
};

std::string WriteTerms(const CardGroup& sum) {
    std::string text;
    for (const auto& [isAdded, term] : sum.m_LEqtGroupElt) {
        // The first term gets a sign only if it is subtracted, in the form that Sum accepts at the
        // start: "- a + b".
        text += text.empty() ? (isAdded ? "" : "- ") : (isAdded ? " + " : " - ");
        text += Write(term);
    }
    return text;
}

std::string WriteRow(const CardGroupMult& product, bool row) {
    std::string text;
    for (const Card* factor : product.Factors(row)) {
        if (!text.empty()) text += '*';
        // Braces keep a nested product apart: {a/b}*c is not the flat a*c/b.
        text += Is<CardGroupMult>(factor) ? "{" + Write(factor) + "}" : Write(factor);
    }
    return text;
}

std::string WriteLeaf(const CardElementString& leaf) {
    const std::string sign = leaf.m_IsRecto ? "" : "-";
    if (const auto* created = As<CardElementComplex>(&leaf)) {
        const auto* sum = As<CardGroupAdd>(created->m_CardValue);
        // The terms are written directly, because Write would add the sum's own round brackets
        // inside the square ones.
        return sign + "[" + (sum ? WriteTerms(*sum) : Write(created->m_CardValue)) + "]";
    }
    if (Is<CardElementBubble>(&leaf)) return sign + "()";
    if (Is<CardHole>(&leaf)) return sign + "?";
    // No sign is added here: the text of a turned letter already begins with its minus.
    return leaf.IsGauffre() ? "_" : leaf.m_StrValue;
}

}  // namespace

CardGroupAdd* ReadSide(std::string_view text, CardType style) {
    Reader reader{text, style};
    // The argument is evaluated before Whole runs, so the check for leftovers sees the text after
    // the sum has been read.
    return reader.Whole(reader.Sum());
}

CardLine* ReadEquation(std::string_view text, CardType style) {
    Reader reader{text, style};
    return reader.Whole(reader.Line());
}

Card* ReadTerm(std::string_view text, CardType style) {
    Reader reader{text, style};
    return reader.Whole(reader.Term());
}

std::string Write(const Card* card) {
    if (const auto* line = As<CardLine>(card)) {
        return WriteTerms(*line->LeftSideGroupAdd()) + " = " + WriteTerms(*line->RightSideGroupAdd());
    }
    if (const auto* sum = As<CardGroupAdd>(card)) {
        if (!sum->m_CanSimplify) return "(" + WriteTerms(*sum) + ")";
        // A sum that is neither a written bracket nor a side of a line gets braces, so that a bare
        // sum inside a product can be seen.
        return Is<CardLine>(sum->parent) ? WriteTerms(*sum) : "{" + WriteTerms(*sum) + "}";
    }
    if (const auto* product = As<CardGroupMult>(card)) {
        const std::string below = WriteRow(*product, kDenominator);
        return WriteRow(*product, kNumerator) + (below.empty() ? "" : "/" + below);
    }
    if (const auto* capsule = As<CardCapsule>(card)) return "<" + Write(capsule->m_Card) + ">";
    if (const auto* leaf = As<CardElementString>(card)) return WriteLeaf(*leaf);
    // "{}" stands for a card of none of the kinds above, "none" for a null pointer.
    return card ? "{}" : "none";
}

}  // namespace equation
