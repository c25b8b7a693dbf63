#include "accounts/profiles/ClassBadges.h"

#include "accounts/profiles/GroupView.h"
#include "framework/kit/Kit.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

namespace {

// Only the sides count, since a list may scroll it out of sight from above.
class WholeOrUnseen final : public Widget {
public:
    void AdjustPen(CanvasPen& pen) const override {
        constexpr float kSlack = 1;
        if (pen.clip && pen.Bounds().XMax() > pen.clip->XMax() + kSlack) pen.alpha = 0;
    }
};

}  // namespace

Node ClassBadges(std::string name) {
    return Stack(std::move(name), {Row("Badges", {.gap = 6, .align = kLeft})})
        .Place([](Placement& placement) { placement.width.scrolls = true; })
        .Clipped();
}

Node ClassBadge() {
    return Embed<GroupView>("Class").MaxWidth(200).Or(Upright().MaxWidth(112)).With<WholeOrUnseen>();
}

}  // namespace accounts
