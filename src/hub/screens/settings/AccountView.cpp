/*
 * Lays out the account page of the settings and carries out what its entries ask for. The parts
 * for guests and for members are both in the tree, and ConditionalVisibility decides which of them
 * shows. Links, games and the deletion of an account go to the SettingsPageController above this
 * view, while login, signup and logout go through TovariFamilyManager. Start writes the version
 * line and renews it when the language changes.
 */
#include "hub/screens/settings/AccountView.h"

#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/Kit.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/login/LoginAccessControllerExtensions.h"
#include "hub/screens/settings/ConditionalVisibility.h"
#include "hub/screens/settings/LanguageSelectionView.h"
#include "hub/screens/settings/SettingsPageController.h"

namespace hub {

using namespace engine;
using namespace framework::kit;
using settings::Condition;
using settings::ConditionalVisibility;
using Conditions = std::vector<Condition>;

namespace {

SettingsPageController& PageOf(const Component& part) {
    // Looked up at each tap and used without a test, so the view has to stand beneath a
    // SettingsPageController.
    return *part.Object().GetComponentInParent<SettingsPageController>();
}

}  // namespace

// clang-format off
Node AccountView::Tree() {
    // The address is a key such as "link_help", not a URL. The handler keeps its own copy, since
    // the parameters are gone by the time of a tap.
    const auto link = [this](std::string name, std::string words, std::string icon, std::string address) {
        return Entry(name, words, icon, "Icons/Website")
            .OnClick([this, address] { PageOf(*this).OpenUrlLocalized(address); });
    };
    const Node account = Column("Left", {.gap = 8, .align = kTop}, {
        GuestPart(),
        Entry("Games", "all_games", "Icons/Games").OnClick([this] { PageOf(*this).openShowGamesView(); }),
        link("Help", "help", "Icons/Question", "link_help"),
        link("Privacy", "privacy_policy", "Icons/Privacy", "link_privacy"),
        link("Terms", "terms", "Icons/Terms", "link_terms"),
        MemberPart(),
        Text("Version", kNote).Tint(kCalm).Align(kLeft).Height(32).Into(versionText),
    });
    // Only on an upright screen is it too long for one sight.
    const Node columns = Row("Columns", {.gap = 32, .align = kTop}, {
        Node(account).Or(Wide().Grow()),
        Embed<LanguageSelectionView>("Right").Or(Wide().Grow().MaxHeight(452)),
    }).Or(Upright().AsColumn({.gap = 16}));
    return Stack("Account", {Scroll("Scroll", columns).Fill({28, 32, 32}).Or(Upright().Fill({16, 16, 20}))})
        .Plate(kPanel);
}

Node AccountView::GuestPart() {
    constexpr TextStyle kWhy = Type(FontFace::Reading, 18, 16);
    // The true at the end turns the condition round: this part shows while nobody is logged in.
    return Column("Guest", {.padding = {0, 0, 8}, .gap = 12}, {
        Text("Why", kWhy, "login_choices_message").Align(kLeft),
        Row("Buttons", {.gap = 8}, {
            PrimaryButton("Login", "login").Grow().OnClick([this] { GoToLogin(); }),
            PaperButton("Signup", "create_account").Grow().OnClick([this] { GoToSignup(); }),
        }).Or(Upright().AsColumn({.gap = 8})),
    }).With<ConditionalVisibility>(Conditions{Condition::IsLoggedIn}, true);
}

Node AccountView::MemberPart() {
    // The offline login has nobody to leave, and no page to delete an account on.
    return Column("Member", {.padding = {24, 0, 0}, .gap = 8}, {
        Entry("Logout", "logout", "Icons/Logout").OnClick([this] { ClickLogOut(); }),
        Entry("Delete", "delete_account_link", "Icons/Delete", "Icons/Website")
            .OnClick([this] { PageOf(*this).OpenDeleteAccount(); }),
    }).With<ConditionalVisibility>(Conditions{Condition::IsLoggedIn, Condition::HasServers}, false);
}
// clang-format on

void AccountView::Start() {
    const auto refresh = [this] {
        const std::string version = framework::AppInfoUtility::GetVersion();
        UpdateString(TovariFamilyManager::Instance()->LocalizeText("app_version", {version}));
    };
    // The subscription is bound to this component, which refresh uses through its captured
    // pointer.
    TovariFamilyManager::Instance()->OnLocaleChangedObservable().Add(*this, [refresh](const Unit&) { refresh(); });
    // Called once by hand, so that the line has its text before any change of language.
    refresh();
}

void AccountView::UpdateString(const std::string& string) {
    versionText->SetText(string);
}

void AccountView::GoToLogin() {
    TovariFamilyManager::Instance()->Analytics->LogEvent("Log In");
    GoTo(LoginScreenLaunchData::Actions::Login, false);
}

void AccountView::GoToSignup() {
    TovariFamilyManager::Instance()->Analytics->LogEvent("Sign Up");
    // Signup passes true and so skips the shared login, which GoToLogin leaves on.
    GoTo(LoginScreenLaunchData::Actions::Signup, true);
}

// The menu takes the place of this page, so what it calls back must not be a part of it.
void AccountView::GoTo(LoginScreenLaunchData::Actions destination, bool skipSharedLogin) {
    // Captures nothing and asks for the manager only when it is called. It is handed over twice,
    // so both of the menu's callbacks lead back to the settings.
    const auto comeBack = [] { TovariFamilyManager::Instance()->GoToSettingMenu(); };
    TovariFamilyManager::Instance()->GoToTovariFamilyLoginMenu(destination, skipSharedLogin, false, comeBack, comeBack);
}

Task<> AccountView::LogOut() {
    // The second of two quick taps would log out whoever is there next.
    if (std::exchange(m_IsLoggingOut, true)) co_return;
    // Made only after the test, so a refused second tap does not clear the flag of the first. It
    // clears the flag after success, refusal and error alike, so that a later tap works again.
    const ScopeExit done([this] { m_IsLoggingOut = false; });
    TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    try {
        // A user who declines comes back as OperationCancelled, which leaves the page as it is
        // with a line in the log. Other errors leave through the task, so the intro below is
        // reached only after a logout that went through.
        co_await LogoutOrAsk(manager, {}, Token());
    } catch (const OperationCancelled& declined) {
        co_return Log::Info(declined.what());
    }
    manager.GoToTovariFamilyIntro();
}

}  // namespace hub
