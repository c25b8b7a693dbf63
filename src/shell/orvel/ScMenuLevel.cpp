/*
 * Runs the level map of one chapter. InternalAwake makes the chapter current, then Start reads its
 * map, pairs the nodes with the player's records, lays the roads and sets the pawn down. From then
 * on Tap fills m_QWalk with road points, Walk uses them up in FixedUpdate, and OnGUI draws the
 * result. The displays and m_Target point at nodes of m_Nodes, which therefore has to stay
 * unchanged once it is loaded.
 */
#include "shell/orvel/ScMenuLevel.h"

#include <fmt/core.h>

#include <list>

#include "board/SkelkTextureUtility.h"
#include "board/scenery/FxTrail.h"
#include "engine/core/Guarded.h"
#include "engine/core/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "gui/app/PrefMgr.h"
#include "gui/app/ProfileContext.h"
#include "gui/input/MouseFinger.h"
#include "gui/screen/EffectSpace.h"
#include "gui/screen/GUIUtility.h"
#include "levels/ChapterManager.h"
#include "levels/ILevelBundleManager.h"
#include "levels/LevelBank.h"
#include "levels/LevelTypeUtility.h"
#include "levels/ProgressionManager.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/menus/Lettering.h"
#include "shell/orvel/Stories.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;
using namespace levels;
using LevelType = LevelTypeUtility::LevelType;

// In reference units a second.
constexpr float m_AvatarPawnMvtSpeed = 260;
// In picture widths a second, so one full pass takes 1000 seconds.
constexpr float m_FgScrollSpeed = 0.001f;
// The companion waddles while the pawn walks.
constexpr float m_SkelkAnimRot = 1;
// Time spent leaning to one side; a whole waddle takes 0.4 seconds.
constexpr float m_SkelkAnimDuration = 0.2f;
constexpr float kTrailWidth = 18;

// The island comes from the chapter manager and not from a menu, so it has to be set there before
// the map is read.
std::string ReadMap(Container& services) {
    const auto& bundles = services.Resolve<ILevelBundleManager>();
    const int island = services.Resolve<ChapterManager>().GetCurrentIsland(bundles.GetCurrentLevelBundleKey());
    return bundles.ReadChapterText(ChapterMapName(island));
}

std::string IconOf(const Progression::Level& status) {
    if (status.lockState == LockState::Locked) return "Images/MenuLevel/btnLevelLocked";
    if (status.lockState == LockState::Opened) return "Images/MenuLevel/btnLevelOpen";
    // A finished level without stars still gets the picture for one, as the numbering starts
    // there.
    return fmt::format("Images/MenuLevel/btnLevelFinish{}", std::max(1, status.stars));
}

const std::list<SceneEntry> entries = [] {
    // A list builds its entries in place and does not move them as it grows, so each keeps its
    // address.
    std::list<SceneEntry> scenes;
    for (int chapter = 0; chapter < ChapterManager::NB_ISLANDS; ++chapter) {
        // The chapter is captured by value, because the callback runs long after the loop variable
        // is gone.
        scenes.emplace_back(LevelMapScene(chapter), [chapter](Scene& scene) {
            scene.CreateObject("Camera").AddComponent<Camera>().m_OrthographicSize = kEffectSpaceHeight / 2;
            scene.CreateObject("Menu").AddComponent<ScMenuLevel>(chapter);
        });
    }
    return scenes;
}();

}  // namespace

// The icon is a sign on a post, whose foot stands on the road.
Rect ScMenuLevel::LevelDisplay::IconRect() const {
    // For a position of (100, 200) the icon spans (100, 160) to (180, 240). The middle of its
    // lower edge, (140, 240), is what CenterOf returns, the point that the road runs through.
    return Rect::At(m_LvlNode->m_IcoPosition - Vector2{0, MapRoads::kIconSize.y / 2}, MapRoads::kIconSize);
}

// Static, so that a story can set the count without opening the map. If the map can't be read, no
// nodes are counted and the maximum becomes 0.
void ScMenuLevel::ComputeMaxNbLevels(Container& services) {
    LvlNodes nodes;
    Guarded("reading a level map", [&] { DecodeNodesFromJSON(ReadMap(services), nodes); });
    services.Resolve<ChapterManager>().m_MaxNbLevels = static_cast<int>(nodes.size());
}

void ScMenuLevel::BtHelpClicked() {
    // True when help is about to be switched on. Any type other than Game, the editor's included,
    // switches to Game.
    const bool helps = LevelTypeUtility::levelType != LevelType::Game;
    LevelTypeUtility::levelType = helps ? LevelType::Game : LevelType::GameNoHelp;
    if (const ButtonPtr button = ButtonManager::Instance().GetButton("BtHelp")) {
        button->m_Texture = Texture::Load(helps ? "Images/Fx/HelpBt" : "Images/Fx/NoHelpBt");
    }
}

