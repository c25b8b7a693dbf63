#pragma once

#include <cstdint>
#include <string_view>

#include "equation/cards/Card.h"

// What the steps of the solver share. Not meant for anybody else.
namespace equation::solver {

// A number card in the level's style. This and the two operations raise an error rather than lose a digit.
CardElementNumber* Number(std::int64_t value);
std::int64_t Plus(std::int64_t a, std::int64_t b);
std::int64_t Times(std::int64_t a, std::int64_t b);

// 1 for SameSign, -1 for OppositeSign.
CardElementNumber* UnitFor(Card::ComparedAbsoluteValue relation);
CardGroupMult* ProductOf(Card* first, Card* second);

// Whether the card is the box, either face up; and whether it is or holds one. Created cards aren't opened.
bool IsX(const Card* card);
bool HoldsX(const Card* card);

// The card leaves its group, and `heir` joins that at the end, in an entry of the same sign.
void GiveWay(Card* card, Card* heir);

// Records the line under a title if the trace is on and the step changed it. Answers `changed`.
enum class Record { TextAndCopy, TextOnly };
bool Traced(bool changed, std::string_view title, const CardLine* line, Record record = Record::TextAndCopy);

// Runs a step on the left side and on the right, and answers whether it changed either.
using SideStep = bool (*)(CardGroupAdd*);
bool OnceOnEachSide(CardLine* line, SideStep step);
bool RepeatOnEachSide(CardLine* line, SideStep step);

}  // namespace equation::solver
