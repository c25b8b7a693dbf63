#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "hub/core/LoginScreenLaunchData.h"
#include "hub/support/HubProgram.h"

namespace test {

// The scene in which a parent logs in, with the real hub around it. The test is the parent, and their browser.
class LoginMenu : public testing::Test {
protected:
    using Actions = hub::LoginScreenLaunchData::Actions;

    static constexpr char kNoor[] = "parent-noor";
    static constexpr char kBastian[] = "parent-bastian";

    LoginMenu();

    // Anew after each start.
    void WatchBrowser();
    void Open(Actions destination, bool skipShared = true, bool skipWeb = false);
    // In the browser.
    void LogIn(const std::string& user);
    // To a question, or to the only button of an alert.
    void Agree() { Answer("Ok"); }
    void Answer(const char* button);
    // A parent who is asked takes the anonymous family's children along.
    std::string Outcome();
    // Also starts the program again, as it does by itself.
    void LogOut();

    std::string User() const;
    profiles::ISyncProfileManager& Children() const { return *program.Manager().ProfileManager; }
    void AddChild(const std::string& name, const std::string& save);
    // By their names, with their saves.
    std::string Shown();
    // After that parent has logged in.
    std::string ChildrenOf(const std::string& parent);

    HubProgram program{HubProgram::Servers::Family};
    std::vector<std::string> pages;
    std::string outcome;
};

}  // namespace test
