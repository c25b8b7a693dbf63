/*
 * Keeps one table of languages and answers from it by enumeration value or by locale. A locale is
 * lowered and cut into pieces; then the spoken languages that share a row and the two forms of
 * Chinese are settled, and the rest is matched against the table's codes.
 */
#include "gui/text/Language.h"

#include <algorithm>
#include <array>
#include <string>
#include <vector>

#include "engine/core/Strings.h"

namespace gui {
namespace {

// The rows must stand in the order of the enumeration, because `FindLanguage` uses the value as an
// index and does not compare the `language` field. The length comes from `Max`, so a forgotten row
// still compiles and leaves a blank one at the end.
constexpr std::array<LanguageInfo, static_cast<std::size_t>(Language::Max)> kLanguages{{
    {Language::English, "English", "en-US", FontSet::Latin},
    {Language::French, "French", "fr-FR", FontSet::Latin},
    {Language::Norwegian, "Norwegian", "nb-NO", FontSet::Latin},
    {Language::Swedish, "Swedish", "sv-SE", FontSet::Latin},
    {Language::Spanish, "Spanish", "es-ES", FontSet::Latin},
    {Language::Korean, "Korean", "ko-KR", FontSet::Wide},
    {Language::Italian, "Italian", "it-IT", FontSet::Latin},
    {Language::Portuguese, "Portuguese", "pt-PT", FontSet::Latin},
    {Language::Danish, "Danish", "da-DK", FontSet::Latin},
    {Language::German, "German", "de-DE", FontSet::Latin},
    {Language::Russian, "Russian", "ru-RU", FontSet::Wide},
    {Language::ChineseSimplified, "ChineseSimplified", "zh-CN", FontSet::Wide},
    {Language::ChineseTraditional, "ChineseTraditional", "zh-TW", FontSet::Wide},
    {Language::Finnish, "Finnish", "fi-FI", FontSet::Latin},
    {Language::Dutch, "Dutch", "nl-NL", FontSet::Latin},
    {Language::Basque, "Basque", "eu-ES", FontSet::Latin},
    {Language::Estonian, "Estonian", "et-EE", FontSet::Latin},
    {Language::Turkish, "Turkish", "tr-TR", FontSet::Latin},
    {Language::Czech, "Czech", "cs-CZ", FontSet::Wide},
    {Language::Lithuanian, "Lithuanian", "lt-LT", FontSet::Wide},
    {Language::Hungarian, "Hungarian", "hu-HU", FontSet::Latin},
    {Language::Japanese, "Japanese", "ja-JP", FontSet::Wide},
    {Language::SerboCroatian, "SerboCroatian", "sr-SP", FontSet::Wide},
    {Language::Galego, "Galego", "gl-ES", FontSet::Latin},
    {Language::Polish, "Polish", "pl-PL", FontSet::Wide},
    {Language::Romanian, "Romanian", "ro-RO", FontSet::Wide},
    {Language::Ukrainian, "Ukrainian", "uk-UA", FontSet::Wide},
}};

// "zh_TW.UTF-8" gives "zh" and "tw".
std::vector<std::string> PiecesOfLocale(std::string_view locale) {
    // Cuts off an encoding or a modifier. Without either, `find_first_of` gives `npos` and the
    // whole locale is kept.
    const std::string_view code = locale.substr(0, locale.find_first_of(".@"));
    return engine::Split(engine::ReplaceAll(engine::ToLower(code), "_", "-"), '-');
}

// A named script outweighs the country: "zh-Hans-HK" is simplified although "zh-HK" is
// traditional. A bare "zh" has none of these pieces and counts as simplified.
bool AsksForTraditionalScript(const std::vector<std::string>& pieces) {
    const auto has = [&](std::string_view piece) { return std::ranges::find(pieces, piece) != pieces.end(); };
    return !has("hans") && (has("hant") || has("tw") || has("hk") || has("mo"));
}

}  // namespace

std::span<const LanguageInfo> AllLanguages() {
    return kLanguages;
}

const LanguageInfo* FindLanguage(Language language) {
    // `Max` is one past the last index, so the comparison below turns it away, along with any
    // larger value.
    const auto index = static_cast<std::size_t>(language);
    return index < kLanguages.size() ? &kLanguages[index] : nullptr;
}

std::string_view ToString(Language language) {
    const LanguageInfo* info = FindLanguage(language);
    return info ? info->name : "Max";
}

std::optional<Language> LanguageOfLocale(std::string_view locale) {
    const std::vector<std::string> pieces = PiecesOfLocale(locale);
    const std::string& spoken = pieces.front();
    // The table knows Norwegian only as "nb-NO", so these two codes would find no row in the
    // search below; "nb" itself does.
    if (spoken == "no" || spoken == "nn") return Language::Norwegian;
    // Croatian and Bosnian share the row whose code is "sr-SP", which their own codes would not
    // match.
    if (spoken == "hr" || spoken == "bs") return Language::SerboCroatian;
    // Only Chinese has two tables, so for every other language the country makes no difference.
    if (spoken == "zh") {
        return AsksForTraditionalScript(pieces) ? Language::ChineseTraditional : Language::ChineseSimplified;
    }
    for (const LanguageInfo& info : kLanguages) {
        // The hyphen makes the whole language piece match: "fr-CA" is searched as "fr-" and finds
        // "fr-FR", while a lone "e" does not find "en-US".
        if (info.code.starts_with(spoken + '-')) return info.language;
    }
    return std::nullopt;
}

}  // namespace gui
