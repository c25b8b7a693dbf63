#include "engine/support/ScreenFaults.h"

#include <fmt/core.h>

#include <algorithm>
#include <span>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Node.h"
#include "engine/canvas/Probe.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Slider.h"
#include "engine/graphics/Screen.h"

namespace test {
namespace {

using namespace engine;

constexpr float kSmallestTarget = 48;
// In pixels: what rounding may add.
constexpr float kSlack = 1;

// One visible object.
struct Thing {
    CanvasRect* rect;
    CanvasPen pen;
    // The part of the screen in which it shows, or can be scrolled to.
    Rect seen;
    bool isTarget;
    bool hidesWhatIsBehind;

    std::string Path() const { return ui::PathOf(rect->Object()); }
};

bool Encloses(const Rect& outer, const Rect& inner) {
    const Rect wide = outer.Grown(kSlack);
    return wide.x <= inner.x && wide.y <= inner.y && wide.XMax() >= inner.XMax() && wide.YMax() >= inner.YMax();
}

Rect WholeScreen() {
    return Rect::At({}, Screen::Size());
}

Rect SeenPartOf(CanvasPen pen) {
    pen.ClipTo(WholeScreen());
    if (pen.clip->Overlaps(pen.Bounds())) pen.ClipTo(pen.Bounds());
    return *pen.clip;
}

bool IsTarget(const Control* control) {
    const bool isProgressBar = dynamic_cast<const Slider*>(control) && !control->IsInteractable();
    const bool isUnseenField =
        control->GetRect().Width() <= 1 && control->GetRect().Height() <= 1 && !dynamic_cast<const Pressable*>(control);
    return control->IsEnabled() && !control->IsSurface() && !isProgressBar && !isUnseenField;
}

Thing Describe(CanvasRect& rect) {
    const CanvasPen pen = rect.Pen();
    const auto stops = [](const Widget* widget) { return widget->IsEnabled() && widget->StopsPointer(); };
    const Control* const receiver = rect.Object().GetComponentInParent<Control>();
    return {.rect = &rect,
            .pen = pen,
            .seen = SeenPartOf(pen),
            .isTarget = pen.touchable && std::ranges::any_of(rect.Object().GetComponents<Control>(), IsTarget),
            .hidesWhatIsBehind = pen.touchable && std::ranges::any_of(rect.Object().GetComponents<Widget>(), stops) &&
                                 (!receiver || receiver->IsSurface()) && Encloses(pen.Bounds(), SeenPartOf(pen))};
}

// From the back to the front.
std::vector<Thing> Uncovered() {
    const std::vector<Canvas*> canvases = Canvas::FrontToBack();
    std::vector<CanvasRect*> rects = Probe::Visible();
    std::ranges::stable_sort(rects, std::greater{}, [&](const CanvasRect* rect) {
        return std::ranges::find(canvases, rect->Object().GetComponentInParent<Canvas>());
    });
    std::vector<Thing> all;
    for (CanvasRect* rect : rects) all.push_back(Describe(*rect));

    std::vector<Thing> uncovered;
    for (std::size_t i = 0; i < all.size(); ++i) {
        const auto covers = [&thing = all[i]](const Thing& front) {
            return front.hidesWhatIsBehind && Encloses(front.seen, thing.seen) && !thing.rect->Holds(front.rect);
        };
        if (std::ranges::none_of(std::span(all).subspan(i + 1), covers)) uncovered.push_back(all[i]);
    }
    return uncovered;
}

// In the direction in which a view scrolls, its content is wherever its viewport is.
bool SticksOut(const Thing& thing) {
    Rect place = thing.pen.Bounds();
    for (CanvasRect* above = thing.rect->Parent(); above; above = above->Parent()) {
        if (!above->Object().GetComponent<Clip>()) continue;
        const Rect cut = above->Pen().Bounds();
        const auto* view = above->Parent() ? above->Parent()->Object().GetComponent<ScrollView>() : nullptr;
        const Vector2 range = view ? view->Range() : Vector2{};
        if (range.x > 0) place = {cut.x, place.y, cut.width, place.height};
        if (range.y > 0) place = {place.x, cut.y, place.width, cut.height};
        if (!Encloses(cut, place)) return true;
    }
    return !Encloses(WholeScreen(), place);
}

bool Overlap(const Thing& a, const Thing& b) {
    const auto within = [&](const Thing& thing) {
        CanvasPen pen = thing.pen;
        if (a.pen.clip == b.pen.clip) pen.clip.reset();
        pen.ClipTo(pen.Bounds());
        return *pen.clip;
    };
    CanvasPen both{.clip = within(a)};
    both.ClipTo(within(b));
    return both.clip->width > kSlack && both.clip->height > kSlack && !a.rect->Holds(b.rect) && !b.rect->Holds(a.rect);
}

std::vector<std::string> FaultsOf(const Thing& thing, std::span<const Thing> inFront) {
    std::vector<std::string> faults;
    if (Label* label = thing.rect->Object().GetComponent<Label>(); label && label->IsEnabled()) {
        faults = label->Faults();
        // A text that is meant to run out of sight has a clip.
        if (!thing.pen.clip && !label->Text().empty() && SticksOut(thing)) faults.emplace_back("leaves the screen");
    }
    if (!thing.isTarget) return faults;

    if (const Vector2 size = thing.rect->Size(); Round(std::min(size.x, size.y)) < kSmallestTarget) {
        faults.push_back(fmt::format("is only {:.0f} x {:.0f}", size.x, size.y));
    }
    if (SticksOut(thing)) faults.emplace_back("is not all in reach");
    for (const Thing& other : inFront) {
        if (other.isTarget && Overlap(thing, other)) faults.push_back("overlaps " + other.Path());
    }
    return faults;
}

}  // namespace

std::vector<std::string> FindScreenFaults() {
    const std::vector<Thing> things = Uncovered();
    std::vector<std::string> faults;
    for (std::size_t i = 0; i < things.size(); ++i) {
        for (const std::string& fault : FaultsOf(things[i], std::span(things).subspan(i + 1))) {
            faults.push_back(things[i].Path() + " " + fault);
        }
    }
    return faults;
}

}  // namespace test
