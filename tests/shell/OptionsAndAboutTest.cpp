/*
 * Taps through the options and about scenes and checks what is drawn, the volumes that the audio
 * manager holds and the addresses handed to `UrlOpened`. The tap helpers look their target up in
 * what is drawn at that moment, so a place is good only until the scene changes. Each test builds
 * its own `TestApp`, which starts in the scene it is given, or in none where a setting has to be
 * in place first.
 */
#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "framework/settings/Deployment.h"
#include "gui/app/AudioManager.h"
#include "shell/support/TestApp.h"

namespace test {
namespace {

using namespace engine;
using gui::AudioManager;

// `at` throws when the picture is not drawn, so the test fails here and not at some later check.
void TapPicture(TestApp& app, std::string_view picture, std::size_t which = 0) {
    app.Tap(app.Drawn().Pictures(picture).at(which).Center());
}

void TapText(TestApp& app, std::string_view text) {
    app.Tap(app.Drawn().FindText(text).value().Center());
}

TEST(Options, AFlagChangesTheWordsAtOnceInAWindowOfAnyShape) {
    TestApp app{"ScOption"};
    const struct {
        int width, height;
        const char* flag;
        const char* name;
    } cases[] = {{1024, 768, "Flag_de-DE", "Deutsch"},
                 {1920, 1080, "Flag_ru-RU", "Русский"},
                 {1680, 720, "Flag_uk-UA", "Українська"}};
    for (const auto& [width, height, flag, name] : cases) {
        app.Resize(width, height);
        app.RunFrames(2);
        // A flag that is not chosen is drawn see-through, so each case has to begin in another
        // language than its own.
        EXPECT_LT(app.Drawn().Pictures(flag).at(0).color.a, 1);
        TapPicture(app, flag);
        EXPECT_TRUE(app.Drawn().HasText(name));
        EXPECT_EQ(app.Drawn().Pictures(flag).at(0).color.a, 1);
    }
}

TEST(Options, EachVolumeMovesInTenthsBetweenSilenceAndTen) {
    TestApp app{"ScOption"};
    TapPicture(app, "Plus", 0);
    EXPECT_THAT(app.Drawn().Texts(), testing::IsSupersetOf({"6", "5"}));
    // Music stands at 6 and effects at 5, so seven more taps would give 13 and -2; they must stop
    // at 10 and 0.
    for (int tap = 0; tap < 7; ++tap) {
        TapPicture(app, "Plus", 0);
        TapPicture(app, "Minus", 1);
    }
    EXPECT_THAT(app.Drawn().Texts(), testing::IsSupersetOf({"10", "0"}));
    EXPECT_EQ(AudioManager::MusicVol(), 1);
    EXPECT_EQ(AudioManager::SoundEffectVol(), 0);
}

TEST(Options, TheyLeadBackToWhereTheyWereOpenedOrElseToTheTitle) {
    TestApp app{"ScMenuChap"};
    app.RunFor(1);
    TapPicture(app, "btnOptions");
    ASSERT_TRUE(app.RunUntilScene("ScOption"));
    app.PressKey(Key::Escape);
    EXPECT_TRUE(app.RunUntilScene("ScMenuChap"));

    // Started directly, the scene has no opener to go back to.
    app.RestartIn("ScOption");
    app.PressKey(Key::Escape);
    EXPECT_TRUE(app.RunUntilScene("Intro"));
}

TEST(About, EachSignOpensItsAddressAndTheDeploymentNamesThem) {
    TestApp app;
    framework::Deployment::Use(R"({"AboutSettings": {"productUrl": "https://game.invalid/de"}})");
    app.Start("ScAbout");
    std::vector<std::string> opened;
    Application::UrlOpened().Add(app, [&](const std::string& url) { opened.push_back(url); });

    // Noted now, because this text is gone once the credits show.
    const Vector2 privacy = app.Drawn().FindText("Privacy policy").value().Center();
    for (const char* sign : {"Duzavur online", "Corvane online", "License", "Privacy policy", "Credits"}) {
        TapText(app, sign);
    }
    app.Tap(privacy);  // The credits have taken its place.
    // Five signs and one more tap give four addresses: `Credits` opens none, nor does the tap
    // where the privacy sign stood.
    EXPECT_THAT(opened, testing::ElementsAre("https://game.invalid/de", "https://corvane.invalid",
                                             "https://corvane.invalid/eula", "https://corvane.invalid/privacy"));
}

TEST(About, TheCreditsRollUnlessTheyAreHeldAndComeRoundAgain) {
    TestApp app{"ScAbout"};
    const auto logoY = [&] { return app.Drawn().Pictures("cv2").at(0).rect.y; };
    TapText(app, "Credits");
    app.RunFor(2);
    EXPECT_FALSE(app.Drawn().HasPicture("Sheet"));
    EXPECT_NEAR(logoY(), 384 - 100, 8);

    app.Press({800, 100});
    const float held = logoY();
    app.RunFor(1);
    EXPECT_EQ(logoY(), held);
    app.Release();
    // The logo's y was down to about 284, so it passes 760 only by coming in again from below.
    EXPECT_TRUE(app.RunUntil([&] { return logoY() > 760; }, 30));

    TapText(app, "Credits");
    EXPECT_EQ(app.Drawn().Pictures("Sheet").size(), 1U);
}

}  // namespace
}  // namespace test
