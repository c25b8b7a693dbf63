// A finger that plays whatever it likes on the real play screen, and presses the buttons around the board as it goes,
// also those of the history panel. No press is ever both, and no wrong answer wins. docs/adding-a-move.md says how to
// replay a game, and how to play for an hour.

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "board/CardGroupDeck.h"
#include "board/history/CardLineHistory.h"
#include "engine/input/Input.h"
#include "gui/screen/GUIUtility.h"
#include "play/support/random/RandomGames.h"
#include "shell/support/PlayTable.h"

namespace test {
namespace {

using namespace engine;
using equation::Card;
using State = PlayTable::State;
using HistoryMode = board::CardLineHistory::HistoryMode;

// Games per shard, so the whole suite plays kRandomShards times as many.
const int kGamesPerShard = IsGameFast() ? 125 : 3;
// Run before and after a button press, so that it isn't joined with a neighbouring tap into a
// double tap.
constexpr float kUntilNoSecondTapCanCome = 0.2f;
constexpr float kUntilTheTickLightsUp = 1;
// This limit and the next turn a loop that would never end into a Foul.
constexpr int kMostTries = 10;
constexpr int kMostDeedsInAReview = 400;
// Repeated entries set the odds: of nine, three are No and two NextLineNoCorrection, so a third of
// the levels have no list and each of the other modes comes up once in nine.
constexpr HistoryMode kHistories[] = {HistoryMode::No,
                                      HistoryMode::No,
                                      HistoryMode::No,
                                      HistoryMode::NextLineAutomatic,
                                      HistoryMode::NextLineHighlighted,
                                      HistoryMode::NextLineCorrection,
                                      HistoryMode::NextLineNoCorrection,
                                      HistoryMode::NextLineNoCorrection,
                                      HistoryMode::NoHelp};
// An answer is near, right or wrong.
constexpr const char* kShortEquations[] = {"x + 0 = a + b", "x + 2 = 3 + 4", "x = 2 + 0 + a", "3 + a + b = x + a",
                                           "x = 2"};

// Adds the buttons and the history panel to the card moves of RandomPlayer, by overriding its
// hooks. Whatever changes the board without a move, such as an undo, a fresh start or a line
// written by hand, must be reported to the umpire, which otherwise still reckons with the old
// line. Anything that breaks the rules is thrown as a Foul. The table is held by reference and
// must outlive the player.
class RandomScreenPlayer : public RandomPlayer {
public:
    RandomScreenPlayer(Dice& dice, PlayTable& table, MoveCounts& counts, Diary diary)
        : RandomPlayer(dice, table, counts, std::move(diary)), m_Screen(table) {}

private:
    // A level without a list stays as the base rolled it. With one, half of the levels get a short
    // equation, so that right and wrong answers come up often enough to be handed in.
    RandomLevel RollLevel() override {
        RandomLevel level = RandomPlayer::RollLevel();
        const HistoryMode history = m_Dice.Pick(kHistories);
        if (history == HistoryMode::No) return level;
        level.ListLines(history);
        level.text.inLine = true;
        if (history != HistoryMode::NextLineAutomatic) level.text.guidance = m_Dice.OneIn(4);
        if (m_Dice.OneIn(2)) level.text.equation = m_Dice.Pick(kShortEquations);
        // In this mode the player writes lines himself by dragging cards from the deck, see
        // WriteALine, so the level needs a deck and rules that suit it.
        if (history == HistoryMode::NoHelp) {
            level.text.rules = "TurnInDeck DeckToAdd DeckToDiv DeckToMult";
            level.text.deck = "x 2 a b";
        }
        return level;
    }

    // The order counts: a win or an open shutter is dealt with before anything else, and a line
    // that waits to be handed in comes before free play. With the panel activated, a card move is
    // left with 3/4 * 7/8 * 15/16, about 62 % of the turns; without it, with about 82 %.
    void TakeTurn() override {
        if (HasWon()) return EnjoyWin();
        if (!Panel().m_Shutter.IsClosed()) return RollUp();
        // One time in four the line is undone instead, but only if that button is active;
        // otherwise it is handed in, so the turn always has a way on.
        if (Panel().AwaitsHandIn() && !(m_Dice.OneIn(4) && m_Screen.IsButtonActive("UndoMove"))) return HandIn();
        if (Panel().AwaitsHandIn()) return Undo();
        if (Panel().m_Activated && m_Dice.OneIn(4)) return UsePanel();
        if (m_Dice.OneIn(8)) return PressAButton();
        if (m_Dice.OneIn(16)) return PushIntoACorner();
        RandomPlayer::TakeTurn();
    }

