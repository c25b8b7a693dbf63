/*
 * Draws the practice chapters as tiles, three to a column, that scroll sideways, and opens the one
 * that is tapped. The texts are built once on waking, after practice has been entered, because the
 * lookups don't name a bundle. OnTile turns an index and the scroll position m_T into a place, so
 * drawing and tap tests agree. Excess decides whether the columns scroll or stand centred.
 */
#include <fmt/core.h>

#include "engine/core/Guarded.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "gui/app/PrefMgr.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"
#include "levels/ChapterBank.h"
#include "levels/ProgressionManager.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/menus/Lettering.h"
#include "shell/menus/ScMenuChapBase.h"
#include "shell/practice/Practice.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;
using namespace levels;

// A fourth tile would touch the options button.
constexpr int m_NbChapPerRow = 3;
// Lies across, between two columns, and is also the margin left of the first one.
constexpr float m_RowSpacing = 50;
constexpr Vector2 kTileSize{600, 144};
constexpr float kFirstTileTop = 106;
// Leaves 12 between tiles of 144, so the tops in a column lie at 106, 262 and 418.
constexpr float kTileStep = 156;
constexpr Vector2 kCompanionSize{360, 520};
constexpr float kCompanionsFeet = 740;
constexpr float kCompanionsColumn = 320;

// The practice chapters as exercise books in columns, all open, each with its name and its stars.
// A tap opens one, and going back leaves practice. Columns that fit the window stand in its middle.
class ScMenuChapPractice final : public ScMenuChapBase {
public:
    void Inject(Container& container) override {
        Menu::Inject(container);
        m_Services = &container;
    }

private:
    struct ChapterInfo {
        std::string m_Name;
        std::string m_StrNbStar;
    };

    void InternalAwake() override;
    void FixedUpdate() override;
    void Update() override;
    void OnGUI() override;
    void OnButtonBackButtonClicked() override;
    float ConvertXToT(float travel, float t0) const override;

    void ComputeLChapterInfo();
    void StartChapter(int index);
    void DrawCompanion() const;
    int Count() const { return static_cast<int>(m_LChapterInfo.size()); }
    // By how much the columns are wider than the window; below 0 when they fit.
    float Excess() const;
    float WidthOfAllColumn() const { return std::max(0.0f, Excess()); }
    // `offset` is from the middle of that chapter's tile.
    Spot OnTile(int index, Vector2 offset = {}) const;

    Container* m_Services = nullptr;
    std::vector<ChapterInfo> m_LChapterInfo;
};

void ScMenuChapPractice::InternalAwake() {
    EnterPractice(*m_Services);
    CreateBackButton("Intro");
    CreateOptionsButton();
    sceneToLoadBackOnReturn = PrefMgr::m_Game_MenuChapPractice;
    Swipe::ListenToAnyFinger();
    ComputeLChapterInfo();
}

void ScMenuChapPractice::ComputeLChapterInfo() {
    Progression::Bundle& bundle = m_Services->Resolve<ProgressionManager>().Progression().GetOrCreateBundle();
    for (const ChapterPrototype& chapter : m_Services->Resolve<ChapterBank>().chapters) {
        // Count() is the size before this chapter is added, so it serves as its index. The star
        // text is fixed here and looks like "5/12".
        m_LChapterInfo.push_back({ChapterTitle(chapter, Count()),
                                  fmt::format("{}/{}", bundle.GetOrCreateChapter(Count()).Stars(), chapter.starMax)});
    }
}

void ScMenuChapPractice::FixedUpdate() {
    if (!IsLeavingScene()) RecomputeOffsetAndSpeed();
}

void ScMenuChapPractice::Update() {
    if (InternalUpdate()) return;
    const std::optional<Swipe::Release> release = UpdateMouse();
    for (int index = 0; release && release->isTap && index < Count(); ++index) {
        if (RectOf(OnTile(index)).Contains(GUIUtility::FlipY(release->position))) StartChapter(index);
    }
}

void ScMenuChapPractice::StartChapter(int index) {
    PlayClickButtonSound();
    // If this fails, the player stays here and doesn't reach a level menu without its chapter.
    if (Guarded("opening a chapter", [&] { StartChapter_LL(*m_Services, index); })) {
        LoadScene(PrefMgr::m_Game_MenuLevelPractice);
    }
}

