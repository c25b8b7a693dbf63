/*
 * Tests the sound output by what can be measured. The AudioOnTape fixture has SDL write the mixed
 * sound to a file, and Listen hands the tests the samples added since the last call, whose peaks
 * show whether something sounds, fades or clips. The limiter is also fed directly with a made-up
 * tone, and the remaining tests look at the handles and at the sounds and logs that the bench
 * records. Playing to the file takes real time, while frames run only when a test asks for them.
 */
#include <gmock/gmock.h>

#include <cmath>
#include <cstdlib>
#include <fstream>
#include <thread>

#include "engine/app/Application.h"
#include "engine/audio/Limiter.h"
#include "engine/core/Resources.h"
#include "engine/media/VideoPlayer.h"
#include "engine/scene/SceneObject.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using Samples = std::vector<float>;

// Counts single values, not pairs: two channels of 44100 each, so half a second is 44100 floats.
constexpr std::size_t kSamplesPerSecond = 2 * 44100;

// Takes absolute values, so a swing below zero counts as much as one above. An empty span gives 0.
float Peak(std::span<const float> samples) {
    float peak = 0;
    for (const float sample : samples) peak = std::max(peak, std::abs(sample));
    return peak;
}

// The real mixer, on a sound card that writes to a file in real time.
class AudioOnTape : public testing::Test {
protected:
    AudioOnTape() {
        // SDL reads these variables when the sound device is opened, so they must be set before
        // EnableOutput.
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", m_File.c_str(), 1);
        Audio::EnableOutput();
    }
    // The variables belong to the whole process, so later tests would otherwise write to a tape
    // too.
    ~AudioOnTape() override { setenv("SDL_AUDIODRIVER", "dummy", 1); }

    // Waits until so much more is played, and answers all since the last call. No frame runs meanwhile.
    Samples Listen(float seconds) {
        const auto playedCount = [this] { return std::filesystem::file_size(m_File) / sizeof(float) - m_HeardCount; };
        // Unread samples come on top of the time asked for: with 1000 waiting, 0.3 seconds means
        // waiting for 1000 + 26460.
        const std::size_t wanted = playedCount() + static_cast<std::size_t>(seconds * kSamplesPerSecond);
        while (playedCount() < wanted) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        // The size is asked again, since the file may have grown past the wanted length. All of it
        // is taken and counted as heard, so the next call goes on without a gap.
        Samples samples(playedCount());
        std::ifstream file(m_File, std::ios::binary);
        file.seekg(static_cast<std::streamoff>(m_HeardCount * sizeof(float)));
        file.read(reinterpret_cast<char*>(samples.data()),
                  static_cast<std::streamsize>(samples.size() * sizeof(float)));
        m_HeardCount += samples.size();
        return samples;
    }

    // The same for what is over by then, without the silence after it.
    Samples ListenToTheEnd(float seconds) {
        Samples samples = Listen(seconds);
        // A last value of exactly 0 shows that the sound was over in time. Trimming stops at 1000
        // values, so that callers can take the last 1000 of the result.
        EXPECT_EQ(samples.back(), 0);
        while (samples.size() > 1000 && samples.back() == 0) samples.pop_back();
        return samples;
    }

    test::TestBench bench;

private:
    // Needs the bench's folder, so bench has to stay declared above it.
    std::filesystem::path m_File = bench.UserFolder() / "tape.raw";
    std::size_t m_HeardCount = 0;
};

TEST_F(AudioOnTape, LoudSoundsTogetherDoNotClip) {
    for (const char* name : {"A_XmXTo0", "Abort", "Abort4", "Stamp", "M_MoveInBoard", "A_ClickBox", "D_DeckToAdd"}) {
        Audio::Play(AudioClip::Load(std::string("Sons/SndEff_") + name));
    }
    // The lower bound matters as well: silence would pass a test for clipping.
    EXPECT_THAT(Peak(Listen(0.3f)), testing::AllOf(testing::Gt(0.6f), testing::Lt(Limiter::kCeiling + 0.001f)));
}

TEST_F(AudioOnTape, MusicFadesOutBeforeTheNextBegins) {
    Audio::Play(AudioClip::Load("Music/SndLoop_Game_0"), 1, Playback::Loop);
    Listen(0.3f);
    Audio::Play(AudioClip::Load("Music/SndLoop_Game_1"), 1, Playback::Loop);
    // No frame runs here, so the fade has to go on without one and the new loop cannot start yet.
    // What is heard is the first music alone.
    const Samples ending = ListenToTheEnd(0.6f);
    // The last 1000 values are about 11 milliseconds.
    EXPECT_LT(Peak(std::span(ending).last(1000)), Peak(ending) / 10);

    bench.RunFrames();
    EXPECT_GT(Peak(Listen(0.5f)), 0.02f);
}

TEST_F(AudioOnTape, SoundReachesTheCardOnlyWhileTheWindowIsShown) {
    Audio::Play(AudioClip::Load("Music/SndLoop_Game_0"), 1, Playback::Loop);
    EXPECT_GT(Peak(Listen(0.2f)), 0);

    // True means that the window is hidden, and false below that it is back.
    Application::PauseChanged()(true);
    bench.RunFrames();
    const Samples ending = ListenToTheEnd(0.2f);
    EXPECT_LT(Peak(std::span(ending).last(100)), Peak(ending) / 8) << "it fades, or it would click";
    bench.RunFrames();
    // A single sound started during the pause is not heard. The loop is silent as well, but it is
    // kept and must be audible after the return.
    Audio::Play(AudioClip::Load("Sons/SndEff_Abort"));
    EXPECT_EQ(Peak(Listen(0.2f)), 0);
    Audio::Play(AudioClip::Load("Music/SndLoop_Game_1"), 1, Playback::Loop);
    bench.RunFrames();
    EXPECT_EQ(Peak(Listen(0.2f)), 0) << "a new loop waits too";

    Application::PauseChanged()(false);
    Listen(0.5f);
    bench.RunFrames();
    EXPECT_GT(Peak(Listen(0.3f)), 0.02f);
}

