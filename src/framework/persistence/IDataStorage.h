/*
 * Declares the part of a key-value store that deals in plain texts; IFullDataStorage builds on it
 * with live objects, a change event, and explicit saving and loading.
 */
#pragma once

#include <string>
#include <vector>

namespace framework {

// A store of texts by key.
class IDataStorage {
public:
    virtual ~IDataStorage() = default;

    virtual void SetString(const std::string& key, const std::string& value) = 0;
    virtual std::string GetString(const std::string& key, const std::string& defaultValue) = 0;
    virtual bool HasKey(const std::string& key) const = 0;
    virtual void DeleteKey(const std::string& key) = 0;
    virtual void DeleteAll() = 0;
    virtual std::vector<std::string> GetAllKeys() const = 0;
};

}  // namespace framework
