/*
 * Holds the cloud storage stub to the shared contract, then to its own rules: separate users, size
 * limits, injected errors and the time a request takes. Two services with different secrets share
 * one network and one store, so a test can act as one user and look on as the other, or look into
 * the store directly. Requests are tasks that the bench drives to their end.
 */
#include <gmock/gmock.h>

#include "profiles/cloud/CloudStorageServiceStub.h"
#include "profiles/support/CloudContract.h"

namespace {

using namespace profiles;
using namespace testing;
using engine::Secret;
using test::RefusalOf;
using test::Thrown;

class CloudStorageStubTest : public Test {
protected:
    test::TestBench bench;
    NetworkStub network;
    CloudStorageStub store;
    CloudStorageServiceStub ada{Secret("secret of Ada"), network, store};
    CloudStorageServiceStub bob{Secret("secret of Bob"), network, store};
};

TEST_F(CloudStorageStubTest, KeepsTheContract) {
    test::ExpectTheCloudContract(bench, ada, "7/game/state");
}

TEST_F(CloudStorageStubTest, EachUserHasFilesOfTheirOwn) {
    const UpdateResult adas = bench.Await(ada.Create({.File = "a"}, "state", {}, {}));
    EXPECT_EQ(GetIdentifier(adas), "DMF1ucDxtqgxw5niaXcmYQ==");
    EXPECT_THAT(Thrown<CloudStorageBackendException>([&] { bench.Await(bob.Read("state", {}, {})); }).what(),
                Not(HasSubstr("secret")));
    // Both calls carry Ada's identifier, but the key decides: one that holds an entry of hers
    // gives 401, one that holds nothing gives 412.
    EXPECT_EQ(RefusalOf(bench, bob.Delete("state", GetIdentifier(adas), {}, {})), 401);
    EXPECT_EQ(RefusalOf(bench, bob.Delete("other", GetIdentifier(adas), {}, {})), 412);

    bench.Await(bob.Create({.File = "b"}, "state", {}, {}));
    bench.Await(SafeDelete(&bob, "state", {}));
    EXPECT_THAT(bench.Await(bob.GetMetadataList({}, {})).Inventory, IsEmpty());
    EXPECT_THAT(bench.Await(ada.GetMetadataList({}, {})).Inventory, ElementsAre(Key("state")));
}

TEST_F(CloudStorageStubTest, HasTheLimitsOfTheRealStore) {
    // The emoji takes four bytes in UTF-8, so 898 bytes still get as far as the lookup and its
    // 404, while one letter more is refused for its length.
    EXPECT_EQ(RefusalOf(bench, ada.Read(std::string(894, 'a') + "😀", {}, {})), 404);
    EXPECT_EQ(RefusalOf(bench, ada.Read(std::string(895, 'a') + "😀", {}, {})), 414);
    EXPECT_EQ(RefusalOf(bench, ada.Create({.File = std::string(32'000'001, 'a')}, "state", {}, {})), 413);
}

TEST_F(CloudStorageStubTest, ASingleErrorStrikesOneRequestAndAFailedPeekWritesNothing) {
    network.SetSingleError(true);
    network.SetNetworkError(true);
    network.SetHttpStatusCode(HttpStatusCode::ServiceUnavailable);
    const auto write = [&] { bench.Await(CreateOrUpdate(&ada, {.File = "a"}, "state", {}, {})); };

    // The network error strikes first and is used up, then the status code strikes, and the third
    // write meets neither.
    EXPECT_FALSE(Thrown<CloudStorageNetworkException>(write).IsTimeoutError());
    EXPECT_STREQ(Thrown<CloudStorageBackendException>(write).what(), "ServiceUnavailable");
    EXPECT_EQ(store.Get("state"), nullptr);
    write();
    EXPECT_EQ(store.Get("state")->data, "a");
}

TEST_F(CloudStorageStubTest, OnlyWatchingTheProgressTakesASecond) {
    std::vector<float> reports;
    const auto watched = ada.Create({}, "a", [&](float fraction) { reports.push_back(fraction); }, {});
    const auto plain = ada.Create({}, "b", {}, {});
    bench.RunFor(0.1f);
    EXPECT_TRUE(plain.IsDone());
    EXPECT_FALSE(watched.IsDone());

    bench.Await(watched);
    // One call more or less is allowed for, but the last report has to be exactly 1.
    EXPECT_THAT(reports, SizeIs(AllOf(Ge(20u), Le(21u))));
    EXPECT_EQ(reports.back(), 1);
}

}  // namespace
