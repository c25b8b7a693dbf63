/*
 * Checks the verdict on a single algebra step: ProcessVerif takes the line before the step first
 * and the line a player made of it second. Fixed tables state the expected verdict or the marked
 * card by hand, while the random test takes its verdict from exact arithmetic. The marks are not
 * returned but left in the checker's two rectangle lists, so a test reads them after the call.
 * Further tests check again after a line has moved or been edited in place, and look for cards,
 * logs or static state left behind.
 */
#include "equation/checker/VerificationManager.h"

#include <algorithm>

#include "engine/graphics/DrawList.h"
#include "engine/support/TestBench.h"
#include "equation/algebra/CardFunc.h"
#include "equation/cards/CardLine.h"
#include "equation/checker/FuncVerification.h"
#include "equation/support/CardTest.h"
#include "equation/support/Oracle.h"
#include "equation/support/RandomEquations.h"

namespace equation {
namespace {

using namespace test;
using enum Card::ComparedAbsoluteValue;
using Verdict = Card::ComparedAbsoluteValue;

class StepCheck : public CardTest {
protected:
    // Lays the terms out side by side, so that a mark tells which of them it means.
    static CardLine* MakePlacedLine(std::string_view text) {
        CardLine* line = MakeLine(text);
        float x = 0;
        // The terms stand at 200, 400, 600 and so on, left side first. This comes before
        // ComputeEqtPosZoom, because the rectangles that Marked compares must reflect these
        // places.
        for (Card* term : TermsOf(line)) term->m_WL2.x = x += 200;
        line->ComputeEqtPosZoom({1, 1}, {});
        return line;
    }

    static CardList TermsOf(const CardLine* line) {
        CardList terms = line->LeftSideGroupAdd()->GetLCardInGroup();
        std::ranges::copy(line->RightSideGroupAdd()->GetLCardInGroup(), std::back_inserter(terms));
        return terms;
    }

    // Translates rectangles back into the texts of the terms that lie there. The size check
    // catches a mark that fits no term or is given twice, which the text alone would not show.
    static std::string Marked(const CardLine* line, const std::vector<engine::Rect>& marks) {
        CardList terms = TermsOf(line);
        std::erase_if(terms, [&](const Card* term) { return std::ranges::count(marks, term->m_WG2) == 0; });
        EXPECT_EQ(terms.size(), marks.size());
        return TextsOf(terms);
    }

