/*
 * Builds the corner of a scene, with its button or badge, menus and dialogs, and joins them up.
 * Tree makes the nodes, Inject decides whether there is a badge, OnCreate hands the dialogs to the
 * menus, and Start adds the handlers. A press on button or badge ends in OpenStatusMenu. A logout
 * has two routes: with a badge, a container of its own holds the badge's controller; without one,
 * a component on the logout dialog does the work. Both depend on m_HasBadge, which must therefore
 * be set before OnCreate.
 */
#include "accounts/status/StatusCorner.h"

#include <algorithm>

#include "accounts/accessibility/AccessibilitySettingMenuView.h"
#include "accounts/base/LoginAccessMode.h"
#include "accounts/profiles/ProfileViewInstallers.h"
#include "accounts/status/LoginAccessStatusMenuController.h"
#include "accounts/status/LoginAccessUserViewControllerInstaller.h"
#include "accounts/status/SettingMenuView.h"
#include "accounts/status/SimpleDialogControllers.h"
#include "accounts/teacher/TeacherModeToggle.h"
#include "accounts/teacher/TeacherModeViewController.h"
#include "engine/canvas/Focus.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "framework/analytics/AnalyticsComponents.h"
#include "framework/kit/Kit.h"
#include "framework/localization/LocaleSelectionMenuController.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;
using SimpleDialog = LoginAccessSimpleDialogView;

namespace {

// The child of whom a menu speaks; where there is none, the user.
struct ProfileOrUserInstaller {
    // The branch is chosen once, when the bindings are installed, and not each time a menu opens.
    void InstallBindings(Container& container) const {
        if (container.Resolve<profiles::IProfileManager>().Current()) {
            ProfileViewRefresherInstaller{.refreshOnSelected = true}.InstallBindings(container);
        } else {
            ProfileUserRefresherInstaller().InstallBindings(container);
        }
    }
};

void ReportPicks(SceneObject& language) {
    // Reads the menu from the controller on the same object, so this runs from Then, when that
    // object exists.
    const auto& menu = Node::Get<framework::LocaleSelectionMenuController>(language).myLocaleChoiceMenu;
    language.AddComponent<framework::LocaleSelectionAnalyticsListener>().localeSelectionMenu = menu;
}

}  // namespace

// The last callback reads m_TeacherCode, which is filled by the keypad that Dialogs() makes, so
// the children have to exist before it runs.
Node StatusCorner::Tree() {
    // Over the game it lies behind the game's own dialogs, and goes when that fades out.
    return Layer("Corners", m_Place == StatusPlace::Game ? depth::kGameCanvas + 1 : depth::kHostScreen,
                 {Corners(), Menus()})
        .Fill()
        .Add(Dialogs())
        .With<ClassCodeDialogController>()
        .Into(m_ClassCodeController)
        .With<LoginAccessStatusMenuSelector>()
        .Into(m_Selector)
        .With<TeacherAccessContext>()
        .Set<TeacherAccessContext>([this](TeacherAccessContext& context) { context.teacherCodeView = m_TeacherCode; });
}

// clang-format off
Node StatusCorner::Corners() {
    // Button and badge are both built in every place; OnCreate then leaves one of them active.
    const Node status = Safe({
        Row("Status", {.gap = 8}, {
            Embed<TeacherModeToggle>("TeacherMode"),
            Embed<LoginAccessButton>("MenuButton").Into(m_LoginAccessButton),
            Embed<LoginAccessUserView>("UserBadge").Into(m_UserBadge),
        }).At(kTopRight, {-16, -16}).Height(56),
    });
    // Over a game there is no language menu.
    if (m_Place == StatusPlace::Game) return status;
    return Stack("Corner", {status, Embed<framework::LocaleSelectionMenuController>("Language").Then(ReportPicks)});
}

