/*
 * Draws the dot of a product and the bar of a fraction from one shared set of four pictures.
 * Choosing a style fills the set and has to come before drawing; until then the drawing methods
 * return without drawing. The dot and the bar are tested separately, so one can be off while the
 * other still shows. Positions are worked out in reference units and turned into device pixels
 * only when a picture is drawn.
 */
#include "equation/catalogue/CardMultiplicationDivisionUtility.h"

#include <algorithm>
#include <cmath>

#include "engine/core/StaticReset.h"
#include "engine/graphics/Texture.h"
#include "equation/catalogue/DrawPicture.h"

namespace equation {

using namespace engine;

namespace {

struct Art {
    const Texture* dot = nullptr;
    const Texture* barLeft = nullptr;
    const Texture* barMiddle = nullptr;
    const Texture* barRight = nullptr;
};

// From the middle of the seam between two factors to the dot's corner: so far to the left, so far down.
constexpr Vector2 kDotOffset{13, -13};

Art art;

const StaticReset reset{[] { art = {}; }};

// Its ends go on whole pixels, or a hairline would show where two pieces meet.
void DrawBarPiece(const Rect& reference, const Texture* piece) {
    const Rect device = gui::GUIUtility::AdaptToScreenRect(reference);
    // Both edges are rounded, not the width: a piece from 10.4 to 15.6 becomes 10 to 16, and its
    // neighbour starting at 15.6 also starts at 16.
    const float left = std::round(device.x);
    GUI::DrawTexture({left, device.y, std::round(device.XMax()) - left, device.height}, piece);
}

}  // namespace

void CardMultiplicationDivisionUtility::ChooseMultAndDivTexture(CardType style) {
    if (style == CardType::Transparent) {
        art = {Texture::Load("Images/Fx/MultDivT/CT04"), Texture::Load("Images/Fx/MultDivT/BarreLeft_t"),
               Texture::Load("Images/Fx/MultDivT/BarreMiddle_t"), Texture::Load("Images/Fx/MultDivT/BarreRight_t")};
    } else {
        art = {Texture::Load("Images/Fx/MultDiv/PntMult"), Texture::Load("Images/Fx/MultDiv/BarreLeft"),
               Texture::Load("Images/Fx/MultDiv/BarreMiddle"), Texture::Load("Images/Fx/MultDiv/BarreRight")};
    }
}

// Only the dot goes; the three bar pieces stay, so fractions keep their bar.
void CardMultiplicationDivisionUtility::ResetButtonMult() {
    art.dot = nullptr;
}

bool CardMultiplicationDivisionUtility::CanDrawMultiplyBouton() {
    return art.dot != nullptr;
}

bool CardMultiplicationDivisionUtility::CanDrawDivisionBar() {
    return art.barLeft && art.barMiddle && art.barRight;
}

Rect CardMultiplicationDivisionUtility::DrawMultiplyBoutonBetween(const Rect& left, const Rect& right, Vector2 zoom,
                                                                  From from) {
    if (!CanDrawMultiplyBouton()) return {};
    // With zoom 1, a right factor at x 200 puts the dot's left edge at 187. Measured from a left
    // factor at x 100 that is 80 wide, it is 100 + 67 = 167.
    const float x =
        from == From::Right ? right.x - zoom.x * kDotOffset.x : left.x + zoom.x * (left.width - kDotOffset.x);
    const Rect dot = Rect::At({x, left.Center().y + zoom.y * kDotOffset.y}, Scale(zoom, art.dot->Size()));
    DrawPicture(dot, art.dot);
    return dot;
}

void CardMultiplicationDivisionUtility::DrawDivisionBarBetween(const Rect& numerator, const Rect& denominator,
                                                               Vector2 zoom) {
    if (!CanDrawDivisionBar()) return;
    // The bar spans the wider of the two and hangs from the numerator's lower edge. With a
    // numerator from 100 to 180, a denominator from 90 to 200 and ends 20 wide, the pieces cover
    // 90 to 110, 110 to 180 and 180 to 200.
    const Rect leftEnd =
        Rect::At({std::min(numerator.x, denominator.x), numerator.YMax()}, Scale(zoom, art.barLeft->Size()));
    const float rightWidth = zoom.x * art.barRight->Size().x;
    const Rect rightEnd{std::max(numerator.XMax(), denominator.XMax()) - rightWidth, leftEnd.y, rightWidth,
                        leftEnd.height};
    const Rect middle{leftEnd.XMax(), leftEnd.y, rightEnd.x - leftEnd.XMax(), leftEnd.height};

    DrawBarPiece(leftEnd, art.barLeft);
    DrawBarPiece(rightEnd, art.barRight);
    // On a very narrow fraction the ends touch or overlap, which leaves the middle a width of zero
    // or less.
    if (middle.width > 0) DrawBarPiece(middle, art.barMiddle);
}

}  // namespace equation
