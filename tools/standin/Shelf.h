#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <utility>

#include "engine/core/Crypto.h"
#include "engine/core/Record.h"
#include "engine/files/Files.h"
#include "standin/Service.h"

namespace standin {

// A service's records by name, each in a file of its own under the setting's folder.
// The file is called after a digest, so no name that a caller sends can lead anywhere else.
template <class Item>
class Shelf {
public:
    Shelf(const Setting& setting, const std::string& name)
        : m_Folder(setting.folder.empty() ? "" : setting.folder / name) {
        if (!std::filesystem::is_directory(m_Folder)) return;
        for (const std::filesystem::path& file : std::filesystem::directory_iterator(m_Folder)) {
            if (file.extension() != ".json") continue;
            Entry entry = engine::FromJsonText<Entry>(engine::Files::Read(file));
            m_Items[entry.name] = std::move(entry.item);
        }
    }

    const Item* Find(const std::string& name) const {
        const auto found = m_Items.find(name);
        return found == m_Items.end() ? nullptr : &found->second;
    }
    // Calls `visit(rest of the name, item)` for each whose name begins so.
    void ForEach(const std::string& prefix, auto visit) const {
        for (auto at = m_Items.lower_bound(prefix); at != m_Items.end() && at->first.starts_with(prefix); ++at) {
            visit(at->first.substr(prefix.size()), at->second);
        }
    }

    const Item& Put(const std::string& name, Item item) {
        if (!m_Folder.empty()) engine::Files::WriteSafely(FileOf(name), engine::ToJsonText(Entry{name, item}));
        return m_Items[name] = std::move(item);
    }
    void Remove(const std::string& name) {
        if (!m_Folder.empty()) std::filesystem::remove(FileOf(name));
        m_Items.erase(name);
    }

private:
    struct Entry {
        std::string name;
        Item item{};
        ENGINE_FIELDS(name, item)
    };

    std::filesystem::path FileOf(const std::string& name) const {
        return m_Folder / (engine::Crypto::ToHex(engine::Crypto::Sha256(name)) + ".json");
    }

    std::filesystem::path m_Folder;
    std::map<std::string, Item> m_Items;
};

}  // namespace standin
