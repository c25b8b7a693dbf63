#include "shell/title/IntroMenu.h"

#include <fmt/core.h>

#include "engine/app/Application.h"
#include "engine/core/Errors.h"
#include "engine/core/Random.h"
#include "engine/core/StaticReset.h"
#include "engine/imgui/GUI.h"
#include "gui/app/AudioManager.h"
#include "gui/app/IAppContextServiceLayer.h"
#include "gui/app/PrefMgr.h"
#include "gui/app/ProfileContext.h"
#include "gui/input/MouseFinger.h"
#include "gui/menu/IMenuOverlay.h"
#include "gui/screen/GUIUtility.h"
#include "gui/stats/GamingStatsManager.h"
#include "levels/ChapterManager.h"
#include "levels/LevelTools.h"
#include "levels/LevelTypeUtility.h"
#include "levels/ProgressionManager.h"
#include "profiles/model/Profile.h"
#include "shell/menus/AgeGatePopUp.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/menus/SceneArt.h"
#include "shell/title/ExtrasPopup.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;
using namespace levels;

// Its links lead out of the game, so every way to it passes the gate.
constexpr const char* kAboutScene = "ScAbout";

const StaticReset reset{[] { IntroMenu::DisableGUI = false; }};

}  // namespace

void IntroMenu::PlayMenuMusic() {
    AudioManager::PlayMusic("Music/SndLoop_Game_WhilePlaying");
}

void IntroMenu::Inject(Container& container) {
    Menu::Inject(container);
    m_Services = &container;
}

void IntroMenu::Start() {
    // The second edition has no title of its own, and ends here too.
    PrefMgr::SetGame(PrefMgr::Game::CV);
    m_ActionFirstPage.emplace();
    SetupMainMenuButtons();
    SetupExtras();
    LevelTools::m_CurrentChapter.clear();
    PlayMenuMusic();
    sceneToLoadBackOnReturn = "Intro";
    CreateOptionsButton();
    // However the program ends while the title shows, and only once.
    Application::Quitting().Add(*this, [this] { gamingStatsManager->NotifyGameQuit(); });
    CreateIslandList();
    CreateSkelkList();
}

void IntroMenu::SetupMainMenuButtons() {
    m_ActionFirstPage->onUpdateSideButtons.Add(*this, [this] { UpdateSideButtons(); });
    playButton->onClick.Add(*this, [this] { LoadChapterMenu(); });
    practiceButton->onClick.Add(*this, [this] { OnClickLoadPracticeMenu(); });
    UpdateSideButtons();
}

void IntroMenu::SetupExtras() {
    m_BtOpenExtra->m_OpenPopupClicked.Add(*this, [this] { OnOpenExtrasPopupButtonClicked(); });
    m_ExtrasPopup->onPracticeChosen.Add(*this, [this] { OnClickLoadPracticeMenu(); });
    m_ExtrasPopup->onSceneChosen.Add(*this, [this](const std::string& scene) {
        if (!TakesClicks()) return;
        PlayClickButtonSound();
        scene == kAboutScene ? OpenAgeGatePopUp(scene) : LoadScene(scene);
    });
    m_ExtrasPopup->onCloseClicked.Add(*this, [this] {
        if (TakesClicks()) m_ExtrasPopup->Show(false);
    });
}

void IntroMenu::UpdateSideButtons() {
    playButton->Object().SetActive(ProfileContext::m_IsSideA);
    practiceButton->Object().SetActive(!ProfileContext::m_IsSideA);
    fireflies->SetActive(!ProfileContext::m_IsSideA);
}

void IntroMenu::CreateIslandList() {
    for (int number = 1; number <= ChapterManager::NB_ISLANDS; ++number) {
        if (SceneObject* const island = SceneObject::Find(fmt::format("Island{}", number))) {
            const Vector2 home = island->m_LocalPosition.XY();
            m_IslandList.push_back({island, home, home, home + GetRandomIslandMvtDir()});
        }
    }
}

void IntroMenu::CreateSkelkList() {
    SwitchBundle(*m_Services, BundleSide::Main);
    for (int index = 0; const Island& island : m_IslandList) {
        const std::string path = fmt::format("SkelksQuarter/L{}_0{}", index + 1, GetIslandSkelkId(index));
        const Texture* const creature = Texture::Load(path);
        if (!creature) throw FileNotFoundError("Resource '" + path + "' not found");
        SceneObject& ground = *island.object;
        PlacePicture(ground.CreateChild(fmt::format("skelk{}", ++index)), path,
                     {.anchor = {},
                      .offset = {0, SizeOf(ground.GetComponent<GUITexture>()->texture).y},
                      .z = ground.m_LocalPosition.z + 1,
                      .size = creature->Size() * m_SkelkZoom});
        ground.SetActive(ProfileContext::m_IsSideA);
    }
    if (!ProfileContext::m_IsSideA) SwitchBundle(*m_Services, BundleSide::Practice);
}

int IntroMenu::GetIslandSkelkId(int chapterIndex) const {
    Progression& progression = m_Services->Resolve<ProgressionManager>().Progression();
    if (!ChapterIsOpen(progression, chapterIndex)) return 1;
    return FindLastUnlockedLevelIndexForChapter(m_Services->Resolve<profiles::IProfile>(), progression, chapterIndex);
}

Vector2 IntroMenu::GetRandomIslandMvtDir() const {
    return Vector2{Random::Range(-1.0f, 1.0f), Random::Range(-1.0f, 1.0f)} * m_MaxIslandMvtDist;
}

