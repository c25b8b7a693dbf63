/*
 * Builds the status menu and turns taps on its tiles into dialogs or events. Tree lays out every
 * tile for every size and place and hides what is not offered, so the button members are all set
 * when Start connects them. SetProfile fills in the name and decides on the class code tile. Most
 * taps close the menu and open a dialog, while changing the profile and showing a single class
 * code are left to whoever listens to the events.
 */
#include "accounts/status/LoginAccessStatusMenuView.h"

#include "accounts/profiles/ProfileAvatarView.h"
#include "accounts/profiles/ProfileClassesView.h"
#include "accounts/status/ModeComponents.h"
#include "accounts/teacher/TeacherModeComponents.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"
#include "framework/views/ViewSwitches.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

Node LoginAccessStatusMenuView::Tree() {
    // Three columns of 188 with two gaps of 10 take 584 of the 680, and two columns with one gap
    // take 386 of the 484, so a wider cell or gap needs a wider sheet.
    const bool isSmall = m_Size == StatusMenuSize::Small;
    // clang-format off
    return DialogLayer("StatusMenu", {
        Backdrop("Overlay"),
        Sheet("Sheet", isSmall ? 484 : 680, {
            Who(),
            Grid("Tiles", {.gap = 10, .columns = isSmall ? 2 : 3, .cell = {188, 132}}, Tiles())
                .Or(Upright().AsColumn({.gap = 4})),
            CloseButton("Close").With<SpokenName>("Corvane.Spoken.Close").OnClick([this] { OnClose(); }),
            Stack("Waiting", {Wheel("Wheel").At(kCenter)}).Plate(kPanel).Alpha(0.85f)
                .At(kCenter, {0, 4}).Size(kAll - 24, kAll - 32).With<View>(Starts::Hidden).Into(m_WaitingView),
        }).Padding({32, 48, 56}).Or(Upright().Padding({28, 32, 44})),
    }).Then(framework::HideOnOverlay);
    // clang-format on
}

Node LoginAccessStatusMenuView::Who() {
    // clang-format off
    return Row("Who", {.gap = 16}, {
        Embed<ProfileAvatarView>("Picture").Size(72, 72).Or(Upright().Size(56, 56)),
        Column("Words", {.align = kLeft}, {
            Text("Name", kTitle, "Corvane.Login.NotLoggedIn").Align(kLeft).Ellipsis().Size(kAll - 56, 34).Into(m_Name),
            Embed<ProfileClassesView>("Classes").Size(kAll - 56, 26),
        }).Width(kAll),
    }).Height(80).Or(Upright().Gap(12).Height(60));
    // clang-format on
}

Nodes LoginAccessStatusMenuView::Tiles() {
    using enum StatusMenuSize;
    struct Tile {
        const char* name;
        const char* key;
        Color color;
        // Refers to the member itself, so that Into fills it and the loop can tell tiles apart by
        // its address.
        Ref<Button>& button;
        bool isOffered;
    };
    const bool isInGame = m_Place == StatusPlace::Game;
    const bool isBig = m_Size == Big;
    // The class code waits for a profile that is in a class.
    // Green stays with the class, blue opens the website, plum adjusts, slate and crimson leave.
    // clang-format off
    const Tile tiles[] = {
        {"ClassCode",       "StatusMenu.ClassCode",         kMoss,  m_DisplayClassCodeButton, false},
        {"ChangeProfile",   "StatusMenu.ChangeProfile",     kMoss,  m_ChangeProfileButton, isInGame},
        {"JoinClass",       "StatusMenu.JoinClass",         kMoss,  m_JoinNewClassButton, false},
        {"Settings",        "Settings.Title",               kPlum,  m_SettingMenuButton, m_Size >= Medium && isInGame},
        {"ClassManagement", "StatusMenu.ClassManagement",   kOcean, m_GoToClassManagementButton, isBig},
        {"Account",         "StatusMenu.AccountManagement", kOcean, m_GoToAccountManagementButton, isBig},
        {"TeacherGuide",    "StatusMenu.TeacherGuide",      kOcean, m_GoToTeacherGuideButton, isBig},
        {"Accessibility",   "Accessibility.Title",          kPlum,  m_AccessibilityMenuButton, true},
        {"Logout",          "Login.LogOut",                 kCalm,  m_LogoutButton, true},
        {"Quit",            "StatusMenu.Quit",              kStop,  m_ApplicationQuitButton, true},
    };
    // clang-format on
    Nodes nodes;
    for (const auto& [name, key, color, button, isOffered] : tiles) {
        // The name serves twice: Quit names the node and picks Icons/Quit. The key lacks only its
        // prefix, so Login.LogOut becomes Corvane.Login.LogOut.
        Node tile = MenuTile(name, std::string("Corvane.") + key, std::string("Icons/") + name, color).Into(button);
        if (&button == &m_GoToTeacherGuideButton) tile = tile.With<TeacherGuideModeComponent>();
        if (&button == &m_AccessibilityMenuButton) tile = tile.With<AccessibilityModeComponent>();
        // A tile that is not offered is still built, since Start uses the buttons without a test.
        nodes.push_back(isOffered ? tile : tile.Hidden());
    }
    return nodes;
}

