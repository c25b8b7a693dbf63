#pragma once

#include "engine/core/Geometry.h"
#include "equation/catalogue/CardType.h"

namespace equation {

// Draws the dot between two factors and the bar of a fraction, in the art that goes with the level's style.
// Until a style is chosen it has no art, and the two questions answer false.
// Rectangles are in reference units.
class CardMultiplicationDivisionUtility {
public:
    // Which of the two factors the dot is measured from.
    enum class From { Left, Right };

    // Room for the bar between numerator and denominator.
    static constexpr float InterBarre = 12;

    static void ChooseMultAndDivTexture(CardType style);
    static void ResetButtonMult();

    static bool CanDrawMultiplyBouton();
    static bool CanDrawDivisionBar();

    // Answers where the dot went.
    static engine::Rect DrawMultiplyBoutonBetween(const engine::Rect& left, const engine::Rect& right,
                                                  engine::Vector2 zoom, From from = From::Right);
    static void DrawDivisionBarBetween(const engine::Rect& numerator, const engine::Rect& denominator,
                                       engine::Vector2 zoom);
};

}  // namespace equation
