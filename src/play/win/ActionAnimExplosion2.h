#pragma once

#include <cstddef>

#include "actions/Stopwatch.h"
#include "board/animations/ActionCardBase.h"
#include "engine/core/Geometry.h"

namespace engine {
class Texture;
}
namespace gui {
class AppStatusManager;
}

namespace play {

// Shows the chapter's creature above the medal. When it has earned its next stage it swells, lightning
// strikes, and the bigger one stands there. It only draws, by the clock, and goes on drawing the creature
// at rest after OnGUI has begun to answer false.
class ActionAnimExplosion2 : public board::ActionCardBase {
public:
    explicit ActionAnimExplosion2(const gui::AppStatusManager& status);

    // `stage` counts from 0, the egg. With `transform` the creature grows into it from the one before.
    void StartAction(int stage, bool transform);
    void StartAction() override;
    // Whether only the creature at rest is left to be seen.
    bool IsFinished() const;
    bool OnGUI() override;
    void EndAction() override;

protected:
    static constexpr float kAboveTheMiddle = 120;

private:
    std::size_t CurrentImage() const;
    // Where the creature stands, in reference units.
    virtual engine::Vector2 MiddleScreen() const;
    // How far it has grown in, on a screen of this shape.
    virtual float ZoomAnimFactor() const;

    void LoadTextures();
    void DrawCentered(const engine::Texture* texture, float scale, float alpha = 1) const;

    const gui::AppStatusManager& appStatusManager;
    actions::Stopwatch m_Clock;
    int m_KneuStep = 1;  // the index of m_Tex3 among the stages
    bool m_DoTransform = false;
    float m_SkelkZoom = 1;  // 2 for the half-size pictures
    const engine::Texture* m_Tex = nullptr;
    const engine::Texture* m_Tex3 = nullptr;  // the stage after m_Tex
    const engine::Texture* m_TexEclair;
};

}  // namespace play
