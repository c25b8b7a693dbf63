#include <gtest/gtest.h>

#include <random>

#include "equation/support/Oracle.h"
#include "play/support/MoveTable.h"

namespace test {
namespace {

using engine::Vector2;

constexpr const char* kEquations[] = {
    "2*x + 3 = 6",
    "x/a - b = -3 - (a + d)",
    "a*(x + 3) - -a = 0",
    "(x - (b + 3)) + -a = d/b",
};
constexpr const char* kRules[] = {
    "DeckToAdd DeckToMult DeckToDiv DeckToBubble NAddN",
    "DeckToAdd:manual DeckToMult:manual DeckToDiv:manual DeckToBubble NAddN",
};
constexpr const char* kDeckCards[] = {"deck:a", "deck:3", "deck:()"};

// Drops deck cards at random near the cards of the equation, and now and then takes a move back while it plays.
class CarelessPlayer {
public:
    CarelessPlayer(MoveTable& table, unsigned seed) : m_Table(table), m_Dice(seed) {}

    void MakeAMove() {
        const char* card = kDeckCards[Below(std::size(kDeckCards))];
        do {
            m_Table.Press(card);
            m_Table.MoveTo(NearSomeCard(), 0.15f);
            m_Table.Release();
            if (Below(8) == 0) {
                m_Table.Bench().RunFor(0.2f);
                m_Table.Level().Undo();
            }
            m_Table.Bench().RunUntil([&] { return m_Table.IsAtRest(); });
        } while (m_Table.Level().IsMoveHalfDone() && !testing::Test::HasFailure());
    }

private:
    std::size_t Below(std::size_t limit) { return m_Dice() % limit; }

    Vector2 NearSomeCard() {
        const equation::CardList cards = m_Table.Level().GetEqtLine()->GetEqCard();
        const Vector2 offset{static_cast<float>(Below(161)) - 80, static_cast<float>(Below(161)) - 80};
        return cards[Below(cards.size())]->m_WG2.Center() + offset;
    }

    MoveTable& m_Table;
    std::mt19937 m_Dice;
};

TEST(DeckMoves, KeepTheSolutionWhereverTheCardsAreDropped) {
    MoveTable table{{"x = 1"}};
    for (unsigned game = 0; game < 32 && !HasFailure(); ++game) {
        table.Start({
            .equation = kEquations[game % 4],
            .rules = kRules[game / 4 % 2],
            .deck = "a 3 ()",
            .inLine = game / 8 % 2 == 1,
        });
        const Exact solution = ExactSolution(table.Level().GetEqtLine()).value();
        CarelessPlayer player{table, game};
        for (int move = 0; move < 5; ++move) {
            SCOPED_TRACE(testing::Message() << "game " << game << ", from " << table.Equation());
            player.MakeAMove();
            ASSERT_TRUE(IsSolvedBy(table.Level().GetEqtLine(), solution)) << table.Equation();
            ASSERT_EQ(table.Leftovers(), "");
        }
    }
}

}  // namespace
}  // namespace test
