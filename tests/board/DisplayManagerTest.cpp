/*
 * Checks where the terms of a side are placed and how far they shrink. The first tests give plain
 * rectangles to LayOutInRow and LayOutFreely, which answer with a rect for each term and one zoom
 * for the whole side. The later ones run whole levels, where Settle carries a layout through and
 * Board holds the zoom of each side, so that growth, gliding and predictions can be followed over
 * time. The last ones cover thumbnails, the search for an empty point and texture names.
 */
#include "board/DisplayManager.h"

#include <gtest/gtest.h>

#include <cmath>

#include "board/SkelkTextureUtility.h"
#include "board/layout/SideLayout.h"
#include "board/support/Near.h"
#include "board/support/TestLevel.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/support/Lines.h"

namespace board {
namespace {

using namespace equation;
using engine::Rect;
using engine::Vector2;
using ::test::IsNear;
using ::test::TestLevel;

// The left board when the sides stand next to each other. It ends at x = 479.32, and its middle is
// at 40 + 545.28 / 2 = 312.64, level with the equal sign.
constexpr Rect kBoard{39, 40, 440.32f, 545.28f};

class LayoutTest : public testing::Test {
protected:
    // A side of blank cards that keep the size they are given.
    static const CardGroupAdd& SideOf(const std::vector<Rect>& rects) {
        auto* side = MakeCard<CardGroupAdd>();
        for (const Rect& rect : rects) {
            Card* card = MakeCard<Card>();
            // Both rects get the same value, so a layout may start from either.
            card->m_WL2 = card->m_WG2 = rect;
            side->Add(card);
        }
        return *side;
    }

    // Looks at each pair once; a side with fewer than two terms has no overlap.
    static bool AnyTermsOverlap(const CardGroup& side) {
        for (int first = 0; first < side.Count(); ++first) {
            for (int second = 0; second < first; ++second) {
                if (side.Get(first)->m_WG2.Overlaps(side.Get(second)->m_WG2)) {
                    return true;
                }
            }
        }
        return false;
    }