    TestBench m_Bench;
    VerificationManager m_Checker;
};

TEST_F(StepCheck, AcceptsExactlyTheStepsThatKeepTheSolution) {
    // "Key; N2 = N5" is x + 2 = 5, so x is 3 and a step to -3 has the opposite sign. In the nested
    // fraction, 6 / (1 + 4 / (x + 1)) = 2 needs 4 / (x + 1) = 2, so x is 1. Two lines without a
    // solution, such as 3 = 5 and x + 1 = x + 2, count as the same, and 1 / 99^5 must not pass for
    // 0.
    const std::tuple<const char*, const char*, Verdict> cases[]{
        {"Key; N2 = N5", "Key = N3", SameSign},
        {"Key; N2 = N5", "Key = -N3", OppositeSign},
        {"Key; C1 = C2", "Key = C2; -C1", SameSign},
        {"Key; C1 = C2", "Key = C2; -C3", DifferentValue},
        {"Key = C1", "C1L = Key", DifferentValue},
        {"Key = C1", "Key = C1L", DifferentValue},
        {"Key = N2", "mult(Key;cpx(add(-mult(N3;C1)))) = mult(N2;cpx(add(-mult(N3;C1))))", SameSign},
        {"div(N6;add(N1;div(N4;add(Key;N1)))) = N2", "Key = N1", SameSign},
        {"div(C1;add(C2;div(C3;add(C4;div(C5;Key))))) = N1", "C1 = C2; div(C3;add(C4;div(C5;Key)))", SameSign},
        {"KeyL = C1L", "KeyT = C1T", SameSign},
        {"mult(N2;Key) = N6", "Key = N3", SameSign},
        {"mult(N2;KeyL) = mult(N8;C2L)", "KeyL = mult(N4;C2L)", SameSign},
        {"mult(N2;Key) = N3", "div(N6;N4) = Key", SameSign},
        {"-mult(N2;Key) = N6", "mult(-N2;Key) = N6", SameSign},
        {"-add(Key;N1) = N2", "div(Key;-N3) = N1", SameSign},
        {"div(Key;N25) = N4", "Key = mult(N25;N4)", SameSign},
        {"Key = div(N1;N3); div(N1;N6); -div(N1;N2)", "Key = N0", SameSign},
        {"Key = div(N1;mult(N99;N99;N99;N99;N99))", "Key = N0", DifferentValue},
        {"Key = N0", "N3 = N5", DifferentValue},
        {"N3 = N5", "Key; N1 = Key; N2", SameSign},
        {"Key = N0", "mult(Key;Key) = N4", DifferentValue},
        {"mult(Key;Key) = N9", "mult(Key;Key) = N4", DifferentValue},
        {"mult(Key;Key) = N4", "mult(Key;Key) = N4", SameSign},
        {"Key = div(N3;N0)", "Key = div(N5;N0)", DifferentValue},
        {"Key = div(N3;N0)", "Key = div(N3;N0)", SameSign},
        {"Key = Hole", "Key = Hole", DifferentValue},
    };
    for (const auto& [source, player, verdict] : cases) {
        EXPECT_EQ(m_Checker.ProcessVerif(MakeLine(source), MakeLine(player)), verdict) << source << " to " << player;
    }
}

TEST_F(StepCheck, MarksTheOneCardToBlame) {
    struct Mistake {
        const char* source;
        const char* player;
        const char* onBoard;
        const char* inHistory;
    };
    // A wrong term that is there is marked on the board; one that has gone is marked in the source
    // line, and N0 in place of N2 counts as gone. Where no single term explains the mistake, as
    // when N2 and C1 are both turned, nothing is marked.
    const Mistake mistakes[]{
        {"Key; N2 = N5", "Key; N2; N3 = N5", "N3", ""},
        {"Key; N2 = N5", "Key; N3 = N5", "N3", ""},
        {"Key; N2 = N5", "Key = N5", "", "N2"},
        {"Key; N2 = N5", "Key; -N2 = N5", "-N2", ""},
        {"Key; N2 = N5", "Key = N5; N2", "N2", ""},
        {"Key = N5; C1", "Key; C1 = N5", "C1", ""},
        {"Key; -mult(N2;C1) = N5", "Key; mult(N2;C1) = N5", "mult(N2;C1)", ""},
        {"Key; N2 = N5", "Key; N0 = N5", "", "N2"},
        {"Key; N2 = N5", "Key; N2; N3; N4 = N5", "", ""},
        {"Key; N2; C1 = N5", "Key; -N2; -C1 = N5", "", ""},
        {"Key; N2 = N5", "Key = N5; -N2", "", ""},
    };
    for (const auto& [sourceText, playerText, onBoard, inHistory] : mistakes) {
        const CardLine* source = MakePlacedLine(sourceText);
        const CardLine* player = MakePlacedLine(playerText);
        m_Checker.ProcessVerif(source, player);
        EXPECT_EQ(Marked(player, m_Checker.m_LErrorRect), onBoard) << playerText;
        EXPECT_EQ(Marked(source, m_Checker.m_LErrorRectInHist), inHistory) << playerText;
    }
}

TEST_F(StepCheck, MarksFollowACardThatHasMovedSinceTheLastCheck) {
    const CardLine* source = MakePlacedLine("Key; N2 = N5");
    CardLine* player = MakePlacedLine("Key = N5; N2");
    m_Checker.ProcessVerif(source, player);
    // The equation stays the same and just its place changes, so marks kept from the first check
    // would be drawn 300 too high.
    player->ComputeEqtPosZoom({1, 1}, {0, 300});
    m_Checker.ProcessVerif(source, player);

    m_Bench.AddHooks({.onGUI = [&] {
        m_Checker.OnGUI();
        m_Checker.OnGUIInHist();
    }});
    m_Bench.RunFrames();
    // Both drawing functions run, yet one picture comes out, since nothing in the source line is
    // to blame. N2 is the third term, which gives x = 600, and the move gives y = 300.
    ASSERT_EQ(m_Bench.Drawn().commands.size(), 1u);
    EXPECT_EQ(m_Bench.Drawn().Pictures("NoHelpBt").at(0).rect, (engine::Rect{600, 300, 72, 72}));
}

TEST_F(StepCheck, LeavesNothingBehindHoweverOftenItIsAsked) {
    const CardLine* source = MakeLine("-mult(N2;Key); cpx(add(C1;N1)) = N6");
    CardLine* player = MakeLine("mult(Key;Key) = N4");
    const std::string texts = LineText(source) + LineText(player);
    const std::size_t cards = m_Arena.CardCount();
    const std::size_t logs = m_Bench.Logs().size();

    // Each round has a new manager, so whatever keeps the log down to one message can't be stored
    // in the manager.
    for (int frame = 0; frame < 100; ++frame) VerificationManager{}.ProcessVerif(source, player);
    EXPECT_EQ(LineText(source) + LineText(player), texts);
    EXPECT_EQ(m_Arena.CardCount(), cards);
    // This list belongs to no single manager, so an equation left in it would outlive the check
    // that put it there.
    EXPECT_TRUE(FuncVerification::m_LEqt.empty());
    EXPECT_TRUE(FuncVerification::m_ShowSolverDebugInfo);
    ASSERT_EQ(m_Bench.Logs().size(), logs + 1);
    EXPECT_TRUE(m_Bench.Logs().back().message.starts_with("Error can not slove -> "));
}

TEST_F(StepCheck, SeesALineChangeUnderIt) {
    const CardLine* source = MakeLine("Key; N2 = N5");
    CardLine* player = MakeLine("Key = N5; N2");
    EXPECT_EQ(m_Checker.ProcessVerif(source, player), DifferentValue);
    // The same two pointers go in again, but 5 + 2 has become 5 - 2, which is the source's
    // solution 3. A verdict remembered by address would be out of date.
    player->RightSideGroupAdd()->m_LEqtGroupElt.back().m_Positiv = kSubtracted;
    EXPECT_EQ(m_Checker.ProcessVerif(source, player), SameSign);
}

// One of the things a player does to a line, rightly or with a typical slip.
void TakeRandomStep(CardLine* line, RandomEquations& random) {
    const bool isCareless = random.Below(2) == 0;
    auto [side, otherSide] = line->Sides();
    if (random.Below(2) == 0) std::swap(side, otherSide);
    // Below takes a remainder by the count, so the side must hold a term. RandomEquations writes
    // at least one on each side.
    Card* term = side->Get(random.Below(side->Count()));
    const Card* operand = MakeTerm(random.Constant());

    switch (random.Below(5)) {
    case 0:
        side->Add(operand->Clone());
        otherSide->Add(operand->Clone(), !isCareless);
        break;
    case 1:
        side->ApplyMult(operand);
        if (!isCareless) otherSide->ApplyMult(operand);
        break;
    case 2:
        side->ApplyDiv(operand);
        isCareless ? otherSide->ApplyMult(operand) : otherSide->ApplyDiv(operand);
        break;
    case 3:
        // A term that crosses the equal sign changes its sign: an added one arrives subtracted,
        // unless the step is careless. The sign is asked of the side it leaves, so this must come
        // before RemoveChild.
        otherSide->Add(term, side->CardIsPositiv(term) == isCareless);
        side->RemoveChild(term);
        break;
    default:
        if (isCareless) term->Turn();
        // Multiplying out keeps the value, so a careful step stays right here. A leaf has nothing
        // to multiply out and is left as it is.
        if (const auto* group = As<CardGroup>(term)) side->ReplaceChild(term, CardFunc::Developp(group));
    }
}

TEST_F(StepCheck, JudgesRandomStepsAsExactArithmeticDoes) {
    RandomEquations random{4};
    int right = 0;
    int wrong = 0;
    while (std::min(right, wrong) < 2000 && !HasFailure()) {
        // Ends the life of the last round's cards, so no pointer may be carried from one round to
        // the next.
        m_Arena.Clear();
        const CardLine* source = MakeLine(random.Line());
        const std::optional<Exact> solution = ExactSolution(source);
        if (!solution) continue;
        CardLine* player = source->Clone();
        TakeRandomStep(player, random);

        const std::optional<Exact> found = ExactSolution(player);
        // The verdict comes from the solutions and not from isCareless, since a slip can be
        // harmless, such as adding 0 on one side and subtracting it on the other. Equality is
        // asked first because 0 is its own opposite. A player's line without a solution equals
        // neither value and ends as DifferentValue.
        const Verdict expected = found == solution ? SameSign : found == -*solution ? OppositeSign : DifferentValue;
        EXPECT_EQ(m_Checker.ProcessVerif(source, player), expected) << LineText(source) << "\n" << LineText(player);
        ++(expected == SameSign ? right : wrong);
    }
}

}  // namespace
}  // namespace equation
