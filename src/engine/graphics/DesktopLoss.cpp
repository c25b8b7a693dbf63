#include "engine/graphics/DesktopLoss.h"

#include <wayland-client-core.h>

#include "engine/app/Application.h"
#include "engine/core/Log.h"

// Last, and in this file alone: X11's headers take many everyday names for their macros.
#include <SDL_syswm.h>

namespace engine::DesktopLoss {
namespace {

bool hasHappened = false;
wl_display* wayland = nullptr;

void QuitInOrder() {
    if (hasHappened) return;
    hasHappened = true;
    Log::Warning("The desktop has gone; the game saves and ends");
    Application::Quit();
}

}  // namespace

void WatchFor(SDL_Window* window) {
    SDL_SysWMinfo info{};
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info)) return;
    wayland = info.subsystem == SDL_SYSWM_WAYLAND ? info.info.wl.display : nullptr;
    if (info.subsystem != SDL_SYSWM_X11) return;
    // The library calls both, and each of its own two would exit.
    XSetIOErrorHandler([](::Display*) { return 0; });
    XSetIOErrorExitHandler(
        info.info.x11.display, [](::Display*, void*) { QuitInOrder(); }, nullptr);
}

bool HasHappened() {
    if (wayland && wl_display_get_error(wayland) != 0) QuitInOrder();
    return hasHappened;
}

}  // namespace engine::DesktopLoss
