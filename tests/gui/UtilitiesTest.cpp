#include <gmock/gmock.h>

#include "engine/canvas/Label.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/support/TestBench.h"
#include "gui/debug/GUITest.h"
#include "gui/math/GeometryUtility.h"
#include "gui/math/MathUtility.h"
#include "gui/math/Shapes.h"
#include "gui/screen/Drawing.h"
#include "gui/screen/GUIUtility.h"
#include "gui/screen/HardwareUtility.h"
#include "gui/screen/RealSpace.h"
#include "gui/screen/ScreenManager.h"
#include "gui/text/FontUtility.h"
#include "gui/text/TextMesh.h"
#include "gui/util/BugFix.h"
#include "gui/util/Containers.h"
#include "gui/util/FileUtility.h"
#include "gui/util/JSONRequest.h"
#include "gui/util/ObjectFiles.h"
#include "gui/util/TextureUtility.h"
#include "gui/util/WImColor.h"

namespace {

using namespace engine;
using namespace gui;
using namespace testing;

TEST(Containers, TheQueueGivesTheOldestFirst) {
    SimpleQueue<int> queue;
    for (const int value : {4, 5, 6, 5}) queue.Enqueue(value);
    EXPECT_EQ(queue.Dequeue(), 4);
    EXPECT_EQ(queue.IndexOfValue(5), 0);
    EXPECT_FALSE(queue.Contains(4));
    EXPECT_THAT(queue.ToArray(), ElementsAre(5, 6, 5));
    queue.Clear();
    EXPECT_THROW(queue.Dequeue(), std::out_of_range);
}

TEST(Containers, TheSortedListKeepsADictionarysOrderAndRefusesAKeyTwice) {
    UglySortedList<std::string, int> list;
    for (const auto& [key, value] : {std::pair{"B", 2}, {"z", 4}, {"a", 1}, {"é", 3}}) list.Add(key, value);
    EXPECT_THROW(list.Add("a", 9), InvalidOperationError);
    EXPECT_THAT(list.Values(), ElementsAre(1, 2, 3, 4));
    EXPECT_EQ(list["é"], 3);
    EXPECT_THROW(list["q"], std::out_of_range);
}

TEST(JSONRequest, ReadsColoursAndVectorsLeniently) {
    const std::pair<const char*, Color> cases[] = {
        {"{}", {0, 0, 0, 1}},
        {R"({"r": 0.5, "g": 1})", {0.5f, 1, 0, 1}},
        {R"({"b": " 0.25", "a": "clear"})", {0, 0, 0.25f, 0}},
    };
    for (const auto& [text, color] : cases) {
        EXPECT_EQ(ColorExtensions::DecodeJson(ParseJson(text)), color) << text;
        EXPECT_EQ(ColorExtensions::DecodeJson(ColorExtensions::ToJson(color)), color) << text;
    }
    EXPECT_THROW(ColorExtensions::DecodeJson(ParseJson(R"({"r": true})")), FormatError);
    const Vector3 place{1, 2.5f, -3};
    EXPECT_EQ(VectorExtensions::DecodeJson(Vector3{}, VectorExtensions::ToJson(place)), place);
    EXPECT_EQ(VectorExtensions::DecodeJson(place, VectorExtensions::ToJson(place.XY())), (Vector3{1, 2.5f, 0}));
}

TEST(BugFix, SaysEachThingOnce) {
    test::TestBench bench;
    for (const char* id : {"a", "b", "a"}) {
        BugFix::LogOnce(id, "note");
        BugFix::ReportOnce(id, "fault");
    }
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(EndsWith("a : fault"), EndsWith("b : fault")));
    EXPECT_EQ(std::ranges::count(bench.Logs(), "a : note", &LogEntry::message), 1);
    EXPECT_THROW(BugFix::FailIfNull(nullptr, "none"), InvalidOperationError);
}

TEST(FontUtility, ChoosesTheFaceByTheScript) {
    Label label;
    TextMesh mesh;
    for (const auto& [language, face] :
         {std::pair{Language::Russian, FontFace::NonLatin}, {Language::German, FontFace::Title}}) {
        FontUtility::SetSystemFont(language, FontFace::Title, FontFace::NonLatin, {&label});
        FontUtility::SetSystemFont(language, FontFace::Title, FontFace::NonLatin, {&mesh});
        EXPECT_EQ(label.Style().face, face);
        EXPECT_EQ(mesh.face, face);
    }
}

struct Export {
    std::string title;
    std::vector<int> counts;
    ENGINE_FIELDS(title, counts)
};

