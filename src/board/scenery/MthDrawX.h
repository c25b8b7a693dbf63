#pragma once

#include <memory>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/scene/Ref.h"
#include "equation/cards/CardFwd.h"
#include "gui/screen/EffectSpace.h"

namespace engine {
class ParticleSystem;
}

namespace board {

class ActionRadarDetector;
class FxBox;

// Makes the boxes of one attempt stand out: chains, halos, sparks, and a radar for a player who is lost.
// Its halos and emitters go with it. In a scene without FurnishPlayScene it makes none.
// `boxes` is always the running level's list of the boxes on the board.
class MthDrawX {
public:
    MthDrawX();
    MthDrawX(const MthDrawX&) = delete;
    MthDrawX& operator=(const MthDrawX&) = delete;
    ~MthDrawX();

    static engine::Vector3 ParticuleV2ToV3(engine::Vector2 point) { return gui::ParticuleV2ToV3(point); }

    // One chain for each card that must still leave the box's side and for each box across the equal sign; six at most.
    static void OnGUIDrawBoxChain(const equation::CardList& boxes);

    // Keeps exactly one halo on each box.
    void FxBoxUpdate(const equation::CardList& boxes);
    void FxBoxSetVisible(bool isVisible);
    void FxBoxStartDisappear();
    void FxBoxKill();

    // Gives each box an emitter, and stops those that are left over.
    void XParticleCompute(const equation::CardList& boxes);
    // Follows the boxes in place and in the colours of the faces they show, and starts emitters that were stopped.
    void XParticleMove(const equation::CardList& boxes);
    void XParticleShow(bool isOn);
    void XParticleKill();

    // Once a frame while the level waits for a move.
    void UpdateRadar(int moves, int bestMoves, const equation::CardList& boxes);
    void DrawRadar();

private:
    void CreateNewFxBox(equation::Card* box);
    void StartRadar(const equation::CardList& boxes);

    std::vector<engine::Ref<FxBox>> m_Halos;
    std::vector<engine::Ref<engine::ParticleSystem>> m_LXParticleEmitter;  // in the order of the boxes
    float m_SparkZoom = 1;
    std::unique_ptr<ActionRadarDetector> m_ActionRadar;
    const equation::Card* m_RadarCenter = nullptr;
    float m_TimeLastRadar = 0;
};

}  // namespace board
