#include <cmath>

#include "engine/core/ScopeExit.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Texture.h"
#include "engine/support/TestBench.h"
#include "equation/catalogue/CardMultiplicationDivisionUtility.h"
#include "equation/support/CardTest.h"

namespace equation {
namespace {

using namespace test;
using enum Card::ComparedAbsoluteValue;
using engine::Rect;

using Products = CardTest;

CardGroupMult* Product(std::string_view text) {
    return Cast<CardGroupMult>(MakeTerm(text));
}

TEST_F(Products, CompareUpToSignFromEitherSide) {
    const std::tuple<const char*, const char*, Card::ComparedAbsoluteValue> cases[]{
        {"mult(-N1;C1)", "C1", OppositeSign},
        {"mult(-N1;C1)", "-C1", SameSign},
        {"div(-C1;-N1)", "C1", SameSign},
        {"mult(N2;C1)", "C1", DifferentValue},
        {"div(N1;C1)", "C1", DifferentValue},
        {"mult(C1;C1)", "C1", DifferentValue},
        {"mult(C1;C2)", "mult(C2;C1)", SameSign},
        {"mult(C1;-C2)", "mult(C2;N1;C1)", OppositeSign},
        {"mult(-C1;C2)", "mult(C1;-N1;C2)", SameSign},
        {"mult(C1;C1;C2)", "mult(C1;C2;C2)", DifferentValue},
        {"mult(C1;C2)", "mult(C1;C2;C3)", DifferentValue},
        {"div(C1;C2)", "div(C2;C1)", DifferentValue},
        {"mult(C3;add(C1;-C2))", "mult(add(C2;-C1);C3)", OppositeSign},
        {"div(N6;N4)", "div(N3;N2)", SameSign},
        {"div(N3;N0)", "div(N5;N0)", DifferentValue},
        {"mult(C1;C2)", "add(mult(C1;C2))", DifferentValue},
    };
    for (const auto& [first, second, expected] : cases) {
        EXPECT_EQ(MakeTerm(first)->CompareAbsoluteValue(MakeTerm(second)), expected) << first << " " << second;
        EXPECT_EQ(MakeTerm(second)->CompareAbsoluteValue(MakeTerm(first)), expected) << second << " " << first;
    }
}

TEST_F(Products, KnowTheirShape) {
    EXPECT_EQ(Product("div(mult(N3;-N2);N4)")->GetValue(), -1.5);
    EXPECT_EQ(Product("div(N3;N0)")->GetValue(), -INFINITY);
    EXPECT_EQ(Product("mult(N3;C1)")->GetValue(), -INFINITY);

    const Card* a = MakeTerm("C1");
    EXPECT_EQ(Product("div(mult(C1;-C1;C1);C1)")->IsAnyXPuissanceN(a), 1);
    EXPECT_EQ(Product("div(C1;mult(C1;C1))")->IsAnyXPuissanceN(a), 0);
    EXPECT_EQ(Product("div(N1;mult(C1;C1))")->IsAnyXPuissanceN(a), -1);
    EXPECT_EQ(Product("mult(C1;mult(C1;-C1);add(C1))")->CountCard(a), 2);

    EXPECT_EQ(Product("div(-Key;add(N1;N1))")->IsNX(), "x");
    EXPECT_EQ(Product("div(add(N1;N1);Key)")->IsNX(), "");
    EXPECT_EQ(Product("mult(N2;Key)")->IsNX(), "");
    EXPECT_EQ(Product("mult(N2;C1;-C2)")->IsNXN(), "ab");

    EXPECT_TRUE(Product("mult(C1;add(C2;div(C3;C4)))")->ContainDeno());
    EXPECT_TRUE(Product("div(mult(-C1;-C2);add(-C3;-C4))")->IsCompletelyNegativ());
    EXPECT_EQ(Product("div(mult(N2;Key);mult(N3;add(C1;C2)))")->Print(), "((2*x)/(3*(a+b)))");
}

TEST_F(Products, AreAsGoodAsTheBestSolutionOnlyWhenAsSimple) {
    const std::tuple<const char*, const char*, bool> cases[]{
        {"div(C1;C2)", "div(C1;C2)", true},
        {"div(C1;-C2)", "div(-C1;C2)", true},
        {"div(mult(-N1;C1);C2)", "div(-C1;C2)", true},
        {"div(-N1;C1)", "div(-N1;C1)", true},
        {"mult(-N1;C1)", "-C1", true},
        {"div(-C1;-C2)", "div(C1;C2)", false},
        {"div(mult(N1;C1);C2)", "div(C1;C2)", false},
        {"div(N6;N4)", "div(N3;N2)", false},
        {"mult(N1;C1)", "C1", false},
        {"div(add(-C1;C2);-C3)", "div(add(C1;-C2);C3)", true},
        {"div(add(-C1;-C2);-C3)", "div(add(C1;C2);C3)", false},
    };
    for (const auto& [answer, best, isGood] : cases) {
        EXPECT_EQ(Product(answer)->VerifyGoodSolution(MakeTerm(best)), isGood) << answer << " against " << best;
    }
}

TEST_F(Products, FoldTheirNumbers) {
    const auto after = [](const char* text, void (Card::*fold)()) {
        Card* product = Product(text);
        (product->*fold)();
        return product->PrintAsJSON();
    };
    EXPECT_EQ(after("mult(-N2;N3;Key)", &Card::ComputeNumbers), "mult(Key;-N6)");
    EXPECT_EQ(after("div(mult(N2;Key);N2)", &Card::ComputeNumbers), "Key");
    EXPECT_EQ(after("div(mult(N2;Key);N0)", &Card::ComputeNumbers), "div(mult(N2;Key);N0)");
    EXPECT_EQ(after("div(mult(N2;N2;Key);N2)", &Card::SimplifyIdenticNumbersInMult), "mult(N1;N2;Key)");
    EXPECT_EQ(after("div(mult(N1;-N1;Key);N1)", &Card::MultRemoveOne), "mult(-N1;Key)");
}

TEST_F(Products, AReorderedCopyKeepsEveryFactorInItsRow) {
    // In a subtracted term every card answers IsDeno.
    const auto* product = Cast<CardGroupMult>(MakeSide("-div(mult(Key;N2);mult(C1;N3))")->Get(0));
    EXPECT_EQ(product->ReOrderNumLeft()->PrintAsJSON(), "div(mult(N2;Key);mult(N3;C1))");
}

TEST_F(Products, CentreTheNarrowerRow) {
    CardGroupMult* fraction = Product("div(mult(N2;N3);N4)");
    LayOut(fraction, {100, 200}, 0.5f);
    EXPECT_EQ(fraction->m_WG2, (Rect{100, 200, 72, 78}));
    EXPECT_EQ(fraction->Get(1)->m_WL2, (Rect{72, 0, 72, 72}));
    EXPECT_EQ(fraction->Get(2)->m_WL2, (Rect{36, 84, 72, 72}));
    EXPECT_EQ(fraction->m_RNum, (Rect{100, 200, 72, 36}));

    EXPECT_TRUE(fraction->IsCardTheLeftMostElt(fraction->Get(0)));
    EXPECT_FALSE(fraction->IsCardTheRightMostElt(fraction->Get(0)));
    EXPECT_TRUE(fraction->IsCardTheRightMostElt(fraction->Get(2)));
    EXPECT_FALSE(fraction->IsCardTheLeftMostElt(MakeTerm("N2")));
}

TEST_F(Products, EvenOutRowsOfUnequalHeightUnlessAnAnimationNeedsTheRoom) {
    CardGroupMult* fraction = Product("div(N2;add(N3))");
    const float tall = fraction->Get(1)->ComputeLocal().y;
    EXPECT_FLOAT_EQ(fraction->ComputeLocal().y, 2 * tall);
    EXPECT_FLOAT_EQ(fraction->Get(0)->m_WL2.y, tall - 72);
    EXPECT_FLOAT_EQ(fraction->Get(1)->m_WL2.y, tall + 12);

    CardGroupMult::m_PatchAnimFactoDev = true;
    const engine::ScopeExit restore{[] { CardGroupMult::m_PatchAnimFactoDev = false; }};
    EXPECT_FLOAT_EQ(fraction->ComputeLocal().y, 72 + 12 + tall);
    EXPECT_EQ(fraction->Get(0)->m_WL2.y, 0);
}

TEST_F(Products, GapsLeadToTheEntryWhereACardBelongs) {
    CardGroupMult* product = Product("mult(N2;N3)");
    LayOut(product);
    product->ComputeLRectInter();
    EXPECT_EQ(product->m_LRInter[0], (std::vector<Rect>{{-18, 27, 36, 18}, {54, 27, 36, 18}, {126, 27, 36, 18}}));
    EXPECT_EQ(product->m_LRInter[1], (std::vector<Rect>{{0, 99, 144, 36}}));
    EXPECT_EQ(product->FindRectInter(0, engine::Vector2{72, 36}), 1);
    EXPECT_EQ(product->FindRectInter(1, product->m_LRInter[1][0]), 2);
    EXPECT_EQ(product->FindRectInter(1, product->m_LRInter[0][0]), -1);

    product->ApplyDiv(MakeTerm("N4"));
    LayOut(product);
    product->ComputeLRectInter();
    EXPECT_EQ(product->FindRectInter(1, product->m_LRInter[1].at(1)), 3);
}

TEST_F(Products, DrawDotsAndBarButNoDotBeforeASlidingFactor) {
    TestBench bench;
    CardMultiplicationDivisionUtility::ChooseMultAndDivTexture(CardType::Pokemon);
    CardGroupMult* fraction = Product("div(mult(N2;N3;N4);mult(N5;N6))");
    bench.AddHooks({.onGUI = [&] {
        LayOut(fraction, {100, 100});
        fraction->DrawCard();
    }});
    bench.RunFrames();
    EXPECT_EQ(bench.Drawn().Pictures("PntMult").size(), 3u);
    EXPECT_EQ(bench.Drawn().Pictures("BarreLeft").at(0).rect.Position(), (engine::Vector2{100, 172}));
    EXPECT_EQ(bench.Drawn().Pictures("BarreRight").at(0).rect.XMax(), 316);

    Card* sliding = fraction->Get(2);
    sliding->m_IsBehind = true;
    sliding->m_PercentMvtBehindX = -0.5f;
    fraction->m_ShowDivisionBar = false;
    bench.RunFrames();
    EXPECT_EQ(sliding->m_WL2.x, 108);
    EXPECT_EQ(fraction->m_WL2.width, 180);
    EXPECT_EQ(bench.Drawn().commands.at(1).texture->Name(), "4") << "first its shadow, then the card, then the rest";
    EXPECT_EQ(bench.Drawn().Pictures("PntMult").size(), 2u);
    EXPECT_FALSE(bench.Drawn().HasPicture("BarreLeft"));
}

}  // namespace
}  // namespace equation