Node StatusCorner::Menus() {
    // One recipe for the three sizes. Each menu carries its own controller, which OnCreate finds
    // again through the menu's object.
    const auto menu = [this](const char* name, StatusMenuSize size) {
        return Embed<LoginAccessStatusMenuView>(name, size, m_Place).With<LoginAccessStatusMenuController>();
    };
    // Menus, class list and join dialog share one profile context, that of the current child if
    // there is one. The logout dialog is kept out of it and has a context for the user, whose
    // login it ends.
    return Stack("Menus", {
        menu("SmallMenu", StatusMenuSize::Small).Into(m_Small),
        menu("MediumMenu", StatusMenuSize::Medium).Into(m_Medium),
        menu("BigMenu", StatusMenuSize::Big).Into(m_Big),
        Embed<ClassesListDialogView>("ClassList").Into(m_ClassesList),
        Embed<SimpleDialog>("JoinClass", SimpleDialog::JoinANewClass())
            .With<JoinNewClassLoginAccessDialogController>().Into(m_JoinANewClass),
    }).With<ProfileViewContext>(ProfileOrUserInstaller());
}

Nodes StatusCorner::Dialogs() {
    // The logout dialog gets no controller here, unlike the four simple dialogs after it, because
    // OnCreate adds one where there is no badge.
    return {
        Embed<SimpleDialog>("Logout", SimpleDialog::Logout())
            .With<ProfileViewContext>(ProfileUserRefresherInstaller()).Into(m_Logout),
        Embed<SimpleDialog>("Quit", SimpleDialog::ApplicationQuit())
            .With<ApplicationQuitDialogController>().Into(m_Quit),
        Embed<SimpleDialog>("ClassManagement", SimpleDialog::ClassManagement())
            .With<GoToClassManagementLoginAccessDialogController>().Into(m_ClassManagement),
        Embed<SimpleDialog>("AccountManagement", SimpleDialog::AccountManagement())
            .With<GoToAccountManagementLoginAccessDialogController>().Into(m_AccountManagement),
        Embed<SimpleDialog>("TeacherGuide", SimpleDialog::TeacherGuide())
            .With<GoToTeacherGuideLoginAccessDialogController>().Into(m_TeacherGuide),
        Embed<SettingMenuView>("Settings").Into(m_Settings),
        Embed<AccessibilitySettingMenuView>("Accessibility").Into(m_Accessibility),
        Embed<ClassCodeDialogView>("ClassCode").Into(m_ClassCode),
        Embed<TeacherCodeView>("TeacherCode").Into(m_TeacherCode),
    };
}
// clang-format on

void StatusCorner::Inject(Container& container) {
    container.Fill(m_UserDialog, m_UserTypeManager, m_TeacherAccess);
    const std::string& mode = container.Resolve<LoginAccessMode>().name;
    // The main menu has a badge in any mode, the login place just in mode "Teacher", and the game
    // never: for Game in mode "Teacher" this gives false || (false && true), so false.
    m_HasBadge = m_Place == StatusPlace::MainMenu || (m_Place == StatusPlace::Login && mode == "Teacher");
}

void StatusCorner::OpenStatusMenu() {
    m_Selector->DisplayStatusMenu();
    // Looked at after the selector has had its turn, so that a visible menu means it found one
    // that fits.
    const std::vector<LoginAccessStatusMenuView*> menus = StatusMenus();
    // The selector has none for a parent in teacher mode, who must be able to log out all the same.
    if (std::ranges::none_of(menus, &LoginAccessStatusMenuView::Visible)) m_Big->OnOpen();
}

