#pragma once

#include <string>

#include "engine/core/Event.h"

namespace engine {

// The program as the desktop sees it: what happens to its window, and its end.
// The events are raised at the start of a frame, before any hook.
class Application {
public:
    // True when the window gains the keyboard, false when it loses it.
    static Event<bool>& FocusChanged();
    // True when the window is minimised or hidden, false when it is back.
    static Event<bool>& PauseChanged();
    // A link that was handed to the running program.
    static Event<const std::string&>& LinkOpened();
    // Raised once at the end, while all scenes and containers still stand.
    static Event<>& Quitting();

    // Shows a web page in the user's browser. Any address but one of http or https is logged, and answered with false.
    static bool OpenUrl(const std::string& url);
    // Raised by OpenUrl. The program starts the browser from here, so under a test's bench nothing opens.
    static Event<const std::string&>& UrlOpened();

    // The language of the desktop, such as "fr-CA". Empty when it names none, and in tests.
    static const std::string& SystemLocale();
    static void SetSystemLocale(std::string locale);

    // Frames a second. The window never shows more than 60, nor more than the command line allows.
    static int TargetFrameRate();
    static void SetTargetFrameRate(int framesPerSecond);

    static bool IsQuitting();
    // The program ends after this frame.
    static void Quit();
    // The same, for a tool whose exit code tells a script how it went.
    static void QuitWith(int exitCode);
    static int ExitCode();
};

}  // namespace engine
