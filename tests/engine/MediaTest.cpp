// Animations and songs that come from outside: played as they are meant, or refused as a whole.

#include <gmock/gmock.h>

#include <cstdlib>
#include <semaphore>
#include <thread>

#include "engine/audio/Mp3Decoder.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Node.h"
#include "engine/graphics/Texture.h"
#include "engine/media/MovingPicture.h"
#include "engine/media/VectorAnimation.h"
#include "engine/scene/Scenes.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using namespace engine::ui;
using testing::HasSubstr;

// The defaults form a usable animation, so a test changes just the field it is about. The layer is
// shown from frame 5 up to frame 10, which at 10 frames a second is from 0.5 to 1 second.
struct Film {
    int width = 100;
    int height = 100;
    int rate = 10;
    std::string layers = R"([{"ty":1,"ind":1,"ip":5,"op":10,"st":0,"sw":100,"sh":100,"sc":"#ff0000",
        "ks":{"a":{"k":[0,0]},"p":{"k":[0,0]},"s":{"k":[100,100]},"r":{"k":0},"o":{"k":100}}}])";
};

// Clear for half its length, and then red.
std::string Write(const Film& film) {
    return fmt::format(R"({{"v":"5.5.2","fr":{},"ip":0,"op":10,"w":{},"h":{},"layers":{}}})", film.rate, film.width,
                       film.height, film.layers);
}

TEST(MediaTest, AnAnimationFillsAnyShapeAndChangesWithTime) {
    // The film is 200 wide but its red layer still 100, so the red covers the left half.
    const auto film = ReadVectorAnimation(Write({.width = 200, .layers = Film().layers}));
    // Ten frames at ten a second.
    EXPECT_EQ(film->Length(), 1);
    EXPECT_EQ(film->Size(), Vector2(200, 100));
    // Its right half stays clear, and each end is cut off.
    const Image early = film->Draw(0.2f, 40, 40);
    // At 0.2 seconds the film is at frame 2, before the layer begins, and at 0.7 at frame 7,
    // within it.
    const Image late = film->Draw(0.7f, 40, 40);
    EXPECT_EQ(early.GetPixel(10, 20).a, 0);
    // To fill a square of 40 the film is scaled by 0.4 to 80 by 40, and 20 columns go at each end.
    // The edge of the red, at 100 in the film, lands on column 20: column 10 is red and column 30
    // clear.
    EXPECT_EQ(late.GetPixel(10, 20), (Color{1, 0, 0, 1}));
    EXPECT_EQ(late.GetPixel(30, 20).a, 0);
    // A time past the end shows the last picture and does not start again. Repeating is left to
    // MovingPicture.
    EXPECT_EQ(film->Draw(99, 40, 40), film->Draw(0.95f, 40, 40));
}

TEST(MediaTest, WhatIsNoUsableAnimationIsRefused) {
    const std::string whole = Write({});
    // The last text is a whole animation with 8 MiB of blanks after it. Blanks are valid there in
    // JSON, so its size alone is the reason to refuse it.
    const std::string bad[] = {"",
                               "<html>Not found</html>",
                               whole.substr(0, whole.size() / 2),
                               Write({.width = 0}),
                               Write({.width = 5000}),
                               Write({.rate = 1'000'000}),
                               whole + std::string(8 << 20, ' ')};
    // The message is cut to 80 characters, as one of the texts is over 8 MiB long.
    for (const std::string& text : bad) EXPECT_THROW(ReadVectorAnimation(text), FormatError) << text.substr(0, 80);
}

TEST(MediaTest, AMovingPictureKeepsTimeAndRepeats) {
    test::TestBench bench;
    Ref<MovingPicture> film;
    Mount(Layer("Canvas", depth::kHostScreen,
                {Stack("Film").With<Picture>().With<MovingPicture>().Into(film).At(kCenter).Size(50, 50)}),
          Scenes::Active());
    // Looks at the middle of a picture of 50 by 50. When none is drawn the answer is no, so that
    // nothing is read from an empty list.
    const auto isRed = [&] {
        const auto shown = bench.Drawn().Pictures("MovingPicture");
        return !shown.empty() && shown.front().texture->Pixels().GetPixel(25, 25) == Color{1, 0, 0, 1};
    };
    film->SetSource(ReadVectorAnimation(Write({})));
    film->m_Loops = true;
    film->Play();
    std::string seen;
    // The start of 0.1 seconds keeps the samples away from the changes at 0.5 and 1. They fall at
    // 0.35, 0.6, 0.85 and 1.1 seconds, the last being 0.1 of the second round, and then the same
    // again: ".rr." twice.
    bench.RunFor(0.1f);
    for (int i = 0; i < 8; ++i) {
        bench.RunFor(0.25f);
        seen += isRed() ? 'r' : '.';
    }
    EXPECT_EQ(seen, ".rr..rr.");
    film->SetSource(nullptr);
    bench.RunFrames();
    EXPECT_FALSE(bench.Drawn().HasPicture("MovingPicture"));
}

