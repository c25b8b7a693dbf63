/*
 * Binds the locale settings, the locale manager and the services that follow a change of locale,
 * then lets plug-ins add their kinds of value. Two of the installers delegate the shared part to
 * GlocalizationInstaller and differ in where their plug-ins come from: a list, or the components
 * of a scene object.
 */
#include "framework/localization/GlocalizationInstallers.h"

#include "engine/scene/SceneObject.h"
#include "framework/localization/LocaleManager.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/localization/LocalizationModuleManager.h"
#include "framework/localization/LocalizationPlugins.h"
#include "framework/localization/LocalizationTextSource.h"
#include "framework/localization/LocalizerManager.h"

namespace framework {

using namespace engine;

void GlocalizationInstaller::InstallBindings(Container& container) const {
    // Settings that the container already has win over those given here. Otherwise it gets a copy,
    // so changes made there later do not reach the installer.
    if (localeSettings && !container.Has<LocaleSettings>()) {
        container.BindInstance(std::make_shared<LocaleSettings>(*localeSettings));
    }
    container.Bind<LocaleManager>();
    container.Bind<LocalizationModuleManager>().As<ILocaleHandler>();
    container.Bind<LocalizationManager>().As<ILocaleHandler>();
    container.Bind<LocalizerManager>().As<ILocaleHandler>();
    container.Bind<LocalizationTextSource>().As<ILocaleHandler, ITextSource>();
}

void GlocalizationScriptableInstaller::Install(Container& container) const {
    GlocalizationInstaller{settings}.InstallBindings(container);
    // Plug-ins run in the order of the list, after the services are bound.
    for (const auto& plugin : plugins) plugin->Install(container);
}

void GlocalizationMonoInstaller::InstallBindings(Container& container) const {
    GlocalizationInstaller{m_LocaleSettings}.InstallBindings(container);
    for (const auto* plugin : Object().GetComponents<ILocalizationPlugin>()) plugin->Install(container);
}

}  // namespace framework
