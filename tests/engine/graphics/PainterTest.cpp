#include "engine/graphics/paint/Painter.h"

#include <thread>

#include "engine/core/Random.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/paint/Spans.h"
#include "engine/graphics/text/TextLayout.h"

namespace {

using namespace engine;
using namespace test;

constexpr RasterSize kSize{100, 100};
constexpr Rect kMiddle{10, 10, 80, 80};
constexpr Color kBlack = Color::Black();
constexpr Color kWhite = Color::White();

Image Painted(std::vector<DrawCommand> commands, Color background = kBlack, RasterSize size = kSize) {
    Painter painter;
    painter.Paint({background, std::move(commands)}, size, Sharpness::AtOnce);
    return painter.Canvas();
}

TEST(Painter, PlacesEachQuarterOfAPicture) {
    const struct {
        const char* what;
        DrawCommand command;
        std::array<Color, 4> quarters;
    } cases[] = {
        {"plain", {.rect = kMiddle}, {kRed, kGreen, kBlue, kWhite}},
        {"mirrored", {.rect = {90, 10, -80, 80}}, {kGreen, kRed, kWhite, kBlue}},
        {"upside down", {.rect = {10, 90, 80, -80}}, {kBlue, kWhite, kRed, kGreen}},
        {"turned", {.rect = kMiddle, .transform = Transform2D::Rotation(90, {50, 50})}, {kBlue, kRed, kWhite, kGreen}},
        {"half a turn",
         {.rect = kMiddle, .transform = Transform2D::Rotation(180, {50, 50})},
         {kWhite, kBlue, kGreen, kRed}},
        {"lower half", {.rect = kMiddle, .source = {0, 0, 1, 0.5f}}, {kBlue, kWhite, kBlue, kWhite}},
        {"a repetition", {.rect = kMiddle, .source = {1.5f, 0, 0.5f, 1}}, {kGreen, kGreen, kWhite, kWhite}},
        {"across the edge", {.rect = kMiddle, .source = {0.5f, 0, 1, 1}}, {kGreen, kRed, kWhite, kBlue}},
        {"a turned part",
         {.rect = kMiddle, .transform = Transform2D::Rotation(90, {50, 50}), .source = {0.5f, 0, 0.5f, 1}},
         {kWhite, kGreen, kWhite, kGreen}},
        {"tinted",
         {.rect = kMiddle, .color = {1, 0, 1, 0.5f}},
         {Color{0.5f, 0, 0}, kBlack, Color{0, 0, 0.5f}, Color{0.5f, 0, 0.5f}}},
        {"turned and tinted",
         {.rect = kMiddle, .transform = Transform2D::Rotation(90, {50, 50}), .color = {1, 0, 1, 0.5f}},
         {Color{0, 0, 0.5f}, Color{0.5f, 0, 0}, Color{0.5f, 0, 0.5f}, kBlack}},
        {"clipped", {.rect = kMiddle, .clip = Rect{0, 0, 50, 100}}, {kRed, kBlack, kBlue, kBlack}},
        {"masked", {.rect = kMiddle, .maskTexture = Quarters()}, {kBlack, kGreen, kBlack, kWhite}},
        {"masked on the screen",
         {.rect = {90, 10, -80, 80}, .maskTexture = Quarters(), .maskSpace = MaskSpace::Screen},
         {kBlack, kRed, kBlack, kBlue}},
        {"a clear spot",
         {.rect = kMiddle, .clearSpot = ClearSpot{{0.25f, 0.75f}, {0.3f, 0.3f}}},
         {kRed, kBlack, kBlack, kBlack}},
    };
    for (auto [what, command, quarters] : cases) {
        SCOPED_TRACE(what);
        command.texture = Quarters();
        const Image image = Painted({command});
        EXPECT_TRUE(Shows(image, 30, 30, quarters[0]));
        EXPECT_TRUE(Shows(image, 70, 30, quarters[1]));
        EXPECT_TRUE(Shows(image, 30, 70, quarters[2]));
        EXPECT_TRUE(Shows(image, 70, 70, quarters[3]));
        EXPECT_TRUE(Shows(image, 8, 70, kBlack));
    }
}

Image Noise(int width, int height) {
    Image noise(width, height);
    for (std::uint32_t& pixel : noise.Pixels()) pixel = static_cast<std::uint32_t>(Random::Range(0, 1 << 30)) * 4;
    return noise;
}

Image Turned(const Image& image, bool isMirrored, bool isUpsideDown) {
    Image turned(image.Width(), image.Height());
    for (int y = 0; y < image.Height(); ++y) {
        for (int x = 0; x < image.Width(); ++x) {
            turned.Row(isUpsideDown ? image.Height() - 1 - y : y)[isMirrored ? image.Width() - 1 - x : x] =
                image.Row(y)[x];
        }
    }
    return turned;
}

TEST(Painter, AMirroredPictureHasThePixelsOfOneThatWasDrawnSo) {
    const Image noise = Noise(57, 71);
    const Texture* const picture = Texture::FromPixels(noise);
    const DrawCommand looks[] = {{},
                                 {.color = kWhite.WithAlpha(0.4f)},
                                 {.color = {1, 0.3f, 0, 0.8f}},
                                 {.blend = BlendMode::Additive},
                                 {.color = kRed, .blend = BlendMode::Additive},
                                 {.maskTexture = Quarters(), .maskSpace = MaskSpace::Screen},
                                 {.clip = Rect{33, 20, 31, 47}}};
    for (const auto& [isMirrored, isUpsideDown] : {std::pair{true, false}, {false, true}, {true, true}}) {
        const Texture* const drawnSo = Texture::FromPixels(Turned(noise, isMirrored, isUpsideDown));
        // Within the screen, and over each of its edges.
        for (const Vector2 corner : {Vector2{20, 15}, {-30, 15}, {70, 15}, {20, -40}, {20, 60}}) {
            for (DrawCommand command : looks) {
                command.rect = Rect::At(corner, {57, 71});
                command.texture = drawnSo;
                const Image expected = Painted({command}, kBlue);
                command.texture = picture;
                if (isMirrored) command.rect = {command.rect.XMax(), command.rect.y, -57, command.rect.height};
                if (isUpsideDown) command.rect = {command.rect.x, command.rect.YMax(), command.rect.width, -71};
                ASSERT_TRUE(Painted({command}, kBlue) == expected) << isMirrored << isUpsideDown << ' ' << command;
            }
        }
    }
}

TEST(Painter, AdditiveBlendingAddsLight) {
    const DrawCommand glow{
        .rect = kMiddle, .color = kRed.WithAlpha(0.5f), .texture = Texture::White(), .blend = BlendMode::Additive};
    EXPECT_TRUE(Shows(Painted({glow}, kBlue), 50, 50, {0.5f, 0, 1}));
}

TEST(Painter, TrianglesOfAMeshMeetWithoutASeam) {
    const Color half = kWhite.WithAlpha(0.5f);
    const ScreenVertex a{{10, 10}, {0, 1}, half}, b{{90, 10}, {1, 1}, half};
    const ScreenVertex c{{90, 90}, {1, 0}, half}, d{{10, 90}, {0, 0}, half};
    DrawCommand mesh{.kind = DrawCommand::Kind::Mesh, .rect = kMiddle, .triangles = {a, b, c, a, d, c}};

    const Image plain = Painted({mesh});
    for (int at = 10; at < 90; ++at) ASSERT_TRUE(Shows(plain, at, at, Color::Gray(0.5f)));
    EXPECT_TRUE(Shows(plain, 90, 50, kBlack));
    mesh.texture = Quarters();
    EXPECT_TRUE(Shows(Painted({mesh}), 70, 30, {0, 0.5f, 0}));

    // No parallelogram any more, and so painted as two.
    mesh.texture = nullptr;
    mesh.triangles[1].position.x = 70;
    const Image kite = Painted({mesh});
    for (int at = 10; at < 88; ++at) ASSERT_TRUE(Shows(kite, at, at, Color::Gray(0.5f)));
    EXPECT_TRUE(Shows(kite, 85, 15, kBlack));
}

TEST(Painter, AMeshBlendsTheColoursOfItsCornersAndRepeatsItsPicture) {
    const Color clear = kWhite.WithAlpha(0);
    const ScreenVertex a{{0, 0}, {0, 1}, clear}, b{{100, 0}, {2, 1}, kWhite};
    const ScreenVertex c{{100, 100}, {2, 0}, kWhite}, d{{0, 100}, {0, 0}, clear};
    DrawCommand mesh{.kind = DrawCommand::Kind::Mesh, .rect = {0, 0, 100, 100}, .triangles = {a, b, c, a, d, c}};
    const Image plain = Painted({mesh});
    for (int x = 0; x < 100; ++x) ASSERT_TRUE(Shows(plain, x, 40, Color::Gray((static_cast<float>(x) + 0.5f) / 100)));

    mesh.texture = Quarters();
    const Image pictured = Painted({mesh});
    EXPECT_TRUE(Shows(pictured, 40, 20, {0, 0.4f, 0}));
    EXPECT_TRUE(Shows(pictured, 60, 20, {0.6f, 0, 0}));
    EXPECT_TRUE(Shows(pictured, 60, 80, {0, 0, 0.6f}));
}

TEST(Painter, SurvivesAbsurdPlaces) {
    for (const Rect rect : {Rect{-1e9f, -1e9f, 3e9f, 3e9f}, Rect{50, 50, 0, 0}, Rect{50, 50, 1e-6f, 1e30f}}) {
        for (const float angle : {0.0f, 30.0f}) {
            const Transform2D turn = Transform2D::Rotation(angle, {50, 50});
            const Image image = Painted({{.rect = rect, .transform = turn, .texture = Quarters()},
                                         {.rect = rect, .transform = turn, .texture = Quarters(), .source = {}},
                                         {.rect = kMiddle, .color = kRed, .texture = Texture::White()}});
            EXPECT_TRUE(Shows(image, 50, 50, kRed));
        }
    }
}

TEST(Painter, PaintsOnlyWhatChanged) {
    Painter painter;
    DrawList list{.commands = {{.rect = {0, 0, 100, 100}, .texture = Quarters()},
                               {.rect = {10, 10, 10, 10}, .texture = Texture::White()}}};
    painter.Paint(list, kSize);
    const int made = painter.Rasters().MadeCount();
    EXPECT_TRUE(painter.Paint(list, kSize).empty());

    list.commands[1].rect.x += 5;
    const std::vector<PixelBox> areas = painter.Paint(list, kSize);
    ASSERT_EQ(areas.size(), 1U);
    EXPECT_LT(areas[0].Width() * areas[0].Height(), 400);
    EXPECT_EQ(painter.Rasters().MadeCount(), made);
}

DrawCommand RandomCommand() {
    const Vector2 corner{Random::Range(-20.0f, 100.0f), Random::Range(-20.0f, 100.0f)};
    DrawCommand command{.rect = Rect::At(corner, {20, 20}), .color = {Random::Value(), 1, 1, Random::Value() + 0.3f}};
    if (Random::Value() < 0.3f) command.transform = Transform2D::Rotation(Random::Range(0.0f, 360.0f), corner);
    if (Random::Value() < 0.3f) {
        command.kind = DrawCommand::Kind::Text;
        command.layout = TextLayout::Get(*Font::Default(), "Åjf");
        command.rect.SetSize(command.layout->Size());
    } else {
        command.texture = Quarters();
    }
    if (command.texture && Random::Value() < 0.3f) {
        command = {.kind = DrawCommand::Kind::Mesh, .texture = Quarters()};
        command.SetTriangles(
            {{corner, {0, 0}, kRed}, {corner + Vector2{47, 9}, {2.5f, 0}, kWhite}, {{50, 50}, {0, -1}, kBlue}});
    }
    return command;
}

TEST(Painter, RepaintingPartsGivesTheSameAsPaintingAfresh) {
    Painter painter;
    std::vector<DrawCommand> commands;
    const auto anywhere = [&] { return commands.begin() + Random::Range(0, static_cast<int>(commands.size())); };
    for (int frame = 0; frame < 200; ++frame) {
        for (int edits = Random::Range(1, 4); edits > 0; --edits) {
            switch (commands.size() < 8 ? 0 : Random::Range(0, 4)) {
            case 0: commands.insert(anywhere(), RandomCommand()); break;
            case 1: commands.erase(anywhere()); break;
            case 2: *anywhere() = RandomCommand(); break;
            default: std::iter_swap(anywhere(), anywhere());
            }
        }
        painter.Paint({kBlack, commands}, kSize, Sharpness::AtOnce);
        ASSERT_TRUE(painter.Canvas() == Painted(commands)) << "frame " << frame;
    }
}

TEST(Painter, PassingOverWhatIsClearLosesNoSpeck) {
    Image specks(101, 83);
    for (int speck = 0; speck < 12; ++speck) specks.SetPixel(Random::Range(0, 101), Random::Range(0, 83), kWhite);
    const Raster unmapped(specks);
    const Raster mapped(std::make_shared<const Image>(specks), false);
    ASSERT_TRUE(unmapped.Ink().IsEmpty() && !mapped.Ink().IsEmpty());

    for (int walk = 0; walk < 5000; ++walk) {
        const Vector2 start{Random::Range(-9.0f, 99.0f), Random::Range(-9.0f, 79.0f)};
        const Vector2 step{Random::Range(-4.0f, 4.0f), Random::Range(-4.0f, 4.0f)};
        const auto outside = walk % 2 == 0 ? spans::Outside::Nothing : spans::Outside::Repetition;
        const auto sampled = [&](const Raster& raster) {
            std::vector<std::uint32_t> row(60);
            spans::Run run;
            run.Sample({raster, {11, 13, 101, 83}, outside, start, step}, 0, 60);
            run.BlendInto(row.data(), BlendMode::Normal);
            return row;
        };
        ASSERT_EQ(sampled(mapped), sampled(unmapped)) << "walk " << walk;
    }
}

TEST(Painter, AZoomingPictureNeedsFewRastersAndIsSharpOnceAtRest) {
    Painter painter;
    DrawList list{.commands = {{.texture = Quarters()}}};
    for (float side = 20; side <= 90; ++side) {
        list.commands[0].rect = {0, 0, side, side};
        painter.Paint(list, kSize);
    }
    EXPECT_LE(painter.Rasters().MadeCount(), 6);

    for (int frame = 0; frame < RasterCache::kFramesUntilAtRest; ++frame) painter.Paint(list, kSize);
    EXPECT_TRUE(painter.Canvas() == Painted(list.commands));
    EXPECT_TRUE(painter.Paint(list, kSize).empty());
}

constexpr RasterSize kLargeSize{1200, 900};
constexpr Rect kLargeScreen{0, 0, 1200, 900};

void PaintUntilSharp(Painter& painter, const DrawList& list) {
    do {
        std::this_thread::yield();
        painter.Paint(list, kLargeSize);
    } while (painter.IsProvisional());
}

TEST(Painter, ALargePictureShowsAtOnceAndIsSharpSoonAfter) {
    const DrawList list{.commands = {{.rect = kLargeScreen, .texture = Quarters()}}};
    Painter painter;
    painter.Paint(list, kLargeSize);
    EXPECT_TRUE(painter.IsProvisional());
    EXPECT_TRUE(Shows(painter.Canvas(), 900, 200, kGreen));
    EXPECT_FALSE(Shows(painter.Canvas(), 600, 200, kGreen)) << "the frame has waited for the whole raster";

    PaintUntilSharp(painter, list);
    EXPECT_TRUE(Shows(painter.Canvas(), 600, 200, kGreen));
    EXPECT_TRUE(painter.Canvas() == Painted(list.commands, kBlack, kLargeSize));
}

TEST(Painter, AScreenshotWaitsForWhatTheBackgroundHasBegun) {
    const DrawList list{.commands = {{.rect = kLargeScreen, .texture = Quarters()}}};
    Painter painter;
    painter.Paint(list, kLargeSize);
    painter.Paint(list, kLargeSize, Sharpness::AtOnce);
    EXPECT_TRUE(Shows(painter.Canvas(), 600, 200, kGreen));
}

TEST(Painter, APictureMayBeDestroyedWhileItIsBeingRastered) {
    const Texture* doomed = Texture::FromBytes(R"(<svg width="90" height="90"><circle r="80"/></svg>)");
    Painter painter;
    painter.Paint({.commands = {{.rect = kLargeScreen, .texture = doomed}}}, kLargeSize);
    Texture::Destroy(doomed);
    PaintUntilSharp(painter, {.background = kBlue});
    EXPECT_TRUE(Shows(painter.Canvas(), 10, 10, kBlue));
}

TEST(Painter, AFadeNeedsNoLargeRasterAndWhatItHidesIsBegunMeanwhile) {
    const Texture* black = Texture::FromBytes(R"(<svg width="64" height="64"><rect width="64" height="64"/></svg>)");
    DrawList list{
        .commands = {{.rect = kLargeScreen, .texture = Quarters()}, {.rect = kLargeScreen, .texture = black}}};
    Painter painter;
    painter.Paint(list, kLargeSize);
    EXPECT_TRUE(Shows(painter.Canvas(), 900, 200, kBlack));
    EXPECT_EQ(painter.Rasters().MadeCount(), 2) << "the hidden picture and its sketch";

    list.commands.back().color.a = 0.5f;
    PaintUntilSharp(painter, list);
    EXPECT_EQ(painter.Rasters().MadeCount(), 2) << "nothing is begun only when the fade lifts";
    EXPECT_TRUE(Shows(painter.Canvas(), 900, 200, {0, 0.5f, 0}));
}

TEST(Painter, WhatAFadeNearlyHidesIsLeftOutUntilItIsReady) {
    const DrawList list{
        .commands = {{.rect = kMiddle, .texture = Quarters()},
                     {.rect = kLargeScreen, .color = kBlack.WithAlpha(0.9f), .texture = Texture::White()}}};
    Painter painter;
    painter.Paint(list, kLargeSize);
    EXPECT_TRUE(Shows(painter.Canvas(), 30, 30, kBlack));
    PaintUntilSharp(painter, list);
    EXPECT_TRUE(Shows(painter.Canvas(), 30, 30, {0.1f, 0, 0}));
    EXPECT_TRUE(Shows(Painted(list.commands), 30, 30, {0.1f, 0, 0})) << "a screenshot leaves nothing out";
}

TEST(Painter, TextsBehindAFadeAreSpreadOverFrames) {
    DrawList list;
    for (const char* text : {"MMMM", "WWWW", "HHHH"}) {
        const auto layout = TextLayout::Get(*Font::Get(FontFace::Title, 300), text);
        list.commands.push_back(
            {.kind = DrawCommand::Kind::Text, .rect = Rect::At({}, layout->Size()), .layout = layout});
    }
    list.commands.push_back({.rect = kLargeScreen, .color = kBlack.WithAlpha(0.9f), .texture = Texture::White()});
    Painter painter;
    for (const int made : {0, 1, 2}) {
        painter.Paint(list, kLargeSize);
        EXPECT_EQ(painter.Rasters().MadeCount(), made);
    }

    PaintUntilSharp(painter, list);
    Painter atOnce;
    atOnce.Paint(list, kLargeSize, Sharpness::AtOnce);
    EXPECT_TRUE(painter.Canvas() == atOnce.Canvas());
}

TEST(Painter, BandsOfALargeAreaMatchWhatIsPaintedInOnePiece) {
    const Vector2 middle = kLargeScreen.Center();
    DrawList list{
        .commands = {
            {.rect = kLargeScreen.Grown(99), .transform = Transform2D::Rotation(20, middle), .texture = Quarters()}}};
    Painter painter;
    painter.Paint(list, kLargeSize, Sharpness::AtOnce);
    const Image inBands = painter.Canvas();

    list.commands.push_back({.rect = Rect::Around(middle, {301, 301}), .texture = Texture::White()});
    painter.Paint(list, kLargeSize, Sharpness::AtOnce);
    list.commands.pop_back();
    painter.Paint(list, kLargeSize, Sharpness::AtOnce);
    EXPECT_TRUE(painter.Canvas() == inBands);
}

TEST(Painter, APanoramaIsSharpOnTheLargestScreens) {
    const Image image = Painted({{.rect = {-5000, 0, 11250, 2160}, .texture = Quarters()}}, kBlack, {3840, 2160});
    EXPECT_TRUE(Shows(image, 624, 100, kRed));
    EXPECT_TRUE(Shows(image, 625, 100, kGreen));
}

Image Dot(Color color) {
    Image dot(1, 1);
    dot.SetPixel(0, 0, color);
    return dot;
}

TEST(Painter, ShowsReplacedPixelsAndKeepsNoOldOnes) {
    const Texture* film = Texture::FromPixels(Dot(kWhite));
    Painter painter;
    const auto paint = [&] {
        DrawList list;
        list.Add({.rect = kMiddle, .texture = film});
        return painter.Paint(list, kSize);
    };
    paint();
    const std::size_t bytes = painter.Rasters().Bytes();
    for (const Color color : {kRed, kGreen, kBlue}) {
        Texture::Replace(film, Dot(color));
        paint();
        EXPECT_TRUE(Shows(painter.Canvas(), 50, 50, color));
        EXPECT_EQ(painter.Rasters().Bytes(), bytes);
    }
    EXPECT_TRUE(paint().empty());

    Texture::Replace(film, Image(4, 2));
    EXPECT_EQ(film->Size(), (Vector2{4, 2}));
    Texture::Replace(Texture::White(), Dot(kRed));
    EXPECT_TRUE(Texture::White()->Pixels() == Dot(kWhite));
}

TEST(RasterCache, StaysWithinItsBudgetAndKeepsWhatIsInUse) {
    constexpr std::size_t kBudget = 100'000;
    RasterCache cache;
    for (int side = 30; side < 80; ++side) {
        cache.Exact(*Quarters(), {10, 10});
        cache.Exact(*Quarters(), {side, side});
        cache.EndFrame(kBudget);
        ASSERT_LE(cache.Bytes(), kBudget);
    }
    EXPECT_EQ(cache.MadeCount(), 51);
}

}  // namespace
