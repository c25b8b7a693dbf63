// The film about the product, and what stands under it.

#include <gmock/gmock.h>

#include <thread>

#include "engine/core/Resources.h"
#include "engine/files/Files.h"
#include "engine/graphics/Display.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Scenes.h"
#include "framework/settings/Deployment.h"
#include "hub/core/HubTexts.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/screens/video/SubtitleDisplayer.h"
#include "hub/screens/video/VideoScreenViewController.h"
#include "hub/service/TovariFamilyServiceStub.h"
#include "hub/support/HubBench.h"

namespace {

using namespace engine;
using namespace hub;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

// --- Subtitles

// "1-4 Hello; " for each.
template <class Parser>
std::string Read(const std::string& text) {
    std::string blocks;
    for (const auto& block : Parser().LoadText(text)) {
        // Backwards blocks are held to this too: 4-1 must have the length -3, not 0 or 3.
        EXPECT_DOUBLE_EQ(block->Length, block->To - block->From);
        blocks += fmt::format("{}-{} {}; ", block->From, block->To, block->Text);
    }
    return blocks;
}

TEST(SubtitlesTest, WhatIsReadOfWebVTT) {
    // Hours may be left out, and 01:00:04.500 is 3600 + 4.5 = 3604.5 seconds. Text lines are
    // joined with nothing between them. A time line with a comma, a second arrow or anything after
    // the end time is not taken for one, and its text is dropped. As the very end of the input a
    // time line gives no block, but with an empty line after it, it gives a block without text.
    const std::pair<const char*, const char*> rows[] = {
        {"WEBVTT\n\n1\n00:01.000 --> 00:04.000\nHello\n\n", "1-4 Hello; "},
        {"00:00:01.000 --> 01:00:04.500\r\nTwo\r\nlines", "1-3604.5 Twolines; "},
        {"00:01.000 --> 00:04.000 align:start\nNever\n\n00:05.000 --> 00:06.000\rLater", "5-6 Later; "},
        {"00:01,000 --> 00:04.000\nA comma", ""},
        {"00:01.000 -->\n00:02.000 --> 00:03.000 --> 00:04.000\nx", ""},
        {"00:01.000 --> 00:04.000", ""},
        {"00:01.000 --> 00:04.000\n\nx", "1-4 ; "},
        {"00:04.000 --> 00:01.000\nBackwards", "4-1 Backwards; "},
        {"", ""},
    };
    for (const auto& [text, blocks] : rows) EXPECT_EQ(Read<VTTParser>(text), blocks) << text;
}

TEST(SubtitlesTest, WhatIsReadOfSubRip) {
    // A block needs its number first, and its time needs hours and a comma. After the number, a
    // line that is no time is passed over, so in the third row the time below it still counts.
    const std::pair<const char*, const char*> rows[] = {
        {"1\n00:00:01,000 --> 00:00:04,000\nHello\n\n2\n00:00:05,000 --> 00:00:06,000\nAgain",
         "1-4 Hello; 5-6 Again; "},
        {"00:00:01,000 --> 00:00:04,000\nNo number\n", ""},
        {"1\nno time\n00:00:01,000 --> 00:00:04,000\nHello", "1-4 Hello; "},
        {"1\n00:01,000 --> 00:04,000\nNo hours", ""},
    };
    for (const auto& [text, blocks] : rows) EXPECT_EQ(Read<SRTParser>(text), blocks) << text;
}

TEST(SubtitlesTest, EachMomentHasItsBlockAndNoneComesBack) {
    const auto say = [](const VTTParser::BlockPtr& block) {
        return !block ? "over" : block == VTTSubtitleBlock::Blank() ? "blank" : block->Text;
    };
    VTTParser parser;
    parser.LoadFromString("00:01.000 --> 00:04.000\nA\n\n00:05.000 --> 00:06.000\nB\n\n00:07.000 --> 00:08.000\nC");
    std::string said;
    // The parser only goes forward. At 3.0 it answers blank and not A, because A was given up when
    // 4.5 was asked for, and once 9.0 has used up C, even 1.0 is over. A block's first moment
    // belongs to it: 5.0 is already B.
    for (const double time : {0.5, 2.0, 4.5, 5.0, 7.5, 3.0, 9.0, 1.0}) said += say(parser.GetForTime(time)) + " ";
    EXPECT_EQ(said, "blank A blank B C blank over over ");

    parser.LoadFromString("00:01.000 --> 00:04.000\nA\n\n00:05.000 --> 00:06.000\nB\n\n00:07.000 --> 00:08.000\nC");
    said.clear();
    // One call gives up one block at most. Jumping from 0.5 to 7.5 drops A and answers B, though B
    // ended at 6, and asking again reaches C.
    for (const double time : {0.5, 7.5, 7.5}) said += say(parser.GetForTime(time)) + " ";
    EXPECT_EQ(said, "blank B C ");
}

// --- Which film

TEST(VideoSettingsTest, TheNearestShapeAndTheOwnLanguageAreChosen) {
    // The first three ratios are 1.78, 1.33 and 2.17, so at 1.4 the tablet is 0.07 away and the
    // wide film 0.38. The entry without a height stays in the choice and must win at 0.1 instead
    // of failing.
    VideoSettings settings{.settings = {{.name = "wide", .width = 16, .height = 9},
                                        {.name = "tablet", .width = 4, .height = 3},
                                        {.name = "phone", .width = 39, .height = 18},
                                        {.name = "broken", .width = 16}}};
    for (const auto& [ratio, name] : {std::pair{1.78f, "wide"}, {1.4f, "tablet"}, {3.0f, "phone"}, {0.1f, "broken"}}) {
        EXPECT_EQ(settings.GetClosestVideoSettingToRatio(ratio)->name, name);
    }
    // Ratios 1 and 3 lie equally far from 2, and the earlier entry wins the tie.
    settings.settings = {{.name = "first", .width = 1, .height = 1}, {.name = "second", .width = 3, .height = 1}};
    EXPECT_EQ(settings.GetClosestVideoSettingToRatio(2)->name, "first");
    EXPECT_EQ(VideoSettings().GetClosestVideoSettingToRatio(1), nullptr);

    const VideoSetting film{.externalVideoUrl = "en", .localizations = {{"fr", "français"}}};
    // The code must match exactly: fr-CA is not cut down to fr but falls back to externalVideoUrl.
    EXPECT_EQ(film.GetURLForLanguageCode("fr"), "français");
    EXPECT_EQ(film.GetURLForLanguageCode("fr-CA"), "en");
}

// --- The screen

class VideoTest : public testing::Test {
protected:
    VideoTest() { Use({}); }

