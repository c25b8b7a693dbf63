#include "framework/localization/Localizer.h"

#include <fmt/core.h>

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace framework {

using namespace engine;

void Localizer::AddField(Component& component, std::string fieldName, std::string key) {
    if (&component.Object() != &Object()) {
        Log::Error(fmt::format("The component {} is not contained by the same game object {} as Localizable component",
                               TypeName(typeid(component)), Object().Name()));
        return;
    }
    m_LocalizedFields.emplace_back(component, std::move(fieldName), std::move(key));
    if (IsRunning()) m_LocalizedFields.back().Initialize();
}

void Localizer::RemoveField(const Component& component, std::string_view fieldName) {
    const auto found = std::ranges::find_if(m_LocalizedFields, [&](const LocalizedComponentField& field) {
        return field.Container() == &component && field.Name() == fieldName;
    });
    if (found != m_LocalizedFields.end()) m_LocalizedFields.erase(found);
}

void Localizer::Inject(Container& container) {
    m_LocalizerManager = {Object().GetScene().GetContainer(), container.TryResolve<LocalizerManager>()};
}

void Localizer::Initialize() {
    for (LocalizedComponentField& field : m_LocalizedFields) {
        LoggingSlips([&field] { field.Initialize(); });
    }
}

void Localizer::Localize(const Glocale& locale, LocalizationManager& localizationManager, Force force) {
    if (!m_LocalizerManager || (force == Force::No && m_Locale == &locale)) return;
    m_Locale = &locale;
    const auto receivers = Object().GetComponents<ILocalizerCallbackReceiver>();
    for (auto* receiver : receivers) receiver->OnBeforeLocalize(locale, *this, localizationManager);
    for (const LocalizedComponentField& field : m_LocalizedFields) {
        if (field.Container()) m_LocalizerManager->Localize(locale, field);
    }
    for (auto* receiver : receivers) receiver->OnAfterLocalize(locale, *this, localizationManager);
}

void Localizer::Localize(ILocalizable& localizable) {
    if (m_Locale) Localize(*m_Locale, localizable);
}

void Localizer::Localize(const Glocale& locale, ILocalizable& localizable) {
    if (!m_LocalizerManager) return;
    m_LocalizerManager->Initialize(localizable);
    m_LocalizerManager->Localize(locale, localizable);
}

void Localizer::OnEnable() {
    if (m_LocalizerManager) m_LocalizerManager->Register(*this);
}

void Localizer::OnDisable() {
    if (m_LocalizerManager) m_LocalizerManager->Unregister(*this);
}

void AudioSourceClipLocalizer::OnBeforeLocalize(const Glocale&, Localizer& localizer, LocalizationManager&) {
    if (!std::exchange(m_Searched, true)) {
        const auto& fields = localizer.LocalizedFields();
        const auto clip = std::ranges::find(fields, ValueTypeOf<AudioClipValue>(), &MemberBinding::FieldType);
        if (clip != fields.end()) m_AudioSource = dynamic_cast<AudioSource*>(clip->Container());
    }
    m_WasPlaying = m_AudioSource && (m_AudioSource->IsPlaying() || m_AudioSource->m_PlayOnEnable);
}

void AudioSourceClipLocalizer::OnAfterLocalize(const Glocale&, Localizer&, LocalizationManager&) {
    if (m_AudioSource && m_WasPlaying && !m_AudioSource->IsPlaying()) m_AudioSource->Play();
}

}  // namespace framework
