#include "engine/os/SecretStore.h"

#include <fmt/core.h>

#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include "engine/core/StaticReset.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/os/Keyring.h"

namespace engine {
namespace {

std::shared_ptr<ISecretStore> givenKeyring;
const StaticReset reset{[] { givenKeyring.reset(); }};

std::shared_ptr<ISecretStore> FindKeyring() {
    return givenKeyring || Folders::HasUserRoot() ? givenKeyring : std::make_shared<Keyring>();
}

}  // namespace

SecretStore::SecretStore() : SecretStore(Folders::PersistentData(), FindKeyring()) {}

SecretStore::SecretStore(const std::filesystem::path& folder, std::shared_ptr<ISecretStore> keyring)
    : m_File(folder / ".secrets"), m_Keyring(std::move(keyring)) {}

void SecretStore::UseKeyring(std::shared_ptr<ISecretStore> keyring) {
    givenKeyring = std::move(keyring);
}

bool SecretStore::TryKeyring(auto use) {
    if (!m_Keyring || (m_HasKeyringFailed && !m_Keyring->HasComeBack())) return false;
    m_HasKeyringFailed = false;
    try {
        use(*m_Keyring);
        return true;
    } catch (const NoKeyringError&) {
        return false;
    } catch (const IOError& error) {
        Log::Warning(fmt::format("{}; secrets are kept in a private file instead", error.what()));
        m_HasKeyringFailed = true;
        return false;
    }
}

Secret SecretStore::Get(const std::string& name) {
    if (const Entries entries = ReadFile(); entries.contains(name)) return entries.at(name);
    Secret secret;
    const bool isKnown = TryKeyring([&](ISecretStore& keyring) { secret = keyring.Get(name); });
    if (!isKnown && m_Keyring) throw IOError("A secret is out of reach: it may be in the keyring");
    return secret;
}

void SecretStore::Set(const std::string& name, const Secret& secret) {
    Entries entries = ReadFile();
    const bool isKept = TryKeyring([&](ISecretStore& keyring) {
        MoveFileTo(keyring, entries);
        keyring.Set(name, secret);
    });
    if (isKept) return;
    entries[name] = secret;
    Files::WriteSafely(m_File, ToJsonText(entries, {.secrets = Secrets::Revealed}));
}

// Before anything newer goes there, which the file would beat: a full disk lets nobody change a file, but delete it.
void SecretStore::MoveFileTo(ISecretStore& keyring, const Entries& entries) {
    for (const auto& [name, secret] : entries) keyring.Set(name, secret);
    std::error_code failure;
    std::filesystem::remove(m_File, failure);
    if (failure) throw IOError("The file of secrets can't be deleted: " + failure.message());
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
