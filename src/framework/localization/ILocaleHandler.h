#pragma once

#include <string>

#include "engine/core/Event.h"
#include "framework/localization/Glocale.h"

namespace framework {

// Is told the two current locales: that of the content, and that of the interface, by which texts are looked up.
class ILocaleHandler {
public:
    virtual ~ILocaleHandler() = default;
    virtual void OnLocaleSet(const Glocale& locale, const Glocale& localeUI) = 0;
};

// For a locale handler that must be told before others (above 0) or after them (below 0).
class IPrioritizable {
public:
    // For those that show what the others have loaded.
    static constexpr int kAfterContent = -10;

    virtual ~IPrioritizable() = default;
    virtual int Priority() const = 0;
};

inline int PriorityOf(const ILocaleHandler& handler) {
    const auto* prioritizable = dynamic_cast<const IPrioritizable*>(&handler);
    return prioritizable ? prioritizable->Priority() : 0;
}

class IDefaultLocaleHandler {
public:
    virtual ~IDefaultLocaleHandler() = default;
    virtual const Glocale* DefaultLocale() const = 0;
    virtual void SetDefaultLocale(const Glocale* locale) = 0;
};

// Carries a culture name.
using LocaleEvent = engine::Event<std::string>;

}  // namespace framework
