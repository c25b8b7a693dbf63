#pragma once

#include "engine/core/Guarded.h"
#include "engine/os/SecretStore.h"

namespace hub {

// Secrets that never stop the hub: one that can't be read is none, and a failed write is only logged.
class QuietSecretStore : public engine::ISecretStore {
public:
    // It must outlive this.
    explicit QuietSecretStore(engine::ISecretStore& store) : m_Store(store) {}

    engine::Secret Get(const std::string& name) override {
        engine::Secret secret;
        engine::Guarded("reading a secret", [&] { secret = m_Store.Get(name); });
        return secret;
    }
    void Set(const std::string& name, const engine::Secret& secret) override {
        engine::Guarded("keeping a secret", [&] { m_Store.Set(name, secret); });
    }

private:
    engine::ISecretStore& m_Store;
};

}  // namespace hub
