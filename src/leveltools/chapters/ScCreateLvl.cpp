/*
 * Runs the screen on which designers pick a chapter, draw on its map and go on to the level
 * editor. OpenChapter holds the chapter's path, levels and picture names, while this screen keeps
 * its own list of map nodes and raw pointers to the chosen ones. Update turns a press on the map
 * into a call of the current tool; OnGUI draws, and takes in edits of ids and picture names on the
 * way. Saving rebuilds the nodes from the level list. Because the pointers lead into the node
 * list, SetTool must clear them before that list is replaced.
 */
#include "leveltools/chapters/ScCreateLvl.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/container/Container.h"
#include "engine/core/Errors.h"
#include "engine/core/Math.h"
#include "engine/core/Strings.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "equation/cards/CardLine.h"
#include "framework/scenes/ISceneContextLoader.h"
#include "gui/screen/GUIUtility.h"
#include "gui/stats/GamingStatsManager.h"
#include "gui/text/FontManager.h"
#include "levels/LevelTools.h"
#include "levels/LevelTypeUtility.h"
#include "leveltools/ToolScene.h"
#include "leveltools/chapters/EquationList.h"
#include "leveltools/chapters/MapNodes.h"
#include "leveltools/chapters/OpenChapter.h"
#include "leveltools/editor/ScPlayEditor2.h"
#include "leveltools/panels/BtFinder.h"
#include "play/screen/ScPlayableSelection.h"

