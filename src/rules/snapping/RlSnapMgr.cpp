/*
 * Keeps drag-wide state in file statics: glowing cards, registered targets and the beam. Rules add
 * to it and set the beam; Update, DrawGUI and OnGUI read it. StopSnap or Forget empties the two
 * lists, but the beam lasts until HideBeam or the static reset.
 */
#include "rules/snapping/RlSnapMgr.h"

#include "board/Board.h"
#include "board/scenery/FxSnap.h"
#include "engine/core/StaticReset.h"
#include "equation/cards/CardElementString.h"

namespace rules {

using namespace equation;

namespace {

CardList cardTargets;
SnapTargetList snapTargets;
std::optional<RlSnapMgr::Beam> shownBeam;

const engine::StaticReset reset{[] {
    cardTargets.clear();
    snapTargets.clear();
    shownBeam.reset();
}};

}  // namespace

void RlSnapMgr::AddSnapTarget(SnapTargetPtr target) {
    snapTargets.push_back(std::move(target));
}

void RlSnapMgr::AddCardTarget(Card* card) {
    card->m_IsSnapPossible = true;
    cardTargets.push_back(card);
}

void RlSnapMgr::StopSnap() {
    // Has to run before Forget, which drops the list of the cards to unmark.
    for (Card* card : cardTargets) card->m_IsSnapPossible = card->m_IsSnapSelected = false;
    Forget();
}

void RlSnapMgr::Forget() {
    cardTargets.clear();
    snapTargets.clear();
    board::Board::m_SnapPossibleLeft = board::Board::m_SnapPossibleRight = false;
}

void RlSnapMgr::ShowBeam(const Beam& beam) {
    shownBeam = beam;
}

void RlSnapMgr::HideBeam() {
    shownBeam.reset();
}

std::optional<RlSnapMgr::Beam> RlSnapMgr::ShownBeam() {
    return shownBeam;
}

void RlSnapMgr::Update() {
    // Area() reads the placeholder's global rectangle, which this step lets the card work out
    // again.
    for (const SnapTargetPtr& target : snapTargets) target->m_SnapToSee->ComputeZoomAndWhereGlobal();
}

void RlSnapMgr::DrawGUI() {
    board::FxSnap& effect = board::FxSnap::GetInstance();
    // Told on each pass, so the effect also learns that the beam is gone.
    effect.ShowFx(shownBeam.has_value());
    if (shownBeam) effect.SetPos(shownBeam->from, shownBeam->to);
    effect.DrawGUI();
}

void RlSnapMgr::OnGUI() {
    for (const SnapTargetPtr& target : snapTargets) target->m_SnapToSee->DrawCard();
}

}  // namespace rules
