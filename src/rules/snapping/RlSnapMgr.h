#pragma once

#include <optional>

#include "engine/core/Geometry.h"
#include "rules/snapping/RlSnapTarget.h"

namespace rules {

// Knows the targets of all rules for the length of one drag, and the beam from the held one to the dragged card.
// The end of the drag takes every mark back.
class RlSnapMgr {
public:
    struct Beam {
        engine::Vector2 from;
        engine::Vector2 to;
    };

    static void AddSnapTarget(SnapTargetPtr target);
    // Makes a card of the board glow as a possible target.
    static void AddCardTarget(equation::Card* card);

    static void StopSnap();
    // As StopSnap, without touching a card.
    static void Forget();

    static void ShowBeam(const Beam& beam);
    static void HideBeam();
    static std::optional<Beam> ShownBeam();

    static void Update();
    // Draws the beam.
    static void DrawGUI();
    // Draws the targets themselves, for debugging.
    static void OnGUI();
};

}  // namespace rules
