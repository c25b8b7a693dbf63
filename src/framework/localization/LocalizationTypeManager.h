#pragma once

#include <any>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Strings.h"
#include "framework/localization/ILocaleHandler.h"
#include "framework/localization/LocalizationRepository.h"

namespace framework {

// Holds one kind of value for all loaded locales. A key is looked for in the locale, then along its base locales;
// without a locale, that of the interface is meant. Getting a key that none of them has is an ArgumentError.
class ILocalizationTypeManager : public ILocaleHandler {
public:
    virtual ValueType LocalizationType() const = 0;
    virtual engine::TypeId LocalizationBundleType() const = 0;
    virtual bool ContainsKey(std::string_view key, const Glocale& locale) const = 0;
    virtual std::any GetObject(std::string_view key, const Glocale& locale) const = 0;
    // Those of the first locale of the chain that has ever been loaded.
    virtual std::vector<std::string> GetKeys(const Glocale& locale) const = 0;
    bool ContainsKey(std::string_view key) const { return ContainsKey(key, LocaleUI()); }
    std::any GetObject(std::string_view key) const { return GetObject(key, LocaleUI()); }

    // A key that the locale has already ends the adding with an error; the entries before it stay.
    virtual void Add(const ILocalizationBundle& bundle, const Glocale& locale) = 0;
    virtual void Remove(const ILocalizationBundle& bundle, const Glocale& locale) = 0;

protected:
    virtual const Glocale& LocaleUI() const = 0;
};

template <class T>
class LocalizationTypeManager : public ILocalizationTypeManager {
public:
    using Value = T;
    using Repository = LocalizationRepository<T>;
    using ILocalizationTypeManager::ContainsKey;
    using ILocalizationTypeManager::GetObject;

    ValueType LocalizationType() const override { return ValueTypeOf<T>(); }
    bool ContainsKey(std::string_view key, const Glocale& locale) const override { return Find(key, locale); }
    T Get(std::string_view key) const { return Get(key, LocaleUI()); }
    T Get(std::string_view key, const Glocale& locale) const {
        if (const Localization<T>* entry = Find(key, locale)) return entry->Resource();
        throw engine::ArgumentError("The key " + std::string(key) + " was not found for locale " + locale.assetName +
                                    ".");
    }
    std::any GetObject(std::string_view key, const Glocale& locale) const override { return Untyped(Get(key, locale)); }
    std::vector<std::string> GetKeys(const Glocale& locale) const override {
        for (const Glocale* link : locale.Chain()) {
            if (const Repository* repository = GetRepository(*link)) return repository->Keys();
        }
        throw engine::ArgumentError(engine::TypeName(typeid(*this)) + "Impossible to get keys" +
                                    NoRepositoryFor(locale));
    }
    // None for a locale that has neither got a bundle nor been that of the interface.
    const Repository* GetRepository(const Glocale& locale) const {
        const auto found = m_Repositories.find(&locale);
        return found == m_Repositories.end() ? nullptr : &found->second;
    }
    const Repository* GetRepository() const { return m_LocaleUI ? GetRepository(*m_LocaleUI) : nullptr; }

    Repository& ObtainRepository(const Glocale& locale) { return m_Repositories[&locale]; }
    void OnLocaleSet(const Glocale&, const Glocale& localeUI) override {
        m_LocaleUI = &localeUI;
        ObtainRepository(localeUI);
    }
    void Add(const ILocalizationBundle& bundle, const Glocale& locale) override {
        Repository& repository = ObtainRepository(locale);
        for (const ILocalization* entry : bundle.Entries()) repository.Add(*entry);
    }
    void Remove(const ILocalizationBundle& bundle, const Glocale& locale) override {
        if (!GetRepository(locale)) {
            throw engine::ArgumentError("Impossible to remove Localization Bundle " + bundle.Name() +
                                        NoRepositoryFor(locale));
        }
        for (const ILocalization* entry : bundle.Entries()) ObtainRepository(locale).Remove(*entry);
    }

private:
    static std::string NoRepositoryFor(const Glocale& locale) {
        return ": no repository found for " + locale.cultureName + " locale";
    }

    const Glocale& LocaleUI() const override {
        if (!m_LocaleUI) throw engine::InvalidOperationError("No locale has been set yet");
        return *m_LocaleUI;
    }

    const Localization<T>* Find(std::string_view key, const Glocale& locale) const {
        const Repository* repository = GetRepository(locale);
        const Localization<T>* entry = repository ? repository->GetLocalization(key) : nullptr;
        return entry || !locale.baseLocale ? entry : Find(key, *locale.baseLocale);
    }

    const Glocale* m_LocaleUI = nullptr;
    std::map<const Glocale*, Repository> m_Repositories;
};

// The manager of the values that a class of bundles holds.
template <class Bundle>
class LocalizationManagerOf : public LocalizationTypeManager<typename Bundle::Value> {
public:
    engine::TypeId LocalizationBundleType() const override { return engine::TypeOf<Bundle>(); }
};

}  // namespace framework
