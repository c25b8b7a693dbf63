#pragma once

#include <string>
#include <vector>

#include "accounts/dialogs/CodeInputItemView.h"
#include "engine/canvas/TextField.h"
#include "framework/views/View.h"

namespace accounts {

// A blackboard with the teacher above it, a heading, and what is below that. Both sides of a class code use it.
engine::ui::Node Blackboard(std::string name, engine::ui::Node heading, engine::ui::Nodes below);

// Where a student types the class code: boxes for its letters, over one unseen field that takes the typing.
// The button lights up with the last letter. From its press to Reinitialize, a wheel turns in its place.
class CodeInputView final : public engine::Component {
public:
    engine::ui::Node Tree();

    const std::string& Code() const { return m_Code; }

    void SetCode(const std::string& code);
    // Lets the child type at once.
    void Focus() { m_CodeInput->Focus(); }
    // For another attempt.
    void Reinitialize();

    bool isCodeCaseSensitive = false;
    int codeSize = 5;
    bool useSpinner = true;
    engine::Event<> OnFocusIn;
    engine::Event<> OnFocusOut;
    engine::Event<const std::string&> OnValidateInputCode;

private:
    void OnCreate() override;
    void Start() override;
    void Update() override;

    CodeInputItemView& CursorBox() const;
    void OnCodeChanged(const std::string& text);
    void OnValidate();
    void OnFocusChanged(bool focused);

    engine::Ref<engine::SceneObject> m_CodeItemContainer;
    engine::Ref<engine::Button> m_FocusArea;
    engine::Ref<engine::TextField> m_CodeInput;
    engine::Ref<engine::Button> m_ValidateButton;
    engine::Ref<framework::View> m_Spinner;
    std::vector<engine::Ref<CodeInputItemView>> m_Items;
    bool m_IsFocused = false;
    std::string m_Code;
};

// The same boxes for a code that is only shown: as many as it has letters.
class CodeDisplayerView final : public engine::Component {
public:
    engine::ui::Node Tree();

    void Initialize(const std::string& code);

private:
    engine::Ref<engine::SceneObject> m_CodeItemContainer;
};

}  // namespace accounts
