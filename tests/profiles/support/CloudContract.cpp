/*
 * Leads one path through missing, created, updated, emptied, deleted and created again, checking
 * the cloud's answers on the way. The steps depend on their order, since the identifier from the
 * create is first valid and then stale. The path must hold no file at the start, and one is left
 * there at the end.
 */
#include "profiles/support/CloudContract.h"

#include <gmock/gmock.h>

namespace test {

using namespace profiles;
using namespace std::string_literals;
using testing::AnyOf;

void ExpectTheCloudContract(TestBench& bench, ICloudStorageService& cloud, const std::string& path) {
    // The s suffix keeps the zero byte and what follows it: two bytes and eight characters make
    // the length of 10 expected below.
    const std::string first = "\xff\0 no text"s;
    const MetadataMap none;
    const auto read = [&] { return bench.Await(cloud.Read(path, {}, {})); };
    EXPECT_EQ(RefusalOf(bench, cloud.GetMetadata(path, {}, {})), 404);
    EXPECT_EQ(RefusalOf(bench, cloud.Read(path, {}, {})), 404);
    EXPECT_THAT(RefusalOf(bench, cloud.Update({.Identifier = "\"0x1\"", .Metadata = none}, path, {}, {})),
                AnyOf(404, 412));

    const MetadataMap metadata{{"app_version", "1.2"}, {"data_generation", "3"}};
    const UpdateResult created = bench.Await(cloud.Create({.File = first, .Metadata = metadata}, path, {}, {}));
    const MetadataResult peeked = bench.Await(cloud.GetMetadata(path, {}, {}));
    EXPECT_EQ(GetAppVersion(created), "1.2");
    EXPECT_EQ(GetIdentifier(peeked), GetIdentifier(created));
    EXPECT_EQ(GetLastModifiedDateTime(peeked), GetLastModifiedDateTime(created));
    EXPECT_EQ(DataGeneration(peeked), 3);
    EXPECT_EQ(GetContentLength(peeked), "10");

    // A second create must be refused and must leave the first contents alone.
    EXPECT_THAT(RefusalOf(bench, cloud.Create({.File = "rival", .Metadata = none}, path, {}, {})), AnyOf(403, 412));
    EXPECT_EQ(read().File, first);

    UpdateRequest update{
        .Identifier = GetIdentifier(created), .File = "second", .Metadata = MetadataMap{{"progression", "7"}}};
    const UpdateResult updated = bench.Await(cloud.Update(update, path, {}, {}));
    // The request still carries the identifier from the create, which the update has just
    // replaced.
    update.File = "too late";
    EXPECT_EQ(RefusalOf(bench, cloud.Update(update, path, {}, {})), 412);
    EXPECT_EQ(RefusalOf(bench, cloud.Delete(path, GetIdentifier(created), {}, {})), 412);
    const ReadResult second = read();
    EXPECT_EQ(second.File, "second");
    EXPECT_EQ(GetIdentifier(second), GetIdentifier(updated));
    EXPECT_EQ(second.Metadata().At("progression"), "7");
    // An update replaces the metadata whole instead of merging it.
    EXPECT_FALSE(second.Metadata().Contains("app_version"));

    bench.Await(CreateOrUpdate(&cloud, {.File = "", .Metadata = none}, path, {}, {}));
    // An empty file still counts as a file, so it is read and not refused.
    EXPECT_EQ(read().File, "");
    bench.Await(SafeDelete(&cloud, path, {}));
    // Deleting what is already gone must pass quietly.
    bench.Await(SafeDelete(&cloud, path, {}));
    EXPECT_EQ(RefusalOf(bench, cloud.Read(path, {}, {})), 404);
    bench.Await(CreateOrUpdate(&cloud, {.File = "anew", .Metadata = none}, path, {}, {}));
    EXPECT_EQ(read().File, "anew");
}

}  // namespace test
