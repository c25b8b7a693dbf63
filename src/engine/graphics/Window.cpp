#include "engine/graphics/Window.h"

#include <SDL.h>
#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "engine/core/Log.h"
#include "engine/graphics/DesktopLoss.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/paint/SdlSurface.h"

namespace engine {
namespace {

constexpr RasterSize kSmallestSize{320, 240};

std::unique_ptr<Window> ReportFailure() {
    Log::Error(fmt::format("Cannot open a window: {}", SDL_GetError()));
    return nullptr;
}

RasterSize FirstSize(const DisplaySettings& settings) {
    // For the title bar and the borders, whose size no desktop tells before the window is there.
    constexpr int kFrame = 64;
    const Vector2 wanted{static_cast<float>(settings.width), static_cast<float>(settings.height)};
    SDL_Rect free{};
    if (!settings.shrinksToFit || SDL_GetDisplayUsableBounds(0, &free) != 0) return RasterSize::Nearest(wanted);
    const auto width = static_cast<float>(std::max(free.w - kFrame, kSmallestSize.width));
    const auto height = static_cast<float>(std::max(free.h - kFrame, kSmallestSize.height));
    return RasterSize::Nearest(wanted * std::min({1.0f, width / wanted.x, height / wanted.y}));
}

// For desktops that know no entry of ours, or don't match it with the window.
void SetIcon(SDL_Window* window, const std::string& resource) {
    constexpr int kSize = 64;
    if (const Texture* picture = Texture::TryLoad(resource)) {
        SDL_SetWindowIcon(window, SurfaceOf(picture->Pixels(kSize, kSize)).get());
    }
}

}  // namespace

std::unique_ptr<Window> Window::Create(const DisplaySettings& settings) {
    // Without the desktop's compositor, pixels that are sent in mid-refresh would tear.
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    // Or an input method's unfinished text would come in pieces of ten Japanese letters.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    // A child who has gone away must not leave the screen on all night.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return ReportFailure();
    // X11 takes finished pixels as they are; a detour through OpenGL would only add its start-up time.
    if (std::string_view(SDL_GetCurrentVideoDriver()) == "x11") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");

    Uint32 flags = SDL_WINDOW_RESIZABLE;
    if (settings.fullscreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    const RasterSize size = FirstSize(settings);
    SDL_Window* handle = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                          size.width, size.height, flags);
    if (handle) {
        SetIcon(handle, settings.icon);
        return std::make_unique<Window>(handle);
    }
    ReportFailure();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return nullptr;
}

Window::Window(SDL_Window* handle) : m_Handle(handle) {
    SDL_SetWindowMinimumSize(handle, kSmallestSize.width, kSmallestSize.height);
    SDL_AddEventWatch(Watch, this);
    DesktopLoss::WatchFor(handle);
}

Window::~Window() {
    SDL_DelEventWatch(Watch, this);
    if (DesktopLoss::HasHappened()) return;
    SDL_DestroyWindow(m_Handle);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

RasterSize Window::Size() const {
    RasterSize size;
    SDL_GetWindowSize(m_Handle, &size.width, &size.height);
    return size;
}

float Window::Dpi() const {
    float dpi = 0;
    return SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(m_Handle), nullptr, &dpi, nullptr) == 0 ? dpi : 0;
}

bool Window::IsVisible() const {
    if (DesktopLoss::HasHappened()) return false;
    return (SDL_GetWindowFlags(m_Handle) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)) == 0;
}

void Window::Raise() {
    if (DesktopLoss::HasHappened()) return;
    // It would also make a maximised one small.
    if (SDL_GetWindowFlags(m_Handle) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(m_Handle);
    SDL_RaiseWindow(m_Handle);
}

void Window::Resize(int width, int height) {
    SDL_SetWindowSize(m_Handle, width, height);
}

void Window::SetFullscreen(bool fullscreen) {
    SDL_SetWindowFullscreen(m_Handle, fullscreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

void Window::Show(const Image& canvas, std::span<const PixelBox> changed) {
    const PixelBox whole = PixelBox::Of(canvas);
    if (m_NeedsEverything) changed = {&whole, 1};
    if (changed.empty()) return;
    SDL_Surface* target = SDL_GetWindowSurface(m_Handle);
    m_NeedsEverything = !target;
    if (!target) return;

    const SdlSurface source = OpaqueSurfaceOf(canvas);
    std::vector<SDL_Rect> sent;
    for (const PixelBox& box : changed) {
        const SDL_Rect from{box.left, box.top, box.Width(), box.Height()};
        SDL_BlitSurface(source.get(), &from, target, &sent.emplace_back(from));
    }
    SDL_UpdateWindowSurfaceRects(m_Handle, sent.data(), static_cast<int>(sent.size()));
}

int Window::Watch(void* window, SDL_Event* event) {
    if (event->type != SDL_WINDOWEVENT) return 0;
    const Uint8 what = event->window.event;
    if (what == SDL_WINDOWEVENT_EXPOSED || what == SDL_WINDOWEVENT_SIZE_CHANGED || what == SDL_WINDOWEVENT_RESTORED) {
        static_cast<Window*>(window)->m_NeedsEverything = true;
    }
    return 0;
}

}  // namespace engine
