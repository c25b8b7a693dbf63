#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "engine/core/Unicode.h"
#include "framework/localization/LocaleManager.h"

namespace accounts {

// Sorts by a text of each, as a dictionary of the player's language does. Equals keep their order.
template <class T, class Key>
void SortByText(std::vector<T>& items, const framework::LocaleManager& localeManager, Key key) {
    const std::string& locale = localeManager.CurrentLocaleUI().cultureName;
    std::ranges::stable_sort(items, [&](const T& a, const T& b) {
        return engine::Unicode::CompareText(std::invoke(key, a), std::invoke(key, b), locale) < 0;
    });
}

}  // namespace accounts
