// The game as a shell or a script meets it.

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <csignal>
#include <set>
#include <thread>

#include "engine/files/Files.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Texture.h"
#include "shell/support/GameProcess.h"
#include "shell/support/PlayTable.h"

namespace test {
namespace {

using namespace engine;
using testing::HasSubstr;
using testing::Not;
using Options = std::vector<std::string>;
namespace fs = std::filesystem;

// A file that can't be decoded gives a default Image, so that callers compare a picture without
// content instead of reading through a null pointer.
Image ReadPicture(const fs::path& file) {
    const Texture* picture = Texture::FromBytes(Files::Read(file), "screenshot");
    return picture ? picture->Pixels(picture->Width(), picture->Height()) : Image();
}

TEST(Process, ACommandLineThatMakesNoSenseGetsTheUsageAndCode2) {
    const TestBench bench;
    // The complaint has to quote the part that is wrong, not the whole line: of "wait 1; poke 1 2"
    // only "poke 1 2" is named. Commands are parted by semicolons, so "wait 6 shot a.png" is one
    // command with too many words and is quoted whole.
    const struct {
        Options options;
        const char* complaint;
    } cases[] = {
        {{"--colour"}, "Unknown option --colour"},
        {{"--size"}, "--size needs"},
        {{"--size", "800"}, "--size needs"},
        {{"--fps", "0"}, "--fps needs"},
        {{"--scene", "Nowhere"}, "no scene Nowhere"},
        {{"--finger", "wait 1; poke 1 2"}, "poke 1 2"},
        {{"--finger", "resize 100000 100000"}, "resize 100000 100000"},
        {{"--finger", "wait 6 shot a.png"}, "wait 6 shot a.png"},
        {{"--level", "first"}, "\"first\" is no level"},
        {{"--equation", "x = 1", "--style", "gothic"}, "gothic"},
        {{"--equation", "x + = 1"}, "x + = 1"},
        {{"--equation", "x = 1", "--deck", "a (b"}, "(b"},
    };
    // Taken by value, because --headless is put in front of the options and the table is const.
    for (auto [options, complaint] : cases) {
        SCOPED_TRACE(complaint);
        options.insert(options.begin(), "--headless");
        GameProcess game{bench.UserFolder(), options};
        EXPECT_EQ(game.AwaitExitCode(), 2);
        EXPECT_THAT(game.Output(), testing::AllOf(HasSubstr(complaint), HasSubstr("Usage: duzavur")));
    }
}

TEST(Process, WhatCannotBeDoneIsNamedAndGetsCode1) {
    const TestBench bench;
    // The folder "no" is never made, so a picture can't be written there.
    const std::string nowhere = bench.UserFolder() / "no" / "such.png";
    const struct {
        Options options;
        std::string complaint;
    } cases[] = {
        {{"--headless", "--size", "320x240", "--screenshot", nowhere}, nowhere},
        {{"--headless", "--size", "320x240", "--finger", "wait 0.1; shot " + nowhere}, nowhere},
        {{"--headless", "--level", "99-1"}, "no chapter 99"},
        {{"--headless", "--host", "school", "--scene", "ScMenuChap"},
         "ScMenuChap can't be the first one with the school"},
        {{"--headless", "--host", "family", "--scene", "ScOption"}, "ScOption can't be the first one with the family"},
        {{}, "no display"},
    };
    for (const auto& [options, complaint] : cases) {
        SCOPED_TRACE(testing::PrintToString(options));
        // No case gets a desktop, but only the last one, which lacks --headless, asks for one and
        // fails for that reason.
        GameProcess game{bench.UserFolder(), options, GameProcess::Desktop::None};
        EXPECT_EQ(game.AwaitExitCode(), 1);
        EXPECT_THAT(game.Output(), HasSubstr(complaint));
    }
}

// The game alone follows no link, and a link doesn't say whose it is.
TEST(Process, ALinkOpensTheWorldThatWasPlayedLast) {
    const TestBench bench;
    // The exit code tells which world has opened: 0 when the script reaches OnboardingProfile, as
    // it does with the family, and 1 when it doesn't.
    const auto start = [&](Options options) {
        options.insert(options.end(), {"--headless", "--finger", "reach OnboardingProfile 30"});
        GameProcess game{bench.UserFolder(), options};
        return game.AwaitExitCode();
    };
    // The five runs share one user folder, so their order matters. The first link finds no earlier
    // world, the third run follows the family of the second, and the last one fails again because
    // the plain game was played in between.
    EXPECT_EQ(start({"--link", "duzavur://hello"}), 1);
    EXPECT_EQ(start({"--host", "family"}), 0);
    EXPECT_EQ(start({"--link", "duzavur://hello"}), 0);
    EXPECT_EQ(start({}), 1);
    EXPECT_EQ(start({"--link", "duzavur://hello"}), 1);
}

TEST(Process, AScriptedFingerPlaysAndTheLastFrameIsSaved) {
    PlayTable table{"1-1"};
    // Worked out at a table in this process and tapped in another one, so both must lay out level
    // 1-1 alike.
    const Vector2 whirl = table.At("0");
    const fs::path folder = table.Bench().UserFolder();
    // Each run has the same 900 frames, whatever the script, so that the pictures show the same
    // moment. They share one file name, which is why the picture is read before the next run
    // starts.
    const auto lastFrameAfter = [&](const std::string& script) {
        GameProcess game{folder,
                         {"--headless", "--level", "1-1", "--finger", script, "--frames", "900", "--screenshot",
                          folder / "end.png"}};
        EXPECT_EQ(game.AwaitExitCode(), 0);
        EXPECT_THAT(game.Output(), Not(testing::ContainsRegex("Error|Exception")));
        return ReadPicture(folder / "end.png");
    };

    const Image untouched = lastFrameAfter("");
    // If two runs without a touch differed, a changed pixel after the tap would prove nothing.
    ASSERT_TRUE(lastFrameAfter("") == untouched) << "without a window, every run is the same";
    const Image played = lastFrameAfter(fmt::format("wait 12; tap {} {}", whirl.x, whirl.y));
    const int x = RoundToInt(whirl.x);
    const int y = RoundToInt(whirl.y);
    EXPECT_NE(played.GetPixel(x, y), untouched.GetPixel(x, y));
}

TEST(Process, OpensAWindowOfTheGivenSizeAndEndsInOrderWhenItIsTerminated) {
    const TestBench bench;
    const fs::path shot = bench.UserFolder() / "first.png";
    GameProcess game{bench.UserFolder(), {"--size", "640x360", "--finger", "shot " + shot.string()}};
    // Waits for at most 6000 * 10 ms = 60 s, and goes on as soon as the picture is there.
    for (int tries = 0; tries < 6000 && !fs::exists(shot); ++tries) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    // SIGTERM ends a process that doesn't handle it without an exit code of its own, so the 0
    // below shows that the game left through its normal end.
    game.Send(SIGTERM);
    EXPECT_EQ(game.AwaitExitCode(), 0) << game.Output();

    const Image picture = ReadPicture(shot);
    EXPECT_EQ(picture.Width(), 640);
    EXPECT_EQ(picture.Height(), 360);
    // The round brackets matter: with braces, std::set would hold the two iterators instead of the
    // colours between them.
    EXPECT_GT(std::set(picture.Pixels().begin(), picture.Pixels().end()).size(), 100U) << "a menu has many colours";
}

}  // namespace
}  // namespace test
