// Our clients against a blob store that others have written. The stand-in only signs the addresses.

#include <gmock/gmock.h>

#include <atomic>

#include "engine/core/Crypto.h"
#include "engine/web/CurlTransport.h"
#include "engine/web/Web.h"
#include "peers/FromEnvironment.h"
#include "profiles/game/support/Device.h"
#include "profiles/support/CloudContract.h"
#include "profiles/support/WebCloud.h"
#include "standin/CloudStandIn.h"
#include "standin/Server.h"
#include "standin/StandIn.h"

namespace {

using namespace engine;
using namespace profiles;
using namespace std::chrono_literals;
using test::Device;
using test::FromEnvironment;
using test::Rank;
using test::RefusalOf;
using test::WebCloud;
using testing::ElementsAre;

// The order of the members is an order of need: the world reads the clock offset and issues the
// token, the provider serves the world by reference, and the client connects to the provider. They
// are destroyed in reverse, so the server goes before the world it refers to.
class BlobStoreTest : public testing::Test {
protected:
    BlobStoreTest() {
        world.Add<standin::CloudStandIn>(standin::BlobAccount{
            FromEnvironment("PEER_BLOB_STORE"), Secret(Crypto::FromBase64(FromEnvironment("PEER_BLOB_KEY")))});
        Web::SetTransport(std::make_shared<CurlTransport>());
    }

    std::shared_ptr<WebCloud> Connect() { return std::make_shared<WebCloud>(token, provider.Origin()); }

    test::TestBench bench;
    // Atomic, since the provider may read the clock on another thread while a test sets it. With
    // 1h, an address asked for at 12:00 is signed as if it were 11:00.
    std::atomic<std::chrono::hours> providerIsBehind{0h};
    standin::StandIn world{{.now = [this] { return std::chrono::system_clock::now() - providerIsBehind.load(); }}};
    // All tests share the store, so each is a user of its own.
    const Secret token = world.GetTokens().Issue(Crypto::NewGuid());
    const standin::Server provider{std::ref(world)};
    const std::shared_ptr<WebCloud> cloud = Connect();
};

TEST_F(BlobStoreTest, KeepsTheContract) {
    test::ExpectTheCloudContract(bench, *cloud, "Åse #1/game/state");
}

TEST_F(BlobStoreTest, ALargeFileAndItsMetadataComeBackAsTheyWent) {
    const std::string file = Crypto::RandomBytes(3'000'000);
    const std::string progression = R"({"generation":0,"levelsComplete":12})";
    const UpdateResult created = bench.Await(
        cloud->Create({.File = file, .Metadata = MetadataMap{{"progression", progression}}}, "7/state", {}, {}));

    const ReadResult read = bench.Await(cloud->Read("7/state", {}, {}));

    // Compared outside EXPECT_EQ, so that a failure doesn't print three million bytes.
    EXPECT_TRUE(read.File == file);
    EXPECT_EQ(read.Metadata().At("progression"), progression);
    EXPECT_EQ(read.Metadata().At("createdon"), std::nullopt);
    EXPECT_EQ(GetContentMD5(read), GetContentMD5(created));
}

TEST_F(BlobStoreTest, AnExpiredSignatureIsARefusalThatDoesNotQuoteIt) {
    providerIsBehind = 1h;
    const auto refusal = test::Thrown<CloudStorageBackendException>([&] { bench.Await(cloud->Read("state", {}, {})); });
    EXPECT_EQ(refusal.StatusCode(), HttpStatusCode::Forbidden);
    // The status follows the path directly, which leaves no place for a query with the signature
    // between them.
    EXPECT_THAT(refusal.what(), testing::EndsWith("/state: HTTP 403"));
}

// Ada has a tablet at school and one at home.
class TwoDevicesTest : public BlobStoreTest {
protected:
    void Synchronize(Device& device) { bench.Await(device.list.Synchronize(ada, {})); }
    // School's whole synchronization runs just before home's write, after home has looked at the
    // cloud, so that write meets a changed store. School synchronizes again at the end to fetch
    // what home made of it.
    void SynchronizeHomeWhileSchoolCutsIn() {
        cloud->beforeNextWrite = [this] { return school.list.Synchronize(ada, {}); };
        Synchronize(home);
        Synchronize(school);
    }
    std::pair<int, int> Won() const {
        return {Rank::OfFile(school.SavePath("ada")).won, Rank::OfFile(home.SavePath("ada")).won};
    }

    const test::ScratchFolder folder;
    const ProfilePtr ada = std::make_shared<Profile>("ada", "Ada");
    Device school{folder / "school", Connect(), {ada}};
    // Home uses the fixture's own client, so cloud->refusals lists home's writes and not school's.
    Device home{folder / "home", cloud, {ada}};
};

TEST_F(TwoDevicesTest, AWriteBetweenPeekAndPushIsRefusedAndTheBetterCopyWins) {
    Synchronize(home);

    school.PlayAndWin(ada, 9);
    home.PlayAndWin(ada, 7);
    SynchronizeHomeWhileSchoolCutsIn();
    EXPECT_EQ(Won(), std::pair(9, 9));

    // Both start from 9, so school comes to 10 and home to 12, and the 12 wins on both. Each of
    // the two rounds costs home one 412.
    school.PlayAndWin(ada, 1);
    home.PlayAndWin(ada, 3);
    SynchronizeHomeWhileSchoolCutsIn();
    EXPECT_EQ(Won(), std::pair(12, 12));
    EXPECT_THAT(cloud->refusals, ElementsAre(412, 412));
}

TEST_F(TwoDevicesTest, OfTwoFirstCopiesNoneOverwritesTheOther) {
    school.PlayAndWin(ada, 9);
    home.PlayAndWin(ada, 7);
    SynchronizeHomeWhileSchoolCutsIn();
    EXPECT_EQ(Won(), std::pair(9, 9));
    // Nothing was in the cloud before, so home's write was to create the file, and that is refused
    // with 403 rather than 412.
    EXPECT_THAT(cloud->refusals, ElementsAre(403));
}

TEST_F(TwoDevicesTest, ACopyThatVanishesBeforeThePushIsMadeAnew) {
    school.PlayAndWin(ada, 2);
    Synchronize(school);
    Synchronize(home);
    // Home has fetched school's 2 by now, so one more win makes the 3 that must survive the
    // deletion.
    home.PlayAndWin(ada, 1);
    cloud->beforeNextWrite = [this] { return SafeDelete(cloud.get(), GetCloudResourcePath(*ada, "state"), {}); };

    Synchronize(home);
    Synchronize(school);

    EXPECT_EQ(Won(), std::pair(3, 3));
    EXPECT_THAT(cloud->refusals, ElementsAre(412));
}

}  // namespace