TEST(ObjectFiles, WriteXmlForPeopleAndBytesThatComeBack) {
    test::TestBench bench;
    const std::filesystem::path folder = bench.UserFolder() / "exports";
    const Export written{"a < b & c", {1, 2}};
    ObjectFiles::Serialize(written, folder / "b.xml", ObjectFiles::Format::Xml);
    ObjectFiles::Serialize(written, folder / "a.bin", ObjectFiles::Format::Binary);
    Files::CreateFolders(folder / "inner");
    bench.AddResource("Export.bytes", Files::Read(folder / "a.bin"));

    EXPECT_THAT(FileUtility::ListDirectoryFiles(folder), ElementsAre(EndsWith("/a.bin"), EndsWith("/b.xml")));
    EXPECT_THAT(Files::Read(folder / "b.xml"),
                EndsWith("<Export>\n  <title>a &lt; b &amp; c</title>\n  <counts>\n"
                         "    <Item>1</Item>\n    <Item>2</Item>\n  </counts>\n</Export>\n"));
    EXPECT_EQ(ObjectFiles::Desiralize<Export>(folder / "a.bin")->counts, written.counts);
    EXPECT_EQ(ObjectFiles::DesiralizeFromResources<Export>("Export")->title, written.title);
    EXPECT_FALSE(ObjectFiles::Desiralize<Export>(folder / "missing.bin"));
    EXPECT_THROW(ObjectFiles::Desiralize<Export>(folder / "b.xml"), FormatError);
}

// '#' for black, 'o' for white, '.' for what can't be seen.
std::string Sketch(const WImColor& map) {
    std::string sketch;
    for (int y = 0; y < map.H; ++y, sketch += ' ') {
        for (int x = 0; x < map.W; ++x) sketch += map.At(x, y).a == 0 ? '.' : map.At(x, y).b == 0 ? '#' : 'o';
    }
    return sketch;
}

TEST(WImColor, DrawsWithinItsEdges) {
    constexpr Color kInk = Color::Black();
    const auto blot = [=](WImColor& map) { map.SetColorRect(kInk, {-3, 0.5f, 5.5f, 1}); };
    const auto line = [=](Vector2 from, Vector2 to) { return [=](WImColor& map) { map.DrawSeg(from, to, kInk); }; };
    const std::pair<std::function<void(WImColor&)>, const char*> cases[] = {
        {blot, "##.... ##.... ...... ...... ...... "},
        {[=](WImColor& map) { blot(map), map.Flip(true, false); }, "...... ...... ...... ##.... ##.... "},
        {[=](WImColor& map) { blot(map), map.Flip(false, true); }, "....## ....## ...... ...... ...... "},
        {line({0, 0}, {3, 0}), "#####. #####. ...... ...... ...... "},
        {line({4, 3}, {9, 3}), "...... ...... ...... ....## ....## "},
        {line({1, 1}, {1, 1}), "...... .##... .##... ...... ...... "},
        {[=](WImColor& map) { map.AddBorder(Color::White(), kInk, 1); }, ".####. #oooo# #o..o# #oooo# .####. "},
        {[=](WImColor& map) { map.DoDegrade(); }, "#ooooo #ooooo #ooooo #ooooo #ooooo "},
    };
    for (const auto& [draw, sketch] : cases) {
        WImColor map(6, 5);
        draw(map);
        EXPECT_EQ(Sketch(map), sketch);
    }
}

TEST(TextureUtility, AnOverlayShadesAPictureOfItsSize) {
    const auto plain = [](int width, Color color) {
        WImColor map(width, 1);
        map.SetColor(color);
        return map.TextureFromImage();
    };
    const Texture* base = plain(1, {0.4f, 0.8f, 0.2f, 1});
    const Color shaded = TextureUtility::CombineTexture(base, plain(1, {0.5f, 1, 0, 1}))->Pixels().GetPixel(0, 0);
    EXPECT_NEAR(shaded.r, 0.4f, 0.01f);
    EXPECT_EQ(shaded.g, 1);
    EXPECT_EQ(shaded.b, 0);
    EXPECT_EQ(TextureUtility::CombineTexture(base, plain(2, {})), nullptr);
}

TEST(MathUtility, KeepsNumbersWithinTheirLimits) {
    EXPECT_EQ(MathUtility::Within(5, 7, 9), 7);
    EXPECT_EQ(MathUtility::Within(5.0f, 7.0f, 3.0f), 3);
    EXPECT_EQ(MathUtility::AsPercent(1.7f), 1);
    EXPECT_EQ(MathUtility::PosFromRect({1, 2, 3, 4}), (Vector2{1, 2}));
}

