#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Transform2D.h"
#include "engine/imgui/GUIStyle.h"

namespace engine {

struct ScreenVertex;

enum class ScaleMode { StretchToFill, ScaleAndCrop, ScaleToFit };
enum class ScrollBar { WhenNeeded, Always };

// Immediate-mode drawing and controls, for use in a component's OnGUI: device pixels, y down.
// There is one pass a frame, which both draws and answers the pointer.
// Each component starts with white, no transform, depth 0 and the default skin.
class GUI {
public:
    // Multiplies every picture and text.
    static engine::Color Color();
    static void SetColor(engine::Color color);
    // While false, controls hear neither finger nor keys, and all that is drawn is faint.
    static bool IsEnabled();
    static void SetEnabled(bool isEnabled);
    // Orders whole components: lower is drawn later, so on top. What counts is the depth that a
    // component leaves set; its own drawing always keeps the order of the calls.
    static int Depth();
    static void SetDepth(int depth);
    static GUISkin& Skin();
    // The skin must outlive its use. None goes back to the default skin.
    static void SetSkin(GUISkin* skin);
    static Transform2D Matrix();
    static void SetMatrix(const Transform2D& matrix);
    // Comes on top of the present matrix, about a point of the screen. Degrees turn clockwise.
    static void RotateAroundPivot(float degrees, Vector2 pivot);

    // No picture draws nothing. A negative width or height mirrors.
    static void DrawTexture(const Rect& rect, const Texture* texture, ScaleMode mode = ScaleMode::StretchToFill);
    // With the material's colour, blending and mask; `texture` takes the place of its main texture.
    static void DrawTexture(const Rect& rect, const Texture* texture, const Material& material,
                            const Rect& source = {0, 0, 1, 1});
    // `source` is a part of the picture in fractions, v from the bottom.
    static void DrawTextureWithTexCoords(const Rect& rect, const Texture* texture, const Rect& source);
    // Nine slices: the border, in nominal units of the picture, is drawn `borderScale` pixels a unit
    // wide and the rest stretches.
    static void DrawTextureSliced(const Rect& rect, const Texture* texture, const RectOffset& border,
                                  float borderScale = 1);
    static void FillRect(const Rect& rect, engine::Color color);
    // Three corners each, in the colours of their corners. They follow neither the matrix nor a group.
    static void DrawTriangles(std::vector<ScreenVertex> corners);

    static void Label(const Rect& rect, std::string_view text, const GUIStyle& style = Skin().label);
    static void Box(const Rect& rect, std::string_view text = {}, const GUIStyle& style = Skin().box);

    // From the frame after a press on a control until its release.
    static bool HasPress();
    // True in the frame in which a press that began on the button ends on it.
    static bool Button(const Rect& rect, std::string_view text, const GUIStyle& style = Skin().button);
    static bool Button(const Rect& rect, const Texture* picture, const GUIStyle& style = Skin().button);
    // These take the present value and answer the new one.
    static bool Toggle(const Rect& rect, bool value, std::string_view text, const GUIStyle& style = Skin().toggle);
    static float VerticalSlider(const Rect& rect, float value, float topValue, float bottomValue);
    // `maxLength` counts letters; 0 is no limit. A press gives a field the keyboard, a press elsewhere takes it.
    static std::string TextField(const Rect& rect, std::string_view text, int maxLength = 0,
                                 const GUIStyle& style = Skin().textField);
    // While true, keys are letters and no shortcuts.
    static bool TextFieldHasFocus();

    // Until EndScrollView, coordinates are those of `content`, and only what falls into `view` shows.
    // Answers the scroll position, kept within the content and moved by the bars and the wheel.
    static Vector2 BeginScrollView(const Rect& view, Vector2 scroll, const Rect& content,
                                   ScrollBar horizontal = ScrollBar::WhenNeeded,
                                   ScrollBar vertical = ScrollBar::WhenNeeded);
    static void EndScrollView();
    // Until EndGroup, coordinates start at the rectangle's corner, and only what falls into it shows.
    static void BeginGroup(const Rect& rect);
    static void EndGroup();

    // For the frame loop: BeginPass, BeginComponent before each OnGUI, EndPass.
    static void BeginPass();
    static void BeginComponent();
    static void EndPass();
};

// Remembers the GUI's colour, matrix and current skin, and whether it is enabled. At the end of the block all are back.
// Changes made inside a skin, such as its font, stay.
// Given a colour, it also sets that one.
class GUIScope {
public:
    GUIScope();
    explicit GUIScope(Color color);
    GUIScope(const GUIScope&) = delete;
    GUIScope& operator=(const GUIScope&) = delete;
    ~GUIScope();

private:
    Color m_Color = GUI::Color();
    Transform2D m_Matrix = GUI::Matrix();
    GUISkin* m_Skin = &GUI::Skin();
    bool m_IsEnabled = GUI::IsEnabled();
};

}  // namespace engine
