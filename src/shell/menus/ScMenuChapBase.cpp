/*
 * Feeds finger travel to the swipe that moves the shared scroll value; unless overridden, a drag
 * across the whole window changes it by 1.
 */
#include "shell/menus/ScMenuChapBase.h"

#include "engine/core/StaticReset.h"
#include "gui/screen/GUIUtility.h"

namespace shell {
namespace {

const engine::StaticReset reset{[] { ScMenuChapBase::m_T = 0; }};

}  // namespace

float ScMenuChapBase::ConvertXToT(float travel, float t0) const {
    return travel / gui::GUIUtility::DeviceSize().x + t0;
}

std::optional<Swipe::Release> ScMenuChapBase::UpdateMouse() {
    // The call is virtual, so a derived menu's scale applies.
    return m_Swipe.Follow([this](float travel, float t0) { return ConvertXToT(travel, t0); });
}

}  // namespace shell
