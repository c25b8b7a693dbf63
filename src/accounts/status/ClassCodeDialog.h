#pragma once

#include "accounts/base/ScreenController.h"
#include "accounts/dialogs/CodeInputView.h"
#include "accounts/profiles/ProfileClassesView.h"
#include "backend/users/IGroupService.h"

// A class code for a student to show round, and the way to it for one who is in several classes.
namespace accounts {

// The code on a blackboard: large, since it is held up to a class. Its cross closes it, and a tap beside it leads back.
class ClassCodeDialogView final : public framework::View {
public:
    ClassCodeDialogView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;

    engine::Ref<framework::View> LastView() const { return m_LastView; }

    void SetLastView(engine::Ref<framework::View> view) { m_LastView = view; }
    void Display(const ProfileViewData::Group& group);
    void Refresh(const ProfileViewData::Group& group);

    engine::Event<> OnClose;

protected:
    void Start() override;

private:
    engine::Ref<engine::Label> m_DialogMessage;
    engine::Ref<engine::Button> m_CloseButton;
    engine::Ref<engine::Button> m_OverlayButton;
    engine::Ref<CodeDisplayerView> m_CodeDisplayerView;
    engine::Ref<framework::View> m_LastView;
};

// Asks the server for the present code. If that takes too long or fails, the one that is kept with the profile does.
class ClassCodeDialogController final : public ScreenController<ClassCodeDialogView> {
public:
    void Inject(engine::Container& container) override;
    engine::Task<> DisplayClassCode(ProfileViewData::Group group, engine::Ref<framework::View> lastView);

private:
    engine::Task<ProfileViewData::Group> Fetch(ProfileViewData::Group known);

    backend::IGroupService* m_GroupService = nullptr;
};

// The classes of a profile, each a row that leads to its code.
class ClassesListDialogView final : public ProfileClassesView {
public:
    ClassesListDialogView();

    engine::ui::Node Tree() override;

    engine::Task<> DisplayClassCode(ProfileViewData::Group group);

    engine::Ref<ClassCodeDialogController> classCodeDialogController;

private:
    engine::Ref<framework::View> m_WaitingView;
};

// Makes a class's row the way to its code.
class DisplayClassCodeButton final : public engine::Component {
private:
    void Start() override;
};

}  // namespace accounts
