/*
 * Keeps metadata as a plain list of pairs that is searched from the front, and reads single keys
 * out of whatever holds such a list. Add and Set both look for the key before they append, so a
 * key stands in the list once at most, and a search may stop at its first match. The named readers
 * go through one helper for text, and those for dates and numbers convert what it returns.
 */
#include "profiles/cloud/Metadata.h"

#include <fmt/core.h>

#include "engine/core/Errors.h"
#include "engine/core/Strings.h"

namespace profiles {
namespace {

namespace Field = Constants::MetadataField;

std::string Text(const IMetadataHolder& holder, std::string_view key) {
    return holder.Metadata().At(key).value_or("");
}

}  // namespace

MetadataMap::MetadataMap(std::initializer_list<Entry> entries) {
    // Going through Add means that a key given twice in the list throws here too.
    for (const auto& [key, value] : entries) Add(key, value);
}

// The pointer leads into the vector, so a later Add, Set or Remove may leave it dangling. A key
// without a value gives a pointer to an empty optional, not nullptr.
const MetadataMap::Value* MetadataMap::Find(std::string_view key) const {
    const auto found = std::ranges::find(m_Entries, key, &Entry::first);
    return found == m_Entries.end() ? nullptr : &found->second;
}

const MetadataMap::Value& MetadataMap::At(std::string_view key) const {
    if (const Value* value = Find(key)) return *value;
    throw engine::MissingKeyError(fmt::format("There is no metadata \"{}\"", key));
}

void MetadataMap::Add(std::string key, Value value) {
    if (Contains(key)) throw engine::ArgumentError(fmt::format("There is a metadata \"{}\" already", key));
    m_Entries.emplace_back(std::move(key), std::move(value));
}

void MetadataMap::Set(std::string key, Value value) {
    const auto found = std::ranges::find(m_Entries, key, &Entry::first);
    if (found == m_Entries.end()) {
        m_Entries.emplace_back(std::move(key), std::move(value));
    } else {
        // The value is replaced where it stands. Removing and appending it would change the order,
        // and with it the result of comparing two maps.
        found->second = std::move(value);
    }
}

void MetadataMap::Remove(std::string_view key) {
    // A key that isn't there changes nothing, and the other entries keep their order.
    std::erase_if(m_Entries, [key](const Entry& entry) { return entry.first == key; });
}

inline namespace MetadataHolderExtensions {

std::string GetIdentifier(const IMetadataHolder& holder) {
    return Text(holder, Field::Identifier);
}

std::string GetETag(const IMetadataHolder& holder) {
    return Text(holder, Field::ETag);
}

std::string GetMD5Hash(const IMetadataHolder& holder) {
    return Text(holder, Field::Md5Hash);
}

std::string GetContentLength(const IMetadataHolder& holder) {
    return Text(holder, Field::ContentLength);
}

std::string GetContentType(const IMetadataHolder& holder) {
    return Text(holder, Field::ContentType);
}

std::string GetLastModified(const IMetadataHolder& holder) {
    return Text(holder, Field::LastModified);
}

std::string GetCreatedOn(const IMetadataHolder& holder) {
    return Text(holder, Field::CreatedOn);
}

std::string GetFileName(const IMetadataHolder& holder) {
    return Text(holder, Field::FileName);
}

std::string GetContentMD5(const IMetadataHolder& holder) {
    return Text(holder, Field::ContentMD5);
}

std::string GetAppVersion(const IMetadataHolder& holder) {
    return Text(holder, Field::AppVersion);
}

DateTime GetCreatedOnDateTime(const IMetadataHolder& holder) {
    return CloudStorageUtility::DeserializeDateTime(GetCreatedOn(holder));
}

DateTime GetLastModifiedDateTime(const IMetadataHolder& holder) {
    return CloudStorageUtility::DeserializeDateTime(GetLastModified(holder));
}

// Takes the text of the key, trims it and drops one leading plus before parsing, so " +7 " gives
// 7. The error names the key but not the text that failed.
int GetInteger(const IMetadataHolder& holder, std::string_view key) {
    const std::string text = Text(holder, key);
    std::string_view digits = engine::Trim(text);
    // "+-7" keeps its plus, because without it the rest would be "-7" and could pass for a number.
    if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
    const std::optional<int> number = engine::ParseInt(digits);
    return number ? *number : throw engine::FormatError(fmt::format("The metadata \"{}\" is no whole number", key));
}

int GetDataFormatInt(const IMetadataHolder& holder) {
    return GetInteger(holder, Field::DataFormatInt);
}

int DataGeneration(const IMetadataHolder& holder) {
    return GetInteger(holder, Field::DataGeneration);
}

// Works on a copy, so the holder stays as it was; keys that the store doesn't manage keep their
// order and values.
MetadataMap GetUnmanagedMetadata(const IMetadataHolder& holder) {
    MetadataMap metadata = holder.Metadata();
    for (const std::string_view key : managedMetadataFields) metadata.Remove(key);
    return metadata;
}

}  // namespace MetadataHolderExtensions
}  // namespace profiles
