/*
 * Checks two stretched effects by their geometry: the beam between a snapping place and the
 * dragged card, and the ribbon that FxTrail lays along a path. The beam is read from the draw
 * commands of a real drag, the ribbon straight from the vertices, texture coordinates and
 * triangles of its mesh.
 */
#include <gtest/gtest.h>

#include <set>

#include "board/scenery/FxTrail.h"
#include "board/support/Near.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "gui/screen/EffectSpace.h"
#include "gui/screen/GUIUtility.h"
#include "play/support/SceneryTable.h"
#include "rules/snapping/RlSnapMgr.h"

namespace test {
namespace {

using namespace engine;

TEST(SnapBeam, JoinsThePlaceToTheDraggedCardAndRunsThroughItsEightFrames) {
    for (const BenchSettings screen : {BenchSettings{}, kWideScreen}) {
        SceneryTable table{{.equation = "2*x + 3 = 6", .rules = "DeckToDiv", .deck = "2"}, screen};
        table.Press("deck:2");
        table.MoveTo(table.Under("2*x", 65) + Vector2{25, 0});
        table.FilmFor("SnapBeam", 0.8f);

        const auto [from, to] = rules::RlSnapMgr::ShownBeam().value();
        const DrawCommand beam = table.Drawn("Anims/FxSnap/Beam").at(0);
        // Maps the middle of the picture's top or bottom edge to the screen; these two points are
        // the beam's ends.
        const auto middleOfEdge = [&](float y) { return beam.transform.Apply(Vector2{beam.rect.Center().x, y}); };
        EXPECT_TRUE(IsNear(middleOfEdge(beam.rect.y), gui::GUIUtility::AdaptToScreen(from), 0.1f));
        EXPECT_TRUE(IsNear(middleOfEdge(beam.rect.YMax()), gui::GUIUtility::AdaptToScreen(to), 0.1f));
        EXPECT_EQ(table.Drawn("Anims/FxSnap/End").size(), 2u);

        // The set keeps distinct source corners, so 48 frames on a loop of eight pictures must
        // leave eight entries.
        std::set<std::pair<float, float>> frames;
        for (int frame = 0; frame < 48; ++frame) {
            table.Bench().RunFrames();
            const Rect part = table.Drawn("Anims/FxSnap/Beam").at(0).source;
            EXPECT_LE(part.XMax(), 1);
            frames.emplace(part.x, part.y);
        }
        EXPECT_EQ(frames.size(), 8u);

        table.Release();
        table.Bench().RunFrames(2);
        EXPECT_FALSE(table.Shows("Anims/FxSnap/Beam"));
    }
}

TEST(PathRibbon, SharesABendBetweenItsLegsAndRepeatsItsPicture) {
    TestBench bench{kWideScreen};
    SceneObject& road = SceneObject::Create("Road");
    const Mesh& mesh = road.AddComponent<MeshRenderer>().m_Mesh;
    road.AddComponent<board::FxTrail>().SetLPnt(std::vector<Vector2>{{0, 0}, {10, 0}, {10, 10}});
    bench.RunFrames();

    // Two vertices per path point, 10 to either side. At the bend (10, 0) the offset runs along
    // the diagonal, 7.07 in x and in y, which gives (2.93, 7.07) and (17.07, -7.07). Both legs use
    // this pair, so vertices 2 and 3 occur in the triangles of each.
    const std::vector<Vector2> edges{{0, 10}, {0, -10}, {2.93f, 7.07f}, {17.07f, -7.07f}, {0, 10}, {20, 10}};
    ASSERT_EQ(mesh.vertices.size(), edges.size());
    for (std::size_t index = 0; index < edges.size(); ++index) {
        EXPECT_TRUE(IsNear(gui::ParticuleV3ToV2(mesh.vertices[index]), edges[index])) << index;
    }
    EXPECT_EQ(mesh.uv.back(), (Vector2{2, 1}));
    EXPECT_EQ(mesh.triangles, (std::vector{0, 1, 2, 2, 1, 3, 2, 3, 4, 4, 3, 5}));
}

}  // namespace
}  // namespace test
