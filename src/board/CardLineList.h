#pragma once

#include <optional>
#include <vector>

#include "engine/core/Event.h"

namespace equation {
class CardLine;
}

namespace board {

class Board;

// The undo stack of a level: stored equations, oldest first, and on top the live one that the
// rules edit. The line below the live one is its copy as last stored, so that a half-done move
// can be taken back too. Each line remembers how many moves it took to get there.
class CardLineList {
public:
    // The live line; none before Start.
    equation::CardLine* GetEqtLine() const;
    // Stored lines and the live one.
    int Count() const { return static_cast<int>(m_Lines.size()); }
    equation::CardLine* LineAt(int place) const;
    // The place of the newest stored line. The starting equation has place 0.
    int LastStoredPlace() const { return Count() - 2; }
    int GetNbMove() const;
    bool CanUndo() const;
    bool HasUnstoredChange() const { return m_CurrentHasChanged; }

    // Forgets everything, stores `line` and makes a copy of it live.
    void Start(equation::CardLine* line);
    void AddOneMove();
    // For a move that a tutorial has played, which is not the player's.
    void RemoveOneMove();
    // Notes that the live line holds half a move, which the next undo takes back.
    void CurrentHasChanged() { m_CurrentHasChanged = true; }
    // Where not every move is stored: half a move is taken back to the live line as it is now.
    void KeepLiveLine();
    // Stores the live line unless it is like the last stored one. Answers whether it did.
    bool PutEqtLineInMemory();
    // Stores the live line in any case.
    void AddNewLine();
    void UndoEqtLine();
    // Makes `line` the stored line at `place` and a copy of it live; everything newer goes.
    // Answers how many stored lines after that place were dropped. See RunningLevel::JumpBack.
    int RewindTo(const equation::CardLine& line, int place);
    void ReplaceLiveLine(equation::CardLine* line);

    void DrawMainEqt(const Board& board);

    // A move was stored, at this place. Not raised by an undo or a rewind.
    engine::Event<int> LineStored;
    // An undo dropped a stored line; the argument is the place of the newest one left.
    engine::Event<int> LineUndone;

    // Whether lines draw their equal sign.
    static inline bool m_ShowEqual = true;

private:
    struct Entry {
        equation::CardLine* line = nullptr;
        int moves = 0;
    };

    void StoreLiveLine();

    std::vector<Entry> m_Lines;
    // Newer than the last stored line.
    std::optional<Entry> m_Kept;
    bool m_CurrentHasChanged = false;
};

}  // namespace board
