// The part of the GUI that answers the pointer and the keyboard.

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/graphics/text/Utf8.h"
#include "engine/imgui/GUI.h"
#include "engine/imgui/GUIState.h"
#include "engine/input/Input.h"

namespace engine {
namespace {

constexpr Color kPressedShade = Color::Gray(0.75f);
constexpr float kBarThickness = 14;
constexpr float kShortestThumb = 28;
constexpr float kPixelsPerWheelNotch = 60;

// Lets one piece of code serve sliders and scroll bars of both directions.
struct Axis {
    float Vector2::*point;
    float Rect::*start;
    float Rect::*length;
};
constexpr Axis kAcross{&Vector2::x, &Rect::x, &Rect::width};
constexpr Axis kDown{&Vector2::y, &Rect::y, &Rect::height};

Vector2 ToLocal(Vector2 onScreen) {
    return GUIState::Get().ToScreen().Inverse().Apply(onScreen);
}

Vector2 Pointer() {
    return ToLocal(GUIState::PointerOnScreen());
}

bool ShowsAt(const Rect& rect, Vector2 onScreen) {
    const auto& groups = GUIState::Get().pen.groups;
    return (groups.empty() || groups.back().clip.Contains(onScreen)) && rect.Contains(ToLocal(onScreen));
}

bool IsUnderPointer(const Rect& rect) {
    return ShowsAt(rect, GUIState::PointerOnScreen());
}

// A press belongs to the first control that it lands on, up to and including the frame of its release.
bool OwnsPress(const Rect& rect) {
    std::optional<GUIState::Press>& press = GUIState::Get().press;
    if (!GUI::IsEnabled() || !press || !ShowsAt(rect, press->origin)) return false;
    if (!press->owner && Input::MouseButtonDown()) press->owner = rect;
    return press->owner == rect;
}

// Draws the face of a control that can be pushed, and answers whether it has been.
bool Push(const Rect& rect, const Rect& face, const GUIStyle& style) {
    const bool isDown = OwnsPress(rect) && IsUnderPointer(rect);
    DrawBackground(face, style, isDown ? kPressedShade : Color::White());
    if (!isDown || !Input::MouseButtonUp()) return false;
    GUIState::Get().press.reset();
    return true;
}

void DrawTrack(const Rect& track, Axis axis, float thumbLength, float share) {
    Rect thumb = track;
    thumb.*axis.start += (track.*axis.length - thumbLength) * Clamp01(share);
    thumb.*axis.length = thumbLength;
    DrawPlate(track, GUI::Skin().box.backgroundColor);
    DrawPlate(thumb, GUI::Skin().accentColor);
}

float Slider(const Rect& rect, Axis axis, float value, float first, float last) {
    const float thumbLength = std::min(kShortestThumb, rect.*axis.length / 2);
    if (OwnsPress(rect)) {
        const float along = Pointer().*axis.point - rect.*axis.start - thumbLength / 2;
        value = Lerp(first, last, DivideOr(along, rect.*axis.length - thumbLength, 0));
    }
    DrawTrack(rect, axis, thumbLength, DivideOr(value - first, last - first, 0));
    return value;
}

// The bar is as long as the view. Its thumb is dragged from where it was taken; a press beside it fetches it.
float DragScrollBar(const Rect& bar, Axis axis, float scroll, float range) {
    const float view = bar.*axis.length;
    const float thumbLength = Clamp(view * DivideOr(view, view + range, 1), std::min(kShortestThumb, view), view);
    const float scrollPerPixel = DivideOr(range, view - thumbLength, 0);
    if (OwnsPress(bar)) {
        GUIState::Press& press = *GUIState::Get().press;
        const float pressed = ToLocal(press.origin).*axis.point;
        if (Input::MouseButtonDown()) {
            const float centered = (pressed - bar.*axis.start - thumbLength / 2) * scrollPerPixel;
            press.scrollAtStart = std::abs(centered - scroll) <= thumbLength / 2 * scrollPerPixel ? scroll : centered;
        }
        scroll = Clamp(press.scrollAtStart + (Pointer().*axis.point - pressed) * scrollPerPixel, 0, range);
    }
    DrawTrack(bar, axis, thumbLength, DivideOr(scroll, range, 0));
    return scroll;
}

void Edit(std::u32string& letters, std::size_t& cursor, int maxLength) {
    cursor = std::min(cursor, letters.size());
    for (const char32_t letter : DecodeUtf8(Input::TypedText())) {
        const bool hasRoom = maxLength <= 0 || std::ssize(letters) < maxLength;
        if (hasRoom && letter >= U' ') letters.insert(cursor++, 1, letter);
    }
    if (Input::KeyTyped(Key::Backspace) && cursor > 0) letters.erase(--cursor, 1);
    if (Input::KeyTyped(Key::Delete)) letters.erase(cursor, 1);
    if (Input::KeyTyped(Key::Left) && cursor > 0) --cursor;
    if (Input::KeyTyped(Key::Right) && cursor < letters.size()) ++cursor;
    if (Input::KeyTyped(Key::Home)) cursor = 0;
    if (Input::KeyTyped(Key::End)) cursor = letters.size();
}

float WidthOfFirst(const std::u32string& letters, std::size_t count, const Font& font) {
    return font.Measure(EncodeUtf8(letters.substr(0, count))).x;
}

std::size_t CursorNear(float x, const std::u32string& letters, const Font& font) {
    std::size_t cursor = 0;
    while (cursor < letters.size() &&
           WidthOfFirst(letters, cursor, font) + WidthOfFirst(letters, cursor + 1, font) < 2 * x) {
        ++cursor;
    }
    return cursor;
}

// Moves a long text to the left as far as it takes to keep the cursor in sight.
void DrawFieldContent(const Rect& rect, const std::u32string& letters, std::optional<std::size_t> cursor,
                      GUIStyle style) {
    constexpr float kCursorWidth = 2;
    constexpr float kBlinkSeconds = 1;
    const Font& font = style.EffectiveFont();
    const Rect room{rect.x + style.padding.left, rect.y, style.padding.Shrink(rect).width, rect.height};
    const float cursorX = WidthOfFirst(letters, cursor.value_or(0), font);
    const float shift = std::min(0.0f, room.width - kCursorWidth - cursorX);
    style.padding = {};
    style.alignment = TextAnchor::MiddleLeft;
    style.wordWrap = false;

    GUI::BeginGroup(room);
    DrawText({shift, 0, room.width, room.height}, EncodeUtf8(letters), style);
    if (cursor && Repeat(Time::RealTime(), kBlinkSeconds) < 0.6f * kBlinkSeconds) {
        GUI::FillRect({shift + cursorX, (room.height - font.LineHeight()) / 2, kCursorWidth, font.LineHeight()},
                      GUI::Skin().accentColor);
    }
    GUI::EndGroup();
}

}  // namespace

bool GUI::HasPress() {
    const std::optional<GUIState::Press>& press = GUIState::Get().press;
    return press && press->owner;
}

bool GUI::Button(const Rect& rect, std::string_view text, const GUIStyle& style) {
    const bool isPushed = Push(rect, rect, style);
    DrawText(rect, text, style);
    return isPushed;
}

bool GUI::Button(const Rect& rect, const Texture* picture, const GUIStyle& style) {
    const bool isPushed = Push(rect, rect, style);
    DrawTexture(style.padding.Shrink(rect), picture, ScaleMode::ScaleToFit);
    return isPushed;
}

bool GUI::Toggle(const Rect& rect, bool value, std::string_view text, const GUIStyle& style) {
    const float side = std::min(rect.height, style.EffectiveFont().LineHeight());
    const Rect box{rect.x, rect.Center().y - side / 2, side, side};
    if (Push(rect, box, style)) value = !value;
    if (value) DrawPlate(box.Grown(-side / 5), Skin().accentColor);
    DrawText(RectOffset{.left = side * 1.4f}.Shrink(rect), text, style);
    return value;
}

float GUI::VerticalSlider(const Rect& rect, float value, float topValue, float bottomValue) {
    return Slider(rect, kDown, value, topValue, bottomValue);
}

std::string GUI::TextField(const Rect& rect, std::string_view text, int maxLength, const GUIStyle& style) {
    std::optional<GUIState::Focus>& focus = GUIState::Get().focus;
    const Rect onScreen = GUIState::Get().ToScreen().Apply(rect);
    std::u32string letters = DecodeUtf8(text);
    if (Input::MouseButtonDown() && OwnsPress(rect)) {
        const float x = Pointer().x - rect.x - style.padding.left;
        focus = GUIState::Focus{onScreen, CursorNear(x, letters, style.EffectiveFont())};
    }

    std::optional<std::size_t> cursor;
    if (GUI::IsEnabled() && focus && focus->field == onScreen) {
        Edit(letters, focus->cursor, maxLength);
        focus->isKept = !Input::KeyDown(Key::Return) && !Input::KeyDown(Key::Escape);
        cursor = focus->cursor;
    }
    DrawBackground(rect, style);
    DrawFieldContent(rect, letters, cursor, style);
    return EncodeUtf8(letters);
}

bool GUI::TextFieldHasFocus() {
    return GUIState::Get().focus.has_value();
}

Vector2 GUI::BeginScrollView(const Rect& view, Vector2 scroll, const Rect& content, ScrollBar horizontal,
                             ScrollBar vertical) {
    // Content that is as large as the view needs no bar merely because the other bar covers a strip of it.
    const bool hasSideBar = vertical == ScrollBar::Always || content.height > view.height + 0.5f;
    const bool hasBottomBar = horizontal == ScrollBar::Always || content.width > view.width + 0.5f;
    const Rect inner =
        RectOffset{.right = hasSideBar ? kBarThickness : 0, .bottom = hasBottomBar ? kBarThickness : 0}.Shrink(view);
    const Vector2 range{hasBottomBar ? std::max(0.0f, content.width - inner.width) : 0,
                        hasSideBar ? std::max(0.0f, content.height - inner.height) : 0};

    if (IsUnderPointer(view)) scroll.y -= Input::Wheel() * kPixelsPerWheelNotch;
    scroll = {Clamp(scroll.x, 0, range.x), Clamp(scroll.y, 0, range.y)};
    if (hasSideBar) {
        scroll.y = DragScrollBar({inner.XMax(), inner.y, kBarThickness, inner.height}, kDown, scroll.y, range.y);
    }
    if (hasBottomBar) {
        scroll.x = DragScrollBar({inner.x, inner.YMax(), inner.width, kBarThickness}, kAcross, scroll.x, range.x);
    }

    BeginGroup(inner);
    GUIState::Get().pen.groups.back().offset -= content.Position() + scroll;
    return scroll;
}

void GUI::EndScrollView() {
    EndGroup();
}

}  // namespace engine
