#include "engine/os/SecretStore.h"

#include <fmt/core.h>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/os/Keyring.h"

namespace engine {

SecretStore::SecretStore()
    : SecretStore(Folders::PersistentData(), Folders::HasUserRoot() ? nullptr : std::make_unique<Keyring>()) {}

SecretStore::SecretStore(const std::filesystem::path& folder, std::unique_ptr<ISecretStore> keyring)
    : m_File(folder / ".secrets"), m_Keyring(std::move(keyring)) {}

bool SecretStore::TryKeyring(auto use) {
    if (!m_Keyring) return false;
    try {
        use(*m_Keyring);
        return true;
    } catch (const IOError& error) {
        Log::Warning(fmt::format("{}; secrets are kept in a private file instead", error.what()));
        m_Keyring.reset();
        return false;
    }
}

Secret SecretStore::Get(const std::string& name) {
    if (const Entries entries = ReadFile(); entries.contains(name)) return entries.at(name);
    Secret secret;
    TryKeyring([&](ISecretStore& keyring) { secret = keyring.Get(name); });
    return secret;
}

void SecretStore::Set(const std::string& name, const Secret& secret) {
    Entries entries = ReadFile();
    if (!TryKeyring([&](ISecretStore& keyring) { keyring.Set(name, secret); })) {
        entries[name] = secret;
    } else if (entries.erase(name) == 0) {
        return;
    }
    Files::WriteSafely(m_File, ToJsonText(entries, {.secrets = Secrets::Revealed}));
}

SecretStore::Entries SecretStore::ReadFile() const {
    try {
        return FromJsonText<Entries>(Files::Read(m_File));
    } catch (const FileNotFoundError&) {
    } catch (const FolderNotFoundError&) {
    } catch (const FormatError& error) {
        // No copy is set aside: a login brings it all back, and secrets should lie in one place only.
        Log::Warning(fmt::format("The file of secrets can't be read: {}", error.what()));
    }
    return {};
}

}  // namespace engine
