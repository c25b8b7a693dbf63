#include "framework/localization/LocalizerManager.h"

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "framework/localization/LocalizationManager.h"

namespace framework {

using namespace engine;

namespace {

// A visit may switch others on and off.
template <class T>
void ForEachRegistered(const std::vector<T*>& registered, const auto& visit) {
    for (T* each : std::vector(registered)) {
        if (std::ranges::count(registered, each) > 0) visit(*each);
    }
}

}  // namespace

void LoggingSlips(const std::function<void()>& work) {
    try {
        work();
    } catch (const Error& slip) {
        Log::Error(slip.what());
    }
}

std::any LocalizerManager::GetObject(ValueType type, std::string_view key, const Glocale& locale) const {
    return m_LocalizationManager.GetObject(type, key, locale);
}

void LocalizerManager::OnLocaleSet(const Glocale&, const Glocale& localeUI) {
    if (std::exchange(m_LocaleUI, &localeUI) != &localeUI) UpdateAll();
}

void LocalizerManager::Initialize() {
    if (!std::exchange(m_Initialized, true)) UpdateAll();
}

void LocalizerManager::Register(ILocalizer& localizer) {
    if (auto* localizable = dynamic_cast<ILocalizable*>(&localizer)) return Register(*localizable);
    localizer.Initialize();
    m_Localizers.push_back(&localizer);
    if (IsReady()) UpdateLocalizer(*m_LocaleUI, localizer);
}

void LocalizerManager::Unregister(ILocalizer& localizer) {
    if (auto* localizable = dynamic_cast<ILocalizable*>(&localizer)) return Unregister(*localizable);
    std::erase(m_Localizers, &localizer);
}

void LocalizerManager::Register(ILocalizable& localizable) {
    m_Localizables.push_back(&localizable);
    Initialize(localizable);
    if (IsReady()) Localize(localizable);
}

void LocalizerManager::UpdateLocalizers(const Glocale& locale) {
    ForEachRegistered(m_Localizers, [&](ILocalizer& localizer) { UpdateLocalizer(locale, localizer); });
}

void LocalizerManager::UpdateLocalizers(const Glocale& locale, std::span<ILocalizer* const> localizers) {
    for (ILocalizer* localizer : localizers) UpdateLocalizer(locale, *localizer);
}

void LocalizerManager::UpdateLocalizer(const Glocale& locale, ILocalizer& localizer, ILocalizer::Force force) {
    localizer.Localize(locale, m_LocalizationManager, force);
}

void LocalizerManager::UpdateLocalizables(const Glocale& locale) {
    ForEachRegistered(m_Localizables, [&](ILocalizable& localizable) {
        Localize(locale, localizable);
        if (auto* localizer = dynamic_cast<ILocalizer*>(&localizable)) UpdateLocalizer(locale, *localizer);
    });
}

void LocalizerManager::Initialize(ILocalizable& localizable) {
    for (LocalizedField* field : localizable.LocalizedFields()) {
        LoggingSlips([&] { field->InitializeHierarchy(localizable); });
    }
}

void LocalizerManager::Localize(ILocalizable& localizable) {
    if (m_LocaleUI) Localize(*m_LocaleUI, localizable);
}

void LocalizerManager::Localize(const Glocale& locale, ILocalizable& localizable) {
    for (LocalizedField* field : localizable.LocalizedFields()) {
        // It may have come after a slip, or into a list since the last pass.
        if (!field->IsInitialized()) field->InitializeSelf(localizable);
        Localize(locale, *field);
    }
}

void LocalizerManager::Localize(const Glocale& locale, const MemberBinding& field) {
    if (field.LocalizableMode() == LocalizableType::Custom || field.IsEnumerable()) {
        for (ILocalizable* nested : field.LocalizableValues()) Localize(locale, *nested);
        return;
    }
    LoggingSlips([&] {
        field.SetValue(field.IsInitialized() ? GetObject(field.FieldType(), field.Key(), locale) : std::any());
    });
}

void LocalizerManager::BeforeLocalize(ILocalizer& localizer, Component& component) {
    for (IComponentLocalizer* hook : HooksFor(component)) hook->BeforeLocalize(localizer, component);
}

void LocalizerManager::AfterLocalize(ILocalizer& localizer, Component& component) {
    for (IComponentLocalizer* hook : HooksFor(component)) hook->AfterLocalize(localizer, component);
}

std::vector<IComponentLocalizer*> LocalizerManager::HooksFor(const Component& component) const {
    std::vector<IComponentLocalizer*> hooks = m_ComponentLocalizers;
    std::erase_if(hooks, [&](const auto* hook) { return hook->ComponentType() != typeid(component); });
    return hooks;
}

void LocalizerManager::UpdateAll() {
    if (!IsReady()) return;
    UpdateLocalizers(*m_LocaleUI);
    UpdateLocalizables(*m_LocaleUI);
}

}  // namespace framework
