#include "framework/localization/LocalizationTextSource.h"

#include <utility>

#include "framework/localization/LocalizationManager.h"

namespace framework {

std::optional<std::string> LocalizationTextSource::FindText(std::string_view key) const {
    const auto* texts = m_Content.GetLocalizationManager<std::string>();
    if (!texts || !m_LocaleUI || !texts->ContainsKey(key, *m_LocaleUI)) return std::nullopt;
    return texts->Get(key, *m_LocaleUI);
}

void LocalizationTextSource::OnLocaleSet(const Glocale&, const Glocale& localeUI) {
    if (std::exchange(m_LocaleUI, &localeUI) != &localeUI) m_TextsChanged();
}

}  // namespace framework
