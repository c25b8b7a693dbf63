#include "framework/localization/LocalizationPlugins.h"

#include <algorithm>

#include "framework/localization/LocalizationTextBundleDotPropertiesParser.h"

namespace framework {

bool LocalizationTextBundle::ContainsKey(std::string_view key) const {
    return std::ranges::find(m_Localizations, key, &LocalizationText::Key) != m_Localizations.end();
}

void LocalizationTextBundle::AddText(std::string key, std::string text) {
    m_Localizations.emplace_back(std::move(key), std::move(text));
}

void LocalizationTextInstaller::InstallBindings(engine::Container& container) const {
    LocalizationTypeInstaller::InstallBindings(container);
    container.Bind<LocalizationTextBundleDotPropertiesParser>().As<ILocalizationBundleParser>();
}

}  // namespace framework
