#pragma once

#include <any>
#include <functional>
#include <span>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "framework/localization/ILocaleHandler.h"
#include "framework/localization/LocalizedField.h"

namespace framework {

class LocalizationManager;

// Logs an error of the work and goes on: one wrong key or name must not leave a whole screen untranslated.
void LoggingSlips(const std::function<void()>& work);

// Puts the values of a language where they are shown.
class ILocalizer {
public:
    // Whether a pass is made for the locale that is shown already.
    enum class Force { No, Yes };

    virtual ~ILocalizer() = default;
    virtual void Initialize() = 0;
    virtual void Localize(const Glocale& locale, LocalizationManager& localizationManager, Force force) = 0;
};

// Takes part in the localising of every component of exactly one class.
class IComponentLocalizer {
public:
    virtual ~IComponentLocalizer() = default;
    virtual const std::type_info& ComponentType() const = 0;
    virtual void BeforeLocalize(ILocalizer& localizer, engine::Component& component) = 0;
    virtual void AfterLocalize(ILocalizer& localizer, engine::Component& component) = 0;
};

// Keeps all that is registered with it in the language of the interface: from Initialize on, at its registration and
// at every change. A member that can't be given its value is logged as an error and left alone; the others go on.
class LocalizerManager : public ILocaleHandler, public engine::IInitializable, public IPrioritizable {
public:
    explicit LocalizerManager(LocalizationManager& localizationManager) : m_LocalizationManager(localizationManager) {}

    int Priority() const override { return kAfterContent; }
    std::any GetObject(ValueType type, std::string_view key, const Glocale& locale) const;

    void OnLocaleSet(const Glocale& locale, const Glocale& localeUI) override;
    void Initialize() override;

    // A localizer that is localizable as well counts as the latter.
    void Register(ILocalizer& localizer);
    void Unregister(ILocalizer& localizer);
    void Register(ILocalizable& localizable);
    void Unregister(ILocalizable& localizable) { std::erase(m_Localizables, &localizable); }
    void Register(IComponentLocalizer& hook) { m_ComponentLocalizers.push_back(&hook); }
    void Unregister(IComponentLocalizer& hook) { std::erase(m_ComponentLocalizers, &hook); }

    void UpdateLocalizers(const Glocale& locale);
    void UpdateLocalizers(const Glocale& locale, std::span<ILocalizer* const> localizers);
    void UpdateLocalizer(const Glocale& locale, ILocalizer& localizer, ILocalizer::Force force = ILocalizer::Force::No);
    void UpdateLocalizables(const Glocale& locale);

    // Resolves the object's fields.
    void Initialize(ILocalizable& localizable);
    void Localize(ILocalizable& localizable);
    void Localize(const Glocale& locale, ILocalizable& localizable);
    void Localize(const Glocale& locale, const MemberBinding& field);
    void BeforeLocalize(ILocalizer& localizer, engine::Component& component);
    void AfterLocalize(ILocalizer& localizer, engine::Component& component);

private:
    bool IsReady() const { return m_Initialized && m_LocaleUI; }
    std::vector<IComponentLocalizer*> HooksFor(const engine::Component& component) const;
    void UpdateAll();

    LocalizationManager& m_LocalizationManager;
    const Glocale* m_LocaleUI = nullptr;
    std::vector<IComponentLocalizer*> m_ComponentLocalizers;
    std::vector<ILocalizer*> m_Localizers;
    std::vector<ILocalizable*> m_Localizables;
    bool m_Initialized = false;
};

}  // namespace framework
