#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/scene/Component.h"
#include "framework/localization/LocalizerManager.h"

namespace framework {

class Localizer;

// For a component beside a Localizer that wants a say before and after each of its passes.
class ILocalizerCallbackReceiver {
public:
    virtual ~ILocalizerCallbackReceiver() = default;
    virtual void OnBeforeLocalize(const Glocale& locale, Localizer& localizer, LocalizationManager& manager) = 0;
    virtual void OnAfterLocalize(const Glocale& locale, Localizer& localizer, LocalizationManager& manager) = 0;
};

// Keeps members of the other components on its object in the language of the interface: a picture, a voice, a font.
// (A label needs none: it can name its key itself.) While it is switched off it misses changes, and catches up later.
// Where no container has a LocalizerManager it does nothing.
class Localizer : public engine::Component, public ILocalizer {
public:
    // That of the last pass, or none.
    const Glocale* Locale() const { return m_Locale; }
    const std::vector<LocalizedComponentField>& LocalizedFields() const { return m_LocalizedFields; }
    const LocalizedComponentField& GetField(std::size_t index) const { return m_LocalizedFields.at(index); }

    void SetLocale(const Glocale* locale) { m_Locale = locale; }
    // It gets its value in the next pass. A component of another object is refused, with an error in the log.
    void AddField(engine::Component& component, std::string fieldName, std::string key = {});
    void RemoveField(const engine::Component& component, std::string_view fieldName);

    void Inject(engine::Container& container) override;
    void Initialize() override;
    void Localize(const Glocale& locale, LocalizationManager& localizationManager, Force force) override;
    // Once, for an object that isn't registered.
    void Localize(ILocalizable& localizable);
    void Localize(const Glocale& locale, ILocalizable& localizable);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    // Shares in the container, since the object may be kept beyond the scene that served it.
    std::shared_ptr<LocalizerManager> m_LocalizerManager;
    std::vector<LocalizedComponentField> m_LocalizedFields;
    const Glocale* m_Locale = nullptr;
};

// Starts an audio source again when a Localizer has given it another clip, if it was playing or starts by itself.
class AudioSourceClipLocalizer final : public engine::Component, public ILocalizerCallbackReceiver {
public:
    void OnBeforeLocalize(const Glocale&, Localizer& localizer, LocalizationManager&) override;
    void OnAfterLocalize(const Glocale&, Localizer&, LocalizationManager&) override;

private:
    engine::Ref<engine::AudioSource> m_AudioSource;
    bool m_Searched = false;
    bool m_WasPlaying = false;
};

}  // namespace framework
