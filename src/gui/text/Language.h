#pragma once

#include <optional>
#include <span>
#include <string_view>

namespace gui {

// The languages that the game speaks. `Max` stands for none of them.
enum class Language {
    English,
    French,
    Norwegian,
    Swedish,
    Spanish,
    Korean,
    Italian,
    Portuguese,
    Danish,
    German,
    Russian,
    ChineseSimplified,
    ChineseTraditional,
    Finnish,
    Dutch,
    Basque,
    Estonian,
    Turkish,
    Czech,
    Lithuanian,
    Hungarian,
    Japanese,
    SerboCroatian,
    Galego,
    Polish,
    Romanian,
    Ukrainian,
    Max,
};

// Which fonts can write a language: those of Western Europe, or the ones with wide cover.
enum class FontSet { Latin, Wide };

struct LanguageInfo {
    Language language;
    std::string_view name;  // As stored in the settings.
    std::string_view code;  // Names the text table.
    FontSet fontSet;
};

// Every language, in the order of the enumeration.
std::span<const LanguageInfo> AllLanguages();
// Null for `Max`.
const LanguageInfo* FindLanguage(Language language);
std::string_view ToString(Language language);

// The language for a locale such as "fr-CA", "zh-Hant" or "de_AT.UTF-8"; none when the game does not speak it.
std::optional<Language> LanguageOfLocale(std::string_view locale);

}  // namespace gui
