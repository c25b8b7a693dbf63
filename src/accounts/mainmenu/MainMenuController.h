#pragma once

#include <string>

#include "accounts/mainmenu/MainMenuView.h"
#include "backend/login/ILoginAccessController.h"
#include "engine/audio/AudioClip.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace accounts {

// Dresses the main menu, and launches the game for the child who is picked there. A launch that fails can be repeated.
class MainMenuController final : public engine::Component {
public:
    struct Tint : engine::Color {
        ENGINE_FIELDS(r, g, b, a)
    };

    // The login screens show the same title.
    struct Settings {
        // Of object templates; the decor may be empty.
        std::string titleResourcePath = "Navigation/Title_UI";
        Tint pedestalColor;
        std::string customDecorPrefab;
        ENGINE_FIELDS(titleResourcePath, pedestalColor, customDecorPrefab)
    };

    void OnProfileLaunched(const std::string& profileId);

    void Inject(engine::Container& container) override;

    engine::Ref<MainMenuView> screen;
    // May be none.
    const engine::AudioClip* start = engine::AudioClip::Load("Sons/start");
    float startVolume = 0.5f;

private:
    void Start() override;

    void InitializeCustomization();
    engine::Task<> InitializeProfileSelectorAsync();
    void AddListeners();
    void RemoveListeners() { m_Listeners.Clear(); }
    engine::Task<> Launch(profiles::ProfilePtr profile);

    profiles::IProfileSessionManager* m_ProfileSessionManager = nullptr;
    backend::ILoginAccessController* m_LoginAccess = nullptr;
    profiles::ISyncProfileManager* m_ProfileManager = nullptr;
    const Settings* m_Settings = nullptr;
    engine::Subscriptions m_Listeners;
};

}  // namespace accounts
