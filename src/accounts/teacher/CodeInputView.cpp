#include "accounts/teacher/CodeInputView.h"

#include "engine/core/Strings.h"
#include "engine/input/Input.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts::teacher {

using namespace engine;
using namespace framework::kit;

namespace {

constexpr FacePictures kToolFace{
    "Kit/ButtonSecondary", "Kit/ButtonSecondaryPressed", "Kit/ButtonOff", {}, border::kButton};

// As on a telephone.
Nodes Keys(Ref<Button>& deleteButton) {
    Nodes keys(9, Embed<CodeInputKeyView>("Key"));
    keys.push_back(Stack("Gap"));
    keys.push_back(Embed<CodeInputKeyView>("Key"));
    keys.push_back(Stack("Delete", {Icon("Sign", "Icons/Backspace").At(kCenter, {0, 2}).Size(40, 40).Tint(kPaper)})
                       .Plate({kToolFace.normal, kToolFace.border})
                       .Clickable()
                       .With<Face>(kToolFace)
                       .With<SpokenName>("Corvane.Spoken.Erase")
                       .Into(deleteButton));
    return keys;
}

}  // namespace

Node CodeInputKeyView::Tree() {
    return KeyButton("Key", {}).Into(m_Button);
}

void CodeInputKeyView::SetValue(int value) {
    m_Value = value;
    const std::string digit = std::to_string(value);
    Node::Get<Label>(Object(), "Label").SetText(digit);
    Object().SetName(digit);
}

void CodeInputKeyView::Start() {
    View::Start();
    m_Button->onClick.Add(*this, [this] { onTouched(*this); });
}

Node InputFieldWithoutKeyboard::Tree() {
    return Stack("Field", {Text("Dots", kHero).Into(m_Dots)}).Plate({"Kit/Field", border::kField}).Size(kAll, 64);
}

void InputFieldWithoutKeyboard::SetDigits(std::string digits) {
    m_Digits = std::move(digits);
    std::string dots;
    for (std::size_t digit = 0; digit < m_Digits.size(); ++digit) dots += "●";
    m_Dots->SetText(std::move(dots));
}

// clang-format off
Node CodeInputView::Tree() {
    return Column("Keypad", {.gap = 16}, {
        Embed<InputFieldWithoutKeyboard>("Field").Into(m_Input),
        Grid("Keys", {.gap = 8, .columns = 3, .cell = {90, 72}}, Keys(m_Delete)).Into(m_KeyContainer),
    }).Width(288);
}
// clang-format on

int CodeInputView::CodeInput() const {
    return ParseInt(m_Input->Digits()).value_or(0);
}

void CodeInputView::Clear() {
    m_Input->SetDigits({});
}

Routine CodeInputView::SetVisibleAnimation(bool visible) {
    if (!visible) Clear();
    co_yield View::SetVisibleAnimation(visible);
}

void CodeInputView::Start() {
    View::Start();
    int place = 0;
    for (CodeInputKeyView* key : m_KeyContainer->GetComponentsInChildren<CodeInputKeyView>()) {
        key->SetValue(++place % 10);
        key->onTouched.Add(*this, [this](const CodeInputKeyView& touched) { Append(touched.Value()); });
    }
    m_Delete->onClick.Add(*this, [this] { Clear(); });
}

// Whoever has a keyboard types on that.
void CodeInputView::Update() {
    if (Input::KeyTyped(Key::Backspace)) Clear();
    for (const char letter : Input::TypedText()) {
        if (letter >= '0' && letter <= '9') Append(letter - '0');
    }
}

void CodeInputView::Append(int digit) {
    if (std::ssize(m_Input->Digits()) >= characterLimit) return;
    m_Input->SetDigits(m_Input->Digits() + std::to_string(digit));
    OnCodeChanged(CodeInput());
    if (m_Code != -1 && m_Code == CodeInput()) OnCodeValidated();
}

}  // namespace accounts::teacher
