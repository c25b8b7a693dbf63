#pragma once

#include <string>
#include <vector>

#include "framework/persistence/IDataStorage.h"

namespace framework {

// A store of texts inside the program's preferences. Several live side by side, each under its own prefix
// and with an index of its own keys, which it reads once, when it is made.
class DataPersistence : public IDataStorage {
public:
    explicit DataPersistence(std::string prefix);

    std::string GetString(const std::string& key, const std::string& defaultValue) override;
    bool HasKey(const std::string& key) const override;
    std::vector<std::string> GetAllKeys() const override { return m_LKeys; }

    void SetString(const std::string& key, const std::string& value) override;
    void DeleteKey(const std::string& key) override;
    // Deletes every preference of the program, also those of the other prefixes: a fresh start relies on that.
    void DeleteAll() override;

private:
    std::string Prefix(const std::string& key) const { return m_Prefix + key; }
    void LoadKeys();
    void SaveKeys() const;

    std::string m_Prefix;
    std::vector<std::string> m_LKeys;
};

}  // namespace framework
