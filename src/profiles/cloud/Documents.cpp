/*
 * Turns the cloud's JSON texts into result types, and metadata, lists and updates back into JSON.
 * Each reader parses the whole text first and then takes members out through small helpers, which
 * check the kind of a value before it is used and name the member at fault. Metadata passes
 * through one conversion in each direction, so a key without a value survives the trip as null.
 * The readers of a single file lower the letter case of its metadata keys; the list reader lowers
 * the paths instead and leaves the keys as they came.
 */
#include "profiles/cloud/Documents.h"

#include <fmt/core.h>

#include "engine/core/Crypto.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"

namespace profiles {
namespace {

using namespace engine;

[[noreturn]] void Reject(std::string_view what, std::string_view why) {
    throw FormatError(fmt::format("The cloud's answer can't be used: {} {}", what, why));
}

const Json& AsObject(const Json& value, std::string_view what) {
    if (!value.is_object()) Reject(what, "is no object");
    return value;
}

const std::string& AsText(const Json& value, std::string_view what) {
    if (!value.is_string()) Reject(what, "is no text");
    return value.get_ref<const std::string&>();
}

// Goes through the members in turn and takes the first whose name matches. A member that holds
// null is found too; nullptr means that there is none. The pointer leads into the document, so it
// must not outlive it.
const Json* FindMember(const Json& document, std::string_view name) {
    for (const auto& [each, value] : AsObject(document, "it").items()) {
        if (EqualsIgnoreCase(each, name)) return &value;
    }
    return nullptr;
}

const Json& Member(const Json& document, std::string_view name) {
    const Json* const member = FindMember(document, name);
    if (!member) Reject(name, "is missing");
    return *member;
}

// Metadata holds only texts, so a number or a boolean is kept in its JSON spelling: 42 becomes
// "42" and true becomes "true". Arrays and objects are rejected.
MetadataMap::Value ValueOf(const Json& value) {
    if (value.is_null()) return std::nullopt;
    return value.is_number() || value.is_boolean() ? value.dump() : AsText(value, "a value of the metadata");
}

MetadataMap LowerCasedMetadataOf(const Json& document) {
    MetadataMap metadata;
    for (const auto& [key, value] : AsObject(Member(document, "metadata"), "metadata").items()) {
        // Add refuses a second key, so "ETag" beside "etag" in one answer is an ArgumentError.
        metadata.Add(ToLower(key), ValueOf(value));
    }
    return metadata;
}

Json ToJson(const MetadataMap& metadata) {
    Json object = Json::object();
    for (const auto& [key, value] : metadata) object[key] = value ? Json(*value) : Json();
    return object;
}

}  // namespace

SasResult SasResultConverter::Read(std::string_view text) {
    const Json document = ParseJson(text);
    const Json* const token = FindMember(document, "Token");
    // A missing Token and a null one both give an empty secret; a Token of another kind than text
    // is rejected.
    return {Secret(token && !token->is_null() ? AsText(*token, "Token") : "")};
}

MetadataListResult ListResultConverter::Read(std::string_view text) {
    const Json document = ParseJson(text);
    MetadataListResult list;
    for (const auto& [path, file] : AsObject(Member(document, "inventory"), "inventory").items()) {
        MetadataMap metadata;
        for (const auto& [key, value] : AsObject(file, "a file").items()) metadata.Add(key, ValueOf(value));
        // The paths "A/Save" and "a/save" both become "a/save". The second emplace then inserts
        // nothing and reports false, and the whole list fails rather than lose one of the files.
        if (!list.Inventory.emplace(ToLower(path), std::move(metadata)).second) {
            throw ArgumentError("The cloud lists two files whose paths differ only in letter case");
        }
    }
    return list;
}

ReadResult ReadResultConverter::Read(std::string_view text) {
    // Only its length: it is a child's saved game, and log files are uploaded.
    Log::Info(fmt::format("Received a document of {} bytes", text.size()));
    const Json document = ParseJson(text);
    return {Crypto::FromBase64(AsText(Member(document, "file"), "file")), LowerCasedMetadataOf(document)};
}

UpdateResult UpdateResultConverter::Read(std::string_view text) {
    const Json document = ParseJson(text);
    return {AsText(Member(document, "pathtoresource"), "pathtoresource"), LowerCasedMetadataOf(document)};
}

MetadataResult MetadataResultConverter::Read(std::string_view text) {
    const Json document = ParseJson(text);
    MetadataResult result;
    // Here the whole document is the metadata, with no "metadata" member around it. Set lets the
    // later of two keys that differ only in case win, where the other readers would throw.
    for (const auto& [key, value] : AsObject(document, "it").items())
        result.Metadata().Set(ToLower(key), ValueOf(value));
    return result;
}

std::string ToJsonText(const MetadataMap& metadata) {
    return engine::ToJsonText(ToJson(metadata));
}

std::string ToJsonText(const MetadataListResult& list) {
    Json files = Json::object();
    for (const auto& [path, file] : list.Inventory) files[path] = ToJson(file.Metadata());
    return engine::ToJsonText(files);
}

std::string ToJsonText(const UpdateRequest& update) {
    // The identifier goes out under two names. Without metadata, value() throws
    // std::bad_optional_access before anything is built.
    return engine::ToJsonText(Json{{"File", Crypto::ToBase64(update.File)},
                                   {"Metadata", ToJson(update.Metadata.value())},
                                   {"Md5HashOfFileToReplace", update.Identifier},
                                   {"Identifier", update.Identifier}});
}

}  // namespace profiles
