#pragma once

#include <filesystem>
#include <string>

namespace engine {

class DrawList;
class Image;

struct DisplaySettings {
    int width = 1024;
    int height = 768;
    std::string title{};
    std::string icon{};     // A resource.
    bool headless = false;  // No window: frames are recorded, and become pixels only for a screenshot.
    bool fullscreen = false;
    bool shrinksToFit = false;  // On a desktop that is too small for it. The shape stays.
};

// The window and the frame that is being drawn for it.
// A frame is first only a list of draw commands; Present turns it into pixels, and only where it
// differs from the frame before. Recording and screenshots also work while no display is open.
class Display {
public:
    // False, with a log line, when no window can be had.
    static bool Open(const DisplaySettings& settings);
    static void Close();

    // False while the window is hidden or minimised. Without a window every frame counts as seen.
    static bool IsVisible();
    static bool HasWindow();
    // What the last presented frame drew, back to front.
    static const DrawList& LastFrame();
    // The last presented frame as pixels.
    static Image Screenshot();
    // Writes it as a PNG; false, with a log line, when that fails.
    static bool SaveScreenshot(const std::filesystem::path& path);

    // Keeps the desktop from dimming the screen, for a film; without it, that is as the user has set it.
    static void KeepAwake(bool awake);
    static bool IsKeptAwake();

    // Gives back the memory of all pictures that the next frame doesn't show. When that is short, it happens by itself.
    static void ReleaseUnused();
    // Asks for a new window size. When the user resizes the window, BeginFrame notices by itself.
    static void Resize(int width, int height);
    static bool IsFullscreen();
    static void SetFullscreen(bool fullscreen);
    // Brings the window to the front, also from the task bar.
    static void Raise();
    // For scripts and tests: as if the window were minimised.
    static void PretendHidden(bool hidden);

    // A frame is BeginFrame, DrawScenes, the GUI pass, Present.
    static void BeginFrame();
    // Records what the cameras see: meshes, particles and screen pictures, lowest render queue first.
    static void DrawScenes();
    static void Present();
    // The list that the frame in progress is recorded into.
    static DrawList& CurrentFrame();
};

}  // namespace engine
