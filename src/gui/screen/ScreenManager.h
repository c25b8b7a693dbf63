#pragma once

#include "engine/container/Lifecycle.h"
#include "engine/core/Geometry.h"

namespace gui {

// Chooses the standard screen for the window's shape and hands it to `GUIUtility`, in every frame.
// It is 1024 units wide and 768, 576 or 640 high for windows close to 4:3, 16:9 or 16:10.
// Any other window gets the height that keeps units square.
class ScreenManager : public engine::IInitializable, public engine::ITickable {
public:
    enum class Ratio { W4H3, W16H9, W16H10, Unknown };

    // While set, the standard screen is 4:3 in any window, so that a recorded game replays as it was played.
    static inline bool forceIpadScreen = false;

    static Ratio DetectScreenRatio();
    static engine::Rect ScreenStandard();
    // Turns positions recorded on 1024 x 768 into positions on the standard screen.
    static engine::Vector2 ScreenStandardToIpadRatio();

    static void DetectResolution();
    // Lasts until the next tick, unless `forceIpadScreen` is set.
    static void ForceIpadStandard();

    void Initialize() override;
    void Tick() override;
};

}  // namespace gui
