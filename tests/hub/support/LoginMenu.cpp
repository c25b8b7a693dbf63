#include "hub/support/LoginMenu.h"

#include <algorithm>

#include "engine/app/Application.h"
#include "engine/core/Strings.h"
#include "hub/tokens/ILoginAccessController.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace test {

using namespace engine;

LoginMenu::LoginMenu() {
    program.Start();
    if (!program.Reaches("OnboardingProfile")) throw TimeoutError("The hub doesn't start");
    WatchBrowser();
}

void LoginMenu::WatchBrowser() {
    pages.clear();
    Application::UrlOpened().Add(program, [this](const std::string& url) { pages.push_back(url); });
}

void LoginMenu::Open(Actions destination, bool skipShared, bool skipWeb) {
    outcome = "";
    program.Await(program.Manager().GoToTovariFamilyLoginMenu(
        destination, skipShared, skipWeb, [this] { outcome += "success"; }, [this] { outcome += "failure"; }));
    program.RunFor(1);
}

void LoginMenu::LogIn(const std::string& user) {
    Application::LinkOpened()(program.Redirect(pages.back(), user));
}

void LoginMenu::Answer(const char* button) {
    const std::string path = std::string("UserChoiceDialog/") + button;
    ASSERT_TRUE(program.RunUntil([&] { return program.Sees(path); }));
    program.RunFor(0.5f);
    program.Tap(path);
}

std::string LoginMenu::Outcome() {
    program.RunUntil([this] { return !outcome.empty() || program.Sees("UserChoiceDialog/Cancel"); });
    if (outcome.empty()) Agree();
    program.RunUntil([this] { return !outcome.empty(); });
    program.RunFor(1);
    return outcome;
}

void LoginMenu::LogOut() {
    program.Await(program.Manager().LoginAccessController->Logout({}, false, true));
    program.StartAgain();
    ASSERT_TRUE(program.RunUntil([&] { return Scenes::Active().Name() != "TovariFamilyIntro"; }));
    WatchBrowser();
}

std::string LoginMenu::User() const {
    return program.Manager().LoginAccessController->CurrentUserID().value_or("");
}

void LoginMenu::AddChild(const std::string& name, const std::string& save) {
    program.saves[program.Await(Children().SynchronizedCreate(name, {}))->Id()] = save;
}

std::string LoginMenu::Shown() {
    std::vector<std::string> shown;
    for (const profiles::ProfilePtr& child : Children().Profiles()) {
        const auto save = program.saves.find(child->Id());
        shown.push_back(child->Nickname() + ": " + (save != program.saves.end() ? save->second : ""));
    }
    std::ranges::sort(shown);
    return Join(shown, ", ");
}

std::string LoginMenu::ChildrenOf(const std::string& parent) {
    Open(Actions::Login);
    LogIn(parent);
    EXPECT_EQ(Outcome(), "success");
    return Shown();
}

}  // namespace test
