/*
 * Checks how text from the cloud becomes dates, whole numbers and metadata maps, and that
 * malformed text is refused with an exception and not read as a default. Dates go through a round
 * trip of parsing and printing, which shows their kind as well as their value.
 */
#include "profiles/cloud/Metadata.h"

#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "engine/core/ScopeExit.h"

namespace {

using namespace profiles;
using namespace profiles::CloudStorageUtility;

TEST(DateTimeTest, EachFormIsReadWithItsKind) {
    // Two hours ahead of UTC.
    setenv("TZ", "TEST-2", 1);
    tzset();
    // The zone belongs to the whole process, so it has to be put back before other tests run.
    const engine::ScopeExit restoring{[] {
        unsetenv("TZ");
        tzset();
    }};
    // An offset is turned into local time: 23:04:05-01:30 is 00:34:05 UTC on the next day, and
    // 02:34:05 two hours ahead. Fractions get seven digits, and longer ones are cut, because
    // rounding up the last case would leave the year 9999.
    const std::pair<const char*, const char*> cases[] = {
        {"2024-01-02T03:04:05.1234567Z", "2024-01-02T03:04:05.1234567Z"},
        {"2024-01-02T03:04:05.5", "2024-01-02T03:04:05.5000000"},
        {"2024-01-02T23:04:05-01:30", "2024-01-03T02:34:05.0000000+02:00"},
        {"Thu, 29 Feb 2024 03:04:05 GMT", "2024-02-29T03:04:05.0000000Z"},
        {"01/02/2024 03:04:05", "2024-01-02T03:04:05.0000000"},
        {"01/01/0001 00:00:00", "0001-01-01T00:00:00.0000000"},
        {"9999-12-31T23:59:59.99999999999Z", "9999-12-31T23:59:59.9999999Z"},
    };
    for (const auto& [text, roundTrip] : cases) EXPECT_EQ(SerializeDateTime(DeserializeDateTime(text)), roundTrip);

    for (const char* text : {"", "<html>", "02/30/2024 00:00:00", "2024-01-02", "2024-01-02T24:00:00Z",
                             "01/02/99999999999 03:04:05", "2024-01-02T03:04:05Z!", "Tue, 02 Foo 2024 03:04:05 GMT"}) {
        EXPECT_THROW(DeserializeDateTime(text), engine::FormatError) << text;
    }
}

TEST(DateTimeTest, ClockValuesCompareWhateverTheirKind) {
    const DateTime stores = DeserializeDateTime("Tue, 05 Mar 2024 14:07:09 GMT");
    EXPECT_EQ(stores.ToInvariantString(), "03/05/2024 14:07:09");
    EXPECT_EQ(stores, DeserializeDateTime("03/05/2024 14:07:09"));
    EXPECT_LT(DateTime(), stores);
}

TEST(MetadataTest, ANumberIsWholeAndFits) {
    const auto read = [](MetadataMap::Value text) {
        return GetDataFormatInt(MetadataHolder({{"data_format_int", text}}));
    };
    EXPECT_EQ(read(" 2 "), 2);
    EXPECT_EQ(read("+2"), 2);
    EXPECT_EQ(read("-2"), -2);
    // The last number is one more than a 32-bit int can hold.
    for (const char* text : {"2.0", "", "+-2", "2147483648"}) EXPECT_THROW(read(text), engine::FormatError) << text;
    EXPECT_THROW(read(std::nullopt), engine::FormatError);
    EXPECT_THROW(DataGeneration(MetadataHolder()), engine::MissingKeyError);
}

TEST(MetadataTest, TheStoresOwnKeysGoAndTheOthersKeepTheirOrder) {
    MetadataHolder holder({{"createdon", std::nullopt}, {"z", "1"}, {"last-modified", "then"}, {"a", "2"}});
    EXPECT_EQ(CleanManagedMetadataFields(holder).Metadata(), (MetadataMap{{"z", "1"}, {"a", "2"}}));
    // Shows that comparing two maps heeds their order, without which the line above would prove
    // nothing about it.
    EXPECT_NE(holder.Metadata(), (MetadataMap{{"a", "2"}, {"z", "1"}}));
}

}  // namespace