void ScMenuLevel::InternalAwake() {
    OrvelMenu::InternalAwake();
    CreateBackButton(PrefMgr::m_Game_MenuChapitre);
    // As the first scene, it has had no chapter menu to choose for it.
    if (!m_Chapters->currentChapter || m_Chapters->currentChapterId != m_NumChapter) {
        Guarded("opening a chapter", [this] { StartChapter_LL(*m_Services, m_NumChapter); });
    }
    // Has to come before Start, where ReadMap asks the manager for the current island.
    m_Chapters->SetCurrentIsland(m_NumChapter, m_BundleKey);
}

void ScMenuLevel::Start() {
    // Coming from the editor, levels started on this map are played as normal ones.
    if (LevelTypeUtility::levelType == LevelType::Editor) LevelTypeUtility::levelType = LevelType::Game;
    sceneToLoadBackOnReturn = LevelMapScene(m_NumChapter);
    board::SkelkTextureUtility::SetChapter(m_NumChapter);
    Guarded("reading a level map", [this] { LoadChapterData(); });
    // Counts the levels that have both a place in the bank and a node on the map.
    m_Chapters->m_MaxNbLevels = static_cast<int>(m_DLevelDisplay.size());
    // Without levels m_Roads, m_BtMovie and m_Target stay unset. OnGUI tests for the same
    // emptiness before it uses the boat, and with no icons to hit Tap is never called.
    if (m_DLevelDisplay.empty()) return;

    AddMovieButton();
    // The lowest level in the order of play that has a node. It is the root of the roads, and the
    // pawn's place when the stored level is not on this map.
    const LvlNode& first = *m_DLevelDisplay.front().m_LvlNode;
    m_Roads.emplace(first);
    LayTrails();
    const LvlNode* const stored = getNodeByID(m_Nodes, m_Chapters->GetCurrentLevelFromCurrentLevelDesign(m_BundleKey));
    SetAvatarOnLevel(stored ? *stored : first);
}

void ScMenuLevel::LoadChapterData() {
    std::string background;
    std::string foreground;
    if (!DecodeChapterInfoFromJSON(ReadMap(*m_Services), background, foreground, m_Nodes)) return;
    if (!background.empty()) PlacePanorama(Object().GetScene().CreateObject("Fond"), background, -20);
    if (!foreground.empty()) m_ForegroundTex = Texture::Load(foreground);

    const LevelBank& bank = m_Services->Resolve<LevelBank>();
    Progression::Chapter& records =
        m_Services->Resolve<ProgressionManager>().Progression().GetOrCreateBundle().GetOrCreateChapter(m_NumChapter);
    // In the order of play, whatever the file's: the first record that is made is the open one.
    for (int index = 0; index < bank.NbLevels(); ++index) {
        // The record is made even for a level without a node, so that gaps in the map don't change
        // which one comes first. The display takes a copy, which does not follow later changes.
        const Progression::Level& record = records.GetOrCreateLevel(bank.FindLevelId(index));
        // Node IDs are positions in the bank, counted from 0.
        if (const LvlNode* const node = getNodeByID(m_Nodes, index)) m_DLevelDisplay.push_back({node, record});
    }
}

void ScMenuLevel::AddMovieButton() {
    m_BtMovie = std::make_shared<CVButton>("BtMovie", Vector2{0.19f, 0.4f}, Vector2{48, 48},
                                           Texture::Load("Images/MenuLevel/boat"));
    // OnGUI draws the boat itself, to get it above the pawn's layer and beneath the clouds.
    m_BtMovie->m_SelfDraw = false;
    m_BtMovie->BTUpdate.Add(*this, [this] {
        // Half of the 48 centres the boat on its place; the cosine rocks it by 1.5 either way,
        // between -25.5 and -22.5.
        m_BtMovie->m_BtPixelInset = {-24, -24 - 1.5f * std::cos(10 * Time::Now())};
    });
    m_BtMovie->InputDown.Add(*this, [this] {
        // Makes the movie return to the level map when it ends, and not go on to the first level.
        ScIntroOrvelMovie::m_IsLaunchedFromProfile = false;
        LoadScene(ScIntroOrvelMovie::kScene);
    });
    ButtonManager::Instance().AddButton(m_BtMovie);
}

void ScMenuLevel::LayTrails() {
    for (const MapRoads::Points& spline : m_Roads->Splines()) {
        SceneObject& object = Object().GetScene().CreateObject("Trail");
        object.AddComponent<MeshRenderer>(Material{.mainTexture = Texture::Load("Images/MenuLevel/Trail")});
        board::FxTrail& trail = object.AddComponent<board::FxTrail>();
        trail.m_Width = kTrailWidth / 2;
        trail.SetLPnt(spline);
        trail.CreateRibbonMesh();
    }
}

// Puts the pawn down at once and drops any walk that is under way. The chapter manager learns the
// level here; a walk by itself changes only m_Target, so a level that was walked to but not played
// is not stored.
void ScMenuLevel::SetAvatarOnLevel(const LvlNode& node) {
    m_Chapters->SetCurrentLevelToCurrentLevelBundle(node.m_LvlID, m_BundleKey);
    m_Target = &node;
    m_PawnFoot = MapRoads::CenterOf(node);
    m_QWalk.clear();
}

