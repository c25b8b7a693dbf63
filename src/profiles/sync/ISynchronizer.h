#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/container/Lifecycle.h"
#include "engine/core/Color.h"
#include "engine/tasks/Stream.h"
#include "profiles/sync/SynchronizationState.h"

namespace profiles {

// The permit for `Dispose`, which deletes a child's save. Only a manager that is removing an entity can make one.
class Removal {
    template <class>
    friend class SynchronizerManager;
    explicit Removal() = default;
};

// With a type, it also tells whose data that is.
template <class T = void>
class ISynchronizer;

// Keeps something local in step with a remote copy. A failure that it understands is no error of its task: it answers
// Faulted, and keeps the reason. It does nothing unasked; its triggers ask it, once it has been initialised.
// It is no IDisposable, on purpose: no container must ever be able to dispose it.
template <>
class ISynchronizer<> : public engine::IInitializable {
public:
    virtual std::string ToString() const;
    virtual bool IsSynchronizing() const = 0;
    virtual SynchronizationState State() const = 0;
    // Of the last failure, until it is in step again.
    virtual SynchronizationFault Fault() const = 0;
    // The state tells of the moment of the last comparison; the local copy may have come further since.
    virtual bool HasChangedSinceInStep() { return false; }
    // Changes only, and of those within one frame the last. It ends when the synchroniser stops.
    virtual engine::Stream<SynchronizationState> StateStream() const = 0;

    // Cancels the request that is still running: the newest wins.
    virtual engine::Task<SynchronizationState> Synchronize(SynchronizationState fromState,
                                                           engine::CancellationToken token) = 0;
    engine::Task<SynchronizationState> Synchronize(engine::CancellationToken token = {}) {
        return Synchronize(State(), std::move(token));
    }

    // Ends it for good: its request is cancelled, its triggers are detached, and no file is touched.
    // Destroying it does the same.
    virtual void Stop() = 0;
    // Stops it, and FORGETS THE LOCAL COPY. Once stopped, it forgets nothing.
    virtual void Dispose(Removal permit) = 0;
};

template <class T>
class ISynchronizer : public virtual ISynchronizer<> {
public:
    // The very object that it was made for.
    virtual const std::shared_ptr<T>& Entity() const = 0;
};

// Gives a kind of synchroniser its entity, as the first argument of the constructor.
template <class T, class Base>
class WithEntity : public Base, public ISynchronizer<T> {
public:
    const std::shared_ptr<T>& Entity() const final { return m_Entity; }

protected:
    template <class... Arguments>
    explicit WithEntity(std::shared_ptr<T> entity, Arguments&&... arguments)
        : Base(std::forward<Arguments>(arguments)...), m_Entity(std::move(entity)) {}

private:
    std::shared_ptr<T> m_Entity;
};

// Looks at `read` once a frame and tells each change, until `gone` is cancelled.
engine::Stream<SynchronizationState> StateChanges(std::function<SynchronizationState()> read,
                                                  engine::CancellationToken gone);

// Always writes, whatever the synchroniser's debug settings say.
void DebugMessage(const ISynchronizer<>& synchronizer, std::string_view method, std::string_view message,
                  engine::Color color = engine::Color::White(), std::optional<int> requestToken = {});

}  // namespace profiles
