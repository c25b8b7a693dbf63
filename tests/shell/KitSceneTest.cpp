/*
 * Drives the Kit scene with taps, typing and keys, and reads faults, texts and the name dialog
 * back from the screen, with a fresh app for each window shape or opening frame.
 */
#include <gmock/gmock.h>

#include "engine/input/Keyboard.h"
#include "shell/support/TestApp.h"

namespace {

using engine::Key;
using test::TestApp;
using testing::IsEmpty;

constexpr float kFade = 0.3f;

TEST(KitScene, HasNoFaultsInAnyShapeOrLanguage) {
    for (const auto& [width, height] : {std::pair{390, 844}, {375, 667}, {1024, 768}, {1920, 1080}}) {
        TestApp app("Kit", {.width = width, .height = height});
        for (const char* language : {"fi-FI", "fr-FR", "nb-NO", "en-US"}) {
            SCOPED_TRACE(testing::Message() << language << " at " << width);
            // The last two targets open the dialog and close it again, so the next language starts
            // from the bare scene.
            for (const char* target : {"LanguageLauncher", language, "Player", "Cancel"}) {
                app.Tap(target);
                app.RunFor(kFade);
                EXPECT_THAT(app.ScreenFaults(), IsEmpty()) << "after " << target;
            }
        }
    }
}

TEST(KitScene, TheDialogTakesANameButNoEmptyOne) {
    TestApp app("Kit");
    app.Tap("Player");
    app.RunFor(kFade);
    // An ideographic space: a name of nothing but white space counts as empty.
    app.Type("\u3000");
    app.PressKey(Key::Return);
    app.RunFor(kFade);
    EXPECT_EQ(app.TextOf("Player"), "Maja");

    // The outer spaces are dropped and the inner one stays.
    app.Type("NameDialog/Name", " Zoë さくら ");
    app.Tap("Ok");
    app.RunFor(kFade);
    EXPECT_EQ(app.TextOf("Player"), "Zoë さくら");
    EXPECT_FALSE(app.Sees("NameDialog"));
}

TEST(KitScene, MayGoAtAnyFrameOfTheDialogsOpening) {
    for (int frames = 0; frames < 16; ++frames) {
        TestApp app("Kit");
        app.Tap("Player");
        app.RunFrames(frames);
        // Nobody has closed the dialog here, so unloading the scene must end the typing.
        engine::Scenes::Unload(engine::Scenes::Active());
        app.RunFrames(2);
        EXPECT_FALSE(engine::Keyboard::IsTyping());
    }
}

}  // namespace
