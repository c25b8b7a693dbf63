/*
 * Passes a view's own visibility change on to other views: once started, the handler gives
 * included views the same value and excluded ones the opposite.
 */
#include "framework/views/ViewCompositor.h"

#include <utility>

namespace framework {

using namespace engine;

namespace {

void Compose(ViewCompositor::ViewComposite& part, bool compositorVisible, bool wanted) {
    if (!part.view) return;
    if (part.mode == ViewCompositor::ViewComposite::Mode::ForceState) {
        part.view->SetVisible(wanted);
    } else if (compositorVisible) {
        part.remembered = part.view->Visible();
        part.view->SetVisible(wanted);
    } else if (const auto earlier = std::exchange(part.remembered, std::nullopt)) {
        // The exchange has emptied the memory, so a second hide in a row leaves the view alone.
        part.view->SetVisible(*earlier);
    }
}

}  // namespace

Routine ViewCompositor::SetVisibleAnimation(bool visible) {
    if (m_Initialized) {
        for (ViewComposite& part : includes) Compose(part, visible, visible);
        for (ViewComposite& part : excludes) Compose(part, visible, !visible);
    }
    co_yield NextStep{};
}

}  // namespace framework
