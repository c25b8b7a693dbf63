#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include "engine/core/Errors.h"
#include "engine/core/Secret.h"

namespace engine {

// Keeps secrets by name, away from the saves, and at once. An empty secret is the same as none.
// A failure is an IOError: one that can't be read now may still be there, and must not be taken for none.
class ISecretStore {
public:
    virtual ~ISecretStore() = default;

    virtual Secret Get(const std::string& name) = 0;
    virtual void Set(const std::string& name, const Secret& secret) = 0;
    void Remove(const std::string& name) { Set(name, {}); }
    // For a keyring that has failed: whether somebody has unlocked it since, or allowed its use.
    virtual bool HasComeBack() { return false; }
    // For a store that tries again: whether the last Set of that name has worked by now.
    virtual bool IsKept(const std::string& /*name*/) const { return true; }
};

// From a Set: it answers, and has no place for what is new.
ENGINE_ERROR_KIND(NoKeyringError, IOError);

// The user's store: a keyring until that has failed, and then a file that only the user can read until it has come
// back. An entry of the file is newer than the keyring's and beats it; an empty one says that the secret was removed.
// All of them move into a keyring that has come back, at the next Set. What neither can tell is out of reach until
// then: ask again, which costs nothing. The file's name begins with a dot, which keeps it out of a diagnostics report.
class SecretStore : public ISecretStore {
public:
    // In the data folder, with the desktop's keyring. Under `--data` and in tests the keyring is never asked.
    SecretStore();
    // `keyring` may be none.
    SecretStore(const std::filesystem::path& folder, std::shared_ptr<ISecretStore> keyring);

    // For all stores that are made from then on, in place of the desktop's.
    static void UseKeyring(std::shared_ptr<ISecretStore> keyring);

    Secret Get(const std::string& name) override;
    void Set(const std::string& name, const Secret& secret) override;

private:
    using Entries = std::map<std::string, Secret>;

    // Whether it has worked.
    bool TryKeyring(auto use);
    void MoveFileTo(ISecretStore& keyring, const Entries& entries);
    Entries ReadFile() const;

    std::filesystem::path m_File;
    std::shared_ptr<ISecretStore> m_Keyring;
    bool m_HasKeyringFailed = false;
};

}  // namespace engine
