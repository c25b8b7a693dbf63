/*
 * Plays a fixed number of turns on a table, each a random gesture chosen by weight, or the second
 * half of a move that is under way. A gesture picks a card, a place on it and perhaps a goal, is
 * noted in the diary and goes through the table's finger. After each turn the umpire checks the
 * board, and now and then the player waits for rest so that the stricter checks can run. All
 * chance comes from the one Dice, so an extra roll anywhere changes the rest of the game.
 */
#include "play/support/random/RandomPlayer.h"

#include <fmt/format.h>

#include <algorithm>

#include "board/CardGroupDeck.h"
#include "engine/core/Time.h"
#include "gui/app/AppStatusManager.h"
#include "gui/input/MouseFinger.h"
#include "gui/screen/GUIUtility.h"
#include "rules/RuleName.h"
#include "rules/moves/RlRuleCardDestruction.h"
#include "rules/snapping/RlRuleSnapTargetBase.h"

namespace test {
namespace {

using namespace engine;
using namespace equation;
using gui::GUIUtility;
using rules::RuleName;

constexpr int kTurns = 120;
// Beyond this the cards are too small to aim at.
constexpr int kMostCards = 28;
constexpr float kNearby = 150;
// 30 stands twice, so half of the devices run at that rate.
constexpr int kFrameRates[] = {20, 30, 30, 60};
constexpr Vector2 kFlicks[] = {{70, 0}, {-70, 0}, {0, 70}, {0, 70}, {0, -70}, {50, 50}, {-50, -50}};

bool IsZeroOrOne(const Card* card) {
    return Write(card) == "0" || Write(card) == "1";
}

// Every result but DifferentValue counts as alike, but a card is not alike to itself, or each card
// would seem to have a partner.
bool AreAlike(const Card* first, const Card* second) {
    return first != second && first->CompareAbsoluteValue(second) != Card::ComparedAbsoluteValue::DifferentValue;
}

}  // namespace

BenchSettings RandomPlayer::RollDevice(Dice& dice) {
    return {.width = dice.OneIn(3) ? 1366 : 1024,
            .framesPerSecond = dice.Pick(kFrameRates),
            .pointer = dice.OneIn(2) ? PointerKind::Mouse : PointerKind::Touch};
}

// The umpire gets the parameter because m_Table is bound only after it. The default value of
// m_Impatience also rolls the dice here: 2 + Below(5) gives 2 to 6, from a player who waits every
// other turn on average to one who waits every sixth.
RandomPlayer::RandomPlayer(Dice& dice, Table& table, MoveCounts& counts, Diary diary)
    : m_Dice(dice), m_Umpire(table, counts), m_Diary(std::move(diary)), m_Table(table) {}

void RandomPlayer::Play() {
    m_Diary(fmt::format("{} pixels wide, {:.0f} frames a second, {}", GUIUtility::DeviceSize().x, 1 / Time::DeltaTime(),
                        gui::MouseFinger::IsMultiTouch() ? "touch" : "mouse"));
    StartAnotherLevel();
    try {
        for (int turn = 0; turn < kTurns; ++turn) TakeTurn();
        WaitForRest();
    } catch (const Foul&) {
        // Puts the equation and the last rules into the diary as they stood when the foul was
        // raised, then lets it pass on to the caller.
        Note("foul");
        throw;
    }
}

void RandomPlayer::TakeTurn() {
    const bool isHalfDone = m_Table.Level().IsMoveHalfDone();
    // Asked before anything else, so an overgrown line is given up even in the middle of a move.
    if (std::ssize(m_Table.Level().GetEqtLine()->GetEqCard()) > kMostCards) {
        StartAnotherLevel();
    } else if (isHalfDone && !m_Dice.OneIn(8)) {
        ContinueHalfDoneMove();
    } else {
        ActOnAWhim();
    }
    m_Umpire.CheckMoment();
    if (m_Dice.OneIn(m_Impatience)) return WaitForRest();
    // Runs 0 to 2 frames or 0 to 14, with even chances, so the next gesture often falls into a
    // running animation.
    m_Table.Bench().RunFrames(m_Dice.Below(m_Dice.OneIn(2) ? 3 : 15));
}

void RandomPlayer::ActOnAWhim() {
    static constexpr std::pair<int, void (RandomPlayer::*)()> kWhimsInPercent[] = {
        {42, &RandomPlayer::DragFromBoard},
        {9, &RandomPlayer::DragFromDeck},
        {10, &RandomPlayer::TapACard},
        {13, &RandomPlayer::DoubleTapACard},
        {10, &RandomPlayer::FlickACard},
        {3, &RandomPlayer::FuseCards},
        {8, &RandomPlayer::Undo},
        {2, &RandomPlayer::Restart},
        {2, &RandomPlayer::StartAnotherLevel},
        {1, &RandomPlayer::DestroyATerm},
    };
    int roll = m_Dice.Below(100);
    for (const auto& [share, whim] : kWhimsInPercent) {
        // Each share is taken off the roll until it falls below zero. A roll of 45 leaves 3 after
        // the first share and -6 after the second, which is a drag from the deck. The shares must
        // add up to 100: with less, high rolls would do nothing, and with more, the last whims
        // would lose their turns.
        if ((roll -= share) < 0) return (this->*whim)();
    }
}

void RandomPlayer::WaitForRest() {
    m_Umpire.CheckAtRest();
    Note("at rest");
}

// --- Whims

void RandomPlayer::StartAnotherLevel() {
    m_Level = RollLevel();
    Restart();
}

void RandomPlayer::Restart() {
    // Noted before the level starts, so that the diary names it even if starting it fails. The
    // equation on that line is still the one from the board before.
    Note("start " + m_Level.Describe());
    m_Table.Start(m_Level.text);
    m_Umpire.LevelHasStarted();
}

// As the play screen's button does it.
void RandomPlayer::Undo() {
    if (!m_Table.Rules().m_ToolMgr.IsNormalToolCurrent()) {
        Note("cancel");
        m_Table.Rules().FindRule(RuleName::kCreateCard)->DoCancel();
    } else if (m_Table.Level().m_EqtLineList.CanUndo()) {
        Note("undo");
        m_Table.Level().Undo();
        // Comes after the undo, because the umpire weighs the line as it now stands. A cancelled
        // tool is not reported, as it takes back no move.
        m_Umpire.MoveWasUndone();
    }
}

void RandomPlayer::TapACard() {
    const CardList deck = m_Table.Level().m_CardGroupDeck->GetLCardInGroup();
    Tap(PlaceOn(m_Dice.OneIn(6) ? m_Dice.Pick(deck) : PickCard(CardsInView(), IsZeroOrOne)));
}

void RandomPlayer::DoubleTapACard() {
    const Card* card = m_Dice.Pick(CardsInView());
    const Vector2 place = PlaceOn(m_Dice.OneIn(6) ? card->parent : card);
    // Both taps use one place; asking PlaceOn again would scatter them.
    Tap(place);
    Tap(place);
}

void RandomPlayer::FlickACard() {
    const Vector2 start = PlaceOn(PickCard(CardsInView(), IsZeroOrOne));
    if (!CanTouchCardsAt(start)) return;
    Press(start);
    const Vector2 goal = start + m_Dice.Pick(kFlicks);
    // Takes 0 to 0.15 seconds. Between answers a float, so the division keeps its fraction.
    MoveTo(goal, m_Dice.Between(0, 15) / 100);
    m_Table.Release();
}

void RandomPlayer::DragFromBoard() {
    const CardList cards = CardsInView();
    // Prefers cards that have a partner of the same absolute value on the board, since those have
    // something to meet.
    Drag(PickCard(cards, [&](const Card* card) {
        return std::ranges::any_of(cards, [card](const Card* other) { return AreAlike(card, other); });
    }));
}

void RandomPlayer::DragFromDeck() {
    Drag(m_Dice.Pick(m_Table.Level().m_CardGroupDeck->GetLCardInGroup()));
}

void RandomPlayer::FuseCards() {
    const rules::RlToolMgr& tools = m_Table.Rules().m_ToolMgr;
    if (!tools.m_ShowToolBar) return;
    const auto tapOnce = [this](Vector2 place) {
        Tap(place);
        m_Table.Bench().RunFor(0.25f);
    };
    const Vector2 button = tools.m_ToolCreateCard.TexRect().Center();
    // An earlier turn may have left the tool in hand; then the button needs no tap before the
    // cards are chosen.
    if (tools.IsNormalToolCurrent()) tapOnce(button);

    const Card* first = m_Dice.Pick(CardsInView());
    tapOnce(PlaceOn(first));
    // One or two more cards, preferably from the same group as the first.
    for (int more = 1 + m_Dice.Below(2); more > 0; --more) {
        tapOnce(PlaceOn(PickCard(
            CardsInView(), [first](const Card* card) { return card != first && card->parent == first->parent; })));
    }
    tapOnce(button);
}

// As a level designer does, who has all the time in the world.
void RandomPlayer::DestroyATerm() {
    m_Table.Settle();
    if (m_Table.Level().IsMoveHalfDone()) return;
    const Card* card = m_Dice.Pick(CardsInView());
    if (!board::LevelFunc::CardIsOnTopOfBoard(card)) return;
    // The switch is static and so holds for the whole program. It is on just for this tap, which
    // returns only when the board has settled; left on, it would also apply to the taps of later
    // turns.
    rules::RlRuleCardDestruction::m_CardDestructionActivated = true;
    Note("destroy", card->m_WG2.Center());
    m_Table.Tap(card->m_WG2.Center());
    rules::RlRuleCardDestruction::m_CardDestructionActivated = false;
}

void RandomPlayer::ContinueHalfDoneMove() {
    rules::RlRuleBase& owner = *m_Table.Rules().NonAutoRule();
    CardList cards = m_Table.Level().GetEqtLine()->GetEqCard();
    std::ranges::copy(m_Table.Level().m_CardGroupDeck->GetLCardInGroup(), std::back_inserter(cards));
    rules::Evt pickingUp;
    pickingUp.m_Type = gui::MouseController::Type::DragStart;
    // Keeps the cards from board and deck that the waiting rule would accept as the start of a
    // drag. They are the only ones that can carry the move on.
    std::erase_if(cards, [&](Card* card) { return !owner.CanExecute(pickingUp, card); });

    if (cards.empty()) {
        // The card that it waits for may still be on its way.
        m_Table.Settle();
        // The first turn without a card only lets the board settle. A second one is a foul, unless
        // a turn in between has found a card and reset the count.
        if (++m_TurnsHalfDone > 1) throw Foul(owner.m_Name + " waits for a card that is nowhere");
        return;
    }
    m_TurnsHalfDone = 0;
    if (owner.m_Name == RuleName::kCreateAOnA) return Tap(PlaceOn(m_Dice.Pick(cards)));
    Drag(m_Dice.Pick(cards));
}

// --- The finger

void RandomPlayer::Tap(Vector2 place) {
    if (!CanTouchCardsAt(place)) return;
    Note("tap", place);
    // The bench taps at screen points, while places here are in reference units. Press and MoveTo
    // leave that conversion to the table.
    m_Table.Bench().Tap(GUIUtility::AdaptToScreen(place));
}

// The rules show their targets only once the card has begun to move.
void RandomPlayer::Drag(const Card* card) {
    const Vector2 start = PlaceOn(card);
    if (!CanTouchCardsAt(start)) return;
    Press(start);
    MoveTo(start + Vector2{10, -10}, 0);
    // One drag in eight makes a detour first. The final goal is then chosen anew, because the
    // targets on offer may have changed on the way.
    if (m_Dice.OneIn(8)) MoveTo(GoalFor(card), 0.2f);

    const Vector2 goal = GoalFor(card);
    // Takes 1.1 seconds once in twelve times, otherwise 0.05 to 0.35.
    MoveTo(goal, m_Dice.OneIn(12) ? 1.1f : m_Dice.Between(5, 35) / 100);
    m_Umpire.CheckMoment();
    // With another finger.
    if (m_Dice.OneIn(40)) Undo();
    m_Table.Release();
}

void RandomPlayer::Press(Vector2 place) {
    Note("press", place);
    m_Table.Press(place);
}

void RandomPlayer::MoveTo(Vector2 place, float seconds) {
    // A move that takes no time, such as the nudge at the start of a drag, is not noted and so
    // doesn't change m_LastPlace either.
    if (seconds > 0) Note(fmt::format("in {} s to", seconds), place);
    m_Table.MoveTo(place, seconds);
}

void RandomPlayer::Note(std::string_view gesture, std::optional<Vector2> place) {
    std::string what{gesture};
    if (place) {
        // CardsInView measures from here, which draws the next gesture close to this one.
        m_LastPlace = *place;
        const Card* near = m_Table.Level().FindNearestCardAtPos(*place, gui::AppStatusManager::CardSize / 2);
        what += fmt::format(" {:.0f} {:.0f} {}", place->x, place->y, near ? Write(near) : "");
    }
    // Taking the names also clears them. They belong to the gestures before this one, so they get
    // their line first.
    const std::string rules = m_Umpire.TakeRuleNames();
    if (!rules.empty()) m_Diary("       taken by" + rules);
    m_Diary(fmt::format("{:6.2f} {:<32} | {}", Time::Now(), what, m_Table.Equation()));
}

// --- Aiming

// Moves get in each other's way where they follow one another closely, so the player often looks no further.
CardList RandomPlayer::CardsInView() {
    CardList cards = m_Table.Level().GetEqtLine()->GetEqCard();
    if (cards.empty()) throw Foul("The board is empty");
    const auto isFar = [this](const Card* card) { return Distance(card->m_WG2.Center(), m_LastPlace) > kNearby; };
    // Half the time only cards within kNearby of the last place stay. If all are far they are
    // kept, so the list is never empty and can be picked from.
    if (m_Dice.OneIn(2) && !std::ranges::all_of(cards, isFar)) std::erase_if(cards, isFar);
    return cards;
}

Card* RandomPlayer::PickCard(CardList cards, const std::function<bool(const Card*)>& isPromising) {
    // Two times in three only the promising cards are left, if there are any; otherwise any card
    // may come up, promising or not.
    if (!m_Dice.OneIn(3) && std::ranges::any_of(cards, isPromising)) std::erase_if(cards, std::not_fn(isPromising));
    return m_Dice.Pick(cards);
}

// A group is held by its rim.
Vector2 RandomPlayer::PlaceOn(const Card* card) {
    const Rect& rect = card->m_WG2;
    return (card->IsAGroup() ? Vector2{rect.x, rect.Center().y} : rect.Center()) + m_Dice.Offset(6);
}

Vector2 RandomPlayer::GoalFor(const Card* card) {
    // An offered target is taken three times in four. Failing that, the goal is as likely a card,
    // preferably one alike, as a point anywhere from 2 to 98 percent across the screen and 5 to 85
    // percent along its height.
    if (const auto target = OfferedTarget(); target && !m_Dice.OneIn(4)) return *target + m_Dice.Offset(6);
    if (m_Dice.OneIn(2))
        return PlaceOn(PickCard(CardsInView(), [card](const Card* other) { return AreAlike(card, other); }));
    const Vector2 screen = GUIUtility::IpadScreen();
    return {screen.x * m_Dice.Between(2, 98) / 100, screen.y * m_Dice.Between(5, 85) / 100};
}

// Each rule is as likely as another, however many targets it has.
std::optional<Vector2> RandomPlayer::OfferedTarget() {
    std::vector<Vector2> oneOfEachRule;
    for (const rules::RlRuleBase* rule : m_Table.Rules().m_ToolMgr.m_CurrentTool->m_LRuleDrag) {
        const auto* snapping = dynamic_cast<const rules::RlRuleSnapTargetBase*>(rule);
        if (!snapping || !snapping->IsOneActivTarget()) continue;
        // One target is drawn for each rule and then one among those. If one rule offers nine
        // targets and another a single one, each rule still gets half of the drags.
        oneOfEachRule.push_back(m_Dice.Pick(snapping->m_LSnapTarget)->Area().Center());
    }
    return oneOfEachRule.empty() ? std::nullopt : std::optional{m_Dice.Pick(oneOfEachRule)};
}

}  // namespace test
