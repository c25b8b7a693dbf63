#pragma once

#include <string>
#include <string_view>

// What the dialogs about logging in and out say, in the present language.
namespace accounts::LoginTexts {

std::string Cancel();
std::string TryAgain();
std::string Ok();
std::string LogIn();
std::string LogOut();
std::string LogOutDialogMessage(std::string_view userName);
std::string NoConnexion_Message();
std::string SomethingWrong_Message();
std::string LoggingInTitle();
std::string LoggingInMessage();
std::string LoggingIn_Cancel();
std::string WarnLoggedIn_Title();
std::string WarnLoggedIn_Message(std::string_view userName);
std::string ForceLogoutTitle();
std::string ForceLogoutWarning();
std::string LogoutAnyways();
std::string LoggingOut();

}  // namespace accounts::LoginTexts