TEST_F(AudioOnTape, AFilmIsHeardEvenWhereFramesAreRare) {
    VideoPlayer& player = SceneObject::Create("Film").AddComponent<VideoPlayer>();
    player.SetUrl(Resources::Root() / "Film/Duzavur.webm");
    player.Play();
    // The film is opened on another thread, which takes its real time.
    for (int i = 0; i < 4000 && !player.IsPlaying(); ++i) {
        // Gives the film up to 20 seconds of real time, 4000 rounds of 5 milliseconds.
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        bench.RunFrames();
    }
    EXPECT_GT(Peak(Listen(0.1f)), 0.02f) << "from its first moment on";
    float loudest = 0;
    // One frame in 0.2 seconds is far too rare to feed the sound, so it must flow between frames.
    // The loudest of ten stretches counts, as a film may have quiet ones.
    for (int frame = 0; frame < 10; ++frame) {
        loudest = std::max(loudest, Peak(Listen(0.2f)));
        bench.RunFrames();
    }
    EXPECT_GT(loudest, 0.02f);

    player.Pause();
    const Samples ending = ListenToTheEnd(0.2f);
    EXPECT_LT(Peak(std::span(ending).last(50)), Peak(ending) / 8) << "it fades, or it would click";
}

TEST(Limiter, TurnsALoudToneDownWithoutBendingItAndLeavesTheRestAlone) {
    // The limiter gives its input out later by its look-ahead, counted here in single values, two
    // to a frame. gainAt therefore compares an input value with the output kDelay further on.
    constexpr std::size_t kDelay = 2 * Limiter::kLookAheadFrames;
    constexpr std::size_t kLoudFrom = 10'000;
    constexpr std::size_t kLoudUntil = 20'000;
    Samples tone(kSamplesPerSecond / 2);
    for (std::size_t at = 0; at < tone.size(); ++at) {
        // Halving the index gives both channels the same value. The amplitude is 2 in the loud
        // part and 0.5 around it.
        tone[at] = std::sin(static_cast<float>(at / 2) * 0.02f) * (at >= kLoudFrom && at < kLoudUntil ? 2 : 0.5f);
    }
    Samples heard = tone;
    Limiter{}.Process(heard);
    const auto gainAt = [&](std::size_t at) { return heard[at + kDelay] / tone[at]; };

    EXPECT_LT(Peak(heard), Limiter::kCeiling + 0.001f);
    // Looks well before the loud part, because the gain may start to fall up to the look-ahead
    // early.
    EXPECT_EQ(gainAt(kLoudFrom - 2 * kDelay), 1);
    // An amplitude of 2 has to come down to the ceiling, which makes the gain half of it. The
    // first 1000 values are left out while the gain settles.
    for (std::size_t at = kLoudFrom + 1000; at < kLoudUntil; ++at)
        ASSERT_NEAR(gainAt(at), Limiter::kCeiling / 2, 0.001f);
    EXPECT_EQ(gainAt(tone.size() - 2 * kDelay), 1);
}

TEST(Audio, OneClipStartedTwiceAtOnceIsOneSound) {
    test::TestBench bench;
    const AudioClip* clip = AudioClip::Load("Sons/SndEff_A_Kill0");
    const Sound first = Audio::Play(clip, 0.3f);
    bench.RunFrames(2);
    // Two frames after the first start this joins the running sound, and the louder volume wins:
    // 0.3 becomes 0.5, visible through the first handle too.
    Sound second = Audio::Play(clip, 0.5f);
    EXPECT_EQ(bench.TakeSounds().size(), 1u);
    EXPECT_EQ(first.Volume(), 0.5f);

    // Ends the shared sound, so the next start is a new one. The start 0.08 seconds later is also
    // new, being too late to join.
    second.Stop();
    Audio::Play(clip);
    bench.RunFor(0.08f);
    Audio::Play(clip);
    EXPECT_EQ(bench.TakeSounds().size(), 2u) << "after a stop, and as a quick rhythm";
}

TEST(Audio, ASoundTakesItsTimeWithOrWithoutASoundCard) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    for (const bool output : {false, true}) {
        test::TestBench bench;
        if (output) {
            Audio::EnableOutput();
        }
        // The spelling differs in letter case from the test above, and the clip must be found all
        // the same.
        const AudioClip* clip = AudioClip::Load("sons/SNDEFF_A_KILL0");
        ASSERT_NE(clip, nullptr);
        Sound sound = Audio::Play(clip, 0.5f);
        // Checks 0.05 seconds on either side of the clip's end.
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
    // One huge step: the old loop must be over after it, while the new one, being a loop, does not
    // run out.
    bench.RunFrameOf(1000);
    EXPECT_FALSE(first.IsPlaying());
    EXPECT_TRUE(second.IsPlaying());
}

TEST(Audio, AMissingOrBrokenSoundCostsOneLogLine) {
    test::TestBench bench;
    bench.AddResource("Sons/Broken.ogg", "OggS, but no more");
    // Four tries make two log lines: a failed name is remembered, and "nothing" counts as the same
    // name as "Nothing".
    for (const char* path : {"Sons/Nothing", "Sons/Broken", "Sons/nothing", "Sons/Broken"}) {
        EXPECT_FALSE(Audio::Play(AudioClip::Load(path)).IsPlaying());
    }
    EXPECT_EQ(bench.Logs().size(), 2u);
    EXPECT_THAT(bench.Sounds(), testing::IsEmpty());
}

}  // namespace