    // Where the buttons are.
    void PushIntoACorner() {
        // The finger goes down on a card and comes up in the corner on the card's own side. A
        // release over a button must not count as a press of it.
        const Card* card = m_Dice.Pick(m_Screen.Level().GetEqtLine()->GetEqCard());
        const Vector2 place = card->m_WG2.Center();
        if (!CanTouchCardsAt(place)) return;
        Note("into a corner", place);
        const bool toTheLeft = board::LevelFunc::CardIsOnLeftBoard(card);
        m_Screen.Press(place);
        m_Screen.MoveTo(Vector2{toTheLeft ? 60 : gui::GUIUtility::IpadScreen().x - 110, 110});
        m_Screen.Release();
        WaitForRest();
    }

    void WaitForRest() override {
        // A half-done move counts as rest, because it waits for a second card and the board won't
        // settle by itself.
        m_Screen.Bench().RunUntil([this] { return m_Screen.IsAtRest() || m_Screen.Level().IsMoveHalfDone(); });
        // A win is found in the frames after the last move, and then begins to clear the board.
        m_Screen.Bench().RunFrames(3);
        // So is a new line that is right, and then holds the board.
        if (Panel().m_HistMode == HistoryMode::NextLineHighlighted) m_Screen.Bench().RunFor(kUntilTheTickLightsUp);
        // The board is being cleared or held now, so the base's wait for rest and the checks below
        // don't apply.
        if (HasWon() || Panel().AwaitsHandIn()) return;
        RandomPlayer::WaitForRest();
        // Asked again, because the win may have come during the base's wait.
        if (HasWon()) return;
        CheckList();
        // The places for a second card make terms wider, and the board is laid out when the move ends. Lines in a row
        // may reach under the panel's buttons.
        if (m_Screen.Level().IsMoveHalfDone() || Panel().m_Activated) return;
        // A card whose centre lies under a pressable button could not be played, as the button
        // would take the tap. CanTouchCardsAt is also false after a win, but that has been ruled
        // out above.
        for (const Card* card : m_Screen.Level().GetEqtLine()->GetEqCard()) {
            if (!CanTouchCardsAt(card->m_WG2.Center())) throw Foul(Write(card) + " lies under a button");
        }
    }

    // Buttons that can't be pressed don't count, so a card may lie under one of those.
    bool CanTouchCardsAt(Vector2 place) const override {
        return !HasWon() && std::ranges::none_of(gui::ButtonManager::Instance().Buttons(), [&](const auto& button) {
            return button->CanBePressed() && button->GetTrueRect2().Contains(place);
        });
    }

    // Any state but Play counts as won, so the clearing of the board and what follows it are
    // included.
    bool HasWon() const { return m_Screen.Screen().CurrentState() != State::Play; }

    // --- The history panel

    board::CardLineHistory& Panel() const { return *m_Screen.Screen().historyManager; }
    bool IsWithoutHelp() const { return Panel().m_HistMode == HistoryMode::NoHelp; }

    // If the button can't be pressed yet, time passes and the next turn tries again, as TakeTurn
    // comes back here while the shutter isn't closed.
    void RollUp() {
        if (!Press("BTTirette")) return m_Screen.Bench().RunFor(0.5f);
        if (!m_Screen.Bench().RunUntil([this] { return Panel().m_Shutter.IsClosed(); })) throw Foul("The panel stays");
    }

    void UsePanel() {
        // The review is listed twice and so gets half of the picks. Each deed checks for itself
        // whether its button can be used, so a turn may pass with nothing done.
        static constexpr void (RandomScreenPlayer::*kDeeds[])() = {
            &RandomScreenPlayer::HandIn, &RandomScreenPlayer::AskForReview, &RandomScreenPlayer::AskForReview,
            &RandomScreenPlayer::JumpBack};
        (this->*m_Dice.Pick(kDeeds))();
    }

