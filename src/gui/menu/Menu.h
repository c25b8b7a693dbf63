#pragma once

#include <string>
#include <string_view>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Task.h"
#include "gui/widgets/ButtonManager.h"

namespace engine {
class Camera;
}

namespace framework {
class DataStorageManager;
class ISceneContextLoader;
}  // namespace framework

namespace gui {

class AppStatusManager;
class FadeInOutTransitioner;
class GamingStatsManager;
class IAppContextServiceLayer;
class IMenuOverlay;
class ProfileContext;

// The base of every screen of the game: its services, the back and options buttons, and the one way to leave.
// A screen begins `Update` with `if (InternalUpdate()) return;`, and `OnGUI` with `Menu::OnGUI()` and a return
// while `IsLeavingScene()`; it draws the `ButtonManager` itself, as a rule last. All buttons go when the menu does.
// While one lives, the game's screen stands between quiet bars in a window that is too upright or too wide for it.
class Menu : public engine::Component {
public:
    enum class Fading { None, Normal, Fast };
    enum class InsetFit { Stretch, KeepRatio };

    // The menu that screens opened from it come back to.
    static inline std::string sceneToLoadBackOnReturn;

    // The one fader of the process, made at the first need.
    static FadeInOutTransitioner& Fader();
    static void SetDefaultFadeTexture();
    // Takes the buttons away and covers the screen.
    static void FadeOut();
    static bool IsFadeComplete();

    static void PlayClickButtonSound();
    // Escape went down in this frame, and no dialog of a host lies in front.
    static bool IsUserTriggersBack();
    // Turns the inset of that object's screen picture from reference units into pixels. None for an unknown name.
    static engine::SceneObject* FindAndAdaptToScreenRect(std::string_view name, InsetFit fit);

    bool IsLeavingScene() const { return m_IsLeavingScene; }

    // Loads a scene in the place of this one; it fades in by itself. Without a texture the last one fades again.
    // A second request replaces the first until the load has begun. An unknown scene is logged, and the menu stays.
    void LoadScene(const std::string& scene, Fading fading = Fading::Normal,
                   const engine::Texture* fadeTexture = nullptr);
    // Without fading. The task outlasts this menu; for an unknown scene it fails, and the menu stays.
    engine::Task<> LoadSceneAsync(std::string scene);

    // A scene may name one, for pictures that lie over what the screen draws in its GUI pass.
    engine::Ref<engine::Camera> popupCamera;

    // A screen that needs more services overrides this and calls it first.
    void Inject(engine::Container& container) override;

protected:
    // The screen's own set-up, once it has its services.
    virtual void InternalAwake() {}
    virtual void InternalOnDisable() {}
    virtual void InternalOnDestroy() {}

    virtual void OnButtonBackButtonClicked();
    virtual void OnOptionButtonBtnClicked();
    // True for a screen that goes back to `sceneToLoadBackOnReturn` rather than to a scene of its own.
    virtual bool BackButtonReturnsWhereItBelongs() const { return false; }
    // True when the frame is over for this screen.
    virtual bool HandleOnScBackButton();

    // Runs the buttons, the overlay and the back key. True when the frame is over for this screen.
    bool InternalUpdate();
    void OnGUI() override;

    // Top left. An empty name leads to the title screen.
    void CreateBackButton(std::string sceneToLoad);
    // Bottom left, if the host allows options.
    void CreateOptionsButton();
    void DrawHintButton() const;
    // Nothing without one. From the first call on, what it sees is drawn only here.
    void RenderPopupCamera() const;

    // Never null from `InternalAwake` on.
    AppStatusManager* appStatusManager = nullptr;
    IAppContextServiceLayer* appContextServiceLayer = nullptr;
    framework::ISceneContextLoader* sceneContextLoader = nullptr;
    // Null where the container has none.
    framework::DataStorageManager* dataStorageManager = nullptr;
    GamingStatsManager* gamingStatsManager = nullptr;
    ProfileContext* profileContext = nullptr;

    ButtonPtr backButton;
    ButtonPtr optionsButton;
    std::string sceneToLoadBack;

    const engine::Texture* m_TexHintButton = nullptr;
    engine::Rect m_RButtonHint;  // In device pixels.

private:
    void OnCreate() final;
    void OnDisable() final;
    void OnDestroy() final;

    engine::Task<> LoadWhenCovered();

    IMenuOverlay* m_Overlay = nullptr;
    std::string m_SceneToLoad;
    bool m_IsLeavingScene = false;
    bool m_IsLoading = false;
};

}  // namespace gui
