#include "board/history/EquationTile.h"

#include <algorithm>

#include "board/Board.h"
#include "board/brackets/CardFuncBracket.h"
#include "board/layout/SideLayout.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/CardLine.h"
#include "equation/catalogue/DrawPicture.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;
using namespace equation;

namespace {

constexpr Vector2 kBandSize{1100, EquationTile::kHeight};
constexpr float kTallestTerm = 0.9f * EquationTile::kHeight / EquationTile::m_Zoom.y;
constexpr Vector2 kBadgeSize{48, 48};
// From the tile's centre. On the newest tile the return button must stay clear of the screen's undo button.
constexpr float kLineLeft = -265;
constexpr float kMarkLeft = 228;
constexpr float kReturnButtonLeft = 280;

Rect BadgeRect(Vector2 centre, float left) {
    return Rect::At(centre + Vector2{left, -kBadgeSize.y / 2}, kBadgeSize);
}

// Rows use the boards that lie side by side, also in a level whose own are stacked.
Vector2 EqualSignOfRow() {
    const Rect& left = Board::m_Instance->m_RectInLineBoard1;
    return {(left.XMax() + Board::m_Instance->m_RectInLineBoard2.x) / 2, left.Center().y};
}

void PlaceInRow(const CardGroupAdd& side, Rect area, RowAlign align) {
    area.SetCenter({area.Center().x, EqualSignOfRow().y});
    const SideLayout layout = LayOutInRow(side, area, 1, align);

    // A side with a tall fraction shrinks towards the equal sign until it fits its band.
    float tallest = kTallestTerm;
    for (const SideLayout::Term& term : layout.terms) tallest = std::max(tallest, term.rect.height);
    const float fit = kTallestTerm / tallest;
    const Vector2 anchor{align == RowAlign::Right ? area.XMax() : area.x, area.Center().y};
    for (const auto& [card, rect] : layout.terms) {
        card->m_ZL2 = Vector2{layout.zoom, layout.zoom} * fit;
        card->m_WL2.SetPosition(Lerp(anchor, rect.Position(), fit));
    }
}

}  // namespace

CardLine* EquationTile::CopyInRow(const CardLine& line) {
    CardLine* row = line.Clone();
    row->m_IsInLine = true;
    row->BlockCardInput(false);
    for (CardGroupAdd* side : row->Sides()) side->ShowCard(true);
    return row;
}

Vector2 EquationTile::LineOrigin(Vector2 centre) {
    return centre + Vector2{kLineLeft, -m_Zoom.y * EqualSignOfRow().y};
}

void EquationTile::DrawRow(CardLine& row, Vector2 zoom, Vector2 origin) {
    // Anew each time, since the boards change with the window.
    const auto [left, right] = row.Sides();
    row.ComputeLocal();
    PlaceInRow(*left, Board::m_Instance->m_RectInLineBoard1, RowAlign::Right);
    PlaceInRow(*right, Board::m_Instance->m_RectInLineBoard2, RowAlign::Left);
    row.ComputeEqtPosZoom(zoom, origin);
    row.m_REqualSign.SetCenter(origin + Scale(zoom, EqualSignOfRow()));

    // Drawing a bubble enlists it as a place to drop cards into, which a past line's must not be.
    CardFuncBracket& brackets = CardFuncBracket::GetInstance();
    const std::vector<Bracket*> inPlay = brackets.GetListBracket(CardFuncBracket::Filter::All);
    row.DrawLine();
    for (Bracket* bracket : brackets.GetListBracket(CardFuncBracket::Filter::All)) {
        if (std::ranges::find(inPlay, bracket) == inPlay.end()) brackets.RemoveBracket(bracket);
    }
}

Rect EquationTile::ReturnButtonRect(Vector2 centre) {
    return BadgeRect(centre, kReturnButtonLeft);
}

void EquationTile::Mark(bool isRight) {
    m_Checked = true;
    m_TxtResult = Texture::Load(isRight ? "Images/Fx/Tick64" : "Images/Fx/Cross64");
}

bool EquationTile::Draw(Vector2 centre) const {
    const char* band = m_MyIndex % 2 ? "Images/Fx/histoInterface/voletNoir" : "Images/Fx/histoInterface/voletBlanc";
    DrawPicture(Rect::Around(centre, kBandSize), Texture::Load(band));
    if (!m_Eqt || !m_ShowEqt) return false;

    DrawRow(*m_Eqt, m_Zoom, LineOrigin(centre));
    DrawPicture(BadgeRect(centre, kMarkLeft), m_TxtResult);
    const Texture* arrow = Texture::Load("Images/Fx/histoInterface/retourHisto");
    const GUIStyle frameless;
    return m_AllowRedo && GUI::Button(gui::GUIUtility::AdaptToScreenRect(ReturnButtonRect(centre)), arrow, frameless);
}

}  // namespace board
