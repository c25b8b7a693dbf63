// What the hub remembers of its login from one start to the next.

#include <gmock/gmock.h>

#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "hub/support/HubBench.h"

namespace {

using namespace engine;
using namespace hub;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::MatchesRegex;
using testing::Not;

// Runs on a bench whose Restart() plays the next start of the hub. What a test finds after it has
// come from the preferences and the secrets file, not from memory.
class SessionTest : public testing::Test {
protected:
    // Asks the manager at each call, so after a restart it gives the session of that start.
    Session& TheSession() { return *bench.Manager().Session; }

    // Every secret begins with "s3cret", so one search finds a leak of any of them, while the
    // endings tell them apart. The token's device secret and the session's own differ on purpose.
    // Only the login is replaced: the session count and the environment stay as the test has set
    // them.
    void LogIn(const std::string& id, const std::string& username = "noor") {
        AuthorizationToken token(Secret("s3cret-access"), 60, Secret("s3cret-refresh"), "openid", "Bearer");
        token.device_secret = Secret("s3cret-device");
        SessionData& data = TheSession().Data;
        data.token = token;
        data.deviceSecret = Secret("s3cret-shared");
        data.idToken = Secret("s3cret-id");
        data.userData = UserData{User{.uuid = id, .username = username}};
        TheSession().Save();
    }

