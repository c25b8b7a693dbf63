// What reaches the Java side of Android's browsers, and how a login at Google ends.

#include <gmock/gmock.h>

#include "engine/scene/SceneObject.h"
#include "engine/support/FakeJava.h"
#include "engine/support/TestBench.h"
#include "hub/tokens/Browsers.h"
#include "hub/tokens/GoogleSignInBridge.h"

namespace {

using namespace engine;
using namespace hub;
using testing::ElementsAre;
using testing::IsEmpty;

class BrowsersTest : public testing::Test {
protected:
    // Hands over the calls made so far and leaves the list empty, so that the next check sees only
    // what came after it.
    std::vector<std::string> TakeCalls() { return std::exchange(java.calls, {}); }

    test::TestBench bench;
    test::FakeJava java;
};

TEST_F(BrowsersTest, APageThatFillsTheScreenShowsInsideTheProgram) {
    const std::string plugin = "com.tovari.tovarifamily.browser.AndroidBrowserWithGoogleSignIn";
    AndroidBrowserWithGoogleSignIn browser(java);
    browser.ClearBrowsingData();
    // With no page opened yet, clearing the data does not reach Java.
    EXPECT_THAT(java.calls, IsEmpty());

    browser.OpenURL("https://h", true, true);
    EXPECT_THAT(TakeCalls(), ElementsAre(plugin + ".mainActivity = activity", plugin + ".getInstance()",
                                         "getInstance.showWebView(\"https://h\", true)"));
    browser.NotifyGoogleAuthToken(Secret("t"), "a@b");
    browser.EscapeKeyPressed();
    // The list was emptied above, so entries 0 to 2 belong to the token and 3 to 5 to the key,
    // with the call itself last in each three.
    EXPECT_EQ(java.calls.at(2), "getInstance.notifyGoogleAuthToken(\"t\", \"a@b\")");
    EXPECT_EQ(java.calls.at(5), "getInstance.escapeKeyPressed()");

    TakeCalls();
    // With false as the third argument nothing is sent to Java, neither for opening nor for
    // dismissing.
    browser.OpenURL("https://h", true, false);
    browser.Dismiss();
    EXPECT_THAT(java.calls, IsEmpty());
}

TEST_F(BrowsersTest, ATabGetsTheActivityItselfAndAFailureReleasesEverything) {
    const std::string plugin = "com.tovari.tovarifamily.browser.AndroidChromeCustomTabs";
    AndroidBrowserChromeCustomTabs browser(java);
    browser.OpenURL("https://h", false, true);
    browser.Dismiss();
    // Here the activity travels as the first argument of showWebView, where the other browser sets
    // it as a field of the plugin beforehand. Closing asks for the instance anew.
    EXPECT_THAT(TakeCalls(),
                ElementsAre(plugin + ".getInstance()", "getInstance.showWebView(activity, \"https://h\", false)",
                            plugin + ".getInstance()", "getInstance.closeWebView()"));

    // The error has to pass through Dismiss to its caller, and the Java objects taken on the way
    // must be given back while it does.
    java.answers["closeWebView"] = []() -> JavaValue { throw JavaError("no such method"); };
    EXPECT_THROW(browser.Dismiss(), JavaError);
    EXPECT_EQ(java.objectsHeld, 0);
}

// Answers with a task that is already finished, so the page is told within the click itself and no
// frames need to run. A test replaces the answer to play a failure.
struct Google : IGoogleSignIn {
    Task<GoogleSignInUser> SignIn(GoogleSignInConfiguration configuration) override {
        asked = configuration.webClientId;
        return answer;
    }

    std::string asked;
    Task<GoogleSignInUser> answer = CompletedTask(GoogleSignInUser{Secret("t"), "a@b"});
};

TEST_F(BrowsersTest, ThePageHearsHowTheLoginAtGoogleWent) {
    const auto google = std::make_shared<Google>();
    auto& bridge = SceneObject::Create(GoogleSignInBridge::kObjectName).AddComponent<GoogleSignInBridge>(google);
    bridge.Initilize("client");
    // No browser of the Google kind is set as the platform's browser yet, and the bridge refuses
    // to notify any other.
    EXPECT_THROW(bridge.NotifyGoogleAuthError("x"), InvalidCastError);
    const auto browser = std::make_shared<AndroidBrowserWithGoogleSignIn>(java);
    backend::BrowserUtils::PlatformBrowser() = browser;
    browser->OpenURL("https://h", false, true);

    bridge.UserClickedSignInButton("");
    EXPECT_EQ(google->asked, "client");
    EXPECT_EQ(java.calls.back(), "getInstance.notifyGoogleAuthToken(\"t\", \"a@b\")");
    google->answer = FailedTask<GoogleSignInUser>(IOError("no account"));
    bridge.UserClickedSignInButton("");
    // Only the message of the failed task reaches the page.
    EXPECT_EQ(java.calls.back(), "getInstance.notifyGoogleAuthError(\"no account\")");

    TakeCalls();
    // This bridge was given no sign-in, so a click on it must not call Java, although the
    // platform's browser from above is still set.
    SceneObject::Create("Desktop").AddComponent<GoogleSignInBridge>().UserClickedSignInButton("");
    EXPECT_THAT(java.calls, IsEmpty());
}

}  // namespace
