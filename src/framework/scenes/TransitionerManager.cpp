#include "framework/scenes/TransitionerManager.h"

#include <utility>

#include "engine/core/Guarded.h"
#include "engine/core/ScopeExit.h"
#include "engine/tasks/Waits.h"

namespace framework {

using namespace engine;
using TransitionState = ITransitionerManager::TransitionState;
using enum TransitionState;

namespace {

Task<> Run(std::shared_ptr<TransitionState> state, std::shared_ptr<ITransitioner> cover, TransitionTask task,
           CancellationToken token, TransitionPhases phases) {
    while (*state == OUTRO) co_await NextFrame(token);
    if (*state != NONE) co_return co_await task(token);

    const ScopeExit end([&] {
        Guarded("the end of a transition", [&] { cover->Dispose(); });
        *state = NONE;
    });
    if (phases.intro) {
        *state = INTRO;
        co_await cover->Intro(token);
    }
    *state = TASK;
    co_await task(token);
    if (phases.outro) {
        *state = OUTRO;
        co_await cover->Outro(token);
    }
}

}  // namespace

Task<> TransitionerManager::Transition(std::shared_ptr<ITransitioner> transitioner, TransitionTask task,
                                       CancellationToken token, TransitionPhases phases) {
    return Run(m_State, std::move(transitioner), std::move(task), std::move(token), phases);
}

Task<> TransitionerManager::Transition(TransitionTask task, CancellationToken token, TransitionPhases phases) {
    return Transition(m_TransitionerFactory(), std::move(task), std::move(token), phases);
}

}  // namespace framework
