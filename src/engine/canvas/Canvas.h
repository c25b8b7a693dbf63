#pragma once

#include <vector>

#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/PointerHold.h"

namespace engine {

class ITextSource;

// What lies in front of what, on the scale of GUI::SetDepth: the lower, the nearer.
namespace depth {
inline constexpr int kGameGUI = 0;
inline constexpr int kGameCanvas = -5;
inline constexpr int kFader = -10;
inline constexpr int kHostScreen = -20;
inline constexpr int kDialog = -30;
inline constexpr int kSpinner = -40;
inline constexpr int kHostTransition = -50;
inline constexpr int kDebugOverlay = -100;
}  // namespace depth

// The top of a tree of rectangles: it fills the screen, draws them, and hands them the pointer. In front of the fader
// it fills the whole window, also where the game's screen is narrowed. It takes the largest scale at which its
// reference size fits, so it is never smaller than that, only wider or higher. One inside another is laid out with the
// outer one, but is drawn and touched at its own depth.
class Canvas final : public Component {
public:
    explicit Canvas(int depth = depth::kHostScreen) : m_Depth(depth) {}

    // All that are shown, from the front to the back. Among equals the younger is in front.
    static std::vector<Canvas*> FrontToBack();
    // What a press at this place would land on, on any canvas. Device pixels, y up.
    static CanvasRect* HitTest(Vector2 pointer);
    // Whether a control answers the finger that is down. Most of a screen is no control, and some are switched off.
    static bool Answers(const Touch& finger);

    CanvasRect& GetRect() const { return CanvasRect::Of(Object()); }
    int Depth() const { return m_Depth; }
    // What it fills, in the screen's pixels, y down.
    Rect Area() const;
    Vector2 ReferenceSize() const;
    // Device pixels to a unit.
    float ScaleFactor() const;
    bool ShieldsCanvases() const { return m_ShieldsCanvases; }
    ITextSource* TextSource() const { return m_TextSource; }

    void SetDepth(int depth) { m_Depth = depth; }
    void SetReferenceSize(Vector2 wide, Vector2 upright);
    // Canvases behind it then get no key, and no press wherever it lands. The game behind them all still does.
    void SetShieldsCanvases(bool shields) { m_ShieldsCanvases = shields; }
    // Left alone it takes the one that its scene's container has, if any.
    void SetTextSource(ITextSource* source);

    // The loop's part, right after the input has been read. A finger that lands on a canvas is captured.
    static void RouteInput();

    void Inject(Container& container) override;

protected:
    void OnCreate() override { GetRect(); }
    void OnGUI() override;
    void OnDisable() override;

private:
    bool IsOnWindow() const { return m_Depth < depth::kFader; }
    static void Draw(const CanvasRect& rect, const CanvasPen& pen);
    static CanvasRect* HitTest(CanvasRect& rect, const CanvasPen& pen, Vector2 point);
    static void BeginHold(const Touch& finger);

    int m_Depth;
    bool m_ShieldsCanvases = false;
    Vector2 m_WideReference{1024, 768};
    Vector2 m_UprightReference{375, 667};
    // The home of its texts, since the object may be kept beyond the scene that served it.
    std::shared_ptr<Container> m_Container;
    ITextSource* m_TextSource = nullptr;
    Subscription m_TextsChanged;
    std::vector<std::shared_ptr<PointerHold>> m_Holds;
};

}  // namespace engine
