#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/localization/ValueType.h"

namespace framework {

// One key with its value, for those who don't know the kind of value.
class ILocalization {
public:
    virtual ~ILocalization() = default;
    virtual const std::string& Key() const = 0;
    virtual ValueType Type() const = 0;
    virtual std::any UntypedResource() const = 0;
};

template <class T>
class Localization final : public ILocalization {
public:
    Localization(std::string key, T resource) : m_Key(std::move(key)), m_Resource(std::move(resource)) {}

    const std::string& Key() const override { return m_Key; }
    ValueType Type() const override { return ValueTypeOf<T>(); }
    const T& Resource() const { return m_Resource; }
    std::any UntypedResource() const override { return Untyped(m_Resource); }

private:
    std::string m_Key;
    T m_Resource;
};

// Values of one kind in one language, as they were written down.
class ILocalizationBundle {
public:
    virtual ~ILocalizationBundle() = default;
    virtual const std::string& Name() const = 0;
    virtual ValueType LocalizationType() const = 0;
    virtual std::vector<const ILocalization*> Entries() const = 0;
};

using BundlePtr = std::shared_ptr<const ILocalizationBundle>;

template <class T>
class LocalizationBundle : public ILocalizationBundle {
public:
    using Value = T;

    explicit LocalizationBundle(std::string name = {}, std::vector<Localization<T>> localizations = {})
        : m_Name(std::move(name)), m_Localizations(std::move(localizations)) {}

    const std::string& Name() const override { return m_Name; }
    ValueType LocalizationType() const override { return ValueTypeOf<T>(); }
    const std::vector<Localization<T>>& Localizations() const { return m_Localizations; }
    std::vector<const ILocalization*> Entries() const override {
        std::vector<const ILocalization*> entries;
        for (const ILocalization& entry : m_Localizations) entries.push_back(&entry);
        return entries;
    }

protected:
    std::string m_Name;
    std::vector<Localization<T>> m_Localizations;
};

// Makes a bundle that is written in code known by a resource path, for as long as it lives.
//     const LocalizationBundleAsset signs{"Signs/fr", [] { return std::make_shared<LocalizationSpriteBundle>(…); }};
class LocalizationBundleAsset {
public:
    using Maker = std::function<BundlePtr()>;

    LocalizationBundleAsset(std::string resourcePath, Maker make);
    LocalizationBundleAsset(const LocalizationBundleAsset&) = delete;
    ~LocalizationBundleAsset();

    // In any letter case. None for an unknown path.
    static BundlePtr Load(std::string_view resourcePath);

private:
    std::string m_ResourcePath;
    Maker m_Make;
};

// Turns a file of some format into a bundle.
class ILocalizationBundleParser {
public:
    virtual ~ILocalizationBundleParser() = default;
    virtual ValueType LocalizationType() const = 0;
    // The kind of resource that it reads.
    virtual ValueType ExternalBundleType() const = 0;
    // Without the dot.
    virtual std::string_view ExternalBundleExtension() const = 0;
    virtual std::string_view ExternalBundleFormat() const = 0;
    virtual BundlePtr Parse(const std::string& bundlePath) const = 0;
};

}  // namespace framework
