#include "engine/graphics/Texture.h"

#include <fstream>
#include <sstream>

#include "engine/core/Resources.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/paint/RasterJob.h"
#include "engine/imgui/GUI.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using namespace test;

TEST(Texture, IsLoadedOnceWhateverTheLetterCase) {
    TestBench bench;
    bench.AddResource("Images/Wide.svg", R"(<svg stroke-width="3" width="120px" height='30'></svg>)");
    const Texture* texture = Texture::Load("Images/Wide");
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->Size(), (Vector2{120, 30}));
    EXPECT_EQ(texture->Name(), "Wide");
    EXPECT_EQ(Texture::Load("images/WIDE"), texture);
}

TEST(Texture, MissingOrBrokenIsNoneAndOneLogLine) {
    TestBench bench;
    for (const char* content : {"", "no picture", R"(<svg width="9" height="9"><pa)", "<svg></svg>", "\x89PNG cut off",
                                R"(<svg width="1e9" height="-4"></svg>)"}) {
        EXPECT_FALSE(Texture::FromBytes(content)) << content;
    }
    bench.AddResource("Images/Broken.svg", "<svg");
    const std::size_t logged = bench.Logs().size();
    for (int round = 0; round < 2; ++round) {
        EXPECT_FALSE(Texture::Load("Images/Broken"));
        EXPECT_FALSE(Texture::Load("Images/Missing"));
        EXPECT_FALSE(Texture::TryLoad("Images/Optional"));
    }
    EXPECT_EQ(bench.Logs().size(), logged + 2);
}

TEST(Texture, VectorArtIsSharpAtAnySizeAndShape) {
    const Image pixels = Quarters()->Pixels(400, 100);
    EXPECT_TRUE(Shows(pixels, 199, 49, kRed));
    EXPECT_TRUE(Shows(pixels, 200, 49, kGreen));
    EXPECT_TRUE(Shows(pixels, 399, 99, Color::White()));
}

TEST(Texture, ALargePictureHasNoSeams) {
    const Texture* ramp = Texture::FromBytes(R"svg(<svg viewBox="5 10 100 100"><defs>
        <linearGradient id="g" gradientUnits="userSpaceOnUse" x1="0" y1="10" x2="0" y2="110">
        <stop offset="0" stop-color="#000"/><stop offset="1" stop-color="#fff"/></linearGradient></defs>
        <rect x="5" y="10" width="100" height="100" fill="url(#g)"/></svg>)svg");
    RasterJob job(ramp->Source(), {1300, 1000});
    ASSERT_GT(job.BandCount(), 1);
    const Image pixels = job.Finish().Pixels();
    for (int y = 0; y < 1000; ++y) ASSERT_TRUE(Shows(pixels, 600, y, Color::Gray(static_cast<float>(y) / 1000)));
}

TEST(Texture, ShrinkingABitmapLeavesNoDarkRim) {
    Image stripes(16, 16);
    for (int y = 0; y < 16; ++y) {
        for (int x = 0; x < 16; x += 2) stripes.SetPixel(x, y, kRed);
    }
    EXPECT_TRUE(Shows(Texture::FromPixels(stripes)->Pixels(2, 2), 0, 0, kRed.WithAlpha(0.5f)));
}

TEST(Texture, AScreenshotReadsBackAsAPictureUntilItIsDestroyed) {
    TestBench bench({.width = 40, .height = 40});
    const Texture* shown = Quarters();
    bench.AddHooks({.onGUI = [&] { GUI::DrawTexture({0, 0, 40, 40}, shown); }});
    bench.RunFrames();
    std::ostringstream bytes;
    bytes << std::ifstream(bench.Screenshot("Quarters")).rdbuf();

    shown = Texture::FromBytes(bytes.str());
    ASSERT_TRUE(shown);
    EXPECT_TRUE(shown->Pixels() == Quarters()->Pixels());
    Texture::Destroy(shown);
    bench.RunFrames();
    EXPECT_TRUE(bench.Drawn().commands.empty());
}

TEST(Texture, EveryShippedPictureLoads) {
    TestBench bench;
    int count = 0;
    for (const std::string& path : Resources::List("")) {
        if (!Resources::Find(path, {".svg"})) continue;
        EXPECT_TRUE(Texture::Load(path)) << path;
        ++count;
    }
    EXPECT_GT(count, 100);
}

}  // namespace
