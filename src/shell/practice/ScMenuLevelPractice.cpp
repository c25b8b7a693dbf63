/*
 * Lists the levels of the current practice chapter in rows that scroll up and down, and starts the
 * one that is tapped. Waking enters practice, makes sure that a chapter is open and copies one
 * progress record per level. A level is loaded while drawing, when its row first overlaps the
 * window, so OnGUI changes state as well as drawing it. The swipe and the wheel move m_T, and
 * OnRow turns it into places for both drawing and tap tests.
 */
#include <fmt/core.h>

#include "board/Board.h"
#include "board/CardLineList.h"
#include "board/brackets/CardFuncBracket.h"
#include "board/layout/EquationInRow.h"
#include "engine/core/Guarded.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "equation/cards/CardArena.h"
#include "equation/cards/CardLine.h"
#include "equation/catalogue/CardMultiplicationDivisionUtility.h"
#include "gui/app/PrefMgr.h"
#include "gui/app/ProfileContext.h"
#include "gui/menu/Menu.h"
#include "gui/screen/GUIUtility.h"
#include "levels/ChapterManager.h"
#include "levels/LevelBank.h"
#include "levels/LevelPrototype.h"
#include "levels/ProgressionManager.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/menus/Lettering.h"
#include "shell/menus/Swipe.h"
#include "shell/practice/Practice.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;
using namespace levels;

constexpr Vector2 kRowSize{1004, 190};
constexpr float kFirstRowTop = 100;
constexpr float kRowStep = kRowSize.y * 1.1f;
// So that the last row can be scrolled clear of the options button.
constexpr float kRoomBelow = 80;
// From a row's middle.
constexpr Vector2 kNumber{-402, 35};
constexpr Vector2 kStars{394, 2};
constexpr Vector2 kStarsSize{135, 45};
constexpr Vector2 kPreview{-16, 2};
constexpr Vector2 kPreviewSize{640, 120};
// Set against the preview's height of 120: DrawRow passes on 0.55 of the field's height, whatever
// its size on screen.
constexpr float kPreviewReach = 66;

// The levels of a practice chapter as a list, all open, each with its equation and its stars. A tap plays one.
// An equation is read and laid out when its row first comes into view.
class ScMenuLevelPractice final : public Menu {
public:
    void Inject(Container& container) override {
        Menu::Inject(container);
        m_Services = &container;
        m_LevelBank = &container.Resolve<LevelBank>();
    }

private:
    struct Row {
        // A copy, taken on waking. Its name also identifies the level when it is loaded or played.
        Progression::Level record;
        bool hasBeenSeen = false;
        // None for a broken level.
        std::shared_ptr<LevelPrototype> level{};
    };

    void InternalAwake() override;
    void Start() override;
    void FixedUpdate() override;
    void Update() override;
    void OnGUI() override;

    void DrawRow(int index);
    void DrawStars(int index) const;
    void StartLoadLevel(int index);
    float ConvertXToT(float travel, float t0) const;
    int Count() const { return static_cast<int>(m_LevelRows.size()); }
    // By how much the list is higher than the window.
    float HeightOfAllRows() const;
    // `offset` is from the middle of that row.
    Spot OnRow(int index, Vector2 offset = {}, Vector2 size = kRowSize) const;

    Container* m_Services = nullptr;
    LevelBank* m_LevelBank = nullptr;

    equation::CardArena m_Arena;
    // Members are destroyed in reverse order, so the rows and the board go first, then this scope,
    // then the arena. Keep them declared in this order.
    equation::CardArena::Scope m_ArenaScope{m_Arena};
    board::Board m_Board;
    std::string m_Title;
    std::vector<Row> m_LevelRows;
    // 0 shows the top of the list, 1 its end.
    float m_T = 0;
    // Takes m_T, so it has to be declared after it.
    Swipe m_Swipe{m_T, Axis::Vertical, 0.95};
};

void ScMenuLevelPractice::InternalAwake() {
    CreateBackButton(PrefMgr::m_Game_MenuChapPractice);
    CreateOptionsButton();
    // Needed here too, since this can be the first scene. It precedes the lookups below, which
    // don't name a bundle.
    EnterPractice(*m_Services);
    const ChapterManager& chapters = m_Services->Resolve<ChapterManager>();
    // As the first scene, it has had no chapter menu to choose for it.
    if (!chapters.currentChapter) StartChapter_LL(*m_Services, 0);

    m_Title = ChapterTitle(chapters.currentChapter->prototype, chapters.currentChapterId);
    Progression::Bundle& bundle = m_Services->Resolve<ProgressionManager>().Progression().GetOrCreateBundle();
    Progression::Chapter& records = bundle.GetOrCreateChapter(chapters.currentChapterId);
    // The bank must hold the chapter's levels by now. Records are found by level id, not by
    // position.
    for (int index = 0; index < m_LevelBank->NbLevels(); ++index) {
        m_LevelRows.push_back({records.GetOrCreateLevel(m_LevelBank->FindLevelId(index))});
    }
}

void ScMenuLevelPractice::Start() {
    m_Board.Start(true);
    equation::CardMultiplicationDivisionUtility::ChooseMultAndDivTexture(equation::CardType::Transparent);
    board::CardFuncBracket::GetInstance().Start();
    board::CardLineList::m_ShowEqual = true;
    Swipe::ListenToAnyFinger();
    sceneToLoadBackOnReturn = PrefMgr::m_Game_MenuLevelPractice;
}

