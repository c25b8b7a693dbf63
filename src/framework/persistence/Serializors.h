#pragma once

#include <string>
#include <string_view>

#include "engine/core/JsonFwd.h"

namespace framework {

// Turns a document into text and back. A text that cannot be read is a FormatError, which never quotes it.
class ISerializor {
public:
    virtual ~ISerializor() = default;

    virtual std::string Serialize(const engine::Json& document) const = 0;
    virtual engine::Json Deserialize(std::string_view text) const = 0;
};

// Compact JSON, the form of every store file.
class JsonUtilitySerializor : public ISerializor {
public:
    std::string Serialize(const engine::Json& document) const override;
    engine::Json Deserialize(std::string_view text) const override;
};

// JSON for texts other than store files. It can indent, and logs a failure before passing it on.
class JsonSerializor : public ISerializor {
public:
    bool IndentSerialization = false;

    std::string Serialize(const engine::Json& document) const override;
    engine::Json Deserialize(std::string_view text) const override;
};

}  // namespace framework
