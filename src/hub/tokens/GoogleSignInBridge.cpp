/*
 * Runs the Google sign-in that the login page asks for and reports the token or the error back to
 * the browser showing that page.
 */
#include "hub/tokens/GoogleSignInBridge.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "hub/tokens/Browsers.h"

namespace hub {
namespace {

using namespace engine;

// Looked up anew for each report. A missing browser fails the cast just like one of the wrong
// kind.
IBrowserWithGoogleSignIn& Browser() {
    auto* const browser = dynamic_cast<IBrowserWithGoogleSignIn*>(backend::BrowserUtils::PlatformBrowser().get());
    if (!browser) throw InvalidCastError("The login page's browser knows nothing of Google");
    return *browser;
}

}  // namespace

// The string argument is ignored. A cancelled sign-in ends quietly, and the page is told nothing.
Task<> GoogleSignInBridge::UserClickedSignInButton(std::string) {
    try {
        const GoogleSignInUser user = co_await m_Google->SignIn(m_Configuration);
        NotifyGoogleAuthToken(user.idToken, user.email);
    } catch (const Error& error) {
        Log::Info("GoogleSignInBridge error: " + TypeName(typeid(error)));
        Log::Info(std::string("GoogleSignInBridge error.Message: ") + error.what());
        NotifyGoogleAuthError(error.what());
    } catch (const OperationCancelled&) {
    }
}

void GoogleSignInBridge::NotifyGoogleAuthToken(const Secret& token, const std::string& email) {
    Browser().NotifyGoogleAuthToken(token, email);
}

void GoogleSignInBridge::NotifyGoogleAuthError(const std::string& authError) {
    Browser().NotifyGoogleAuthError(authError);
}

}  // namespace hub
