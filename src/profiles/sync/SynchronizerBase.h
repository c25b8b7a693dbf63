#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "profiles/sync/SynchronizationTrigger.h"

namespace profiles {

template <class T = void>
class SynchronizerBase;

// Numbers and cancels requests, and keeps state and fault; the work is the derived class's `SynchronizeState`.
// A SynchronizationException from there becomes the fault. Any other error passes to the caller and changes nothing.
template <>
class SynchronizerBase<> : public virtual ISynchronizer<>, public engine::Owner {
public:
    struct DebugSettings {
        bool enabled = false;
        engine::Color color = engine::Color::Clear();
    };

    ~SynchronizerBase() override;

    bool IsSynchronizing() const override { return !m_Request.expired(); }
    SynchronizationState State() const final { return m_State; }
    SynchronizationFault Fault() const final { return m_Fault; }
    engine::Stream<SynchronizationState> StateStream() const final;

    void Initialize() override;
    using ISynchronizer<>::Synchronize;
    // Once stopped, it fails with an InvalidOperationError.
    engine::Task<SynchronizationState> Synchronize(SynchronizationState fromState,
                                                   engine::CancellationToken token) override;
    void Stop() final;
    void Dispose(Removal permit) final;

protected:
    SynchronizerBase(Triggers triggers, DebugSettings debugSettings)
        : m_DebugSettings(debugSettings), m_Triggers(std::move(triggers)) {}

    // After each wait it asks the token, before it changes anything: a newer request may have begun.
    virtual engine::Task<SynchronizationState> SynchronizeState(SynchronizationState state, int requestId,
                                                                engine::CancellationToken token) = 0;
    // Called by Dispose alone, when no request can bring the copy back any more.
    virtual void ForgetLocal() {}
    // The last call of Stop and of Dispose. Listeners that name this as their owner need nothing here.
    virtual void OnStopped() {}

    void ThrowIfStopped() const;
    int TakeRequestId() { return m_RequestTokenCounter++; }
    // The state is Faulted from now on.
    void RecordFault(SynchronizationFault fault);
    void DebugMessage(std::string_view method, std::string_view message, std::optional<int> requestId = {}) const;

private:
    void Halt();

    DebugSettings m_DebugSettings;
    Triggers m_Triggers;
    SynchronizationState m_State = SynchronizationState::None;
    SynchronizationFault m_Fault;
    // The newest request's, which owns it.
    std::weak_ptr<engine::CancellationSource> m_Request;
    int m_RequestTokenCounter = 0;
};

template <class T>
class SynchronizerBase : public WithEntity<T, SynchronizerBase<>> {
protected:
    SynchronizerBase(std::shared_ptr<T> entity, Triggers triggers, SynchronizerBase<>::DebugSettings debugSettings)
        : WithEntity<T, SynchronizerBase<>>(std::move(entity), std::move(triggers), debugSettings) {}
};

}  // namespace profiles
