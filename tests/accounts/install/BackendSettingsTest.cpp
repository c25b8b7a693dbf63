#include <gmock/gmock.h>

#include "accounts/install/BackendBinders.h"
#include "accounts/install/BackendEnvironment.h"
#include "accounts/install/BackendScriptableInstaller.h"
#include "engine/support/TestBench.h"
#include "framework/settings/Deployment.h"

namespace {

using namespace accounts;
using namespace testing;

struct Build {
    const char* platform;
    bool isDev;
    const char* redirectUri;
    const char* clientId;
};

TEST(BackendInstaller, TheRedirectAddressSuitsThePlatformAndTheBuild) {
    const test::TestBench bench;
    const Build builds[] = {{"linux", false, "http://127.0.0.1:12345", "game"},
                            {"linux", true, "http://127.0.0.1:12345", "game"},
                            {"editor", true, "http://127.0.0.1:12345", "game"},
                            {"android", true, "duzavur://oauth/callback", "trial"},
                            {"android", false, "app://login", "game"}};
    for (const Build& build : builds) {
        SCOPED_TRACE(Message() << build.platform << build.isDev);
        BackendScriptableInstaller installer;
        installer.installerSettings.isDev = build.isDev;
        installer.oAuthOverrideSettings.devMobileClientId = "trial";
        installer.settings.oauthSettings.redirectUri = "app://login";
        installer.settings.oauthSettings.clientId = "game";
        installer.OverrideOAuthSettings(build.platform);
        EXPECT_EQ(installer.settings.oauthSettings.redirectUri, build.redirectUri);
        EXPECT_EQ(installer.settings.oauthSettings.clientId, build.clientId);
    }
}

TEST(BackendEnvironment, IsSecureUnlessItSaysOtherwise) {
    EXPECT_EQ(engine::FromJsonText<BackendEnvironment>(R"({"domain": "school"})").scheme, "https");
}

TEST(BackendInstaller, ADevelopmentBackendTakesThePlaceOfTheRealOneButNotForRevoking) {
    BackendScriptableInstaller installer;
    installer.installerSettings.useDevBackend = true;
    backend::OAuthSettings& oauth = installer.settings.oauthSettings;
    oauth.tokenEndpoint = oauth.revokeTokenEndpoint = "https://accounts.invalid/token";
    installer.OverrideOAuthSettings("android");
    EXPECT_EQ(oauth.tokenEndpoint, "https://development.accounts.invalid/token");
    EXPECT_EQ(oauth.revokeTokenEndpoint, "https://accounts.invalid/token");
}

TEST(BackendInstaller, AnOlderDeploymentHasAnotherNameForTheHost) {
    const test::TestBench bench;
    framework::Deployment::Use(R"({"BackendSettings": {"endPointAPI": "https://old.test"}})");
    EXPECT_EQ(backend::BackendSettings::Load().host, "https://old.test");
}

TEST(LoginPage, LearnsTheLanguageAndTheKindOfUserAndForgetsTheFormerOnes) {
    backend::OAuthSettings oauth;
    oauth.additionalAuthorizationParameters = {{"page", "1"}};
    OAuthLocaleParameterBinder locale(oauth);
    OAuthUserTypeParameterBinder userType(oauth);
    const framework::Glocale english{.cultureName = "en-US"}, norwegian{.cultureName = "nb-NO"};
    locale.OnLocaleSet(norwegian, english);
    userType.OnUserType(UserType::Parent);
    locale.OnLocaleSet(english, norwegian);
    userType.OnUserType(UserType::Student);
    EXPECT_THROW(userType.OnUserType(static_cast<UserType>(7)), engine::ArgumentError);
    EXPECT_EQ(oauth.AdditionalAuthorizationParameters(),
              (engine::FormFields{{"page", "1"}, {"locale", "nb"}, {"user_type", "profile"}}));
}

}  // namespace
