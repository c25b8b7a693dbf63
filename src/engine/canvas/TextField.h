#pragma once

#include <span>

#include "engine/canvas/Control.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/TextEditor.h"
#include "engine/core/Event.h"
#include "engine/input/InputEvent.h"

namespace engine {

struct TextFieldStyle {
    TextStyle text{.align = kLeft};
    Color selection = Color::Gray(0.8f);
    Color caret = Color::Black();
    // Without one the caret is a plain bar.
    std::string_view caretPicture{};
    float caretWidth = 2;
};

// What a field shows of itself.
struct FieldState {
    bool focused = false;
    bool interactable = true;
    bool faulty = false;

    bool operator==(const FieldState&) const = default;
};

// Takes what is typed or pasted while it has the focus, and shows it inside its object's padding.
// At most one has the focus. A press gives it; Return, Escape, Tab or a press elsewhere takes it, and so does being
// hidden, switched off or covered by a dialog. Setting the text from code raises its event as typing does.
class TextField : public Control {
public:
    explicit TextField(const TextFieldStyle& style = {}, TextRules rules = {});

    // The one that has the focus, or none.
    static TextField* Focused();

    // Without what an input method has not finished.
    std::string Text() const;
    std::string SelectedText() const { return m_Editor.SelectedText(); }
    const TextRules& Rules() const { return m_Editor.rules; }
    const TextFieldStyle& Style() const { return m_Style; }
    bool IsFocused() const { return m_IsFocused; }

    // As much of it as the rules allow.
    void SetText(std::string_view text);
    void SetTextWithoutNotify(std::string_view text);
    // For what comes from now on.
    void SetRules(TextRules rules) { m_Editor.rules = std::move(rules); }
    void SetStyle(const TextFieldStyle& style) { m_Style = style; }
    // Selects all. A field that is out of reach, as in a dialog that is about to open, takes it as soon as it can.
    void Focus();
    void Unfocus();

    Wish WantedHeight(float width) override;
    void Draw(const CanvasPen& pen) override;
    void OnPointerDown(const PointerData& pointer) override;
    void OnPointerHeld(const PointerData& pointer) override;
    bool TakesDrag(Axis axis) const override { return axis == Axis::Horizontal || Rules().manyLines; }

    // Active while there is nothing to show.
    Ref<SceneObject> placeholder;
    // Shown for every letter, if it is set. Nothing can then be copied.
    char32_t mask = 0;
    // For the only field of a screen: a press elsewhere takes the focus only if something answers it there.
    bool holdsFocus = false;
    // Only for its look.
    bool faulty = false;

    Event<const std::string&> onValueChanged;
    // Return, in a field of one line. The end of editing follows.
    Event<const std::string&> onSubmit;
    // The focus has gone, in whatever way, unless the field goes with it.
    Event<const std::string&> onEndEdit;
    // For the look: raised before it is first drawn, and before the next picture whenever the state has changed.
    Event<FieldState> onStateShown;

protected:
    void Start() override { LateUpdate(); }
    void Update() override;
    void LateUpdate() override;
    void OnDisable() override { Unfocus(); }

private:
    bool IsInReach() const;
    bool IsPressedElsewhere() const;
    void TakeFocus();
    void TakeTyping(std::span<const TypingEvent> events);
    void Take(const KeyStroke& stroke);
    void Take(const TextEvent& event);
    void Take(const CompositionEvent& event);
    void TakeShortcut(Key key);
    TextField* PassFocusOn(bool backwards);
    std::optional<std::size_t> TargetOf(const KeyStroke& stroke) const;

    // Device pixels, y down, before the pen's transform.
    Rect RoomIn(const CanvasPen& pen) const;
    std::shared_ptr<const TextLayout> LayOut(const Rect& room) const;
    Vector2 CornerOf(const TextLayout& layout, const Rect& room) const;
    std::size_t IndexUnder(const PointerData& pointer) const;
    void ScrollTo(const Rect& caret, const TextLayout& layout, const Rect& room);
    void DrawMarks(const CanvasPen& pen, const TextLayout& layout, Vector2 corner) const;
    void DrawCaret(const CanvasPen& pen, const Rect& place) const;

    TextFieldStyle m_Style;
    TextEditor m_Editor;
    std::u32string m_Unfinished;
    bool m_IsFocused = false;
    bool m_IsFocusDue = false;
    // The frame whose typing it has had, or that was not meant for it.
    int m_TypedFrame = -1;
    Key m_LastKey = Key::Other;
    float m_BlinkStart = 0;
    Vector2 m_Scroll;
    std::optional<FieldState> m_ShownState;
};

}  // namespace engine
