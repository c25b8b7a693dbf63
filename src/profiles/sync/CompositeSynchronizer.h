#pragma once

#include <memory>
#include <vector>

#include "profiles/sync/SynchronizationTrigger.h"

namespace profiles {

template <class T = void>
class CompositeSynchronizer;

// Several synchronisers as one. They run side by side, each from its own state, and all end before a failure of
// one is passed on. It has no state of its own: it is as good as its worst child, and without children in step.
template <>
class CompositeSynchronizer<> : public virtual ISynchronizer<>, public engine::Owner {
public:
    using Children = std::vector<std::shared_ptr<ISynchronizer<>>>;

    CompositeSynchronizer(Children synchronizers, Triggers triggers)
        : m_Synchronizers(std::move(synchronizers)), m_Triggers(std::move(triggers)) {}
    ~CompositeSynchronizer() override { Stop(); }

    const Children& Synchronizers() const { return m_Synchronizers; }
    bool IsSynchronizing() const final;
    SynchronizationState State() const final;
    // Of the first child that has one.
    SynchronizationFault Fault() const final;
    bool HasChangedSinceInStep() final;
    engine::Stream<SynchronizationState> StateStream() const final;

    // The children first, so their factories leave that to it.
    void Initialize() override;
    using ISynchronizer<>::Synchronize;
    engine::Task<SynchronizationState> Synchronize(SynchronizationState fromState,
                                                   engine::CancellationToken token) override;
    void Stop() final;
    void Dispose(Removal permit) final;

private:
    void EndWith(const std::function<void(ISynchronizer<>&)>& endChild);

    Children m_Synchronizers;
    Triggers m_Triggers;
};

template <class T>
class CompositeSynchronizer : public WithEntity<T, CompositeSynchronizer<>> {
public:
    CompositeSynchronizer(std::shared_ptr<T> entity, const std::vector<std::shared_ptr<ISynchronizer<T>>>& children,
                          Triggers triggers)
        : WithEntity<T, CompositeSynchronizer<>>(std::move(entity),
                                                 CompositeSynchronizer<>::Children(children.begin(), children.end()),
                                                 std::move(triggers)) {}
};

}  // namespace profiles
