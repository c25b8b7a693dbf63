#pragma once

#include <array>
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "engine/core/CompositeFormat.h"
#include "gui/text/Language.h"
#include "gui/text/TranslationParser.h"

namespace gui {

class AppStatusManager;

// Gives the game's texts in the player's language, from one table a language ("Trad_en-US").
// An unknown key stands for itself and is logged once.
// The app's container owns one; without it `Instance` answers one that speaks English.
class TextManager {
public:
    using Language = gui::Language;

    // Speaks English.
    TextManager() = default;
    // Reads and checks every table, and becomes `Instance` while it lives. The settings must outlive it.
    explicit TextManager(const AppStatusManager& appStatusManager);
    TextManager(const TextManager&) = delete;
    TextManager& operator=(const TextManager&) = delete;
    ~TextManager();

    static TextManager& Instance();

    // "en-US"; empty for `Max`.
    static std::string_view GetExtension(Language language);
    // By the whole code, letter case included; `Max` for any other.
    static Language GetLanguageFromExtension(std::string_view code);
    // The same, but every culture of Norway is Norwegian, and an unknown one is logged.
    static Language GetLanguageFromCultureInfo(std::string_view cultureName);
    // The language that serves a locale best, if any does.
    static std::optional<Language> IsSupportedLocale(std::string_view locale) { return LanguageOfLocale(locale); }
    // -1 for a language that the game does not speak.
    static int GetSupportedLanguageIndex(Language language);
    static bool IsLatinLanguage(Language language);

    Language CurrentLanguage() const;
    const TextTable& GetDictionary(Language language) const;

    // The text of a key with "{0}", "{1}" … filled in.
    template <class... Args>
    std::string Get(std::string_view key, const Args&... args) const {
        return engine::CompositeFormat(GetParametrisedWord(key), args...);
    }
    // The text of a key as it stands in the table.
    std::string GetParametrisedWord(std::string_view key) const;

private:
    struct Table {
        TextTable texts;
        std::set<std::string, std::less<>> reportedKeys;
    };

    Table& TableOf(Language language) const;
    void ReportMissingKeys(Language complete, Language lacking) const;

    const AppStatusManager* m_AppStatusManager = nullptr;
    mutable std::array<std::optional<Table>, static_cast<std::size_t>(Language::Max)> m_Tables;
};

}  // namespace gui
