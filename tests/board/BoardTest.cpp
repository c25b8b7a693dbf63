/*
 * Checks the board's geometry: where the equal sign, the deck and the two sides lie, which points
 * count as inside a side, and what zoom a position gives. The rectangles are read only after Start
 * or SetBoardSize has worked them out. The zooms of the sides are static, shared by all boards,
 * and Start puts them back to 1.
 */
#include "board/Board.h"

#include <gtest/gtest.h>

#include "board/support/Near.h"
#include "engine/support/TestBench.h"
#include "gui/screen/ScreenManager.h"

namespace board {
namespace {

using engine::Rect;
using engine::Vector2;
using test::IsNear;

TEST(Board, PlacesEqualSignAndDeck) {
    const test::TestBench bench;
    Board board;
    board.Start(true);
    EXPECT_TRUE(IsNear(board.m_EqualSignPos, {510.16f, 312.64f}));
    EXPECT_TRUE(IsNear(board.m_RectDeck, {179.2f, 668, 665.6f, 80}));

    board.m_DisplayHorizontaly = false;
    board.SetBoardSize();
    EXPECT_TRUE(IsNear(board.m_EqualSignPos, {519, 292}));
    EXPECT_EQ(board.m_RectBoard2, (Rect{39, 340, 960, 252}));
}

TEST(Board, EndsAboveTheDeckOnAWideScreen) {
    const test::TestBench bench{{.width = 1280, .height = 720}};
    gui::ScreenManager::DetectResolution();
    for (const bool single : {false, true}) {
        for (const bool sideBySide : {false, true}) {
            Board board;
            board.m_DisplayLeftSideOnly = single;
            board.m_DisplayHorizontaly = sideBySide;
            board.Start(false);
            EXPECT_LT(board.m_RectBoard1.YMax(), board.m_RectDeck.y);
            EXPECT_LT(board.m_RectBoard2.YMax(), board.m_RectDeck.y);
            EXPECT_FALSE(board.m_RectBoard1.Overlaps(board.m_RectBoard2));
        }
    }
}

TEST(Board, NearEdgesAreInsideAndFarEdgesAreNot) {
    const test::TestBench bench;
    Board board;
    board.m_DisplayLeftSideOnly = true;
    board.Start(false);

    EXPECT_TRUE(board.IsInBoard(Vector2{39, 40}));
    // The far edge is at 929 and half of the 20 is kept clear of it: 918 + 10 = 928 is still
    // inside, 919 + 10 = 929 is not.
    EXPECT_FALSE(board.IsInBoard(Vector2{929, 100}));
    EXPECT_TRUE(board.IsInBoardLeft({918, 100}, 20));
    EXPECT_FALSE(board.IsInBoardLeft({919, 100}, 20));
    EXPECT_FALSE(board.IsInBoardRight(board.m_RectBoard2.Position()));
}

TEST(Board, ZoomFadesAsACardLeavesASide) {
    const test::TestBench bench;
    Board board;
    board.Start(false);
    Board::m_ZoomBoardLeft = 0.8f;
    Board::m_ZoomBoardRight = 0.5f;

    EXPECT_FLOAT_EQ(Board::GetBoardZoom({200, 200}), 0.8f);
    // A card measures 72 at zoom 1, so 0.5 gives 36.
    EXPECT_FLOAT_EQ(Board::GetBoardCardSize({700, 200}), 36);
    // This is 25 to the left of the edge at 39, where the zoom is halfway from 0.8 back to 1.
    EXPECT_FLOAT_EQ(Board::GetBoardZoom({14, 200}), 0.9f);
    EXPECT_FLOAT_EQ(Board::GetBoardZoom({200, 700}), 1);
    EXPECT_NEAR(Board::GetBoardZoom({510.16f, 200}), 0.7661f, 0.001f);

    board.Start(false);
    EXPECT_EQ(Board::GetBoardZoom({200, 200}), 1);
}

}  // namespace
}  // namespace board
