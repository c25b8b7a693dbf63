/*
 * Finds the drop place under the finger and holds it until the finger leaves. Registered targets
 * are shared with RlSnapMgr. On a free drag the first pass picks a target and competes for the
 * record, the second takes it into m_RSTFound and lights it, and while snapped the same search
 * runs again with the held target favoured. StartSnapTarget has to come before new registrations,
 * or the targets of the last drag would still be found.
 */
#include "rules/snapping/RlRuleSnapTargetBase.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "board/RunningLevel.h"
#include "engine/core/Log.h"
#include "engine/imgui/GUI.h"
#include "equation/cards/CardElementString.h"
#include "equation/cards/CardGroupMult.h"
#include "gui/app/AppStatusManager.h"
#include "gui/math/GeometryUtility.h"
#include "gui/screen/GUIUtility.h"
#include "rules/RlRuleMgr.h"
#include "rules/snapping/RlSnapMgr.h"

namespace rules {

using namespace engine;
using namespace equation;
using board::Board;
using gui::AppStatusManager;
using gui::GeometryUtility;

namespace {

// The second half of a move is about seeing where the card belongs, not about aiming well.
constexpr float kSecondHalfReach = 10;
constexpr float kHeldTargetReach = 1.2f;

// A strip at the card's mid height, still to be moved to one side of it.
Rect SideStrip(const Card* card) {
    const Rect rect = card->GetVisibleCardRect();
    const float width = std::min(rect.width, AppStatusManager::CardSize) * (Board::m_Instance->m_IsInLine ? 0.5f : 1);
    // Starting at 3/8 and a quarter high, the strip is centred: on a card 80 high it runs from 30
    // to 50.
    return {rect.x, rect.y + rect.height * 3 / 8, width, rect.height / 4};
}

float SideZoomAt(Vector2 point) {
    constexpr float kProbeSize = 10;
    if (Board::m_Instance->IsInBoardLeft(point, kProbeSize)) return Board::m_ZoomBoardLeft;
    if (Board::m_Instance->IsInBoardRight(point, kProbeSize)) return Board::m_ZoomBoardRight;
    return 1;
}

}  // namespace

Rect RlRuleSnapTargetBase::On(const Card* card) {
    return card->GetVisibleCardRect();
}

Rect RlRuleSnapTargetBase::LeftOf(const Card* card) {
    const Rect strip = SideStrip(card);
    return strip.Moved({-strip.width, 0});
}

Rect RlRuleSnapTargetBase::RightOf(const Card* card) {
    // Moved by the card's whole width, not the strip's, since the strip can be narrower than the
    // card.
    return SideStrip(card).Moved({card->GetVisibleCardRect().width, 0});
}

Rect RlRuleSnapTargetBase::Under(const Card* card) {
    const Rect rect = card->GetVisibleCardRect();
    const float height = std::min(rect.height, AppStatusManager::CardSize) / 2;
    return {rect.x, rect.YMax() + 0.75f * height, rect.width, height};
}

Rect RlRuleSnapTargetBase::DoZoomTarget(const Rect& rect, float age) {
    // The factor falls from 11 at age 0 to about 4.7 at 0.12 s and 1.2 at 0.5 s; after that the
    // rectangle is returned as it is.
    return age > 0.5f ? rect : GeometryUtility::ZoomRect(rect, 10 * std::exp(-age / 0.12f) + 1);
}

bool RlRuleSnapTargetBase::IsOneActivTarget() const {
    return std::ranges::any_of(m_LSnapTarget, &RlSnapTarget::m_IsActive);
}

SnapTargetPtr RlRuleSnapTargetBase::FindSnapTargetAtPos(Vector2 point, const SnapTargetPtr& prior) const {
    const float reach =
        SnappingRadius() * SideZoomAt(point) * (Manager().IsInsideNonAutoState() ? kSecondHalfReach : 1);

    SnapTargetPtr nearest;
    float nearestDistance = kInfinity;
    for (const SnapTargetPtr& target : m_LSnapTarget) {
        if (!target->m_IsActive) continue;
        const Rect area = target->Area();
        // The held target gains reach sideways only: with a reach of 20 it answers 24 to the left
        // and right, still 20 above and below. It can still lose to a target whose centre is
        // nearer.
        const Vector2 margin{reach * (target == prior ? kHeldTargetReach : 1), reach};
        const float distance = Distance(point, area.Center());
        if (Rect::At(area.Position() - margin, area.Size() + 2 * margin).Contains(point) &&
            distance < nearestDistance) {
            nearest = target;
            nearestDistance = distance;
        }
    }
    return nearest;
}

void RlRuleSnapTargetBase::StartSnapTarget() {
    m_CardStart = nullptr;
    m_RSTFound = nullptr;
    m_LSnapTarget.clear();
}

// The rule and RlSnapMgr hold the same object, so an update there moves the area searched here. A
// null card throws before either list changes.
SnapTargetPtr RlRuleSnapTargetBase::RegisterSnapTarget(const Rect& area, Card* card, Orientation orientation) {
    const auto target = std::make_shared<RlSnapTarget>(area, this, card, orientation);
    m_LSnapTarget.push_back(target);
    RlSnapMgr::AddSnapTarget(target);
    return target;
}

void RlRuleSnapTargetBase::ExecuteDragStart(const Evt&, Card* card) {
    m_CardStart = card;
    card->m_IsPhantom = true;
}

bool RlRuleSnapTargetBase::ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo& target) {
    const SnapTargetPtr found = FindSnapTargetAtPos(evt.m_Pos);
    if (!found) return false;
    // Rules compete by distance to the card, not to the target's area, which makes the figure
    // comparable with the one ClaimCard writes.
    const float distance = GeometryUtility::DistToRect(found->m_AssociatedCard->m_WG2, evt.m_Pos);
    if (distance >= target.DistMin) return false;
    target.DistMin = distance;
    target.m_Target = found;
    return true;
}

