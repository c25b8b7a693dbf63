/*
 * Follows a game and raises a Foul when the board breaks a rule. It keeps the exact value of left
 * minus right that the line should have, updates it when a gesture scales the equation, and
 * compares it once the board is at rest. Gestures arrive from the rule manager and moves are
 * counted by a hook in each frame, while the player reports starts and undos, which must already
 * have happened. Where a move may rightly change the value, the umpire loses track and later takes
 * the value it finds.
 */
#include "play/support/random/Umpire.h"

#include <fmt/format.h>
#include <fmt/ostream.h>

#include <algorithm>
#include <cmath>

#include "actions/ActionManager.h"
#include "board/CardGroupDeck.h"
#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "engine/scene/SceneObject.h"
#include "equation/support/Oracle.h"
#include "rules/RuleName.h"

namespace test {
namespace {

using namespace engine;
using namespace equation;
using rules::RuleName;

void Require(bool holds, std::string_view otherwise, const Card* card = nullptr) {
    // With a card the message begins with its notation, as in "2*x is tilted".
    if (!holds) throw Foul(card ? fmt::format("{} {}", Write(card), otherwise) : std::string(otherwise));
}

bool IsFinite(const Rect& rect) {
    // An infinite or undefined number in any of the four carries over into the sum, so one test is
    // enough.
    return std::isfinite(rect.x + rect.y + rect.width + rect.height);
}

void CheckRestingCard(const Card* card) {
    Require(card->m_ZG2.x > 0 && std::abs(card->m_ZG2.x - card->m_ZG2.y) < 0.01f, "is squeezed", card);
    Require(card->m_RotationAngleDegree == 0, "is tilted", card);
    Require(card->m_PercentMvtBehindX == 0 && card->m_PercentMvtBehindY == 0, "has not slid home", card);
    if (const auto* product = As<CardGroupMult>(card)) {
        Require(product->CountPositiv() > 0, "has nothing above its bar", card);
        Require(product->m_ShowDivisionBar, "hides its bar", card);
    }
    if (const auto* created = As<CardElementComplex>(card)) {
        // The parts lie in the card's own value, so they are walked here; the message names the
        // card that holds them.
        Cast<CardGroup>(created->m_CardValue)->ForEachBelow([card](const Card* part) {
            Require(part->m_ShowCard, "hides a part", card);
        });
    }
    if (const auto* group = As<CardGroup>(card)) Require(group->Count() > 0, "is empty", card);
}

}  // namespace

Umpire::Umpire(Table& table, MoveCounts& counts)
    : m_Table(table),
      m_Counts(counts),
      m_Listener(table.Rules().GestureTaken.Subscribe([this](const rules::RlRuleBase& rule) { NoteGesture(rule); })),
      m_Hooks(table.Bench().AddHooks({.fixedUpdate = {}, .update = [this] { CountMoveOnceItShows(); }, .onGUI = {}})) {}

Umpire::~Umpire() {
    // The hook calls this umpire in every update, so it must not outlive it.
    m_Hooks->Object().Destroy();
}

// --- Following the game

std::string Umpire::TakeRuleNames() {
    return std::exchange(m_RuleNames, {});
}

void Umpire::LevelHasStarted() {
    m_UncountedRule.clear();
    m_Earlier.clear();
    m_HasLostTrack = false;
    // The value of the first line also becomes the first entry in m_Earlier, which undos are
    // checked against.
    Expect(ExactValue(m_Table.Level().GetEqtLine()));
}

void Umpire::MoveWasUndone() {
    m_UncountedRule.clear();
    if (m_HasLostTrack) return LoseTrack();
    m_Expected = ExactValue(m_Table.Level().GetEqtLine());
    // Any value that was expected earlier in this level will do, not just the one before.
    Require(std::ranges::count(m_Earlier, *m_Expected) > 0, "Undo has led to a value that the line never had");
}

void Umpire::NoteGesture(const rules::RlRuleBase& rule) {
    // The name refers to the member, which stays set until the move shows on the board, is undone
    // or gives way to the next gesture.
    const std::string& name = m_UncountedRule = rule.m_Name;
    m_RuleNames += " " + name;

    const levels::LevelPrototype& level = *m_Table.Level().levelPrototype;
    const bool scales = name == RuleName::kDeckToMult || name == RuleName::kDeckToDiv;
    // Without guidance a card from the deck may change one side alone, so the new value can't be
    // foretold.
    const bool tipsTheBalance = !level.IsGuided() && (scales || name == RuleName::kDeckToAdd);
    if (tipsTheBalance || level.m_CardHoleMode || name == RuleName::kCardDestruction) {
        LoseTrack();
    } else if (scales && m_Expected) {
        const Formula factor = ExactValue(m_Table.Rules().m_BoardCardDrag);
        // For "x = 2" the value is x - 2; multiplying by a dragged 3 makes 3*(x - 2) the expected
        // one.
        Expect(name == RuleName::kDeckToMult ? *m_Expected * factor : *m_Expected / factor);
    }
}

// A rule also takes the gestures that it answers with a shake of the head.
void Umpire::CountMoveOnceItShows() {
    if (m_Table.Level().IsMoveHalfDone()) return;
    const std::string before = std::exchange(m_LastPosition, Position());
    // Counts only when the text of board or deck has changed since the last look. Clearing the
    // name lets one gesture count once, and after a start or an undo there is no name, so that
    // change is not counted.
    if (before != m_LastPosition && !m_UncountedRule.empty()) ++m_Counts[std::exchange(m_UncountedRule, {})];
}

std::string Umpire::Position() const {
    return m_Table.Equation() + m_Table.Deck();
}

void Umpire::Expect(const Formula& value) {
    // An undefined value can't be compared with later ones.
    if (!value.IsDefined()) return LoseTrack();
    m_Expected = m_Earlier.emplace_back(value);
}

void Umpire::LoseTrack() {
    m_Expected.reset();
    // Stays set until the next level, even after CheckValue has found a new value to expect,
    // because m_Earlier then has a gap and can no longer judge an undo.
    m_HasLostTrack = true;
}

// --- Judging it

void Umpire::CheckMoment() const {
    // These checks hold at any moment, even in the middle of an animation or with a card in hand.
    const std::vector<std::string> errors = m_Table.Bench().TakeErrors();
    if (!errors.empty()) throw Foul("In the log: " + errors.front());
    for (const auto& command : m_Table.Bench().Drawn().commands) {
        Require(IsFinite(command.Bounds()), "Something is drawn at no place");
    }
    for (const Card* card : m_Table.Level().GetEqtLine()->GetEqCard()) {
        Require(IsFinite(card->m_WG2), "is at no place", card);
    }
}

void Umpire::CheckAtRest() {
    play::LevelController& level = m_Table.Level();
    // The pictures of a half-done move stay until it ends, but the level must listen again.
    const auto awaitsSecondHalf = [&] {
        return level.IsMoveHalfDone() && level.m_State == board::RunningLevel::State::Waiting;
    };
    if (!m_Table.Bench().RunUntil([&] { return m_Table.IsAtRest() || awaitsSecondHalf(); })) {
        std::string running;
        for (const auto& action : level.Actions().Actions()) running += " " + TypeName(typeid(*action));
        // Names the actions still running, which points to the one that never ends.
        throw Foul("The board never comes to rest. Running:" + running);
    }
    CheckMoment();
    if (level.IsMoveHalfDone()) {
        // The checks below are for finished moves, so a half-done one is asked only whether its
        // second half can still be played.
        return Require(m_Table.Rules().m_ToolMgr.IsNormalToolCurrent(), "A tool hides the deck from a half-done move");
    }

    CheckValue();
    Require(m_Table.Leftovers().empty(), m_Table.Leftovers());
    for (const CardGroupAdd* side : level.GetEqtLine()->Sides()) side->ForEachBelow(CheckRestingCard);
    for (const Card* card : level.m_CardGroupDeck->GetLCardInGroup()) {
        Require(!Is<CardCapsule>(card) && !card->m_IsPhantom, "is not back in the deck", card);
    }
    // These outlast the move that sets them, so one left on would affect the moves after it.
    Require(!CardGroupMult::m_PatchAnimFactoDev && !m_Table.Rules().m_KeepPhantomCards && level.HandCounter() == 0,
            "A move has left its switch on");
}

void Umpire::CheckWin() const {
    const play::LevelController& level = m_Table.Level();
    // The designer's tool may have changed the question itself, which only levels without guidance weigh.
    if (level.levelPrototype->IsGuided() && m_HasLostTrack) return;
    // Nor can a line be weighed in the middle of a last move.
    if (!ExactValue(level.GetEqtLine()).IsDefined()) return;
    // Solves the first line, not the last: a wrong step could have given the last line another
    // solution. Without an exact solution there is nothing to hold the win against.
    const auto solution = ExactSolution(level.m_EqtLineList.LineAt(0));
    Require(!solution || IsSolvedBy(level.GetEqtLine(), *solution), "The level is won with " + m_Table.Equation());
}

void Umpire::CheckValue() {
    const Formula value = ExactValue(m_Table.Level().GetEqtLine());
    // After losing track, the first value found at rest becomes the one to keep from then on.
    if (!m_Expected) return Expect(value);
    if (value == *m_Expected) return;
    throw Foul(fmt::format("Left minus right was {} and is {}", fmt::streamed(*m_Expected), fmt::streamed(value)));
}

}  // namespace test
