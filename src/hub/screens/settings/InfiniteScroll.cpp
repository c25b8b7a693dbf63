#include "hub/screens/settings/InfiniteScroll.h"

#include "engine/tasks/Waits.h"

namespace hub {

using namespace engine;
using namespace engine::ui;

Node InfiniteScroll::Strip(std::string name, float gap, float uprightGap, Nodes items, float speed) {
    Node row = Row("Items", {.gap = gap, .align = kBottomLeft}, items).Or(Upright().Gap(uprightGap));
    return Scroll(std::move(name), std::move(row), Axis::Horizontal)
        .Set<ScrollView>([](ScrollView& view) { view.edges = ScrollEdges::Endless; })
        .With<InfiniteScroll>(std::move(items), speed);
}

Task<> InfiniteScroll::BuildLoop() {
    scrollRect = Object().GetComponent<ScrollView>();
    co_await NextFrame();
    SceneObject& row = scrollRect->Content().Object();
    const int own = static_cast<int>(itemList.size());
    const int count = CeilToInt(scrollRect->Viewport().Width() / ItemWidth());
    for (int i = 0; i < count; ++i) Mount(itemList[static_cast<std::size_t>(i % own)], row);
    for (int i = 0; i < count; ++i) {
        const int index = own - 1 - i % own;
        Mount(itemList[static_cast<std::size_t>(index)], row).SetSiblingIndex(0);
    }
    contentTransform = scrollRect->Content();
    contentTransform->SetOffset({-ItemWidth() * static_cast<float>(count), 0});
}

float InfiniteScroll::ItemWidth() const {
    CanvasRect& row = scrollRect->Content();
    return CanvasRect::Of(*row.Object().Children().front()).Width() + row.GetPlacement().layout.gap;
}

// Being moved costs the view none of its speed, so a fling goes on.
void InfiniteScroll::LateUpdate() {
    if (!contentTransform) return;
    const float round = ItemWidth() * static_cast<float>(itemList.size());
    float x = contentTransform->Offset().x - autoScrollSpeed;
    if (x > 0) x -= round;
    if (x < -round) x += round;
    contentTransform->SetOffset({x, 0});
}

}  // namespace hub
