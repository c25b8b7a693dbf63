#include "accounts/support/SchoolStage.h"

#include "accounts/accessibility/ScreenReader.h"
#include "accounts/dialogs/UserDialogManager.h"
#include "framework/kit/FocusRing.h"
#include "framework/localization/AccountServicesLocales.h"
#include "framework/localization/LegacyLocalizationManager.h"
#include "framework/localization/LocaleManager.h"

namespace test {

using namespace engine;
using framework::SceneContext;

void AnalyticsNotes::LogEvent(const std::string& eventName, const framework::AnalyticsProperties& properties) {
    std::string note = eventName;
    for (const auto& [name, value] : properties) note += " " + name + "=" + framework::ToInvariantText(value);
    m_Notes.push_back(std::move(note));
}

void AnalyticsNotes::SetUserProperty(const std::string& propertyName, const framework::AnalyticsValue& value) {
    m_Notes.push_back("user " + propertyName + "=" + framework::ToInvariantText(value));
}

SchoolStage::SchoolStage(ui::Nodes screens, framework::Installer services, BenchSettings settings)
    : TestBench(settings), m_Entry("SchoolStage", [this, services, screens](Scene& scene) {
          const auto install = [&](Container& container) {
              container.BindInstance(analytics).As<framework::IAnalytics>();
              accounts::UserDialogSystemMonoInstaller(scene).InstallBindings(container);
              services(container);
              framework::AccountServicesGlocalization().Install(container);
              framework::LegacyLocalizationManagerInstaller().InstallBindings(container);
          };
          for (const ui::Node& screen : screens) Mount(screen, scene);
          m_Container = SceneContext::Create(scene, {.install = install}).GetContainer();
      }) {
    Scenes::Load("SchoolStage");
    RunFrames(2);
}

std::vector<std::string> SchoolStage::ControlsWithoutAName() const {
    std::vector<std::string> found;
    for (const Control* control : framework::kit::FocusRing::Stops()) {
        const std::string name = accounts::ScreenReader::Describe(*control);
        if (name.empty() || name.starts_with("Corvane.")) found.push_back(ui::PathOf(control->Object()));
    }
    return found;
}

void SchoolStage::SetLanguage(std::string_view culture) {
    Get<framework::LocaleManager>().SetLocaleUI(culture);
    RunFrames();
}

}  // namespace test
