#pragma once

#include <string>

#include "accounts/profiles/ProfileSelectorView.h"
#include "backend/login/ILoginAccessController.h"
#include "engine/audio/AudioClip.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace accounts {

// The scene in which a teacher or a parent picks the child who is to play: it dresses the stage, and launches the game.
// Without any profile it points at the way to the first one.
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

    engine::Ref<engine::SceneObject> titleContainer;
    engine::Ref<engine::SceneObject> tutorArrow;
    engine::Ref<ProfileSelectorView> profileSelector;
    engine::Ref<engine::Picture> pedestal;
    engine::Ref<engine::SceneObject> customDecorContainer;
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