    ::test::TestBench bench;
};

TEST_F(LayoutTest, ARowShrinksToFillItsBoardExactly) {
    const Rect card{0, 0, 100, 100};
    const SideLayout row = LayOutInRow(SideOf({card, card, card}), kBoard, 1, RowAlign::Right);

    // Each card takes 150, its own 100 and 25 on either side. Three need 450 where there is
    // 440.32, and 440.32 / 450 gives the zoom; the margins shrink with it.
    EXPECT_NEAR(row.zoom, 0.978488f, 1e-5f);
    EXPECT_NEAR(row.terms[0].rect.x, 39 + 25 * row.zoom, 0.01f);
    EXPECT_NEAR(row.terms[1].rect.x - row.terms[0].rect.x, 146.773f, 0.01f);
}

TEST_F(LayoutTest, AShortRowKeepsItsSizeAndIsAligned) {
    const Rect card{0, 0, 100, 100};
    const std::pair<RowAlign, float> cases[] = {
        {RowAlign::Right, 204.32f}, {RowAlign::Left, 64}, {RowAlign::Centre, 134.16f}};
    for (const auto& [align, left] : cases) {
        const SideLayout row = LayOutInRow(SideOf({card, card}), kBoard, 0.5f, align);
        EXPECT_TRUE(IsNear(row.terms[0].rect, {left, 262.64f, 100, 100})) << row.terms[0].rect;
        EXPECT_TRUE(IsNear(row.terms[1].rect, {left + 150, 262.64f, 100, 100})) << row.terms[1].rect;
    }
    // An empty side hands back the zoom it was given.
    EXPECT_EQ(LayOutInRow(SideOf({}), kBoard, 0.5f, RowAlign::Left).zoom, 0.5f);
}

TEST_F(LayoutTest, ALoneCardComesToRestAtTheEdgeItHungOver) {
    const Rect board{0, 0, 400, 400};
    // At the far edge a card rests 5 beyond the board: 305 + 100 = 405. One that starts very far
    // out comes back only part of the way in one layout, from -300 to -100.
    const std::pair<float, float> cases[] = {{-10, 0}, {303, 305}, {350, 305}, {150, 150}, {-300, -100}};
    for (const auto& [from, to] : cases) {
        const SideLayout layout = LayOutFreely(SideOf({{from, from, 100, 100}}), board, 1);
        EXPECT_EQ(layout.terms[0].rect, (Rect{to, to, 100, 100}));
    }
}

TEST_F(LayoutTest, OfTwoCardsOnOneSpotTheEarlierGoesLeftAndDown) {
    const Rect card{200, 250, 72, 72};
    const SideLayout layout = LayOutFreely(SideOf({card, card}), kBoard, 1);

    const Vector2 way = layout.terms[0].rect.Position() - card.Position();
    // Each card gives way by more than half its width, in opposite directions, so the two end up
    // clear of each other without shrinking.
    EXPECT_LT(way.x, -36);
    EXPECT_EQ(way.y, -way.x);
    EXPECT_EQ(layout.terms[1].rect.Position(), card.Position() - way);
    EXPECT_EQ(layout.zoom, 1);
}

TEST_F(LayoutTest, ACardComesOutFromUnderAButtonAtItsFullSize) {
    const std::vector<Rect> buttons{{0, 0, 80, 80}, {880, 0, 72, 72}, {952, 0, 72, 72}};
    const Rect rightBoard{541, 36, 440.32f, 545.28f};
    // Each start puts the middle of the card under a button. Only the middle has to come free; an
    // edge may still reach beneath.
    for (const auto& [board, from] : {std::pair{kBoard, Vector2{10, 40}},
                                      {kBoard, Vector2{-30, -20}},
                                      {rightBoard, Vector2{900, 20}},
                                      {rightBoard, Vector2{960, 30}}}) {
        const SideLayout layout = LayOutFreely(SideOf({Rect::At(from, {72, 72})}), board, 1, buttons);
        const Rect rect = layout.terms[0].rect;
        EXPECT_EQ(layout.zoom, 1) << from;
        for (const Rect& button : buttons) EXPECT_FALSE(button.Contains(rect.Center())) << rect;
    }
}

// As an undo brings it back, from before it was first laid out on its flat board.
TEST_F(LayoutTest, ACrowdedSideFromFarAwayAlsoLeavesTheButtonsFree) {
    const Rect back{0, 0, 80, 80};
    // The third term starts at 656, while the board already ends at 292.
    const CardGroupAdd& side = SideOf({{70, 110, 216, 72}, {70, 282, 302, 273}, {70, 656, 144, 72}});
    const SideLayout layout = LayOutFreely(side, {39, 40, 960, 252}, 0.7f, {back});
    const Rect product = layout.terms[0].rect;
    // The product is a row of cards as high as itself, so half its height in from the corner is
    // the middle of the first one.
    const Vector2 middleOfItsFirstCard = product.Position() + Vector2{product.height, product.height} / 2;
    EXPECT_FALSE(back.Contains(middleOfItsFirstCard)) << product;
}

TEST_F(LayoutTest, ATermThatALargeNeighbourHoldsUnderAButtonComesOutWithTheCrowdSmaller) {
    const Rect back{0, 0, 80, 80};
    const SideLayout layout = LayOutFreely(SideOf({{48, 52, 144, 156}, {134, 159, 517, 636}}), kBoard, 0.677f, {back});
    // A card is 72 wide at full size, which puts its middle 36 times the new zoom from the corner.
    const Vector2 middleOfItsFirstCard = layout.terms[0].rect.Position() + Vector2{36, 36} * layout.zoom;
    EXPECT_FALSE(back.Contains(middleOfItsFirstCard)) << layout.terms[0].rect;
    EXPECT_GE(layout.zoom, 0.5f);
}

TEST_F(LayoutTest, CardsDroppedOnOneSpotSpreadAndDontShrinkToSpecks) {
    const std::vector<Rect> buttons{{0, 0, 80, 80}};
    for (const Vector2 spot : {Vector2{94, 114}, {34, 524}, {404, 54}}) {
        std::vector<Rect> cards{{151, 158, 72, 72}, {340, 173, 72, 72}, {140, 349, 72, 72}};
        float zoom = 1;
        for (int drop = 0; drop < 6; ++drop) {
            // Each new card lands on the same spot and starts with the zoom the last drop left, so
            // losses would add up over the six drops.
            cards.push_back(Rect::At(spot, {72, 72}));
            const SideLayout layout = LayOutFreely(SideOf(cards), kBoard, zoom, buttons);
            // Only the position is carried over; the size stays at 72 and the zoom is passed on
            // separately.
            for (std::size_t card = 0; card < cards.size(); ++card)
                cards[card].SetPosition(layout.terms[card].rect.Position());
            zoom = layout.zoom;
        }
        EXPECT_GE(zoom, 0.59f) << spot;
    }
}

TEST_F(LayoutTest, ACardWithoutSizeGetsAFinitePlace) {
    // The card without size lies inside its neighbour, so the two must be parted with no width or
    // height to go by.
    const SideLayout layout = LayOutFreely(SideOf({{200, 250, 0, 0}, {190, 240, 72, 72}}), kBoard, 1);
    for (const auto& term : layout.terms) {
        EXPECT_TRUE(kBoard.Contains(term.rect.Position())) << term.rect;
    }
    EXPECT_EQ(layout.zoom, 1);
}

TEST_F(LayoutTest, ACrowdedSideShrinksAndGrowsBack) {
    TestLevel level{bench, "Key = C1", {.inLine = false}};
    for (int i = 0; i < 35; ++i) {
        Card* card = ::test::MakeTerm("C2");
        // i % 5 gives the column and i / 5, rounded down, the row. The last card lands at 45 + 4 *
        // 88 = 397 and 45 + 6 * 77 = 507, just inside the board.
        card->m_WL2.SetPosition({45.0f + static_cast<float>(i % 5 * 88), 45.0f + static_cast<float>(i / 5 * 77)});
        level.Left().Add(card);
    }

    level.Settle();
    EXPECT_GE(Board::m_ZoomBoardLeft, 0.8186f);
    level.Settle();
    const float crowded = Board::m_ZoomBoardLeft;
    EXPECT_LT(crowded, 0.85f);
    EXPECT_EQ(level.Left().Get(0)->m_ZG2.x, crowded);
    EXPECT_FALSE(AnyTermsOverlap(level.Left()));
    EXPECT_EQ(Board::m_ZoomBoardRight, 1);

    // Only the first card is left. The zoom need not recover in one layout: one settle must show
    // growth, and full size is expected after three.
    level.Left().m_LEqtGroupElt.resize(1);
    level.Settle();
    EXPECT_GT(Board::m_ZoomBoardLeft, crowded);
    level.Settle();
    level.Settle();
    EXPECT_EQ(level.Left().Get(0)->m_WG2.Size(), (Vector2{72, 72}));
}

TEST_F(LayoutTest, CardsGlideTowardsTheEqualSign) {
    TestLevel level{bench, "Key; C1 = C2"};
    level.ActivateDplMgr();
    bench.RunFor(0.15f);
    EXPECT_TRUE(level.GetEqtLine()->IsMoving());
    // Key comes to rest at 479.32 - 25 - 72 - 50 - 72 = 260.32, leaving room for C1 and the
    // margins. After 0.15 seconds it is about midway there from 60.
    EXPECT_NEAR(level.Left().Get(0)->m_WG2.x, (60 + 260.32f) / 2, 15);

    bench.RunFor(0.25f);
    EXPECT_FALSE(level.GetEqtLine()->IsMoving());
    EXPECT_NEAR(level.Left().Get(1)->m_WG2.XMax(), 479.32f - 25, 0.01f);
    EXPECT_NEAR(level.Right().Get(0)->m_WG2.x, 541 + 25, 0.01f);
}

TEST_F(LayoutTest, RowsSideBySideAreLevelWithTheEqualSign) {
    TestLevel level{bench, "Key = C1"};
    level.Settle();
    EXPECT_EQ(level.Left().Get(0)->m_WG2.Center().y, level.board.m_EqualSignPos.y);
    EXPECT_EQ(level.Right().Get(0)->m_WG2.Center().y, level.board.m_EqualSignPos.y);
}

TEST_F(LayoutTest, ATermTallerThanALowBoardShrinksOntoIt) {
    constexpr Rect kLowBoard{39, 40, 440, 409};
    const CardGroupAdd& side = SideOf({{100, 100, 72, 72}, {250, 60, 72, 900}});
    for (const SideLayout& layout :
         {LayOutInRow(side, kLowBoard, 1, RowAlign::Right), LayOutFreely(side, kLowBoard, 1)}) {
        // With a slack of 1 above and 10 below, the term of 900 has to come down to 420 at most,
        // less than half its size.
        EXPECT_GE(layout.terms.back().rect.y, kLowBoard.y - 1);
        EXPECT_LE(layout.terms.back().rect.YMax(), kLowBoard.YMax() + 10);
    }
}

TEST_F(LayoutTest, APredictionMovesNothingAndComesTrue) {
    for (const bool inLine : {true, false}) {
        TestLevel level{bench, "mult(C1;add(Key;N2)); C3 = div(C2;N3)", {.inLine = inLine}};
        const CardList terms = level.Left().GetLCardInGroup();
        const Rect before = terms[1]->m_WG2;

        // The prediction is written to the m_DplMgrComputed fields alone. No card moves and no
        // action starts, so the real layout below can be held against it.
        DisplayManager::ComputeEquationRect(*level.GetEqtLine());
        EXPECT_EQ(terms[1]->m_WG2, before);
        EXPECT_EQ(level.Actions().GetNbAction(), 0);

        level.Settle();
        for (const Card* term : terms) {
            EXPECT_TRUE(IsNear(term->m_DplMgrComputedRect, term->m_WG2)) << term->m_DplMgrComputedRect;
        }
        for (const Card* leaf : level.GetEqtLine()->GetEqCard()) {
            EXPECT_TRUE(IsNear(leaf->m_DplMgrComputedZoom, leaf->m_ZG2)) << leaf->m_DplMgrComputedZoom;
        }
        for (const Card* leaf : level.Right().GetAllChildRecus()) {
            EXPECT_TRUE(IsNear(leaf->m_DplMgrComputedRect, leaf->m_WG2)) << leaf->m_DplMgrComputedRect;
        }
    }
}

TEST_F(LayoutTest, TheHiddenSideOfASingleBoardShrinksToNothingButStaysFinite) {
    TestLevel level{bench, "Key = mult(C1;cpx(add(C2;C3)))", {.leftSideOnly = true}};
    level.Settle();
    DisplayManager::ComputeEquationRect(*level.GetEqtLine());

    // The side that isn't shown is parked far off to the right.
    EXPECT_EQ(level.Right().Get(0)->m_WG2.x, 2000);
    level.Right().ForEachBelow([](const Card* card) {
        // A zoom of zero must not spoil the places of nested cards, such as those inside the
        // created one.
        EXPECT_EQ(card->m_DplMgrComputedZoom, Vector2{});
        EXPECT_TRUE(std::isfinite(card->m_DplMgrComputedRect.x));
    });
}

TEST_F(LayoutTest, AThumbnailNeedsNoLevel) {
    Board board;
    board.Start(true);
    CardLine* line = ::test::MakeLine("Key = C1");
    line->ComputeLocal();
    // The line is first laid out at full size on the bare board; the next call scales that result
    // into the small rect.
    DisplayManager{}.InlineProcess(*line, Placement::Immediate);

    DisplayManager::PlaceEquationInRect(*line, {100, 100, 300, 72});

    EXPECT_TRUE(IsNear(line->m_REqualSign.Center(), {250, 136}));
    // At full size Key starts at 382.32, which is 127.84 left of the equal sign at 510.16. The
    // thumbnail is half as large, so it starts 63.92 left of 250, at 186.08.
    EXPECT_TRUE(IsNear(line->LeftSideGroupAdd()->Get(0)->m_WG2, {186.08f, 118, 36, 36}));
}

// With nothing in the way, the answer lies 25 in from both near edges: 10 + 25 and 20 + 25. If one
// side of the area is just 25 long, the answer is 1 left of its corner and so outside it, which a
// caller has to expect.
TEST(FindFurtherPosition, AnswersTheEmptiestPointOfTheGrid) {
    const struct {
        Rect area;
        std::vector<Rect> obstacles;
        Vector2 expected;
    } cases[] = {
        {{10, 20, 100, 100}, {}, {35, 45}},
        {{0, 0, 200, 0}, {{0, -50, 100, 100}}, {125, 0}},
        {{0, 0, 500, 250}, {{0, 0, 250, 250}}, {375, 125}},
        {{10, 20, 25, 100}, {}, {9, 20}},
        {{10, 20, 100, 25}, {}, {9, 20}},
    };
    for (const auto& [area, obstacles, expected] : cases) {
        EXPECT_EQ(DisplayManager::FindFurtherPosition(area, obstacles), expected) << area;
    }
}

TEST(SkelkTextureUtility, CountsChaptersAndCreaturesFromOne) {
    // Chapters are passed counting from zero, so 2 becomes L3. The zero is put in front of the
    // creature's number even when that has two digits, hence 010.
    SkelkTextureUtility::SetChapter(2);
    EXPECT_EQ(SkelkTextureUtility::skelkTextureNames.front(), "L3_01");
    EXPECT_EQ(SkelkTextureUtility::skelkTextureNames.back(), "L3_010");
}

}  // namespace
}  // namespace board