void StatusCorner::OnCreate() {
    m_LoginAccessButton->Object().SetActive(!m_HasBadge);
    m_UserBadge->Object().SetActive(m_HasBadge);
    m_Selector->bigStatusMenu = m_Big;
    m_Selector->mediumStatusMenu = m_Medium;
    m_Selector->smallStatusMenu = m_Small;
    m_ClassCodeController->screen = m_ClassCode;
    m_ClassesList->classCodeDialogController = m_ClassCodeController;
    for (LoginAccessStatusMenuView* menu : StatusMenus()) {
        menu->classManagementDialog = m_ClassManagement;
        menu->accountManagementDialog = m_AccountManagement;
        menu->teacherGuideDialog = m_TeacherGuide;
        menu->applicationQuitDialog = m_Quit;
        menu->classesListDialog = m_ClassesList;
        menu->joinANewClassDialog = m_JoinANewClass;
        menu->settingsMenuView = m_Settings;
        menu->accessibilityMenuView = m_Accessibility;
        // In the game this stays unset, and Start sends the logout button through AskToLogOut,
        // which may ask for the teacher code first. Where there is a badge, the logout belongs to
        // the badge's controller.
        if (m_Place == StatusPlace::Login && !m_HasBadge) menu->logoutDialog = m_Logout;
        Node::Get<LoginAccessStatusMenuController>(menu->Object()).classCodeDialogController = m_ClassCodeController;
    }
    // With a badge this must not be added: the badge's controller is given the same dialog, and
    // showing it would then start a second logout.
    if (!m_HasBadge) m_Logout->Object().AddComponent<LogoutLoginAccessDialogController>();
}

void StatusCorner::Start() {
    m_LoginAccessButton->onClick.Add(*this, [this] { OpenStatusMenu(); });
    m_UserBadge->onActioned.Add(*this, [this] { OpenStatusMenu(); });
    // The game never has a badge, so the dialog that AskToLogOut shows carries the controller
    // added in OnCreate.
    if (m_Place == StatusPlace::Game) {
        for (LoginAccessStatusMenuView* menu : StatusMenus()) {
            menu->LogoutButton().onClick.Add(*this, [this] { AskToLogOut(); });
        }
    }
    if (!m_HasBadge) return;
    // The scene's container is the parent, so the controller can be given the scene's services as
    // well as the views bound here. The views are only lent: they belong to the scene, not to this
    // container.
    m_Container = std::make_shared<Container>(Container::Parents{Object().GetScene().GetContainer()});
    m_Container->BindBorrowed(*m_UserBadge);
    m_Container->BindBorrowed(*m_Logout);
    for (LoginAccessStatusMenuView* menu : StatusMenus()) m_Container->BindBorrowed(*menu);
    // The views are bound before the controller that needs them, and Initialize comes last. In a
    // mode that the installer has in neither list, the badge stays without a controller.
    LoginAccessUserViewControllerInstaller().InstallBindings(*m_Container);
    m_Container->Initialize();
}

// Escape closes what has opened from here. It does so late, or a screen behind that would take the same key to go back.
void StatusCorner::LateUpdate() {
    // A user dialog that holds Escape has the first claim to the key, so nothing here may close on
    // the same press.
    if (!Input::KeyDown(Key::Escape) || m_UserDialog->HoldsEscape()) return;
    for (Control* control : ControlsInReach()) {
        // Controls outside this corner can be in reach too, hence the test of the parent. The name
        // "Close" is what Escape looks for, so a close button with another name is passed over. A
        // control of that name has to be a Button, or the cast throws. The first match returns, so
        // one press closes one thing.
        const bool isOwn = control->Object().GetComponentInParent<StatusCorner>() == this;
        if (isOwn && control->Object().Name() == "Close") return dynamic_cast<Button&>(*control).Activate();
    }
}

void StatusCorner::OnDestroy() {
    // There is no container where there is no badge, or where Start has not run.
    if (m_Container) m_Container->Dispose();
}

std::vector<LoginAccessStatusMenuView*> StatusCorner::StatusMenus() const {
    // Plain pointers, of use once the tree has filled the Refs.
    return {m_Small.Get(), m_Medium.Get(), m_Big.Get()};
}

// Whoever plays may be a child on the login of a teacher or a parent, which is not theirs to end.
Task<> StatusCorner::AskToLogOut() {
    // For a student the || stops before the co_await, so no code is asked for. For anyone else a
    // refusal leaves the dialog hidden, and as showing it is what starts the logout, nothing ends.
    const bool isOwnLogin = m_UserTypeManager->UserType() == UserType::Student;
    if (isOwnLogin || co_await IsAccessGranted(*m_TeacherAccess, Token())) m_Logout->SetVisible(true);
}

}  // namespace accounts
