/*
 * Carries the settings between the store and the running app. Initialize loads the record once,
 * copies the tutorial switch, adds the stored volumes to AudioManager and then subscribes to the
 * host's language. While the app runs, the present values live in members and in AudioManager, and
 * the record catches up with them only in Save.
 */
#include "gui/app/AppStatusManager.h"

#include <utility>

#include <fmt/format.h>

#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "engine/core/StaticReset.h"
#include "engine/imgui/GUI.h"
#include "engine/input/Input.h"
#include "framework/core/BuildEnv.h"
#include "framework/persistence/DataStorageRecoveryExtensions.h"
#include "gui/app/AppStatus.h"
#include "gui/app/AudioManager.h"
#include "gui/app/IAppContextServiceLayer.h"

namespace gui {

using namespace engine;

namespace {

// These repeat the initialisers in the header and have to change together with them.
const StaticReset reset{[] {
    AppStatusManager::UseDoubleClickControl = false;
    AppStatusManager::UseKillBubbleCorner = true;
    AppStatusManager::m_ShowRadarWhenWrong = AppStatusManager::ShowRadarWhenWrong;
    AppStatusManager::LogTextInconsistencies = true;
    AppStatusManager::editorMode = AppStatusManager::EditorMode::Normal;
    AppContextLayerHelper::implementation = nullptr;
}};

}  // namespace

AppStatusManager::AppStatusManager(framework::IFullDataStorage& storage, IAppContextServiceLayer& serviceLayer)
    : m_Storage(storage), m_ServiceLayer(serviceLayer), m_AppStatus(std::make_shared<AppStatus>()) {}

Language AppStatusManager::DefaultSystemLanguage() {
    const Language language = LanguageOfLocale(Application::SystemLocale()).value_or(Language::English);
    // These two are spoken only when somebody chooses them.
    return language == Language::Romanian || language == Language::Galego ? Language::English : language;
}

Language AppStatusManager::StringToLanguage(const std::optional<std::string>& name, Language defaultLanguage) {
    for (const LanguageInfo& info : AllLanguages()) {
        // An absent name equals no language's name, so none and an unknown name both end at the
        // default.
        if (name == info.name) return info.language;
    }
    return defaultLanguage;
}

std::string AppStatusManager::GetFullDisplayVersionNumber() {
    return framework::BuildEnv::GetFullVersionNumber().value_or("");
}

void AppStatusManager::SetCurrentLanguage(Language language) {
    const bool isSupported = FindLanguage(language) != nullptr;
    m_CurrentLanguage = isSupported ? language : AllLanguages().front().language;
    if (!isSupported) {
        Log::Info(fmt::format("Language {} not supported in this build, falling back to {}", ToString(language),
                              ToString(m_CurrentLanguage)));
    }
}

void AppStatusManager::NextLanguage() {
    // The language's number serves as its index in AllLanguages, so that list has to follow the
    // order of the enum. With five languages, number 4 gives (4 + 1) % 5 = 0, the first again.
    const std::size_t next = (static_cast<std::size_t>(m_CurrentLanguage) + 1) % AllLanguages().size();
    SetCurrentLanguage(AllLanguages()[next].language);
}

void AppStatusManager::Save() {
    m_AppStatus->language = ToString(m_CurrentLanguage);
    m_AppStatus->showTutorials = m_ShowTutorials;
    m_AppStatus->musicVol = AudioManager::MusicVol();
    m_AppStatus->soundEffectVol = AudioManager::SoundEffectVol();
    m_Storage.Set(std::string(StorageKey), m_AppStatus);
}

void AppStatusManager::Initialize() {
    // Loading twice would add the volumes twice.
    if (std::exchange(m_IsInitialized, true)) return;
    Log::Info("Starting: " + GetFullDisplayVersionNumber());
    try {
        Load();
    } catch (const std::exception& error) {
        Log::Error("Failed loading prefs");
        Log::Exception(error);
        // The flag is already set by now, so a later call returns at once and does not try the
        // load again.
        throw;
    }
}

void AppStatusManager::Tick() {
    if (Input::KeyDown(Key::L) && !GUI::TextFieldHasFocus()) NextLanguage();
}

void AppStatusManager::Dispose() {
    // The handler holds a bare pointer to this object, so the host must stop calling it before the
    // object goes.
    m_HostLanguage.Cancel();
}

void AppStatusManager::Load() {
    m_AppStatus = framework::GetOrCreateSafe<AppStatus>(m_Storage, std::string(StorageKey));
    m_ShowTutorials = m_AppStatus->showTutorials;
    // AudioManager can only add a step. The music starts from 0, so a stored 0.51 gives 0 + 0.51 =
    // 0.51.
    AudioManager::AddMusicVol(m_AppStatus->musicVol);
    AudioManager::AddSoundEffectVol(m_AppStatus->soundEffectVol);
    // Has to follow the loading of the record, because the handler is called at once and may read
    // the stored language.
    m_HostLanguage = m_ServiceLayer.SetupLanguage([this](const auto& imposed) { FollowHostLanguage(imposed); });
}

void AppStatusManager::FollowHostLanguage(const std::optional<std::string>& imposed) {
    // Without an options screen nobody could undo a stored choice, so it does not count.
    const bool storedChoiceCounts = !imposed && m_ServiceLayer.CanShowOptionsMenu();
    // An imposed name wins over the stored one. With none imposed and no options menu, the empty
    // `imposed` is passed on and the device's language results.
    SetCurrentLanguage(StringToLanguage(storedChoiceCounts ? m_AppStatus->language : imposed, DefaultSystemLanguage()));
}

}  // namespace gui