    test::HubBench bench;
};

TEST_F(SessionTest, ALoginComesBackAfterARestartAndItsSecretsAreNotInThePreferences) {
    LogIn("7");
    TheSession().Data.sessionCount = 3;
    TheSession().Data.backendEnvironment = BackendEnvironment::qa;
    // LogIn() has saved already, but the count and the environment were changed after it and would
    // be lost without this.
    TheSession().Save();
    // The text form names the user and leaves the secrets out, so it may go into a log.
    EXPECT_THAT(TheSession().ToString(), AllOf(HasSubstr("\"uuid\": \"7\""), Not(HasSubstr("s3cret"))));

    bench.Restart();

    const SessionData& data = TheSession().Data;
    EXPECT_EQ(data.userId(), "7");
    EXPECT_EQ(data.sessionCount, 3);
    EXPECT_EQ(data.backendEnvironment, BackendEnvironment::qa);
    // Each secret has to return to its own place. Mixing up the two device secrets would show
    // here.
    EXPECT_EQ(data.token->access_token.Reveal(), "s3cret-access");
    EXPECT_EQ(data.token->device_secret.Reveal(), "s3cret-device");
    EXPECT_EQ(TheSession().DeviceSecret().Reveal(), "s3cret-shared");
    EXPECT_EQ(TheSession().IdToken().Reveal(), "s3cret-id");

    const std::string stored = Preferences::GetString("TovariFamilySession");
    // The token keeps its place in the preferences with the plain fields filled, such as
    // expires_in, and the secret ones empty. Their values come from the secrets file.
    EXPECT_THAT(stored, testing::StartsWith(R"({"defaultUserId":"","token":{"access_token":"","expires_in":60,)"));
    EXPECT_THAT(stored, Not(HasSubstr("s3cret")));
}

TEST_F(SessionTest, AnotherUserIsAnnouncedAndTheSameOneIsNot) {
    std::vector<std::string> heard;
    // The id is optional, and "none" stands for its absence, so that losing the user is heard as
    // well.
    TheSession().OnUserIdModified().Add(bench, [&](const auto& id) { heard.push_back(id.value_or("none")); });
    TheSession().Data.GenerateDefaultUserId();
    const std::string anonymous = TheSession().Data.defaultUserId;
    EXPECT_THAT(anonymous, MatchesRegex("auto_[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}"));

    TheSession().Save();
    LogIn("7");
    TheSession().Save();
    LogIn("8");
    TheSession().Delete();

    // The login's id goes before the generated one, so "7" follows the anonymous id. The second
    // save for 7 adds nothing, and deleting is announced as having no user.
    EXPECT_THAT(heard, ElementsAre(anonymous, "7", "8", "none"));
}

TEST_F(SessionTest, DeletingItLeavesTheOtherPreferencesAndTheEnvironment) {
    Preferences::SetString("saved-locale", "nb");
    // Set before the login, whose save writes it along with the rest.
    TheSession().Data.backendEnvironment = BackendEnvironment::stage;
    LogIn("7");

    TheSession().Delete();
    // Saving after the deletion must not bring the user back. It writes a record without one.
    TheSession().Save();
    bench.Restart();

    EXPECT_EQ(Preferences::GetString("saved-locale"), "nb");
    EXPECT_EQ(TheSession().Data.backendEnvironment, BackendEnvironment::stage);
    // None before the restart, but an empty record after it.
    EXPECT_EQ(TheSession().Data.userId(), "");
    EXPECT_TRUE(TheSession().Data.token->access_token.IsEmpty());
    // The secrets have to leave their file too, not just lose the record that points to them.
    EXPECT_THAT(Files::Read(Folders::PersistentData() / ".secrets"), Not(HasSubstr("s3cret")));
}

// Until then a power cut would bring the former user back.
TEST_F(SessionTest, AnotherUsersLoginForgetsTheFormerOnesSecretsAtTheNextStart) {
    const auto secrets = [] { return Files::Read(Folders::PersistentData() / ".secrets"); };
    LogIn("7");
    LogIn("8");
    // Secrets are filed by user, so the new login does not overwrite the old one. Both are there
    // until the next start.
    EXPECT_THAT(secrets(), AllOf(HasSubstr("Session.7\":\"{"), HasSubstr("Session.8\":\"{")));
    bench.Restart();
    EXPECT_EQ(TheSession().AuthorizationToken()->access_token.Reveal(), "s3cret-access");
    // The former user's entry is emptied and not removed: its key stays with an empty text. The
    // present user's is untouched.
    EXPECT_THAT(secrets(), AllOf(HasSubstr("Session.7\":\"\""), HasSubstr("Session.8\":\"{")));
}

// They lay under one name for everybody, and an earlier release may come back.
TEST_F(SessionTest, WhatAnEarlierReleaseHasKeptGoesWithItsUser) {
    // Writes as the earlier release did, under the one shared name, with the user noted inside the
    // value.
    const auto keep = [](const char* secrets) {
        SecretStore(Folders::PersistentData(), nullptr).Set("TovariFamily.Session", Secret(secrets));
    };
    keep(R"({"user":"7","access_token":"s3cret-old"})");
    // The record names user 7 but holds no token, so the secrets can come only from the store.
    Preferences::SetString("TovariFamilySession", R"({"userData":{"user":{"uuid":"7"}}})");
    // A login that failed.
    Preferences::SetString("TovariFamilyFormerUsers", " 7 8");
    // User 7 is on the list of former users and still logged in. Several starts in a row must not
    // clear the secrets of the present user, and reading them once must not use them up.
    for (int start = 0; start < 3; ++start) {
        bench.Restart();
        EXPECT_EQ(TheSession().AuthorizationToken()->access_token.Reveal(), "s3cret-old");
    }
    TheSession().Save();
    LogIn("8");
    bench.Restart();
    // Wherever the save has put it, the old secret has to be gone once another user has logged in
    // and the hub has started again.
    EXPECT_THAT(Files::Read(Folders::PersistentData() / ".secrets"), Not(HasSubstr("s3cret-old")));
}

TEST_F(SessionTest, AnAnonymousAccountIsKnownByItsName) {
    // Without a login there is no name to look at, and the answer is no.
    EXPECT_FALSE(TheSession().Data.IsStubUser());
    LogIn("7", "stub_user_1");
    EXPECT_TRUE(TheSession().Data.IsStubUser());
    // The comparison minds capital letters, so this is an ordinary account.
    LogIn("7", "Stub_user_1");
    EXPECT_FALSE(TheSession().Data.IsStubUser());
}

TEST_F(SessionTest, AValueThatCannotBeReadIsANewSessionAndIsNotQuoted) {
    LogIn("7");
    // A text where a number belongs makes the record unreadable, while the default id beside it is
    // sound.
    Preferences::SetString("TovariFamilySession", R"({"defaultUserId":"auto_1","sessionCount":"many"})");

    bench.Restart();
    // The error names the field and leaves out its value, since a stored record may hold something
    // private.
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(AllOf(HasSubstr("sessionCount"), Not(HasSubstr("many")))));
    // The record is dropped as a whole: even the readable "auto_1" is not taken over. The next
    // login can be saved and read back as usual.
    EXPECT_EQ(TheSession().Data.userId(), std::nullopt);

    LogIn("7");
    bench.Restart();
    EXPECT_EQ(TheSession().Data.userId(), "7");
}

TEST_F(SessionTest, AnOlderValueHoldsItsSecretsItselfAndMayKnowMore) {
    // Here the token stands in the record itself, and "older" is a field that the session does not
    // know. The first is read from where it stands, the second is passed over.
    Preferences::SetString(
        "TovariFamilySession",
        R"({"token":{"access_token":"inline"},"idToken":"i","older":1,"userData":{"user":{"uuid":"7"}}})");
    bench.Restart();
    EXPECT_EQ(TheSession().AuthorizationToken()->access_token.Reveal(), "inline");
    EXPECT_EQ(TheSession().IdToken().Reveal(), "i");

    // Secrets that another login has left are not this one's.
    LogIn("7");
    // The record now names user 8, while the store holds the secrets of 7. They must not be
    // joined, so 8 is the user but has no token.
    Preferences::SetString("TovariFamilySession", R"({"userData":{"user":{"uuid":"8"}}})");
    bench.Restart();
    EXPECT_EQ(TheSession().Data.userId(), "8");
    EXPECT_FALSE(TheSession().AuthorizationToken());
}

}  // namespace
