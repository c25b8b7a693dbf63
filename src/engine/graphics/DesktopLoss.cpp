#include "engine/graphics/DesktopLoss.h"

#include "engine/app/Application.h"
#include "engine/core/Log.h"

// Last, and in this file alone: X11's headers take many everyday names for their macros.
#include <SDL_syswm.h>

namespace engine::DesktopLoss {
namespace {

bool hasHappened = false;

void QuitInOrder(::Display*, void*) {
    if (hasHappened) return;
    hasHappened = true;
    Log::Warning("The desktop has gone; the game saves and ends");
    Application::Quit();
}

}  // namespace

void WatchFor(SDL_Window* window) {
    SDL_SysWMinfo info{};
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
    // The library calls both, and each of its own two would exit.
    XSetIOErrorHandler([](::Display*) { return 0; });
    XSetIOErrorExitHandler(info.info.x11.display, QuitInOrder, nullptr);
}

bool HasHappened() {
    return hasHappened;
}

}  // namespace engine::DesktopLoss