void IntroMenu::ComputeIslandsRandomMvt() {
    const Vector2 window = GUIUtility::DeviceSize();
    for (Island& island : m_IslandList) {
        if (!island.object->IsActiveSelf()) continue;
        const Vector2 way = island.target - island.position;
        if (way.Magnitude() <= m_IslandMvtSpeed) island.target = island.home + GetRandomIslandMvtDir();
        island.position += way.Normalized() * m_IslandMvtSpeed;
        // On whole pixels: an island is then painted again only a few times a second.
        island.object->m_LocalPosition.x = std::round(island.position.x * window.x) / window.x;
        island.object->m_LocalPosition.y = std::round(island.position.y * window.y) / window.y;
    }
}

void IntroMenu::Update() {
    if (!IsPopupOpen()) {
        if (InternalUpdate()) return;
    } else if (IMenuOverlay* const overlay = m_Services->TryResolve<IMenuOverlay>()) {
        overlay->Update();
    }
    m_Question ? UpdateQuestion() : UpdateIntro();
}

// The large button would show below a popup's edge.
void IntroMenu::LateUpdate() {
    buttonCanvas->SetActive(!m_Question && !IsPopupOpen());
}

void IntroMenu::OnGUI() {
    Menu::OnGUI();
    if (IsLeavingScene()) return;
    ButtonManager::Instance().OnGUI();
    if (!DisableGUI) m_ActionFirstPage->OnGUI();
}

bool IntroMenu::HandleOnScBackButton() {
    if (IsLeavingScene()) return true;
    if (m_Question || !IsUserTriggersBack()) return false;
    OnApplicationQuitConfirm();
    return true;
}

bool IntroMenu::IsPopupOpen() const {
    return m_AgeGatePopUp->IsOpened() || m_ExtrasPopup->IsOpened();
}

void IntroMenu::UpdateIntro() {
    if (!IsPopupOpen()) {
        HandleClicks();
    } else if (IsUserTriggersBack()) {
        m_AgeGatePopUp->IsOpened() ? m_AgeGatePopUp->Reset() : m_ExtrasPopup->Show(false);
    }
}

void IntroMenu::UpdateQuestion() {
    const auto answer = m_Question->Update();
    if (answer == ScQuestion::Answer::Yes) Application::Quit();
    if (answer == ScQuestion::Answer::No) m_Question.reset();
}

void IntroMenu::HandleClicks() {
    if (!TakesClicks()) return;
    const ActionFirstPage& page = *m_ActionFirstPage;
    if (page.IsWebPressed()) {
        PlayClickButtonSound();
        appContextServiceLayer->CanShowParentArea() ? appContextServiceLayer->GoToParentArea()
                                                    : OpenAgeGatePopUp(kAboutScene);
    } else if (MouseFinger::TestButtonDown(page.editorButton.Get())) {
        OnClickEditor();
    } else if (MouseFinger::TestButtonDown(page.sideButton.Get())) {
        OnClickChangeSide();
    } else if (page.IsQuitPressed()) {
        OnApplicationQuitConfirm();
    } else if (MouseFinger::TestButtonDown(page.hallOfFameButton.Get())) {
        PlayClickButtonSound();
        LoadScene("ScHallOfFame");
    }
}

void IntroMenu::OnApplicationQuitConfirm() {
    PlayClickButtonSound();
    m_Question.emplace("Intro.ConfirmQuit");
}

void IntroMenu::OnOpenExtrasPopupButtonClicked() {
    if (!TakesClicks()) return;
    if (!appContextServiceLayer->CanUseDiplomaFeature()) return OnClickLoadPracticeMenu();
    PlayClickButtonSound();
    m_ExtrasPopup->Show(true);
    m_BtOpenExtra->m_NotifRenderer->SetActive(false);
}

void IntroMenu::OpenAgeGatePopUp(std::string scene) {
    m_AgeGatePopUp->Open([this, scene = std::move(scene)] { LoadScene(scene); });
}

void IntroMenu::LoadScene(const std::string& scene) {
    sceneToLoadBackOnReturn = "Intro";
    Menu::LoadScene(scene);
}

void IntroMenu::OnClickEditor() {
    PlayClickButtonSound();
    LevelTypeUtility::levelType = LevelTypeUtility::LevelType::Editor;
    Menu::LoadScene("ScCreateChapter", Fading::None);
}

void IntroMenu::OnClickChangeSide() {
    if (!TakesClicks()) return;
    PlayClickButtonSound();
    ProfileContext::m_IsSideA = !ProfileContext::m_IsSideA;
    m_ActionFirstPage->ChangeSide();
    for (const Island& island : m_IslandList) island.object->SetActive(ProfileContext::m_IsSideA);
    SwitchBundle(*m_Services, ProfileContext::m_IsSideA ? BundleSide::Main : BundleSide::Practice);
}

void IntroMenu::LoadChapterMenu() {
    if (!TakesClicks()) return;
    SwitchBundle(*m_Services, BundleSide::Main);
    Progression& progression = m_Services->Resolve<ProgressionManager>().Progression();
    const bool isBeginner = progression.GetOrCreateBundle().GetOrCreateChapter(0).Stars() == 0;
    StartPlaying(isBeginner ? "IntroLevel1" : PrefMgr::m_Game_MenuChapitre);
}

void IntroMenu::OnClickLoadPracticeMenu() {
    if (!TakesClicks()) return;
    SwitchBundle(*m_Services, BundleSide::Practice);
    StartPlaying(PrefMgr::m_Game_MenuChapPractice);
}

void IntroMenu::StartPlaying(const std::string& scene) {
    gamingStatsManager->NotifyGamePlay();
    PlayClickButtonSound();
    LevelTypeUtility::levelType = LevelTypeUtility::LevelType::Game;
    LoadScene(scene);
}

}  // namespace shell
