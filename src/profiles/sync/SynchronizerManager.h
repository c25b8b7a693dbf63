#pragma once

#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "profiles/sync/Factory.h"
#include "profiles/sync/ISynchronizer.h"

namespace profiles {

// Holds at most one synchroniser for each entity, which it knows by its `Id`.
// There are two ways out: Remove deletes what the device has of the entity, Stop keeps it.
template <class T>
class ISynchronizerManager : public IFactory<std::shared_ptr<ISynchronizer<T>>, std::shared_ptr<T>> {
public:
    using SynchronizerPtr = std::shared_ptr<ISynchronizer<T>>;

    // May answer none.
    virtual SynchronizerPtr TryGet(const T& entity) const = 0;
    virtual std::vector<SynchronizerPtr> Synchronizers() const = 0;
    // The lowest of all; Synchronized when there are none.
    virtual SynchronizationState GetState() const = 0;
    virtual engine::Stream<SynchronizationState> GetStateStream() const = 0;
    bool Contains(const T& entity) const { return TryGet(entity) != nullptr; }

    SynchronizerPtr Get(const T& entity) const {
        const SynchronizerPtr found = TryGet(entity);
        return found ? found : throw engine::MissingKeyError(entity.ToString() + " has no synchroniser");
    }

    SynchronizerPtr GetOrCreate(const std::shared_ptr<T>& entity) {
        const SynchronizerPtr found = TryGet(*entity);
        return found ? found : this->Create(entity);
    }

    // Both take the synchroniser out, and answer whether there was one.
    virtual bool Remove(const T& entity) = 0;
    virtual bool Stop(const T& entity) = 0;
};

// A derived class makes the synchronisers in Create, and hands them to Hold.
// When it ends, with its container or with the program, all of them are stopped and none is disposed.
template <class T>
class SynchronizerManager : public ISynchronizerManager<T>, public engine::Owner {
public:
    using SynchronizerPtr = std::shared_ptr<ISynchronizer<T>>;

    SynchronizerManager() {
        Keep(engine::Subscription([this] {
            for (const auto& [id, synchronizer] : std::exchange(m_Map, {})) synchronizer->Stop();
        }));
    }
    ~SynchronizerManager() override { End(); }

    SynchronizerPtr TryGet(const T& entity) const override {
        const auto found = m_Map.find(entity.Id());
        return found != m_Map.end() ? found->second : nullptr;
    }

    std::vector<SynchronizerPtr> Synchronizers() const override {
        std::vector<SynchronizerPtr> all;
        for (const auto& [id, synchronizer] : m_Map) all.push_back(synchronizer);
        return all;
    }

    SynchronizationState GetState() const override {
        SynchronizationState lowest = SynchronizationState::Synchronized;
        for (const auto& [id, synchronizer] : m_Map) lowest = std::min(lowest, synchronizer->State());
        return lowest;
    }

    engine::Stream<SynchronizationState> GetStateStream() const override {
        return StateChanges([this] { return GetState(); }, Token());
    }

    bool Remove(const T& entity) override {
        const auto taken = m_Map.extract(entity.Id());
        if (taken) taken.mapped()->Dispose(Removal());
        return !taken.empty();
    }

    bool Stop(const T& entity) override {
        const auto taken = m_Map.extract(entity.Id());
        if (taken) taken.mapped()->Stop();
        return !taken.empty();
    }

protected:
    // For an entity that has none yet.
    SynchronizerPtr Hold(const T& entity, SynchronizerPtr synchronizer) {
        if (HasEnded()) synchronizer->Stop();
        m_Map.emplace(entity.Id(), synchronizer);
        return synchronizer;
    }

private:
    std::map<std::string, SynchronizerPtr> m_Map;
};

}  // namespace profiles
