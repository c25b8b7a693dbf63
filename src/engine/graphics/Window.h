#pragma once

#include <memory>
#include <span>

#include "engine/graphics/Display.h"
#include "engine/graphics/paint/RasterCache.h"

struct SDL_Window;
union SDL_Event;

namespace engine {

// The window on the desktop, which shows finished pixels.
// SDL brings them to the screen in the fastest way it knows, with a graphics card or without.
// Only the display uses it.
class Window {
public:
    static constexpr int kLargestSide = 8192;

    // None, with a log line, when the desktop refuses.
    static std::unique_ptr<Window> Create(const DisplaySettings& settings);

    explicit Window(SDL_Window* handle);
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;
    ~Window();

    RasterSize Size() const;
    // 0 when the desktop does not say.
    float Dpi() const;
    bool IsVisible() const;

    void Resize(int width, int height);
    void SetFullscreen(bool fullscreen);
    void Raise();
    // Sends the changed areas, or everything when the desktop has lost what it had.
    void Show(const Image& canvas, std::span<const PixelBox> changed);

private:
    static int Watch(void* window, SDL_Event* event);

    SDL_Window* m_Handle;
    bool m_NeedsEverything = true;
};

}  // namespace engine
