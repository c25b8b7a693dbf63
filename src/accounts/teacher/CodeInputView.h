#pragma once

#include <string>
#include <vector>

#include "framework/views/View.h"

// The keypad for numbers. The row of boxes for a class code has the same name and is another thing.
namespace accounts::teacher {

// One digit of the keypad.
class CodeInputKeyView final : public framework::View {
public:
    engine::ui::Node Tree() override;

    int Value() const { return m_Value; }

    // Names the object for it too.
    void SetValue(int value);

    engine::Event<CodeInputKeyView&> onTouched;

protected:
    void Start() override;

private:
    engine::Ref<engine::Button> m_Button;
    int m_Value = 0;
};

// Never opens a keyboard, and looks as if it were in use. It shows a dot for each digit, since children are watching.
class InputFieldWithoutKeyboard final : public engine::Component {
public:
    engine::ui::Node Tree();

    const std::string& Digits() const { return m_Digits; }

    void SetDigits(std::string digits);

private:
    engine::Ref<engine::Label> m_Dots;
    std::string m_Digits;
};

// A number that is typed on keys of its own, or on the user's. Hiding it forgets what was typed.
class CodeInputView final : public framework::View {
public:
    engine::ui::Node Tree() override;

    // 0 while nothing is typed.
    int CodeInput() const;
    // The one whose typing raises OnCodeValidated; -1 for none.
    int Code() const { return m_Code; }

    void SetCode(int code) { m_Code = code; }
    void Clear();
    engine::Routine SetVisibleAnimation(bool visible) override;

    engine::Event<int> OnCodeChanged;
    engine::Event<> OnCodeValidated;
    int characterLimit = 5;

protected:
    void Start() override;
    void Update() override;

private:
    void Append(int digit);

    engine::Ref<InputFieldWithoutKeyboard> m_Input;
    engine::Ref<engine::SceneObject> m_KeyContainer;
    engine::Ref<engine::Button> m_Delete;
    int m_Code = -1;
};

}  // namespace accounts::teacher
