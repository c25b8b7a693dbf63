/*
 * Lays out four tables in two window sizes, saves a picture of each and checks that the visible
 * terms stay on their side's board. The style's textures and the background are chosen before the
 * level settles, and the picture and the rectangles are taken only afterwards.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "board/support/TestLevel.h"
#include "equation/cards/CardLine.h"
#include "equation/catalogue/CardMultiplicationDivisionUtility.h"

namespace board {
namespace {

using equation::CardType;

// One layout to try. The background is a bare name that gets "Images/fond/" put before it, and
// settings a row leaves out keep their defaults.
struct Table {
    const char* name;
    const char* equation;
    const char* background;
    test::TableSettings settings;
};

// Leaves a picture of each in the build folder's screenshots/, to be looked at after a change of layout or art.
TEST(TablePictures, EveryTermLiesOnItsBoardInEveryStyleAndWindow) {
    const Table tables[] = {
        {"free",
         "Key; div(mult(C1;C2);C3); add(C4;-C4); N0 = mult(C5;add(C6;C7)); -C8",
         "Fond5b",
         {.inLine = false, .deck = {"C1", "-C3", "C5"}}},
        {"letters",
         "mult(N2L;add(KeyL;C1L)); -C2L = div(add(C3L;N12L);-N3L)",
         "Fond7b",
         {.deck = {"N2L", "C1L"}, .style = CardType::Letter}},
        {"long-sum",
         "KeyT; C1T; -C2T; N14T; add(C3T;N1T); -N25T; C4T = div(C1T;N2T); -mult(N3T;add(KeyT;N1T))",
         "FondMaths",
         {.deck = {"N0T", "N1T", "N2T", "N3T", "N4T", "N5T", "N6T", "N7T", "N8T", "N9T", "KeyT", "C1T", "Bubble"},
          .style = CardType::Transparent}},
        {"stacked",
         "mult(C1;Key); add(C2;C3) = cpx(add(C1;C2)); div(C4;C5)",
         "Fond5",
         {.deck = {"C1"}, .sideBySide = false}},
    };
    // Two windows times four tables give eight pictures. The width is part of the name, as in
    // "table-free-1024", so the second window doesn't overwrite the first.
    for (const test::BenchSettings window : {test::BenchSettings{1024, 768}, {1280, 720}}) {
        for (const Table& table : tables) {
            test::TestBench bench{window};
            test::TestLevel level{bench, table.equation, table.settings};
            // The call gets only the style and not the level, so it is repeated for each table to
            // match the cards about to be drawn.
            equation::CardMultiplicationDivisionUtility::ChooseMultAndDivTexture(table.settings.style);
            level.m_Background = fmt::format("Images/fond/{}", table.background);
            level.Settle();
            bench.Screenshot(fmt::format("table-{}-{}", table.name, window.width));

            // Terms may reach slightly past their board, so its rectangle is grown by this much
            // before the comparison.
            constexpr float kOverhang = 8;
            for (const auto& [side, rect] : {std::pair{&level.Left(), level.board.m_RectBoard1},
                                             std::pair{&level.Right(), level.board.m_RectBoard2}}) {
                for (const engine::Rect& term : side->GetLRectVisible()) {
                    const engine::Rect room = rect.Grown(kOverhang);
                    // Two opposite corners are enough, because both rectangles are upright. A
                    // failed expectation doesn't stop the loop, so one run reports every term that
                    // sticks out.
                    EXPECT_TRUE(room.Contains(term.Position()) && room.Contains({term.XMax(), term.YMax()}))
                        << table.name << " at " << window.width << ": " << term;
                }
            }
        }
    }
}

}  // namespace
}  // namespace board
