#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/tasks/Stream.h"

namespace hub {

// The hub's texts in the language of the interface.
class ILocalizationProvider {
public:
    virtual ~ILocalizationProvider() = default;

    // Texts can be asked for when it has ended.
    virtual engine::Task<> Initialize() = 0;
    // With the arguments in the places of "{0}", "{1}" …. Empty when the table has no such key.
    virtual std::string LocalizeText(std::string_view key, const std::vector<std::string>& args = {}) const = 0;
    // Whenever the answers have changed.
    virtual engine::Stream<> OnLocaleChangedObservable() = 0;
};

}  // namespace hub
