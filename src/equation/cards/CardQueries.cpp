/*
 * Answers questions about cards from what they already hold, without changing them, and keeps no
 * state between calls. Rectangles come from the last layout, so that has to run first. Only
 * AvoidWhiteAlpha changes anything, and that is a texture.
 */
#include "equation/cards/CardQueries.h"

#include <algorithm>

#include "engine/graphics/Texture.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"

namespace equation {

using namespace engine;

// The margin comes off before the zoom is applied: width 100, margin 28 and zoom 0.5 give 36.
float GetLocalWidth(const Card& card) {
    return card.m_ZL2.x * (card.m_WL2.width - static_cast<float>(card.m_DecalCardX));
}

float GetLocalHeight(const Card& card) {
    return card.m_ZL2.y * (card.m_WL2.height - static_cast<float>(card.m_DecalCardY));
}

bool IsSameCardType(const Card& first, const Card& second) {
    return first.m_CardType == second.m_CardType;
}

std::vector<Rect> GetLRectVisible2(const CardGroup& group) {
    std::vector<Rect> places;
    for (const Card* child : group.GetLCardInGroup()) {
        if (const auto* inner = As<CardGroup>(child)) {
            std::ranges::copy(GetLRectVisible2(*inner), std::back_inserter(places));
        }
        // Reached for groups too, once their contents are listed: a+b/c gives a, b, c, then the
        // product. The group passed in isn't listed itself.
        places.push_back(child->m_WG2);
    }
    return places;
}

std::array<CardList, 2> ComputeLNumDen(const CardGroupMult& product) {
    return {product.Factors(kNumerator), product.Factors(kDenominator)};
}

// Both rows are tried, so in a b / c both a and c count. An empty row is skipped because front()
// needs an element.
bool CardIsOnTheLeft(const CardGroupMult& product, const Card* card) {
    return std::ranges::any_of(ComputeLNumDen(product),
                               [card](const CardList& row) { return !row.empty() && row.front() == card; });
}

CardGroupMult* FindGroupMultOnLeftSide(const CardLine& line) {
    for (Card* term : line.Sides()[0]->GetLCardInGroup()) {
        if (auto* product = As<CardGroupMult>(term)) return product;
    }
    return nullptr;
}

const Texture* GetLineTexture() {
    return Texture::Load("Vide");
}

void AvoidWhiteAlpha(const Texture* picture) {
    if (!picture) return;
    Image pixels = picture->Pixels();
    // The top byte is the alpha: 0x00FFFFFF becomes 0, while 0x01FFFFFF stays as it is.
    std::ranges::replace_if(
        pixels.Pixels(), [](std::uint32_t pixel) { return pixel >> 24 == 0; }, 0u);
    Texture::Replace(picture, std::move(pixels));
}

}  // namespace equation
