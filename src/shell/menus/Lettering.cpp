/*
 * Converts spots, given as an anchor in shares of the window plus an offset in units with y up,
 * into device rectangles, and draws pictures and words centred on them. Text is measured with the
 * style that StyleFor has already shrunk to fit, so the measured and the drawn size agree.
 */
#include "shell/menus/Lettering.h"

#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/FontManager.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

// In shares of the lettering's size.
constexpr float kStarSize = 1.3f;
constexpr float kStarGap = 0.25f;

GUIStyle StyleFor(std::string_view text, const Lettering& lettering) {
    const auto type = lettering.face == FontFace::Title ? FontManager::Type::Title : FontManager::Type::Tuto;
    GUIStyle style{.font = FontManager::GetFont(type, 0).font,
                   .fontSize = std::max(1, RoundToInt(lettering.size * Unit())),
                   .textColor = lettering.color,
                   .alignment = TextAnchor::MiddleCenter};
    // With Unit() at 1, a text 1250 wide against a fit of 1000 gets a share of 0.8, so font size
    // 40 becomes 32. Truncating keeps rounding from widening it again.
    if (const float share = DivideOr(lettering.fit * Unit(), style.CalcSize(text).x, 1); share < 1) {
        style.fontSize = std::max(1, TruncateToInt(static_cast<float>(style.fontSize) * share));
    }
    return style;
}

}  // namespace

Rect RectOf(const Spot& spot) {
    const Vector2 middle = Scale(spot.anchor, GUIUtility::DeviceSize()) + spot.offset * Unit();
    return Rect::Around(GUIUtility::FlipY(middle), spot.size * Unit());
}

void DrawPicture(const Spot& spot, std::string_view path) {
    const Texture* const picture = Texture::Load(path);
    // A spot without a size takes the picture's own; the centre from RectOf holds either way.
    const Vector2 size = spot.size == Vector2{} ? SizeOf(picture) : spot.size;
    GUI::DrawTexture(Rect::Around(RectOf(spot).Center(), size * Unit()), picture);
}

void DrawWords(const Spot& spot, std::string_view text, const Lettering& lettering) {
    const GUIStyle style = StyleFor(text, lettering);
    GUI::Label(Rect::Around(RectOf(spot).Center(), style.CalcSize(text)), text, style);
}

void DrawStarCount(const Spot& spot, std::string_view count, const Lettering& lettering) {
    const float star = kStarSize * lettering.size;
    const float gap = kStarGap * lettering.size;
    // Back in units, since RectOf multiplies offsets by Unit() again.
    const float words = StyleFor(count, lettering).CalcSize(count).x / Unit();
    // With size 40 and words 38 wide, the star is 52 and the gap 10: the words move left by 31 and
    // the star right by 24, so the pair spans -50 to 50.
    DrawWords({spot.anchor, spot.offset - Vector2{(gap + star) / 2, 0}}, count, lettering);
    GUI::DrawTexture(RectOf({spot.anchor, spot.offset + Vector2{(words + gap) / 2, 0}, 0, {star, star}}),
                     Texture::Load("Images/MenuWin2/etoile"), ScaleMode::ScaleToFit);
}

}  // namespace shell
