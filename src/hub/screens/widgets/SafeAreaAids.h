#pragma once

#include "engine/canvas/SafeArea.h"

namespace hub {

// Writes into the log how large the screen is and where it has its notch, whenever it is switched on. The hub does so
// at its start, for whoever reads a report.
class UISafeArea : public engine::Component {
private:
    void OnEnable() override;
};

// Keeps a rectangle at least so far from the top and the bottom of the screen, and counts the part that a safe area has
// moved it already. It is for phones; our product is on none.
class SafeAreaAnchorAdjustment : public engine::Component {
public:
    engine::Ref<engine::CanvasRect> rectTransform;
    // Whose changes it follows.
    engine::Ref<engine::SafeArea> safeArea;
    // In canvas units; only top and bottom count.
    engine::Insets defaultPadding;

private:
    void OnEnable() override;
    void OnDisable() override { m_Changes.Cancel(); }
    void UpdateSafeArea();

    engine::Subscription m_Changes;
};

}  // namespace hub
