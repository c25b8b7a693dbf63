// The two ways to the cloud, against the stand-in.

#include <gmock/gmock.h>

#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/web/CurlTransport.h"
#include "engine/web/Web.h"
#include "framework/settings/Deployment.h"
#include "profiles/cloud/CloudStorageDemos.h"
#include "profiles/cloud/CloudStorageFrontEndProxyService.h"
#include "profiles/cloud/CloudStorageSasService.h"
#include "profiles/support/CloudContract.h"
#include "standin/CloudStandIn.h"
#include "standin/Server.h"
#include "standin/StandIn.h"

namespace {

using namespace profiles;
using namespace testing;
using engine::Secret;
using engine::WebHeaders;
using engine::WebRequest;
using engine::WebResponse;
using standin::Fault;
using test::RefusalOf;
using test::Thrown;

// Requests to this host are answered by whatever was given to bench.Serve, so it need not exist.
constexpr char kHost[] = "https://cloud.example";
// Belongs to the one-letter file that fileA carries and must change with it. The proxy also uses
// it as the file's identifier.
constexpr char kMd5OfA[] = "DMF1ucDxtqgxw5niaXcmYQ==";

enum class Way { SignedAddresses, Proxy };

// The proxy client takes the token and handles the files itself. The signed way is split in two:
// the provider holds the token and asks for addresses, and the blob service that uses them is
// given no token.
std::unique_ptr<ICloudStorageService> Client(Way way, const Secret& token, const std::string& uri = kHost) {
    if (way == Way::Proxy) return std::make_unique<CloudStorageFrontEndProxyWithAuthTokenService>(token, uri);
    return std::make_unique<CloudStorageSasService>(std::make_shared<SasProviderWithAuthTokenService>(token, uri, 20),
                                                    std::make_shared<BlobStorageService>(20));
}

class CloudTest : public Test {
protected:
    CloudTest() {
        world.Add<standin::CloudStandIn>();
        // Passed by reference, so that faults and tokens a test sets on world later reach the one
        // that answers; a copy would not see them.
        bench.Serve(std::ref(world));
    }

    std::vector<std::string> Logged() const {
        std::vector<std::string> lines;
        for (const engine::LogEntry& entry : bench.Logs()) lines.push_back(entry.message);
        return lines;
    }

