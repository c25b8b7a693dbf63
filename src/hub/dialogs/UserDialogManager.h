#pragma once

#include <map>
#include <memory>
#include <typeindex>
#include <vector>

#include "engine/scene/Component.h"
#include "hub/dialogs/IUserDialogManager.h"

namespace hub {

// The one manager of the hub's dialogs, on the object that outlives all scenes. Providers add themselves.
class UserDialogManager final : public engine::Component, public IUserDialogManager {
public:
    int RequestCount() const override { return static_cast<int>(m_Requests->size()); }
    bool HasProvider(const IUserDialogProvider<>& provider) const override {
        return FindProvider(provider.RequestType());
    }

    // Adds those of `providers`.
    void Initialize();
    void AddProvider(IUserDialogProvider<>& provider) override;
    void RemoveProvider(const IUserDialogProvider<>& provider) override;
    void DestroyAllRequests() override;
    // From now on, each new request is destroyed at once.
    void Dispose() override;

    // For those that don't add themselves.
    std::vector<IUserDialogProvider<>*> providers;

private:
    using Requests = std::vector<std::shared_ptr<engine::Subscription>>;

    void OnDestroy() override { Dispose(); }

    IUserDialogProvider<>* FindProvider(const std::type_info& answer) const override;
    engine::Subscription Enlist(engine::Subscription request) override;
    engine::CancellationToken Gone() const override { return Token(); }

    std::map<std::type_index, IUserDialogProvider<>*> m_ProviderMap;
    // Whoever has asked may outlive the manager.
    std::shared_ptr<Requests> m_Requests = std::make_shared<Requests>();
    bool m_IsDisposed = false;
};

}  // namespace hub
