/*
 * Turns addresses such as "left:x" into places, plays gestures there with the bench's finger, and
 * reports what is on the table as text. Board positions become window positions in OnScreen, the
 * last step before the finger moves. Tap, DoubleTap, Drag, Flick and Undo end in Settle, so a test
 * can read the result at once; Press, MoveTo and Release don't wait, which lets a test look at a
 * drag midway.
 */
#include "play/support/Table.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "actions/ActionManager.h"
#include "board/CardGroupDeck.h"
#include "board/animations/ActionBlockInput.h"
#include "board/animations/BoardUpkeep.h"
#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Screen.h"
#include "equation/support/Lines.h"
#include "gui/screen/GUIUtility.h"

namespace test {
namespace {

using namespace board;
using namespace engine;
using namespace equation;
using gui::GUIUtility;

// Long enough for a recording, which skips frames, to see the finger there.
constexpr float kSecondsOnTarget = 0.1f;

// These two may stay in the list for as long as the player does nothing, so waiting for an empty
// list could go on forever.
bool IdlesWhileThePlayerThinks(const actions::ActionPtr& action) {
    return dynamic_cast<ActionCleanBoard*>(action.get()) || dynamic_cast<ActionBlockAloneZero*>(action.get());
}

// Names the first trace of an unfinished move, or null if there is none. Capsules and blocked
// input count on any card, the later checks just on single cards, not on groups.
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

// The fallback for tables that can't start a level from text; those that can override it.
void Table::Start(const LevelText& level) {
    throw InvalidOperationError("There is no way here to start " + level.equation);
}

// --- What is on the table

std::string Table::Equation() const {
    return Write(Level().GetEqtLine());
}

std::string Table::Deck() const {
    std::vector<std::string> cards;
    for (const Card* card : Level().m_CardGroupDeck->GetLCardInGroup()) {
        // Hidden cards are left out, so the text shows what the player could pick up.
        if (card->m_ShowCard) cards.push_back(Write(card));
    }
    return Join(cards, " ");
}

Sounds Table::TakeSounds() {
    Sounds names = Bench().TakeSounds();
    for (std::string& name : names) name = ReplaceAll(ReplaceAll(name, "Sons/", ""), "SndEff_", "");
    return names;
}

bool Table::Shows(std::string_view picturePath) const {
    return Bench().Drawn().HasPicture(picturePath);
}

std::string Table::SnappedRule() const {
    return Rules().SnappedRule() ? Rules().SnappedRule()->m_Name : "";
}

// Rest takes all three: no gesture under way, the level waiting, and no action running but the
// idle ones.
bool Table::IsAtRest() const {
    return Level().Mouse().CurrentEvt().m_State == gui::MouseController::State::Waiting &&
           Level().m_State == RunningLevel::State::Waiting &&
           std::ranges::all_of(Level().Actions().Actions(), IdlesWhileThePlayerThinks);
}

// An empty text means a tidy board. Otherwise all findings are joined, so that one failed check
// shows the whole state.
std::string Table::Leftovers() const {
    std::vector<std::string> found;
    const CardLine* line = Level().GetEqtLine();
    for (const CardGroupAdd* side : line->Sides()) {
        if (side->Count() == 0) found.emplace_back("an empty side");
        side->ForEachBelow([&](const Card* card) {
            if (const char* what = LeftoverOn(*card)) found.push_back(fmt::format("{} is {}", Write(card), what));
        });
    }
    if (!IsWellLinked(line)) found.emplace_back("broken links");
    for (const Card* card : Level().m_LCardInde) found.push_back(Write(card) + " floats");
    if (ActionBlockInput::IsBlockedInput()) found.emplace_back("input is blocked");
    if (Rules().IsInsideNonAutoState()) found.push_back(Rules().NonAutoRule()->m_Name + " is half done");
    return Join(found, ", ");
}

// --- Places

Card* Table::CardAt(std::string_view address) const {
    const auto [left, right] = Level().GetEqtLine()->Sides();
    const std::pair<std::string_view, CardGroup*> places[] = {
        {"left", left}, {"right", right}, {"deck", Level().m_CardGroupDeck}};

    // "left:x#2" is the second card written x on the left side. Without a place, the left side,
    // the right side and the deck are searched in that order with one running count; without a
    // rank the first match is taken.
    const std::vector<std::string> placeAndCard = Split(address, ':');
    const std::vector<std::string> textAndRank = Split(placeAndCard.back(), '#');
    // A rank that isn't a number becomes 0, which the countdown never meets, so the search ends in
    // the exception below.
    int rank = textAndRank.size() > 1 ? ParseInt(textAndRank.back()).value_or(0) : 1;

    Card* found = nullptr;
    for (const auto& [name, group] : places) {
        if (placeAndCard.size() > 1 && placeAndCard.front() != name) continue;
        group->ForEachBelow([&](Card* card) {
            // The rank goes down on matching cards only, because the text is compared first. After
            // the hit it turns negative, so later matches can't replace the card.
            if (Write(card) == textAndRank.front() && --rank == 0) found = card;
        });
    }
    return found ? found : throw MissingObjectError(fmt::format("No card \"{}\" in {}", address, Equation()));
}

Vector2 Table::At(const Spot& spot) const {
    // An address is looked up at the moment of the call, whereas a position is taken as it is.
    const auto* address = std::get_if<std::string>(&spot);
    return address ? CardAt(*address)->m_WG2.Center() : std::get<Vector2>(spot);
}

Vector2 Table::LeftOf(std::string_view address, float gap) const {
    const Rect rect = CardAt(address)->m_WG2;
    return {rect.x - gap, rect.Center().y};
}

Vector2 Table::RightOf(std::string_view address, float gap) const {
    const Rect rect = CardAt(address)->m_WG2;
    return {rect.XMax() + gap, rect.Center().y};
}

Vector2 Table::Above(std::string_view address, float gap) const {
    const Rect rect = CardAt(address)->m_WG2;
    return {rect.Center().x, rect.y - gap};
}

Vector2 Table::Under(std::string_view address, float gap) const {
    const Rect rect = CardAt(address)->m_WG2;
    return {rect.Center().x, rect.YMax() + gap};
}

Vector2 Table::EmptySpot(Side side) const {
    const auto [left, right] = Level().GetEqtLine()->Sides();
    return side == Side::Left
               ? DisplayManager::FindFurtherPosition(Level().board.m_RectBoard1, left->GetLRectVisible())
               : DisplayManager::FindFurtherPosition(Level().board.m_RectBoard2, right->GetLRectVisible());
}

Vector2 Table::OnScreen(const Spot& spot) const {
    // Converts from board to screen units and then adds the corner of the picture within the
    // window, since the finger works in window positions.
    return GUIUtility::AdaptToScreen(At(spot)) + engine::Screen::PlaceInWindow().Position();
}

// --- Gestures

void Table::Tap(const Spot& spot) {
    Bench().Tap(OnScreen(spot));
    Settle();
}

void Table::DoubleTap(const Spot& spot) {
    const Vector2 place = OnScreen(spot);
    Bench().Finger().Tap(place).Wait(0.05f).Tap(place);
    Bench().RunFinger();
    Settle();
}

void Table::Drag(const Spot& from, const Spot& to) {
    // Found before the press, because lifting the card can move others or change what the address
    // matches.
    const Vector2 goal = At(to);
    Press(from);
    // Takes its time over the way, in contrast to Flick, which covers its distance in 0.1 seconds.
    MoveTo(goal, gui::MouseController::m_SwipeMaxDuration_Soft);
    Bench().RunFor(kSecondsOnTarget);
    Release();
    Settle();
}

void Table::Flick(const Spot& from, Vector2 by) {
    Bench().Drag(OnScreen(from), OnScreen(At(from) + by), 0.1f);
    Settle();
}

void Table::Undo() {
    // Asks the level directly, without the finger.
    Level().Undo();
    Settle();
}

void Table::Press(const Spot& spot) {
    Bench().Press(OnScreen(spot));
}

void Table::MoveTo(const Spot& spot, float seconds) {
    Bench().MoveTo(OnScreen(spot), seconds);
}

void Table::Release() {
    Bench().Release();
}

void Table::Settle() {
    constexpr float kSecondsWhileHalfDone = 2;
    const float start = Time::Now();
    // A move of two halves waits for the player in between and may not count as rest. After two
    // seconds in that state the table is taken as settled, so that the test can play the second
    // half.
    const bool hasSettled = Bench().RunUntil(
        [&] { return IsAtRest() || (Rules().IsInsideNonAutoState() && Time::Now() - start > kSecondsWhileHalfDone); });
    if (hasSettled) return;

    // Records a failure with the types of the running actions, but doesn't stop the test, which
    // goes on from the unsettled table.
    std::vector<std::string> running;
    for (const actions::ActionPtr& action : Level().Actions().Actions()) running.push_back(TypeName(typeid(*action)));
    ADD_FAILURE() << Equation() << " never comes to rest. Running: " << Join(running, ", ");
}

}  // namespace test
