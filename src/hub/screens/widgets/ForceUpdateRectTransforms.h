#pragma once

#include <functional>
#include <vector>

#include "engine/canvas/CanvasRect.h"

namespace hub {

// Lays out all that is below its object once more at the end of a frame, for who has just filled it and wants to go on
// with its final sizes. It does nothing unless it is asked. No screen of ours has to.
class ForceUpdateRectTransforms : public engine::Component {
public:
    using Rects = std::vector<engine::CanvasRect*>;

    // `onComplete` may be none. It replaces that of an earlier request.
    void ForceUpdateOnNextLateUpdate(std::function<void()> onComplete = {});
    void ForceUpdate();

    // Generation by generation, without the parent.
    static Rects GetAllDescendentsOrderedByNumberOfAncestors(const engine::CanvasRect& parent);
    static Rects GetChildren(const engine::CanvasRect& parent);
    static bool HasChildren(const Rects& rects);

    int iterations = 3;

private:
    void LateUpdate() override;

    bool waitingForLateUpdate = false;
    std::function<void()> onComplete;
};

}  // namespace hub
