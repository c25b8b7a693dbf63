#include "accounts/login/LoginTexts.h"

#include "framework/localization/LegacyLocalizationManager.h"

namespace accounts::LoginTexts {
namespace {

// Looked up anew each time, since the language may have changed.
constexpr auto Get = [](std::string_view key, const auto&... args) {
    return framework::LegacyLocalizationManager::Get(key, args...);
};

}  // namespace

// clang-format off
std::string Cancel() { return Get("Corvane.Cancel"); }
std::string TryAgain() { return Get("Corvane.TryAgain"); }
std::string Ok() { return Get("Corvane.Ok"); }
std::string LogIn() { return Get("Corvane.Login.LogIn"); }
std::string LogOut() { return Get("Corvane.Login.LogOut"); }
std::string LogOutDialogMessage(std::string_view userName) {
    return Get("Corvane.StatusMenu.LogoutDialogMessage", userName);
}
std::string NoConnexion_Message() { return Get("Corvane.Dialog.NoConnexion.Message"); }
std::string SomethingWrong_Message() { return Get("Corvane.Dialog.SomethingWrong.Message"); }
std::string LoggingInTitle() { return Get("Corvane.Login.LoggingIn.Title"); }
std::string LoggingInMessage() { return Get("Corvane.Login.LoggingIn.Message"); }
std::string LoggingIn_Cancel() { return Get("Corvane.Login.LoggingIn.Cancel"); }
std::string WarnLoggedIn_Title() { return Get("Corvane.Login.LogIn.SuccessDialog.Title"); }
std::string WarnLoggedIn_Message(std::string_view userName) {
    return Get("Corvane.Login.LogIn.SuccessDialog.Message", userName);
}
std::string ForceLogoutTitle() { return Get("Corvane.Login.ForceLogoutTitle"); }
std::string ForceLogoutWarning() { return Get("Corvane.Login.ForceLogoutWarning"); }
std::string LogoutAnyways() { return Get("Corvane.Login.LogoutAnyways"); }
std::string LoggingOut() { return Get("Corvane.Login.LoggingOut"); }
// clang-format on

}  // namespace accounts::LoginTexts
