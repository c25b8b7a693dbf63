#pragma once

#include <string>

#include "accounts/teacher/CodeInputView.h"

namespace accounts {

class TeacherMode;

// The dialog that asks for the teacher code, and says which code of the list applies. It starts hidden.
// It decides nothing: whoever shows it reads the number while it is being typed.
class TeacherCodeView final : public framework::View {
public:
    TeacherCodeView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;
    void Inject(engine::Container& container) override;

    int Code() const { return m_InputView->CodeInput(); }
    const std::string& Explanation() const { return m_Explanation; }

    void Clear() { m_InputView->Clear(); }
    void SetExplanation(std::string explanation);
    void Refresh();

protected:
    void Start() override;

private:
    TeacherMode* m_TeacherMode = nullptr;
    engine::Ref<teacher::CodeInputView> m_InputView;
    engine::Ref<engine::Label> m_ExplanationText;
    std::string m_Explanation;
};

}  // namespace accounts
