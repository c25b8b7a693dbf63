/*
 * Keeps each text as a preference named prefix plus key, and beside them an index of the keys in
 * one further preference. Reads go straight to the preferences, while m_LKeys answers which keys
 * there are. The index is written again whenever a key is added or deleted.
 */
#include "framework/persistence/DataPersistence.h"

#include <algorithm>

#include "engine/core/Strings.h"
#include "engine/files/Preferences.h"

namespace framework {
namespace {

using namespace engine;

constexpr const char* kIndexKey = "KEYS_DATA";

}  // namespace

DataPersistence::DataPersistence(std::string prefix) : m_Prefix(std::move(prefix)) {
    LoadKeys();
}

std::string DataPersistence::GetString(const std::string& key, const std::string& defaultValue) {
    return Preferences::GetString(Prefix(key), defaultValue);
}

bool DataPersistence::HasKey(const std::string& key) const {
    return Preferences::HasKey(Prefix(key));
}

void DataPersistence::SetString(const std::string& key, const std::string& value) {
    Preferences::SetString(Prefix(key), value);
    // Overwriting a known key leaves the index as it is, so only a new key costs a second write.
    if (std::ranges::find(m_LKeys, key) != m_LKeys.end()) return;
    m_LKeys.push_back(key);
    SaveKeys();
}

void DataPersistence::DeleteKey(const std::string& key) {
    if (!HasKey(key)) return;
    Preferences::DeleteKey(Prefix(key));
    std::erase(m_LKeys, key);
    SaveKeys();
}

void DataPersistence::DeleteAll() {
    Preferences::DeleteAll();
    m_LKeys.clear();
    // The index was itself a preference and went with the others, so an empty one is written back.
    SaveKeys();
}

void DataPersistence::LoadKeys() {
    m_LKeys = Split(Preferences::GetString(Prefix(kIndexKey)), '+');
    // "Gold+Name" gives two keys. Empty pieces are dropped, so an empty index gives no keys rather
    // than one without a name.
    std::erase(m_LKeys, "");
}

void DataPersistence::SaveKeys() const {
    Preferences::SetString(Prefix(kIndexKey), Join(m_LKeys, "+"));
}

}  // namespace framework
