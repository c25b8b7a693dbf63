#pragma once

#include "engine/core/Guarded.h"
#include "engine/os/SecretStore.h"

namespace hub {

// Secrets whose loss stops nobody: a failed write is only logged.
class QuietSecretStore : public engine::ISecretStore {
public:
    // It must outlive this.
    explicit QuietSecretStore(engine::ISecretStore& store) : m_Store(store) {}

    engine::Secret Get(const std::string& name) override { return m_Store.Get(name); }
    void Set(const std::string& name, const engine::Secret& secret) override {
        engine::Guarded("keeping a secret", [&] { m_Store.Set(name, secret); });
    }

private:
    engine::ISecretStore& m_Store;
};

}  // namespace hub
