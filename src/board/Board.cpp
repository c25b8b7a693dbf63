#include "board/Board.h"

#include <algorithm>

#include "board/BoardCardHost.h"
#include "engine/core/StaticReset.h"
#include "gui/app/AppStatusManager.h"
#include "gui/math/GeometryUtility.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;
using gui::GeometryUtility;
using gui::GUIUtility;

namespace {

constexpr Vector2 kHalfBoardShare{0.43f, 0.71f};  // of the screen
constexpr float kDeckShare = 0.65f;
constexpr float kDeckHeight = 80;
constexpr float kDeckAboveBottom = 100;
constexpr float kZoomProbeSize = 10;
constexpr float kZoomFadeDistance = 50;

const StaticReset reset{[] {
    Board::m_ZoomBoardLeft = Board::m_ZoomBoardRight = 1;
    Board::m_SnapPossibleLeft = Board::m_SnapPossibleRight = false;
}};

bool Holds(const Rect& board, const Rect& rect) {
    return board.Contains(rect.Position()) && board.Contains({rect.XMax(), rect.YMax()});
}

Rect Square(Vector2 centre, float size) {
    return Rect::Around(centre, {size, size});
}

// For a board drawn up for 4:3, which on a wider and so lower screen would reach under the deck.
Rect FitToScreenHeight(const Rect& rect) {
    const float factor = GUIUtility::IpadScreen().y / GUIUtility::RefScreen.y;
    return {rect.x, rect.y * factor, rect.width, rect.height * factor};
}

// 1 on the board, falling to 0 a little outside.
float Nearness(const Rect& board, Vector2 point) {
    return std::max(0.0f, 1 - GeometryUtility::DistToRect(board, point) / kZoomFadeDistance);
}

}  // namespace

Board::~Board() {
    if (m_Instance == this) {
        m_Instance = nullptr;
    }
}

bool Board::IsInBoard(Vector2 point) const {
    return IsInBoardLeft(point) || IsInBoardRight(point);
}

bool Board::IsInBoardLeft(Vector2 point) const {
    return m_RectBoard1.Contains(point);
}

bool Board::IsInBoardRight(Vector2 point) const {
    return m_RectBoard2.Contains(point);
}

bool Board::IsInBoard(Vector2 centre, float size) const {
    return IsInBoard(Square(centre, size));
}

bool Board::IsInBoardLeft(Vector2 centre, float size) const {
    return IsInBoardLeft(Square(centre, size));
}

bool Board::IsInBoardRight(Vector2 centre, float size) const {
    return IsInBoardRight(Square(centre, size));
}

bool Board::IsInBoard(const Rect& rect) const {
    return IsInBoardLeft(rect) || IsInBoardRight(rect);
}

bool Board::IsInBoardLeft(const Rect& rect) const {
    return Holds(m_RectBoard1, rect);
}

bool Board::IsInBoardRight(const Rect& rect) const {
    return Holds(m_RectBoard2, rect);
}

Vector2 Board::GetMirrorPos(Vector2 point) {
    return {GUIUtility::IpadScreen().x - point.x, point.y};
}

Rect Board::GetMirrorRect(const Rect& rect, float shiftX) {
    return {GUIUtility::IpadScreen().x - rect.XMax() + shiftX, rect.y, rect.width, rect.height};
}

float Board::GetBoardZoom(Vector2 point) {
    if (!m_Instance) {
        return 1;
    }
    if (m_Instance->IsInBoardLeft(point, kZoomProbeSize)) {
        return m_ZoomBoardLeft;
    }
    if (m_Instance->IsInBoardRight(point, kZoomProbeSize)) {
        return m_ZoomBoardRight;
    }
    const float left = Nearness(m_Instance->m_RectBoard1, point);
    const float right = Nearness(m_Instance->m_RectBoard2, point);
    const float neither = (1 - left) * (1 - right);
    return (neither + left * m_ZoomBoardLeft + right * m_ZoomBoardRight) / (neither + left + right);
}

float Board::GetBoardCardSize(Vector2 point) {
    return gui::AppStatusManager::CardSize * GetBoardZoom(point);
}

void Board::Start(bool isInLine) {
    m_Instance = this;
    BoardCardHost::Install();
    m_IsInLine = isInLine;
    m_ZoomBoardLeft = m_ZoomBoardRight = 1;
    SetBoardSize();

    const Vector2 screen = GUIUtility::IpadScreen();
    const float deckWidth = kDeckShare * screen.x;
    m_RectDeck = {(screen.x - deckWidth) / 2, screen.y - kDeckAboveBottom, deckWidth, kDeckHeight};
}

void Board::SetBoardSize() {
    const Vector2 halfBoard = Scale(kHalfBoardShare, GUIUtility::IpadScreen());
    m_RectInLineBoard1 = Rect::At({39, 40}, halfBoard);
    m_RectInLineBoard2 = Rect::At({541, 36}, halfBoard);
    m_RectInLineTop = FitToScreenHeight({39, 40, 960, 252});
    m_RectInLineBottom = FitToScreenHeight({39, 340, 960, 252});
    m_RectPokemonBoard1 = FitToScreenHeight({39, 40, 890, 552});
    m_RectPokemonBoard2 = FitToScreenHeight({2000, 36, 0, 0});
    m_RectPokemonTwoBoards = GeometryUtility::Union(m_RectPokemonBoard1, m_RectPokemonBoard2);

    if (m_DisplayLeftSideOnly) {
        m_RectBoard1 = m_RectPokemonBoard1;
        m_RectBoard2 = m_RectPokemonBoard2;
    } else {
        m_RectBoard1 = m_DisplayHorizontaly ? m_RectInLineBoard1 : m_RectInLineTop;
        m_RectBoard2 = m_DisplayHorizontaly ? m_RectInLineBoard2 : m_RectInLineBottom;
    }

    const Vector2 centre = m_RectBoard1.Center();
    m_EqualSignPos = m_DisplayHorizontaly ? Vector2{(m_RectBoard1.XMax() + m_RectBoard2.x) / 2, centre.y}
                                          : Vector2{centre.x, m_RectBoard1.YMax()};
}

}  // namespace board
