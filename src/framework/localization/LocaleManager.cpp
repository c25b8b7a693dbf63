/*
 * Holds the available locales as plain pointers compared by address, so their owner must keep them
 * alive while the manager uses them. A choice made by name is turned into such a pointer, then
 * Change checks it, stores it and calls the handlers in order of priority. Each handler receives
 * both current locales, even when just one of them changed. Settings have to be in place before
 * the first handler registers, since registering reads the current locales.
 */
#include "framework/localization/LocaleManager.h"

#include <fmt/core.h>

#include <algorithm>
#include <utility>

#include "engine/core/Strings.h"

namespace framework {

using namespace engine;

namespace {

ArgumentOutOfRangeError NotAvailable(std::string_view name) {
    return ArgumentOutOfRangeError(fmt::format("The given locale ({}) is not available in the current settings", name));
}

}  // namespace

LocaleManager::LocaleManager(const LocaleSettings& localeSettings, std::vector<ILocaleHandler*> handlers) {
    SetLocaleSettings(localeSettings);
    for (ILocaleHandler* handler : handlers) RegisterLocaleHandler(*handler);
}

const Glocale* LocaleManager::GetLocale(std::string_view localeName) const {
    // Two locale objects may share a culture name, as registration compares addresses; the one
    // registered first is then found.
    const auto found = std::ranges::find(m_Locales, localeName, &Glocale::cultureName);
    return found == m_Locales.end() ? nullptr : *found;
}

bool LocaleManager::IsAvailable(const Glocale& locale) const {
    return std::ranges::count(m_Locales, &locale) > 0;
}

bool LocaleManager::IsLocaleHandlerRegistered(const ILocaleHandler& handler) const {
    // An entry whose owner has ended counts as unregistered, even while it still sits in the list.
    return std::ranges::any_of(m_LocaleHandlers,
                               [&](const Registration& each) { return each.handler == &handler && !each.HasEnded(); });
}

void LocaleManager::SetLocaleSettings(const LocaleSettings& localeSettings) {
    if (!localeSettings.defaultLocale) throw ArgumentError("Invalid locale settings: default locale must be defined");
    if (!localeSettings.defaultLocaleUI) {
        throw ArgumentError("Invalid locale settings: default locale UI must be defined");
    }
    // Both defaults are checked before this, so settings without one leave the former locales
    // untouched.
    m_Locales.clear();
    for (const Glocale* locale : localeSettings.locales) RegisterLocale(*locale);
    m_DefaultLocale = m_CurrentLocale = localeSettings.defaultLocale;
    m_DefaultLocaleUI = m_CurrentLocaleUI = localeSettings.defaultLocaleUI;
}

void LocaleManager::RegisterLocale(const Glocale& locale) {
    if (IsAvailable(locale)) throw ArgumentError("The given locale " + locale.cultureName + " was already added");
    m_Locales.push_back(&locale);
}

void LocaleManager::UnregisterLocale(const Glocale& locale) {
    const std::string given = "The given locale " + locale.cultureName;
    if (!IsAvailable(locale)) throw ArgumentError(given + " cannot be removed: not found");
    if (&locale == m_CurrentLocale) throw ArgumentError(given + " is the current locale, it cannot be removed");
    if (&locale == m_CurrentLocaleUI) throw ArgumentError(given + " is the current UI locale, it cannot be removed");
    std::erase(m_Locales, &locale);
}

void LocaleManager::RegisterLocaleHandler(ILocaleHandler& handler) {
    if (IsLocaleHandlerRegistered(handler)) {
        throw ArgumentError(fmt::format("Locale Handler '{}' is already registered", TypeName(typeid(handler))));
    }
    // Owners may vanish without unregistering, so each registration sweeps out the entries they
    // left.
    std::erase_if(m_LocaleHandlers, [](const Registration& each) { return each.ownerGone.IsCancelled(); });
    const int priority = PriorityOf(handler);
    const auto* owner = dynamic_cast<const Owner*>(&handler);
    // Stops at the first strictly lower priority, so equals keep their order: with 10, 5, 5, 0 in
    // the list, a new 5 goes in just before the 0.
    const auto lower =
        std::ranges::find_if(m_LocaleHandlers, [&](const auto& each) { return each.priority < priority; });
    m_LocaleHandlers.insert(lower, {&handler, priority, owner, owner ? owner->Token() : CancellationToken()});
    handler.OnLocaleSet(*m_CurrentLocale, *m_CurrentLocaleUI);
}

void LocaleManager::UnregisterLocaleHandler(const ILocaleHandler& handler) {
    const auto* owner = dynamic_cast<const Owner*>(&handler);
    const bool found = std::erase_if(m_LocaleHandlers, [&](const auto& each) { return each.handler == &handler; }) > 0;
    // A component's last hooks run after its end, by when it may have been forgotten.
    if (!found && !(owner && owner->HasEnded())) {
        throw ArgumentError(fmt::format("Impossible to unregister locale handler '{}' because it is not registered",
                                        TypeName(typeid(handler))));
    }
}

void LocaleManager::SetLocaleUI(std::string_view localeName) {
    const Glocale* locale = GetLocale(localeName);
    if (!locale) throw NotAvailable(localeName);
    SetLocaleUI(*locale);
}

const Glocale& LocaleManager::Available(const Glocale& locale) const {
    if (!IsAvailable(locale)) throw NotAvailable(locale.cultureName);
    return locale;
}

const Glocale& LocaleManager::Existing(std::string_view name, std::string_view kindOfName) const {
    if (const Glocale* locale = GetLocale(name)) return *locale;
    throw ArgumentOutOfRangeError(
        fmt::format("The given {} ({}) does not correspond to any existing locale", kindOfName, name));
}

void LocaleManager::Change(const Glocale*& current, const Glocale& locale) {
    // The check runs before the exchange, so an unavailable locale throws and leaves the current
    // one as it was. The exchange yields the old pointer: with A current, choosing A again tells
    // nobody, while choosing B stores B first and then notifies.
    if (std::exchange(current, &Available(locale)) != &locale) NotifyHandlers();
}

void LocaleManager::NotifyHandlers() {
    // A handler may register or unregister others.
    for (const Registration& each : std::vector(m_LocaleHandlers)) {
        // The loop runs over a copy, so the live list is asked whether an earlier handler has
        // removed this one. One added meanwhile isn't in the copy, but was told when it
        // registered.
        const bool stillThere = std::ranges::count(m_LocaleHandlers, each.handler, &Registration::handler) > 0;
        // Both locales are read afresh for each handler: if one changes the locale here, a nested
        // round runs, and those after it get the newer values.
        if (stillThere && !each.HasEnded()) each.handler->OnLocaleSet(*m_CurrentLocale, *m_CurrentLocaleUI);
    }
}

}  // namespace framework
