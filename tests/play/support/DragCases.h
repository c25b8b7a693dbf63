#pragma once

#include <initializer_list>

#include "play/support/MoveTable.h"

namespace test {

// One drag, and the equation afterwards.
struct DragCase {
    const char* before;
    const char* from;
    // An address; or "<a" and "a>" for just beside that card; or "left" and "right" for an empty spot of that side.
    const char* to;
    const char* after;  // none: refused
    int moves = 1;
};

// Plays each case on `level`, whose equation it replaces. Besides the equation and the count it checks that left
// minus right is worth what it was, that nothing is left over, and that undo takes a counted move back.
void ExpectDrags(LevelText level, std::initializer_list<DragCase> cases);

}  // namespace test