namespace leveltools {

using namespace engine;
using gui::ButtonManager;
using gui::FontManager;
using gui::GUIUtility;
using levels::LvlNode;

namespace {

// In units of 1024 x 768, the shape that this screen keeps.
constexpr Rect kWholeScreen{0, 0, 1024, 768};
constexpr Rect kBack{10, 10, 50, 50};
constexpr Rect kBackgroundField{10, 62, 200, 20};
constexpr Rect kForegroundField{10, 85, 200, 20};
constexpr Rect kLoad{215, 62, 75, 20};
constexpr Rect kEquationList{10, 648, 200, 40};
constexpr Rect kSave{10, 708, 150, 40};
constexpr Rect kCreation{874, 688, 100, 40};
constexpr Rect kPalette{10, 90, 105, 360};
constexpr RectOffset kPaletteBorder{.top = 20, .bottom = 20};

constexpr Vector2 kEquationSize{100, 20};
constexpr Vector2 kIdSize{20, 20};
constexpr float kLinkWidth = 3;
constexpr float kNewLinkWidth = 5;
constexpr float kScissorsReach = 10;
constexpr Color kRed{1, 0, 0, 1};
constexpr Color kBlue{0, 0, 1, 1};

struct Tool {
    const char* name;
    Vector2 centre;  // in fractions of the screen
    const char* on;
    const char* off;
    ScCreateLvl::ChapterCreatorState state;
};

using enum ScCreateLvl::ChapterCreatorState;
// AddTools makes one button for each row in this order, so m_Tools[i] belongs to kTools[i].
// SetTool and PulseTool rely on that. No row has the state NONE, so without a tool no button is
// lit.
constexpr std::array kTools{
    Tool{"Node", {0.06f, 0.17f}, "Images/Editor/btnLevelOpen", "Images/Editor/btnLevelOpenGreyed", ADD_NODE},
    Tool{"Crayon", {0.06f, 0.27f}, "Images/Editor/Crayon", "Images/Editor/CrayonGrey", EDIT_NODE},
    Tool{"Rubber", {0.06f, 0.35f}, "Images/Fx/Rubber", "Images/Fx/RubberGrey", DEL_NODE},
    Tool{"Scissors", {0.06f, 0.45f}, "Images/Editor/ciseaux", "Images/Editor/ciseauxGreyed", SCISSOR_LINK},
    Tool{"Invert", {0.06f, 0.55f}, "Images/Editor/Invert", "Images/Editor/InvertGrey", INVERT_NODE},
};

Vector2 getMousePos() {
    const Vector2 mouse = GUIUtility::AdaptScreenToIpad(GUIUtility::FlipY(Input::MousePosition()));
    // Rounded to whole units of the 1024 x 768 screen, the units in which nodes and controls are
    // placed.
    return {std::nearbyint(mouse.x), std::nearbyint(mouse.y)};
}

// Between two places on the map.
void DrawLine(Vector2 from, Vector2 to, Color color, float width) {
    const GUIScope scope;
    const Vector2 start = GUIUtility::AdaptToScreen(from);
    const Vector2 way = GUIUtility::AdaptToScreen(to) - start;
    // The line is a flat bar that starts at the first point and is turned around it: a way
    // straight along y gives 90 degrees. The ends are converted to screen places, but the width is
    // taken as it is.
    GUI::RotateAroundPivot(std::atan2(way.y, way.x) * 180 / kPi, start);
    GUI::FillRect({start.x, start.y - width / 2, way.Magnitude(), width}, color);
}

const ToolScene entry{"ScCreateChapter", [](Scene& scene) {
                          scene.CreateObject("Camera").AddComponent<Camera>();
                          scene.CreateObject("ChapterMap").AddComponent<ScCreateLvl>();
                      }};

}  // namespace

ScCreateLvl::ScCreateLvl() = default;
ScCreateLvl::~ScCreateLvl() = default;

// --- The life of the screen

void ScCreateLvl::InternalAwake() {
    m_ReferenceScreen.emplace();
    // The icon's size is also the measure for hitting a node, for the middle where links end and
    // for the fields beside it, so it is needed before anything is drawn.
    m_DecalIco = SizeOf(Texture::Load("Images/Editor/btnLevelOpen"));
    CreateBackButton("Intro");
    // CreateBackButton has to come first, since its button is what gets the new picture, size and
    // place here.
    backButton->m_Texture = backButton->m_ClickedTexture = Texture::Load("Images/Fx/BTNBackFull");
    backButton->m_Size = kBack.Size();
    backButton->m_BtPixelInset = kBack.Center();
    AddTools();
    AddFinder();
}

void ScCreateLvl::InternalOnDisable() {
    m_ReferenceScreen.reset();
}

void ScCreateLvl::Start() {
    // A chapter may already be open when the screen starts, for instance on the way back from the
    // level editor.
    m_Warning.Try([this] { ShowOpenChapter(); });
}

void ScCreateLvl::OnButtonBackButtonClicked() {
    // Checked before the base class acts, so that a second press while the scene is being left
    // isn't reported again.
    if (gamingStatsManager && !IsLeavingScene()) gamingStatsManager->NotifyLevelQuit();
    Menu::OnButtonBackButtonClicked();
}

// Escape in a text field only leaves the field.
bool ScCreateLvl::HandleOnScBackButton() {
    return !GUI::TextFieldHasFocus() && Menu::HandleOnScBackButton();
}

// --- Chapters

void ScCreateLvl::AddFinder() {
    m_BtFinder = std::make_shared<BtFinder>(levels::LevelTools::m_CurrentChapter);
    m_BtFinder->m_SelectDirectorySelectionFunc.Add(
        *this, [this](const auto& folder) { CheckChapterSelectedData(folder.filename().string()); });
    m_BtFinder->m_NewDirectory.Add(*this, [this](const auto&) { EventNewDirectory(); });
    m_BtFinder->m_DelDirectory.Add(*this, [this](const auto&) { EventDelDirectory(); });
    m_BtFinder->m_DuplicateDirectory.Add(*this, [this](const auto&) { EventDuplicateDirectory(); });
    ButtonManager::Instance().AddButton(m_BtFinder);
}

void ScCreateLvl::CheckChapterSelectedData(const std::string& name) {
    // The chapter is shown only when opening it succeeded, and the list is closed only when both
    // steps did.
    const bool isRead = m_Warning.Try([&] { OpenChapter::Open(name); }) && m_Warning.Try([this] { ShowOpenChapter(); });
    isRead ? m_BtFinder->Clicked() : m_BtFinder->Init({});
}

void ScCreateLvl::EventNewDirectory() {
    m_Warning.Try([this] {
        m_BtFinder->SelectDirectory(OpenChapter::New());
        ShowOpenChapter();
    });
}

void ScCreateLvl::EventDelDirectory() {
    m_Warning.Try([this] {
        OpenChapter::Delete(m_BtFinder->SelectedDirectory());
        // The selection is needed to name the folder to delete, so it is dropped only afterwards.
        // The open chapter may be another one, which is then shown again from its file.
        m_BtFinder->setIndex(BtFinder::kNone);
        ShowOpenChapter();
    });
}

void ScCreateLvl::EventDuplicateDirectory() {
    m_Warning.Try([this] {
        // The selected name is read before the duplicate is made, and only then does the selection
        // move to the copy.
        m_BtFinder->SelectDirectory(OpenChapter::Duplicate(m_BtFinder->SelectedDirectory()));
        ShowOpenChapter();
    });
}

// An empty table without one. The levels are those in memory, which the level editor may have changed.
void ScCreateLvl::ShowOpenChapter() {
    // Puts the tool away first, because that clears the pointers to nodes which are about to be
    // destroyed.
    SetTool(State::NONE);
    LoadPictures();
    m_LLvlNode.clear();
    if (!OpenChapter::IsOpen()) return;
    if (auto map = ChapterFiles::LoadFile(OpenChapter::m_DataChapterPath)) m_LLvlNode = std::move(map->nodes);
}

void ScCreateLvl::LoadPictures() {
    const auto load = [](const std::string& path) { return path.empty() ? nullptr : Texture::Load(path); };
    m_FondTxt = load(OpenChapter::m_FondLevelName);
    m_FgTex = load(OpenChapter::m_ForegroundName);
}

void ScCreateLvl::Save() {
    if (!OpenChapter::IsOpen()) return;
    SetTool(State::NONE);
    // The map on screen gives way to the chain that the level list yields, the same one that
    // SaveAndGenerateFiles works out for the file. Nodes, links and ids changed by hand are
    // replaced by it.
    m_LLvlNode = ChapterFiles::CreateListeNodeFromLPto(OpenChapter::m_LPto);
    OpenChapter::SaveAndGenerateFiles();
}

void ScCreateLvl::CreationEqt() {
    // The scene is left only after a successful save; otherwise the warning stays on this screen.
    if (!OpenChapter::IsOpen() || !m_Warning.Try([this] { Save(); })) return;
    levels::LevelTypeUtility::levelType = levels::LevelTypeUtility::LevelType::Editor;
    // Set before the scene is loaded. AddFinder reads it too when this screen is built again.
    levels::LevelTools::m_CurrentChapter = OpenChapter::m_DataChapterPath;
    sceneContextLoader->LoadSceneAsync({.sceneName = std::string(play::kPlayScene),
                                        .mode = LoadSceneMode::Single,
                                        .relationship = framework::LoadSceneRelationship::Sibling,
                                        .extraBindings = ScPlayEditor2::Install});
}

// --- Tools

void ScCreateLvl::AddTools() {
    for (const Tool& tool : kTools) {
        const Texture* picture = Texture::Load(tool.off);
        auto button = std::make_shared<gui::CVButton>(tool.name, tool.centre, SizeOf(picture), picture);
        button->InputDown.Add(*this, [this, state = tool.state] { ToggleTool(state); });
        ButtonManager::Instance().AddButton(button);
        m_Tools.push_back(std::move(button));
    }
}

// A tool has to be put away before another is taken up.
void ScCreateLvl::ToggleTool(State tool) {
    if (m_State == State::NONE) {
        SetTool(tool);
    } else if (m_State == tool) {
        SetTool(State::NONE);
    }
}

void ScCreateLvl::SetTool(State tool) {
    m_State = tool;
    // Starting the clock anew lets the pulse begin at scale 1, since the sine of 0 is 0.
    m_SinceToolOn.Restart();
    m_NodeSelected = m_InvertNode1 = nullptr;
    for (std::size_t i = 0; i < m_Tools.size(); ++i) {
        m_Tools[i]->m_Texture = Texture::Load(kTools[i].state == tool ? kTools[i].on : kTools[i].off);
        m_Tools[i]->m_ClickedTexture = m_Tools[i]->m_Texture;
        // PulseTool leaves the last tool at whatever size its pulse had reached.
        m_Tools[i]->m_Scale = {1, 1};
    }
}

void ScCreateLvl::PulseTool() {
    // Swings between 0.95 and 1.05 of the button's size.
    const float scale = 1 + 0.05f * std::sin(10 * m_SinceToolOn.Elapsed());
    for (std::size_t i = 0; i < m_Tools.size(); ++i) {
        if (kTools[i].state == m_State) m_Tools[i]->m_Scale = {scale, scale};
    }
}

void ScCreateLvl::Update() {
    // The press that closes the list is not meant for what lies behind it.
    const bool wasFinderOpen = m_BtFinder->IsOpen();
    if (InternalUpdate()) return;
    m_BtFinder->m_EditionOption = m_BtFinder->ListsFolders();
    // Without an open chapter there is nothing to work on, so the list is opened again whenever it
    // is found closed.
    if (!OpenChapter::IsOpen() && !m_BtFinder->IsOpen()) m_BtFinder->Clicked();

    PulseTool();
    const Vector2 mouse = getMousePos();
    // IsOnMap goes by the controls that the last OnGUI noted down.
    if (Input::MouseButtonDown() && !wasFinderOpen && IsOnMap(mouse)) UseTool(mouse);
}

void ScCreateLvl::UseTool(Vector2 mouse) {
    LvlNode* const node = SelectNode(m_LLvlNode, mouse, m_DecalIco);
    switch (m_State) {
    case State::NONE: return;
    // A node's place is its top left corner, so half an icon is taken off to centre it on the
    // press. With an icon of 60 x 40, a press at (300, 200) gives (270, 180).
    case State::ADD_NODE: ChapterFiles::AddNode(m_LLvlNode, mouse - m_DecalIco / 2); return;
    case State::DEL_NODE:
        // Removing moves the other nodes to new addresses. No pointer is left behind, since taking
        // up this tool cleared both and it sets neither.
        if (node) RemoveNode(m_LLvlNode, node);
        return;
    case State::EDIT_NODE: return LinkTo(node);
    case State::SCISSOR_LINK: return CutAt(mouse);
    case State::INVERT_NODE: return SwapWith(node);
    }
}

void ScCreateLvl::LinkTo(LvlNode* node) {
    if (!node) return;
    if (m_NodeSelected && m_NodeSelected != node) levels::ConnectNodes(m_NodeSelected, node);
    // The first press chooses a node, the second links it to another and lets go. A second press
    // on the same node just lets go. A chain of three nodes thus takes four presses.
    m_NodeSelected = m_NodeSelected ? nullptr : node;
}

void ScCreateLvl::CutAt(Vector2 mouse) {
    const Rect scissors = Rect::Around(mouse, {kScissorsReach, kScissorsReach});
    for (const NodeLine& line : ComputeLineBetweenNode(m_LLvlNode, m_DecalIco)) {
        // One press cuts one link, the first in the list that the square meets, even where several
        // cross.
        if (SegmentIntersectRectangle(line.m_Pt1, line.m_Pt2, scissors)) return line.Destroy();
    }
}

void ScCreateLvl::SwapWith(LvlNode* node) {
    if (!node) return;
    if (!m_InvertNode1) {
        m_InvertNode1 = node;
    } else {
        // The ids are passed by value, because InvertToLvl begins by clearing m_InvertNode1.
        InvertToLvl(m_InvertNode1->m_LvlID, node->m_LvlID);
    }
}

// Ids are typed by hand, and need not be those of any levels.
void ScCreateLvl::InvertToLvl(int first, int second) {
    // Comes before the checks, so that the tool is put away even when nothing is swapped.
    SetTool(State::NONE);
    const auto isLevel = [](int id) { return id >= 0 && id < std::ssize(OpenChapter::m_LPto); };
    if (first == second || !isLevel(first) || !isLevel(second)) return;
    // The levels change places, not the nodes: for ids 2 and 5, the third and sixth level are
    // exchanged. Saving then lays out the map anew from the changed order.
    std::swap(OpenChapter::m_LPto[first], OpenChapter::m_LPto[second]);
    m_Warning.Try([this] { Save(); });
}

// --- Drawing

void ScCreateLvl::OnGUI() {
    Menu::OnGUI();
    if (IsLeavingScene()) return;
    // Filled again by Control as the fields and buttons are drawn, so that IsOnMap knows those now
    // on the screen.
    m_Controls.clear();
    {
        const GUIScope scope;
        GUI::SetSkin(&FontManager::SkinCBOGreen());
        GUI::DrawTexture(OnScreen(kWholeScreen), m_FondTxt, ScaleMode::ScaleAndCrop);
        GUI::DrawTexture(OnScreen(kWholeScreen), m_FgTex, ScaleMode::ScaleAndCrop);
        // What lies under the list must not take its presses.
        GUI::SetEnabled(!m_BtFinder->IsOpen());
        DrawMap();
        DrawControls();
        GUI::SetEnabled(true);
    }
    // Drawn after the map so that the buttons lie over it, then the tool at the mouse, and the
    // warning on top.
    ButtonManager::Instance().OnGUI();
    DrawToolAtWork();
    m_Warning.OnGUI();
}

void ScCreateLvl::DrawMap() {
    const Rect scissors = Rect::Around(getMousePos(), {kScissorsReach, kScissorsReach});
    for (const NodeLine& line : ComputeLineBetweenNode(m_LLvlNode, m_DecalIco)) {
        // Uses the same square and test as CutAt, so blue marks what a press would reach. Where
        // several are blue, the first is cut.
        const bool isCut =
            m_State == State::SCISSOR_LINK && SegmentIntersectRectangle(line.m_Pt1, line.m_Pt2, scissors);
        DrawLine(line.m_Pt1, line.m_Pt2, isCut ? kBlue : kRed, kLinkWidth);
    }
    for (LvlNode& node : m_LLvlNode) DrawNode(node);
}

void ScCreateLvl::DrawNode(LvlNode& node) {
    const bool isChosen = &node == m_NodeSelected || &node == m_InvertNode1;
    GUI::DrawTexture(OnScreen(Rect::At(node.m_IcoPosition, m_DecalIco)),
                     Texture::Load(isChosen ? "Images/Editor/btnLevelSelected" : "Images/Editor/btnLevelOpen"));

    const Vector2 corner = node.m_IcoPosition + Vector2{m_DecalIco.x, 0};
    // An id can be typed freely, so it is checked before it serves as a place in the level list.
    const bool isLevel = node.m_LvlID >= 0 && node.m_LvlID < std::ssize(OpenChapter::m_LPto);
    // Only to be read: it shows the level's equation again, whatever is typed.
    GUI::TextField(Control(Rect::At(corner, kEquationSize)),
                   isLevel ? OpenChapter::m_LPto[node.m_LvlID]->m_EqtLine->Print() : "No File");
    // A copy, so that the narrow padding doesn't spread to the skin's other text fields.
    GUIStyle narrow = GUI::Skin().textField;
    narrow.padding.left = narrow.padding.right = 2;
    const std::string id = GUI::TextField(Control(Rect::At(corner + Vector2{0, kEquationSize.y}, kIdSize)),
                                          std::to_string(node.m_LvlID), 0, narrow);
    // Text that is no number, such as an emptied field, becomes 0, and the field shows "0" at the
    // next drawing.
    node.m_LvlID = ParseInt(id).value_or(0);
}

void ScCreateLvl::DrawControls() {
    GUI::DrawTextureSliced(OnScreen(kPalette), Texture::Load("Images/Editor/Cartouche"), kPaletteBorder,
                           GUIUtility::AdaptScreenWidthFactor());
    // Typing changes the open chapter's picture names at once, but the pictures themselves change
    // when LOAD is pressed, and the files with the next save.
    OpenChapter::m_FondLevelName = GUI::TextField(Control(kBackgroundField), OpenChapter::m_FondLevelName);
    OpenChapter::m_ForegroundName = GUI::TextField(Control(kForegroundField), OpenChapter::m_ForegroundName);
    if (GUI::Button(Control(kLoad), "LOAD")) LoadPictures();
    if (GUI::Button(Control(kSave), "Save")) m_Warning.Try([this] { Save(); });
    // Covers the game's chapters and not the open one, so it works with none open.
    if (GUI::Button(Control(kEquationList), "Gen Liste Eqt")) m_Warning.Try([] { GenerateFileEquationListe(); });
    // While the list is open the button isn't drawn at all, and so isn't noted among the controls
    // either.
    if (!m_BtFinder->IsOpen() && GUI::Button(Control(kCreation), "Creation Eqt")) CreationEqt();
}

void ScCreateLvl::DrawToolAtWork() const {
    const Vector2 mouse = getMousePos();
    // The icon is shown at the mouse only where a press would add a node.
    if (m_State == State::ADD_NODE && IsOnMap(mouse) && !m_BtFinder->IsOpen()) {
        GUI::DrawTexture(OnScreen(Rect::Around(mouse, m_DecalIco)), Texture::Load("Images/Editor/btnLevelOpen"));
    }
    if (m_NodeSelected) DrawLine(m_NodeSelected->m_IcoPosition + m_DecalIco / 2, mouse, kRed, kNewLinkWidth);
}

Rect ScCreateLvl::Control(const Rect& rect) {
    // Noted in map units, as getMousePos answers them, while the caller gets the converted
    // rectangle to draw.
    m_Controls.push_back(rect);
    return OnScreen(rect);
}

bool ScCreateLvl::IsOnMap(Vector2 point) const {
    const auto holdsPoint = [point](const Rect& rect) { return rect.Contains(point); };
    // The palette, the back button and the finder aren't drawn through Control, so they are tested
    // one by one.
    return !kPalette.Contains(point) && !backButton->GetTrueRect2().Contains(point) &&
           !m_BtFinder->GetTrueRect2().Contains(point) && std::ranges::none_of(m_Controls, holdsPoint);
}

}  // namespace leveltools
