#pragma once

#include <memory>

#include "framework/scenes/TransitionerManager.h"

namespace framework {

// A cover that has closed, and that DisposeAsync opens again. Dispose only lets go of it, and leaves it as it is. For
// callers without an `ITransitionerManager`; ours all have one.
class AsyncDisposableTransitioner final : public ITransitioner, public engine::Owner {
public:
    // Plays the intro. The token is also that of the outro.
    static engine::Task<std::shared_ptr<AsyncDisposableTransitioner>> Create(
        std::shared_ptr<ITransitioner> transitioner, engine::CancellationToken token);
    AsyncDisposableTransitioner(std::shared_ptr<ITransitioner> transitioner, engine::CancellationToken token)
        : m_Transitioner(std::move(transitioner)), m_Token(std::move(token)) {}
    ~AsyncDisposableTransitioner() override { End(); }

    // These three do nothing once it is disposed.
    engine::Task<> Intro(engine::CancellationToken token) override;
    engine::Task<> Outro(engine::CancellationToken token) override;
    engine::Task<> DisposeAsync();
    void Dispose() override { m_Transitioner.reset(); }

private:
    std::shared_ptr<ITransitioner> m_Transitioner;
    engine::CancellationToken m_Token;
};

// Transitions without a manager: nothing is folded, and after a failure the cover stays.
namespace TransitionerExtensions {

inline auto Transition(std::shared_ptr<ITransitioner> transitioner, engine::CancellationToken token) {
    return AsyncDisposableTransitioner::Create(std::move(transitioner), std::move(token));
}
engine::Task<> Transition(std::shared_ptr<ITransitioner> transitioner, TransitionTask task,
                          engine::CancellationToken token);

}  // namespace TransitionerExtensions

}  // namespace framework
