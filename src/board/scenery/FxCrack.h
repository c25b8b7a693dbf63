#pragma once

#include <cstddef>
#include <vector>

#include "actions/Stopwatch.h"
#include "board/scenery/FxOneCrack.h"
#include "engine/scene/Component.h"

namespace board {

// Cracks the board around a place that waits for its card: they grow in bursts, ever faster, and never cross.
// Once stopped they draw back, newest first. It steps itself and writes into the MeshRenderer of its object.
// Reach it through MthDecor::m_FxCrack.
class FxCrack : public engine::Component {
public:
    enum class State { Creation, Stopping, Ended };

    State CurrentState() const { return m_State; }
    // The first four are the seed square, which is not drawn.
    const std::vector<FxOneCrack>& Cracks() const { return m_LCrack; }

    // Does nothing unless the running level has cracks. The first burst comes after `delay` seconds.
    void StartCrack(engine::Vector2 centre, const engine::Rect& boardLimit, float delay);
    void StopCrack();
    // At once and in silence.
    void Clear();
    void AddOneCrack();

    bool m_DoExplosion = false;  // Makes the next burst a great one.

private:
    void Update() override;

    void Grow();
    void Retract();
    void CreateNewBranch();
    void AddOneCrackOnBranch();
    // Answers whether there was room for it.
    bool TryAdd(const FxOneCrack& crack);
    void CreateMesh();
    void CrackSound(float volume);

    State m_State = State::Ended;
    std::vector<FxOneCrack> m_LCrack;
    std::vector<std::size_t> m_LCanHaveChild;  // places in m_LCrack
    engine::Vector2 m_Center;
    engine::Rect m_RBoardLimit;
    int m_NbBranch = 0;
    actions::Stopwatch m_Clock;
    float m_Delay = 0;
    float m_DelayMax = 0.6f;  // shrinks with every burst, for as long as the scene lives
    int m_LastSound = 0;
    int m_SoundCounter = 0;
    engine::Vector2 m_MeshedWindow;
};

}  // namespace board