void RlRuleSnapTargetBase::ExecuteDragMoveSecondPass(const Evt&, const TargetInfo& target) {
    m_RSTFound = target.m_Target;
    m_RSTFound->m_SnapToSee->m_IsSnapSelected = true;
}

void RlRuleSnapTargetBase::ExecuteSnappingDragMove(const Evt& evt) {
    // Another of the rule's own targets coming out nearer also ends the snap; it is not switched
    // to here.
    if (m_RSTFound && FindSnapTargetAtPos(evt.m_Pos, m_RSTFound) == m_RSTFound) return;
    if (m_RSTFound) m_RSTFound->m_SnapToSee->m_IsSnapSelected = false;
    ReleaseSnap();
}

bool RlRuleSnapTargetBase::ExecuteDragEnd(const Evt&, Card*) {
    // Null when Abort or StartSnapTarget came between the start and the end of the drag.
    if (m_CardStart) {
        m_CardStart->SetPhantom(false);
    } else {
        Log::Error("ExecuteDragEnd: null CardStart");
    }
    return false;
}

void RlRuleSnapTargetBase::Abort() {
    StartSnapTarget();
    RlRuleBase::Abort();
}

void RlRuleSnapTargetBase::GUIDrawSnap() {
    if (DebugSnap) {
        for (const SnapTargetPtr& target : m_LSnapTarget) {
            if (!target->m_IsActive) continue;
            GUI::DrawTexture(gui::GUIUtility::AdaptToScreenRect(target->Area()), CardGroupMult::m_TexGauffre);
        }
    }

    // The beam goes out for one pass between two targets, so that the eye notices the change.
    const bool isNewTarget = std::exchange(m_RSTFoundPrior, m_RSTFound) != m_RSTFound;
    const Card* copy = Manager().m_CardDrag;
    // m_RSTFoundPrior is already updated, so a target that stays held gets its beam on the next
    // pass.
    if (!m_RSTFound || !copy || isNewTarget) {
        RlSnapMgr::HideBeam();
        return;
    }
    const float halfCard = AppStatusManager::CardSize / 2;
    RlSnapMgr::ShowBeam({m_RSTFound->BeamOrigin(), copy->m_WL2.Position() + Vector2{halfCard, halfCard}});
}

}  // namespace rules
