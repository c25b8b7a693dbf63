#include <fmt/core.h>

#include "engine/core/Errors.h"
#include "engine/core/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "equation/catalogue/CardPrototypeBank.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/AudioManager.h"
#include "gui/app/PrefMgr.h"
#include "gui/input/MouseFinger.h"
#include "gui/screen/GUIUtility.h"
#include "levels/ChapterManager.h"
#include "levels/ProgressionManager.h"
#include "shell/orvel/OrvelMenu.h"
#include "shell/victory/Celebration.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

// The second edition's screen for a won chapter: it records the win, and opens the next chapter.
// Nothing leads here, and it is switched off: its creature only comes while it is being left, and its GUI pass says so.
// Escape leaves it.
class ScWin2 final : public OrvelMenu {
public:
    // Chapters count from 1.
    explicit ScWin2(int chapter) : m_NumChapter(chapter) {}

    // Makes room for a store's rating page. Rasters that nothing draws go by themselves.
    [[maybe_unused]] static void HandleRateButton() { equation::CardPrototypeBank::FlushAllTexture(); }

private:
    void Start() override {
        auto& progress = m_Services->Resolve<levels::ProgressionManager>();
        levels::Progression::Bundle& bundle = progress.Progression().GetOrCreateBundle();
        bundle.GetOrCreateChapter(m_NumChapter - 1).lastLevelWon = true;
        bundle.VerifyChapterUnlock(m_NumChapter);
        progress.Save();
        m_Chapters->SetCurrentIsland(m_NumChapter, m_BundleKey);

        Scene& scene = Object().GetScene();
        PlaceStage(scene, "Background", m_NumChapter);
        m_Skelk = AddCreature(scene, "Skelk", Texture::Load(fmt::format("Skelks/L{}_08", m_NumChapter)));
        m_AgeGatePopUp = AgeGatePopUp::AddTo(scene);
        sceneToLoadBack = PrefMgr::m_Game_MenuChapitre;
        m_StartTime = Time::Now();
        AudioManager::PlayClip2D("Sons/win_chapter_alt");
    }

    void Update() override {
        if (m_AgeGatePopUp->IsOpened() || InternalUpdate()) UpdateScWin();
        if (IsUserTriggersBack() && m_AgeGatePopUp->IsOpened()) m_AgeGatePopUp->Reset();
    }

    void UpdateScWin() {
        const float seconds = Time::Now() - m_StartTime;
        const float zoom = appStatusManager->GetScreen() == AppStatusManager::Screen::Small ? 2 : 1;
        m_Skelk->pixelInset = Rect::Around({}, SizeOf(m_Skelk->texture) * zoom * Unit() * Bounce(seconds));
        m_Skelk->SetEnabled(true);
        if (seconds > 0.1f && MouseFinger::TestButtonDown(Rect::At({}, GUIUtility::DeviceSize()))) {
            LoadScene(PrefMgr::m_Game_MenuChapitre);
        }
    }

    void OnGUI() override {
        Menu::OnGUI();
        if (IsLeavingScene()) return;
        throw InvalidOperationError(
            "This class isn't in use. If we ever reenable it, we should fix the text localization below to use "
            "parametrized values");
    }

    int m_NumChapter;
    float m_StartTime = 0;
    Ref<GUITexture> m_Skelk;
    Ref<AgeGatePopUp> m_AgeGatePopUp;
};

const SceneEntry entry{"ScWin2", [](Scene& scene) {
                           scene.CreateObject("Camera").AddComponent<Camera>();
                           scene.CreateObject("Menu").AddComponent<ScWin2>(1);
                       }};

}  // namespace
}  // namespace shell