    test::TestBench bench;
    standin::StandIn world{{.folder = bench.UserFolder() / "world"}};
    Secret token = world.GetTokens().Issue("ada");
    // "z" stands before "app_version" on purpose: the proxy test compares the body as text and so
    // shows that the order of the metadata is kept.
    const CreateRequest fileA{.File = "a", .Metadata = MetadataMap{{"z", "1"}, {"app_version", "1.2"}}};
};

// --- Both ways

class EitherWayTest : public CloudTest, public WithParamInterface<Way> {
protected:
    std::unique_ptr<ICloudStorageService> cloud = Client(GetParam(), token);
};

INSTANTIATE_TEST_SUITE_P(Cloud, EitherWayTest, Values(Way::SignedAddresses, Way::Proxy));

TEST_P(EitherWayTest, KeepsTheContractOverARealSocket) {
    const standin::Server server(std::ref(world));
    // From here requests go through the socket instead of to the function given to bench.Serve.
    engine::Web::SetTransport(std::make_shared<engine::CurlTransport>());
    // The extra slashes after the origin must do no harm. The path needs escaping: a bare "#"
    // would start a fragment and a bare "?" a query, cutting the rest off.
    test::ExpectTheCloudContract(bench, *Client(GetParam(), token, server.Origin() + "//"), "Åse #1?/game/state");
}

TEST_P(EitherWayTest, TheTokenSaysWhoseFilesTheyAreAfterARestartToo) {
    // The path is resolved and lowercased: ".." takes "A" away, which leaves "b?/state".
    bench.Await(cloud->Create(fileA, "A/../B?/State", {}, {}));
    bench.Await(cloud->Create(fileA, "B?/metadata", {}, {}));
    standin::StandIn restarted({.folder = bench.UserFolder() / "world"});
    restarted.Add<standin::CloudStandIn>();
    bench.Serve(std::ref(restarted));

    const MetadataListResult list = bench.Await(cloud->GetMetadataList({}, {}));
    ASSERT_THAT(list.Inventory, ElementsAre(Key("b?/metadata"), Key("b?/state")));
    EXPECT_EQ(GetAppVersion(list.Inventory.at("b?/state")), "1.2");

    const auto bobs = Client(GetParam(), restarted.GetTokens().Issue("bob"));
    EXPECT_THAT(bench.Await(bobs->GetMetadataList({}, {})).Inventory, IsEmpty());
    // bob asks for the very path that ada has written. The token chooses the folder, so he finds
    // nothing there.
    EXPECT_EQ(RefusalOf(bench, bobs->Read("B?/State", {}, {})), 404);
    EXPECT_EQ(RefusalOf(bench, cloud->Read(std::string(897, 'a'), {}, {})), 414);
    restarted.GetTokens().Revoke(token);
    // The file is still there, but a revoked token is turned away before that matters.
    EXPECT_EQ(RefusalOf(bench, cloud->Read("B?/State", {}, {})), 401);
}

TEST_P(EitherWayTest, SilenceIsToldFromARefusal) {
    const auto read = [&] { bench.Await(cloud->Read("state", {}, {})); };
    world.Spoil({.kind = Fault::Kind::Stall});
    // No answer at all is a network exception, and the flag tells a wait that ran out from a
    // connection that was lost. An answer with an error status is a backend exception, which keeps
    // the status and the body.
    EXPECT_TRUE(Thrown<CloudStorageNetworkException>(read).IsTimeoutError());
    world.Spoil({.kind = Fault::Kind::Gone});
    EXPECT_FALSE(Thrown<CloudStorageNetworkException>(read).IsTimeoutError());
    world.Spoil({.status = 507, .body = "full"});
    const auto refusal = Thrown<CloudStorageBackendException>(read);
    EXPECT_EQ(refusal.StatusCode(), HttpStatusCode::InsufficientStorage);
    EXPECT_EQ(refusal.WebRequestException()->Response().body, "full");

    // No status of an error, and yet nothing was written.
    world.Spoil({.status = 304, .where = GetParam() == Way::Proxy ? "POST" : "PUT"});
    // The fault is aimed at the request that writes. For the proxy that is its POST; the signed
    // way first POSTs for an address and then PUTs the file.
    EXPECT_EQ(RefusalOf(bench, cloud->Create(fileA, "state", {}, {})), 304);
}

TEST_P(EitherWayTest, ABadAnswerIsAFaultThatQuotesNothing) {
    // With the file in place, the calls that read would succeed if the answer were not spoilt.
    bench.Await(cloud->Create(fileA, "state", {}, {}));
    const std::function<void()> calls[] = {[&] { bench.Await(cloud->Read("state", {}, {})); },
                                           [&] { bench.Await(cloud->GetMetadata("state", {}, {})); },
                                           [&] { bench.Await(cloud->GetMetadataList({}, {})); },
                                           [&] { bench.Await(cloud->Create(fileA, "new", {}, {})); }};
    // All come with status 200, so only their content can give them away: nothing, broken JSON, a
    // web page, wrong types, unrelated keys, and keys that differ only in case. The brackets would
    // exhaust a parser that recurses without a limit, and the blanks make a very large answer.
    // Seven of the ten carry the word that must not be quoted.
    const std::string bodies[] = {
        "",
        R"({"file": "secret)",
        "<html>secret</html>",
        R"(["secret"])",
        R"({"weather": "secret"})",
        R"({"token": 1, "file": 1, "inventory": 1, "pathToResource": 1, "metadata": "secret"})",
        R"({"token": "secret", "file": "secret", "inventory": {"A/x": {}, "a/x": {}}, "metadata": {"md5hash": "1"}})",
        R"({"token": "file:///etc/passwd?secret", "file": "", "metadata": {"md5hash": "1", "MD5Hash": "2"}})",
        std::string(100'000, '['),
        std::string(40'000'000, ' '),
    };
    for (const auto& call : calls) {
        for (const std::string& body : bodies) {
            world.Spoil({.status = 200, .body = body});
            EXPECT_THAT(Thrown<engine::Error>(call).what(), Not(HasSubstr("secret")));
        }
        // A body that ends too early is the backend's fault and must not pass for a complete file.
        world.Spoil({.kind = Fault::Kind::CutShort});
        EXPECT_THROW(call(), CloudStorageBackendException);
    }
    // The word must stay out of the log too, not only out of the exceptions.
    EXPECT_THAT(Logged(), Each(Not(HasSubstr("secret"))));
}

TEST_P(EitherWayTest, AKeyWithACapitalIsNeverWritten) {
    const CreateRequest create{.Metadata = MetadataMap{{"appVersion", "1"}}};
    EXPECT_STREQ(
        Thrown<engine::InvalidOperationError>([&] { bench.Await(cloud->Create(create, "a", {}, {})); }).what(),
        "Metadata KeyValuePair Key: \"appVersion\" contains uppercase letters! Metadata keys MUST be lowercase.");
    // Nothing is found, so the refusal came before the write and not after it.
    EXPECT_EQ(RefusalOf(bench, cloud->Read("a", {}, {})), 404);
}

TEST_P(EitherWayTest, ARequestEndsWithItsClient) {
    const auto writing = cloud->Create(fileA, "state", {}, {});
    // Create has returned but sent nothing yet. Destroying the client cancels the task, and the
    // frames that follow show that the request does not go out late.
    cloud.reset();
    bench.RunFrames(5);
    EXPECT_THROW(writing.Result(), engine::OperationCancelled);
    EXPECT_THAT(bench.Requests(), IsEmpty());
}

// --- Signed addresses

TEST_F(CloudTest, TheProviderGetsTheTokenAndTheStoreGetsTheFile) {
    const auto cloud = Client(Way::SignedAddresses, token);
    const UpdateResult created = bench.Await(cloud->Create(fileA, "7/state", {}, {}));
    bench.Await(cloud->Update({.Identifier = GetETag(created), .File = "a"}, "7/state", {}, {}));

    const std::vector<WebRequest>& sent = bench.Requests();
    // Create and Update each take two requests: one to the provider for an address, then one to
    // the store with the file.
    ASSERT_THAT(sent, SizeIs(4));
    EXPECT_EQ(sent[0].Describe(), "POST https://cloud.example/v2/storage/7/state");
    // Copied into a vector of pairs so that a pattern can stand for the client id, which is not
    // known beforehand.
    EXPECT_THAT(std::vector(sent[0].headers.begin(), sent[0].headers.end()),
                ElementsAre(Pair("X-ClientId", MatchesRegex("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}")),
                            Pair("Authorization", "bearer " + token.Reveal())));
    // Comparing all the headers also proves that the token does not go to the store.
    EXPECT_EQ(sent[1].headers, (WebHeaders{{"content-md5", kMd5OfA},
                                           {"x-ms-meta-z", "1"},
                                           {"x-ms-meta-app_version", "1.2"},
                                           {"x-ms-blob-type", "BlockBlob"}}));
    EXPECT_EQ(sent[1].body.contentType, "application/octet-stream");
    EXPECT_EQ(sent[2].Describe(), "PUT https://cloud.example/v2/storage/7/state");
    // One provider keeps its client id from request to request; the last check shows that another
    // provider has a different one.
    EXPECT_EQ(sent[2].headers, sent[0].headers);
    // The update names the version it replaces, so the store can refuse if the file has changed
    // since. It sends no metadata, as none was given.
    EXPECT_EQ(sent[3].headers,
              (WebHeaders{{"if-match", GetETag(created)}, {"content-md5", kMd5OfA}, {"x-ms-blob-type", "BlockBlob"}}));
    EXPECT_EQ(created.PathToResource, "/store/saves/ada/7/state");
    EXPECT_NE(SasProviderWithAuthTokenService(token, kHost, 20).GetHeaders(), sent[0].headers);
}

TEST_F(CloudTest, TheStoresHeadersBecomeMetadata) {
    bench.Serve([](const WebRequest&) {
        return WebResponse{.headers = {{"X-Ms-Meta-Data_Generation", "2"}, {"ETag", "\"1\""}, {"Server", "x"}}};
    });
    BlobStorageService blobs(20);
    const auto none = std::nullopt;
    // The prefix is removed and the names are lowercased, while "Server" is left out. A header the
    // store did not send is listed with no value. The file name is "state": the slash within the
    // query must not be taken for part of the path.
    EXPECT_EQ(bench.Await(blobs.Read(Secret("https://store.example/7/state?sig=a/b"), {}, {})).Metadata(),
              (MetadataMap{{"filename", "state"},
                           {"identifier", "\"1\""},
                           {"etag", "\"1\""},
                           {"createdon", none},
                           {"last-modified", none},
                           {"content-md5", none},
                           {"content-length", none},
                           {"data_generation", "2"}}));
}

TEST_F(CloudTest, NoWriteGoesToTheStoreWithoutItsCondition) {
    BlobStorageService blobs(20);
    const Secret address("https://store.example/state");
    const auto complaint = [&](auto call) {
        return std::string(Thrown<engine::ArgumentError>([&] { bench.Await(call); }).what());
    };
    // A blank counts as missing. Sent without a condition, the write could replace whatever
    // version is there.
    EXPECT_EQ(complaint(blobs.Update({.Identifier = " "}, address, {}, {})), "Identifier can't be null.");
    EXPECT_EQ(complaint(blobs.Delete(address, "", {}, {})), "identifier can't be null.");
    EXPECT_EQ(complaint(blobs.Create({.ContentType = " "}, address, {}, {})), "ContentType cannot be null or empty!");
    // All three complaints come before a request is made.
    EXPECT_THAT(bench.Requests(), IsEmpty());
}

TEST_F(CloudTest, ASignatureOpensOneFileForOneAccessForAWhile) {
    bench.Await(Client(Way::SignedAddresses, token)->Create(fileA, "state", {}, {}));
    SasProviderWithAuthTokenService provider(token, kHost, 20);
    BlobStorageService blobs(20);
    const Secret reading = bench.Await(provider.RequestReadAccess("state", {}, {})).Token;
    // Changes one part of the address and leaves its signature as it was. The part must occur in
    // the address, or replace throws std::out_of_range.
    const auto forged = [&](const char* from, const char* to) {
        return Secret(std::string(reading.Reveal()).replace(reading.Reveal().find(from), std::strlen(from), to));
    };
    // The true version is used below, so that the deletions are refused for their access and not
    // for a wrong identifier.
    const std::string version = GetIdentifier(bench.Await(blobs.Read(reading, {}, {})));

    // The address is genuine but was issued for reading. In the next two the access or the folder
    // has been changed, which the signature no longer matches.
    EXPECT_EQ(RefusalOf(bench, blobs.Delete(reading, version, {}, {})), 403);
    EXPECT_EQ(RefusalOf(bench, blobs.Delete(forged("sp=r", "sp=d"), version, {}, {})), 403);
    EXPECT_EQ(RefusalOf(bench, blobs.Read(forged("/ada/", "/bob/"), {}, {})), 403);
    engine::Time::SetUtcNow(engine::Time::UtcNow() + std::chrono::hours(1));
    // After an hour the same address has expired. The message gives the address without its query,
    // which holds the signature.
    EXPECT_STREQ(Thrown<CloudStorageBackendException>([&] { bench.Await(blobs.Read(reading, {}, {})); }).what(),
                 "GET https://cloud.example/store/saves/ada/state: HTTP 403");
}

// --- The proxy

TEST_F(CloudTest, TheProxyGetsEverythingInTheBody) {
    const auto cloud = Client(Way::Proxy, token);
    bench.Await(cloud->Create(fileA, "7/state", {}, {}));
    EXPECT_EQ(GetIdentifier(bench.Await(cloud->GetMetadataList({}, {})).Inventory.at("7/state")), kMd5OfA);
    // Takes two requests: it fetches the metadata to learn the file's hash, then deletes with that
    // hash. Together with the creation and the list this makes four.
    bench.Await(SafeDelete(cloud.get(), "7/state", {}));

    const std::vector<WebRequest>& sent = bench.Requests();
    ASSERT_THAT(sent, SizeIs(4));
    EXPECT_EQ(sent[0].Describe(), "POST https://cloud.example/v1/storage/7/state");
    // The file travels as Base64 within the JSON, so the text "a" becomes "YQ==".
    EXPECT_EQ(sent[0].body.bytes,
              R"({"File":"YQ==","Metadata":{"z":"1","app_version":"1.2"},)"
              R"("Md5HashOfFileToReplace":"DMF1ucDxtqgxw5niaXcmYQ==","Identifier":"DMF1ucDxtqgxw5niaXcmYQ=="})");
    EXPECT_EQ(sent[1].Describe(), "GET https://cloud.example/v1/storage/");
    EXPECT_EQ(sent[2].Describe(), "GET https://cloud.example/v1/storage/meta/7/state");
    EXPECT_EQ(sent[3].body.bytes, R"({"Md5HashOfFileToDelete":"DMF1ucDxtqgxw5niaXcmYQ=="})");
    EXPECT_EQ(sent[3].headers, (WebHeaders{{"authorization", "bearer " + token.Reveal()}}));
}

// --- The demos

class CloudDemoTest : public CloudTest {
protected:
    template <class Demo>
    Demo& Add() {
        // The fields are filled in after the component has been added but before the bench runs a
        // frame, so the demo must not need them any earlier.
        Demo& demo = engine::Scenes::Kept().CreateObject("Demo").AddComponent<Demo>();
        demo.token = token;
        // The blank in the name has to be escaped in an address, where it becomes "%20", and stays
        // as it is in the log.
        demo.imageToUpload = engine::Texture::FromPixels(engine::Image(2, 2), "my dot");
        return demo;
    }
};

TEST_F(CloudDemoTest, OneTakesEveryStepThoughSomeFail) {
    Add<CloudStorageSasServiceDemo>().cloudStorageUri = kHost;
    // Without a status of its own the fault answers 503. One read fails and is logged, and the
    // demo still goes on to its deletion.
    world.Spoil({.where = "GET"});
    bench.RunFor(1);

    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("HTTP 503")));
    EXPECT_THAT(Logged(), IsSupersetOf({"File successfully created.", "additionalprop4 : string4", "Try Delete"}));
    EXPECT_THAT(bench.Requests().back().Describe(), MatchesRegex("DELETE .*/saves/ada/.+/profile1/my%20dot"));
}

TEST_F(CloudDemoTest, TheOtherFindsTheStandInByItsDeployment) {
    // This demo is given no address, so the deployment has to be in use before its first frame.
    framework::Deployment::Use(world.Deployment(kHost));
    auto& demo = Add<CloudStorageFrontEndProxyServiceDemo>();
    bench.RunFrames();
    using Demo = CloudStorageFrontEndProxyServiceDemo;
    // The order matters: the download and the peek need the upload, and the list comes after the
    // deletion.
    for (const auto command : {&Demo::Upload, &Demo::Download, &Demo::Peek, &Demo::Delete, &Demo::List}) {
        bench.Await((demo.*command)());
    }
    // The image has 2 by 2 pixels, so 16 bytes are four for each.
    EXPECT_THAT(Logged(), IsSupersetOf({"File successfully uploaded to: profile1/my dot", "Progress: 100.00 %",
                                        "File: 16 bytes", "{}"}));
}

}  // namespace
