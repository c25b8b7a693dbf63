/*
 * Pins down what cards are worth and how they carry their signs, for leaves, sums and created
 * cards (cpx). A minus can sit in two places, on the card's face or on its entry in the parent
 * sum, and many cases check that comparing, printing, negating and breaking up respect both. The
 * three suite names are aliases of one fixture, so they differ only in how the results are
 * grouped. The rest covers folding of numbers and the layout of sums and created cards.
 */
#include "engine/core/Errors.h"
#include "equation/support/CardTest.h"

namespace equation {
namespace {

using namespace test;

using Compared = Card::ComparedAbsoluteValue;
using enum Compared;

using Leaves = CardTest;
using Sums = CardTest;
using CreatedCards = CardTest;

struct Comparison {
    const char* first;
    const char* second;
    Compared expected;
};

// Runs each pair through the three-way comparison and through both yes-or-no questions, which must
// agree with it. For DifferentValue both questions must answer false. The trace adds the pair to a
// failure message, since the line number is the same for every case.
void ExpectComparisons(std::initializer_list<Comparison> cases) {
    for (const auto& [firstText, secondText, expected] : cases) {
        SCOPED_TRACE(std::string(firstText) + " against " + secondText);
        const Card* first = MakeTerm(firstText);
        const Card* second = MakeTerm(secondText);
        EXPECT_EQ(first->CompareAbsoluteValue(second), expected);
        EXPECT_EQ(first->IsSameValue(second), expected == SameSign);
        EXPECT_EQ(first->IsOppositeValue(second), expected == OppositeSign);
    }
}

// The reader turns a leaf over rather than subtract it; moves do subtract leaves.
CardGroupAdd* Subtracting(CardGroupAdd* sum, std::string_view term) {
    sum->Add(MakeTerm(term), kSubtracted);
    return sum;
}

// The suffix L or T selects another card style. Plain C1 matches neither C1L nor C1T, while those
// two match each other; numbers match across all styles. Zero has no opposite, so N0 and -N0 have
// the same sign.
TEST_F(Leaves, PicturesAndLettersNeverMatchButNumbersAlwaysDo) {
    ExpectComparisons({
        {"C1", "C1", SameSign},
        {"C1", "-C1", OppositeSign},
        {"C1", "C2", DifferentValue},
        {"C1", "C1L", DifferentValue},
        {"C1", "-C1T", DifferentValue},
        {"-C1L", "C1T", OppositeSign},
        {"N3", "N3T", SameSign},
        {"-N12", "N12L", OppositeSign},
        {"N0", "-N0", SameSign},
        {"C1", "mult(-N1;C1)", OppositeSign},
    });
}

// The text carries the minus and m_IsRecto the face, so they have to change together. N0 stays
// face up because zero gets no minus. Cloning the turned card shows that a copy does not fall back
// to the unturned face.
TEST_F(Leaves, TurningKeepsTextAndFaceInStep) {
    const std::pair<const char*, const char*> cases[]{
        {"C1", "-a"}, {"-KeyT", "x"}, {"N45", "-45"}, {"-N7", "7"}, {"N0", "0"}, {"Bubble", "-Bubble"},
    };
    for (const auto& [token, turned] : cases) {
        const CardElementString* opposite = MakeLeaf(token)->GetOpposite();
        EXPECT_EQ(opposite->m_StrValue, turned);
        EXPECT_EQ(opposite->m_IsRecto, turned[0] != '-') << token;
        EXPECT_TRUE(opposite->Clone()->IsIdentic(opposite)) << token;
    }
}

// Callers must go on with the returned card: a number is changed in place and returned itself, but
// any other leaf yields a new product with -1. The letter's parent stays null, so the product
// holds a copy of it rather than the letter itself.
TEST_F(Leaves, NegateChangesANumberButWrapsAnyOtherLeaf) {
    Card* number = MakeTerm("N4");
    EXPECT_EQ(number->Negate(), number);
    EXPECT_EQ(number->Print(), "-4");

    Card* letter = MakeTerm("C2L");
    EXPECT_EQ(letter->Negate()->PrintAsJSON(), "mult(-N1L;C2L)");
    EXPECT_EQ(letter->parent, nullptr);
    EXPECT_EQ(MakeTerm("cpx(add(C1;C2))")->Negate()->PrintAsJSON(), "mult(-N1;cpx(add(C1;C2)))");
}

TEST_F(Leaves, NumbersBeyondTheCatalogueExistWithoutAFace) {
    // This value does not fit in 32 bits, so it also shows that cloning and printing keep the full
    // width. Having no face is a valid state, and code that draws must expect null from Face.
    auto* number = MakeCard<CardElementNumber>(-123456789012, CardType::Letter);
    EXPECT_EQ(number->Clone()->ValueAsInt(), -123456789012);
    EXPECT_EQ(number->Print(), "-123456789012");
    EXPECT_EQ(number->Face(), nullptr);

    number->SetValue(23);
    EXPECT_EQ(number->PrintAsJSON(), "N23L");
    EXPECT_NE(number->Face(), nullptr);

    // A fraction can be stored, but reading it as an integer throws instead of rounding.
    number->SetValue(0.5);
    EXPECT_THROW(number->ValueAsInt(), engine::FormatError);
}

// Terms are paired in any order, and all pairs must agree on the sign: add(C1;-C2) against
// add(C1;C2) has one equal and one opposite pair, so it is DifferentValue. The match goes by
// structure. A sum of one leaf equals that leaf, but a sum of one product does not equal the bare
// product, so DifferentValue is no proof that two expressions differ in value.
TEST_F(Sums, CompareTermByTermAndSkipZeros) {
    ExpectComparisons({
        {"add(C1;N0)", "C1", SameSign},
        {"add(-C1)", "C1", OppositeSign},
        {"add(-add(-C1))", "C1", SameSign},
        {"add(C1;C2)", "C1", DifferentValue},
        {"add(N0;N0)", "N0", SameSign},
        {"add(N0;N0)", "C1", DifferentValue},
        {"add(C1;-C2)", "add(-C2;N0;C1)", SameSign},
        {"add(C1;-mult(C2;C3))", "add(mult(C3;C2);-C1)", OppositeSign},
        {"add(C1;-C2)", "add(C1;C2)", DifferentValue},
        {"add(C1;C2)", "add(C1)", DifferentValue},
        {"add(C1;C1)", "add(C1;C2)", DifferentValue},
        {"add(mult(C1;C2))", "mult(C1;C2)", DifferentValue},
        {"add(mult(C3;add(C1;C2)))", "add(mult(C3;cpx(add(C1;C2))))", DifferentValue},
    });
    EXPECT_EQ(MakeSide("")->CompareAbsoluteValue(MakeTerm("C1")), DifferentValue);
}

TEST_F(Sums, AsAFactorCompareTheSameWhicheverProductIsAsked) {
    const Card* withBracket = MakeTerm("mult(C3;add(C1;C2))");
    const Card* withCreatedCard = MakeTerm("mult(C3;cpx(add(C1;C2)))");
    // Only the symmetry is fixed here, not which of the results it is.
    EXPECT_EQ(withBracket->CompareAbsoluteValue(withCreatedCard), withCreatedCard->CompareAbsoluteValue(withBracket));
}

// Sixty levels punish a comparison that visits a child twice, once for the same sign and once for
// the opposite: that would double the work at each level, about 2^60 visits in all. One visit per
// level has to settle both questions.
TEST_F(Sums, CompareAtOnceHoweverDeepTheirBracketsGo) {
    const auto nested = [](std::string text) {
        for (int depth = 0; depth < 60; ++depth) text = "add(" + text + ")";
        return MakeTerm(text);
    };
    EXPECT_EQ(nested("C1")->CompareAbsoluteValue(nested("-C1")), OppositeSign);
    EXPECT_EQ(nested("C1")->CompareAbsoluteValue(nested("C2")), DifferentValue);
}

TEST_F(Sums, MultiplyingAndDividingKeepSubtractedTermsSubtracted) {
    CardGroupAdd* divided = Subtracting(MakeSide("C1; mult(N2;Key)"), "C2");
    CardGroupAdd* multiplied = Subtracting(MakeSide("C1; mult(N2;Key)"), "C2");
    divided->ApplyDiv(MakeTerm("C3"));
    multiplied->ApplyMult(MakeTerm("C3"));

    // Division wraps every term in its own fraction and keeps the order. Multiplication adds the
    // factor to an existing product where it stands, while single cards become new products at the
    // end, so C1 moves behind mult(N2;Key;C3).
    EXPECT_EQ(SideText(divided), "div(C1;C3); div(mult(N2;Key);C3); -div(C2;C3)");
    EXPECT_EQ(SideText(multiplied), "mult(N2;Key;C3); mult(C1;C3); -mult(C2;C3)");
    // One C3 was passed in but appears in three terms; each needs a card of its own, as a card has
    // a single parent.
    EXPECT_TRUE(IsWellLinked(divided));
    EXPECT_TRUE(IsWellLinked(multiplied));
}

TEST_F(Sums, TheTextOfATermCarriesItsEntrysSign) {
    const std::tuple<const char*, const char*, bool> cases[]{
        {"C1", "-C1", true},
        {"-N2", "N2", true},
        {"N0", "N0", true},
        {"mult(C2;C3)", "-mult(C2;C3)", false},
        {"-cpx(add(C1;C2))", "cpx(add(C1;C2))", true},
    };
    for (const auto& [term, text, isPositiv] : cases) {
        CardGroupAdd* sum = Subtracting(MakeSide("Key"), term);
        // A plain card has no text, and the printed sum must not show even a separator for it.
        sum->Add(MakeCard<Card>());
        EXPECT_EQ(sum->PrintAsJSON(), "add(Key;" + std::string(text) + ")");
        EXPECT_EQ(sum->Get(1)->ToStrPos().m_Txt, text);
        // For a leaf or created card the entry's minus is merged into the text, so the entry
        // itself reports positive: C1 subtracted reads "-C1", and -N2 subtracted reads "N2". A
        // product cannot absorb the minus, so its entry reports negative.
        EXPECT_EQ(sum->Get(1)->ToStrPos().m_IsPositiv, isPositiv) << term;
    }
}

TEST_F(Sums, NegativeThroughoutCountsEntryAndFace) {
    EXPECT_TRUE(Subtracting(MakeSide("-C1"), "C2")->IsCompletelyNegativ());
    // Subtracting a turned card adds it, so one of the two terms is positive.
    EXPECT_FALSE(Subtracting(MakeSide("-C1"), "-C2")->IsCompletelyNegativ());

    Card* negated = MakeSide("N2; C1")->Negate();
    EXPECT_EQ(negated->PrintAsJSON(), "add(-N2;mult(-N1;C1))");
    EXPECT_TRUE(IsWellLinked(negated));
}

TEST_F(Sums, FoldTheirNumbers) {
    CardGroupAdd* total = Subtracting(MakeSide("N2; Key; -N1"), "N5L");
    // The sum is 2 - 1 - 5 = -4. The 5 counts as negative through its entry and the 1 through its
    // face.
    total->ComputeNumbers();
    EXPECT_EQ(SideText(total), "Key; -N4L");

    CardGroupAdd* pairs = Subtracting(MakeSide("N2; N3; Key; -N2; add(N0;C1)"), "N3");
    // N2 cancels against the turned -N2 and N3 against the subtracted N3, leaving a single N0 for
    // both pairs. AddRemoveZero then drops that zero but does not enter the inner bracket.
    pairs->SimplifyIdenticNumbersInAdd();
    EXPECT_EQ(SideText(pairs), "N0; Key; add(N0;C1)");
    pairs->AddRemoveZero();
    EXPECT_EQ(SideText(pairs), "Key; add(N0;C1)");
}

TEST_F(Sums, LayTheirTermsOutInACentredRow) {
    // An empty sum still takes the room of one card.
    EXPECT_EQ(MakeSide("")->ComputeLocal(), (engine::Vector2{72, 72}));

    CardGroupAdd* sum = MakeSide("C1; div(C2;C3)");
    LayOut(sum);
    const engine::Rect card = sum->Get(0)->m_WG2;
    const engine::Rect fraction = sum->Get(1)->m_WG2;
    // There are 36 units before, between and after the terms. The card ends at 36 + 64.8 = 100.8,
    // so the fraction starts at 136.8. The taller fraction sets the height of the row, and the
    // card is centred on it.
    EXPECT_FLOAT_EQ(card.x, 36);
    EXPECT_FLOAT_EQ(card.width, 0.9f * 72);
    EXPECT_FLOAT_EQ(fraction.x, card.XMax() + 36);
    EXPECT_FLOAT_EQ(fraction.y, 36);
    EXPECT_FLOAT_EQ(card.Center().y, fraction.Center().y);
    EXPECT_FLOAT_EQ(sum->m_WG2.XMax(), fraction.XMax() + 36);
    EXPECT_FLOAT_EQ(sum->m_WG2.YMax(), fraction.YMax() + 36);
}

TEST_F(CreatedCards, CompareThroughWhatTheyStandFor) {
    ExpectComparisons({
        {"cpx(add(C1;C2))", "add(C2;C1)", SameSign},
        {"-cpx(add(C1;C2))", "add(C1;C2)", OppositeSign},
        {"-cpx(add(C1;C2))", "cpx(add(-C1;-C2))", SameSign},
        {"-cpx(mult(C1;C2))", "-cpx(mult(C1;C2))", SameSign},
        {"cpx(mult(C1;C2))", "-cpx(mult(C1;C2))", OppositeSign},
        {"-cpx(add(Key))", "-Key", SameSign},
        {"cpx(add(C1;C2))", "cpx(add(C1;C3))", DifferentValue},
    });
    const Card* created = MakeTerm("cpx(add(C1;C2))");
    // The undo comparison is stricter than the one by value: a created card equals its clone but
    // not the expression it stands for.
    EXPECT_FALSE(created->IsIdentic_Undo(MakeTerm("add(C1;C2)")));
    EXPECT_TRUE(created->IsIdentic_Undo(created->Clone()));
}

TEST_F(CreatedCards, BreakUpWithoutLosingEitherMinus) {
    CardGroupAdd* side = Subtracting(MakeSide("Key"), "-cpx(add(C1;-C2))");
    Cast<CardElementComplex>(side->Get(1))->Explose();

    // The entry keeps its minus, and the minus of the face moves into the bracket by flipping each
    // term: C1 becomes -C1 and -C2 becomes C2. Both forms are worth C1 - C2.
    EXPECT_EQ(SideText(side), "Key; -add(-C1;C2)");
    EXPECT_TRUE(IsWellLinked(side));
}

TEST_F(CreatedCards, TakeTheBackgroundsInTurnAndClonesKeepTheirs) {
    const auto make = [] {
        return MakeCard<CardElementComplex>(MakeTerm("C1"), CardType::Letter, CardElementComplex::Background::Next);
    };
    const CardElementComplex* first = make();
    // The start depends on cards created earlier, so the ids are compared relative to the first
    // one. Five steps go past a full round of four.
    for (int step = 1; step <= 5; ++step) EXPECT_EQ(make()->m_TexBgId, (first->m_TexBgId + step) % 4);
    EXPECT_EQ(first->Clone()->m_TexBgId, first->m_TexBgId);
    EXPECT_EQ(first->PrintAsJSON(), "cpx(add(C1))");
}

TEST_F(CreatedCards, FitTheirExpressionBesideTheMinus) {
    auto* created = Cast<CardElementComplex>(MakeTerm("-cpx(mult(C1;C2))"));
    LayOut(created, {100, 200});
    const engine::Rect value = created->m_CardValue->m_WG2;
    // The left 20 units are kept clear for the minus, so the expression has 47 units, from 120 to
    // 167, and is scaled down to fit.
    EXPECT_FLOAT_EQ(value.x, 120);
    EXPECT_FLOAT_EQ(value.XMax(), 167);
    EXPECT_FLOAT_EQ(value.Center().y, 236);

    Cast<CardGroup>(created->m_CardValue)->Clear();
    LayOut(created);
    // With nothing left to fit, the zoom must settle at 1.
    EXPECT_EQ(created->m_CardValue->m_ZG2, (engine::Vector2{1, 1}));
}

}  // namespace
}  // namespace equation
