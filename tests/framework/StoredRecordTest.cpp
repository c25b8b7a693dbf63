/*
 * Reads a record with polymorphic stored objects in its fields from JSON and writes it back. One
 * test shows that the text survives the round trip, the other that a field refuses what does not
 * fit its type.
 */
#include "framework/persistence/StoredRecord.h"

#include <gmock/gmock.h>

#include "engine/core/Errors.h"

namespace {

using namespace engine;
using namespace framework;
using namespace testing;

struct Badge : StoredRecord<Badge, Unset::Empty> {
    int stars = 0;
    std::optional<std::string> title;
    Secret code;
    ENGINE_FIELDS(stars, title, code)
};
const StoredType<Badge> storedBadge{"Badge", "Tests"};

struct Bag {
    std::vector<StoredObjectPtr> things;
    std::shared_ptr<Badge> best;
    ENGINE_FIELDS(things, best)
};

const std::string kBadge =
    R"({"type":{"class":"Badge","namespace":"Tests","module":"Duzavur"},"data":{"stars":3,"title":""}})";
// No type is registered under this name, and its data is a list instead of an object.
const std::string kUnknown = R"({"type":{"class":"Hat","namespace":"Later"},"data":[1]})";

TEST(StoredRecord, AFieldHoldsStoredObjectsOfAnyTypeEvenAnUnknownOne) {
    const std::string text = R"({"things":[)" + kBadge + ",null," + kUnknown + R"(],"best":)" + kBadge + "}";
    const auto bag = FromJsonText<Bag>(text);
    EXPECT_EQ(dynamic_cast<Badge&>(*bag.things.at(0)).stars, 3);
    // Neither change shows in the text: an unset title is written as an empty one, and the code is
    // left out.
    bag.best->title.reset();
    bag.best->code = Secret("hush");
    EXPECT_EQ(ToJsonText(bag), text);
}

TEST(StoredRecord, WhatIsNoStoredObjectOfTheFieldsTypeIsRefused) {
    // The unknown object that the list accepted is refused here, because this field demands a
    // Badge.
    for (const std::string& best : {std::string("3"), std::string(R"({"type":{},"data":{}})"), kUnknown}) {
        EXPECT_THAT([&] { FromJsonText<Bag>(R"({"best":)" + best + "}"); },
                    ThrowsMessage<FormatError>(HasSubstr("\"best\"")));
    }
}

}  // namespace
