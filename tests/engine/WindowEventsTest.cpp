// What a desktop reports, as the game hears of it.

#include "engine/app/WindowEvents.h"

#include <SDL2/SDL.h>
#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using testing::ElementsAre;

class DesktopEvents : public testing::Test {
protected:
    DesktopEvents() {
        setenv("SDL_VIDEODRIVER", "dummy", 1);
        // The only touch screen there is here.
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "1");
        EXPECT_TRUE(Display::Open({.width = 400, .height = 300}));
        PumpWindowEvents();
    }
    ~DesktopEvents() override { SDL_ResetHint(SDL_HINT_MOUSE_TOUCH_EVENTS); }

    void Report(SDL_Event event) {
        SDL_PushEvent(&event);
        PumpWindowEvents();
        bench.RunFrames();
    }
    void ReportFinger(Uint32 type, SDL_TouchID device, float x, float y) {
        Report({.tfinger = {.type = type, .touchId = device, .fingerId = 7, .x = x, .y = y}});
    }
    static char* Copy(const char* text) { return SDL_strdup(text); }

    test::TestBench bench;
};

TEST_F(DesktopEvents, AFingerOnTheScreenIsOneAndOnATouchPadItIsNone) {
    constexpr SDL_TouchID kTouchPad = 5;
    ReportFinger(SDL_FINGERDOWN, kTouchPad, 0.5f, 0.5f);
    EXPECT_TRUE(Input::Fingers().empty());

    ReportFinger(SDL_FINGERDOWN, SDL_MOUSE_TOUCHID, 0.5f, 0.25f);
    EXPECT_TRUE(Input::MouseButtonDown());
    // The desktop reports a mouse for it, too.
    Report({.button = {.type = SDL_MOUSEBUTTONDOWN, .which = SDL_TOUCH_MOUSEID, .button = SDL_BUTTON_LEFT}});
    ReportFinger(SDL_FINGERMOTION, SDL_MOUSE_TOUCHID, 0.75f, 0.25f);
    ASSERT_EQ(Input::Fingers().size(), 1u);
    EXPECT_EQ(Input::Fingers()[0].position, (Vector2{300, 225}));
    ReportFinger(SDL_FINGERUP, SDL_MOUSE_TOUCHID, 0.75f, 0.25f);
    EXPECT_TRUE(Input::MouseButtonUp());
}

TEST_F(DesktopEvents, ADroppedLinkOpensAndADroppedFileDoesNot) {
    std::vector<std::string> links;
    Application::LinkOpened().Add(bench, [&](const std::string& link) { links.push_back(link); });
    for (const char* dropped : {"/home/mira/picture.png", "duzavur://help"}) {
        Report({.drop = {.type = SDL_DROPFILE, .file = Copy(dropped)}});
    }
    EXPECT_THAT(links, ElementsAre("duzavur://help"));
}

TEST_F(DesktopEvents, AWordUnderWayComesWholeHoweverLongItIs) {
    const std::string word(100, 'a');
    Report({.editExt = {.type = SDL_TEXTEDITING_EXT, .text = Copy(word.c_str())}});
    ASSERT_EQ(Input::Typing().size(), 1u);
    EXPECT_EQ(std::get<CompositionEvent>(Input::Typing()[0]).text, word);
}

TEST_F(DesktopEvents, AWindowThatIsLeftOrHiddenSaysSoOnce) {
    std::vector<std::string> story;
    Application::FocusChanged().Add(bench, [&](bool has) { story.emplace_back(has ? "focus" : "no focus"); });
    Application::PauseChanged().Add(bench, [&](bool is) { story.emplace_back(is ? "paused" : "on"); });
    for (const int event : {SDL_WINDOWEVENT_FOCUS_LOST, SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_HIDDEN,
                            SDL_WINDOWEVENT_SHOWN, SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_FOCUS_GAINED}) {
        Report({.window = {.type = SDL_WINDOWEVENT, .event = static_cast<Uint8>(event)}});
    }
    EXPECT_THAT(story, ElementsAre("no focus", "paused", "on", "focus"));
}

}  // namespace
