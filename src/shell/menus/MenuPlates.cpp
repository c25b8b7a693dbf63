/*
 * Lays out paper plates around a given centre, with lengths scaled by Unit(). DrawPlate measures
 * both texts first, since the plate has to be drawn before the words that lie on it. DrawStarTotal
 * calls it with a count alone and then adds the avatar.
 */
#include "shell/menus/MenuPlates.h"

#include <string>

#include "engine/imgui/GUI.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/FontManager.h"
#include "shell/menus/SceneArt.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

constexpr int kFontSize = 2;

// In units of a screen 768 high.
constexpr Vector2 kPadding{22, 10};
constexpr float kLip = 6;
constexpr float kCorner = 28;
constexpr float kStarGap = 8;
constexpr float kBottomRow = 56;
constexpr float kAvatar = 76;
constexpr float kToAvatar = 100;

}  // namespace

void DrawPlate(Vector2 center, std::string_view caption, std::string_view stars) {
    const GUIStyle style{.font = FontManager::GetFontTitle(kFontSize).font, .textColor = kInk};
    const Vector2 captionSize = caption.empty() ? Vector2{} : style.CalcSize(caption);
    const Vector2 countSize = stars.empty() ? Vector2{} : style.CalcSize(stars);
    // The star is a square as high as the count's line, followed by the gap.
    const float starWidth = stars.empty() ? 0 : countSize.y + kStarGap * Unit();
    const Vector2 content{std::max(captionSize.x, starWidth + countSize.x), captionSize.y + countSize.y};

    Rect plate = Rect::Around(center, content + kPadding * (2 * Unit()));
    // Added after centring, so the plate grows only at its bottom and the words stay centred on
    // the part above the lip.
    plate.height += kLip * Unit();
    GUI::DrawTextureSliced(plate, Texture::Load("Scenes/Menus/Plate"), RectOffset::All(kCorner), Unit());

    const float top = center.y - content.y / 2;
    GUI::Label(Rect::At({center.x - captionSize.x / 2, top}, captionSize), caption, style);
    if (!stars.empty()) {
        const Vector2 corner{center.x - (starWidth + countSize.x) / 2, top + captionSize.y};
        GUI::DrawTexture(Rect::At(corner, {countSize.y, countSize.y}), Texture::Load("Images/MenuWin2/etoile"),
                         ScaleMode::ScaleToFit);
        GUI::Label(Rect::At(corner + Vector2{starWidth, 0}, countSize), stars, style);
    }
}

void DrawStarTotal(int stars, const Texture* avatar) {
    const Vector2 window = GUIUtility::DeviceSize();
    const Vector2 center{window.x * 5 / 6, BottomRowY()};
    DrawPlate(center, {}, std::to_string(stars));
    if (!avatar) return;
    // On a narrow screen there is only room above.
    const float side = kAvatar * Unit();
    // The avatar reaches 138 units right of the centre, where a sixth of the window is left. With
    // Unit() at 1, a window 1024 wide has room (853 + 138 = 991), one 768 wide has not (640 + 138
    // = 778).
    const bool fits = center.x + (kToAvatar + kAvatar / 2) * Unit() < window.x;
    const Vector2 place = center + (fits ? Vector2{kToAvatar, 0} : Vector2{0, -kToAvatar}) * Unit();
    GUI::DrawTexture(Rect::Around(place, {side, side}), avatar, ScaleMode::ScaleToFit);
}

float BottomRowY() {
    return GUIUtility::DeviceSize().y - kBottomRow * Unit();
}

}  // namespace shell
