/*
 * Plays a written solution on the real game with one visible finger, and checks the equation and
 * the count of moves along the way. Play walks through the steps and picks a gesture by the name
 * of the move. The gesture finds its cards by their texts on the board as it is now, and sends the
 * finger there. GoTo, Lift and Drop all end in Glide, which keeps m_Finger, the finger's place in
 * reference units, in step with the pointer. A Lift leaves the button down, so a Drop has to
 * follow.
 */
#include "shell/support/SolutionPlayer.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "board/CardGroupDeck.h"
#include "board/history/CardLineHistory.h"
#include "engine/core/Errors.h"
#include "engine/core/Math.h"
#include "engine/core/Strings.h"
#include "engine/graphics/Screen.h"
#include "gui/math/GeometryUtility.h"
#include "gui/screen/GUIUtility.h"
#include "play/screen/TutorialRunner.h"
#include "rules/RuleName.h"
#include "rules/moves/RlRuleCreateCard.h"
#include "rules/snapping/RlRuleSnapTargetBase.h"

namespace test {
namespace {

using namespace engine;
using namespace equation;
using gui::GUIUtility;
using rules::RuleName;
using Side = Table::Side;

// The pace, in seconds and in reference units a second.
constexpr float kSecondsToSetOff = 0.35f;
constexpr float kTravelSpeed = 900;
constexpr float kSecondsOverCard = 0.4f;
constexpr float kSecondsOfTap = 0.12f;
constexpr float kSecondsOfLift = 0.1f;
constexpr float kDragSpeed = 450;
constexpr float kSecondsOnGoal = 0.35f;
constexpr float kSecondsToLook = 0.5f;
constexpr float kSecondsOfSwipe = 0.35f;
// With the rest on the goal this is too slow for a swipe.
constexpr float kLeastSecondsOfDrag = 0.8f;

// Just enough for a press to become a drag.
constexpr float kLift = 16;
// A card that is dropped so far from all others is caught by none of their targets.
constexpr float kClearance = 120;

// These two steps press buttons of the history panel and stand in the gesture table beside the
// names of the rules.
constexpr std::string_view kHandIn = "HandIn";
constexpr std::string_view kFinish = "Finish";

Vector2 Rounded(Vector2 point) {
    return {Round(point.x), Round(point.y)};
}

CardList LeavesOf(Card* card) {
    return card->IsAGroup() ? Cast<CardGroup>(card)->GetAllChildRecus() : CardList{card};
}

bool IsZero(const Card* card) {
    return Write(card) == "0";
}

// Where a finger takes hold of it: low on the right, so that the hand leaves its face to be seen.
// A 0 can't be dragged, not even for its group.
Vector2 Grip(Card* card) {
    // False sorts before true, so the first leaf that isn't 0 is taken, and a 0 only where there
    // is nothing else: (0 + a) is held by its a. On a leaf of 80 by 100 the grip lies 20 to the
    // right of the centre and 25 below it.
    const Rect leaf = std::ranges::min(LeavesOf(card), {}, IsZero)->m_WG2;
    return leaf.Center() + leaf.Size() / 4;
}

// A factor goes into a bracket, and out of it, through the top; a divisor through the bottom.
Vector2 SlotOf(const Card* bracket, bool isDivisor) {
    return {bracket->m_WG2.Center().x, isDivisor ? bracket->m_WG2.YMax() : bracket->m_WG2.y};
}

bool IsBelowBar(const Card* card) {
    const auto* product = As<CardGroupMult>(card->parent);
    return product && !product->CardIsPositiv(card);
}

std::string StepText(const Card* card) {
    // The slash tells a divisor from a factor with the same face: the members of x/a are "x" and
    // "/a".
    return (IsBelowBar(card) ? "/" : "") + SortedText(card);
}

bool HoldsAll(const CardGroup& group, const std::vector<std::string>& texts) {
    return std::ranges::all_of(texts, [&](const std::string& text) {
        return std::ranges::count(group.GetLCardInGroup(), text, StepText) > 0;
    });
}

// The first member of the group that the text of a step names, and that is not among those `taken`.
Card* FindMember(const CardGroup& group, std::string_view text, const CardList& taken = {}) {
    for (Card* card : group.GetLCardInGroup()) {
        if (StepText(card) == text && std::ranges::count(taken, card) == 0) return card;
    }
    throw MissingObjectError(fmt::format("there is no {} in {}", text, Write(&group)));
}

Side SideOf(const Card* card) {
    return board::LevelFunc::CardIsOnLeftBoard(card) ? Side::Left : Side::Right;
}

Side SideOf(const SolutionStep& step) {
    // Any text but "right" means the left side, and so does an empty one.
    return step.side == "right" ? Side::Right : Side::Left;
}

Side Across(Side side) {
    return side == Side::Left ? Side::Right : Side::Left;
}

CardGroupAdd* SumOf(Side side) {
    return board::LevelFunc::GetEqtLine()->Sides()[side == Side::Left ? 0 : 1];
}

// The places that a move offers for the card that is being dragged; none if it aims at cards instead.
rules::SnapTargetList TargetsOf(std::string_view move) {
    // An unknown move and a rule without snap targets both give an empty list. The list is a copy,
    // so the erasing below leaves the rule's own targets alone.
    const auto* rule = dynamic_cast<rules::RlRuleSnapTargetBase*>(rules::RlRuleMgr::Instance().FindRule(move));
    rules::SnapTargetList targets = rule ? rule->m_LSnapTarget : rules::SnapTargetList{};
    std::erase_if(targets, [](const rules::SnapTargetPtr& target) { return !target->m_IsActive; });
    return targets;
}

bool HoldsBox(const Card* card) {
    return Contains(Write(card), "x");
}

}  // namespace

SolutionPlayer::SolutionPlayer(PlayTable& table) : m_Table(table), m_Finger(rules::RlRuleMgr::m_PosHandWaiting) {
    // Puts the pointer where m_Finger says it is, since the first Glide starts from there.
    m_Table.MoveTo(m_Finger, 0);
}

void SolutionPlayer::Play(const Solution& solution) {
    const auto expect = [this](const std::string& line, int moves) {
        // The sorted text makes the comparison independent of the order in which the cards lie on
        // the board.
        const std::string shown = SortedText(m_Table.Level().GetEqtLine());
        if (shown == line && m_Table.Moves() == moves) return;
        throw Error(fmt::format("the game has {} after {} moves, the checker {} after {}", shown, m_Table.Moves(), line,
                                moves));
    };
    // Some tutorials play their move on the real board, and take it back.
    m_Table.Bench().RunUntil([this] { return !m_Table.Screen().tutorialManager->HasMoveOnBoard(); });
    std::string doing = "at the start";
    try {
        expect(solution.start, 0);
        for (const Step& step : solution.steps) {
            // Written down before the step is played, so that an error shows the equation that the
            // move met and not what has become of it.
            doing = fmt::format("{} with {} in {}", step.move, Join(step.cards, ", "), m_Table.Equation());
            Play(step);
            // The last step is measured by the solution's end and not by its own line. It is known
            // by its address, which works because the loop holds references. An empty line skips
            // the check, that of the move count included.
            const std::string& line = &step == &solution.steps.back() ? solution.end : step.line;
            if (!line.empty()) expect(line, step.moves);
        }
    } catch (const Error& error) {
        // Taken before the error is passed on, while the screen still shows where the play broke
        // off.
        const auto picture = m_Table.Bench().Screenshot(solution.name);
        throw Error(fmt::format("{}, {}: {}. See {}", solution.name, doing, error.what(), picture.string()));
    }
}

void SolutionPlayer::Play(const Step& step) {
    // Moves that a hand makes in the same way share a gesture, which can look at step.move where
    // they differ. A new move needs a row here, or the lookup below raises an error.
    static const std::map<std::string_view, void (SolutionPlayer::*)(const Step&)> kGestures{
        {RuleName::kKill0, &SolutionPlayer::TapCard},
        {RuleName::kKill1, &SolutionPlayer::TapCard},
        {RuleName::kKillBubble, &SolutionPlayer::DoubleTapCard},
        {RuleName::kSplitN, &SolutionPlayer::DoubleTapCard},
        {RuleName::kTurnInMult, &SolutionPlayer::DoubleTapCard},
        {RuleName::kTurnOnlyCard, &SolutionPlayer::DoubleTapCard},
        {RuleName::kAntiCreateCard, &SolutionPlayer::DoubleTapCard},
        {RuleName::kMoveToBubble, &SolutionPlayer::DragOntoPartner},
        {RuleName::kXMinusX, &SolutionPlayer::DragOntoPartner},
        {RuleName::kXDivX, &SolutionPlayer::DragOntoPartner},
        {RuleName::kNAddN, &SolutionPlayer::DragOntoPartner},
        {RuleName::kNMultN, &SolutionPlayer::DragOntoPartner},
        {RuleName::kNXAddNX, &SolutionPlayer::DragOntoPartner},
        {RuleName::kChangeSide, &SolutionPlayer::CarryAcross},
        {RuleName::kDistribute3, &SolutionPlayer::GiveToBracket},
        {RuleName::kFactorize3, &SolutionPlayer::CollectFromBracket},
        {RuleName::kCreateCard, &SolutionPlayer::Pack},
        {RuleName::kDeckToAdd, &SolutionPlayer::AddFromDeck},
        {RuleName::kDeckToMult, &SolutionPlayer::ScaleFromDeck},
        {RuleName::kDeckToDiv, &SolutionPlayer::ScaleFromDeck},
        {RuleName::kAppears1, &SolutionPlayer::SwipeAcross},
        {RuleName::kCreateAOnA, &SolutionPlayer::PullIntoFraction},
        {RuleName::kDeckToBubble, &SolutionPlayer::WrapInBubble},
        {kHandIn, &SolutionPlayer::PressPanelButton},
        {kFinish, &SolutionPlayer::PressPanelButton},
    };
    const auto gesture = kGestures.find(step.move);
    if (gesture == kGestures.end()) throw ArgumentError("the player knows no gesture for that move");
    (this->*gesture->second)(step);
}

// --- The gestures

void SolutionPlayer::TapCard(const Step& step) {
    Tap(Grip(CardsOf(step).front()));
    LookAtResult();
}

void SolutionPlayer::DoubleTapCard(const Step& step) {
    GoTo(Grip(CardsOf(step).front()));
    m_Table.DoubleTap(m_Finger);
    LookAtResult();
}

void SolutionPlayer::DragOntoPartner(const Step& step) {
    CardList cards = CardsOf(step);
    // A 0 would vanish when touched, and a factor on its way to the right is caught by the gap before its partner.
    const bool goesRight = step.move == RuleName::kNMultN && Grip(cards.front()).x < Grip(cards.back()).x;
    // The first card is dragged and the last stays as its partner. For 2*3 with the 2 on the left,
    // the 3 is therefore carried left onto the 2. A 0 at the end isn't swapped to the front, since
    // it can't be dragged.
    if (IsZero(cards.front()) || (goesRight && !IsZero(cards.back()))) std::ranges::reverse(cards);

    // The partner's centre is only the first guess. The targets are asked for after the Lift, when
    // the card is in hand, and the partner's own target then gives the goal. If there is none, the
    // guess stands.
    Vector2 goal = cards.back()->m_WG2.Center();
    Lift(cards.front(), goal);
    for (const rules::SnapTargetPtr& target : TargetsOf(step.move)) {
        if (target->m_AssociatedCard == cards.back()) goal = target->Area().Center();
    }
    Drop(goal);
}

void SolutionPlayer::CarryAcross(const Step& step) {
    // Looks among the terms of the sum itself, not inside brackets. A second card in the step lies
    // on the other side and is where the term is dropped; without one it goes to a free place
    // there.
    Card* term = FindMember(*SumOf(SideOf(step)), step.cards.front());
    const Side there = Across(SideOf(term));
    Drag(term, step.cards.size() > 1 ? Grip(FindMember(*SumOf(there), step.cards.back())) : FreePlace(there));
}

void SolutionPlayer::GiveToBracket(const Step& step) {
    const CardList cards = CardsOf(step);
    // What counts is whether the two lie on different sides of the bar. In a*(x + b) both are
    // above it, so a enters at the top; in (x + b)/a only a is below, so it enters at the bottom.
    Drag(cards.front(), SlotOf(cards.back(), IsBelowBar(cards.front()) != IsBelowBar(cards.back())));
}

void SolutionPlayer::CollectFromBracket(const Step& step) {
    const CardGroup* bracket = GroupOf(step);
    const std::string& factor = step.cards.front();
    // Worked out once, before the first drag, so the terms' factors are all brought to the same
    // place. For (x/3 + b/3) the factor is "/3", and its slash chooses the bottom.
    const Vector2 slot = SlotOf(bracket, factor.starts_with('/'));
    for (Card* term : bracket->GetLCardInGroup()) {
        const auto* product = As<CardGroupMult>(term);
        // A term that is no product is itself the factor, like the x in x + a*x, and is dragged
        // whole.
        Drag(product ? FindMember(*product, factor) : term, slot);
    }
}

void SolutionPlayer::Pack(const Step& step) {
    const auto& rule = dynamic_cast<rules::RlRuleCreateCard&>(*m_Table.Rules().FindRule(step.move));
    const Vector2 button = m_Table.Rules().m_ToolMgr.m_ToolCreateCard.TexRect().Center();
    // The first tap on the tool's button begins the choice of cards and the last one, below,
    // closes it. The button's place is kept from before, so both taps go to the same spot.
    Tap(button);
    // One tap may pick a whole bracket.
    for (Card* card : CardsOf(step)) {
        for (Card* leaf : LeavesOf(card)) {
            // The rule's selection is asked again before each tap, because an earlier tap may have
            // picked this leaf too.
            if (!rule.m_Selection.Contains(leaf)) Tap(Grip(leaf));
        }
    }
    Tap(button);
    LookAtResult();
}

// First where it takes something away from the box, then onto the marking that appears.
void SolutionPlayer::AddFromDeck(const Step& step) {
    Card* card = ReadyDeckCard(step);
    if (!step.side.empty()) {
        const Side side = SideOf(step);
        // With a side given, this one drag is the whole gesture, and no marking is looked for
        // afterwards.
        return Drag(card, step.cards.size() > 1 ? FindMember(*SumOf(side), step.cards.back())->m_WG2.Center()
                                                : FreePlace(side));
    }
    const auto worth = [&](Side side) {
        const auto cancels = [&](const Card* term) { return term->IsOppositeValue(card); };
        // A term that the card cancels counts 2 and the box 1, so cancelling outweighs the box.
        // For -a on x + a = b the left gets 3 and the right 0. A tie goes to the left.
        return 2 * std::ranges::any_of(SumOf(side)->GetLCardInGroup(), cancels) + HoldsBox(SumOf(side));
    };
    Drag(card, FreePlace(worth(Side::Left) >= worth(Side::Right) ? Side::Left : Side::Right));

    const std::vector<DrawCommand> markings = m_Table.Bench().Drawn().Pictures(CardGroupMult::m_TexGauffre);
    if (markings.empty()) throw MissingObjectError("no marking asks for the second card");
    // The marking is found in the drawn picture, in window pixels. Taking off the picture's corner
    // and adapting the rest gives the reference units that Drag expects.
    Drag(card, GUIUtility::AdaptScreenToIpad(markings.front().Center() - Screen::PlaceInWindow().Position()));
}

// First to the box, then to each placeholder.
void SolutionPlayer::ScaleFromDeck(const Step& step) {
    Card* card = ReadyDeckCard(step);
    const auto isAtBox = [](const rules::SnapTargetPtr& target) { return HoldsBox(target->m_AssociatedCard); };
    do {
        // Straight up, just to have the card in hand: the targets to choose from are read between
        // the Lift and the Drop.
        Lift(card, {Grip(card).x, 0});
        rules::SnapTargetList targets = TargetsOf(step.move);
        // A side in the step rules out the targets on the other one. If nothing is left, the error
        // below ends the step.
        std::erase_if(targets, [&](const rules::SnapTargetPtr& target) {
            return !step.side.empty() && SideOf(target->m_AssociatedCard) != SideOf(step);
        });
        if (targets.empty()) throw MissingObjectError("the card has nowhere to go");
        // True is the greatest, so a target at the box goes first. Without one, the first in the
        // list is taken. The loop then goes on for as long as the rules wait inside the move and
        // still offer places.
        Drop(std::ranges::max(targets, {}, isAtBox)->Area().Center());
    } while (m_Table.Rules().IsInsideNonAutoState() && !TargetsOf(step.move).empty());
}

void SolutionPlayer::SwipeAcross(const Step& step) {
    const Rect card = CardsOf(step).front()->m_WG2;
    // The swipe is as long as the card is wide. On a width of 80 it runs from 20 left of the
    // centre to 60 right of it, and so leaves the card on the right.
    Swipe(card.Center() - Vector2{card.width / 4, 0}, {card.width, 0});
}

// Not far, or the 1 would take its product along. The step's card is the one to fill the holes, by its address.
void SolutionPlayer::PullIntoFraction(const Step& step) {
    // The step names the card for the holes, so the 1 is looked up with a step of its own, in the
    // same group and on the same side.
    const Rect one =
        CardsOf({.move = step.move, .cards = {"1"}, .side = step.side, .group = step.group, .line = {}}).front()->m_WG2;
    // On a height of 100 the finger goes from 33 above the centre to 57 below it, just past the
    // lower edge.
    Swipe(one.Center() - Vector2{0, one.height / 3}, {0, 0.9f * one.height});
    Tap(Grip(m_Table.CardAt(step.cards.front())));
    LookAtResult();
}

void SolutionPlayer::WrapInBubble(const Step& step) {
    const CardList deck = m_Table.Level().m_CardGroupDeck->GetLCardInGroup();
    // Found by its type, because the step's cards are those on the board that the bubble is to
    // reach.
    const auto bubble = std::ranges::find_if(deck, Is<CardElementBubble>);
    if (bubble == deck.end()) throw MissingObjectError("the deck has no bubble");
    Drag(*bubble, CardsOf(step).front()->m_WG2.Center());
}

void SolutionPlayer::PressPanelButton(const Step& step) {
    const board::CardLineHistory& panel = *m_Table.Screen().historyManager;
    const gui::ButtonPtr button = step.move == kFinish ? panel.m_BtFinish : panel.m_BtValidation;
    GoTo(button->GetTrueRect2().Center());
    // Asked after the finger's way there, during which the game runs on and the button may change.
    if (!button->m_Activated || button->m_Greyed) throw MissingObjectError("the button can't be pressed");
    // Touch and not Tap, which would also settle the table.
    Touch();
    // The review that follows the finish button is no part of a solution.
    if (step.move == kHandIn) LookAtResult();
}

// --- Finding cards and places

CardGroup* SolutionPlayer::GroupOf(const Step& step) const {
    CardGroup* found = nullptr;
    const auto consider = [&](Card* card) {
        auto* group = As<CardGroup>(card);
        // The walk below can't be broken off, so once a group is found the rest are passed over.
        // The side's whole sum is looked at first, before anything inside it.
        if (found || !group) return;
        // A named group is compared by its sorted text. Otherwise the cards must be direct
        // members: x and b on a side that reads a*(x + b) lead to the bracket, not to the product
        // or the sum.
        if (step.group.empty() ? HoldsAll(*group, step.cards) : SortedText(group) == step.group) found = group;
    };
    consider(SumOf(SideOf(step)));
    SumOf(SideOf(step))->ForEachBelow(consider);
    return found ? found
                 : throw MissingObjectError(fmt::format("no group {} holds them on the {}", step.group, step.side));
}

CardList SolutionPlayer::CardsOf(const Step& step) const {
    const CardGroup* group = GroupOf(step);
    CardList cards;
    // The cards found so far are passed along, so that the texts "a" and "a" lead to two different
    // cards. The result keeps the step's order, on which the gestures' use of front and back
    // rests.
    for (const std::string& text : step.cards) cards.push_back(FindMember(*group, text, cards));
    return cards;
}

Card* SolutionPlayer::ReadyDeckCard(const Step& step) {
    const CardGroup& deck = *m_Table.Level().m_CardGroupDeck;
    const std::string& face = step.cards.front();
    // If the wanted face isn't up, the card with the opposite one is tapped to turn it: for "-a"
    // that is "a", and for "a" it is "-a". The card is looked up again afterwards by its new face.
    // If neither is in the deck, FindMember raises an error.
    if (std::ranges::none_of(deck.GetLCardInGroup(), [&](const Card* card) { return SortedText(card) == face; })) {
        Tap(Grip(FindMember(deck, face.starts_with('-') ? face.substr(1) : "-" + face)));
        LookAtResult();
    }
    return FindMember(deck, face);
}

// Clear of every card, and else as near as can be to the end of that side's row.
Vector2 SolutionPlayer::FreePlace(Side side) const {
    constexpr float kStride = 10;
    constexpr float kEdge = 45;
    constexpr float kWeightOfClearance = 20;
    const board::Board& board = m_Table.Level().board;
    const Rect area = (side == Side::Left ? board.m_RectBoard1 : board.m_RectBoard2).Grown(-kEdge);
    // Without terms there is no last rectangle to measure from, and the middle of the side will
    // do.
    if (SumOf(side)->Count() == 0) return area.Center();
    const Rect last = std::ranges::max(SumOf(side)->GetLRectVisible(), {}, &Rect::XMax);
    // This wish may lie outside the area. The search below stays inside and comes as near to it as
    // it can.
    const Vector2 wish{last.XMax() + kClearance, last.Center().y};

    const auto score = [&](Vector2 place) {
        float clearance = kClearance;
        // Terms of the other side count too, since they may lie close to the border between the
        // two.
        for (const Side each : {side, Across(side)}) {
            for (const Rect& term : SumOf(each)->GetLRectVisible()) {
                clearance = std::min(clearance, gui::GeometryUtility::DistToRect(term, place));
            }
        }
        // One unit of clearance is worth 20 units of way. A place with the full 120 that is 100
        // from the wish scores 2300, and beats one at the wish with 110, which scores 2200. Beyond
        // 120 more room brings nothing, and nearness decides.
        return kWeightOfClearance * clearance - Distance(place, wish);
    };
    Vector2 best = area.Center();
    for (float y = area.y; y <= area.YMax(); y += kStride) {
        // The better of the old and the new place stays, and on a tie the old one. The centre is
        // the first to beat.
        for (float x = area.x; x <= area.XMax(); x += kStride) best = std::ranges::max(best, Vector2{x, y}, {}, score);
    }
    return best;
}

// --- The finger

void SolutionPlayer::Tap(Vector2 place) {
    GoTo(place);
    Touch();
    m_Table.Settle();
}

void SolutionPlayer::Touch() {
    m_Table.Press(m_Finger);
    m_Table.Bench().RunFor(kSecondsOfTap);
    m_Table.Release();
}

void SolutionPlayer::Swipe(Vector2 from, Vector2 by) {
    GoTo(from);
    m_Table.Press(m_Finger);
    Glide(from + by, kSecondsOfSwipe);
    // Let go at once at the end of the way. A rest here, as in Drop, would make it a drag.
    m_Table.Release();
    LookAtResult();
}

void SolutionPlayer::Drag(Card* card, Vector2 goal) {
    Lift(card, goal);
    Drop(goal);
}

void SolutionPlayer::Lift(Card* card, Vector2 towards) {
    GoTo(Grip(card));
    m_Table.Press(m_Finger);
    // The direction counts from the grip, where GoTo has just put m_Finger, so the card already
    // leaves towards its goal.
    Glide(m_Finger + kLift * (towards - m_Finger).Normalized(), kSecondsOfLift);
}

void SolutionPlayer::Drop(Vector2 goal) {
    // At 450 units a second a way of 900 takes 2 seconds. One of 180 would take 0.4 and is
    // stretched to 0.8.
    Glide(goal, std::max(kLeastSecondsOfDrag, Distance(m_Finger, goal) / kDragSpeed));
    m_Table.Bench().RunFor(kSecondsOnGoal);
    m_Table.Release();
    LookAtResult();
}

void SolutionPlayer::GoTo(Vector2 place) {
    // A way of 450 units takes 0.35 + 0.5 = 0.85 seconds, and then the finger rests over the place
    // before it does anything.
    Glide(place, kSecondsToSetOff + Distance(m_Finger, place) / kTravelSpeed);
    m_Table.Bench().RunFor(kSecondsOverCard);
}

// It sets off and arrives gently. It ends on whole units, which a recording keeps exactly.
void SolutionPlayer::Glide(Vector2 goal, float seconds) {
    constexpr int kPieces = 12;
    // m_Finger becomes the rounded goal at once and `start` keeps the old place, so the pieces run
    // between these two and the next Glide sets off from where this one ends.
    const Vector2 start = std::exchange(m_Finger, Rounded(goal));
    const Vector2 corner = Screen::PlaceInWindow().Position();
    for (int piece = 1; piece <= kPieces; ++piece) {
        // The pieces take equal times but cover unequal ways: after 3 of 12 about 0.15 of the way
        // is done, after 6 half of it, and after the last the whole, so the finger lands on the
        // goal.
        const float done = (1 - std::cos(kPi * static_cast<float>(piece) / kPieces)) / 2;
        m_Table.Bench().Finger().MoveTo(corner + GUIUtility::AdaptToScreen(Lerp(start, m_Finger, done)),
                                        seconds / kPieces);
    }
    m_Table.Bench().RunFinger();
}

void SolutionPlayer::LookAtResult() {
    // Settling first means that the pause shows the finished result and isn't used up by cards
    // still moving.
    m_Table.Settle();
    m_Table.Bench().RunFor(kSecondsToLook);
}

}  // namespace test
