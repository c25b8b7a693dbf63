#pragma once

#include "engine/canvas/Widget.h"
#include "engine/core/Color.h"

namespace engine {

// A soft shadow under what its object draws: faint copies, each a little further off and a little larger.
// Every layer is painted, so keep it for small things. No screen of today has one.
class DropShadow : public Component, public IDrawEffect {
public:
    Color EffectColor() const { return shadowColor; }
    Vector2 EffectDistance() const { return shadowDistance; }
    bool UseGraphicAlpha() const { return mUseGraphicAlpha; }
    int Iterations() const { return iterations; }
    Vector2 ShadowSpread() const { return shadowSpread; }

    void SetEffectColor(Color color) { shadowColor = color; }
    // Canvas units, y up.
    void SetEffectDistance(Vector2 distance) { shadowDistance = distance; }
    // Only kept: the shadow is as strong under a faint picture as under a solid one.
    void SetUseGraphicAlpha(bool use) { mUseGraphicAlpha = use; }
    void SetIterations(int layers) { iterations = layers; }
    // In percent, about the pivot.
    void SetShadowSpread(Vector2 spread) { shadowSpread = spread; }

    void Rewrite(std::vector<DrawCommand>& commands, const CanvasPen& pen) override;

private:
    Color shadowColor{0, 0, 0, 0.5f};
    Vector2 shadowDistance{1, -1};
    bool mUseGraphicAlpha = true;
    int iterations = 5;
    Vector2 shadowSpread{1, 1};
};

}  // namespace engine
