#include <gmock/gmock.h>

#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/sync/ProfileCloudStorageService.h"
#include "accounts/sync/ProfileSynchronizers.h"
#include "backend/http/BackendErrors.h"
#include "backend/stubs/BackendStub.h"
#include "engine/support/TestBench.h"
#include "engine/support/Thrown.h"
#include "standin/CloudStandIn.h"
#include "standin/StandIn.h"

namespace {

using namespace accounts;
using namespace engine;
using namespace profiles;
using namespace testing;

// Gives tokens of the stand-in.
struct TokenDesk : backend::IExternalAuthorizationProviderService {
    explicit TokenDesk(standin::Tokens& tokens) : tokens(tokens) {}
    // Issues on each call and returns a finished task, so a refresh never has to wait for the
    // desk.
    Task<Secret> GetAuthorizationToken(std::string profileId, CancellationToken) override {
        return CompletedTask(tokens.Issue(profileId));
    }
    framework::IAuthenticator* Authenticator() const override { return lent; }
    void SetAuthenticator(framework::IAuthenticator* authenticator) override { lent = authenticator; }

    standin::Tokens& tokens;
    // Keeps the authenticator that was set last, so that a test can see which one the storage
    // passed on.
    framework::IAuthenticator* lent = nullptr;
};

struct ProfileCloud : Test {
    ProfileCloud() {
        servers.Add<standin::CloudStandIn>();
        // std::ref makes the bench call this very object instead of a copy, so the tokens that the
        // desk issues are known to whoever answers.
        bench.Serve(std::ref(servers));
    }

    ProfileCloudStorageService CloudOf(const std::string& child, ProfileCloudStorageService::ServicePtr client) {
        return {std::make_shared<Profile>(child, child), std::move(client), teacher, desk};
    }
    static std::shared_ptr<IAuthenticableCloudStorageService> Proxy() {
        return std::make_shared<AuthenticableCloudStorageFrontEndProxyService>("http://cloud.test");
    }
    static std::shared_ptr<IAuthenticableCloudStorageService> SignedAddresses() {
        return std::make_shared<AuthenticableCloudStorageSasService>(
            std::make_shared<BlobStorageService>(kCloudTimeout),
            std::make_shared<AuthenticableSasProviderService>("http://cloud.test", kCloudTimeout));
    }

    test::TestBench bench;
    standin::StandIn servers;
    backend::AuthenticatorStub teacher;
    // Must stay below servers, because members are built in the order of declaration and this one
    // takes its tokens from there.
    const std::shared_ptr<TokenDesk> desk = std::make_shared<TokenDesk>(servers.GetTokens());
};

TEST_F(ProfileCloud, TheFirstRequestIsRefusedAndAFreshTokenOpensTheChildsOwnFiles) {
    for (const auto makeClient : {Proxy, SignedAddresses}) {
        ProfileCloudStorageService ada = CloudOf("ada", makeClient());
        EXPECT_FALSE(ada.CanAuthenticate());
        // Expects the call to fail and returns its status; a lookup that succeeds would fail the
        // test here.
        const auto look = [&](ProfileCloudStorageService& cloud) {
            return ToNumber(test::Thrown<CloudStorageBackendException>([&] {
                                bench.Await(cloud.GetMetadata("game/state", {}, {}));
                            }).StatusCode());
        };
        EXPECT_EQ(look(ada), 401);
        // Without a refresh the header is sent all the same, with nothing after the scheme.
        EXPECT_EQ(bench.Requests().back().headers.Find("Authorization"), "Bearer ");
        EXPECT_EQ(desk->lent, &teacher);

        bench.Await(ada.RefreshToken({}));
        // The change from 401 to 404 shows that the token is now accepted and only the file is
        // lacking.
        EXPECT_EQ(look(ada), 404);
        bench.Await(ada.Create({.File = "stars", .Metadata = MetadataMap{{"a", "b"}}}, "game/state", {}, {}));
        EXPECT_EQ(bench.Await(ada.Read("game/state", {}, {})).File, "stars");

        ProfileCloudStorageService bo = CloudOf("bo", makeClient());
        bench.Await(bo.RefreshToken({}));
        // Ada's file exists at this moment under the same path, so a 404 for Bo means that the
        // path is looked up per child.
        EXPECT_EQ(look(bo), 404);
        // Delete wants the identifier of the stored file, which is read from its metadata first.
        // Without this step the second client would find the file where it expects a 404.
        bench.Await(
            ada.Delete("game/state", GetIdentifier(bench.Await(ada.GetMetadata("game/state", {}, {}))), {}, {}));
    }
}

TEST_F(ProfileCloud, TheListOfTokensKnowsNobodyElse) {
    ExternalAuthorizationProviderStub stub;
    // The same id is listed twice on purpose: the first entry wins.
    stub.SetEntries({{"ada", Secret("first")}, {"ada", Secret("second")}});
    EXPECT_EQ(bench.Await(stub.GetAuthorizationToken("ada", {})), Secret("first"));
    const auto refusal =
        test::Thrown<backend::BackendException>([&] { bench.Await(stub.GetAuthorizationToken("bo", {})); });
    EXPECT_EQ(refusal.StatusCode, HttpStatusCode::NotFound);
    EXPECT_STREQ(refusal.what(), "UserId bo is not known");
}

TEST(SchoolSynchronizers, AChildOfThisDeviceAloneIsInStepWithoutTheCloud) {
    const test::TestBench bench;
    std::vector<std::string> online;
    // The factory runs only for a profile that needs the cloud, so the ids it notes are the ones
    // that went online.
    accounts::ProfileSynchronizerManager manager([&](const ProfilePtr& profile) {
        online.push_back(profile->Id());
        return std::make_unique<ProfileSynchronizerStub>(profile);
    });
    const auto newcomer = std::make_shared<Profile>("newcomer", ""), pupil = std::make_shared<Profile>("pupil", ""),
               local = std::make_shared<Profile>("local", "");
    AddGroup(*pupil, {.id = "3A"});
    AddGroup(*local, {.id = "3A"});
    // Local is in 3A just as pupil is; the extra kLocalGroupId alone keeps it from the factory.
    // Newcomer, with no group at all, still goes online.
    AddGroup(*local, {.id = std::string(kLocalGroupId)});
    for (const ProfilePtr& profile : std::vector<ProfilePtr>{newcomer, pupil, local}) manager.Create(profile);
    EXPECT_THAT(online, ElementsAre("newcomer", "pupil"));
    // A profile can be given to the manager once; a second Create for it throws.
    EXPECT_THROW(manager.Create(pupil), ProfileException);
}

}  // namespace
