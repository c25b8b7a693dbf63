#pragma once

#include <vector>

#include "equation/cards/CardFwd.h"

namespace play {

class LevelController;

// Scores a level that has been won: how tidy the answer is, how many moves and how long it took, and the stars.
// Its fields hold from ComputeResult until the next level starts. The newest one is `instance`.
class LevelResult {
public:
    static constexpr int m_MaxPntPerLine = 33000;  // the most that one kind of shortfall costs
    static constexpr int m_MaxPntPerLevel = 100000;

    static inline LevelResult* instance = nullptr;

    explicit LevelResult(LevelController& level);
    LevelResult(const LevelResult&) = delete;
    LevelResult& operator=(const LevelResult&) = delete;
    ~LevelResult();

    static int PercentOfMaxPntPerLine(float fraction);

    // The part of the answer's terms that the best solution has too.
    float GetPercentSimplification() const;
    bool WasFullySimplified() const { return GetPercentSimplification() == 1; }
    bool HadNoUselessMoves() const;
    bool BetterThanBestSolution() const;

    void ComputeResult();
    // Compares the answer with the level's best solution, term by term and with brackets multiplied out.
    void AnalyseSolution();

    int starCount = 0;
    int moveCount = 0;
    float time = 0;
    float percentSimplification = 0;

    // What each shortfall costs, and the points that are left.
    int movePointCount = 0;
    int pointTimerCount = 0;
    int pointSimplificationCount = 0;
    int m_NbPntTot = 0;

    bool m_CaisseIsOnLeftSide = false;
    equation::CardGroupAdd* m_PlayerSolution = nullptr;  // the side without the box
    equation::CardGroupAdd* m_EmptySide = nullptr;       // the side with it
    equation::CardGroupAdd* m_BestSolution = nullptr;
    equation::CardList m_LFound;  // for each term of the best solution, the player's like term or none
    std::vector<bool> m_LIsGood;  // for each term of the answer

private:
    LevelController& levelController;
};

}  // namespace play
