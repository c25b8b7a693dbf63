/*
 * Ties a cover to the life of an object: Create plays the intro, DisposeAsync the outro, and both
 * calls are forwarded while a transitioner is held. The free Transition plays the same pair around
 * a task.
 */
#include "framework/scenes/AsyncDisposableTransitioner.h"

namespace framework {

using namespace engine;

Task<std::shared_ptr<AsyncDisposableTransitioner>> AsyncDisposableTransitioner::Create(
    std::shared_ptr<ITransitioner> transitioner, CancellationToken token) {
    const auto scope = std::make_shared<AsyncDisposableTransitioner>(std::move(transitioner), token);
    // Awaited before the scope is handed out, so a caller that receives one knows the intro has
    // finished.
    co_await scope->Intro(token);
    co_return scope;
}

Task<> AsyncDisposableTransitioner::Intro(CancellationToken token) {
    return m_Transitioner ? m_Transitioner->Intro(std::move(token)) : CompletedTask();
}

Task<> AsyncDisposableTransitioner::Outro(CancellationToken token) {
    return m_Transitioner ? m_Transitioner->Outro(std::move(token)) : CompletedTask();
}

Task<> AsyncDisposableTransitioner::DisposeAsync() {
    // The outro has to come first, since Dispose drops the transitioner that plays it.
    co_await Outro(m_Token);
    Dispose();
}

Task<> TransitionerExtensions::Transition(std::shared_ptr<ITransitioner> transitioner, TransitionTask task,
                                          CancellationToken token) {
    co_await transitioner->Intro(token);
    co_await task(token);
    co_await transitioner->Outro(token);
}

}  // namespace framework
