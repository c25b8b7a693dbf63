#pragma once

#include <list>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Errors.h"
#include "framework/localization/LocalizationBundle.h"

namespace framework {

// The entries of one kind of value for one locale, found by key and listed in the order in which they came.
// A key that it holds already is an ArgumentError, an entry of another kind an InvalidCastError.
template <class T>
class LocalizationRepository {
public:
    LocalizationRepository() = default;
    LocalizationRepository(const LocalizationRepository&) = delete;

    ValueType GetLocalizationType() const { return ValueTypeOf<T>(); }
    bool ContainsKey(std::string_view key) const { return m_ByKey.contains(key); }
    // None for an unknown key.
    const Localization<T>* GetLocalization(std::string_view key) const {
        const auto found = m_ByKey.find(key);
        return found == m_ByKey.end() ? nullptr : &*found->second;
    }
    // The empty value for an unknown key.
    T Get(std::string_view key) const {
        const Localization<T>* entry = GetLocalization(key);
        return entry ? entry->Resource() : T{};
    }
    std::vector<std::string> Keys() const {
        std::vector<std::string> keys;
        for (const auto& entry : m_Entries) keys.push_back(entry.Key());
        return keys;
    }
    auto begin() const { return m_Entries.begin(); }
    auto end() const { return m_Entries.end(); }

    void Add(const ILocalization& entry) {
        const Localization<T>& typed = Typed(entry);
        if (ContainsKey(entry.Key())) throw engine::ArgumentError("The key " + entry.Key() + " was already added");
        const auto added = m_Entries.insert(m_Entries.end(), typed);
        m_ByKey.emplace(added->Key(), added);
    }
    void Remove(const ILocalization& entry) { Remove(Typed(entry).Key()); }
    void Remove(std::string_view key) {
        if (const auto node = m_ByKey.extract(key)) m_Entries.erase(node.mapped());
    }

private:
    static const Localization<T>& Typed(const ILocalization& entry) {
        if (const auto* typed = dynamic_cast<const Localization<T>*>(&entry)) return *typed;
        throw engine::InvalidCastError("The entry " + entry.Key() + " is no " + std::string(kValueName<T>));
    }

    std::list<Localization<T>> m_Entries;
    // Its keys are those of the entries, not copies.
    std::unordered_map<std::string_view, typename std::list<Localization<T>>::iterator> m_ByKey;
};

}  // namespace framework
