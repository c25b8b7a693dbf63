#include <fmt/core.h>

#include "board/scenery/PlayScenery.h"
#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/IAppContextServiceLayer.h"
#include "gui/app/PrefMgr.h"
#include "gui/app/ProfileContext.h"
#include "gui/text/TextManager.h"
#include "levels/ChapterManager.h"
#include "levels/LevelTools.h"
#include "levels/ProgressionManager.h"
#include "play/replay/InputInfoReader.h"
#include "shell/menus/Lettering.h"
#include "shell/victory/Celebration.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;
using namespace levels;

constexpr int kChapterBeforeRating = 1;
constexpr int kChapterBeforeFirstDiploma = 4;
constexpr int kLastChapter = ChapterManager::NB_ISLANDS;

constexpr Spot kFlag{kTop, {0, -96}};
constexpr Spot kStarPlate{kBottom, {0, 78}, 4};

// A chapter is won: its creature bounces onto a stage, full-grown. In practice a treasure stands there instead.
// It waits for its button, which leads to the chapter menu or to what that chapter has earned.
class ScWin1 final : public VictoryScreen {
public:
    ScWin1() : VictoryScreen(1) {}

    void Inject(Container& container) override {
        Menu::Inject(container);
        container.Fill(m_Chapters, m_ChapterBank, m_Progress);
    }

private:
    void Start() override;
    void UpdateScWin() override;
    void HandleClicks() override;
    void OnGUI() override;
    bool BackButtonReturnsWhereItBelongs() const override { return true; }

    void SetStage();
    void LoadCreature();
    void OnBtnSkipPressed();
    Task<> AskForRating(IAppContextServiceLayer* host);
    void ContinueToChaptersMenu() { LoadScene(PrefMgr::m_Game_MenuChapitre); }

    ChapterManager* m_Chapters = nullptr;
    ChapterBank* m_ChapterBank = nullptr;
    ProgressionManager* m_Progress = nullptr;

    // From 1.
    int m_NumChapter = 1;
    // None in practice.
    Ref<GUITexture> m_Skelk;
    Vector2 m_SkelkSize;
    const Texture* m_TheTexFrontL = nullptr;
    const Texture* m_TheTexFrontR = nullptr;
    bool m_ClickDone = false;
};

void ScWin1::Start() {
    m_NumChapter = m_Chapters->currentChapterId + 1;
    CreateBackButton("");
    AddNextButton("WinChapNext", {{0.85f, 0.25f}})->InputDown.Add(*this, [this] { OnBtnSkipPressed(); });
    SetStage();
    SetDefaultFadeTexture();
    Celebrate(PlacePicture(Object().GetScene().CreateObject("Halo"), "Scenes/ScVictory/Rays", {.z = 2}),
              "Sons/win_chapter_alt");
}

void ScWin1::SetStage() {
    Scene& scene = Object().GetScene();
    // As the first scene it follows no chapter, and celebrates the first.
    const std::string& background = m_ChapterBank->chapters.at(m_NumChapter - 1).backgroundImage;
    PlacePicture(scene.CreateObject("StarPlate"), "Scenes/ScVictory/StarPlate", kStarPlate);
    if (!ProfileContext::m_IsSideA) {
        PlacePanorama(scene.CreateObject("Background"), "Images/fond/" + background);
        PlacePanorama(scene.CreateObject("Stage"), "Scenes/ScVictory/StagePractice", 3);
        return;
    }
    PlaceStage(scene, "Sky", m_NumChapter);
    const std::string place = "Images/fond/" + background.substr(0, background.find_last_not_of('b') + 1);
    m_TheTexFrontL = Texture::Load(place + "Plan1");
    m_TheTexFrontR = Texture::Load(place + "Plan2");
    LoadCreature();
}

void ScWin1::LoadCreature() {
    const bool isSmallScreen = appStatusManager->GetScreen() == AppStatusManager::Screen::Small;
    const Texture* const large = isSmallScreen ? nullptr : Texture::Load(fmt::format("Skelks/L{}_08", m_NumChapter));
    const Texture* const picture = large ? large : Texture::Load(SmallCreature(m_NumChapter));
    m_SkelkSize = SizeOf(picture) * (large ? 1.0f : 2.0f);
    m_Skelk = AddCreature(Object().GetScene(), "Skelk", picture);
}

void ScWin1::UpdateScWin() {
    if (!m_Skelk) return;
    m_Skelk->pixelInset = Rect::Around({}, m_SkelkSize * Unit() * Bounce(Seconds()));
    m_Skelk->SetEnabled(true);
    FadeHaloIn();
}

void ScWin1::HandleClicks() {
    if (play::InputInfoReader::m_SolutionTester && LevelTools::Next && !std::exchange(m_ClickDone, true)) {
        LevelTools::Next(*sceneContextLoader);
    }
}

void ScWin1::OnBtnSkipPressed() {
    if (IsLeavingScene()) return;
    IAppContextServiceLayer* const host = ProfileContext::AppContextService();
    if (!ProfileContext::m_IsSideA) {
        LoadScene(PrefMgr::m_Game_MenuChapPractice);
    } else if (m_NumChapter == kChapterBeforeFirstDiploma && appContextServiceLayer->CanUseDiplomaFeature()) {
        sceneToLoadBackOnReturn = PrefMgr::m_Game_MenuChapitre;
        LoadScene("ScDiplomaInter");
    } else if (m_NumChapter == kChapterBeforeRating && host && host->CanShowRateAppDialog()) {
        AskForRating(host);
    } else if (m_NumChapter == kLastChapter) {
        LoadScene("ScVictoryAll");
    } else {
        ContinueToChaptersMenu();
    }
}

// The stage stays behind the host's dialog, and nothing on it can be pressed.
Task<> ScWin1::AskForRating(IAppContextServiceLayer* host) {
    Freeze();
    try {
        co_await host->RequestRateApp();
        Log::Info("requesting review result:done");
    } catch (const std::exception& error) {
        Log::Error(fmt::format("exception requesting review:{}", error.what()));
    }
    ContinueToChaptersMenu();
}

void ScWin1::OnGUI() {
    Menu::OnGUI();
    if (IsLeavingScene()) return;
    {
        // Upside down, its ornament lies below the words.
        const GUIScope scope;
        GUI::RotateAroundPivot(180, RectOf(kFlag).Center());
        DrawPicture(kFlag, "Images/Tutorial/NewPowerN");
    }
    const TextManager& texts = TextManager::Instance();
    DrawWords({kTop, {0, -70}}, texts.Get("ChapterWin.ChapterXFinished", m_NumChapter), {36, kPaper, 340});
    DrawWords({kTop, {0, -110}}, texts.Get("ChapterWin.Congrats"), {26, kPaper, 340});
    DrawStarCount(kStarPlate, std::to_string(m_Progress->Progression().GetOrCreateBundle().Stars()), {38, kPaper, 80});
    board::DrawForegrounds(m_TheTexFrontL, m_TheTexFrontR);
    ButtonManager::Instance().OnGUI();
    RenderPopupCamera();
}

void Build(Scene& scene) {
    scene.CreateObject("Camera").AddComponent<Camera>();
    scene.CreateObject("Menu").AddComponent<ScWin1>();
}

const SceneEntry entry{"ScVictory", Build};
// The level designers' tools know it by this name.
const SceneEntry olderName{"ScVictory1", Build};

}  // namespace
}  // namespace shell
