#pragma once

#include <memory>
#include <vector>

#include "accounts/dialogs/IUserDialogManager.h"
#include "accounts/status/ClassCodeDialog.h"
#include "accounts/status/LoginAccessStatusMenuSelector.h"
#include "accounts/status/LoginAccessUserView.h"
#include "accounts/teacher/TeacherCodeView.h"

namespace accounts {

class TeacherModeViewController;

// What stands in the corners of a scene, and all that opens from there: the language, the lock of the teacher mode,
// and the status menu with its dialogs and the keypad. Mount it in front of the scene's screens and behind its
// UserDialogManager, which the scene's container must know:
//     Mount(Embed<StatusCorner>("Corners", StatusPlace::MainMenu), scene);
class StatusCorner final : public engine::Component {
public:
    explicit StatusCorner(StatusPlace place) : m_Place(place) {}

    engine::ui::Node Tree();
    void Inject(engine::Container& container) override;
    // The menu that fits, whoever is there.
    void OpenStatusMenu();

private:
    void OnCreate() override;
    void Start() override;
    void LateUpdate() override;
    void OnDestroy() override;

    engine::ui::Node Corners();
    engine::ui::Node Menus();
    engine::ui::Nodes Dialogs();
    std::vector<LoginAccessStatusMenuView*> StatusMenus() const;
    engine::Task<> AskToLogOut();

    StatusPlace m_Place;
    // Shows who is logged in, and takes them through a logout. Elsewhere there is a plain button.
    bool m_HasBadge = false;
    const IUserDialogManager* m_UserDialog = nullptr;
    const IUserTypeManager* m_UserTypeManager = nullptr;
    TeacherModeViewController* m_TeacherAccess = nullptr;
    engine::Ref<LoginAccessStatusMenuSelector> m_Selector;
    engine::Ref<LoginAccessButton> m_LoginAccessButton;
    engine::Ref<LoginAccessUserView> m_UserBadge;
    engine::Ref<LoginAccessStatusMenuView> m_Big;
    engine::Ref<LoginAccessStatusMenuView> m_Medium;
    engine::Ref<LoginAccessStatusMenuView> m_Small;
    engine::Ref<ClassesListDialogView> m_ClassesList;
    engine::Ref<ClassCodeDialogView> m_ClassCode;
    engine::Ref<ClassCodeDialogController> m_ClassCodeController;
    engine::Ref<LoginAccessSimpleDialogView> m_Logout;
    engine::Ref<framework::View> m_Quit;
    engine::Ref<framework::View> m_ClassManagement;
    engine::Ref<framework::View> m_AccountManagement;
    engine::Ref<framework::View> m_TeacherGuide;
    engine::Ref<framework::View> m_JoinANewClass;
    engine::Ref<framework::View> m_Settings;
    engine::Ref<framework::View> m_Accessibility;
    engine::Ref<TeacherCodeView> m_TeacherCode;
    // Serves the badge.
    std::shared_ptr<engine::Container> m_Container;
};

}  // namespace accounts