void LoginAccessStatusMenuView::SetProfile(ProfileViewData profile) {
    m_Profile = std::move(profile);
    // An empty name falls back to a localization key, while a real one is set as plain text.
    m_Profile.name.empty() ? m_Name->SetKey("Corvane.Login.NotLoggedIn") : m_Name->SetText(m_Profile.name);
    // This relies on the order of StatusMenuSize. For a profile with one group, a Medium menu in
    // MainMenu shows the tile, but a Small one does not, nor does any size in Login.
    const bool showsCode = m_Size >= StatusMenuSize::Medium && m_Place != StatusPlace::Login;
    m_DisplayClassCodeButton->Object().SetActive(showsCode && !m_Profile.groups.empty());
}

void LoginAccessStatusMenuView::OnOpen() {
    if (Object().IsActiveInHierarchy()) SetVisible(true);
}

void LoginAccessStatusMenuView::Start() {
    View::Start();
    // These two tiles vanish without their views. The others that go through Opens stay, and then
    // merely close the menu.
    if (!settingsMenuView) m_SettingMenuButton->Object().SetActive(false);
    if (!accessibilityMenuView) m_AccessibilityMenuButton->Object().SetActive(false);
    m_DisplayClassCodeButton->onClick.Add(*this, [this] { DisplayClassCode(); });
    m_ChangeProfileButton->onClick.Add(*this, [this] { OnChangeProfile(); });
    Opens(m_GoToClassManagementButton, classManagementDialog);
    Opens(m_GoToAccountManagementButton, accountManagementDialog);
    Opens(m_GoToTeacherGuideButton, teacherGuideDialog);
    Opens(m_JoinNewClassButton, joinANewClassDialog);
    Opens(m_ApplicationQuitButton, applicationQuitDialog);
    Opens(m_LogoutButton, logoutDialog);
    Opens(m_SettingMenuButton, settingsMenuView);
    Opens(m_AccessibilityMenuButton, accessibilityMenuView);
}

void LoginAccessStatusMenuView::Opens(const Ref<Button>& button, const Ref<View>& dialog) {
    // The dialog is captured as it stands when Start runs, so those members have to be set before
    // that. DisplayClassCode reads classesListDialog at the tap instead.
    button->onClick.Add(*this, [this, dialog] {
        OnClose();
        if (dialog) dialog->SetVisible(true);
    });
}

void LoginAccessStatusMenuView::DisplayClassCode() {
    // With one class the list is skipped. The waiting view stays up until the listener calls
    // DisplayWaitingView(false), as LoginAccessStatusMenuController does once the code shows.
    if (m_Profile.groups.size() == 1) {
        DisplayWaitingView(true);
        // A copy is sent, so it stays whole even if a listener sets a new profile meanwhile.
        OnDisplayClassCode(ProfileViewData::Group(m_Profile.groups.front()));
    } else {
        OnClose();
        if (classesListDialog) classesListDialog->SetVisible(true);
    }
}

}  // namespace accounts
