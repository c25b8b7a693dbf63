#pragma once

#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "equation/support/Exact.h"
#include "play/support/Table.h"

namespace test {

// Something that must never happen has happened.
struct Foul : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The moves that changed the equation or the deck, by the name of their rule.
using MoveCounts = std::map<std::string, int>;

// Watches a game, counts its moves, and raises a Foul when it has gone wrong.
// It asks for more than the same solution: the left side minus the right one must stay the very same formula in x,
// but for the factor of a deck card that multiplies or divides both.
class Umpire {
public:
    Umpire(Table& table, MoveCounts& counts);
    ~Umpire();

    // The rules that have taken a gesture since the last call.
    std::string TakeRuleNames();

    void LevelHasStarted();
    void MoveWasUndone();
    // The player begins a line of their own.
    void LineIsRewritten() { LoseTrack(); }
    // At any time, even in the middle of a move.
    void CheckMoment() const;
    // Lets the board come to rest first.
    void CheckAtRest();
    // The answer must solve the line with which the level began.
    void CheckWin() const;

private:
    void NoteGesture(const rules::RlRuleBase& rule);
    void CountMoveOnceItShows();
    void Expect(const Formula& value);
    void LoseTrack();
    void CheckValue();
    std::string Position() const;

    Table& m_Table;
    MoveCounts& m_Counts;
    engine::Subscription m_Listener;
    engine::Ref<engine::Component> m_Hooks;

    std::string m_RuleNames;
    std::string m_UncountedRule;
    std::string m_LastPosition;

    // None from a move that may change the value until the board is at rest again.
    std::optional<Formula> m_Expected;
    // Where undo may lead. Of no use once the track was lost.
    std::vector<Formula> m_Earlier;
    bool m_HasLostTrack = false;
};

}  // namespace test
