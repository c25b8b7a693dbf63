/*
 * Checks the stack of equation lines that undo and jumps work on. The last line is the live one,
 * and storing a move leaves a copy of it beneath, so a fresh level reads 00 and the moves N1 and
 * N2 make it 0122. A test plays by swapping the term on the right and storing the line, then
 * compares the stack's text, the count of moves and the places that the two events reported.
 */
#include "board/CardLineList.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "board/support/TestLevel.h"
#include "equation/cards/CardLine.h"
#include "equation/support/Lines.h"

namespace board {
namespace {

using ::test::LineText;
using testing::ElementsAre;

class UndoTest : public testing::Test {
protected:
    UndoTest() {
        lines.LineStored.Add(listener, [this](int place) { stored.push_back(place); });
        lines.LineUndone.Add(listener, [this](int place) { undone.push_back(place); });
    }

    // Changes the live line and counts a move, but leaves the storing to the caller, so a test can
    // stop halfway through a move.
    void ChangeRightSideTo(const char* term) {
        level.Right().Clear();
        level.Right().Add(::test::MakeTerm(term));
        RunningLevel::AddAMove();
    }

    void Play(std::initializer_list<const char*> terms) {
        for (const char* term : terms) {
            ChangeRightSideTo(term);
            lines.PutEqtLineInMemory();
        }
    }

    // The right side of every line, the live one last.
    std::string Stack() const {
        std::string text;
        for (int place = 0; place < lines.Count(); ++place) {
            text += lines.LineAt(place)->RightSideGroupAdd()->Get(0)->Print();
        }
        return text;
    }

    test::TestBench bench;
    test::TestLevel level{bench, "Key = N0"};
    CardLineList& lines = level.m_EqtLineList;
    engine::Owner listener;
    std::vector<int> stored;
    std::vector<int> undone;
};

TEST_F(UndoTest, GoesBackMoveByMoveWithTheCount) {
    EXPECT_FALSE(lines.CanUndo());
    Play({"N1", "N2"});
    EXPECT_EQ(Stack(), "0122");
    EXPECT_EQ(lines.GetNbMove(), 2);

    lines.UndoEqtLine();
    EXPECT_EQ(Stack(), "011");
    EXPECT_EQ(lines.GetNbMove(), 1);
    lines.UndoEqtLine();
    // One undo too many: only the first line is left, so nothing changes and no event is raised.
    lines.UndoEqtLine();
    EXPECT_EQ(Stack(), "00");
    EXPECT_EQ(lines.GetNbMove(), 0);
    EXPECT_FALSE(lines.CanUndo());
    EXPECT_THAT(stored, ElementsAre(1, 2));
    EXPECT_THAT(undone, ElementsAre(1, 0));
}

TEST_F(UndoTest, AMoveThatChangesNothingIsNotStored) {
    // The term is a new card with the old content, so it is the content that decides whether a
    // line has changed.
    ChangeRightSideTo("N0");
    EXPECT_FALSE(lines.PutEqtLineInMemory());
    EXPECT_FALSE(lines.CanUndo());
}

TEST_F(UndoTest, AMoveThatIsNotCountedStaysSoAfterAnUndo) {
    ChangeRightSideTo("N1");
    // Taken off before the line is stored, so of the two moves only N2's counts.
    lines.RemoveOneMove();
    lines.PutEqtLineInMemory();
    Play({"N2"});
    EXPECT_EQ(lines.GetNbMove(), 1);
    lines.UndoEqtLine();
    lines.RemoveOneMove();
    EXPECT_EQ(lines.GetNbMove(), 0);
}

TEST_F(UndoTest, HalfAMoveIsTakenBackAlone) {
    Play({"N1"});
    ChangeRightSideTo("N2");
    // The stack now reads 012. Undo drops the pending change and returns to 011, leaving N1's
    // stored move and its count alone.
    lines.CurrentHasChanged();

    lines.UndoEqtLine();

    EXPECT_EQ(Stack(), "011");
    EXPECT_EQ(lines.GetNbMove(), 1);
    EXPECT_TRUE(undone.empty());
}

TEST_F(UndoTest, TheLiveLineStaysLiveAndItsStoredCopyIsVisible) {
    const equation::CardLine* live = lines.GetEqtLine();
    // Hidden before the copies are taken, yet the line that undo brings back must show it.
    level.Left().ShowCard(false);
    Play({"N1", "N2"});
    EXPECT_EQ(lines.GetEqtLine(), live);

    lines.UndoEqtLine();
    EXPECT_TRUE(level.Left().Get(0)->m_ShowCard);
}

TEST_F(UndoTest, TwoStoredLinesAlikeDoNotConfuseIt) {
    // Stores the line unchanged, so places 0 and 1 both hold N0. N1 goes to place 2, and after its
    // undo N2 goes there again.
    lines.AddNewLine();
    Play({"N1"});
    lines.UndoEqtLine();
    Play({"N2"});

    EXPECT_EQ(Stack(), "0022");
    EXPECT_THAT(stored, ElementsAre(1, 2, 2));
}

TEST_F(UndoTest, AJumpBackCutsTheStackAtOnceAndPlayGoesOnFromThere) {
    Play({"N1", "N2", "N3"});
    const equation::CardLine* tile = lines.LineAt(1)->Clone();

    level.JumpBack(*tile, 1);
    EXPECT_EQ(Stack(), "011");
    EXPECT_EQ(lines.GetNbMove(), 1);
    // Going from place 3 to place 1 counts as two undos.
    EXPECT_EQ(level.m_RuleUndoCount, 2);

    Play({"N7"});
    EXPECT_EQ(Stack(), "0177");
    EXPECT_EQ(LineText(tile), "Key = N1");
}

TEST_F(UndoTest, AJumpToTheNewestLineGivesUpOnlyAHalfDoneMove) {
    Play({"N1"});
    level.JumpBack(*lines.LineAt(1), 1);
    EXPECT_EQ(level.m_RuleUndoCount, 0);

    ChangeRightSideTo("N2");
    lines.CurrentHasChanged();
    // With a change pending, the same jump that cost nothing above now counts as one undo.
    level.m_IsMoveHalfDone = true;
    level.JumpBack(*lines.LineAt(1), 1);
    EXPECT_EQ(Stack(), "011");
    EXPECT_EQ(level.m_RuleUndoCount, 1);
    EXPECT_FALSE(lines.HasUnstoredChange());
}

TEST_F(UndoTest, AJumpToALineThatWasUndonePutsItOnTop) {
    Play({"N1", "N2", "N3"});
    const equation::CardLine* tile = lines.LineAt(3);
    lines.UndoEqtLine();
    lines.UndoEqtLine();

    // The undos have cut the stack to 011, so place 3 lies beyond its end. The tile's line is
    // stored on top instead and becomes the live one, with no move added.
    level.JumpBack(*tile, 3);

    EXPECT_EQ(Stack(), "0133");
    EXPECT_EQ(lines.GetNbMove(), 1);
    EXPECT_EQ(level.m_RuleUndoCount, 0);
}

TEST_F(UndoTest, WithoutAnyHelpAJumpReplacesOnlyTheLiveLine) {
    level.levelPrototype->m_HistoryMode = levels::LevelPrototype::HistoryMode::NoHelp;
    ChangeRightSideTo("N1");

    // Nothing is stored or cut in this mode: 01 becomes 05, and the move already counted stays
    // counted.
    level.JumpBack(*::test::MakeLine("Key = N5"), 0);

    EXPECT_EQ(Stack(), "05");
    EXPECT_EQ(lines.GetNbMove(), 1);
}

}  // namespace
}  // namespace board
