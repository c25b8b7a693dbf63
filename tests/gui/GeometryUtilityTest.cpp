/*
 * Checks the rectangle and spline helpers against figures that can be worked out by hand.
 */
#include "gui/math/GeometryUtility.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace gui {
namespace {

using namespace engine;

constexpr Rect kSquare{0, 0, 10, 10};

TEST(GeometryUtility, AMarginWidensTheHitButTheFarEdgeStaysOutside) {
    EXPECT_FALSE(GeometryUtility::RectContainsPnt(kSquare, {10, 5}, 0));
    EXPECT_TRUE(GeometryUtility::RectContainsPnt(kSquare, {10, 5}, 1));
    EXPECT_TRUE(GeometryUtility::RectContainsPnt(kSquare, {-1, 5}, 1));
    // The margin stretches the square to -1 and 11. The near edge belongs to it, the far edge does
    // not.
    EXPECT_FALSE(GeometryUtility::RectContainsPnt(kSquare, {5, 11}, 1));
}

TEST(GeometryUtility, TheDistanceToARectangleIsTheLargerGap) {
    // The gaps are 3 and 4. The answer is the larger, not the diagonal of 5.
    EXPECT_EQ(GeometryUtility::DistToRect(kSquare, {13, 14}), 4);
    EXPECT_EQ(GeometryUtility::DistToRect(kSquare, {-6, -2}), 6);
    EXPECT_EQ(GeometryUtility::DistToRect(kSquare, {3, 10}), 0);
}

TEST(GeometryUtility, ReshapesRectangles) {
    // The centre (5, 10) stays where it is while the size doubles around it.
    EXPECT_EQ(GeometryUtility::ZoomRect({0, 0, 10, 20}, 2), (Rect{-5, -10, 20, 40}));
    EXPECT_EQ(GeometryUtility::Union(kSquare, {-5, 8, 7, 7}), (Rect{-5, 0, 15, 15}));
    EXPECT_EQ(GeometryUtility::SyncRectCenter({0, 0, 4, 4}, Vector2{20, 20}), (Rect{18, 18, 4, 4}));
    EXPECT_EQ(GeometryUtility::SyncRectCenter({0, 0, 4, 4}, Rect{10, 10, 20, 20}), (Rect{2, 18, 4, 4}));
}

TEST(GeometryUtility, TwoPointsGiveAStraightEvenPath) {
    const std::vector<Vector2> ends{{0, 0}, {100, 0}};
    const std::vector<Vector2> path = GeometryUtility::CreateSpline(ends, 30);
    // The steps are evened out to 20, below the 30 asked for, so that the last point falls on the
    // end.
    ASSERT_EQ(path.size(), 6u);
    for (std::size_t i = 0; i < path.size(); ++i) {
        EXPECT_NEAR(Distance(path[i], {20 * static_cast<float>(i), 0}), 0, 1e-4f);
    }
    EXPECT_EQ(GeometryUtility::CreateSpline(std::span(ends).first(1), 30).size(), 1u);
    EXPECT_TRUE(GeometryUtility::CreateSpline({}, 30).empty());
}

TEST(GeometryUtility, APathPassesEachPointOnceAndHasNoCorner) {
    const std::vector<Vector2> points{{0, 0}, {100, 60}, {220, 20}, {300, 90}};
    const std::vector<Vector2> path = GeometryUtility::CreateSpline(points, 5);
    // The comparison is exact: the path runs through the given points themselves, and where two
    // pieces meet the point is not repeated.
    for (const Vector2 point : points) EXPECT_EQ(std::ranges::count(path, point), 1) << point;
    for (std::size_t i = 2; i < path.size(); ++i) {
        // A cosine of 0.98 allows a turn of about 11 degrees from one step to the next.
        EXPECT_GT(Dot((path[i] - path[i - 1]).Normalized(), (path[i - 1] - path[i - 2]).Normalized()), 0.98f) << i;
    }
}

}  // namespace
}  // namespace gui
