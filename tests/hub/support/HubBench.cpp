#include "hub/support/HubBench.h"

#include "engine/app/Application.h"
#include "engine/scene/SceneObject.h"
#include "framework/settings/Deployment.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/UICompatibilityManager.h"
#include "hub/dialogs/InternetGate.h"
#include "hub/screens/profiles/AvatarStore.h"
#include "hub/service/InternetReachabilityProvider.h"

namespace test {

using namespace engine;

void EventList::LogEvent(const std::string& eventName, const framework::AnalyticsProperties& properties) {
    std::string event = eventName;
    for (const auto& [name, value] : properties) event += " " + name + "=" + framework::ToInvariantText(value);
    events.push_back(event);
}

void EventList::SetUserProperty(const std::string& propertyName, const framework::AnalyticsValue& value) {
    events.push_back("property " + propertyName + "=" + framework::ToInvariantText(value));
}

Stream<bool> Parent::Request(hub::UserDialogParameters parameters) {
    return Stream<bool>::Create([open = m_Questions, parameters](Observer<bool> observer) {
        open->push_back({parameters, observer});
        return Subscription(
            [open] { std::erase_if(*open, [](const Asked& asked) { return !asked.observer.IsListening(); }); });
    });
}

void Parent::Answer(bool yes) {
    const Observer<bool> observer = m_Questions->back().observer;
    observer.Next(yes);
    observer.Complete();
}

HubBench::HubBench(std::string deployment) : m_Deployment(std::move(deployment)) {
    Install();
}

void HubBench::Restart() {
    TestBench::Restart();
    Install();
}

void HubBench::Install() {
    framework::Deployment::Use(m_Deployment);
    Application::UrlOpened().Add(*this, [this](const std::string& url) { pages.push_back(url); });
    m_Storage.emplace("TovariFamily");
    m_Secrets.emplace();
    analytics = std::make_shared<EventList>();

    SceneObject& object = SceneObject::Create("TovariFamilyManager");
    object.KeepAcrossScenes();
    m_Manager = object.AddComponent<hub::TovariFamilyManager>();
    auto& dialogs = object.AddComponent<hub::UserDialogManager>();
    dialogs.AddProvider(parent);

    hub::TovariFamilyManager::SetInstance(*m_Manager);
    m_Manager->UserDialogManager = dialogs;
    m_Manager->AvatarContentBundle = object.AddComponent<hub::AvatarStore>();
    Mount(ui::Embed<framework::SpinnerView>("Busy").Hidden().Into(m_Manager->Spinner), object);
    m_Manager->Analytics = analytics;
    m_Manager->Settings = std::make_shared<hub::TovariFamilyProductSettings>(hub::TovariFamilyProductSettings::Load());
    backend::OAuthSettings& oauth = m_Manager->BackendSettings().oauthSettings;
    oauth.clientId = m_Manager->Settings->oauthClientIdMobile;
    oauth.redirectUri = m_Manager->Settings->oauthRedirectUriMobile;
    m_Manager->Session = std::make_shared<hub::Session>(*m_Storage, *m_Secrets);
    m_Manager->InternetReachabilityProvider =
        std::make_shared<hub::InternetReachabilityProvider>([this] { return isOnline; });
    m_Manager->InternetGate = std::make_shared<hub::InternetGate>(*m_Manager);
    m_Manager->LocalizationProvider = std::make_shared<hub::LocalizationProvider>("TovariFamily");
    m_Manager->LocalizationProvider->Initialize();
    m_Manager->UICompatibilityManager = std::make_shared<hub::UICompatibilityManager>(nullptr, nullptr);
}

}  // namespace test
