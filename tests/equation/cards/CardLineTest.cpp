/*
 * Checks whole equation lines: copying, multiplying both sides, searching the tree and drawing.
 * Each test builds a line from card notation, in which ";" parts the terms and "=" the sides, acts
 * on it, then compares its text, counts or pictures with fixed values.
 */
#include "equation/cards/CardLine.h"

#include "engine/graphics/DrawList.h"
#include "engine/support/TestBench.h"
#include "equation/support/CardTest.h"

namespace equation {
namespace {

using namespace test;
using engine::Rect;

using Lines = CardTest;

TEST_F(Lines, ACloneIsIdenticalAndIndependent) {
    CardLine* line = MakeLine("Key; mult(N2;C1) = -N3");
    CardLine* copy = line->Clone();
    EXPECT_TRUE(IsWellLinked(copy));
    EXPECT_TRUE(line->IsIdentic(copy));
    EXPECT_FALSE(line->IsIdentic(MakeLine("-N3 = Key; mult(N2;C1)")));
    EXPECT_FALSE(line->IsIdentic(line->m_LeftSide));

    copy->GetEqCard().back()->Turn();
    EXPECT_FALSE(line->IsIdentic_Undo(copy));
    EXPECT_EQ(line->Print(), "x+(2*a)=-3");
    EXPECT_EQ(copy->PrintAsJSON(), "add(Key;mult(N2;C1)) = add(N3)");
}

TEST_F(Lines, CanBeMultipliedByABracketOfTheirOwn) {
    CardLine* line = MakeLine("add(Key;N1) = N2");
    // The factor is itself a term of the line being multiplied, so its content has to outlast the
    // rewrite: Key, N1 and N2 each end up beside a whole add(Key;N1).
    line->ApplyMult(line->LeftSideGroupAdd()->Get(0));
    EXPECT_EQ(LineText(line), "add(mult(Key;add(Key;N1));mult(N1;add(Key;N1))) = mult(N2;add(Key;N1))");
}

TEST_F(Lines, SearchesGoAsDeepAsTheyPromise) {
    CardLine* line = MakeLine("N0; div(C1;mult(Key;C2)); add(N0;div(N1;N2)) = add(mult(C3;C3)); cpx(add(Key;N1))");
    EXPECT_EQ(line->FindZeroesOnLeftSide().size(), 1u);
    EXPECT_EQ(line->CountNbOverUnderInGroupOnLeftSide(kDenominator), 2);
    EXPECT_EQ(line->CountGroupMultOnRightSide(), 1);
    EXPECT_EQ(line->GtAllGpInEqt().size(), 5u);
    EXPECT_EQ(TextsOf(line->GetEqCard()), "N0 C1 Key C2 N0 N1 N2 C3 C3 cpx(add(Key;N1))");
    EXPECT_EQ(line->CountCard(MakeLeaf("Key"), LookInCpx::Yes), 2);
    EXPECT_EQ(line->IsQuadratic(MakeTerm("C3")), 1);
    EXPECT_EQ(line->IsQuadratic(MakeTerm("Key")), 0);
    // The Key inside the created card on the right does not count here, although CountCard finds
    // it when told to look there.
    EXPECT_TRUE(line->AllXAreDeno());
    EXPECT_FALSE(MakeLine("div(N1;Key) = -Key")->AllXAreDeno());
}

TEST_F(Lines, DrawSignsOnlyWhenLaidOutInALine) {
    TestBench bench;
    CardLine* line = MakeLine("Key; N2 = N3");
    const CardList terms = line->GetEqCard();
    terms[0]->m_WL2.SetPosition({20, 40});
    terms[1]->m_WL2.SetPosition({200, 30});
    terms[2]->m_WL2.SetPosition({600, 60});
    line->ComputeEqtPosZoom({0.5f, 0.5f}, {100, 0});
    // The left edge is 100 + 0.5 * 20 = 110 and the right edge 100 + 0.5 * 600 + 36 = 436, hence
    // the width 326. The top comes from the highest term, 0.5 * 30 = 15.
    EXPECT_EQ(line->GetVisibleSizePos(), (Rect{110, 15, 326, 36}));

    bench.AddHooks({.onGUI = [&] { line->DrawLine(); }});
    bench.RunFrames();
    EXPECT_EQ(bench.Drawn().Pictures("CT06").size(), 1u);
    EXPECT_EQ(bench.Drawn().Pictures("egal_t2").at(0).Center(), (engine::Vector2{100, 0}));

    line->m_IsInLine = false;
    bench.RunFrames();
    EXPECT_TRUE(bench.Drawn().HasPicture("3"));
    EXPECT_FALSE(bench.Drawn().HasPicture("CT06") || bench.Drawn().HasPicture("egal_t2"));
}

}  // namespace
}  // namespace equation
