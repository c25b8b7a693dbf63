#pragma once

#include <array>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "profiles/cloud/Constants.h"
#include "profiles/cloud/DateTime.h"

namespace profiles {

// The texts that describe a file, in the order in which they were added; two maps are equal only in the same order.
// A key may stand without a value: the store was asked, and didn't say.
class MetadataMap {
public:
    using Value = std::optional<std::string>;
    using Entry = std::pair<std::string, Value>;

    MetadataMap() = default;
    MetadataMap(std::initializer_list<Entry> entries);

    bool Contains(std::string_view key) const { return Find(key); }
    // None for a missing key.
    const Value* Find(std::string_view key) const;
    // A missing key is a MissingKeyError.
    const Value& At(std::string_view key) const;
    std::size_t size() const { return m_Entries.size(); }
    auto begin() const { return m_Entries.begin(); }
    auto end() const { return m_Entries.end(); }
    bool operator==(const MetadataMap&) const = default;

    // A key that is there already is an ArgumentError.
    void Add(std::string key, Value value);
    // A key that is there already keeps its place.
    void Set(std::string key, Value value);
    void Remove(std::string_view key);

private:
    std::vector<Entry> m_Entries;
};

// Whatever has metadata: an answer of the store, a commit.
class IMetadataHolder {
public:
    virtual ~IMetadataHolder() = default;
    virtual const MetadataMap& Metadata() const = 0;
};

// One that simply keeps its map.
class MetadataHolder : public IMetadataHolder {
public:
    explicit MetadataHolder(MetadataMap metadata = {}) : m_Metadata(std::move(metadata)) {}

    const MetadataMap& Metadata() const override { return m_Metadata; }
    MetadataMap& Metadata() { return m_Metadata; }

private:
    MetadataMap m_Metadata;
};

// Readers of one key. A missing key is a MissingKeyError. A key without a value reads as the empty text, and so as a
// number or a date it is a FormatError.
inline namespace MetadataHolderExtensions {

std::string GetIdentifier(const IMetadataHolder& holder);
std::string GetETag(const IMetadataHolder& holder);
std::string GetMD5Hash(const IMetadataHolder& holder);
std::string GetContentLength(const IMetadataHolder& holder);
std::string GetContentType(const IMetadataHolder& holder);
std::string GetLastModified(const IMetadataHolder& holder);
std::string GetCreatedOn(const IMetadataHolder& holder);
DateTime GetCreatedOnDateTime(const IMetadataHolder& holder);
DateTime GetLastModifiedDateTime(const IMetadataHolder& holder);
std::string GetFileName(const IMetadataHolder& holder);
std::string GetContentMD5(const IMetadataHolder& holder);
std::string GetAppVersion(const IMetadataHolder& holder);
int GetInteger(const IMetadataHolder& holder, std::string_view key);
int GetDataFormatInt(const IMetadataHolder& holder);
int DataGeneration(const IMetadataHolder& holder);

// The store keeps these itself, so nobody uploads them.
inline constexpr std::array<std::string_view, 2> managedMetadataFields{Constants::MetadataField::CreatedOn,
                                                                       Constants::MetadataField::LastModified};

MetadataMap GetUnmanagedMetadata(const IMetadataHolder& holder);

template <class Holder>
Holder& CleanManagedMetadataFields(Holder& holder) {
    holder.Metadata() = GetUnmanagedMetadata(holder);
    return holder;
}

}  // namespace MetadataHolderExtensions
}  // namespace profiles
