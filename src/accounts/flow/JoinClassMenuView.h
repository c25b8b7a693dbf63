#pragma once

#include "accounts/dialogs/CodeInputView.h"

namespace accounts {

// Takes the class code of a new student. From a validated code on it takes no touch, until it is ready for another.
class JoinClassMenuView final : public framework::View {
public:
    JoinClassMenuView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;

    void ReInitializeView();

    engine::Event<const std::string&> OnJoin;

protected:
    void Start() override;

private:
    engine::Ref<framework::View> m_Overlay;
    engine::Ref<CodeInputView> m_CodeInputView;
};

}  // namespace accounts
