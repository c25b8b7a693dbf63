/*
 * Checks and converts the fields of one JSON object of a level file. Each public reader fetches
 * its value through RequiredField or OptionalField and passes it to a helper that tests the type
 * before converting, so bad data ends in a FormatError. The decoders for terms, rules and the
 * timer wrap each nested object in a JsonLevelData of its own and so apply the same checks one
 * level down. The object is held by reference, and nothing is cached.
 */
#include "levels/JsonLevelData.h"

#include <fmt/format.h>

#include <cstdint>
#include <utility>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "equation/text/CardDecoder.h"

namespace levels {

using engine::FormatError;
using engine::Json;
using equation::StringPos;

namespace {

[[noreturn]] void FailOnType(const Json& value, const char* key, const char* type) {
    throw FormatError(fmt::format("Expected {} of type {} but was {}", key, type, value.type_name()));
}

int AsInt(const Json& value, const char* key) {
    // The unsigned case comes first because the library also counts unsigned numbers as integers.
    // Read as a signed 64-bit value, 18446744073709551615 would turn into -1 and pass the range
    // test. A number with a fraction part, even 3.0, is neither and is refused.
    const bool fits = value.is_number_unsigned()
                          ? std::in_range<int>(value.get<std::uint64_t>())
                          : value.is_number_integer() && std::in_range<int>(value.get<std::int64_t>());
    if (!fits) {
        throw FormatError(fmt::format("Expected {} of type int", key));
    }
    return value.get<int>();
}

// Both bounds are allowed values.
int Within(int value, int least, int most, const char* key) {
    if (value < least || value > most) {
        throw FormatError(fmt::format("Expected {} from {} to {}", key, least, most));
    }
    return value;
}

bool AsBool(const Json& value, const char* key) {
    if (!value.is_boolean()) {
        FailOnType(value, key, "bool");
    }
    return value.get<bool>();
}

std::optional<std::string> AsString(const Json& value, const char* key) {
    // Null is no type error here: it becomes an empty optional, and each caller decides what that
    // means.
    if (value.is_null()) {
        return std::nullopt;
    }
    if (!value.is_string()) {
        FailOnType(value, key, "String");
    }
    return value.get<std::string>();
}

std::vector<std::string> AsStrings(const Json& list, const char* name) {
    std::vector<std::string> texts;
    for (const Json& element : list) {
        // Unlike a single text field, a null inside the list is an error.
        if (!element.is_string()) {
            throw FormatError(fmt::format("Expected {} of type array of string", name));
        }
        texts.push_back(element.get<std::string>());
    }
    return texts;
}

engine::Vector2 AsPosition(const Json& list) {
    // Elements after the second are ignored, but both of the first two must be whole numbers.
    if (list.size() < 2) {
        throw FormatError("Expected position of two integers");
    }
    // Ten screens away. What is drawn from card to card costs memory by its length.
    constexpr int kFarthest = 10'000;
    const auto coordinate = [](const Json& value) {
        return static_cast<float>(Within(AsInt(value, "position"), -kFarthest, kFarthest, "position"));
    };
    return {coordinate(list[0]), coordinate(list[1])};
}

// Keeps the source text next to the card and the sign that were decoded from it.
StringPos DecodeTerm(const std::string& text, engine::Vector2 position) {
    const auto [card, isPositiv] = equation::CardDecoder::Decode(text);
    return {text, position, isPositiv, card};
}

}  // namespace

JsonLevelData::JsonLevelData(const Json& object, const char* name) : m_LevelData(object) {
    // The later find calls rely on this check, as they look keys up in an object.
    if (!object.is_object()) {
        FailOnType(object, name, "object");
    }
}

// A null pointer means the key is absent. A key that holds JSON null still gives a pointer, so the
// callers must handle that case.
const Json* JsonLevelData::OptionalField(const char* key) const {
    const auto found = m_LevelData.find(key);
    return found == m_LevelData.end() ? nullptr : &*found;
}

const Json& JsonLevelData::RequiredField(const char* key) const {
    const Json* value = OptionalField(key);
    if (!value) {
        throw FormatError(fmt::format("Missing {}", key));
    }
    return *value;
}

int JsonLevelData::RequiredIntField(const char* key) const {
    return AsInt(RequiredField(key), key);
}

int JsonLevelData::RequiredCountField(const char* key) const {
    constexpr int kMost = 10'000;
    // The type is checked first, then the range: 10000 passes, while 10001 and -1 raise an error.
    return Within(RequiredIntField(key), 0, kMost, key);
}

bool JsonLevelData::RequiredBooleanField(const char* key) const {
    return AsBool(RequiredField(key), key);
}

std::string JsonLevelData::RequiredStringField(const char* key) const {
    return AsString(RequiredField(key), key).value_or("");
}

const Json& JsonLevelData::RequiredListObjectField(const char* key) const {
    const Json& value = RequiredField(key);
    // Null is reported as missing, like an absent key, instead of as a wrong type.
    if (value.is_null()) {
        throw FormatError(fmt::format("Missing {}", key));
    }
    if (!value.is_array()) {
        FailOnType(value, key, "List<object>");
    }
    // The reference leads into the JSON that this reader was built on, and is valid only as long
    // as that is.
    return value;
}

int JsonLevelData::OptionalIntField(const char* key, int fallback) const {
    const Json* value = OptionalField(key);
    // The fallback covers only an absent key; a null value goes on to AsInt and raises an error.
    return value ? AsInt(*value, key) : fallback;
}

bool JsonLevelData::OptionalBooleanField(const char* key, bool fallback) const {
    const Json* value = OptionalField(key);
    return value ? AsBool(*value, key) : fallback;
}

std::optional<std::string> JsonLevelData::OptionalStringField(const char* key) const {
    const Json* value = OptionalField(key);
    return value ? AsString(*value, key) : std::nullopt;
}

std::vector<StringPos> JsonLevelData::DecodeTerms(const char* key) const {
    std::vector<StringPos> terms;
    for (const Json& element : RequiredListObjectField(key)) {
        // Wrapping the element first refuses one that is no object, before its fields are looked
        // up.
        const JsonLevelData term{element, "term"};
        const std::string text = term.RequiredStringField("elt");
        terms.push_back(DecodeTerm(text, AsPosition(term.RequiredListObjectField("position"))));
    }
    return terms;
}

std::vector<StringPos> JsonLevelData::DecodeBestSolution() const {
    std::vector<StringPos> terms;
    for (const std::string& text : AsStrings(RequiredListObjectField("bestSolution"), "BestSolution")) {
        // The solution lists texts only, so its terms get a default position.
        terms.push_back(DecodeTerm(text, {}));
    }
    return terms;
}

std::vector<std::string> JsonLevelData::DecodeDeck() const {
    return AsStrings(RequiredListObjectField("deck"), "deck");
}

std::vector<RuleInfo> JsonLevelData::DecodeRules() const {
    std::vector<RuleInfo> rules;
    for (const Json& element : RequiredListObjectField("rules")) {
        const JsonLevelData rule{element, "rule"};
        std::string name = rule.RequiredStringField("name");
        const std::string config = rule.RequiredStringField("config");
        // The config text sets both flags: "" gives a rule that is not used, "auto" one that is
        // used and automatic, and any other text one that is used but not automatic.
        rules.push_back({.m_Txt = std::move(name), .m_Used = !config.empty(), .m_Auto = config == "auto"});
    }
    return rules;
}

LevelPrototype::TimerData JsonLevelData::DecodeTimer() const {
    const Json* value = OptionalField("timer");
    // A level without a timer may leave the key out or set it to null. Once there is an object,
    // both of its fields are required.
    if (!value || value->is_null()) {
        return {.m_InUse = false, .m_TimeMax = -1, .m_IsVisible = false};
    }
    const JsonLevelData timer{*value, "timer"};
    return {.m_InUse = true,
            .m_TimeMax = timer.RequiredIntField("duration"),
            .m_IsVisible = timer.RequiredBooleanField("visible")};
}

}  // namespace levels
