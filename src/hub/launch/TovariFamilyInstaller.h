#pragma once

#include <functional>
#include <memory>

#include "engine/os/Device.h"
#include "engine/scene/Component.h"
#include "framework/persistence/IDataStorage.h"
#include "hub/launch/TestSettings.h"

namespace hub {

class LoginAccessControllerProxy;
class TovariFamilyManager;
struct TovariFamilyProductSettings;

// Makes all services of the hub, once in a process, and puts them into the manager that sits on the same object. That
// object then outlives every scene. Where there is a manager already, it only removes its own object.
// What fails here or in the manager's Initialize is the outcome of the manager's Startup.
class TovariFamilyInstaller : public engine::Component {
public:
    // Answers a new copy each time, with the product's own code in it.
    using Product = std::function<TovariFamilyProductSettings()>;

    explicit TovariFamilyInstaller(Product product) : m_Product(std::move(product)) {}

    // Whether the program was started with a link that has "name=true", in any letter case.
    static bool LaunchParamPresent(const std::string& name);

private:
    void OnCreate() override;

    void Install();
    engine::Task<> StartManager();

    // In this order, since each may ask for what those before it have made.
    void InstallSettings();
    void InstallFileLogger();
    void InstallDeepLinkManager();
    void InstallDiagnosticsTools();
    void InstallSession();
    void InstallInternetReachabilityProvider();
    void InstallLoginAccessProxy();
    void InstallService();
    void InstallProfileManager();
    void InstallLoginAccess();
    void InstallSlackMessageSender();
    void InstallAnalytics();
    void InstallTovariEventManager();
    void InstallInternetGate();
    void InstallLoginServices();
    void InstallLocalizationProvider();
    void InstallUIModalManager();
    void InstallSplitToolService();
    void InstallABTesting();
    void InstallSeasonalityManager();

    void ApplyTestSettingsIfNeeded();
    void ConfigureBackendEnvironment();
    // The login, and what they have said from afar.
    void ForgetServers();
    void EraseEverything();
    bool IsStub() const;

    // Lives as long as the manager's services.
    template <class T, class... Arguments>
    T& Found(Arguments&&... arguments);

    Product m_Product;
    TestSettings m_TestSettings;
    TovariFamilyManager* m_Manager = nullptr;
    framework::IDataStorage* m_Storage = nullptr;
    framework::IDataStorage* m_AbTestStorage = nullptr;
    engine::ISecretStore* m_Secrets = nullptr;
    const engine::IDevice* m_Device = nullptr;
    std::shared_ptr<LoginAccessControllerProxy> m_LoginAccess;
    bool m_ClearSession = false;
};

}  // namespace hub
