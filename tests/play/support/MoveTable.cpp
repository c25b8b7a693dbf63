#include "play/support/MoveTable.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "board/CardGroupDeck.h"
#include "board/animations/ActionBlockInput.h"
#include "board/animations/BoardUpkeep.h"
#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"
#include "engine/graphics/DrawList.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "equation/support/Lines.h"
#include "gui/input/MouseFingerAdv.h"
#include "gui/screen/GUIUtility.h"
#include "gui/support/KitServices.h"

namespace test {
namespace {

using namespace board;
using namespace engine;
using namespace equation;
using gui::GUIUtility;

constexpr float kDeafSecondsAtStart = 0.55f;
constexpr int kFilmColumns = 4;
constexpr int kFramesBetweenShots = 3;
constexpr Color kTableColor = Color::FromHex(0x5f8fa8);
constexpr Color kSideColor{1, 1, 1, 0.25f};

bool IdlesWhileThePlayerThinks(const actions::ActionPtr& action) {
    return dynamic_cast<ActionCleanBoard*>(action.get()) || dynamic_cast<ActionBlockAloneZero*>(action.get());
}

const char* LeftoverOn(const Card& card) {
    const auto* leaf = As<CardElementString>(&card);
    if (Is<CardCapsule>(&card)) return "in a capsule";
    if (card.m_InputCardBlocked) return "deaf";
    if (!leaf) return nullptr;
    if (leaf->IsGauffre()) return "a placeholder";
    if (card.m_IsPhantom) return "a ghost";
    if (!card.m_ShowCard || card.m_Color.a < 1) return "hidden or faded";
    if (card.m_IsSnapPossible || card.m_IsSnapSelected) return "marked as a target";
    return nullptr;
}

}  // namespace

MoveTable::MoveTable(const LevelText& level, BenchSettings settings) : m_Bench(settings) {
    StartKitServices();
    m_Mouse.AdaptToScreen();
    m_Level = std::make_unique<play::LevelController>(*this);
    m_Hooks = m_Bench.AddHooks({[this] { FixedUpdate(); }, [this] { Update(); }, [this] { OnGUI(); }});
    Start(level);
}

MoveTable::~MoveTable() {
    if (m_Hooks) m_Hooks->Object().Destroy();
}

void MoveTable::Start(const LevelText& level) {
    Start(MakeLevel(level));
}

void MoveTable::Start(std::shared_ptr<levels::LevelPrototype> level) {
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
    gui::MouseFingerAdv::SetLEventRect(m_Level->GetLEventRect());
    m_Mouse.Update();
    m_Level->Update();
    m_Level->LockZero();
}

void MoveTable::OnGUI() {
    if (!m_IsFilming && !m_Film.empty()) return DrawFilm();

    GUI::FillRect(Rect::At({}, GUIUtility::DeviceSize()), kTableColor);
    GUI::FillRect(GUIUtility::AdaptToScreenRect(m_Level->board.m_RectBoard1), kSideColor);
    GUI::FillRect(GUIUtility::AdaptToScreenRect(m_Level->board.m_RectBoard2), kSideColor);
    m_Level->OnGUI();
    m_Actions.OnGUI();
}

// --- What is on the table

std::string MoveTable::Equation() const {
    return Write(m_Level->GetEqtLine());
}

std::string MoveTable::Deck() const {
    std::vector<std::string> cards;
    for (const Card* card : m_Level->m_CardGroupDeck->GetLCardInGroup()) {
        if (card->m_ShowCard) cards.push_back(Write(card));
    }
    return Join(cards, " ");
}

Sounds MoveTable::TakeSounds() {
    Sounds names = m_Bench.TakeSounds();
    for (std::string& name : names) name = ReplaceAll(ReplaceAll(name, "Sons/", ""), "SndEff_", "");
    return names;
}

bool MoveTable::Shows(std::string_view picturePath) const {
    return m_Bench.Drawn().HasPicture(picturePath);
}

std::string MoveTable::SnappedRule() const {
    return Rules().SnappedRule() ? Rules().SnappedRule()->m_Name : "";
}

bool MoveTable::IsAtRest() const {
    return m_Mouse.CurrentEvt().m_State == gui::MouseController::State::Waiting &&
           m_Level->m_State == RunningLevel::State::Waiting &&
           std::ranges::all_of(m_Actions.Actions(), IdlesWhileThePlayerThinks);
}

std::string MoveTable::Leftovers() const {
    std::vector<std::string> found;
    const CardLine* line = m_Level->GetEqtLine();
    for (const CardGroupAdd* side : line->Sides()) {
        if (side->Count() == 0) found.emplace_back("an empty side");
        side->ForEachBelow([&](const Card* card) {
            if (const char* what = LeftoverOn(*card)) found.push_back(fmt::format("{} is {}", Write(card), what));
        });
    }
    if (!IsWellLinked(line)) found.emplace_back("broken links");
    for (const Card* card : m_Level->m_LCardInde) found.push_back(Write(card) + " floats");
    if (ActionBlockInput::IsBlockedInput()) found.emplace_back("input is blocked");
    if (Rules().IsInsideNonAutoState()) found.push_back(Rules().NonAutoRule()->m_Name + " is half done");
    return Join(found, ", ");
}

// --- Places

Card* MoveTable::CardAt(std::string_view address) const {
    const auto [left, right] = m_Level->GetEqtLine()->Sides();
    const std::pair<std::string_view, CardGroup*> places[] = {
        {"left", left}, {"right", right}, {"deck", m_Level->m_CardGroupDeck}};

    const std::vector<std::string> placeAndCard = Split(address, ':');
    const std::vector<std::string> textAndRank = Split(placeAndCard.back(), '#');
    int rank = textAndRank.size() > 1 ? ParseInt(textAndRank.back()).value_or(0) : 1;

    Card* found = nullptr;
    for (const auto& [name, group] : places) {
        if (placeAndCard.size() > 1 && placeAndCard.front() != name) continue;
        group->ForEachBelow([&](Card* card) {
            if (Write(card) == textAndRank.front() && --rank == 0) found = card;
        });
    }
    return found ? found : throw MissingObjectError(fmt::format("No card \"{}\" in {}", address, Equation()));
}

Vector2 MoveTable::At(const Spot& spot) const {
    const auto* address = std::get_if<std::string>(&spot);
    return address ? CardAt(*address)->m_WG2.Center() : std::get<Vector2>(spot);
}

Vector2 MoveTable::LeftOf(std::string_view address, float gap) const {
    const Rect rect = CardAt(address)->m_WG2;
    return {rect.x - gap, rect.Center().y};
}

Vector2 MoveTable::RightOf(std::string_view address, float gap) const {
    const Rect rect = CardAt(address)->m_WG2;
    return {rect.XMax() + gap, rect.Center().y};
}

Vector2 MoveTable::Above(std::string_view address, float gap) const {
    const Rect rect = CardAt(address)->m_WG2;
    return {rect.Center().x, rect.y - gap};
}

Vector2 MoveTable::Under(std::string_view address, float gap) const {
    const Rect rect = CardAt(address)->m_WG2;
    return {rect.Center().x, rect.YMax() + gap};
}

Vector2 MoveTable::EmptySpot(Side side) const {
    const auto [left, right] = m_Level->GetEqtLine()->Sides();
    return side == Side::Left
               ? DisplayManager::FindFurtherPosition(m_Level->board.m_RectBoard1, left->GetLRectVisible())
               : DisplayManager::FindFurtherPosition(m_Level->board.m_RectBoard2, right->GetLRectVisible());
}

Vector2 MoveTable::OnScreen(const Spot& spot) const {
    return GUIUtility::AdaptToScreen(At(spot));
}

// --- Gestures

void MoveTable::Tap(const Spot& spot) {
    m_Bench.Tap(OnScreen(spot));
    Settle();
}

void MoveTable::DoubleTap(const Spot& spot) {
    const Vector2 place = OnScreen(spot);
    m_Bench.Finger().Tap(place).Wait(0.05f).Tap(place);
    m_Bench.RunFinger();
    Settle();
}

void MoveTable::Drag(const Spot& from, const Spot& to) {
    const Vector2 goal = At(to);
    Press(from);
    MoveTo(goal, gui::MouseController::m_SwipeMaxDuration_Soft);
    m_Bench.RunFrames(2);
    Release();
    Settle();
}

void MoveTable::Flick(const Spot& from, Vector2 by) {
    m_Bench.Drag(OnScreen(from), OnScreen(At(from) + by), 0.1f);
    Settle();
}

void MoveTable::Undo() {
    m_Level->Undo();
    Settle();
}

void MoveTable::Press(const Spot& spot) {
    m_Bench.Press(OnScreen(spot));
}

void MoveTable::MoveTo(const Spot& spot, float seconds) {
    m_Bench.MoveTo(OnScreen(spot), seconds);
}

void MoveTable::Release() {
    m_Bench.Release();
}

void MoveTable::Settle() {
    constexpr float kSecondsWhileHalfDone = 2;
    const float start = Time::Now();
    const bool hasSettled = m_Bench.RunUntil(
        [&] { return IsAtRest() || (Rules().IsInsideNonAutoState() && Time::Now() - start > kSecondsWhileHalfDone); });
    if (hasSettled) return;

    std::vector<std::string> running;
    for (const actions::ActionPtr& action : m_Actions.Actions()) running.push_back(TypeName(typeid(*action)));
    ADD_FAILURE() << Equation() << " never comes to rest. Running: " << Join(running, ", ");
}

// --- Film

void MoveTable::Film(std::string_view name, const std::function<void()>& play) {
    m_IsFilming = std::getenv("DUZAVUR_FILM") != nullptr;
    play();
    if (!std::exchange(m_IsFilming, false) || m_Film.empty()) return;

    const Vector2 size = GUIUtility::DeviceSize();
    m_Bench.Resize(RoundToInt(size.x * 2), RoundToInt(size.y * 2));
    m_Bench.RunFrames();
    m_Bench.Screenshot(name);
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
        const Image& shot = m_Film[index * (taken - 1) / std::max(1, shown - 1)];
        GUI::DrawTexture(Rect::At(Scale(cell, tile), tile).Grown(-2), Texture::FromPixels(shot));
    }
}

}  // namespace test
