#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "actions/ActionManager.h"
#include "board/LevelFunc.h"
#include "engine/graphics/Image.h"
#include "engine/support/TestBench.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "gui/input/MouseController.h"
#include "play/LevelController.h"
#include "play/support/LevelText.h"
#include "play/support/Notation.h"
#include "rules/RlRuleMgr.h"

namespace test {

// A point in reference units, or the centre of the card at an address. An address is the card as Notation.h writes
// it: "a", "-3", "2*x", "(a + b)". Before it may stand "left:", "right:" or "deck:"; without one the board is
// searched, and then the deck. "a#2" is the second such card in reading order.
using Spot = std::variant<std::string, engine::Vector2>;

using Sounds = std::vector<std::string>;

// A level on the real controller, gesture recogniser and frame loop, and a finger to play it with:
//
//     MoveTable table{{"x + a + -a = 2", "XMinusX"}};
//     table.Drag("a", "-a");
//     EXPECT_EQ(table.Equation(), "x + 0 = 2");
class MoveTable : public play::LevelHost {
public:
    using Side = board::LevelFunc::Side;

    // The level has started, is at rest and listens.
    explicit MoveTable(const LevelText& level, BenchSettings settings = {});
    ~MoveTable() override;

    // --- What is on the table

    std::string Equation() const;
    // Blanks between the cards; hidden ones are left out.
    std::string Deck() const;
    int Moves() const { return m_Level->m_EqtLineList.GetNbMove(); }
    // Since the last call, without their common "SndEff_": {"A_SnapDetected_snap", "A_XmXTo0"}.
    Sounds TakeSounds();
    // Whether the last frame drew this picture.
    bool Shows(std::string_view picturePath) const;
    // The name of the rule that holds the snap, or "".
    std::string SnappedRule() const;
    bool IsAtRest() const;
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
    void Undo();

    // --- Pieces of gestures, for what happens in between. They don't settle.

    void Press(const Spot& spot);
    void MoveTo(const Spot& spot, float seconds = 0.4f);
    void Release();
    // Runs frames until the board is at rest, and fails the test if it never is. While a move is half done its
    // pictures may stay for ever, so then two seconds are enough.
    void Settle();

    // Another level, or the same again, on the same controller. Drops the running actions, and settles.
    void Start(const LevelText& level);
    void Start(std::shared_ptr<levels::LevelPrototype> level);

    // Calls `play`. With DUZAVUR_FILM set in the environment it also saves sixteen of the frames that this took
    // as screenshots/NAME.png in the build folder. For a single one there is Bench().Screenshot(name).
    void Film(std::string_view name, const std::function<void()>& play);

    TestBench& Bench() { return m_Bench; }
    play::LevelController& Level() const { return *m_Level; }
    rules::RlRuleMgr& Rules() const { return m_Level->ruleManager; }

    actions::ActionManager& Actions() override { return m_Actions; }
    gui::MouseController& Mouse() override { return m_Mouse; }
    Mode LevelMode() const override { return mode; }
    void SetAvatarState(board::AvatarState state, equation::Card*) override { avatarState = state; }
    void OpenXEliminationPopup() override { ++lastBoxWarnings; }

    // As in a replay the cards are in place at once; Game, before a Start, has them come in.
    Mode mode = Mode::Replay;
    board::AvatarState avatarState = board::AvatarState::Idle;
    int lastBoxWarnings = 0;

private:
    void FixedUpdate();
    void Update();
    void OnGUI();
    void DrawFilm() const;
    engine::Vector2 OnScreen(const Spot& spot) const;

    TestBench m_Bench;
    gui::MouseController m_Mouse;
    std::unique_ptr<play::LevelController> m_Level;
    // After the level, so that it goes first: its actions hold the level's cards.
    actions::ActionManager m_Actions{board::LevelFunc::ComputeParentHood};
    engine::Ref<engine::Component> m_Hooks;

    bool m_IsFilming = false;
    std::vector<engine::Image> m_Film;
};

}  // namespace test
