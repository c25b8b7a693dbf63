#include "engine/app/Application.h"

#include "engine/core/StaticReset.h"

namespace engine {
namespace {

struct State {
    Event<bool> focusChanged;
    Event<bool> pauseChanged;
    Event<const std::string&> linkOpened;
    Event<> quitting;
    std::string systemLocale;
    bool isQuitting = false;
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

const std::string& Application::SystemLocale() {
    return state.systemLocale;
}

void Application::SetSystemLocale(std::string locale) {
    state.systemLocale = std::move(locale);
}

bool Application::IsQuitting() {
    return state.isQuitting;
}

void Application::Quit() {
    state.isQuitting = true;
}

}  // namespace engine
