#include "engine/canvas/DropShadow.h"
#include "engine/canvas/SafeArea.h"
#include "engine/canvas/Stage.h"
#include "engine/graphics/Texture.h"

namespace {

using namespace engine;
using namespace engine::ui;
using namespace test;

// A picture of 40 x 20 in a rectangle of 200 x 200 in the top left corner.
class CanvasPicture : public testing::Test {
protected:
    CanvasPicture() {
        stage.AddResource("Tile.svg", R"(<svg width="40" height="20"><path d="M0 0H40V20H0" fill="#fff"/></svg>)");
    }

    const std::vector<DrawCommand>& Drawn() {
        stage.RunFrames();
        return stage.Drawn().commands;
    }

    Stage stage{{Block("A", 200, 200).At(kTopLeft)}};
    Picture& picture = stage.Get<Picture>("A");
};

TEST_F(CanvasPicture, CornersKeepTheirSizeAndStayRoundWhenSqueezed) {
    picture.SetStyle({"Tile", {5, 10}});
    ASSERT_EQ(Drawn().size(), 9u);
    EXPECT_EQ(Drawn()[0].rect, (Rect{0, 0, 10, 5}));
    EXPECT_EQ(Drawn()[0].source, (Rect{0, 0.75f, 0.25f, 0.25f}));
    EXPECT_EQ(Drawn()[4].rect, (Rect{10, 5, 180, 190}));

    stage.Get("A").SetWidth(8);
    EXPECT_EQ(Drawn()[0].rect, (Rect{0, 0, 4, 2}));
}

TEST_F(CanvasPicture, KeepsItsShapeAndFillsInPart) {
    picture.SetPicture("Tile");
    picture.SetFit(PictureFit::Cover);
    EXPECT_EQ(Drawn().at(0).source, (Rect{0.25f, 0, 0.5f, 1}));

    picture.SetFit(PictureFit::Contain);
    picture.fillFrom = FillFrom::Bottom;
    picture.fillAmount = 0.25f;
    EXPECT_EQ(Drawn().at(0).rect, (Rect{0, 125, 200, 25}));
    EXPECT_EQ(Drawn().at(0).source, (Rect{0, 0, 1, 0.25f}));
    picture.fillAmount = 0;
    EXPECT_TRUE(Drawn().empty());
}

TEST_F(CanvasPicture, FillsRoundLikeAClock) {
    picture.fillFrom = FillFrom::Clockwise;
    picture.fillAmount = 0.4f;
    Drawn();
    const Image pixels = Display::Screenshot();
    const auto isLit = [&](int x, int y) { return pixels.GetPixel(x, y).r > 0.5f; };
    EXPECT_TRUE(isLit(105, 5) && isLit(195, 5) && isLit(195, 195) && isLit(170, 170));
    EXPECT_FALSE(isLit(95, 5) || isLit(150, 190) || isLit(50, 150));
}

TEST_F(CanvasPicture, AShadowLiesInLayersUnderItAndFadesWithItsGroup) {
    MountOn(Stack("").Alpha(0.5f).With<DropShadow>(), picture.Object());
    stage.Get<DropShadow>("A").SetEffectDistance({10, -10});
    stage.Get<DropShadow>("A").SetShadowSpread({0, 50});

    ASSERT_EQ(Drawn().size(), 6u);
    EXPECT_EQ(Drawn()[0].Bounds(), (Rect{0, 0, 200, 200}));
    EXPECT_NEAR(Drawn()[4].Bounds().YMax(), 288, 0.01f);
    EXPECT_EQ(Drawn()[4].color, Color::Black().WithAlpha(25 / 255.0f / 2));
    EXPECT_EQ(Drawn()[5].color, Color::White().WithAlpha(0.5f));
}

TEST(CanvasSafeArea, KeepsClearOfANotch) {
    Stage stage({Block("Safe").With<SafeArea>()});
    Screen::SetSafeArea(Rect{64, 24, 960, 744});
    stage.RunFrames();
    EXPECT_EQ(stage.Box("Safe"), (Rect{64, 0, 960, 744}));
}

}  // namespace