void ScMenuLevelPractice::FixedUpdate() {
    if (!IsLeavingScene()) m_Swipe.Slide();
}

void ScMenuLevelPractice::Update() {
    if (InternalUpdate()) return;
    // One unit of the wheel is half a row, 104.5 units, turned into pixels because ConvertXToT
    // expects those. With 1045 units of list to scroll, that moves m_T by 0.1 towards the top. The
    // clamp keeps it between 0 and 1.
    if (Input::Wheel() != 0) m_T = Clamp01(ConvertXToT(Input::Wheel() * kRowStep / 2 * Unit(), m_T));
    const auto release = m_Swipe.Follow([this](float travel, float t0) { return ConvertXToT(travel, t0); });
    for (int index = 0; release && release->isTap && index < Count(); ++index) {
        if (RectOf(OnRow(index)).Contains(GUIUtility::FlipY(release->position))) StartLoadLevel(index);
    }
}

void ScMenuLevelPractice::StartLoadLevel(int index) {
    profileContext->SetLevelToLoad(m_LevelRows[index].record.name);
    LoadScene("MathPlay");
    PlayClickButtonSound();
}

float ScMenuLevelPractice::HeightOfAllRows() const {
    // Ten rows need 100 + 2090 + 80 = 2270, less the height of the reference screen. A list that
    // fits gives 0.
    return std::max(0.0f, kFirstRowTop + kRowStep * static_cast<float>(Count()) + kRoomBelow - GUIUtility::RefScreen.y);
}

float ScMenuLevelPractice::ConvertXToT(float travel, float t0) const {
    // Minus, because a growing m_T moves the rows up. With nothing to scroll the quotient is 0 and
    // m_T stays.
    return t0 - DivideOr(travel / Unit(), HeightOfAllRows(), 0);
}

Spot ScMenuLevelPractice::OnRow(int index, Vector2 offset, Vector2 size) const {
    // This is still unrounded. At a Unit of 1.5, a middle at 100.3 is 150.45 pixels, which rounds
    // to 150 and comes back as 100.
    const float top = kFirstRowTop + kRowStep * static_cast<float>(index) - m_T * HeightOfAllRows();
    // By whole pixels, so that a row and all on it move as one.
    return {kTop, Vector2{0, -std::round((top + kRowSize.y / 2) * Unit()) / Unit()} + offset, 0, size};
}

void ScMenuLevelPractice::OnGUI() {
    Menu::OnGUI();
    // Scrolls away with the rows, from 50 below the window's top while m_T is 0.
    DrawWords({kTop, {0, m_T * HeightOfAllRows() - 50}}, m_Title, {38, kInk, 760});
    for (int index = 0; index < Count(); ++index) {
        if (RectOf(OnRow(index)).Overlaps(Rect::At({}, GUIUtility::DeviceSize()))) DrawRow(index);
    }
    ButtonManager::Instance().OnGUI();
}

void ScMenuLevelPractice::DrawRow(int index) {
    Row& row = m_LevelRows[index];
    DrawPicture(OnRow(index), "Scenes/ScMenuLevelPractice/Row");
    DrawWords(OnRow(index, kNumber), fmt::format("{}.", index + 1), {28, kInk, 48});
    // The flag goes up before the load, so a level that fails is tried once and not on each OnGUI.
    if (!std::exchange(row.hasBeenSeen, true)) {
        Guarded("the practice menu", [&] {
            row.level = m_LevelBank->LoadLevelById(row.record.name, Decode::WithEquation);
            board::LineUp(*row.level->m_EqtLine);
        });
    }
    // DrawStars reads row.level, so a row without one ends here, with its picture and number.
    if (!row.level) return;
    DrawStars(index);
    const Rect field = GUIUtility::AdaptScreenToIpadR(RectOf(OnRow(index, kPreview, kPreviewSize)));
    board::DrawInRow(*row.level->m_EqtLine, field, field.height * kPreviewReach / kPreviewSize.y);
}

// The plaque has three, of which only those show that the level can give.
void ScMenuLevelPractice::DrawStars(int index) const {
    const Row& row = m_LevelRows[index];
    // The flags add as 0 or 1: with one of them set the share is 2/3, so 90 of 135 in width. The
    // texture is cut at the same share, which keeps the stars from being squeezed.
    const float share = (1.0f + row.level->m_ShowStarYum + row.level->m_ShowStarNbCoup) / 3;
    GUI::DrawTextureWithTexCoords(RectOf(OnRow(index, kStars, Scale(kStarsSize, {share, 1}))),
                                  Texture::Load(fmt::format("Images/Fx/Etoiles/{}Etoiles", row.record.stars)),
                                  {0, 0, share, 1});
}

const SceneEntry entry{"ScMenuLevelPractice", [](Scene& scene) {
                           scene.CreateObject("Camera").AddComponent<Camera>();
                           PlacePanorama(scene.CreateObject("Fondall"), "Images/fond/FondMaths");
                           scene.CreateObject("Menu").AddComponent<ScMenuLevelPractice>();
                       }};

}  // namespace
}  // namespace shell
