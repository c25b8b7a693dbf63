/*
 * Carries a screen from injection through its frames to the load of the next scene. Inject must
 * come before OnCreate, which then lets the screen set itself up. In each frame InternalUpdate
 * runs the shared buttons and the back key, either of which can end in LoadScene. From there the
 * path is fade, wait, load, and m_IsLeavingScene tells the rest of the screen to stand still
 * meanwhile. The fader and the name of the scene to return to are shared by all menus.
 */
#include "gui/menu/Menu.h"

#include <cmath>
#include <utility>

#include "engine/canvas/Focus.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Logger.h"
#include "engine/core/StaticReset.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/GUITexture.h"
#include "engine/graphics/Screen.h"
#include "engine/imgui/GUI.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Waits.h"
#include "framework/persistence/DataStorageManager.h"
#include "framework/scenes/ISceneContextLoader.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/AudioManager.h"
#include "gui/app/IAppContextServiceLayer.h"
#include "gui/app/ProfileContext.h"
#include "gui/menu/FadeInOutTransitioner.h"
#include "gui/menu/IMenuOverlay.h"
#include "gui/screen/GUIUtility.h"
#include "gui/screen/ScreenManager.h"
#include "gui/stats/GamingStatsManager.h"

namespace gui {

using namespace engine;
using namespace framework;

namespace {

constexpr const char* kTitleScene = "Intro";
constexpr const char* kOptionsScene = "ScOption";
constexpr float kOptionsMargin = 15;
constexpr float kZoomOnSmallScreens = 1.5f;
// The shapes in which every screen of the game is whole. A phone could be turned, but a window can't.
constexpr AspectRange kGameShapes{5 / 4.0f, 12 / 5.0f};

Ref<FadeInOutTransitioner> fader;

const Logger logger{"Menu"};

// Also the standard screen, which would follow only in the next frame.
void LimitScreen(std::optional<AspectRange> shapes) {
    Screen::LimitAspect(shapes);
    ScreenManager::DetectResolution();
}

const StaticReset reset{[] {
    fader = nullptr;
    Menu::sceneToLoadBackOnReturn.clear();
}};

// A button must stay usable even when its picture is missing.
Vector2 SizeOfButton(const Texture* picture) {
    return picture ? picture->Size() : Vector2{80, 80};
}

// No member of the menu, which the load ends.
Task<> LoadAsSibling(ISceneContextLoader* loader, std::string scene) {
    // The name is taken by value, so it lives in the task itself and stays valid once the menu is
    // gone.
    co_await loader->LoadSceneAsync(std::move(scene), LoadSceneMode::Single, LoadSceneRelationship::Sibling);
}

}  // namespace

FadeInOutTransitioner& Menu::Fader() {
    if (!fader) fader = Scenes::Kept().CreateObject("FaderGO").AddComponent<FadeInOutTransitioner>();
    return *fader;
}

void Menu::SetDefaultFadeTexture() {
    // No fader is made just for this, as a new one starts with the default texture anyway.
    if (fader) fader->SetDefaultTexture();
}

void Menu::FadeOut() {
    // This marks no menu as leaving; only the load functions do that. A caller that just wants the
    // screen covered must stop its own screen.
    ButtonManager::Instance().DiscardAllButtons();
    Fader().FadeOut();
}

bool Menu::IsFadeComplete() {
    // Also true after a finished fade in, or for a fader that has never faded. It means "covered"
    // only after a FadeOut.
    return fader && fader->IsFadeCompleted();
}

void Menu::PlayClickButtonSound() {
    AudioManager::PlayClip2D("Sons/SndEff_click_sound");
}

bool Menu::IsUserTriggersBack() {
    return Input::KeyDown(Key::Escape) && !IsDialogInFront();
}

SceneObject* Menu::FindAndAdaptToScreenRect(std::string_view name, InsetFit fit) {
    SceneObject* object = SceneObject::Find(name);
    if (GUITexture* picture = object ? object->GetComponent<GUITexture>() : nullptr) {
        Rect& inset = picture->pixelInset;
        inset = fit == InsetFit::KeepRatio ? GUIUtility::AdaptToScreenRectKeepRatio(inset)
                                           : GUIUtility::AdaptToScreenRect(inset);
    }
    // The object is returned even when it has no picture to adapt.
    return object;
}

void Menu::LoadScene(const std::string& scene, Fading fading, const Texture* fadeTexture) {
    if (!Scenes::Exists(scene)) {
        Log::Error("Failure to load level: " + scene);
    } else if (m_IsLeavingScene) {
        Log::Warning("Trying to load scene " + scene + " while leaving scene");
        // LoadWhenCovered reads this name when the fade ends, so the last request wins. Once the
        // load has begun, the new name has no effect.
        m_SceneToLoad = scene;
    } else if (fading == Fading::None) {
        LoadSceneAsync(scene);
    } else {
        m_IsLeavingScene = true;
        m_SceneToLoad = scene;
        Fader().SetFastFading(fading == Fading::Fast);
        if (fadeTexture) Fader().SetTexture(fadeTexture);
        // Must come before the wait. It restarts the fade, whereas a fader left over from the last
        // fade in would report completion at once and the scene would change uncovered.
        FadeOut();
        LoadWhenCovered();
    }
}

Task<> Menu::LoadWhenCovered() {
    co_await WaitUntil(IsFadeComplete);
    LoadSceneAsync(m_SceneToLoad);
}

Task<> Menu::LoadSceneAsync(std::string scene) {
    // The loader would refuse it too, but by then this menu has stopped listening.
    if (!Scenes::Exists(scene)) return FailedTask(ArgumentError("Failure to load level: " + scene));
    // Set here as well, because a direct call doesn't pass through the fading branch of LoadScene.
    m_IsLeavingScene = true;
    // Only the first call loads. If a direct call starts the load during a fade, the later one
    // from LoadWhenCovered ends here. Its task is already complete and says nothing about whether
    // the load is done.
    if (std::exchange(m_IsLoading, true)) return CompletedTask();
    logger.Debug("Loading scene: {0}", scene);
    return LoadAsSibling(sceneContextLoader, std::move(scene));
}

void Menu::Inject(Container& container) {
    appContextServiceLayer = &container.Resolve<IAppContextServiceLayer>();
    sceneContextLoader = &container.Resolve<ISceneContextLoader>();
    appStatusManager = &container.Resolve<AppStatusManager>();
    dataStorageManager = container.TryResolve<DataStorageManager>();
    gamingStatsManager = container.TryResolve<GamingStatsManager>();
    m_Overlay = container.TryResolve<IMenuOverlay>();
}

void Menu::OnCreate() {
    // Inject fills this pointer, so null means that it hasn't run. The menu then stays disabled,
    // and neither the screen limits nor InternalAwake are applied.
    if (!appStatusManager) {
        Log::Warning("Awake called before injection, call awake manually after instantiate component");
        SetEnabled(false);
        return;
    }
    LimitScreen(kGameShapes);
    // Fetched before InternalAwake, so that a screen can use the profile in its own set-up.
    profileContext = ProfileContext::Instance();
    InternalAwake();
}

void Menu::OnDisable() {
    InternalOnDisable();
}

void Menu::OnDestroy() {
    // A load without fading never goes through FadeOut, so the buttons have to be dropped here
    // too. InternalOnDestroy runs after they have left the manager.
    ButtonManager::Instance().DiscardAllButtons();
    InternalOnDestroy();
    LimitScreen(std::nullopt);
}

void Menu::OnButtonBackButtonClicked() {
    if (m_IsLeavingScene) return;
    // The shared name counts only if it is set and the screen asks for it. Otherwise the screen's
    // own sceneToLoadBack is used, and an empty one becomes the title scene.
    const bool returnsHome = !sceneToLoadBackOnReturn.empty() && BackButtonReturnsWhereItBelongs();
    const std::string& target = returnsHome ? sceneToLoadBackOnReturn : sceneToLoadBack;
    LoadScene(target.empty() ? kTitleScene : target);
    PlayClickButtonSound();
}

void Menu::OnOptionButtonBtnClicked() {
    PlayClickButtonSound();
    LoadScene(kOptionsScene);
}

bool Menu::HandleOnScBackButton() {
    // True without any key press, so that a screen on its way out does nothing more in its update.
    if (m_IsLeavingScene) return true;
    if (!IsUserTriggersBack()) return false;
    OnButtonBackButtonClicked();
    return true;
}

bool Menu::InternalUpdate() {
    // Buttons go first: a click may start the departure, and the flag read below then ends the
    // same frame for the screen. The overlay is updated even while leaving, though OnGUI no longer
    // draws it.
    ButtonManager::Instance().Update();
    if (m_Overlay) m_Overlay->Update();
    return m_IsLeavingScene || HandleOnScBackButton();
}

void Menu::OnGUI() {
    if (!m_IsLeavingScene && m_Overlay) m_Overlay->OnGUI();
}

void Menu::CreateBackButton(std::string sceneToLoad) {
    // Stored before the check for an existing button, so a second call can change the target
    // without making another button.
    sceneToLoadBack = std::move(sceneToLoad);
    if (ButtonManager::Instance().IsButtonPresent("Back")) return;

    const Texture* up = Texture::Load("Images/HUD/MenuBtnU");
    Vector2 size = SizeOfButton(up);
    if (appStatusManager->GetScreen() == AppStatusManager::Screen::Small) {
        // Cut to whole pixels: 80 becomes 120, and 81 becomes 121 rather than 121.5.
        size = {std::trunc(size.x * kZoomOnSmallScreens), std::trunc(size.y * kZoomOnSmallScreens)};
    }
    backButton =
        std::make_shared<CVButton>("Back", Vector2{0, 0}, size, up, nullptr, Texture::Load("Images/HUD/MenuBtnD"));
    backButton->m_BtPixelInset = size / 2;
    backButton->InputUp.Add(*this, [this] { OnButtonBackButtonClicked(); });
    ButtonManager::Instance().AddButton(backButton);
}

void Menu::CreateOptionsButton() {
    // optionsButton stays null when the host refuses, so a screen must test it before use.
    if (!appContextServiceLayer->CanShowOptionsMenu()) return;
    if (ButtonManager::Instance().IsButtonPresent("Options")) return;

    const Texture* picture = Texture::Load("Images/IntroCV2/btnOptions");
    const Vector2 size = SizeOfButton(picture);
    optionsButton = std::make_shared<CVButton>("Options", Vector2{0, 1}, size, picture);
    // Half the size plus the margin, inwards from the corner: an 80 by 80 button gets (55, -55).
    optionsButton->m_BtPixelInset = {size.x / 2 + kOptionsMargin, -size.y / 2 - kOptionsMargin};
    optionsButton->InputUp.Add(*this, [this] { OnOptionButtonBtnClicked(); });
    ButtonManager::Instance().AddButton(optionsButton);
}

void Menu::DrawHintButton() const {
    GUI::DrawTexture(m_RButtonHint, m_TexHintButton);
}

void Menu::RenderPopupCamera() const {
    if (!popupCamera) return;
    // Repeated on each call, which also catches a camera that was switched on again in between.
    popupCamera->SetEnabled(false);
    popupCamera->Render();
}

}  // namespace gui