    // A deployment's settings of the film, as JSON.
    void Use(const std::string& settings) {
        if (!settings.empty()) framework::Deployment::Use(R"({"ProductVideoSettings": )" + settings + "}");
        // The manager gets the service as it is at this moment. A test that puts another one into
        // the field must call Use again before Launch, or the screen is given the old one.
        bench.Manager().Service = service;
    }

    void Launch() {
        SceneObject& object =
            Mount(ui::Embed<VideoScreenView>("Video").With<VideoScreenViewController>(), Scenes::Active());
        UseHubTexts(object);
        view = object.GetComponent<VideoScreenView>();
        screen = object.GetComponent<VideoScreenViewController>();
        screen->screen = view;
        // What the stream says is gathered in outcome, "complete " for a value and the bare
        // message for an error, so a second completion would show as a second word. The field
        // keeps the subscription beyond this method.
        listening =
            screen->Launch(bench.Manager(), nullptr)
                .Subscribe([this](const auto&) { outcome += "complete "; },
                           [this](std::exception_ptr error) { outcome += ErrorAs<std::exception>(error)->what(); });
        bench.RunFrames(2);
    }
    // The film is opened on another thread, which takes its real time.
    bool AwaitStart() {
        // Sleeping gives the opening thread real time, and the frame lets the scene take over its
        // work. 4000 rounds of 2 ms make a limit of at least 8 seconds. An outcome of whatever
        // kind ends the wait early.
        for (int i = 0; i < 4000 && outcome.empty(); ++i) {
            if (view->VideoPlayer() && view->VideoPlayer()->IsPlaying()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            bench.RunFrames();
        }
        return false;
    }
    void TouchWith(int fingers) {
        // The presses are posted together before a frame runs, so the fingers are down at the same
        // time. They lie 50 apart, five of them from x = 100 to 300, and the index tells them
        // apart.
        for (const auto action : {PointerEvent::Action::Press, PointerEvent::Action::Release}) {
            for (int finger = 0; finger < fingers; ++finger) {
                Input::Post(PointerEvent{action, {100.0f + 50 * static_cast<float>(finger), 300}, finger});
            }
            bench.RunFrames(2);
        }
    }

    test::HubBench bench;
    std::shared_ptr<TovariFamilyServiceStub> service = std::make_shared<TovariFamilyServiceStub>();
    Ref<VideoScreenView> view;
    Ref<VideoScreenViewController> screen;
    Subscription listening;
    std::string outcome;
};

TEST_F(VideoTest, OurFilmPlaysToItsEndAndThenTheScreenMaySleep) {
    Launch();
    ASSERT_TRUE(AwaitStart()) << outcome;
    EXPECT_TRUE(Display::IsKeptAwake());
    bench.RunFor(2);
    EXPECT_TRUE(bench.Drawn().HasPicture("MovingPicture"));
    EXPECT_FALSE(bench.Sees("Subtitle"));
    // Read now, because the player is gone once the film is over.
    const float length = view->VideoPlayer()->Length();
    EXPECT_GT(length, 20);
    bench.RunFor(length);
    EXPECT_EQ(outcome, "complete ");
    EXPECT_FALSE(Display::IsKeptAwake());
    EXPECT_EQ(view->VideoPlayer(), nullptr);
}

TEST_F(VideoTest, SubtitlesAreInTheLanguageOfTheHub) {
    Use(R"({"httpLiveStreamingLink": "https://film.example/link"})");
    bench.Manager().LocalizationProvider->Settings().SelectLocale("fr");
    Launch();
    ASSERT_TRUE(AwaitStart()) << outcome;
    bench.RunFor(1);
    EXPECT_EQ(bench.TextOf("Subtitle"), "example subtitle line 1");
    // This reaches about five seconds, where the stub's second line stands. At about eight, below,
    // no line is left.
    bench.RunFor(4);
    EXPECT_EQ(bench.TextOf("Subtitle"), "example subtitle line 2");
    EXPECT_THAT(bench.ScreenFaults(), IsEmpty());
    bench.RunFor(3);
    EXPECT_FALSE(bench.Sees("Subtitle"));
}

TEST_F(VideoTest, WithoutANetworkTheFilmWaitsAndThenPlaysEvenWithoutItsSubtitles) {
    struct Silent : TovariFamilyServiceStub {
        Stream<std::string> LoadSubtitles(std::string, std::string) override {
            return Stream<std::string>::Fail(IOError("no subtitles"));
        }
    };
    service = std::make_shared<Silent>();
    Use(R"({"httpLiveStreamingLink": "https://film.example/link"})");
    bench.Manager().LocalizationProvider->Settings().SelectLocale("fr");
    bench.isOnline = false;
    Launch();
    // The first answer comes while the network is still away, so the question must come back, and
    // one is waiting at the start of both rounds. In the second the network returns before the
    // answer, and the film can begin.
    for (const bool isBack : {false, true}) {
        ASSERT_EQ(bench.parent.QuestionCount(), 1);
        EXPECT_FALSE(view->VideoPlayer()->IsPlaying());
        bench.isOnline = isBack;
        bench.parent.Answer(true);
        bench.RunFrames(2);
    }
    EXPECT_EQ(bench.parent.QuestionCount(), 0);
    ASSERT_TRUE(AwaitStart()) << outcome;
    bench.RunFor(1);
    EXPECT_FALSE(bench.Sees("Subtitle"));
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("no subtitles")));
}

TEST_F(VideoTest, AShippedFilmBeginsByItselfWithItsShippedSubtitles) {
    bench.AddResource("Film/Words.txt", "00:00.000 --> 00:04.000\nHello");
    const VideoClip clip{(Resources::Root() / "Film/Duzavur.webm").string(), 960, 720};
    view = ui::Node::Get<VideoScreenView>(
        Mount(ui::Embed<VideoScreenView>("Video").Set<VideoScreenView>([&](VideoScreenView& film) {
            film.playOnStart = true;
            film.videoClip = clip;
        }),
              Scenes::Active()));
    // The path is given without its ending: Film/Words finds the resource Film/Words.txt added
    // above.
    view->SubtitleDisplayer().LoadFromResoucesPath("Film/Words");
    ASSERT_TRUE(AwaitStart());
    bench.RunFor(1);
    EXPECT_EQ(bench.TextOf("Subtitle"), "Hello");
    EXPECT_TRUE(bench.Drawn().HasPicture("MovingPicture"));
}

TEST_F(VideoTest, OnlyWhoKnowsTheGestureMaySkip) {
    Launch();
    ASSERT_TRUE(AwaitStart()) << outcome;
    // Too few fingers do nothing, and three gestures with ten touches do not add up.
    for (const int fingers : {3, 4, 3}) TouchWith(fingers);
    EXPECT_FALSE(bench.Sees("Skip"));
    TouchWith(5);
    ASSERT_TRUE(bench.Sees("Skip"));
    const Vector2 place = bench.Drawn().FindText("Skip").value().Center();
    // The place is kept from before, as the button may be gone after the first tap. Ten quick taps
    // must still end the film once and report one skip.
    for (int i = 0; i < 10; ++i) bench.Tap(place);
    EXPECT_EQ(outcome, "complete ");
    EXPECT_THAT(bench.analytics->events, Contains(HasSubstr("Video Skipped video_duration=34.")).Times(1));
}

TEST_F(VideoTest, WhatIsNoFilmEndsTheScreenWithOneLine) {
    const std::string film = Files::Read(Resources::Root() / "Film/Duzavur.webm");
    // The last two begin like a real film, so its first bytes alone cannot settle whether it will
    // play.
    const std::string bad[] = {"", "<html>Not found</html>", film.substr(0, 4000), film.substr(0, film.size() / 2)};
    Use(R"({"useEmbeddedVideo": false, "settings": [{"externalVideoUrl": "https://film.example/film", "width": 4,
            "height": 3}]})");
    for (const std::string& bytes : bad) {
        bench.Serve([&](const WebRequest&) { return WebResponse{.body = bytes}; });
        // A message left from the round before would end AwaitStart at once and pass for this
        // round's.
        outcome.clear();
        Launch();
        EXPECT_FALSE(AwaitStart());
        EXPECT_THAT(outcome, testing::StartsWith("video player error:"));
        EXPECT_THAT(bench.TakeErrors(), SizeIs(1));
        EXPECT_FALSE(Display::IsKeptAwake());
        view->Object().Destroy();
        bench.RunFrames();
    }
}

TEST_F(VideoTest, WithoutAFilmTheScreenIsOverAtOnce) {
    for (const char* settings : {R"({"settings": []})", R"({"useEmbeddedVideo": false})"}) {
        Use(settings);
        outcome.clear();
        Launch();
        EXPECT_EQ(outcome, "complete ");
    }
}

TEST_F(VideoTest, AScreenThatGoesInTheMiddleLeavesNothing) {
    // With the two frames of Launch, the screen goes after 2, 3 and 5 frames, perhaps while the
    // film is still being opened.
    for (const int frames : {0, 1, 3}) {
        Launch();
        bench.RunFrames(frames);
        view->Object().Destroy();
        bench.RunFrames();
        EXPECT_FALSE(Display::IsKeptAwake());
    }
    Launch();
    ASSERT_TRUE(AwaitStart());
    view->Object().Destroy();
    // A whole second lets late work show itself. Being destroyed is neither a completion nor an
    // error, so outcome is still empty after four launches.
    bench.RunFor(1);
    EXPECT_FALSE(Display::IsKeptAwake());
    EXPECT_EQ(outcome, "");
}

}  // namespace
