/*
 * Places and draws one entry of a seven-column grid. Place turns a part's rectangle, given in
 * reference units from the entry's corner, into device pixels; the tap area, the lock and the
 * pictures all go through it, so they stay aligned when the grid shrinks. The result depends on
 * the number of entries, so tapping and drawing have to be given the same number. Draw layers the
 * parts from back to front, starting with the tile.
 */
#include "shell/menus/OneSkelk.h"

#include <algorithm>

#include "engine/imgui/GUI.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/FontManager.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

// The more entries, the tighter the rows.
struct Grid {
    int mostEntries;
    float rowStep;
};
// Ordered by rising limit, since Place takes the first one that is large enough. The last limit
// admits any count, so the search always finds one.
constexpr Grid kGrids[] = {{30, 110}, {49, 100}, {std::numeric_limits<int>::max(), 90}};
constexpr int kColumns = 7;
constexpr float kColumnStep = 110;
// In shares of the screen's height: the middle of the background's clearing, and what a grid may take of it.
constexpr float kClearingMiddle = 0.41f;
constexpr float kClearingHeight = 0.62f;

// In reference units from the entry's place in the grid.
constexpr Rect kTap{-10, -10, 100, 100};
constexpr Rect kTile{-10, -10, 100, 104};
constexpr Rect kCreature{0, -6, 80, 80};
constexpr Rect kNumber{-4, -7, 24, 24};
constexpr Rect kHint{64, -16, 32, 32};
constexpr Rect kLock{52, 48, 36, 36};
constexpr Rect kGateStar{20, 52, 36, 36};
constexpr Vector2 kStarsMiddle{40, 73};
constexpr float kStarSize = 24;

constexpr Color kInk = Color::FromHex(0x272a52);
constexpr Color kMoon = Color::FromHex(0xc8d3ff);
constexpr Color kSilhouette{0, 0, 0, 0.5f};
constexpr Color kStarNotEarned = Color{0.15f, 0.2f, 1, 0.22f};

// The grid lies in the middle of the clearing, and shrinks where that is too low for it.
Rect Place(const Rect& part, int index, int entries) {
    const Grid& grid = *std::ranges::find_if(kGrids, [&](const Grid& grid) { return entries <= grid.mostEntries; });
    const auto offsetOf = [&](int column, int row) { return Vector2{kColumnStep * column, grid.rowStep * row}; };
    // Always seven columns wide, however few the entries. With 30 entries the last row is 29 / 7 =
    // 4, so the height is 104 + 4 * 110 = 544.
    const Rect whole = Rect::At(kTile.Position(), kTile.Size() + offsetOf(kColumns - 1, (entries - 1) / kColumns));

    const Vector2 screen = GUIUtility::IpadScreen();
    const Vector2 middle = Scale(screen, {0.5f, kClearingMiddle});
    // Only the height limits the zoom, and it never enlarges. On a screen 768 high the grid may
    // take 476, so a height of 544 gives about 0.875.
    const float zoom = std::min(1.0f, kClearingHeight * screen.y / whole.height);
    // Measured from the grid's middle, so that one factor shrinks tiles and gaps alike.
    const Vector2 corner = part.Position() + offsetOf(index % kColumns, index / kColumns) - whole.Center();
    return GUIUtility::AdaptToScreenRect(Rect::At(middle + corner * zoom, part.Size() * zoom));
}

void DrawPicture(const Rect& rect, const Texture* picture, Color tint = Color::White()) {
    const GUIScope scope(tint);
    GUI::DrawTexture(rect, picture, ScaleMode::ScaleToFit);
}

void DrawNumber(const Rect& rect, int number, Color color, float pixelsPerUnit) {
    GUI::Label(rect, std::to_string(number),
               {.font = FontManager::GetFontTitle(1).font,
                .fontSize = RoundToInt(17 * pixelsPerUnit),
                .textColor = color,
                .alignment = TextAnchor::MiddleCenter});
}

}  // namespace

Rect OneSkelk::TapRect(int entries) const {
    return Place(kTap, index, entries);
}

Rect OneSkelk::LockRect(int entries) const {
    return Place(kLock, index, entries);
}

void OneSkelk::Draw(int entries, Gate gate) const {
    const auto at = [&](const Rect& part) { return Place(part, index, entries); };
    // Zoom and device scale in one factor, for the font size, which no rectangle carries.
    const float pixelsPerUnit = at(kTile).width / kTile.width;
    const char* const tile = IsWon()    ? "Scenes/ScMenuLevel/Won"
                             : IsOpen() ? "Scenes/ScMenuLevel/Open"
                                        : "Scenes/ScMenuLevel/Locked";
    GUI::DrawTexture(at(kTile), Texture::Load(tile));
    DrawPicture(at(kCreature), SkelkTex, IsOpen() ? Color::White() : kSilhouette);
    DrawNumber(at(kNumber), index + 1, IsOpen() ? kInk : kMoon, pixelsPerUnit);

    for (int star = 0; IsWon() && star < m_MaxNbStars; ++star) {
        // Centres the row of stars: three stand at -24, 0 and 24 from the middle, two at -12 and
        // 12.
        const Vector2 middle = kStarsMiddle + Vector2{(star - (m_MaxNbStars - 1) / 2.0f) * kStarSize, 0};
        DrawPicture(at(Rect::Around(middle, {kStarSize, kStarSize})), Texture::Load("Images/MenuWin2/etoile"),
                    star < status.stars ? Color::White() : kStarNotEarned);
    }
    if (m_HasTutorial) {
        DrawPicture(at(kHint), Texture::Load("Images/Fx/BTN05"));
    }
    if (!IsOpen()) {
        DrawPicture(at(kLock), Texture::Load("Images/fond/kadna"));
    }
    // Does not depend on the lock state: an open entry that needs stars has it too, until it is
    // won. On a locked entry it is drawn over the plain lock, which has the same rectangle.
    if (IsGated() && gate == Gate::Shown) {
        DrawPicture(at(kLock), Texture::Load("Images/Fx/cadenas"));
        DrawPicture(at(kGateStar), Texture::Load("Images/Fx/rate_star"));
        DrawNumber(at(kGateStar), m_NbrStarsRequired, kInk, pixelsPerUnit);
    }
}

}  // namespace shell
