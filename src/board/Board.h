#pragma once

#include "engine/core/Geometry.h"

namespace board {

// The geometry of one level's play area, in reference units: a rectangle for each side of the
// equation, one for the deck, the place of the equal sign and the zoom of each side.
// Set the two display flags, then call Start, which makes this the current board.
class Board {
public:
    Board() = default;
    Board(const Board&) = delete;
    Board& operator=(const Board&) = delete;
    ~Board();

    // Left and top edges are inside, right and bottom edges are not.
    bool IsInBoard(engine::Vector2 point) const;
    bool IsInBoardLeft(engine::Vector2 point) const;
    bool IsInBoardRight(engine::Vector2 point) const;

    // Whether the square of side `size` around `centre` lies wholly on a board.
    bool IsInBoard(engine::Vector2 centre, float size) const;
    bool IsInBoardLeft(engine::Vector2 centre, float size) const;
    bool IsInBoardRight(engine::Vector2 centre, float size) const;

    bool IsInBoard(const engine::Rect& rect) const;
    bool IsInBoardLeft(const engine::Rect& rect) const;
    bool IsInBoardRight(const engine::Rect& rect) const;

    // Mirrored about the middle of the screen.
    static engine::Vector2 GetMirrorPos(engine::Vector2 point);
    static engine::Rect GetMirrorRect(const engine::Rect& rect, float shiftX);

    // The zoom of a card at `point` of the current board. It fades to 1 as the card leaves a side.
    static float GetBoardZoom(engine::Vector2 point);
    static float GetBoardCardSize(engine::Vector2 point);

    void Start(bool isInLine);
    // Chooses the two boards from the display flags and the present screen.
    void SetBoardSize();

    static inline Board* m_Instance = nullptr;
    static inline float m_ZoomBoardLeft = 1;
    static inline float m_ZoomBoardRight = 1;
    // Set by the rules while the dragged card may be dropped anywhere on that side.
    static inline bool m_SnapPossibleLeft = false;
    static inline bool m_SnapPossibleRight = false;

    bool m_DisplayLeftSideOnly = false;
    bool m_DisplayHorizontaly = true;  // side by side, not stacked
    bool m_IsInLine = false;           // cards stand in rows, not where the player put them

    engine::Rect m_RectBoard1;
    engine::Rect m_RectBoard2;
    engine::Rect m_RectDeck;
    engine::Vector2 m_EqualSignPos;

    // What the two boards are chosen from.
    engine::Rect m_RectPokemonBoard1;  // the single large board
    engine::Rect m_RectPokemonBoard2;  // its empty partner, parked off screen
    engine::Rect m_RectPokemonTwoBoards;
    engine::Rect m_RectInLineBoard1;  // side by side
    engine::Rect m_RectInLineBoard2;
    engine::Rect m_RectInLineTop;  // stacked
    engine::Rect m_RectInLineBottom;
};

}  // namespace board
