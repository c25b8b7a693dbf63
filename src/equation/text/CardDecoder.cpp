/*
 * Turns expression text into cards by recursive descent. Decode strips the white space once, then
 * Read takes one expression: a text without a bracket is looked up in the card bank and becomes a
 * leaf or a composed card, and a form has its parameters read by a Reader one level deeper. A
 * minus travels in two ways. On a leaf it becomes part of the card, while for a form it is handed
 * back in Decoded, for the enclosing sum to store as the sign of the entry.
 */
#include "equation/text/CardDecoder.h"

#include <fmt/format.h>

#include "engine/core/Errors.h"
#include "engine/core/Logger.h"
#include "engine/core/Strings.h"
#include "equation/cards/Cards.h"
#include "equation/text/EquationCardBank.h"
#include "equation/text/StringUtility.h"

namespace equation::CardDecoder {
namespace {

const engine::Logger logger{"CardDecoder"};

[[noreturn]] void FailOnEmpty(std::string_view text) {
    throw engine::FormatError(fmt::format("Can't Decode: {}", text));
}

// Shortens the caller's view by one minus at most.
bool TakeMinus(std::string_view& text) {
    if (!text.starts_with('-')) return false;
    text.remove_prefix(1);
    return true;
}

// The style has to be found while the suffix is still there; then the suffix is cut from the
// caller's view, so that "7L" leaves "7" to be parsed as a number.
CardType TakeStyle(std::string_view& name) {
    const CardType style = CardPrototype::GetCardTypeFromSimplifiedName(name);
    name.remove_suffix(SuffixOf(style).size());
    return style;
}

// The cards that are no value have one style only.
Card* MakeSpecialCard(std::string_view name) {
    if (name == "Bubble") return MakeCard<CardElementBubble>();
    if (name == "Hole") return MakeCard<CardHole>();
    if (name == "CreateCard") return MakeCard<CardCreateCard>();
    return nullptr;
}

Card* MakeLeaf(std::string_view simplifiedName, bool isTurned) {
    // Special names are tried whole, before TakeStyle could shorten them. They carry no value to
    // negate, so a minus only sets their face.
    if (Card* special = MakeSpecialCard(simplifiedName)) {
        special->m_IsRecto = !isTurned;
        return special;
    }
    const CardType style = TakeStyle(simplifiedName);
    // "-N7L" arrives as "7L" with isTurned set and becomes the number -7 in the style of L. Any
    // other name keeps the minus in its text: "-Key" gives "-x", the spelling that IsX expects of
    // a turned box.
    if (const auto number = engine::ParseInt(simplifiedName)) {
        return MakeCard<CardElementNumber>(isTurned ? -*number : *number, style);
    }
    return MakeCard<CardElementString>(std::string{isTurned ? "-" : ""}.append(simplifiedName), style);
}

// Reads the expressions that stand at one depth of a text without white space.
class Reader {
public:
    Reader(OnUnknown onUnknown, int depth) : m_OnUnknown(onUnknown), m_Depth(depth) {}

    Decoded Read(std::string_view text) const {
        if (text.empty()) FailOnEmpty(text);
        const bool hasMinus = TakeMinus(text);
        const auto form = StringUtility::FindBracketBloc(text);
        if (!form) {
            const auto name = EquationCardBank::CardExist(text);
            // A bracket in the name marks the definition of a composed card. It is read like any
            // other text, after its own white space is removed, since Decode has stripped only the
            // text it was given.
            if (name && engine::Contains(*name, "(")) {
                const auto [card, isPositiv] = Within().Read(StringUtility::RemoveAllWhite(*name));
                // The two signs combine: a minus before a token whose definition also begins with
                // one gives a positive term again.
                return {card, isPositiv != hasMinus};
            }
            if (!name) logger.Debug("Card not found in : {0}", text);
            // isPositiv keeps its default of true, because MakeLeaf has put the minus into the
            // card. Reporting it here as well would count it twice.
            return {name ? MakeLeaf(*name, hasMinus) : Unknown(text)};
        }
        return {Within().ReadForm(form->before, form->inside), !hasMinus};
    }

private:
    // For what a form holds, and for the definition of a composed card, which might name itself.
    Reader Within() const {
        // Decode starts at depth 0, so 64 levels can be read and the 65th raises the error.
        // Without this limit a composed card that names itself would recurse until the stack ran
        // out.
        if (m_Depth == kMaxNesting) throw engine::FormatError(fmt::format("More than {} nested forms", kMaxNesting));
        return Reader{m_OnUnknown, m_Depth + 1};
    }

    Card* ReadForm(std::string_view name, std::string_view inside) const {
        if (name == "add" || name == "bra") return DecodeAdd(inside);
        if (name == "mult") return DecodeMult(inside);
        if (name == "div") return DecodeDiv(inside);
        if (name == "cpx") return DecodeCpx(inside);
        return Unknown(fmt::format("{}({})", name, inside));
    }

    CardGroupAdd* DecodeAdd(std::string_view inside) const {
        auto* sum = MakeCard<CardGroupAdd>();
        sum->m_CanSimplify = false;  // a sum that a level spells out is a bracket for the player to remove
        for (const std::string_view parameter : StringUtility::FindParam(inside)) {
            const auto [card, isPositiv] = Read(parameter);
            // add(C1;-mult(C2;C3)) stores the product as a subtracted entry, but add(C1;-C2)
            // stores a turned card as an added one.
            sum->Add(card, isPositiv);
        }
        return sum;
    }

    CardGroupMult* DecodeMult(std::string_view inside) const {
        auto* product = MakeCard<CardGroupMult>();
        for (const std::string_view parameter : StringUtility::FindParam(inside)) product->Add(Read(parameter).card);
        return product;
    }

    CardGroupMult* DecodeDiv(std::string_view inside) const {
        const auto parameters = StringUtility::FindParam(inside);
        // Surplus parameters are logged and then ignored, as the first two still make a fraction.
        // With fewer than two there is nothing to put below the bar, so the text is refused.
        if (parameters.size() != 2) logger.Error("Div a {0} Params", parameters.size());
        if (parameters.size() < 2) throw engine::FormatError(fmt::format("No denominator in: div({})", inside));

        auto* fraction = MakeCard<CardGroupMult>();
        fraction->Add(Read(parameters[0]).card, kNumerator);
        fraction->Add(Read(parameters[1]).card, kDenominator);
        fraction->MultRemoveChildMult();
        return fraction;
    }

    CardElementComplex* DecodeCpx(std::string_view inside) const {
        const auto* group = As<CardGroup>(Read(inside).card);
        if (!group) {
            throw engine::InvalidOperationError(
                fmt::format("We only support cpx of groups. Check your equation: {}", inside));
        }
        // The created card takes its style from the first card of the group it holds.
        return MakeCard<CardElementComplex>(group, group->Get(0)->m_CardType, CardElementComplex::Background::Next);
    }

    Card* Unknown(std::string_view text) const {
        if (m_OnUnknown == OnUnknown::Fail) throw engine::FormatError(fmt::format("Card not found in : {}", text));
        return MakeCard<Card>();
    }

    OnUnknown m_OnUnknown;
    int m_Depth;
};

}  // namespace

Decoded Decode(std::string_view text, OnUnknown onUnknown) {
    // The reader works on views into this string, so it must live until Read has returned.
    const std::string compact = StringUtility::RemoveAllWhite(text);
    if (compact.empty()) FailOnEmpty(text);
    return Reader{onUnknown, 0}.Read(compact);
}

}  // namespace equation::CardDecoder