void ScMenuChapPractice::OnButtonBackButtonClicked() {
    // Once another scene is on its way, a late press must not switch the bundle under it.
    if (!IsLeavingScene()) LeavePractice(*m_Services);
    Menu::OnButtonBackButtonClicked();
}

float ScMenuChapPractice::Excess() const {
    const float column = m_RowSpacing + kTileSize.x;
    // After full columns the companion gets a narrow one of its own; otherwise it shares the last
    // one with tiles. Six chapters need 50 + 1300 + 320 = 1670, seven need 50 + 1300 + 650 = 2000.
    const float lastColumn = Count() % m_NbChapPerRow == 0 ? kCompanionsColumn : column;
    const float width = m_RowSpacing + column * static_cast<float>(Count() / m_NbChapPerRow) + lastColumn;
    return width - GUIUtility::DeviceSize().x / Unit();
}

float ScMenuChapPractice::ConvertXToT(float travel, float t0) const {
    // A drag as long as the overhang changes m_T by 1. Without an overhang the quotient is 0 and
    // m_T stays put.
    return t0 + DivideOr(travel / Unit(), WidthOfAllColumn(), 0);
}

Spot ScMenuChapPractice::OnTile(int index, Vector2 offset) const {
    // Columns fill downwards first: index 4 is column 1, row 1.
    const Vector2 cell{static_cast<float>(index / m_NbChapPerRow), static_cast<float>(index % m_NbChapPerRow)};
    // A negative excess is free width, and half of it moves the columns to the right: at -330 they
    // start 165 further in.
    const float scrolled = Excess() * (Excess() > 0 ? m_T : 0.5f);
    const float left = m_RowSpacing + (m_RowSpacing + kTileSize.x) * cell.x - scrolled;
    const float top = kFirstTileTop + kTileStep * cell.y;
    return {kTopLeft, Vector2{left + kTileSize.x / 2, -top - kTileSize.y / 2} + offset, 0, kTileSize};
}

// It sits where one more tile would lie, and is as large as the room below that allows.
void ScMenuChapPractice::DrawCompanion() const {
    // Half a tile left of and above the middle gives the top left corner of the place after the
    // last tile. Its y is negative, as y grows upwards.
    const Vector2 corner = OnTile(Count(), Scale(kTileSize, {-0.5f, 0.5f})).offset;
    // The feet stay at 740 and the height gives way. Under two tiles the top is at 418, which
    // leaves 322 of 520, a scale of about 0.62.
    const Vector2 size = kCompanionSize * std::min(1.0f, (kCompanionsFeet + corner.y) / kCompanionSize.y);
    DrawPicture({kTopLeft, {corner.x + (kCompanionsColumn - m_RowSpacing) / 2, size.y / 2 - kCompanionsFeet}, 0, size},
                "Scenes/ScMenuChapPractice/Companion");
}

void ScMenuChapPractice::OnGUI() {
    Menu::OnGUI();
    DrawPicture({kTop, {0, -40}}, "Scenes/ScMenuChapPractice/Heading");
    DrawWords({kTop, {0, -36}}, TextManager::Instance().Get("Intro.Practice"), {34, kInk, 280});
    DrawCompanion();
    for (int index = 0; const ChapterInfo& chapter : m_LChapterInfo) {
        DrawPicture(OnTile(index), "Scenes/ScMenuChapPractice/Tile");
        DrawWords(OnTile(index, {60, 4}), chapter.m_Name, {32, kInk, 330});
        // The index moves on here, so this must stay its last use in the loop.
        DrawWords(OnTile(index++, {-200, 24}), chapter.m_StrNbStar, {32, kInk, 116});
    }
    ButtonManager::Instance().OnGUI();
}

const SceneEntry entry{"ScMenuChapPractice", [](Scene& scene) {
                           scene.CreateObject("Camera").AddComponent<Camera>();
                           PlacePanorama(scene.CreateObject("Fondall"), "Images/fond/FondMaths");
                           scene.CreateObject("Menu").AddComponent<ScMenuChapPractice>();
                       }};

}  // namespace
}  // namespace shell
