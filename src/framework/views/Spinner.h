#pragma once

#include <vector>

#include "engine/canvas/Node.h"
#include "engine/core/Interpolation.h"

namespace framework {

// The sign of waiting: while it is on, its items move round a ring, each to the anchors that the next had at first.
// As a node it is the kit's four cards, in whatever square it is given: Embed<Spinner>("Ring").Size(96, 96)
class Spinner final : public engine::Component {
public:
    engine::ui::Node Tree();

    engine::Routine PlayCoroutine();
    engine::Routine AnimateItem(engine::Ref<engine::CanvasRect> item, std::size_t slot);

    // In the order of the ring.
    std::vector<engine::Ref<engine::CanvasRect>> items;
    // Seconds for a move, and of rest after it.
    float duration = 0.5f;
    float pause = 0.1f;
    bool loop = true;
    engine::Easing ease = engine::Easing::QuadEaseInOut;

private:
    struct Slot {
        engine::Vector2 anchorMin;
        engine::Vector2 anchorMax;
    };

    void OnCreate() override;
    void OnEnable() override { StartRoutine(PlayCoroutine()); }
    void OnDisable() override { StopRoutines(); }

    std::vector<Slot> m_Slots;
    std::size_t m_Iteration = 0;
};

}  // namespace framework
