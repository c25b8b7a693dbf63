#include <gmock/gmock.h>

#include <cstdlib>
#include <thread>

#include "engine/app/Application.h"
#include "engine/files/Files.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;

TEST(Audio, ASoundTakesItsTimeWithOrWithoutASoundCard) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    for (const bool output : {false, true}) {
        test::TestBench bench;
        if (output) {
            Audio::EnableOutput();
        }
        const AudioClip* clip = AudioClip::Load("sons/SNDEFF_A_KILL0");
        ASSERT_NE(clip, nullptr);
        Sound sound = Audio::Play(clip, 0.5f);
        bench.RunFor(clip->Length() - 0.05f);
        EXPECT_TRUE(sound.IsPlaying());
        bench.RunFor(0.1f);
        EXPECT_FALSE(sound.IsPlaying());
        EXPECT_THAT(bench.Logs(), testing::IsEmpty());

        // The handle outlives even the device.
        Audio::Close();
        sound.SetVolume(1);
        sound.Stop();
    }
}

TEST(Audio, ANewLoopEndsTheOldOne) {
    test::TestBench bench;
    const Sound first = Audio::Play(AudioClip::Load("Music/SndLoop_Game_0"), 1, Playback::Loop);
    const Sound second = Audio::Play(AudioClip::Load("Music/SndLoop_Game_1"), 1, Playback::Loop);
    bench.RunFrameOf(1000);
    EXPECT_FALSE(first.IsPlaying());
    EXPECT_TRUE(second.IsPlaying());
}

// Whether the next quarter of a second that reaches the "disk" driver's file is silence.
bool NextIsSilent(const std::filesystem::path& tape) {
    constexpr std::size_t kQuarterSecond = 44100;
    // The first quarter may have been mixed before this call.
    const std::size_t begin = std::filesystem::file_size(tape) + kQuarterSecond;
    while (std::filesystem::file_size(tape) < begin + kQuarterSecond) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return Files::Read(tape).find_first_not_of('\0', begin) == std::string::npos;
}

TEST(Audio, MusicReachesTheSoundCardOnlyWhileTheWindowIsShown) {
    test::TestBench bench;
    const std::filesystem::path tape = bench.UserFolder() / "tape.raw";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", tape.c_str(), 1);
    Audio::EnableOutput();
    Audio::Play(AudioClip::Load("Music/SndLoop_Game_0"), 1, Playback::Loop);
    EXPECT_FALSE(NextIsSilent(tape));

    Application::PauseChanged()(true);
    EXPECT_TRUE(NextIsSilent(tape));
    Audio::Play(AudioClip::Load("Music/SndLoop_Game_1"), 1, Playback::Loop);
    EXPECT_TRUE(NextIsSilent(tape)) << "a new loop waits too";

    Application::PauseChanged()(false);
    EXPECT_FALSE(NextIsSilent(tape));
}

TEST(Audio, AMissingOrBrokenSoundCostsOneLogLine) {
    test::TestBench bench;
    bench.AddResource("Sons/Broken.ogg", "OggS, but no more");
    for (const char* path : {"Sons/Nothing", "Sons/Broken", "Sons/nothing", "Sons/Broken"}) {
        EXPECT_FALSE(Audio::Play(AudioClip::Load(path)).IsPlaying());
    }
    EXPECT_EQ(bench.Logs().size(), 2u);
    EXPECT_THAT(bench.Sounds(), testing::IsEmpty());
}

}  // namespace