    void HandIn() {
        if (Panel().m_BtValidation->m_Greyed || !Press("BtValidationEqt")) return;
        if (IsWithoutHelp()) WriteALine();
    }

    void WriteALine() {
        // Told beforehand, because the cards dropped now don't follow from the last line by any
        // rule.
        m_Umpire.LineIsRewritten();
        for (const auto side : {Table::Side::Left, Table::Side::Right}) {
            const auto isEmpty = [&] {
                // The comparison serves as the index: 0 for the left side, 1 for the right.
                return m_Screen.Level().GetEqtLine()->Sides()[side == Table::Side::Right]->Count() == 0;
            };
            // Drags cards until one stays. A side that already has a card is left alone, and after
            // ten drags in vain the eleventh round throws.
            for (int cards = 0; isEmpty(); ++cards) {
                if (cards == kMostTries) throw Foul("No card stays on an empty side");
                const Card* card = m_Dice.Pick(m_Screen.Level().m_CardGroupDeck->GetLCardInGroup());
                const Vector2 goal = m_Screen.EmptySpot(side);
                Note("write", goal);
                m_Screen.Drag(card->m_WG2.Center(), goal);
            }
        }
    }

    // And can't wait for the verdict.
    void AskForReview() {
        if (Panel().m_BtFinish->m_Greyed || !Press("BtFinishLvl")) return;
        // The review goes on while the player acts: one in six each for an undo, a tap, a drag
        // from the deck and a cancelled question, and two in six for half a second of waiting. It
        // ends with a win or when the panel stops reviewing.
        for (int deeds = 0; !HasWon() && Panel().IsReviewing(); ++deeds) {
            if (deeds == kMostDeedsInAReview) throw Foul("The review never ends");
            switch (m_Dice.Below(6)) {
            case 0: Undo(); break;
            case 1: TapACard(); break;
            case 2: DragFromDeck(); break;
            case 3: HesitateOverTheSolution(); break;
            default: m_Screen.Bench().RunFor(0.5f);
            }
        }
        Note("verdict");
    }

    // The answer is always no, since a yes would start the level anew in the middle of the review.
    void HesitateOverTheSolution() {
        if (!Press("ShowSolution")) return;
        if (AwaitQuestion() && !Press("BTCancel")) throw Foul("The question has no answers");
    }

    // Answers false when a win has come first.
    bool AwaitQuestion() const {
        // A win stops the wait too, for a move or a review that was still under way may end the
        // level before the question shows.
        if (!m_Screen.Bench().RunUntil([this] { return HasWon() || m_Screen.Screen().IsAsking(); })) {
            throw Foul("The question never comes");
        }
        return !HasWon();
    }

    // To the newest line, whose button shows on the panel's edge.
    void JumpBack() {
        const Rect button = board::EquationTile::ReturnButtonRect(Panel().TileCentre(Panel().TileCount() - 1));
        if (Input::AnyKey() || !Panel().m_LEqtTile.back().m_AllowRedo) return;
        m_Screen.Bench().RunFor(kUntilNoSecondTapCanCome);
        // Asked after the wait, during which a win may have come or the shutter may have moved.
        if (HasWon() || !Panel().m_Shutter.IsClosed()) return;
        Note("jump back");
        m_Screen.Bench().Tap(gui::GUIUtility::AdaptToScreen(button.Center()));
        // Gives the board time to take the line before it is compared. Only if it now equals the
        // newest tile does the umpire hear of an undo.
        m_Screen.Bench().RunFrames(2);
        // Unless a newer line was just flying in.
        if (m_Screen.Level().GetEqtLine()->IsIdentic(Panel().m_LEqtTile.back().m_Eqt)) m_Umpire.MoveWasUndone();
    }

    // Undo and the way back through the list lead to the same lines.
    void CheckList() const {
        if (IsWithoutHelp()) return;
        const board::CardLineList& stored = m_Screen.Level().m_EqtLineList;
        for (const board::EquationTile& tile : Panel().m_LEqtTile) {
            if (!tile.m_Eqt) continue;
            // Checked before LineAt, so that no place beyond the last stored one is looked up.
            // Such a tile is a Foul, reported with "nothing" on the undo side.
            const bool isStored = tile.m_Place <= stored.LastStoredPlace();
            if (isStored && stored.LineAt(tile.m_Place)->IsIdentic(tile.m_Eqt)) continue;
            throw Foul(fmt::format("The list has {} where undo has {}", Write(tile.m_Eqt),
                                   isStored ? Write(stored.LineAt(tile.m_Place)) : "nothing"));
        }
    }

