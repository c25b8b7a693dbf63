#include "engine/app/Program.h"

#include <SDL.h>
#include <fmt/core.h>

#include <chrono>
#include <cstdio>
#include <thread>

#include "engine/app/Application.h"
#include "engine/app/CommandLine.h"
#include "engine/app/Loop.h"
#include "engine/app/RealTime.h"
#include "engine/app/WindowEvents.h"
#include "engine/audio/Audio.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Resources.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"
#include "engine/files/FolderLock.h"
#include "engine/files/Folders.h"
#include "engine/graphics/Display.h"
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"
#include "engine/input/ScriptedFinger.h"
#include "engine/os/Browser.h"
#include "engine/os/Links.h"
#include "engine/scene/Scenes.h"
#include "engine/web/Web.h"

namespace engine {
namespace {

using Clock = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

constexpr int kFramesPerSecond = 60;
// As few as the fixed steps can follow without dropping time.
constexpr int kHiddenFramesPerSecond = 10;

const Option help{"--help", "", "prints this text", OptionFor::Players};
const Option version{"--version", "", "prints the version", OptionFor::Players};
const Option size{"--size", "WIDTHxHEIGHT", "the size of the window", OptionFor::Players};
const Option fullscreen{"--fullscreen", "", "fills the screen", OptionFor::Players};
const Option touch{"--touch", "", "takes the pointer for a finger on a touch screen", OptionFor::Players};
const Option data{"--data", "FOLDER", "keeps saves and settings there", OptionFor::Players};
const Option openedLink{"--link", "ADDRESS", "starts with this link, or hands it to the game that runs already",
                        OptionFor::Players};
const Option scene{"--scene", "NAME", "starts in this scene"};
const Option verbose{"--verbose", "", "prints the whole log, not only warnings and errors"};
const Option sounds{"--sounds", "", "prints time, length, volume and name of each sound as it starts"};
const Option headless{"--headless", "", "runs without window and sound, as fast as it can, until the finger is done"};
const Option batch{"-executeMethod", "",
                   "for the level tools in a script: the run goes on until the tool quits, with its exit code"};
const Option fps{"--fps", "N", "frames a second, 60 at most in a window"};
const Option frames{"--frames", "N", "quits after this many frames"};
const Option finger{"--finger", "SCRIPT", ScriptedFinger::kSyntax};
const Option screenshot{"--screenshot", "FILE.png", "saves the last frame"};

// What the command line asks for, checked.
struct Launch {
    DisplaySettings display;
    std::string scene;
    int framesPerSecond = kFramesPerSecond;
    std::optional<int> frames;
    ScriptedFinger finger;
};

void ReadSize(const std::string& text, DisplaySettings& display) {
    const std::vector<std::string> sides = Split(text, 'x');
    display.width = ParseInt(sides.front()).value_or(0);
    display.height = ParseInt(sides.back()).value_or(0);
    const auto [shorter, longer] = std::minmax(display.width, display.height);
    if (sides.size() != 2 || shorter < 1 || longer > Window::kLargestSide) {
        throw ArgumentError("--size needs a size such as 1366x768");
    }
}

Launch ReadLaunch(const Program& program) {
    Launch launch{
        .display = {.title = program.title,
                    .icon = program.icon,
                    .headless = headless.IsSet(),
                    .fullscreen = fullscreen.IsSet(),
                    .shrinksToFit = !size.IsSet()},
        .scene = scene.Value().value_or(program.firstScene),
        .framesPerSecond = fps.Count().value_or(kFramesPerSecond),
        .frames = frames.Count(),
        .finger = ScriptedFinger::Parse(finger.Value().value_or("")),
    };
    if (size.IsSet()) {
        ReadSize(*size.Value(), launch.display);
    }
    if (openedLink.IsSet() && !Links::IsLink(*openedLink.Value())) {
        throw ArgumentError("--link needs an address such as duzavur://diagnostics");
    }
    if (!launch.scene.empty() && !Scenes::Exists(launch.scene)) {
        throw ArgumentError(fmt::format("There is no scene {}, only {}", launch.scene, Join(Scenes::Names(), ", ")));
    }
    program.checkOptions();
    return launch;
}

void PrintToConsole(const LogEntry& entry) {
    if (entry.type != LogType::Log || verbose.IsSet()) {
        fmt::print(stderr, "{}: {} ({})\n", ToString(entry.type), entry.message, entry.origin);
    }
}

void PrintSound(const Sound& sound, Playback) {
    fmt::print("{:.3f} {:.3f} {:.2f} {}\n", Time::RealTime(), sound.Clip()->Length(), sound.Volume(),
               sound.Clip()->Name());
}

// Holds the loop to its frame rate. Deadlines follow each other exactly, and a frame that is on time counts as
// exactly one period long: so the jitter of sleeping never gives one frame two fixed steps and the next none.
class Pacer {
public:
    double WaitForNextFrame(int framesPerSecond) {
        const Seconds period{1.0 / framesPerSecond};
        const Clock::time_point last = m_Due;
        m_Due += std::chrono::round<Clock::duration>(period);
        std::this_thread::sleep_until(m_Due);
        if (Clock::now() - m_Due < period) {
            return period.count();
        }
        m_Due = Clock::now();
        return Seconds(m_Due - last).count();
    }

private:
    Clock::time_point m_Due = Clock::now();
};

void RunFrames(Launch& launch, Links::Receiver& links) {
    const bool inWindow = !launch.display.headless;
    const int rate = inWindow ? std::min(launch.framesPerSecond, kFramesPerSecond) : launch.framesPerSecond;
    Pacer pacer;
    double elapsed = 1.0 / rate;
    for (int frame = 1; !Application::IsQuitting(); ++frame) {
        PumpWindowEvents();
        if (links.Poll()) Display::Raise();
        launch.finger.Advance(elapsed);
        Loop::RunFrame(elapsed);
        if (frame == 1) Log::Info("The first frame is shown");
        if (launch.frames ? frame == *launch.frames : !inWindow && !batch.IsSet() && launch.finger.IsDone()) {
            break;
        }
        if (inWindow) {
            const int wanted = std::min(rate, Application::TargetFrameRate());
            elapsed = pacer.WaitForNextFrame(Display::IsVisible() ? wanted : kHiddenFramesPerSecond);
            // The frame clocks stand still while the machine sleeps, but the date must not.
            Time::SetUtcNow(std::chrono::system_clock::now() - std::chrono::round<Clock::duration>(Seconds(elapsed)));
        } else if (Web::IsWaitingForNetwork() || RealTime::IsWanted()) {
            elapsed = pacer.WaitForNextFrame(rate);
        } else {
            pacer = {};
            elapsed = 1.0 / rate;
        }
    }
}

std::string DesktopLocale() {
    const std::unique_ptr<SDL_Locale, void (*)(void*)> first(SDL_GetPreferredLocales(), SDL_free);
    if (!first || !first->language) {
        return "";
    }
    return first->country ? fmt::format("{}-{}", first->language, first->country) : first->language;
}

void RequireAssets() {
    if (std::error_code ignored; !std::filesystem::is_directory(Resources::Root(), ignored)) {
        throw FolderNotFoundError("The game's assets are neither where it installs them nor above the program");
    }
}

// Where SDL finds no display it quietly draws into memory, and the game would run unseen for ever.
void RequireDisplay() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    const char* const wanted = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    if ((driver == "offscreen" || driver == "dummy") && !(wanted && *wanted)) {
        throw InvalidOperationError("There is no display; --headless runs without one");
    }
}

void Start(const Program& program, const Launch& launch) {
    RequireAssets();
    if (!launch.display.headless && !launch.frames) {
        RequireDisplay();
    }
    program.start(launch.scene);
}

bool Play(const Program& program, Launch& launch) {
    // First of all: a link that comes during the start waits in the socket.
    Links::Receiver links(Folders::PersistentData());
    Links::SetLaunchLink(openedLink.Value().value_or(""));
    Application::SetSystemLocale(DesktopLocale());
    Input::SetPointer(touch.IsSet() ? PointerKind::Touch : PointerKind::Mouse);
    if (!Display::Open(launch.display)) {
        return false;
    }
    if (!launch.display.headless) {
        Audio::EnableOutput();
        Random::Seed(Clock::now().time_since_epoch().count());
    }
    const Subscription printingSounds = sounds.IsSet() ? Audio::Started().Subscribe(PrintSound) : Subscription();
    const Subscription browsing = Application::UrlOpened().Subscribe(Browser::Open);
    const bool succeeded = Guarded("the start", [&] { Start(program, launch); }) &&
                           Guarded("the finger's script", [&] { RunFrames(launch, links); }) &&
                           (!screenshot.IsSet() || Display::SaveScreenshot(*screenshot.Value()));
    Loop::Shutdown();
    Display::Close();
    return succeeded;
}

// Before anything is read or shown, so that a second game leaves no trace.
bool PlayAlone(const Program& program, Launch& launch) {
    Folders::SetUserRoot(data.Value().value_or(""));
    std::optional<FolderLock> lock;
    if (!Guarded("finding the data folder", [&] { lock.emplace(Folders::PersistentData()); })) {
        return false;
    }
    if (lock->IsHeldByAnother()) {
        const bool isHeard = Links::Call(openedLink.Value().value_or(""), Folders::PersistentData());
        if (isHeard && openedLink.IsSet()) return true;
        Log::Error(fmt::format("{} is already running on {}", program.title, Folders::PersistentData().string()));
        return false;
    }
    return Play(program, launch);
}

}  // namespace

int Run(const Program& program, int argc, const char* const* argv) {
    const Subscription console = Log::Received().Subscribe(PrintToConsole);
    Launch launch;
    try {
        CommandLine::Read(std::vector<std::string>(argv + 1, argv + argc));
        if (help.IsSet()) {
            std::fputs(CommandLine::Usage().c_str(), stdout);
            return 0;
        }
        if (version.IsSet()) {
            RequireAssets();
            fmt::print("{} {}\n", program.title, program.version());
            return 0;
        }
        launch = ReadLaunch(program);
    } catch (const Error& error) {
        std::fputs(fmt::format("{}\n\n{}", error.what(), CommandLine::Usage()).c_str(), stderr);
        return 2;
    }
    return PlayAlone(program, launch) ? Application::ExitCode() : 1;
}

}  // namespace engine
