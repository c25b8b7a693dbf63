#include "shell/menus/OneSkelk.h"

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
    float top;
    float rowStep;
};
constexpr Grid kGrids[] = {{30, 100, 110}, {49, 90, 100}, {std::numeric_limits<int>::max(), 40, 90}};
constexpr int kColumns = 7;
constexpr float kLeft = 142;
constexpr float kColumnStep = 110;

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

Rect Place(const Rect& part, int index, int entries) {
    const Grid& grid = *std::ranges::find_if(kGrids, [&](const Grid& grid) { return entries <= grid.mostEntries; });
    const int row = index / kColumns;
    return GUIUtility::AdaptToScreenRect(part.Moved(
        {kLeft + kColumnStep * (index % kColumns), grid.top * GUIUtility::GetScreenRefRatio() + grid.rowStep * row}));
}

void DrawPicture(const Rect& rect, const Texture* picture, Color tint = Color::White()) {
    const GUIScope scope(tint);
    GUI::DrawTexture(rect, picture, ScaleMode::ScaleToFit);
}

void DrawNumber(const Rect& rect, int number, Color color) {
    GUI::Label(rect, std::to_string(number),
               {.font = FontManager::GetFontTitle(1).font,
                .fontSize = RoundToInt(17 * GUIUtility::AdaptScreenWidthFactor()),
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
    const char* const tile = IsWon()    ? "Scenes/ScMenuLevel/Won"
                             : IsOpen() ? "Scenes/ScMenuLevel/Open"
                                        : "Scenes/ScMenuLevel/Locked";
    GUI::DrawTexture(at(kTile), Texture::Load(tile));
    DrawPicture(at(kCreature), SkelkTex, IsOpen() ? Color::White() : kSilhouette);
    DrawNumber(at(kNumber), index + 1, IsOpen() ? kInk : kMoon);

    for (int star = 0; IsWon() && star < m_MaxNbStars; ++star) {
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
    if (IsGated() && gate == Gate::Shown) {
        DrawPicture(at(kLock), Texture::Load("Images/Fx/cadenas"));
        DrawPicture(at(kGateStar), Texture::Load("Images/Fx/rate_star"));
        DrawNumber(at(kGateStar), m_NbrStarsRequired, kInk);
    }
}

}  // namespace shell