TEST(Shapes, SayWhereAPointLies) {
    const Vector2 square[] = {{0, 0}, {10, 0}, {10, 10}, {0, 10}};
    const struct {
        Vector2 point;
        float toTopEdge;
        bool inSquare;
        bool inCorner;
    } cases[] = {
        {{5, 5}, 5, true, true},    {{10, 10}, 10, true, true},  {{13, 4}, 5, false, true},
        {{-3, 4}, 5, false, false}, {{-3, -4}, 5, false, false},
    };
    for (const auto& [point, toTopEdge, inSquare, inCorner] : cases) {
        SCOPED_TRACE(PrintToString(point));
        EXPECT_FLOAT_EQ(Shapes::DistPntSegment(point, square[0], square[1]), toTopEdge);
        EXPECT_EQ(Shapes::PntIsInsideConvexPolygon(point, square), inSquare);
        EXPECT_EQ(Shapes::PntIsInsideAngle(point, square[0], square[1], square[3]), inCorner);
    }
    EXPECT_EQ(Shapes::DistPntSegment({3, 4}, {}, {}), 5);
    EXPECT_EQ(Shapes::GetAverage(square), (Vector2{5, 5}));
    EXPECT_FALSE(Shapes::IsASegment(square));
    EXPECT_TRUE(Shapes::IsASegment(std::vector<Vector2>{{1, 1}, {1, 1}, {11, 1}, {21, 3}}));
}

TEST(Shapes, ASplineLeavesAndArrivesAsItIsTold) {
    const auto arch = GeometryUtility::CreateSpline({0, 0}, {1, 1}, {100, 0}, {1, -1}, 100);
    ASSERT_EQ(arch.size(), 3u);
    EXPECT_LT(Distance(arch[1], {50, 25}), 0.01f);
    EXPECT_EQ(GeometryUtility::CalcTangent({0, 0}, {10, 0}, {20, 0}), (Vector2{20, 0}));
    EXPECT_LT(Distance(GeometryUtility::CalcTangent({0, 0}, {10, 0}, {0, 1}), {-0.9988f, 0.0499f}), 0.001f);
}

class WideScreen : public Test {
protected:
    WideScreen() { ScreenManager::DetectResolution(); }

    test::TestBench bench{{.width = 2048, .height = 1152}};
};

TEST_F(WideScreen, TheRealSpaceZoomsAboutItsPointAndReachesTheCamera) {
    const RealSpace space{.m_ZoomFactor = {2, 2}, .m_ZoomPos = {100, 100}};
    EXPECT_EQ(space.AdaptRealToScreen(Rect{110, 100, 5, 6}), (Rect{1064, 576, 20, 24}));
    EXPECT_EQ(space.AdaptRealToStd(Rect{110, 100, 5, 6}), (Rect{532, 288, 10, 12}));
    EXPECT_EQ(space.GetScreenReal(), (Rect{-156, -44, 512, 288}));

    EXPECT_THROW(V2ToV3({}), MissingObjectError);
    SceneObject::Create("Camera").AddComponent<Camera>();
    EXPECT_LT(Distance(V2ToV3({512, 0}), {0, 5.7f}), 0.001f);
    EXPECT_LT(space.V2RealToV3Cam({100, 100}).XY().Magnitude(), 0.001f);
}

TEST_F(WideScreen, ALayoutCanShrinkTowardsTheMiddleOfTheTop) {
    EXPECT_EQ(GUIUtility::ResizeRectToKeepRatio({412, 0, 200, 100}, GUIUtility::Anchor::TopCenter),
              (Rect{437, 0, 150, 75}));
}

TEST_F(WideScreen, IsSmallOnlyWhenItsDotsAre) {
    for (const auto& [dpi, small] : {std::pair{96.f, false}, {400.f, true}, {0.f, false}}) {
        Screen::SetDpi(dpi);
        EXPECT_EQ(HardwareUtility::isSmallMobileDevice(), small) << dpi;
    }
}

TEST_F(WideScreen, TheDrawingHelpersPutThingsInTheirPlaces) {
    const Texture* plate = WImColor(40, 40).TextureFromImage();
    bench.AddHooks({.onGUI = [&] {
        DrawTextCentered("middle");
        DrawTextBottomRight("corner");
        DrawTexWithBorder({0, 0, 400, 80}, plate, 10);
        GUIDrawRect({0, 0, 400, 80}, Color::Black());
    }});
    bench.RunFrames();
    const auto& drawn = bench.Drawn().commands;
    ASSERT_EQ(drawn.size(), 2u + 9 + 9);
    EXPECT_LT(Distance(drawn[0].Center(), {1024, 576}), 2);
    EXPECT_LT(Distance({drawn[1].Bounds().XMax(), drawn[1].Bounds().YMax()}, {2028, 1132}), 5);
    EXPECT_EQ(drawn[2].Bounds().Size(), (Vector2{20, 20}));
    EXPECT_EQ(drawn[11].Bounds().Size(), (Vector2{3, 3}));
}

TEST_F(WideScreen, TheSamplePanelAnswers) {
    const GUITest& panel = SceneObject::Create("Samples").AddComponent<GUITest>();
    for (const Vector2 place : {Vector2{90, 27}, {260, 27}, {45, 62}}) bench.Tap(place);
    EXPECT_EQ(std::ranges::count(bench.Logs(), "You clicked the button!", &LogEntry::message), 2);
    EXPECT_GT(panel.vSliderValue, 9);
}

}  // namespace
