/*
 * Loads the pictures around the board, fits the background to the window and runs the black bars
 * of scripted scenes. Start and StartDecor choose the pictures, FixedUpdate refits the background
 * and moves the bars on, and the const drawing methods only read what these have stored. The bars
 * go from Invisible through Appearing to Visible in a second, stay until CineStartDisappearing,
 * and then leave through Disappearing to EndCine.
 */
#include "board/scenery/MthDecor.h"

#include <fmt/format.h>

#include <cmath>

#include "board/RunningLevel.h"
#include "board/animations/ActionBlockInput.h"
#include "board/scenery/FxCrack.h"
#include "board/scenery/MthDecorAvatar.h"
#include "board/scenery/PlayScenery.h"
#include "engine/core/Logger.h"
#include "engine/graphics/GUITexture.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Screen.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "gui/app/PrefMgr.h"
#include "gui/app/ProfileContext.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/FontManager.h"
#include "gui/util/TextureUtility.h"
#include "levels/ChapterManager.h"
#include "levels/LevelBank.h"
#include "levels/LevelPrototype.h"

namespace board {

using namespace engine;
using gui::GUIUtility;
using gui::PrefMgr;
using gui::TextureUtility;
using enum TextureUtility::DoUponMissing;

namespace {

const Logger logger{"MthDecor"};
constexpr float kCineSeconds = 1;
constexpr int kScreenHeightsPerBar = 8;
constexpr float kCreatureSize = 140;
// From the right and from the bottom, where the level's label stands.
constexpr Vector2 kCreatureMargin{4, 36};
constexpr Vector2 kLabelSize{80, 40};
constexpr Color kInk = Color::FromHex(0x272a52);
constexpr const char* kBackgroundFolder = "Images/fond/";

Rect CreatureRect() {
    const Vector2 screen = GUIUtility::IpadScreen() / GUIUtility::GetScreenRefRatio();
    constexpr Vector2 kSize{kCreatureSize, kCreatureSize};
    return GUIUtility::AdaptToScreenRectKeepRatio(Rect::At(screen - kSize - kCreatureMargin, kSize));
}

void ShowAvatar(bool show) {
    if (PrefMgr::m_Game == PrefMgr::Game::Orvel) MthDecorAvatar::GetInstance().m_ShowAvatar = show;
}

void ShowDeck(bool show) {
    if (RunningLevel::instance) RunningLevel::instance->m_DeckIsVisible = show;
}

}  // namespace

MthDecor::MthDecor(const levels::ChapterManager& chapters) : m_ChapterManager(chapters) {
    instance = this;
}

MthDecor::~MthDecor() {
    // A newer one may have taken the place already, and must keep it.
    if (instance == this) instance = nullptr;
}

// --- Pictures

void MthDecor::Start(int levelIndex) {
    // Comes first, as the crack plane below is given the picture that this loads.
    StartDecor(levelIndex);

    if (const SceneObject* plane = SceneObject::Find(SceneryName::kCrackPlane)) {
        m_FxCrack = plane->GetComponent<FxCrack>();
        m_FxCrack->Clear();
        plane->GetComponent<MeshRenderer>()->m_Material.mainTexture = m_BgTex;
    }
}

void MthDecor::StartDecor(int levelIndex) {
    LoadLevelBackground();
    m_CurrentLevelIdx = levelIndex;
    if (PrefMgr::m_Game == PrefMgr::Game::CV && levels::LevelBank::Instance) {
        LoadCurrentBottomSkelk(levels::LevelBank::Instance->FindLevelId(levelIndex));
    }
}

// The level's own picture wins over its chapter's. Without either the name is empty.
std::string MthDecor::BackgroundName() const {
    const RunningLevel* level = RunningLevel::instance;
    if (level && level->levelPrototype && !level->levelPrototype->m_BackgroundImage.empty()) {
        return level->levelPrototype->m_BackgroundImage;
    }
    return m_ChapterManager.currentChapter ? m_ChapterManager.currentChapter->prototype.backgroundImage : "";
}

void MthDecor::LoadLevelBackground() {
    const std::string name = BackgroundName();
    TextureUtility::LoadFromBytes(m_BgTex, kBackgroundFolder + name, JUST_WARN);
    if (GUITexture* background = FindScreenPicture(SceneryName::kBackground)) background->texture = m_BgTex;
    FitBackground();

    // "Fond3b" is "Fond3" with two boards, and has the same foregrounds.
    m_BackgroundImage = name.substr(0, name.find_last_not_of('b') + 1);
    // Works from the shortened name. Every b at the end goes, and a name with no other letter
    // becomes empty, since npos + 1 is 0.
    LoadCurrentBackgroundTexture();
}

void MthDecor::LoadCurrentBackgroundTexture() {
    m_TheTexFrontL = Texture::TryLoad(kBackgroundFolder + m_BackgroundImage + "Plan1");
    m_TheTexFrontR = Texture::TryLoad(kBackgroundFolder + m_BackgroundImage + "Plan2");
}

// Both numbers count from 1 in the file name: chapter index 2 and level index 4 give
// "SkelksDemi/L3_05".
void MthDecor::LoadCurrentBottomSkelk(const std::string& levelId) {
    const int chapter = m_ChapterManager.currentChapterId;
    const int stage = levels::LevelBank::GetLevel(levelId) + 1;
    // Logged before the two fields change, as it compares the new creature with the last.
    logger.Debug("LoadCurrentBottomSkelk {0} {1} {2} {3}", levelId, m_TexBottomSkelk ? m_TexBottomSkelk->Path() : "",
                 chapter != m_SkelkLastChapter, stage != m_SkelkLastIdx);
    m_SkelkLastChapter = chapter;
    m_SkelkLastIdx = stage;
    TextureUtility::LoadFromBytes(m_TexBottomSkelk, fmt::format("SkelksDemi/L{}_0{}", chapter + 1, stage), JUST_WARN);
    m_DrawBottomSkelk = true;
}

void MthDecor::FitBackground() {
    // FixedUpdate compares this with the window to notice a resize.
    m_FittedWindow = Screen::Size();
    // Half the window to the left and up, in whole pixels: a window of 1025 by 768 starts at
    // (-512, -384).
    const Vector2 corner{-std::floor(m_FittedWindow.x / 2), -std::floor(m_FittedWindow.y / 2)};
    for (const std::string_view name : {SceneryName::kBackground, SceneryName::kBackgroundFade}) {
        if (GUITexture* picture = FindScreenPicture(name)) picture->pixelInset = Rect::At(corner, m_FittedWindow);
    }
}

void MthDecor::DarkenBackground() {
    if (GUITexture* background = FindScreenPicture(SceneryName::kBackground)) {
        background->color = GUITexture::kPlainColor;
    }
}

void MthDecor::FixedUpdate() {
    if (m_FittedWindow != Screen::Size()) FitBackground();
    UpdateCinemaScreen();
}

void MthDecor::OnGUIFront() const {
    DrawForegrounds(m_TheTexFrontL, m_TheTexFrontR);
    if (m_DrawBottomSkelk && gui::ProfileContext::m_IsSideA) {
        GUI::DrawTexture(CreatureRect(), m_TexBottomSkelk, ScaleMode::ScaleToFit);
    }
}

// On a paper plate, since the banks have every lightness.
void MthDecor::OnGUIShowLevel() const {
    const Rect creature = CreatureRect();
    // Device pixels per unit, taken from the fitted creature so that the plate and its text scale
    // with it.
    const float unit = creature.height / kCreatureSize;
    // With its centre 10 units below the creature and a height of 40, the plate overlaps it by 10
    // and uses 30 of the 36 left free beneath.
    const Rect plate = Rect::Around({creature.Center().x, creature.YMax() + 10 * unit}, kLabelSize * unit);
    GUI::DrawTexture(plate, Texture::Load("Scenes/Menus/Plate"));
    GUI::Label(plate.Moved({0, -2.5f * unit}),
               fmt::format("{}-{}", m_ChapterManager.currentChapterId + 1, m_CurrentLevelIdx + 1),
               {.font = gui::FontManager::GetFontTitle(2).font,
                .fontSize = RoundToInt(23 * unit),
                .textColor = kInk,
                .alignment = TextAnchor::MiddleCenter});
}

// --- Cinema bars

void MthDecor::InitCine(bool hideAvatar) {
    m_CineClock.Restart();
    m_CineState = CinemaScreenState::Appearing;
    m_CineShare = 0;
    m_CineHasHeight = true;
    ShowAvatar(!hideAvatar);
    ShowDeck(false);
}

// The bars leave from their full height whatever share they had reached, so this belongs after
// Visible.
void MthDecor::CineStartDisappearing() {
    m_CineClock.Restart();
    m_CineState = CinemaScreenState::Disappearing;
}

void MthDecor::UpdateCinemaScreen() {
    if (m_CineState == CinemaScreenState::Appearing) {
        m_CineShare = m_CineClock.Progress(kCineSeconds);
        if (m_CineClock.Passed(kCineSeconds)) m_CineState = CinemaScreenState::Visible;
    } else if (m_CineState == CinemaScreenState::Disappearing) {
        // After a quarter of a second 0.75 is left.
        m_CineShare = 1 - m_CineClock.Progress(kCineSeconds);
        if (m_CineClock.Passed(kCineSeconds)) EndCine();
    }
    // Renewed in each step while the bars are shown. It is tested last, because EndCine has by
    // then set Invisible, and the input it has just freed must not be blocked again.
    if (AreCinemaBarsShown()) ActionBlockInput::ForceBlockInput();
}

// Undoes InitCine from whatever state the bars are in. The state must change here too, or the next
// fixed step would block the input again.
void MthDecor::EndCine() {
    m_CineState = CinemaScreenState::Invisible;
    m_CineShare = 0;
    ShowAvatar(true);
    ShowDeck(true);
    ActionBlockInput::ForceUnblockInput();
}

void MthDecor::DrawCine() const {
    if (!AreCinemaBarsShown() || !m_CineHasHeight) return;
    const Vector2 screen = Screen::Size();
    // In a window 768 high a full bar is 96 pixels, and at half share it is 48.
    const float height = Round(m_CineShare * std::floor(screen.y / kScreenHeightsPerBar));
    const GUIScope scope{Color::Black()};
    const Texture* white = Texture::Load("Images/Fx/white64");
    GUI::DrawTexture({0, 0, screen.x, height}, white);
    GUI::DrawTexture({0, screen.y - height, screen.x, height}, white);
}

}  // namespace board
