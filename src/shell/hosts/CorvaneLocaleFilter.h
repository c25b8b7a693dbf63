#pragma once

#include "gui/text/TextManager.h"
#include "hub/core/LocalizationProvider.h"

namespace shell {

// Lets the family hub offer the languages that the game speaks too.
class CorvaneLocaleFilter final : public hub::ProjectLocaleFilter {
public:
    bool IsSupportedLocale(const std::string& locale) const override {
        return gui::TextManager::IsSupportedLocale(locale).has_value();
    }
};

}  // namespace shell
