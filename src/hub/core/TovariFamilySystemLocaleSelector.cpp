#include "hub/core/TovariFamilySystemLocaleSelector.h"

#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"

namespace hub {
namespace {

using namespace engine;

// A device's language, and the family's code for it. The first that fits counts.
constexpr std::array<std::pair<std::string_view, std::string_view>, 21> kCultures{{
    {"da", "da"},       {"nl", "nl"},       {"fr", "fr"},       {"de", "de"}, {"id", "id"}, {"it", "it"},
    {"ja", "ja"},       {"ko", "ko"},       {"no", "nb"},       {"nb", "nb"}, {"nn", "nb"}, {"pl", "pl"},
    {"pt", "pt-BR"},    {"es", "es"},       {"sv", "sv"},       {"tr", "tr"}, {"uk", "uk"}, {"zh-CN", "zh-CN"},
    {"zh-SG", "zh-CN"}, {"zh-TW", "zh-TW"}, {"zh-HK", "zh-TW"},
}};

// "fr" is the language of "fr-CA".
bool IsOf(std::string_view locale, std::string_view language) {
    return locale.starts_with(language) && (locale.size() == language.size() || locale[language.size()] == '-');
}

std::optional<std::string> FindLocale(const IStartupLocaleSelector::Locales& locales, std::string_view language) {
    const auto exact = std::ranges::find(locales, language);
    if (exact != locales.end()) return *exact;
    const auto regional = std::ranges::find_if(locales, [&](const auto& locale) { return IsOf(locale, language); });
    return regional != locales.end() ? std::optional(*regional) : std::nullopt;
}

// None for a language that the family's servers don't know.
std::optional<std::string> CultureOf(std::string_view device) {
    const auto found = std::ranges::find_if(kCultures, [&](const auto& each) { return IsOf(device, each.first); });
    return found != kCultures.end() ? std::optional(std::string(found->second)) : std::nullopt;
}

}  // namespace

std::string TovariFamilySystemLocaleSelector::GetCurrentCulture() {
    return CultureOf(Application::SystemLocale()).value_or("en");
}

std::optional<std::string> TovariFamilySystemLocaleSelector::GetDeviceLocale(const Locales& availableLocales) const {
    const std::string& device = Application::SystemLocale();
    const std::string language = Split(device, '-').front();
    // The hub may have texts in a language that the servers don't know, such as Finnish.
    if (const auto own = FindLocale(availableLocales, language); own && !CultureOf(device)) return own;

    std::string culture = GetCurrentCulture();
    std::optional<std::string> locale;
    if (std::ranges::count(availableLocales, culture) > 0) {
        locale = culture;
    } else if (!culture.starts_with("zh")) {
        culture = Split(culture, '-').front();
        locale = FindLocale(availableLocales, culture);
    }
    if (locale || device.empty()) return locale;
    Log::Info("failed to retrieve locale for culture: " + culture + ", try with Language");
    return FindLocale(availableLocales, language);
}

}  // namespace hub