void ScMenuLevel::FixedUpdate() {
    if (IsLeavingScene()) return;
    Walk();
    m_FgScroll = Repeat(m_FgScroll + Time::DeltaTime() * m_FgScrollSpeed, 1);
}

void ScMenuLevel::Walk() {
    // What is left of a stride carries over to the next point. At 0.02 seconds a stride is 5.2
    // units: with a point 2 units ahead, the other 3.2 go towards the one after it. A point at no
    // distance is simply dropped, so Normalized never gets a zero vector.
    for (float stride = m_AvatarPawnMvtSpeed * Time::DeltaTime(); IsAvatarMoving(); m_QWalk.pop_front()) {
        const Vector2 ahead = m_QWalk.front() - m_PawnFoot;
        if (ahead.Magnitude() > stride) {
            m_PawnFoot += ahead.Normalized() * stride;
            return;
        }
        m_PawnFoot = m_QWalk.front();
        stride -= ahead.Magnitude();
    }
}

void ScMenuLevel::Update() {
    if (InternalUpdate()) return;
    for (LevelDisplay& display : m_DLevelDisplay) {
        // Returns after the first hit, so one release can't both start a walk and load a level.
        if (MouseFinger::TestButtonUp(GUIUtility::AdaptToScreenRect(display.IconRect()))) return Tap(display);
    }
}

void ScMenuLevel::Tap(LevelDisplay& display) {
    if (display.m_Status.lockState == LockState::Locked) return PlayLockedSound();
    PlayClickButtonSound();
    // Comes before the test for walking: a second tap on the destination loads it without waiting
    // for the pawn, while other open levels are ignored until it arrives.
    if (display.m_LvlNode == m_Target) return StartLoadLevel(display);
    if (IsAvatarMoving()) return;

    const auto path = MapRoads::ComputePathToNode(*m_Target, *display.m_LvlNode);
    // Index 0 is the level where the pawn stands. An empty path leaves the pawn and its target
    // alone.
    for (std::size_t index = 1; index < path.size(); ++index) {
        // Each piece begins with the centre where the last one ended; Walk passes over the
        // repeated point.
        std::ranges::copy(m_Roads->GetSplineSegment(*path[index - 1], *path[index]), std::back_inserter(m_QWalk));
        m_Target = path[index];
    }
}

void ScMenuLevel::StartLoadLevel(LevelDisplay& display) {
    SetAvatarOnLevel(*display.m_LvlNode);
    // Tints the icon red while the scene is being left.
    display.m_Color = {1, 0, 0, 1};
    profileContext->SetLevelToLoad(display.m_Status.name);
    LoadScene("MathPlay");
}

void ScMenuLevel::OnGUI() {
    for (const LevelDisplay& display : m_DLevelDisplay) {
        const GUIScope scope{display.m_Color};
        const Rect icon = display.IconRect();
        GUI::DrawTexture(GUIUtility::AdaptToScreenRect(icon), Texture::Load(IconOf(display.m_Status)));
        // The offset counts y upwards from the top left corner, hence the changed sign: an icon at
        // y 160 has its number at -188. IDs count from 0, the numbers shown from 1.
        DrawWords({kTopLeft, {icon.x + 50, -icon.y - 28}}, std::to_string(display.m_LvlNode->m_LvlID + 1), {20});
    }
    if (!m_DLevelDisplay.empty()) {
        DrawPawn(m_PawnFoot);
        m_BtMovie->Draw();
        // Twice, since what leaves on the left comes back on the right.
        for (const float left : {-m_FgScroll, 1 - m_FgScroll}) {
            const Vector2 window = GUIUtility::DeviceSize();
            GUI::DrawTexture(Rect::At({std::round(left * window.x), 0}, window), m_ForegroundTex);
        }
        DrawPlayer();
    }
    Menu::OnGUI();
    ButtonManager::Instance().OnGUI();
}

void ScMenuLevel::DrawPlayer() const {
    const Texture* const picture = Texture::Load("Images/AvatarOrvel/avatar_Idle1");
    // The middle of the picture's lower edge, on the bottom of the screen, so that the companion
    // tilts about its feet.
    const Vector2 feet{SizeOf(picture).x / 2, GUIUtility::IpadScreen().y};
    const GUIScope scope;
    if (IsAvatarMoving()) {
        const bool leansRight = Repeat(Time::Now(), 2 * m_SkelkAnimDuration) < m_SkelkAnimDuration;
        GUI::RotateAroundPivot(leansRight ? m_SkelkAnimRot : -m_SkelkAnimRot, GUIUtility::AdaptToScreen(feet));
    }
    DrawAt({0, feet.y - SizeOf(picture).y}, picture);
}

}  // namespace shell
