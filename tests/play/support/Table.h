#pragma once

#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "board/LevelFunc.h"
#include "engine/support/TestBench.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/text/Notation.h"
#include "play/LevelController.h"
#include "play/LevelText.h"
#include "rules/RlRuleMgr.h"

namespace test {

using equation::ReadEquation;
using equation::ReadSide;
using equation::ReadTerm;
using equation::Write;
using play::LevelText;
using play::MakeLevel;

// A point in reference units, or the centre of the card at an address. An address is the card as Notation.h writes
// it: "a", "-3", "2*x", "(a + b)". Before it may stand "left:", "right:" or "deck:"; without one the board is
// searched, and then the deck. "a#2" is the second such card in reading order.
using Spot = std::variant<std::string, engine::Vector2>;

using Sounds = std::vector<std::string>;

// A running level as a player sees it, and a finger that finds its cards by their addresses.
// MoveTable runs the level bare, for the test of a move; PlayTable runs it on the game's own play screen.
class Table {
public:
    using Side = board::LevelFunc::Side;

    virtual ~Table() = default;

    // Another level, or the same again. It has started, is at rest and listens. An editor refuses: it has its own.
    virtual void Start(const LevelText& level);

    virtual TestBench& Bench() const = 0;
    virtual play::LevelController& Level() const = 0;
    rules::RlRuleMgr& Rules() const { return Level().ruleManager; }

    // --- What is on the table

    std::string Equation() const;
    // Blanks between the cards; hidden ones are left out.
    std::string Deck() const;
    int Moves() const { return Level().m_EqtLineList.GetNbMove(); }
    // Since the last call, without their common "SndEff_": {"A_SnapDetected_snap", "A_XmXTo0"}.
    Sounds TakeSounds();
    // Whether the last frame drew this picture.
    bool Shows(std::string_view picturePath) const;
    // The name of the rule that holds the snap, or "".
    std::string SnappedRule() const;
    virtual bool IsAtRest() const;
    // What no finished move may leave behind, in words: ghosts, marks, hidden or floating cards, capsules,
    // placeholders, blocked input, broken links. Empty when all is well.
    std::string Leftovers() const;

    // --- Places

    // Raises an error when there is no such card.
    equation::Card* CardAt(std::string_view address) const;
    engine::Vector2 At(const Spot& spot) const;
    // So far beyond the middle of an edge of the card.
    engine::Vector2 LeftOf(std::string_view address, float gap = 20) const;
    engine::Vector2 RightOf(std::string_view address, float gap = 20) const;
    engine::Vector2 Above(std::string_view address, float gap = 45) const;
    engine::Vector2 Under(std::string_view address, float gap = 45) const;
    // As far from that side's cards as can be.
    engine::Vector2 EmptySpot(Side side) const;

    // --- Whole gestures. Each returns when the board has settled.

    void Tap(const Spot& spot);
    void DoubleTap(const Spot& spot);
    // Takes more than a second, so that it is never a swipe.
    void Drag(const Spot& from, const Spot& to);
    // So quick that the card is not lifted.
    void Flick(const Spot& from, engine::Vector2 by);
    virtual void Undo();

    // --- Pieces of gestures, for what happens in between. They don't settle.

    void Press(const Spot& spot);
    void MoveTo(const Spot& spot, float seconds = 0.4f);
    void Release();
    // Runs frames until the board is at rest, and fails the test if it never is. While a move is half done its
    // pictures may stay for ever, so then two seconds are enough.
    void Settle();

private:
    engine::Vector2 OnScreen(const Spot& spot) const;
};

}  // namespace test
