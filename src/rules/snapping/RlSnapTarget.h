#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"

namespace rules {

class RlRuleBase;
class RlSnapTarget;

using SnapTargetPtr = std::shared_ptr<RlSnapTarget>;
using SnapTargetList = std::vector<SnapTargetPtr>;

// A place where the dragged card may be dropped: over, beside or under a card.
// Its area is that of a placeholder card that is never drawn, so a rule can make it follow one in the equation.
class RlSnapTarget {
public:
    // Where the target lies, seen from its card.
    enum class Orientation { Complete, Left, Right, Under };

    // Throws when there is no card.
    RlSnapTarget(const engine::Rect& area, RlRuleBase* rule, equation::Card* card, Orientation orientation);

    // New targets that share their placeholders with the old ones.
    static SnapTargetList CopyList(const SnapTargetList& targets);

    engine::Rect Area() const;
    // The centre, or the middle of the edge that faces the card.
    engine::Vector2 BeamOrigin() const;
    std::string ToString() const;

    equation::CardElementString* m_SnapToSee;
    engine::Rect m_FinalTarget;  // where the dropped card goes
    RlRuleBase* m_Rule;
    equation::Card* m_AssociatedCard;
    Orientation m_Orientation;
    bool m_IsActive = true;
    bool m_IsGauffre = false;  // marks the second half of a move
};

}  // namespace rules
