/*
 * Sets up a tool whose taps, double taps and drags share one rule, plays a sound when it starts
 * and draws its button in a size of its own.
 */
#include "rules/tools/RlToolCreateCard.h"

#include "gui/app/AudioManager.h"
#include "gui/math/GeometryUtility.h"
#include "rules/RlRuleMgr.h"
#include "rules/RuleName.h"

namespace rules {

using namespace engine;

namespace {

constexpr std::string_view kClicAndDrag[] = {RuleName::kCreateCard};
// kAntiCreateCard is asked second, after kCreateCard has had its chance.
constexpr std::string_view kDoubleClic[] = {RuleName::kCreateCard, RuleName::kAntiCreateCard};

constexpr Vector2 kPictureSize{92, 107};
constexpr float kPictureZoom = 0.8f;

}  // namespace

RlToolCreateCard::RlToolCreateCard()
    : RlToolBase(kName, "Images/Fx/Tools/ToolCreateCard",
                 {.clic = kClicAndDrag, .doubleClic = kDoubleClic, .drag = kClicAndDrag}) {}

void RlToolCreateCard::Start() {
    RlToolBase::Start();
    gui::AudioManager::PlayClip2D("Sons/SndEff_CreateCard_mode_on");
}

Rect RlToolCreateCard::TexRect() const {
    Rect rect = gui::GeometryUtility::ZoomRect(Rect::At(m_Where.Position(), kPictureSize), kPictureZoom);
    // The zoomed size is 73.6 by 85.6; whatever the zoom did to y is replaced by the top of the
    // bar.
    rect.y = RlRuleMgr::Instance().m_ToolMgr.m_RToolBar.y;
    return rect;
}

void RlToolCreateCard::GUIDrawButton(const Rect& /*where*/, bool isCurrent) {
    RlToolBase::GUIDrawButton(TexRect(), isCurrent);
}

}  // namespace rules
