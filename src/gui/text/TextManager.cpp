/*
 * Looks texts up by key in tables that are loaded when a language is first needed and then kept.
 * `Get` goes through `GetParametrisedWord` to `TableOf`, so even const calls may fill the mutable
 * cache, and no lock guards it. The language is asked from the settings at each lookup, so a
 * change takes effect at the next one.
 */
#include "gui/text/TextManager.h"

#include "engine/core/Log.h"
#include "engine/core/Resources.h"
#include "engine/core/StaticReset.h"
#include "gui/app/AppStatusManager.h"

namespace gui {

using namespace engine;

namespace {

TextManager* containersManager = nullptr;
std::optional<TextManager> englishStandIn;

const StaticReset reset{[] { englishStandIn.reset(); }};

// A missing or empty resource is logged, and parsing goes on with empty content. The caller keeps
// the result, so the load is not tried again.
TextTable LoadTable(Language language) {
    const std::string resource = fmt::format("Trad_{}", TextManager::GetExtension(language));
    const std::string content = Resources::HasText(resource) ? Resources::LoadText(resource).value_or("") : "";
    if (content.empty()) Log::Error("No text found for resource: " + resource);
    return TranslationParser::Parse(content);
}

}  // namespace

TextManager::TextManager(const AppStatusManager& appStatusManager) : m_AppStatusManager(&appStatusManager) {
    containersManager = this;
    // With the check off, no table is read here and each one waits for its first use.
    if (!AppStatusManager::LogTextInconsistencies) return;
    // Skips English, the first row, and compares every other language both ways: for keys it
    // lacks, and for keys that only it has.
    for (const LanguageInfo& other : AllLanguages().subspan(1)) {
        ReportMissingKeys(Language::English, other.language);
        ReportMissingKeys(other.language, Language::English);
    }
}

TextManager::~TextManager() {
    // A manager built later takes over the pointer, so an older one must not clear it when it
    // goes.
    if (containersManager == this) containersManager = nullptr;
}

TextManager& TextManager::Instance() {
    if (containersManager) return *containersManager;
    if (!englishStandIn) englishStandIn.emplace();
    return *englishStandIn;
}

std::string_view TextManager::GetExtension(Language language) {
    const LanguageInfo* info = FindLanguage(language);
    return info ? info->code : "";
}

Language TextManager::GetLanguageFromExtension(std::string_view code) {
    for (const LanguageInfo& info : AllLanguages()) {
        if (info.code == code) return info.language;
    }
    return Language::Max;
}

Language TextManager::GetLanguageFromCultureInfo(std::string_view cultureName) {
    const Language language = GetLanguageFromExtension(cultureName);
    if (language != Language::Max) return language;
    // Catches cultures such as "nn-NO", which the exact search misses because the table holds only
    // "nb-NO".
    if (cultureName.ends_with("NO")) return Language::Norwegian;
    Log::Info(fmt::format("Unknown Culture : {}", cultureName));
    return Language::Max;
}

int TextManager::GetSupportedLanguageIndex(Language language) {
    return FindLanguage(language) ? static_cast<int>(language) : -1;
}

bool TextManager::IsLatinLanguage(Language language) {
    const LanguageInfo* info = FindLanguage(language);
    return info && info->fontSet == FontSet::Latin;
}

Language TextManager::CurrentLanguage() const {
    return m_AppStatusManager ? m_AppStatusManager->GetCurrentLanguage() : Language::English;
}

const TextTable& TextManager::GetDictionary(Language language) const {
    return TableOf(language).texts;
}

std::string TextManager::GetParametrisedWord(std::string_view key) const {
    // Reported keys belong to the table, so a key missing in two languages is logged once for
    // each.
    Table& table = TableOf(CurrentLanguage());
    if (const auto found = table.texts.find(key); found != table.texts.end()) return found->second;
    // Captions are looked up in every frame; a line each time would flood the log.
    if (table.reportedKeys.emplace(key).second) Log::Info(fmt::format("Localization : Key unknown : {}", key));
    return std::string(key);
}

TextManager::Table& TextManager::TableOf(Language language) const {
    // `at` throws for `Max`, which has no slot. An empty optional means not loaded yet, which
    // differs from a loaded table without texts. The array never moves its slots, so references to
    // a table stay good while the manager lives.
    std::optional<Table>& table = m_Tables.at(static_cast<std::size_t>(language));
    if (!table) table = Table{LoadTable(language), {}};
    return *table;
}

void TextManager::ReportMissingKeys(Language complete, Language lacking) const {
    const TextTable& texts = GetDictionary(lacking);
    const auto ownName = texts.find("LanguageName");
    for (const auto& [key, text] : GetDictionary(complete)) {
        if (texts.contains(key)) continue;
        Log::Error(fmt::format("Dictionary {} missing key {}",
                               ownName == texts.end() ? "Unknown Dico" : ownName->second, key));
    }
}

}  // namespace gui
