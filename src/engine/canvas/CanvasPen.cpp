/*
 * Applies a pen to what is drawn and to what is touched. Draw adds the transform, alpha and clip
 * to a command and drops what could not be seen, while Covers tests a point against the same box,
 * transform and clip. ClipTo can only narrow the clip, so a child never shows more than its
 * parents allow.
 */
#include "engine/canvas/CanvasPen.h"

#include "engine/graphics/Display.h"
#include "engine/graphics/Screen.h"

namespace engine {

// The point is taken back through the transform and compared with the untransformed box, so the
// corners around a turned rectangle do not count as hit.
bool CanvasPen::Covers(Vector2 point) const {
    // A transform that has shrunk to nothing has no inverse, but empty bounds.
    return Bounds().Contains(point) && box.Contains(transform.Inverse().Apply(point)) &&
           (!clip || clip->Contains(point));
}

void CanvasPen::Draw(DrawCommand command) const {
    if (command.kind == DrawCommand::Kind::Mesh) {
        // The painter takes a mesh's corners as they are.
        for (ScreenVertex& corner : command.triangles) corner.position = transform.Apply(corner.position);
        command.SetTriangles(std::move(command.triangles));
    } else {
        command.transform = transform;
    }
    command.color.a *= alpha;
    if (command.color.a <= 0 || (clip && !clip->Overlaps(command.Bounds()))) return;
    // A command that brings its own clip keeps it.
    if (!command.clip) command.clip = clip;
    Display::CurrentFrame().Add(std::move(command));
}

void CanvasPen::ClipTo(const Rect& onScreen) {
    const Rect outer = clip.value_or(onScreen);
    const Vector2 min{std::max(outer.x, onScreen.x), std::max(outer.y, onScreen.y)};
    const Vector2 max{std::min(outer.XMax(), onScreen.XMax()), std::min(outer.YMax(), onScreen.YMax())};
    // Areas that do not meet give an empty clip, not a negative one: 0 to 100 and 150 to 200
    // become 150 to 150.
    clip = Rect::Between(min, {std::max(min.x, max.x), std::max(min.y, max.y)});
}

Vector2 FlipY(Vector2 onScreen) {
    return {onScreen.x, Screen::Size().y - onScreen.y};
}

}  // namespace engine
