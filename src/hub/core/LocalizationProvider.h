#pragma once

#include <map>
#include <string>

#include "engine/canvas/ITextSource.h"
#include "engine/container/Lifecycle.h"
#include "engine/tasks/Subject.h"
#include "hub/core/ILocalizationProvider.h"
#include "hub/core/LocalizationSettings.h"

namespace hub {

// Decides which of the hub's languages the product offers.
class ProjectLocaleFilter {
public:
    virtual ~ProjectLocaleFilter() = default;
    virtual bool IsSupportedLocale(const std::string& locale) const = 0;
};

// One table of texts in the selected language, for code and for the labels of the hub's canvases.
// It has no texts before Initialize, and then follows each change of the language.
class LocalizationProvider : public ILocalizationProvider,
                             public engine::ITextSource,
                             public engine::IDisposable,
                             public engine::Owner {
public:
    // The table is a folder of resources, with a file for each locale.
    explicit LocalizationProvider(std::string tableReference);
    ~LocalizationProvider() override { End(); }

    LocalizationSettings& Settings() { return m_Settings; }

    engine::Task<> Initialize() override;
    std::string LocalizeText(std::string_view key, const std::vector<std::string>& args = {}) const override;
    // The key's text in every language: what somebody was once given stays as it was when the language changes.
    std::vector<std::string> TextsInAllLanguages(std::string_view key) const;
    engine::Stream<> OnLocaleChangedObservable() override { return m_OnLocaleChangedSubject; }
    std::optional<std::string> FindText(std::string_view key) const override;
    engine::Event<>& TextsChanged() override { return m_TextsChanged; }
    void Dispose() override { End(); }

private:
    void FetchLocaleTable();

    std::string m_TableReference;
    LocalizationSettings m_Settings;
    std::map<std::string, std::string, std::less<>> m_LocalizationTable;
    engine::Subject<> m_OnLocaleChangedSubject;
    engine::Event<> m_TextsChanged;
};

namespace LocalizationUtility {

// Of the hub's interface, such as "pt-BR". English while there is no hub.
std::string GetApplicationLanguageCode();

}  // namespace LocalizationUtility
}  // namespace hub
