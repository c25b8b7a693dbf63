#include "play/LevelResult.h"

#include <algorithm>

#include "board/LevelFunc.h"
#include "engine/core/Math.h"
#include "equation/algebra/CardFunc.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "levels/LevelPrototype.h"
#include "play/LevelController.h"

namespace play {

using namespace equation;

namespace {

// Every bracket multiplies the terms of its product. Whoever leaves more than this has not simplified.
constexpr double kMostTermsToMultiplyOut = 300;

double TermsOnceMultipliedOut(const Card* card) {
    double terms = 1;
    if (const auto* product = As<CardGroupMult>(card)) {
        for (const Card* factor : product->Factors(kNumerator)) terms *= TermsOnceMultipliedOut(factor);
    } else if (const auto* sum = As<CardGroupAdd>(card)) {
        terms = 0;
        for (const Card* term : sum->GetLCardInGroup()) terms += TermsOnceMultipliedOut(term);
    }
    return terms;
}

// A term of the answer, or one of those that it multiplies out to.
struct Piece {
    Card* card;
    bool isAdded;
    int answerTerm;
    bool isMatched = false;
};

std::vector<Piece> Flatten(const CardGroupAdd& answer) {
    std::vector<Piece> pieces;
    for (int term = 0; term < answer.Count(); ++term) {
        const auto& [isAdded, card] = answer.m_LEqtGroupElt[term];
        const auto* product = As<CardGroupMult>(card);
        const bool isShort = TermsOnceMultipliedOut(card) <= kMostTermsToMultiplyOut;
        const auto* expansion = product && isShort ? As<CardGroupAdd>(CardFunc::Developp(product)) : nullptr;
        if (!expansion || expansion->Count() == 0) {
            pieces.push_back({card, isAdded, term});
            continue;
        }
        for (const auto& inner : expansion->m_LEqtGroupElt) {
            pieces.push_back({inner.m_Value, inner.m_Positiv == isAdded, term});
        }
    }
    return pieces;
}

// By worth: an added -2a is a subtracted 2a.
bool Matches(const Piece& piece, const CardGroup::EqtGroupElt& best) {
    Card* wanted = best.m_Value;
    if (piece.isAdded != best.m_Positiv) {
        wanted = wanted->Clone();
        wanted->Turn();
    }
    if (piece.card->CompareAbsoluteValue(wanted) != Card::ComparedAbsoluteValue::SameSign) return false;
    const auto* product = As<CardGroupMult>(piece.card);
    return !product || product->VerifyGoodSolution(wanted);
}

}  // namespace

LevelResult::LevelResult(LevelController& level) : levelController(level) {
    instance = this;
}

LevelResult::~LevelResult() {
    if (instance == this) instance = nullptr;
}

int LevelResult::PercentOfMaxPntPerLine(float fraction) {
    return engine::RoundToInt(engine::Clamp01(fraction) * m_MaxPntPerLine);
}

float LevelResult::GetPercentSimplification() const {
    if (m_LIsGood.empty()) return 1;
    return static_cast<float>(std::count(m_LIsGood.begin(), m_LIsGood.end(), true)) /
           static_cast<float>(m_LIsGood.size());
}

bool LevelResult::HadNoUselessMoves() const {
    return levelController.m_EqtLineList.GetNbMove() <= levelController.levelPrototype->m_BestCountPossible;
}

bool LevelResult::BetterThanBestSolution() const {
    return levelController.m_EqtLineList.GetNbMove() < levelController.levelPrototype->m_BestCountPossible;
}

void LevelResult::ComputeResult() {
    const levels::LevelPrototype& level = *levelController.levelPrototype;

    // A whole-number quotient: moves cost nothing until there are twice as many as needed.
    const int best = level.m_BestCountPossible == 0 ? 1 : level.m_BestCountPossible;
    moveCount = levelController.m_EqtLineList.GetNbMove();
    movePointCount = PercentOfMaxPntPerLine(static_cast<float>((moveCount - best) / best));

    const float halfTime = levelController.timer.m_TimeMax / 2;
    time = levelController.timer.GetLastUpdatedTimeSinceStart();
    pointTimerCount = PercentOfMaxPntPerLine(engine::DivideOr(time - halfTime, halfTime, 1));

    AnalyseSolution();
    percentSimplification = GetPercentSimplification();
    pointSimplificationCount = PercentOfMaxPntPerLine(1 - percentSimplification);

    m_NbPntTot = m_MaxPntPerLevel - pointSimplificationCount - movePointCount - pointTimerCount;

    starCount = 1;
    if (WasFullySimplified() && level.m_ShowStarYum) ++starCount;
    if (WasFullySimplified() && level.m_ShowStarNbCoup && HadNoUselessMoves()) ++starCount;
}

void LevelResult::AnalyseSolution() {
    m_PlayerSolution = m_EmptySide = m_BestSolution = nullptr;
    m_LFound.clear();
    m_LIsGood.clear();
    const CardGroupAdd* bestSolution = levelController.levelPrototype->m_BestSolution;
    if (!bestSolution) return;

    const auto [left, right] = levelController.GetEqtLine()->Sides();
    m_CaisseIsOnLeftSide = board::LevelFunc::CardIsOnLeftBoard(board::LevelFunc::FindX());
    m_EmptySide = m_CaisseIsOnLeftSide ? left : right;
    m_PlayerSolution = m_CaisseIsOnLeftSide ? right : left;
    m_BestSolution = Cast<CardGroupAdd>(CardFunc::Developp(bestSolution));

    std::vector<Piece> pieces = Flatten(*m_PlayerSolution);
    for (const CardGroup::EqtGroupElt& best : m_BestSolution->m_LEqtGroupElt) {
        const auto match =
            std::ranges::find_if(pieces, [&](const Piece& piece) { return !piece.isMatched && Matches(piece, best); });
        if (match != pieces.end()) match->isMatched = true;
        m_LFound.push_back(match != pieces.end() ? match->card : nullptr);
    }

    m_LIsGood.assign(m_PlayerSolution->m_LEqtGroupElt.size(), true);
    for (const Piece& piece : pieces) {
        if (!piece.isMatched) m_LIsGood[piece.answerTerm] = false;
    }
}

}  // namespace play
