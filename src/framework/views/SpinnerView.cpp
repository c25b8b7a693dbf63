#include "framework/views/SpinnerView.h"

#include <algorithm>

#include "framework/kit/Kit.h"
#include "framework/views/Spinner.h"

namespace framework {

using namespace engine;
using namespace kit;

// clang-format off
Node SpinnerView::Tree() {
    return ScreenLayer("Busy", {
        Backdrop("Backdrop"),
        Embed<Spinner>("Ring"),
    }).Set<Canvas>([](Canvas& canvas) { canvas.SetDepth(depth::kSpinner); });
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

Subscription SpinnerView::ShowFor(const void* source) {
    SetVisible(true, source);
    return Subscription([view = Ref(*this), source] {
        if (view) view->SetVisible(false, source);
    });
}

}  // namespace framework
