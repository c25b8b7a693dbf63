/*
 * Answers static questions for texts through a list of living managers. Each object enters the
 * list when built and leaves it when destroyed, and a question goes to the last one in it. That
 * one looks the key up in its own LocalizationManager, under the current locale of the interface.
 */
#include "framework/localization/LegacyLocalizationManager.h"

#include "engine/container/Container.h"
#include "framework/localization/LocaleManager.h"
#include "framework/localization/LocalizationManager.h"

namespace framework {

using namespace engine;

namespace {

// Oldest first. When a scene's own manager goes, that of the app answers again.
std::vector<const LegacyLocalizationManager*> living;

}  // namespace

LegacyLocalizationManager::LegacyLocalizationManager(const LocaleManager& localeManager,
                                                     const LocalizationManager& localizationManager)
    : m_LocaleManager(localeManager), m_LocalizationManager(localizationManager) {
    living.push_back(this);
}

LegacyLocalizationManager::~LegacyLocalizationManager() {
    // Erases by address instead of dropping the last entry, so managers may be destroyed in any
    // order.
    std::erase(living, this);
}

bool LegacyLocalizationManager::IsReady() {
    return !living.empty();
}

std::optional<std::string> LegacyLocalizationManager::TryGet(std::string_view key) {
    if (!IsReady()) throw InvalidOperationError("No localization has been installed yet");
    const LegacyLocalizationManager& self = *living.back();
    const std::any value = self.m_LocalizationManager.GetObject(key, self.m_LocaleManager.CurrentLocaleUI());
    // The pointer form of any_cast gives null instead of throwing, so a missing value and one that
    // is no string both end as none.
    const auto* text = std::any_cast<std::string>(&value);
    return text ? std::optional(*text) : std::nullopt;
}

std::optional<std::string> LegacyLocalizationManager::GetWithFallback(std::string_view key, std::string fallback) {
    return IsReady() ? TryGet(key) : std::move(fallback);
}

void LegacyLocalizationManagerInstaller::InstallBindings(Container& container) const {
    // Callers use the static functions and need not ask the container for the object. It must be
    // made without a request, or IsReady could stay false.
    container.Bind<LegacyLocalizationManager>().Eager();
}

}  // namespace framework
