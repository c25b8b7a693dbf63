#include "framework/views/SpinnerView.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "framework/views/CanvasGroupViewAnimator.h"
#include "framework/views/Spinner.h"

namespace framework {

using namespace engine;
using namespace engine::ui;

// clang-format off
Node SpinnerView::Tree() {
    return Layer("Busy", depth::kSpinner, {
        Stack("Backdrop").Plate({"Kit/Backdrop"}),
        Embed<Spinner>("Ring"),
    }).With<CanvasGroupViewAnimator>(0.2f, Easing::QuadEaseOut);
}
// clang-format on

void SpinnerView::SetVisible(bool visible, const void* source) {
    if (!visible) {
        std::erase(m_Sources, source);
    } else if (std::ranges::count(m_Sources, source) == 0) {
        m_Sources.push_back(source);
    }
    if (visible || m_Sources.empty()) SetVisible(visible);
}

}  // namespace framework
