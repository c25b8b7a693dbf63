/*
 * Checks how expression text becomes cards and how cards become text again. Tables cover texts
 * that come back unchanged, other spellings of the same thing, and texts that are refused with a
 * given message. Two random tests go further: one compares exact values before and after a trip
 * through text, the other damages texts and accepts either a sound tree or an engine error. Each
 * test builds its cards in the arena of the CardTest fixture.
 */
#include "equation/text/CardDecoder.h"

#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/support/TestBench.h"
#include "equation/algebra/CardFunc.h"
#include "equation/support/CardTest.h"
#include "equation/support/Oracle.h"
#include "equation/support/RandomEquations.h"
#include "equation/text/EquationCardBank.h"

namespace equation {
namespace {

using namespace test;
using CardDecoder::Decode;
using testing::HasSubstr;

using ExpressionText = CardTest;

// Goes through a whole side and not a lone term, because the side keeps the sign that the decoder
// reports apart from a form.
std::string Rewritten(std::string_view text) {
    return SideText(MakeSide(text));
}

std::string Nested(int depth) {
    std::string text = "C1";
    // Each round adds one bracket around the text: a depth of 2 gives add(add(C1)).
    for (int i = 0; i < depth; ++i) text = "add(" + text + ")";
    return text;
}

TEST_F(ExpressionText, ComesOutAsItWentIn) {
    for (const char* text : {
             "Key",
             "-KeyL",
             "C12",
             "-C10T",
             "N0T",
             "-N7",
             "N99L",
             "Bubble",
             "-Bubble",
             "CreateCard",
             "HoleT",
             "add(C1)",
             "add(C1;-C2)",
             "-add(Key;N1)",
             "add(N3;-mult(N2;Key))",
             "mult(-N2;Key)",
             "-mult(N2;Key)",
             "mult(C1;mult(C2;C3))",
             "mult(N2;add(Key;-add(C1;C2)))",
             "div(Key;-N3)",
             "div(mult(N2;Key);N3)",
             "div(mult(C1;C2);mult(C3;C4))",
             "div(add(C1;div(C2;C3));C4)",
             "cpx(add(C1;C2))",
             "-cpx(div(C1;C2))",
             "cpx(add(-C1))",
             "mult(Key;cpx(add(C1;-cpx(mult(C2;C3)))))",
         }) {
        EXPECT_EQ(Rewritten(text), text);
    }
}

TEST_F(ExpressionText, AComposedCardStandsForItsDefinition) {
    // Debt starts with a minus, so -Debt must come out without one. Knot names itself, and its
    // decoding has to end in an error instead of going round for ever.
    EquationCardBank::complexCards() = {
        {"Pair", "cpx( add(C1; C2) ) "}, {"Debt", "-mult(C1;C2)"}, {"C3", "cpx(add(C1))"}, {"Knot", "add(Knot)"}};
    EXPECT_EQ(Rewritten("mult(Pair;C3)"), "mult(cpx(add(C1;C2));C3)") << "the game's own cards come first";
    EXPECT_EQ(Rewritten("add(Debt;-Debt)"), "add(-mult(C1;C2);mult(C1;C2))");
    EXPECT_THROW(Decode("Knot"), engine::FormatError);
}

TEST_F(ExpressionText, OtherSpellingsComeOutInTheUsualOne) {
    // Spelling changes while the value stays: C1 / (C2 / C3) is written as C1 * C3 / C2, and a
    // product of one factor as that factor. Text after the closing bracket is dropped.
    const std::pair<const char*, const char*> cases[]{
        {" add( C1 ;\t-C2\n)", "add(C1;-C2)"},
        {"bra(C1;C2)", "add(C1;C2)"},
        {"add(C1;C2)xyz", "add(C1;C2)"},
        {"mult(C1)", "C1"},
        {"mult(N2;-add(Key;N1))", "mult(N2;add(Key;N1))"},
        {"div(C1;div(C2;C3))", "div(mult(C1;C3);C2)"},
        {"div(mult(C1;mult(C2;C3));C4)", "div(mult(C1;C2;C3);C4)"},
        {"-N0", "N0"},
        {"N12", "N12L"},
        {"HoleL", "HoleT"},
    };
    for (const auto& [text, usual] : cases) EXPECT_EQ(Rewritten(text), usual) << text;
}

TEST_F(ExpressionText, EveryTokenHasACard) {
    // Pins the size of the bank, so a token lost or added by accident is noticed even if the
    // remaining ones decode.
    EXPECT_EQ(EquationCardBank::simpleCards().size(), 340u);
    for (const auto& row : EquationCardBank::simpleCards()) {
        const auto* leaf = Cast<CardElementString>(Decode(row.name).card);
        if (!Is<CardHole>(leaf)) {
            EXPECT_EQ(leaf->m_StrValue + std::string{SuffixOf(leaf->m_CardType)}, row.equationName);
        }
    }
}

TEST_F(ExpressionText, AMinusTurnsATokenButSubtractsAForm) {
    const auto [number, isNumberAdded] = Decode("-N7");
    // For a token the minus is in the card, which is turned over, and the returned sign stays
    // positive.
    EXPECT_TRUE(isNumberAdded);
    EXPECT_FALSE(number->m_IsRecto);
    EXPECT_EQ(Cast<CardElementNumber>(number)->Value(), -7);

    const auto [sum, isSumAdded] = Decode("-add(Key;N1)");
    EXPECT_FALSE(isSumAdded);
    EXPECT_FALSE(sum->m_CanSimplify);
    // The card is worth x + 1, without the minus: a caller that ignores the returned sign loses
    // it.
    EXPECT_EQ(ExactValue(sum), Formula::X() + Exact{1});
}

TEST_F(ExpressionText, WritesWhatOnlyMovesCanMake) {
    // The inverted product has no numerator, so the text needs a 1 above the bar.
    EXPECT_EQ(MakeTerm("mult(C1;C2)")->Invert()->PrintAsJSON(), "div(N1;mult(C1;C2))");

    auto* product = Cast<CardGroupMult>(MakeTerm("mult(cpx(add(C1;C2));C3)"));
    product->Turn();
    // Neither the bare card nor the empty product below the bar may show in the text. The turn
    // does show, as a factor of -1 around the first card.
    product->Add(MakeCard<Card>());
    product->Add(MakeCard<CardGroupMult>(), kDenominator);
    EXPECT_EQ(product->PrintAsJSON(), "mult(mult(-N1;cpx(add(C1;C2)));C3)");
}

TEST_F(ExpressionText, WhatCannotBeReadSaysWhy) {
    TestBench bench;
    const std::pair<std::string, const char*> cases[]{
        {"", "Can't Decode: "},
        {" \t ", "Can't Decode:  \t "},
        {"add(C1;;C2)", "Can't Decode: "},
        {"div(;C1)", "Can't Decode: "},
        {"add(C1", "Missing \")\" in: add(C1"},
        {"div(C1)", "No denominator in: div(C1)"},
        {"cpx(C1)", "We only support cpx of groups. Check your equation: C1"},
        {"add(C1;C13)", "Card not found in : C13"},
        {"key", "Card not found in : key"},
        {"C1\r", "Card not found in : C1\r"},
        {"-", "Card not found in : "},
        {"foo(C1)", "Card not found in : foo(C1)"},
        {Nested(1000), "nested"},
    };
    for (const auto& [text, message] : cases) {
        EXPECT_THAT([&] { Decode(text); }, testing::ThrowsMessage<engine::Error>(HasSubstr(message))) << text;
    }
    // The limit itself is still allowed. The table above has a text well beyond it.
    EXPECT_NO_THROW(Decode(Nested(CardDecoder::kMaxNesting)));
    // A third parameter is no error: it is left out, and a log message tells of it.
    EXPECT_EQ(Rewritten("div(C1;C2;C3)"), "div(C1;C2)");
    EXPECT_THAT(bench.Logs().back().message, HasSubstr("Div a 3 Params"));
}

TEST_F(ExpressionText, UnknownCardsCanBeLeftToVanish) {
    auto* sum = Cast<CardGroupAdd>(Decode("add(Foo;C1;foo(C2))", CardDecoder::OnUnknown::BareCard).card);
    // The unknown names still hold their places as bare cards; it is the simplification that
    // removes them and leaves C1.
    EXPECT_EQ(sum->Count(), 3);
    CardFunc::DoAllSimplificationRecursiv(sum);
    EXPECT_EQ(TextsOf(sum->GetLCardInGroup()), "C1");
}

// Gives a tree the shapes that no text has: subtracted leaves, turned factors, fractions without a numerator.
void Scramble(CardGroup* side, RandomEquations& random) {
    CardList cards;
    // The cards are collected first, so that the walk is over before the tree is changed.
    side->ForEachBelow([&](Card* card) { cards.push_back(card); });
    for (Card* card : cards) {
        auto* group = Cast<CardGroup>(card->parent);
        if (random.Below(5) == 0) card->Turn();
        // In a sum this swaps adding and subtracting; in a product it moves the factor across the
        // bar.
        if (random.Below(5) == 0) group->m_LEqtGroupElt[card->GetIndexInParent()].m_Positiv ^= true;
    }
}

TEST_F(ExpressionText, RandomTreesKeepTheirValueThroughTheirText) {
    RandomEquations random{1, 3};
    for (int i = 0; i < 2000 && !HasFailure(); ++i) {
        m_Arena.Clear();
        const std::string line = random.Line();
        // One side is enough here, so the text from the equal sign on is cut off.
        CardGroupAdd* side = MakeSide(line.substr(0, line.find('=')));
        Scramble(side, random);
        // Taken after the scrambling, which changes the value: the text has to match the tree as
        // it is now.
        const Formula value = ExactValue(side);
        // Scrambling can put a zero below a bar. Undefined formulas are all equal, so comparing
        // them would prove nothing.
        if (!value.IsDefined()) continue;

        const std::string text = SideText(side);
        const CardGroupAdd* readBack = MakeSide(text);
        EXPECT_EQ(ExactValue(readBack), value) << text;
        EXPECT_TRUE(IsWellLinked(readBack)) << text;
    }
}

TEST_F(ExpressionText, DamagedTextsAreReadOrRefused) {
    // The length is given because the text holds a null character, at which the view would
    // otherwise end. Brackets aside, the marks that shape a form stand twice and so are drawn more
    // often.
    constexpr std::string_view kDebris{"();;--  NCLT019\0\r\xff", 18};
    RandomEquations random{2, 3};
    int refused = 0;
    constexpr int kTexts = 20'000;
    for (int i = 0; i < kTexts; ++i) {
        m_Arena.Clear();
        std::string text = random.Linear();
        // Counts down to 0 inclusive, so a text gets one to three damages.
        for (int damage = random.Below(3); damage >= 0; --damage) {
            // The added 1 allows a place at the very end, and keeps the count above 0 when the
            // text has become empty.
            const int at = random.Below(static_cast<int>(text.size()) + 1);
            const int lost = random.Below(3);
            text.replace(at, lost, random.Below(2), kDebris[random.Below(kDebris.size())]);
        }
        try {
            const Card* card = Decode(text).card;
            ASSERT_TRUE(IsWellLinked(card)) << text;
            // Whatever was accepted must also be written in a form that can be read. The macro
            // catches an exception itself, so a failure here is reported and not counted as a
            // refusal.
            ASSERT_NO_THROW(Decode(card->PrintAsJSON())) << text;
        } catch (const engine::Error&) {
            ++refused;
        }
    }
    // Between 2,000 and 18,000 refusals show that both outcomes were really tried: damage that is
    // nearly always harmless or nearly always fatal would test just one of them.
    EXPECT_THAT(refused, testing::AllOf(testing::Gt(kTexts / 10), testing::Lt(kTexts * 9 / 10)));
}

}  // namespace
}  // namespace equation
