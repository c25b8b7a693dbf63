#pragma once

#include "accounts/login/LoginAccessSimpleDialogView.h"

namespace accounts {

class TeacherMode;

// Where a menu is open decides what there is to do in it.
enum class StatusPlace { Login, MainMenu, Game };

// For everybody; for a student whose teacher has opened the gate; for teachers.
enum class StatusMenuSize { Small, Medium, Big };

// Says who is logged in, and holds the actions of an account, of which the larger menus have more. It starts hidden.
// Most tiles lead to a dialog, and close the menu. One without its dialog does nothing.
class LoginAccessStatusMenuView final : public framework::View, public IProfileView {
public:
    LoginAccessStatusMenuView(StatusMenuSize size, StatusPlace place)
        : View(Starts::Hidden), m_Size(size), m_Place(place) {}

    engine::ui::Node Tree() override;

    const ProfileViewData& Profile() const override { return m_Profile; }
    engine::Button& LogoutButton() const { return *m_LogoutButton; }

    void SetProfile(ProfileViewData profile) override;
    void DisplayWaitingView(bool visible) { m_WaitingView->SetVisible(visible); }
    void OnOpen();
    void OnClose() { SetVisible(false); }

    // Leaves the child who plays.
    engine::Event<> OnChangeProfile;
    engine::Event<const ProfileViewData::Group&> OnDisplayClassCode;

    engine::Ref<framework::View> settingsMenuView;
    engine::Ref<framework::View> classManagementDialog;
    engine::Ref<framework::View> accountManagementDialog;
    engine::Ref<framework::View> teacherGuideDialog;
    engine::Ref<framework::View> applicationQuitDialog;
    engine::Ref<framework::View> classesListDialog;
    engine::Ref<framework::View> joinANewClassDialog;
    engine::Ref<framework::View> accessibilityMenuView;
    // None where a badge asks for the teacher code first, and logs out itself.
    engine::Ref<framework::View> logoutDialog;

protected:
    void Start() override;

private:
    engine::ui::Node Who();
    engine::ui::Nodes Tiles();
    void Opens(const engine::Ref<engine::Button>& button, const engine::Ref<framework::View>& dialog);
    void DisplayClassCode();

    StatusMenuSize m_Size;
    StatusPlace m_Place;
    ProfileViewData m_Profile;
    engine::Ref<engine::Label> m_Name;
    engine::Ref<framework::View> m_WaitingView;
    engine::Ref<engine::Button> m_DisplayClassCodeButton;
    engine::Ref<engine::Button> m_ChangeProfileButton;
    engine::Ref<engine::Button> m_JoinNewClassButton;
    engine::Ref<engine::Button> m_SettingMenuButton;
    engine::Ref<engine::Button> m_GoToClassManagementButton;
    engine::Ref<engine::Button> m_GoToAccountManagementButton;
    engine::Ref<engine::Button> m_GoToTeacherGuideButton;
    engine::Ref<engine::Button> m_AccessibilityMenuButton;
    engine::Ref<engine::Button> m_LogoutButton;
    engine::Ref<engine::Button> m_ApplicationQuitButton;
};

}  // namespace accounts
