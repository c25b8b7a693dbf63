#include "equation/algebra/CardFunc.h"

#include "equation/algebra/CardFuncComplex.h"
#include "equation/cards/CardLine.h"
#include "equation/support/CardTest.h"
#include "equation/support/Oracle.h"
#include "equation/support/RandomEquations.h"

namespace equation {
namespace {

using namespace test;

using Simplification = CardTest;
using CreatedCardSearch = CardTest;

// A line whose sums are such as moves make: no brackets, free to dissolve.
CardLine* MakeLooseLine(std::string_view text) {
    CardLine* line = MakeLine(text);
    for (CardGroup* group : line->GtAllGpInEqt()) group->m_CanSimplify = true;
    return line;
}

std::string Simplified(CardLine* line) {
    CardFunc::DoAllSimplificationRecursiv(line);
    EXPECT_TRUE(IsWellLinked(line));
    return LineText(line);
}

TEST_F(Simplification, DissolvesWhatIsNoBracket) {
    const std::pair<const char*, const char*> cases[]{
        {"C1; add(C2;-mult(C3;C4)); C5", "C1; C2; -mult(C3;C4); C5"},
        {"C1; -add(C2;-mult(C3;C4))", "C1; -C2; mult(C3;C4)"},
        {"mult(C1;add(C2))", "mult(C1;C2)"},
        {"mult(C1;add(-mult(C2;C3)))", "mult(C1;add(-mult(C2;C3)))"},
        {"mult(C1;div(C2;C3);C4)", "div(mult(C1;C2;C4);C3)"},
        {"div(C1;add(div(C2;C3)))", "div(mult(C1;C3);C2)"},
        {"mult(add(add(mult(C1);C2));C3)", "mult(add(C1;C2);C3)"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(Simplified(MakeLooseLine(text)), expected) << text;

    EXPECT_EQ(Simplified(MakeLine("add(C1); add(mult(C2);add(C3))")), "add(C1); add(C2;add(C3))");
}

TEST_F(Simplification, KeepsALoneDenominatorBelowItsBar) {
    CardLine* line = MakeLine("mult(C1)");
    line->LeftSideGroupAdd()->Get(0)->Invert();
    EXPECT_EQ(Simplified(line), "div(N1;C1)");
}

TEST_F(Simplification, PutsNumeratorsFirstInTheirOrder) {
    auto* product = Cast<CardGroupMult>(MakeTerm("mult(div(C1;C4);div(C2;C5);C3)"));
    EXPECT_TRUE(CardFunc::DoAllSimplification(product));
    EXPECT_EQ(TextsOf(product->GetLCardInGroup()), "C1 C2 C3 C4 C5");
    EXPECT_FALSE(CardFunc::DoAllSimplification(product));
}

TEST_F(Simplification, RemovesAnEmptyBubbleButNotACardInItsCapsule) {
    struct Bubble : SumBracket {
        void FollowSum(GraphicStyle) override {}
        void Draw() override {}
    };
    CardGroupAdd* side = MakeSide("C1; add(C2)");
    auto* bubble = Cast<CardGroupAdd>(side->Get(1));
    bubble->Clear();
    bubble->m_Bracket = std::make_shared<Bubble>();
    side->Add(MakeCard<CardGroupMult>());
    Card* capsule = MakeCard<CardCapsule>(side->Get(0));

    EXPECT_TRUE(CardFunc::DoAllSimplificationRecursiv(side));
    EXPECT_EQ(side->GetLCardInGroup(), CardList{capsule});
}

TEST_F(Simplification, LiftedCardsStayWhereTheyWereOnTheScreen) {
    CardLine* line = MakeLooseLine("add(C1;C2) = mult(C3)");
    for (CardGroupAdd* side : line->Sides()) side->Get(0)->m_WL2.SetPosition({300, 200});
    line->ComputeEqtPosZoom({1, 1}, {});
    const auto places = [&] {
        std::vector<engine::Vector2> corners;
        for (const Card* leaf : line->GetEqCard()) corners.push_back(leaf->GetGlobalPos());
        return corners;
    };
    const auto before = places();

    CardFunc::DoAllSimplificationRecursiv(line);
    line->ComputeEqtPosZoom({1, 1}, {});
    EXPECT_TRUE(line->GtAllGpInEqt().empty());
    EXPECT_EQ(places(), before);
}

TEST_F(Simplification, MultipliesOutACopy) {
    const std::pair<const char*, const char*> cases[]{
        {"mult(N2;add(Key;N3))", "add(mult(N2;Key);mult(N2;N3))"},
        {"div(add(C1;-mult(C2;C3));C4)", "add(div(C1;C4);div(mult(-N1;C2;C3);C4))"},
        {"mult(add(C1;C2);add(C3;C4))", "add(mult(C1;C3);mult(C2;C3);mult(C1;C4);mult(C2;C4))"},
        {"div(C1;add(C2;C3))", "div(C1;add(C2;C3))"},
    };
    for (const auto& [text, expected] : cases) {
        const auto* product = Cast<CardGroup>(MakeTerm(text));
        EXPECT_EQ(CardFunc::Developp(product)->PrintAsJSON(), expected);
        EXPECT_EQ(product->PrintAsJSON(), text);
    }
}

TEST_F(Simplification, NeverChangesAValue) {
    RandomEquations random{3, 3};
    for (int i = 0; i < 1000 && !HasFailure(); ++i) {
        m_Arena.Clear();
        const std::string text = random.Line();
        CardLine* line = MakeLooseLine(text);
        const Formula value = ExactValue(line);
        if (!value.IsDefined()) continue;

        EXPECT_EQ(ExactValue(CardFunc::Developp(line->LeftSideGroupAdd())), ExactValue(line->m_LeftSide)) << text;
        Simplified(line);
        EXPECT_EQ(ExactValue(line), value) << text;
    }
}

TEST_F(CreatedCardSearch, FindsEveryPlaceWhereTheCardsLieTogether) {
    const std::tuple<const char*, const char*, const char*> cases[]{
        {"add(C1;C2)", "C1; C3; C2; C1; C2", "[C1 C2][C1 C2]"},
        {"add(C1;C2)", "C2; mult(C3;add(C2;C4;C1)); C1", "[C1 C2][C1 C2]"},
        {"add(C1;C2)", "C1; -C2; mult(C1;C2)", ""},
        {"add(C1;mult(C2;C3))", "C1; -mult(C2;C3)", ""},
        {"mult(C1;C2)", "mult(C1;C2;C1;C2)", "[C1 C2]"},
        {"div(C1;C2)", "div(mult(C2;C1);mult(C1;C2))", "[C1 C2]1/[C1 C2]"},
        {"mult(C1;C2)", "div(mult(C1;C3);mult(C2;C1))", "1/[C1 C2]"},
        {"add(C1)", "C1", ""},
    };
    for (const auto& [value, side, expected] : cases) {
        const auto* created = Cast<CardElementComplex>(MakeTerm(std::string{"cpx("} + value + ")"));
        std::string found;
        for (const auto& [cards, isInverted] : CardFuncComplex::FindCpxCard_recursiv(MakeSide(side), created)) {
            found += (isInverted ? "1/[" : "[") + TextsOf(cards) + "]";
        }
        EXPECT_EQ(found, expected) << value << " in " << side;
    }
}

}  // namespace
}  // namespace equation
