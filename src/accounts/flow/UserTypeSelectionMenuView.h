#pragma once

#include "accounts/base/UserType.h"
#include "framework/views/View.h"

namespace accounts {

// Asks who is there: a student, a teacher or a parent. The student's card is the largest, since most are students.
class UserTypeSelectionMenuView final : public framework::View {
public:
    UserTypeSelectionMenuView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;

    // While it is loading, it takes no touch, and a wheel turns.
    void ToggleLoading(bool loading);

    engine::Event<UserType> OnUserTypeSelection;

protected:
    void Start() override;

private:
    engine::Ref<engine::Button> m_StudentButton;
    engine::Ref<engine::Button> m_TeacherButton;
    engine::Ref<engine::Button> m_ParentButton;
    engine::Ref<framework::View> m_Spinner;
    engine::Ref<framework::View> m_Overlay;
};

}  // namespace accounts
