#include "framework/views/Spinner.h"

#include "engine/core/Time.h"

namespace framework {

using namespace engine;
using namespace engine::ui;

namespace {

Node Card(std::string name, std::string picture, Vector2 corner) {
    constexpr float kShare = 0.44f;
    const Vector2 low = corner * (1 - kShare);
    return Icon(std::move(name), std::move(picture)).Set<CanvasRect>([low](CanvasRect& rect) {
        rect.SetAnchors(low, low + Vector2{kShare, kShare});
    });
}

}  // namespace

// clang-format off
Node Spinner::Tree() {
    return Stack("Spinner", {
        Card("Day", "Kit/Busy1", kTopLeft).Into(items),
        Card("Night", "Kit/Busy2", kTopRight).Into(items),
        Card("Gold", "Kit/Busy3", kBottomRight).Into(items),
        Card("Dusk", "Kit/Busy4", kBottomLeft).Into(items),
    }).At(kCenter).Size(144, 144);
}
// clang-format on

Routine Spinner::PlayCoroutine() {
    do {
        // A move that nobody sees would still have the whole screen laid out in every frame.
        while (!CanvasRect::Of(Object()).IsShown()) co_yield NextStep{};
        if (!m_Slots.empty()) m_Iteration = (m_Iteration + 1) % m_Slots.size();
        for (std::size_t k = 0; k < m_Slots.size(); ++k) {
            StartRoutine(AnimateItem(items.at(k), (k + m_Iteration) % m_Slots.size()));
        }
        co_yield WaitForSeconds{duration + pause};
    } while (loop);
}

Routine Spinner::AnimateItem(Ref<CanvasRect> item, std::size_t slot) {
    if (!item) co_return;
    const Slot from{item->AnchorMin(), item->AnchorMax()};
    const Slot to = m_Slots.at(slot);
    for (float elapsed = 0, progress = 0; item && progress < 1;) {
        elapsed += Time::DeltaTime();
        progress = Clamp01(DivideOr(elapsed, duration, 1));
        const float way = Clamp01(Interpolation::Interpol(ease, progress, 0, 1, 1));
        item->SetAnchors(from.anchorMin + (to.anchorMin - from.anchorMin) * way,
                         from.anchorMax + (to.anchorMax - from.anchorMax) * way);
        co_yield NextStep{};
    }
}

void Spinner::OnCreate() {
    for (const Ref<CanvasRect>& item : items) m_Slots.push_back({item->AnchorMin(), item->AnchorMax()});
}

}  // namespace framework
