#include "engine/canvas/SnapList.h"

#include <algorithm>

namespace engine {
namespace {

// A flick counts as if the row went on for this long.
constexpr float kThrowSeconds = 0.2f;
constexpr float kApproachRate = 10;
constexpr float kNearEnough = 0.25f;

}  // namespace

CanvasRect& SnapList::AddItem(CanvasRect& item, float startMargin, float endMargin) {
    item.Object().SetParent(&Content().Object());
    item.Place([](Placement& placement) { placement.anchor = placement.pivot = kCenter; });
    m_Items.push_back({item, startMargin, endMargin});
    InvalidateLayout();
    return item;
}

void SnapList::ScrollIntoView(CanvasRect& inside) {
    for (CanvasRect* rect = &inside; rect; rect = rect->Parent()) {
        if (rect->Parent() != &Content()) continue;
        m_Target = rect;
        StopAt({RestOf(*rect), 0});
    }
}

// The first item lies in the middle of the content, which fills the viewport.
void SnapList::OnLaidOut() {
    std::erase_if(m_Items, [](const Item& item) { return !item.rect; });
    std::optional<float> end;
    for (const Item& item : m_Items) {
        const float half = item.rect->Width() / 2;
        const float middle = end ? *end + item.startMargin + half : 0;
        item.rect->SetOffset({middle, 0});
        end = middle + half + item.endMargin;
    }
}

void SnapList::OnDragEnd(const PointerData& pointer) {
    ScrollView::OnDragEnd(pointer);
    m_Target = NearestTo(Content().Offset().x + Velocity().x * kThrowSeconds);
}

bool SnapList::OnWheel(float notches) {
    const std::vector<CanvasRect*> items = Items();
    if (items.empty()) return false;
    // A touch pad reports fractions of a notch.
    m_Notches += notches;
    const int steps = TruncateToInt(m_Notches);
    m_Notches -= static_cast<float>(steps);
    const auto index = std::ranges::find(items, m_Target ? m_Target.Get() : NearestItem()) - items.begin();
    m_Target = items[std::clamp<std::ptrdiff_t>(index - steps, 0, std::ssize(items) - 1)];
    return true;
}

Rect SnapList::Limits() const {
    const std::vector<CanvasRect*> items = Items();
    return items.empty() ? Rect{} : Rect::Between({RestOf(*items.back()), 0}, {});
}

void SnapList::Glide(float seconds) {
    if (!m_Target) m_Target = NearestItem();
    const float rest = m_Target ? RestOf(*m_Target) : 0;
    const float from = Content().Offset().x;
    const float left = (from - rest) * std::exp(-kApproachRate * seconds);
    const float to = std::abs(left) < kNearEnough ? rest : rest + left;
    Content().SetOffset({to, 0});
    SetVelocity({DivideOr(to - from, seconds, 0), 0});
}

std::vector<CanvasRect*> SnapList::Items() const {
    std::vector<CanvasRect*> items;
    for (const Item& item : m_Items) {
        if (item.rect) items.push_back(item.rect.Get());
    }
    return items;
}

CanvasRect* SnapList::NearestTo(float offset) const {
    const std::vector<CanvasRect*> items = Items();
    const auto distance = [&](CanvasRect* item) { return std::abs(RestOf(*item) - offset); };
    return items.empty() ? nullptr : std::ranges::min(items, {}, distance);
}

float SnapList::RestOf(CanvasRect& item) const {
    item.LayOutNow();
    return -item.Offset().x;
}

}  // namespace engine
