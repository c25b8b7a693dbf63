#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/CompositeFormat.h"
#include "engine/scene/Component.h"

namespace framework {

class LocaleManager;
class LocalizationManager;

// Texts in the language of the interface, for code that no container serves. It asks the youngest of its objects;
// while there is none, a question without a fallback is an InvalidOperationError.
class LegacyLocalizationManager {
public:
    LegacyLocalizationManager(const LocaleManager& localeManager, const LocalizationManager& localizationManager);
    LegacyLocalizationManager(const LegacyLocalizationManager&) = delete;
    ~LegacyLocalizationManager();

    static bool IsReady();
    // With the arguments in the places of "{0}", "{1}" …. Where the text is missing or empty, the key itself.
    template <class... Args>
    static std::string Get(std::string_view key, const Args&... args) {
        const std::string text = TryGet(key).value_or("");
        return text.empty() ? std::string(key) : engine::CompositeFormat(text, args...);
    }
    // As it stands in its table, or none.
    static std::optional<std::string> TryGet(std::string_view key);
    // The fallback is for the time before it is ready, not for a missing key.
    static std::optional<std::string> GetWithFallback(std::string_view key, std::string fallback);

private:
    const LocaleManager& m_LocaleManager;
    const LocalizationManager& m_LocalizationManager;
};

struct LegacyLocalizationManagerInstaller {
    void InstallBindings(engine::Container& container) const;
};

struct LegacyLocalizationManagerMonoInstaller final : engine::Component, LegacyLocalizationManagerInstaller {};

}  // namespace framework
