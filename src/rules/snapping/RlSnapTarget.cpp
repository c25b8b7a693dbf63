/*
 * Describes one drop place through a placeholder card, whose global rectangle serves as the area
 * and gives the beam its starting point.
 */
#include "rules/snapping/RlSnapTarget.h"

#include <fmt/format.h>

#include <array>

#include "engine/core/Errors.h"
#include "equation/cards/CardElementString.h"
#include "rules/RlRuleBase.h"

namespace rules {

using namespace engine;
using namespace equation;

RlSnapTarget::RlSnapTarget(const Rect& area, RlRuleBase* rule, Card* card, Orientation orientation)
    : m_SnapToSee(MakeCard<CardElementString>("Gauffre", CardType::Pokemon)),
      m_FinalTarget(area),
      m_Rule(rule),
      m_AssociatedCard(card),
      m_Orientation(orientation) {
    if (!card) throw ArgumentError("null Card");
    // Local and global rectangles start equal, with a zoom of 1, so Area() is right before any
    // update has run.
    m_SnapToSee->m_WL2 = m_SnapToSee->m_WG2 = area;
    m_SnapToSee->m_ZL2 = m_SnapToSee->m_ZG2 = {1, 1};
    m_SnapToSee->m_DecalCardX = m_SnapToSee->m_DecalCardY = 0;
    m_SnapToSee->m_ShowShadow = false;
}

SnapTargetList RlSnapTarget::CopyList(const SnapTargetList& targets) {
    SnapTargetList copies;
    // The flags are copied, so switching a copy off leaves the original on; area and light live in
    // the shared placeholder and change for both.
    for (const SnapTargetPtr& target : targets) copies.push_back(std::make_shared<RlSnapTarget>(*target));
    return copies;
}

Rect RlSnapTarget::Area() const {
    return m_SnapToSee->m_WG2;
}

Vector2 RlSnapTarget::BeamOrigin() const {
    const Rect area = Area();
    const Vector2 centre = area.Center();
    switch (m_Orientation) {
    // A target from x 100 to 140 gives 140, its edge next to the card.
    case Orientation::Left: return {area.XMax(), centre.y};
    case Orientation::Right: return {area.x, centre.y};
    case Orientation::Under: return {centre.x, area.y};
    case Orientation::Complete: break;
    }
    return centre;
}

std::string RlSnapTarget::ToString() const {
    // The order must match the enum, whose value is the index.
    constexpr std::array kOrientations{"Complete", "Left", "Right", "Under"};
    return fmt::format("SnapTarget: Card: {} m_SnapToSee {} Rule: {} Orientation {}", m_AssociatedCard->ToString(),
                       m_SnapToSee->ToString(), m_Rule ? m_Rule->m_Name : "",
                       kOrientations.at(static_cast<std::size_t>(m_Orientation)));
}

}  // namespace rules
