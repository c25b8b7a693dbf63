#include <gmock/gmock.h>

#include <cstdlib>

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
