#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/JsonFwd.h"
#include "levels/LevelPrototype.h"

namespace levels {

// Reads typed fields from one JSON object of a level file, which must outlive it.
// A missing field or one of the wrong type raises an engine::FormatError that names the key.
// An optional field takes its default only when it is absent; texts may also be null.
class JsonLevelData {
public:
    // `name` says in errors what `object` should have been.
    JsonLevelData(const engine::Json& object, const char* name);

    int RequiredIntField(const char* key) const;
    // Not negative, and small enough to reckon with.
    int RequiredCountField(const char* key) const;
    bool RequiredBooleanField(const char* key) const;
    // Null reads as the empty text.
    std::string RequiredStringField(const char* key) const;
    const engine::Json& RequiredListObjectField(const char* key) const;

    int OptionalIntField(const char* key, int fallback) const;
    bool OptionalBooleanField(const char* key, bool fallback) const;
    // None when absent or null.
    std::optional<std::string> OptionalStringField(const char* key) const;

    // These make cards, in the current arena.
    std::vector<equation::StringPos> DecodeTerms(const char* key) const;
    std::vector<equation::StringPos> DecodeBestSolution() const;

    std::vector<std::string> DecodeDeck() const;
    std::vector<RuleInfo> DecodeRules() const;
    LevelPrototype::TimerData DecodeTimer() const;

private:
    const engine::Json* OptionalField(const char* key) const;
    const engine::Json& RequiredField(const char* key) const;

    const engine::Json& m_LevelData;
};

}  // namespace levels