// Each second of it has a brightness of its own. The test says when a picture is done.
struct SlowFilm : IFrameSource {
    Vector2 Size() const override { return {10, 10}; }
    float Length() const override { return 10; }
    float FramesPerSecond() const override { return 1; }
    Image Draw(float seconds, int width, int height) override {
        // Holds up the thread that draws until the test releases a permit. One permit lets one
        // picture through.
        drawn.acquire();
        Image image(width, height);
        // The second goes into the lowest byte of an opaque pixel, where secondShown reads it
        // back: second 4 becomes 0xff000004.
        std::ranges::fill(image.Pixels(), 0xff000000U + static_cast<std::uint32_t>(seconds));
        return image;
    }

    // Starts at zero, so that even the first picture has to wait for the test.
    std::counting_semaphore<> drawn{0};
};

TEST(MediaTest, InAWindowNoFrameWaitsForAMovingPictureAndNoneIsLeftOutForEver) {
    test::TestBench bench;
    // SDL reads this when it starts its video, so it has to be set before the display opens. The
    // dummy driver needs no screen.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    ASSERT_TRUE(Display::Open({.width = 100, .height = 100}));
    Ref<MovingPicture> picture;
    Mount(Layer("Canvas", depth::kHostScreen,
                {Stack("Film").With<Picture>().With<MovingPicture>().Into(picture).At(kCenter).Size(50, 50)}),
          Scenes::Active());
    const auto film = std::make_shared<SlowFilm>();
    picture->SetSource(film);
    const auto secondShown = [&]() -> int {
        const auto shown = bench.Drawn().Pictures("MovingPicture");
        return shown.empty() ? -1 : static_cast<int>(shown.front().texture->Pixels().Row(0)[0] & 0xff);
    };
    // Frames of the bench may pass faster than real time, so each look sleeps a millisecond to let
    // the drawing get on.
    const auto shows = [&](int second) {
        return bench.RunUntil([&] {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            return secondShown() == second;
        });
    };

    // No permit is out yet. If a frame waited for the drawing, this call would not return.
    bench.RunFrames(3);
    EXPECT_EQ(secondShown(), -1);
    film->drawn.release();
    EXPECT_TRUE(shows(0));
    // The picture of the next second is late by three.
    picture->ShowAt(4);
    bench.RunFrames(3);
    EXPECT_EQ(secondShown(), 0);
    // Second 1 was begun before the jump to 4. It is shown although it is out of date, or a film
    // whose drawing is too slow would stand still as long as time moves on.
    film->drawn.release();
    EXPECT_TRUE(shows(1));
    film->drawn.release();
    EXPECT_TRUE(shows(4)) << "it stands still there, and so has time";
    film->drawn.release();
    picture->ShowAt(5);
    EXPECT_TRUE(shows(5));
    // Spare permits let a drawing that is still under way come to its end, where it would
    // otherwise wait on the semaphore for good.
    film->drawn.release(10);
}

// --- Songs

// A frame of silence, which lasts 1152 samples.
std::string SilentFrame(std::string_view content = {}) {
    // Filling up to 104 bytes adds zeros, and they make the frame silent.
    std::string frame("\xff\xfb\x10\xc0");
    frame.resize(104);
    constexpr int kAfterSideInformation = 21;
    // Replaces as many bytes as it puts in, so the frame keeps its length of 104.
    return frame.replace(kAfterSideInformation, content.size(), content);
}

// With `promised`, the file begins with a note of how many frames follow.
std::string Song(int frames, std::optional<char> promised = {}) {
    std::string song;
    // The length of 11 is given because the text holds zero bytes and would otherwise end at the
    // first. The promised number follows as the last and lowest byte of the count.
    if (promised) song = SilentFrame(std::string("Info\0\0\0\1\0\0\0", 11) + *promised);
    for (int i = 0; i < frames; ++i) song += SilentFrame();
    return song;
}

// Decodes in steps of a tenth of a second until nothing is left. A FormatError passes straight
// through to the caller, and the checks on the sound are then not reached.
int FramesOf(std::string bytes) {
    Mp3Decoder decoder(std::move(bytes));
    while (decoder.DecodeMore(0.1f)) {
    }
    EXPECT_EQ(decoder.Sound().frequency, 44100);
    EXPECT_EQ(decoder.Sound().channels, 1);
    return decoder.Sound().FrameCount();
}

// The tolerance is one frame. A song shorter than its own note promises counts as cut off, and one
// without a note is taken as it is. The longest, 35,000 frames of 1152 samples at 44100 a second,
// lasts about 914 seconds.
TEST(MediaTest, ASongIsDecodedInStepsOrNotAtAll) {
    EXPECT_NEAR(FramesOf(Song(40)), 40 * 1152, 1152);
    EXPECT_NEAR(FramesOf(Song(40, 40)), 40 * 1152, 1152);
    EXPECT_THROW(FramesOf(Song(20, 40)), FormatError);
    EXPECT_THROW(FramesOf(""), FormatError);
    EXPECT_THROW(FramesOf("<html>" + std::string(3000, 'x')), FormatError);
    // A quarter of an hour.
    EXPECT_THROW(FramesOf(Song(35'000)), FormatError);
}

}  // namespace
