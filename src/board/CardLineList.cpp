/*
 * Keeps the undo stack so that the live line is the last entry and its stored copy lies right
 * below it. Storing slips a copy under the live line, whose pointer stays the same, while undo and
 * rewind drop entries from the top and rebuild that pair. Start has to come first, since storing
 * and replacing read the top entry unchecked. The events are raised in AddNewLine and UndoEqtLine
 * rather than in StoreLiveLine, which rewinds use too.
 */
#include "board/CardLineList.h"

#include <algorithm>

#include "board/Board.h"
#include "engine/core/StaticReset.h"
#include "equation/cards/CardLine.h"

namespace board {

using equation::CardLine;

namespace {

const engine::StaticReset reset{[] { CardLineList::m_ShowEqual = true; }};

// An animation may be hiding cards just now; whoever comes back to the copy must see them all.
CardLine* VisibleCopy(const CardLine& line) {
    CardLine* copy = line.Clone();
    copy->m_LeftSide->ShowCard(true);
    copy->m_RightSide->ShowCard(true);
    return copy;
}

}  // namespace

CardLine* CardLineList::GetEqtLine() const {
    return m_Lines.empty() ? nullptr : m_Lines.back().line;
}

CardLine* CardLineList::LineAt(int place) const {
    return place >= 0 && place < Count() ? m_Lines[place].line : nullptr;
}

int CardLineList::GetNbMove() const {
    return m_Lines.empty() ? 0 : m_Lines.back().moves;
}

bool CardLineList::CanUndo() const {
    return m_CurrentHasChanged || LastStoredPlace() > 0;
}

void CardLineList::Start(CardLine* line) {
    m_Lines = {{line, 0}, {line->Clone(), 0}};
    m_Kept.reset();
    m_CurrentHasChanged = false;
}

void CardLineList::AddOneMove() {
    if (!m_Lines.empty()) {
        ++m_Lines.back().moves;
    }
}

void CardLineList::RemoveOneMove() {
    if (GetNbMove() > 0) {
        --m_Lines.back().moves;
    }
}

bool CardLineList::PutEqtLineInMemory() {
    if (GetEqtLine()->IsIdentic_Undo(LineAt(LastStoredPlace()))) {
        return false;
    }
    AddNewLine();
    return true;
}

void CardLineList::AddNewLine() {
    StoreLiveLine();
    LineStored(LastStoredPlace());
}

void CardLineList::KeepLiveLine() {
    m_Kept = {VisibleCopy(*GetEqtLine()), GetNbMove()};
}

void CardLineList::StoreLiveLine() {
    const Entry live = m_Lines.back();
    m_Lines.back().line = VisibleCopy(*live.line);
    m_Lines.push_back(live);
    m_Kept.reset();
    m_CurrentHasChanged = false;
}

void CardLineList::UndoEqtLine() {
    if (m_CurrentHasChanged) {
        // m_Kept stays set here, so another half move after this undo falls back to the same line.
        // That is why the live line becomes a clone and not the saved line itself.
        const Entry before = m_Kept.value_or(m_Lines[LastStoredPlace()]);
        m_Lines.back() = {before.line->Clone(), before.moves};
        m_CurrentHasChanged = false;
    } else if (CanUndo()) {
        // With places 0 to 2 stored there are four entries. resize(2) drops the live line and
        // place 2, so place 1 becomes live and StoreLiveLine puts its copy below it.
        m_Lines.resize(LastStoredPlace());
        StoreLiveLine();
        LineUndone(LastStoredPlace());
    }
}

int CardLineList::RewindTo(const CardLine& line, int place) {
    // Undo may have removed the place since. The line then goes on top of what is left.
    const bool isStillStored = place <= LastStoredPlace();
    const int moves = isStillStored ? m_Lines.at(place).moves : GetNbMove();
    const int dropped = std::max(0, LastStoredPlace() - place);

    // With place 3 the newest, going back to 1 leaves only place 0 and drops two stored lines.
    // Asked for place 5, it removes just the live line, and the given one lands at place 4.
    m_Lines.resize(std::min(place, LastStoredPlace() + 1));
    m_Lines.push_back({VisibleCopy(line), moves});
    StoreLiveLine();
    return dropped;
}

void CardLineList::ReplaceLiveLine(CardLine* line) {
    m_Lines.back().line = line;
    m_Kept.reset();
    m_CurrentHasChanged = false;
}

void CardLineList::DrawMainEqt(const Board& board) {
    if (CardLine* line = GetEqtLine()) {
        line->m_IsInLine = board.m_IsInLine;
        line->DrawLine();
    }
}

}  // namespace board
