#pragma once

#include "engine/canvas/ITextSource.h"
#include "framework/localization/ILocaleHandler.h"

namespace framework {

class LocalizationManager;

// Gives the labels of a canvas their texts in the language of the interface, and tells them when that has changed.
// Every canvas finds it in its scene's container.
class LocalizationTextSource final : public engine::ITextSource, public ILocaleHandler, public IPrioritizable {
public:
    explicit LocalizationTextSource(const LocalizationManager& content) : m_Content(content) {}

    std::optional<std::string> FindText(std::string_view key) const override;
    engine::Event<>& TextsChanged() override { return m_TextsChanged; }
    int Priority() const override { return kAfterContent; }

    void OnLocaleSet(const Glocale& locale, const Glocale& localeUI) override;

private:
    const LocalizationManager& m_Content;
    const Glocale* m_LocaleUI = nullptr;
    engine::Event<> m_TextsChanged;
};

}  // namespace framework
