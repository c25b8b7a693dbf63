/*
 * Puts tinted copies of an object's draw commands in front of the commands themselves, so that the
 * originals are painted over their shadow.
 */
#include "engine/canvas/DropShadow.h"

#include "engine/canvas/CanvasRect.h"

namespace engine {

void DropShadow::Rewrite(std::vector<DrawCommand>& commands, const CanvasPen& pen) {
    if (iterations <= 0) return;
    const Vector2 share = CanvasRect::Of(Object()).GetPlacement().pivot;
    // The pivot counts from the bottom and the box from the top, hence 1 - y.
    const Vector2 pivot = pen.box.Position() + Scale(pen.box.Size(), {share.x, 1 - share.y});
    const Vector2 distance = Vector2{shadowDistance.x, -shadowDistance.y} * pen.pixelsPerUnit;
    // Whole steps of 255 are shared out: an alpha of 0.5 over 5 layers gives each 25 / 255.
    const float alpha = static_cast<float>(RoundToInt(shadowColor.a * 255) / iterations) / 255;

    std::vector<DrawCommand> layers;
    for (int layer = 0; layer < iterations; ++layer) {
        // With 5 layers t runs from 0 to 0.8, so the full distance is not reached.
        const float t = static_cast<float>(layer) / static_cast<float>(iterations);
        const Transform2D away = Transform2D::Translation(distance * t) *
                                 Transform2D::Scaling(Vector2{1, 1} + shadowSpread * (t / 100), pivot);
        for (DrawCommand copy : commands) {
            copy.transform = copy.transform * away;
            copy.color = shadowColor.WithAlpha(alpha * pen.alpha);
            layers.push_back(std::move(copy));
        }
    }
    commands.insert(commands.begin(), layers.begin(), layers.end());
}

}  // namespace engine
