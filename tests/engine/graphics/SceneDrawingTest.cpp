#include <gmock/gmock.h>

#include "engine/graphics/Camera.h"
#include "engine/graphics/GUITexture.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/Screen.h"
#include "engine/imgui/GUIText.h"
#include "engine/scene/SceneObject.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using namespace test;
using testing::ElementsAre;

class SceneDrawing : public testing::Test {
protected:
    SceneDrawing() { camera.m_OrthographicSize = 5; }

    static SceneObject& ObjectAt(Vector3 position) {
        SceneObject& object = SceneObject::Create("Thing");
        object.m_LocalPosition = position;
        return object;
    }

    const std::vector<DrawCommand>& NextFrame() {
        bench.RunFrames();
        return bench.Drawn().commands;
    }

    // Ten pixels to a unit of the world.
    TestBench bench{{.width = 200, .height = 100}};
    Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
};

TEST_F(SceneDrawing, ACameraConvertsBothWays) {
    camera.Object().m_LocalPosition = {1, 0, -10};
    EXPECT_EQ(camera.WorldToScreenPoint({3, 4, 0}), (Vector3{120, 90, 10}));
    EXPECT_EQ(camera.ScreenToWorldPoint({120, 90, 10}), (Vector3{3, 4, 0}));
}

TEST_F(SceneDrawing, AScreenPictureIsPlacedByFractionsAndPixelsWithYUp) {
    GUITexture& picture = GUITexture::AddTo(ObjectAt({0.5f, 0.25f, 0}), Quarters(), {-10, 0, 20, 30});
    EXPECT_EQ(picture.GetScreenRect(), (Rect{90, 25, 20, 30}));
    EXPECT_EQ(NextFrame().at(0).Bounds(), (Rect{90, 45, 20, 30}));
    EXPECT_EQ(NextFrame().at(0).color, Color::White());
    EXPECT_TRUE(picture.HitTest({110, 55, 0}));
    EXPECT_FALSE(picture.HitTest({110, 56, 0}));
    EXPECT_FALSE(picture.HitTest({100, 40, 1}));

    picture.Object().m_LocalScale = {1, 0, 1};
    picture.color = {1, 0.25f, 0, 0.25f};
    EXPECT_EQ(picture.GetScreenRect(), (Rect{80, 25, 40, 30}));
    EXPECT_EQ(NextFrame().at(0).color, (Color{1, 0.5f, 0, 0.5f}));
    picture.SetEnabled(false);
    EXPECT_TRUE(NextFrame().empty());
}

TEST_F(SceneDrawing, AScreenPictureThatNoCameraSeesSaysSo) {
    camera.m_CullingMask = 1;
    GUITexture::AddTo(ObjectAt({}), Quarters(), {0, 0, 10, 10}).Object().m_Layer = 3;
    EXPECT_TRUE(NextFrame().empty());
    EXPECT_THAT(bench.TakeErrors(), ElementsAre("can't find camera rendering this object:Thing"));
}

TEST_F(SceneDrawing, OneNumberOrdersPicturesAndMeshesBeneathTheGUI) {
    ObjectAt({0.5f, 0.75f, -9}).AddComponent<GUIText>().text = "Hello";
    GUITexture::AddTo(ObjectAt({0, 0, 0.1f}), Quarters(), {4, 0, 2, 2});
    ObjectAt({-9.6f, 0, 0}).AddComponent<QuadRenderer>().Object().m_LocalScale = {0.2f, 1, 1};
    GUITexture::AddTo(ObjectAt({0, 0, -1}), Quarters(), {2, 0, 2, 2});

    std::vector<int> lefts;
    for (const DrawCommand& command : NextFrame()) lefts.push_back(RoundToInt(command.rect.x));
    EXPECT_THAT(lefts, ElementsAre(2, 3, 4, 100));
    EXPECT_EQ(bench.Drawn().FindText("Hello")->rect.y, 25);
}

TEST_F(SceneDrawing, AMeshFollowsItsObjectAndItsRewrites) {
    Mesh& mesh = ObjectAt({2, 0, 0}).AddComponent<MeshRenderer>(Material{.color = kGreen}).m_Mesh;
    mesh.vertices = {{0, 0, 0}, {4, 0, 0}, {0, 4, 0}};
    mesh.triangles = {0, 1, 2, 0, 1, 7, 2};
    EXPECT_EQ(NextFrame().at(0).Bounds(), (Rect{120, 10, 40, 40}));
    EXPECT_TRUE(Shows(Display::Screenshot(), 125, 45, kGreen));

    mesh.Clear();
    bench.RunFrames();
    EXPECT_TRUE(Shows(Display::Screenshot(), 125, 45, Color::Black()));
}

TEST_F(SceneDrawing, ParticlesStayBehindChangeColourAndOutliveTheStop) {
    const ParticleSettings settings{
        .rate = 10, .lifetime = {1, 1}, .speed = {}, .colorOverLifetime = {{{kRed, 0}, {kBlue, 1}}}};
    auto& emitter = ObjectAt({}).AddComponent<ParticleSystem>(settings);
    bench.RunFor(2);
    EXPECT_NEAR(emitter.ParticleCount(), 10, 1);

    emitter.Stop();
    emitter.Object().m_LocalPosition.x = 5;
    bench.RunFor(0.5f);
    ASSERT_NEAR(emitter.ParticleCount(), 5, 1);
    const DrawCommand& oldest = bench.Drawn().commands.front();
    EXPECT_NEAR(oldest.Center().x, 100, 0.01);
    EXPECT_GT(oldest.color.b, 0.8f);
    EXPECT_LT(oldest.color.a, 0.5f);
    bench.RunFor(0.6f);
    EXPECT_TRUE(bench.Drawn().commands.empty());
}

TEST_F(SceneDrawing, AWindowFollowsAResize) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    ASSERT_TRUE(Display::Open({.width = 400, .height = 300}));
    camera.m_BackgroundColor = kBlue;
    bench.RunFrames();
    Display::Resize(640, 360);
    bench.RunFrames();
    EXPECT_EQ(Screen::Size(), (Vector2{640, 360}));
    EXPECT_TRUE(Shows(Display::Screenshot(), 639, 359, kBlue));
    EXPECT_FALSE(Display::SaveScreenshot(bench.UserFolder() / "no such folder" / "shot.png"));
    EXPECT_EQ(bench.TakeErrors().size(), 1U);
}

}  // namespace
