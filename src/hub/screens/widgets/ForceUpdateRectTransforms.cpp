#include "hub/screens/widgets/ForceUpdateRectTransforms.h"

#include <algorithm>
#include <utility>

namespace hub {

using namespace engine;

void ForceUpdateRectTransforms::ForceUpdateOnNextLateUpdate(std::function<void()> whenDone) {
    onComplete = std::move(whenDone);
    waitingForLateUpdate = true;
}

void ForceUpdateRectTransforms::LateUpdate() {
    if (!std::exchange(waitingForLateUpdate, false)) return;
    ForceUpdate();
    // A copy, since it may ask again.
    if (const auto whenDone = onComplete) whenDone();
}

// Those that lie deepest come first. All rectangles of a canvas are laid out together, so after the first of a pass
// the others find nothing to do, unless a widget has changed something meanwhile.
void ForceUpdateRectTransforms::ForceUpdate() {
    CanvasRect& own = CanvasRect::Of(Object());
    for (int pass = 0; pass < iterations; ++pass) {
        own.InvalidateLayout();
        Rects rects = GetAllDescendentsOrderedByNumberOfAncestors(own);
        std::ranges::reverse(rects);
        for (CanvasRect* rect : rects) rect->LayOutNow();
    }
}

ForceUpdateRectTransforms::Rects ForceUpdateRectTransforms::GetAllDescendentsOrderedByNumberOfAncestors(
    const CanvasRect& parent) {
    Rects all;
    for (Rects generation = GetChildren(parent); !generation.empty();) {
        all.insert(all.end(), generation.begin(), generation.end());
        Rects next;
        for (const CanvasRect* rect : generation) std::ranges::copy(GetChildren(*rect), std::back_inserter(next));
        generation = std::move(next);
    }
    return all;
}

ForceUpdateRectTransforms::Rects ForceUpdateRectTransforms::GetChildren(const CanvasRect& parent) {
    Rects children;
    for (const SceneObject* child : parent.Object().Children()) {
        if (auto* const rect = child->GetComponent<CanvasRect>()) children.push_back(rect);
    }
    return children;
}

bool ForceUpdateRectTransforms::HasChildren(const Rects& rects) {
    return std::ranges::any_of(rects, [](const CanvasRect* rect) { return !GetChildren(*rect).empty(); });
}

}  // namespace hub
