/*
 * Runs a level in the bench's frame loop: hooks forward the fixed, update and drawing passes to
 * the level, the mouse and the actions. A start drops the running actions, hands over the level
 * and waits until the table is at rest. When filming is on, Update collects small screenshots, and
 * afterwards OnGUI draws them as one sheet in place of the table.
 */
#include "play/support/MoveTable.h"

#include <algorithm>
#include <cstdlib>

#include "engine/core/Time.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "gui/input/MouseFingerAdv.h"
#include "gui/screen/GUIUtility.h"
#include "gui/support/KitServices.h"

namespace test {
namespace {

using namespace board;
using namespace engine;
using namespace equation;
using gui::GUIUtility;

// Start lets this time pass before it waits for rest, so that the level listens to the first
// gesture.
constexpr float kDeafSecondsAtStart = 0.55f;
constexpr int kFilmColumns = 4;
constexpr int kFramesBetweenShots = 3;
constexpr Color kTableColor = Color::FromHex(0x5f8fa8);
constexpr Color kSideColor{1, 1, 1, 0.25f};

}  // namespace

MoveTable::MoveTable(const LevelText& level, BenchSettings settings) : m_Bench(settings) {
    StartKitServices();
    m_Mouse.AdaptToScreen(gui::AppStatusManager::Screen::Large);
    m_Level = std::make_unique<play::LevelController>(*this);
    m_Hooks = m_Bench.AddHooks({[this] { FixedUpdate(); }, [this] { Update(); }, [this] { OnGUI(); }});
    Start(level);
}

MoveTable::~MoveTable() {
    // The hooks call back into this table, so their object has to go before the members do.
    if (m_Hooks) m_Hooks->Object().Destroy();
}

void MoveTable::Start(const LevelText& level) {
    Start(MakeLevel(level));
}

void MoveTable::Start(std::shared_ptr<levels::LevelPrototype> level) {
    // Must come before the new level, as running actions hold cards of the old one.
    m_Actions.kill();
    m_Level->Start(std::move(level));
    m_Bench.RunFor(kDeafSecondsAtStart);
    Settle();
}

// --- The passes, in the order of the play screen

void MoveTable::FixedUpdate() {
    m_Actions.FixedUpdate();
    m_Level->FixedUpdate();
    m_Level->FixedUpdateEnd();
}

void MoveTable::Update() {
    if (m_IsFilming && Time::FrameCount() % kFramesBetweenShots == 0) {
        const Image shot = Display::Screenshot();
        m_Film.push_back(shot.Resized(shot.Width() / 2, shot.Height() / 2));
    }
    // Set before the mouse is updated, so that this frame's input is judged by the current
    // rectangles.
    gui::MouseFingerAdv::SetLEventRect(m_Level->GetLEventRect());
    m_Mouse.Update();
    m_Level->Update();
    m_Level->LockZero();
}

void MoveTable::OnGUI() {
    if (!m_IsFilming && !m_Film.empty()) return DrawFilm();
    Draw();
}

void MoveTable::Draw() {
    GUI::FillRect(Rect::At({}, GUIUtility::DeviceSize()), kTableColor);
    GUI::FillRect(GUIUtility::AdaptToScreenRect(m_Level->board.m_RectBoard1), kSideColor);
    GUI::FillRect(GUIUtility::AdaptToScreenRect(m_Level->board.m_RectBoard2), kSideColor);
    m_Level->OnGUI();
    m_Actions.OnGUI();
}

// --- Film

void MoveTable::Film(std::string_view name, const std::function<void()>& play) {
    m_IsFilming = std::getenv("DUZAVUR_FILM") != nullptr;
    play();
    // Switches filming off while testing it. With shots in store, OnGUI draws the sheet from the
    // next frame on.
    if (!std::exchange(m_IsFilming, false) || m_Film.empty()) return;

    const Vector2 size = GUIUtility::DeviceSize();
    // Four columns of half-size shots are twice the window's width: at 1000 pixels, four times 500
    // makes 2000. The shots thus keep their size.
    m_Bench.Resize(RoundToInt(size.x * 2), RoundToInt(size.y * 2));
    m_Bench.RunFrames();
    m_Bench.Screenshot(name);
    // Cleared before the last frame, which then shows the table again at its old size.
    m_Film.clear();
    m_Bench.Resize(RoundToInt(size.x), RoundToInt(size.y));
    m_Bench.RunFrames();
}

void MoveTable::DrawFilm() const {
    const int taken = static_cast<int>(m_Film.size());
    const int shown = std::min(taken, kFilmColumns * kFilmColumns);
    const Vector2 tile = GUIUtility::DeviceSize() / kFilmColumns;
    for (int index = 0; index < shown; ++index) {
        const Vector2 cell{static_cast<float>(index % kFilmColumns), static_cast<float>(index / kFilmColumns)};
        // Spreads the picks evenly and includes the first and last shot: of 31 shots, index 1
        // takes number 2 and index 15 number 30. The max avoids a division by zero when there is a
        // single shot.
        const Image& shot = m_Film[index * (taken - 1) / std::max(1, shown - 1)];
        GUI::DrawTexture(Rect::At(Scale(cell, tile), tile).Grown(-2), Texture::FromPixels(shot));
    }
}

}  // namespace test
