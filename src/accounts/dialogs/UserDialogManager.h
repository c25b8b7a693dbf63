#pragma once

#include <map>
#include <typeindex>
#include <vector>

#include "accounts/dialogs/IUserDialogManager.h"
#include "accounts/dialogs/LiveRequests.h"
#include "engine/canvas/Node.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/StandaloneScriptableInstaller.h"

namespace accounts {

// The dialogs of one scene: those for a yes or no, and whatever other providers are put below it. Each adds itself.
//     SceneContext::Create(scene, {.install = [&](Container& own) {
//         UserDialogSystemMonoInstaller(scene).InstallBindings(own);
//     }});
class UserDialogManager final : public engine::Component, public IUserDialogManager {
public:
    engine::ui::Node Tree();

    int RequestCount() const override { return m_Requests.Count(); }
    bool HoldsEscape() const override { return m_Requests.HeldFrame(); }
    const engine::Owner& Lifetime() const override { return *this; }
    bool HasProvider(const IUserDialogProvider<>& provider) const override;
    engine::SceneObject& Container() const { return Object(); }

    // Both are also a part of its life.
    void Initialize() override;
    void Dispose() override { m_Requests.Close(); }
    void DestroyAllRequests() override { m_Requests.WithdrawAll(); }
    void AddProvider(IUserDialogProvider<>& provider) override;
    void RemoveProvider(const IUserDialogProvider<>& provider) override;

    // For those that don't add themselves.
    std::vector<IUserDialogProvider<>*> providers;

private:
    void OnCreate() override { Initialize(); }
    void OnDestroy() override { Dispose(); }

    IUserDialogProvider<>* FindProvider(const std::type_info& answer) const override;
    engine::Subscription Enlist(std::function<void()> withdraw) override { return m_Requests.Add(std::move(withdraw)); }

    std::map<std::type_index, IUserDialogProvider<>*> m_ProviderMap;
    LiveRequests m_Requests;
};

struct UserDialogSystemInstaller : framework::IInstaller {
    explicit UserDialogSystemInstaller(UserDialogManager& manager) : userDialogManager(manager) {}

    void InstallBindings(engine::Container& container) const override;
    // From then on the container's users find the dialogs of its parents, or none.
    static void Uninstall(engine::Container& container) { container.Unbind<IUserDialogManager>(); }

    UserDialogManager& userDialogManager;
};

// For a scene's own installer: it brings the manager too.
struct UserDialogSystemMonoInstaller : framework::IInstaller {
    explicit UserDialogSystemMonoInstaller(engine::Scene& owner) : scene(owner) {}

    void InstallBindings(engine::Container& container) const override;

    engine::Scene& scene;
};

}  // namespace accounts
