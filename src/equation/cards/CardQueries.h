#pragma once

#include <array>
#include <vector>

#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"

namespace engine {
class Texture;
}

// Questions about cards for tools; playing needs none of them. No tool of today asks them either.
namespace equation {

// Without the picture's margin, in the parent's units.
float GetLocalWidth(const Card& card);
float GetLocalHeight(const Card& card);
bool IsSameCardType(const Card& first, const Card& second);

// The place of every card below the group, each group after what it holds.
std::vector<engine::Rect> GetLRectVisible2(const CardGroup& group);

// The factors above the bar, and those below it.
std::array<CardList, 2> ComputeLNumDen(const CardGroupMult& product);
// Whether the card is the first of its row.
bool CardIsOnTheLeft(const CardGroupMult& product, const Card* card);
// The first term of the left side that is a product, or none.
CardGroupMult* FindGroupMultOnLeftSide(const CardLine& line);

// A plain picture to stretch into a line.
const engine::Texture* GetLineTexture();
// Makes the unseen pixels of a picture that was made at run time black.
void AvoidWhiteAlpha(const engine::Texture* picture);

}  // namespace equation
