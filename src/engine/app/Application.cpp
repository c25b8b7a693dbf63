#include "engine/app/Application.h"

#include "engine/core/Log.h"
#include "engine/core/StaticReset.h"
#include "engine/web/Url.h"

namespace engine {
namespace {

struct State {
    Event<bool> focusChanged;
    Event<bool> pauseChanged;
    Event<const std::string&> linkOpened;
    Event<const std::string&> urlOpened;
    Event<> quitting;
    std::string systemLocale;
    int targetFrameRate = 60;
    bool isQuitting = false;
    int exitCode = 0;
} state;

const StaticReset reset{[] { state = {}; }};

}  // namespace

Event<bool>& Application::FocusChanged() {
    return state.focusChanged;
}

Event<bool>& Application::PauseChanged() {
    return state.pauseChanged;
}

Event<const std::string&>& Application::LinkOpened() {
    return state.linkOpened;
}

Event<>& Application::Quitting() {
    return state.quitting;
}

bool Application::OpenUrl(const std::string& url) {
    const std::optional<Url> parsed = Url::Parse(url);
    if (!parsed || (parsed->scheme != "http" && parsed->scheme != "https")) {
        // Not quoted: it may hold a token.
        Log::Error("Only an http or https address can be opened");
        return false;
    }
    state.urlOpened(url);
    return true;
}

Event<const std::string&>& Application::UrlOpened() {
    return state.urlOpened;
}

const std::string& Application::SystemLocale() {
    return state.systemLocale;
}

void Application::SetSystemLocale(std::string locale) {
    state.systemLocale = std::move(locale);
}

int Application::TargetFrameRate() {
    return state.targetFrameRate;
}

void Application::SetTargetFrameRate(int framesPerSecond) {
    state.targetFrameRate = std::max(framesPerSecond, 1);
}

bool Application::IsQuitting() {
    return state.isQuitting;
}

void Application::Quit() {
    state.isQuitting = true;
}

void Application::QuitWith(int exitCode) {
    state.exitCode = exitCode;
    Quit();
}

int Application::ExitCode() {
    return state.exitCode;
}

}  // namespace engine
