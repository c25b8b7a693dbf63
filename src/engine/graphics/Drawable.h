#pragma once

#include <vector>

namespace engine {

class Camera;
class DrawList;

// What a component also is when cameras can see it.
// While the component runs it is drawn every frame, by the oldest camera that sees its object's layer.
// One number orders all of them, whichever camera draws them; among equals the older comes first.
class Drawable {
public:
    static void DrawAll(DrawList& list);
    static void DrawSeenBy(const std::vector<const Camera*>& cameras, DrawList& list);

    // Lower is drawn first.
    virtual int RenderQueue() const = 0;
    virtual void Draw(const Camera& camera, DrawList& list) const = 0;

protected:
    ~Drawable() = default;
};

}  // namespace engine
