/*
 * Watches the cracks that spread over the board while one side still waits for its card. Some
 * tests reach them as a player would, by dropping the deck's card on one side; others call
 * StartCrack and AddOneCrack on the shared MthDecor::m_FxCrack, so that geometry and counts can be
 * checked without waiting. StartCrack gives a starting point and a limiting rectangle, and
 * StopCrack begins the retreat, which finishes in the state Ended. Each test builds its table
 * before it touches the shared effect.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "board/scenery/FxCrack.h"
#include "board/support/Near.h"
#include "play/support/SceneryTable.h"

namespace test {
namespace {

using namespace board;
using namespace engine;

const LevelText kCracking{.equation = "x + a = b", .rules = "DeckToAdd:manual", .deck = "c", .adjust = [](auto& level) {
                              level.m_FxCrack = level.m_SoundCrack = true;
                          }};

// The background itself, and the cracks that show it darkened.
bool ShowsCracks(SceneryTable& table) {
    return table.Drawn("Fond3b").size() == 2;
}

TEST(Cracks, GrowWhileTheOtherSideWaitsForItsCardAndThenDrawBack) {
    for (const BenchSettings screen : {BenchSettings{}, kWideScreen}) {
        SceneryTable table{kCracking, screen};
        table.Press("deck:c");
        // The card goes to the left side only, so the right side is left waiting. Cracks do not
        // show in the first 1.4 seconds, and dropping the card on the right further down makes
        // them withdraw.
        table.MoveTo(table.EmptySpot(MoveTable::Side::Left));
        table.Release();
        table.Bench().RunFor(1.4f);
        EXPECT_FALSE(ShowsCracks(table));
        table.TakeSounds();
        table.FilmFor("Cracks", 8);
        EXPECT_TRUE(ShowsCracks(table));

        Sounds sounds = table.TakeSounds();
        std::erase_if(sounds, [](const std::string& name) { return !name.starts_with("Cracks_"); });
        EXPECT_GT(sounds.size(), 25u) << "the bursts come ever faster";
        // Other sounds are filtered out first, so this compares neighbouring bursts: the same
        // crack sound must not come twice running.
        EXPECT_EQ(std::ranges::adjacent_find(sounds), sounds.end());

        table.Drag("deck:c", table.EmptySpot(MoveTable::Side::Right));
        EXPECT_TRUE(table.Bench().RunUntil([&] { return !ShowsCracks(table); }, 2));
    }
}

TEST(Cracks, FallSilentWhenTheyHaveNoMoreRoom) {
    SceneryTable table{kCracking};
    MthDecor::m_FxCrack->StartCrack({400, 400}, {320, 320, 150, 150}, 0);
    table.Bench().RunFor(20);
    EXPECT_THAT(table.TakeSounds(), testing::Not(testing::IsEmpty()));
    table.Bench().RunFor(4);
    EXPECT_LT(table.TakeSounds().size(), 3u);
}

TEST(Cracks, ExplodeInOneBurstWhenAsked) {
    SceneryTable table{kCracking};
    FxCrack& cracks = *MthDecor::m_FxCrack;
    cracks.StartCrack({400, 400}, {0, 0, 800, 700}, 0);
    cracks.m_DoExplosion = true;
    const std::size_t seed = cracks.Cracks().size();
    // Stops at the first frame in which the number changes, so the jump of more than ten has to
    // happen in a single step.
    table.Bench().RunUntil([&] { return cracks.Cracks().size() > seed; });
    EXPECT_GT(cracks.Cracks().size(), seed + 10);
    EXPECT_FALSE(cracks.m_DoExplosion);
}

TEST(Cracks, ReckonWithDirections) {
    constexpr float kQuarter = kPi / 2;
    // The arms from (1, 1) are (0, 2) and (3, 0), which span an area of 6; swapping them flips the
    // sign.
    EXPECT_FLOAT_EQ(FxOneCrack::ProduitVectoriel({1, 1}, {1, 3}, {4, 1}), 6);
    EXPECT_FLOAT_EQ(FxOneCrack::ProduitVectoriel({1, 1}, {4, 1}, {1, 3}), -6);
    EXPECT_NEAR(FxOneCrack::ProduitScalaire(0.3f, 0.3f + kQuarter), 0, 1e-6f);
    EXPECT_NEAR(FxOneCrack::ProduitScalaire(Vector2{0, 3}, kQuarter), 3, 1e-6f);
    // The second angle is the same direction as pi + 0.3, so the middle is pi + 0.1, written as
    // 0.1 - pi. A plain average would give 0.1, the opposite direction.
    EXPECT_NEAR(FxOneCrack::BlendAngle(kPi - 0.1f, 0.3f - kPi), 0.1f - kPi, 1e-5f) << "over the seam";
}

TEST(Cracks, NeverCrossEachOtherOrTheBoardsEdge) {
    SceneryTable table{kCracking};
    FxCrack& cracks = *MthDecor::m_FxCrack;
    const Rect limit{300, 250, 400, 300};
    cracks.StartCrack({400, 400}, limit, 100);
    for (int attempt = 0; attempt < 2000; ++attempt) cracks.AddOneCrack();

    // Gives the signed distance of a point from the endless line through a crack; the sign tells
    // the side.
    const auto sideOf = [](const FxOneCrack& line, Vector2 point) {
        const Vector2 along = (line.End() - line.m_P0).Normalized();
        return Dot({-along.y, along.x}, point - line.m_P0);
    };
    // Ends that merely touch the line, as where one crack branches from another, stay within 0.05
    // and do not count. Two cracks cross only if each straddles the other, which also lets a crack
    // be compared with itself.
    const auto straddles = [&](const FxOneCrack& line, const FxOneCrack& other) {
        const auto [low, high] = std::minmax({sideOf(line, other.m_P0), sideOf(line, other.End())});
        return low < -0.05f && high > 0.05f;
    };
    EXPECT_GT(cracks.Cracks().size(), 20u);
    // The first crack starts 41 to the left of and above the given point, not on it.
    EXPECT_TRUE(IsNear(cracks.Cracks().at(0).m_P0, Vector2{359, 359}));
    for (const FxOneCrack& one : cracks.Cracks()) {
        EXPECT_TRUE(limit.Contains(one.End()));
        for (const FxOneCrack& other : cracks.Cracks()) EXPECT_FALSE(straddles(one, other) && straddles(other, one));
    }
}

TEST(Cracks, TwentyThreePiecesDrawBackInFiveSteps) {
    SceneryTable table{kCracking};
    FxCrack& cracks = *MthDecor::m_FxCrack;
    cracks.StartCrack({500, 400}, {0, 0, 1024, 768}, 100);
    // An attempt may add nothing, so the loop goes by the number of pieces and the 200 merely
    // bounds it.
    for (int attempt = 0; attempt < 200 && cracks.Cracks().size() < 23; ++attempt) cracks.AddOneCrack();
    cracks.StopCrack();
    table.TakeSounds();

    std::vector<std::size_t> sizes;
    table.Bench().RunUntil(
        [&] {
            // Notes a size only when it changes: five pieces go at each step, and the last step
            // takes the three that remain.
            if (sizes.empty() || sizes.back() != cracks.Cracks().size()) sizes.push_back(cracks.Cracks().size());
            return cracks.CurrentState() == FxCrack::State::Ended;
        },
        0.4f);
    EXPECT_EQ(sizes, (std::vector<std::size_t>{23, 18, 13, 8, 3, 0}));
    EXPECT_EQ(table.TakeSounds().size(), 3u);
}

TEST(Cracks, GoWithTheirLevelAndComeOnlyWhereALevelAsks) {
    SceneryTable table{kCracking};
    MthDecor::m_FxCrack->StartCrack({500, 400}, {0, 0, 1024, 768}, 0);
    table.Bench().RunFor(2);
    ASSERT_TRUE(ShowsCracks(table));

    table.Begin({.equation = "x = a", .adjust = [](auto& level) { level.m_FxCrack = false; }});
    // The effect object still takes the call in a level without cracks, but nothing may be drawn.
    MthDecor::m_FxCrack->StartCrack({500, 400}, {0, 0, 1024, 768}, 0);
    table.Bench().RunFor(1);
    EXPECT_FALSE(ShowsCracks(table));
}

}  // namespace
}  // namespace test
