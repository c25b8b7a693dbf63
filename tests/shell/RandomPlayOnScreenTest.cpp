// A finger that plays whatever it likes on the real play screen, and presses the buttons around the board as it goes.
// No press is ever both. docs/adding-a-move.md says how to replay a game, and how to play for an hour.

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "gui/screen/GUIUtility.h"
#include "play/support/random/RandomGames.h"
#include "shell/support/PlayTable.h"

namespace test {
namespace {

using namespace engine;
using equation::Card;
using State = PlayTable::State;

constexpr int kGamesPerShard = 3;
constexpr float kUntilNoSecondTapCanCome = 0.2f;

class RandomScreenPlayer : public RandomPlayer {
public:
    RandomScreenPlayer(Dice& dice, PlayTable& table, MoveCounts& counts, Diary diary)
        : RandomPlayer(dice, table, counts, std::move(diary)), m_Screen(table) {}

private:
    void TakeTurn() override {
        if (HasWon()) return EnjoyWin();
        if (m_Dice.OneIn(8)) return PressAButton();
        if (m_Dice.OneIn(16)) return PushIntoACorner();
        RandomPlayer::TakeTurn();
    }

    // Where the buttons are.
    void PushIntoACorner() {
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
        m_Screen.Bench().RunUntil([this] { return m_Screen.IsAtRest() || m_Screen.Level().IsMoveHalfDone(); });
        // A win is found in the frames after the last move, and then begins to clear the board.
        m_Screen.Bench().RunFrames(3);
        if (HasWon()) return;
        RandomPlayer::WaitForRest();
        // The places for a second card make terms wider, and the board is laid out when the move ends.
        if (HasWon() || m_Screen.Level().IsMoveHalfDone()) return;
        for (const Card* card : m_Screen.Level().GetEqtLine()->GetEqCard()) {
            if (!CanTouchCardsAt(card->m_WG2.Center())) throw Foul(Write(card) + " lies under a button");
        }
    }

    bool CanTouchCardsAt(Vector2 place) const override {
        return !HasWon() && std::ranges::none_of(gui::ButtonManager::Instance().Buttons(), [&](const auto& button) {
            return button->CanBePressed() && button->GetTrueRect2().Contains(place);
        });
    }

    bool HasWon() const { return m_Screen.Screen().CurrentState() != State::Play; }

    void EnjoyWin() {
        if (m_Dice.OneIn(3) && m_Screen.IsButtonActive("UndoMove")) return Undo();
        Note("win");
        if (!m_Screen.Bench().RunUntil([this] { return m_Screen.Screen().PlayButtonRect().has_value(); })) {
            throw Foul("The win shows no button");
        }
        m_Screen.PressPlayButton();
        ExpectStart();
    }

    void PressAButton() {
        static constexpr const char* kButtons[] = {"UndoMove", "UndoMove", "UndoMove", "ReplayLevel", "ShowSolution"};
        const std::string_view button = m_Dice.Pick(kButtons);
        if (button == "UndoMove") return Undo();
        if (!Press(button)) return;
        if (button == "ShowSolution") {
            const bool isYes = m_Dice.OneIn(2);
            if (!m_Screen.Bench().RunUntil([this] { return m_Screen.Screen().IsAsking(); })) {
                throw Foul("The question never comes");
            }
            if (!Press(isYes ? "BTValidation" : "BTCancel")) throw Foul("The question has no answers");
            if (m_Screen.Screen().IsAsking()) throw Foul("The question stays");
            if (!isYes) return;
        }
        ExpectStart();
    }

    void Undo() override {
        const bool onlyLeavesTool = !m_Screen.Rules().m_ToolMgr.IsNormalToolCurrent();
        if (Press("UndoMove") && !onlyLeavesTool) m_Umpire.MoveWasUndone();
    }

    // Answers whether it was there, and the finger free to press it.
    bool Press(std::string_view button) {
        if (Input::AnyKey()) return false;
        m_Screen.Bench().RunFor(kUntilNoSecondTapCanCome);
        if (!m_Screen.IsButtonActive(button)) return false;
        Note(fmt::format("button {}", button));
        m_Screen.PressButton(button);
        m_Screen.Bench().RunFor(kUntilNoSecondTapCanCome);
        if (const std::string moves = m_Umpire.TakeRuleNames(); !moves.empty()) {
            throw Foul(fmt::format("{} was also taken by{}", button, moves));
        }
        return true;
    }

    void ExpectStart() {
        m_Screen.AwaitStart();
        if (m_Screen.Moves() > 0) throw Foul("The level begins with a move");
        m_Umpire.LevelHasStarted();
    }

    PlayTable& m_Screen;
};

class RandomPlayOnScreen : public testing::TestWithParam<int> {};

TEST_P(RandomPlayOnScreen, NoPressIsBothAButtonAndAMove) {
    const auto play = [](unsigned seed, const RandomPlayer::Diary& diary) {
        Dice dice{seed};
        MoveCounts counts;
        PlayTable table{LevelText{"x + 1 = 2"}, RandomPlayer::RollDevice(dice)};
        RandomScreenPlayer{dice, table, counts, diary}.Play();
    };
    PlayRandomGames(GetParam(), play, [](int games) { return games < kGamesPerShard; });
}

INSTANTIATE_TEST_SUITE_P(Shard, RandomPlayOnScreen, testing::Range(0, kRandomShards));

}  // namespace
}  // namespace test
