#include "accounts/accessibility/AccessibilityManager.h"

#include "engine/container/Container.h"

namespace accounts {

AccessibilityManager::AccessibilityManager(ScreenReader& manager, const Options& options)
    : m_Manager(manager), m_UseStub(options.useStub), m_IsTouchBlockerEnabled(options.isTouchBlockerEnabled) {
    manager.Reinitialize();
    manager.SetReaderEnabled(options.isReaderEnabled);
    manager.SetSavesChoices(options.saveEnabledState);
    if (m_UseStub) {
        manager.Object().SetActive(false);
    } else {
        manager.blocksTouches = options.isTouchBlockerEnabled;
        manager.isEnabledByDefault = options.isEnabled;
    }
}

void AccessibilityManager::SetEnable(bool enable) {
    if (enable != IsEnabled()) Manager().Enable(enable);
}

void AccessibilityInstaller::InstallBindings(engine::Container& container) const {
    ScreenReader& reader = manager ? *manager : ScreenReader::Create();
    if (!reader.speech) reader.speech = std::make_shared<engine::SpeechDispatcher>();
    container.BindBorrowed(reader).As<framework::ILocaleHandler>();
    container.BindInstance(std::make_shared<AccessibilityManager>(reader, settings));
}

}  // namespace accounts
