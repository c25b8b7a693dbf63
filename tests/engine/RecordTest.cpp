/*
 * Checks how structs become JSON text and come back. A struct lists its fields once, by macro or
 * in a Fields method, and FromJsonText and ToJsonText both go by that list. Reading keeps defaults
 * where a value is missing and names the path of a field that is wrong, while WriteOptions decide
 * about unset fields and secrets.
 */
#include "engine/core/Record.h"

#include <fmt/core.h>
#include <gmock/gmock.h>

#include <map>

#include "engine/core/Errors.h"

namespace {

using namespace engine;
using namespace testing;

// Checked by the compiler: a Secret can neither be formatted into a message nor turned into a
// string by accident.
static_assert(!fmt::is_formattable<Secret>::value && !std::is_constructible_v<std::string, Secret>);

// Has no NamesOf, so it is written as its number. Its base of one byte limits what can be read:
// 256 is refused below.
enum class Colour : std::uint8_t { Red, Blue = 7 };
enum class Role { Pupil, Teacher };

// The argument has no name because its type alone picks the right overload. With it, Role is
// written as text.
EnumNames<Role> NamesOf(Role) {
    return {{Role::Pupil, "pupil"}, {Role::Teacher, "teacher"}};
}

struct Group {
    std::string name = "new";
    // A group holds groups, so reading and writing have to work at any depth.
    std::vector<Group> parts;
    ENGINE_FIELDS(name, parts)
};

// Most defaults differ from zero, so that a field which was left alone can be told from one that
// was cleared.
struct User {
    std::int64_t userId = -1;
    std::uint64_t avatarCRC = 0;
    int age = 7;
    float volume = 0.5f;
    Colour colour = Colour::Red;
    Role role = Role::Pupil;
    std::vector<bool> won{true};
    std::map<std::string, std::vector<int>> stars;
    Group mainGroup;
    // Names are turned to snake case, and a run of capitals stays one word: avatarCRC becomes
    // avatar_crc.
    ENGINE_SNAKE_CASE_FIELDS(userId, avatarCRC, age, volume, colour, role, won, stars, mainGroup)
};

struct Login : Group {
    std::optional<std::string> hint;
    std::optional<std::vector<int>> ids;
    Secret token;

    void Fields(FieldList& field) {
        // The fields of the base go first, and are written first. Listing by hand also allows
        // names such as "login-hint", which no C++ field can have.
        Group::Fields(field);
        field("login-hint", hint);
        field("ids", ids);
        field("Token", token);
    }
};

TEST(Record, EveryKindComesBackAsItWent) {
    // Holds the lowest signed and the highest unsigned number of 64 bits, which would lose digits
    // on the way through a double. The fields stand in the order of the struct, as the text is
    // compared whole at the end.
    const std::string text =
        R"({"user_id":-9223372036854775808,"avatar_crc":18446744073709551615,"age":9,"volume":0.25,"colour":7,)"
        R"("role":"teacher","won":[false,true],"stars":{"a":[1,2],"b":[]},)"
        R"("main_group":{"name":"Åse","parts":[{"name":"x","parts":[]}]}})";
    const auto user = FromJsonText<User>(text);
    EXPECT_EQ(user.userId, INT64_MIN);
    EXPECT_EQ(user.colour, Colour::Blue);
    EXPECT_EQ(user.role, Role::Teacher);
    EXPECT_EQ(user.mainGroup.parts.at(0).name, "x");
    EXPECT_EQ(ToJsonText(user), text);
}

TEST(Record, WhatIsMissingOrNullKeepsItsDefaultAndUnknownNamesAreOnlyReported) {
    std::vector<std::string> unknown;
    // A null in the list still makes a User, with all its defaults. 12.0 is taken for an int since
    // it has no fraction.
    const auto users = FromJsonText<std::vector<User>>(
        R"([null, {"age": null, "won": null, "main_group": {"nmae": 1}, "later": {"a": []}}, {"age": 12.0}])",
        {.onUnknown = [&](const std::string& path) { unknown.push_back(path); }});
    EXPECT_EQ(ToJsonText(users), ToJsonText(std::vector<User>{{}, {}, {.age = 12}}));
    EXPECT_THAT(unknown, ElementsAre("[1].main_group.nmae", "[1].later"));
}

TEST(Record, AWrongKindNamesTheFieldAndNeverTheValue) {
    // "hush" stands wherever a value could leak into a message, even as the key of a map, which is
    // why the path there says [*]. The numbers lie just outside their range, such as 2147483648
    // for an int.
    const std::pair<const char*, const char*> cases[] = {
        {R"("hush")", "The document should be an object"},
        {R"({"age": "hush)", "Invalid JSON"},
        {R"({"age": "hush"})", R"("age" should be a whole number)"},
        {R"({"age": 1.5})", R"("age")"},
        {R"({"age": true})", R"("age")"},
        {R"({"age": 2147483648})", R"("age")"},
        {R"({"age": -2147483649})", R"("age")"},
        {R"({"user_id": 9223372036854775808})", R"("user_id")"},
        {R"({"user_id": -9223372036854775809})", R"("user_id")"},
        {R"({"avatar_crc": -1})", R"("avatar_crc")"},
        {R"({"volume": 1e300})", R"("volume")"},
        {R"({"volume": "hush"})", R"("volume")"},
        {R"({"colour": 256})", R"("colour")"},
        {R"({"role": "hush"})", R"("role" should be a known name)"},
        {R"({"won": {"hush": true}})", R"("won" should be a list)"},
        {R"({"won": [true, 0]})", R"("won[1]")"},
        {R"({"stars": []})", R"("stars" should be an object)"},
        {R"({"stars": {"hush": ["hush"]}})", R"("stars[*][0]")"},
        {R"({"main_group": {"parts": [{"name": 3}]}})", R"("main_group.parts[0].name" should be a text)"},
    };
    for (const auto& [text, complaint] : cases) {
        EXPECT_THAT([&] { FromJsonText<User>(text); },
                    ThrowsMessage<FormatError>(AllOf(HasSubstr(complaint), Not(HasSubstr("hush")))))
            << text;
    }
}

TEST(Record, TheCallerSaysWhatBecomesOfUnsetFieldsAndSecrets) {
    // Only the secret is set, so both optional fields are unset and the name is "new".
    const auto login = FromJsonText<Login>(R"({"Token": "hush"})");
    const std::pair<WriteOptions, std::string> cases[] = {
        {{}, R"(,"login-hint":null,"ids":null})"},
        {{.unset = Unset::Empty}, R"(,"login-hint":"","ids":[]})"},
        {{.unset = Unset::LeftOut}, "}"},
        {{.unset = Unset::LeftOut, .secrets = Secrets::Revealed}, R"(,"Token":"hush"})"},
    };
    // All cases begin with the fields of Group, so the table holds just what follows them. A
    // secret that is not revealed is left out together with its name.
    for (const auto& [options, rest] : cases) {
        EXPECT_EQ(ToJsonText(login, options), R"({"name":"new","parts":[])" + rest);
    }
    // An item of a list has no name to leave out with it, so null takes the place of the secret.
    EXPECT_EQ(ToJsonText(std::vector{login.token}), "[null]");
}

TEST(Record, ABrokenCharacterDoesNotStopTheWriting) {
    // The byte 0xff cannot occur in UTF-8. It is replaced by U+FFFD, and the rest is written as
    // usual.
    EXPECT_EQ(ToJsonText(Group{.name = "a\xff"}), "{\"name\":\"a\uFFFD\",\"parts\":[]}");
}

}  // namespace