    // --- The buttons

    void EnjoyWin() {
        m_Umpire.CheckWin();
        // One win in three is taken back if the undo button is still active; otherwise the play
        // button leads on to a fresh start.
        if (m_Dice.OneIn(3) && m_Screen.IsButtonActive("UndoMove")) return Undo();
        Note("win");
        if (!m_Screen.Bench().RunUntil([this] { return m_Screen.Screen().PlayButtonRect().has_value(); })) {
            throw Foul("The win shows no button");
        }
        m_Screen.PressPlayButton();
        ExpectStart();
    }

    void PressAButton() {
        // Three in five are undos. They go through Undo, which does its own reporting to the
        // umpire.
        static constexpr const char* kButtons[] = {"UndoMove", "UndoMove", "UndoMove", "ReplayLevel", "ShowSolution"};
        const std::string_view button = m_Dice.Pick(kButtons);
        if (button == "UndoMove") return Undo();
        if (!Press(button)) return;
        if (button == "ShowSolution") {
            const bool isYes = m_Dice.OneIn(2);
            if (!AwaitQuestion()) return;
            if (!Press(isYes ? "BTValidation" : "BTCancel")) throw Foul("The question has no answers");
            if (m_Screen.Screen().IsAsking()) throw Foul("The question stays");
            // A no leaves the level as it was. Only a yes and ReplayLevel go on to expect a fresh
            // start.
            if (!isYes) return;
        }
        ExpectStart();
    }

    void Undo() override {
        // Read before the press, because the press itself puts the tool away. In that case no move
        // is taken back, and the umpire must not be told of one.
        const bool onlyLeavesTool = !m_Screen.Rules().m_ToolMgr.IsNormalToolCurrent();
        // A win that has just been scored can't be undone any more.
        if (Press("UndoMove") && !onlyLeavesTool && !HasWon()) m_Umpire.MoveWasUndone();
    }

    // Answers whether it was there, and the finger free to press it.
    bool Press(std::string_view button) {
        if (Input::AnyKey()) return false;
        // Whether the button is active is asked after this wait, since it may change while time
        // passes.
        m_Screen.Bench().RunFor(kUntilNoSecondTapCanCome);
        if (!m_Screen.IsButtonActive(button)) return false;
        Note(fmt::format("button {}", button));
        m_Screen.PressButton(button);
        m_Screen.Bench().RunFor(kUntilNoSecondTapCanCome);
        // The heart of the test: a rule that has been applied by now means that the press also
        // reached the cards.
        if (const std::string moves = m_Umpire.TakeRuleNames(); !moves.empty()) {
            throw Foul(fmt::format("{} was also taken by{}", button, moves));
        }
        return true;
    }

    void ExpectStart() {
        m_Screen.AwaitStart();
        // A count above zero means that the press which started the level also made a move in it.
        if (m_Screen.Moves() > 0) throw Foul("The level begins with a move");
        m_Umpire.LevelHasStarted();
    }

    PlayTable& m_Screen;
};

class RandomPlayOnScreen : public testing::TestWithParam<int> {};

TEST_P(RandomPlayOnScreen, NoPressIsBothAButtonAndAMove) {
    // The device, the levels and the turns are rolled with the same dice, so the seed alone is
    // enough to repeat a game.
    const auto play = [](unsigned seed, const RandomPlayer::Diary& diary) {
        Dice dice{seed};
        MoveCounts counts;
        PlayTable table{LevelText{"x + 1 = 2"}, RandomPlayer::RollDevice(dice)};
        RandomScreenPlayer{dice, table, counts, diary}.Play();
    };
    PlayRandomGames(GetParam(), play, [](int games) { return games < kGamesPerShard; });
}

// Range leaves out its end, so the shards are numbered from 0 to kRandomShards - 1, and each is a
// test of its own.
INSTANTIATE_TEST_SUITE_P(Shard, RandomPlayOnScreen, testing::Range(0, kRandomShards));

}  // namespace
}  // namespace test
