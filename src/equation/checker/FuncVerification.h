#pragma once

#include <vector>

#include "equation/cards/CardFwd.h"

// The single steps of the solver, which the level tools also run one by one.
// Each rewrites a line in place, keeps its solution, and answers whether it changed anything.
// They read a term's sign from its card alone, so a line goes through PrepareLine first.
// A number that grows beyond what a card holds exactly raises an error.
namespace equation::FuncVerification {

// Turns every subtracted term into an added one with its card turned over, and gives all boxes one style.
void PrepareLine(CardLine* line);

// --- The rule pass, in its order

bool TrySimplifyKill1(CardLine* line);    // 1 a → a
bool TrySimplifyXDivX(CardLine* line);    // a / a → 1
bool TrySimplifyNXAddNX(CardLine* line);  // 3 a + 4 a → 7 a
bool TrySimplifyNmultN(CardLine* line);   // 2 3 / 4 → 6 / 4
bool TrySimplifyXminX(CardLine* line);    // a - a → nothing, a + a → a 2
bool TrySimplifyNAddN(CardLine* line);    // 5 - 2 → 3
bool TrySimplifyKill0(CardLine* line);    // a + 0 → a, 0 a → 0

// --- Isolating x

// Terms with x go left, the others right.
bool PutAllXOnSameSide(CardLine* line);
// a x + b x → x (a + b), for one sum of the left side.
bool TryFactorise(CardLine* line);
// Multiplies every bracket out.
bool TryDevelop(CardLine* line);
// Dissolves one bracket a side that is a term of a sum and wears no armour.
bool TrySimplifyBracket(CardLine* line);
// Takes the armour off the brackets that are terms of a sum.
void UpdateBracket(CardLine* line);
// Moves the terms beside a lone x to the other side.
bool IsolateX(CardLine* line);
// Peels one layer of factors off a lone x.
bool FreeX(CardLine* line);
bool ExploseAllCreateCard(CardLine* line);

// --- Questions. Boxes inside created cards don't count.

CardList XCardsOf(CardLine* line);
// A face-up copy of the line's first box, to compare or multiply with; none for a line without.
CardElementString* XCardOf(CardLine* line);
// Whether some box stands inside a bracket.
bool FreeXWithDev(CardLine* line);
// For each box, the outermost denominator that holds it, or the box itself.
CardList GetAllXDen(CardLine* line);
bool IsAnyHoleCArd(const CardLine* line);

// A see-through box that belongs to no level: the pattern for counting boxes.
const CardElementString* X_CARD();

// --- The trace

// While set, every step that changes a line logs it and appends a copy to m_LEqt. A step check switches it off.
inline bool m_ShowSolverDebugInfo = true;
// Oldest first. It owns its cards, and so outlives the levels that they come from.
inline std::vector<CardLine*> m_LEqt;
void AddToTrace(const CardLine* line);
void ClearTrace();

}  // namespace equation::FuncVerification
