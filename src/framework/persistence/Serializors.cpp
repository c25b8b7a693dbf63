#include "framework/persistence/Serializors.h"

#include <fmt/core.h>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace framework {
namespace {

using namespace engine;

constexpr int kCompact = -1;
constexpr int kIndented = 2;

// One broken character in a name must not keep a whole store from being saved.
std::string Dump(const Json& document, int indent) {
    return document.dump(indent, ' ', false, Json::error_handler_t::replace);
}

}  // namespace

std::string JsonUtilitySerializor::Serialize(const Json& document) const {
    return Dump(document, kCompact);
}

Json JsonUtilitySerializor::Deserialize(std::string_view text) const {
    return ParseJson(text);
}

std::string JsonSerializor::Serialize(const Json& document) const {
    return Dump(document, IndentSerialization ? kIndented : kCompact);
}

Json JsonSerializor::Deserialize(std::string_view text) const {
    try {
        return ParseJson(text);
    } catch (const FormatError& error) {
        // Only the length: the text may be a login session, and the log gets uploaded.
        Log::Error(fmt::format("Deserialization exception : Data : {} bytes {}", text.size(), error.what()));
        throw;
    }
}

}  // namespace framework
