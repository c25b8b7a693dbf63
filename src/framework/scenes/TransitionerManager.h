#pragma once

#include <functional>
#include <memory>

#include "engine/container/Container.h"
#include "framework/scenes/ITransitioner.h"

namespace framework {

// The slow work that a transition hides.
using TransitionTask = std::function<engine::Task<>(engine::CancellationToken)>;

// Which halves of a cover are played.
struct TransitionPhases {
    bool intro = true;
    bool outro = true;
};

// Covers the screen, does some work and uncovers it, one cover at a time. A request that comes during the intro or
// the work only does its own work, at once; one that comes during the outro waits, and then plays its own cover.
// After a failure no outro is played, but the cover is disposed, and the failure is the caller's.
class ITransitionerManager {
public:
    enum class TransitionState { NONE, INTRO, TASK, OUTRO };

    virtual ~ITransitionerManager() = default;
    virtual TransitionState State() const = 0;
    virtual engine::Task<> Transition(std::shared_ptr<ITransitioner> transitioner, TransitionTask task,
                                      engine::CancellationToken token = {}, TransitionPhases phases = {}) = 0;
    // Behind a new cover of the usual kind.
    virtual engine::Task<> Transition(TransitionTask task, engine::CancellationToken token = {},
                                      TransitionPhases phases = {}) = 0;
};

// A transition outlives its caller and this manager, since the work may well unload the scenes of both.
class TransitionerManager final : public ITransitionerManager {
public:
    explicit TransitionerManager(const engine::Factory<ITransitioner>& transitionerFactory)
        : m_TransitionerFactory(transitionerFactory) {}

    TransitionState State() const override { return *m_State; }
    engine::Task<> Transition(std::shared_ptr<ITransitioner> transitioner, TransitionTask task,
                              engine::CancellationToken token = {}, TransitionPhases phases = {}) override;
    engine::Task<> Transition(TransitionTask task, engine::CancellationToken token = {},
                              TransitionPhases phases = {}) override;

private:
    engine::Factory<ITransitioner> m_TransitionerFactory;
    std::shared_ptr<TransitionState> m_State = std::make_shared<TransitionState>(TransitionState::NONE);
};

}  // namespace framework
