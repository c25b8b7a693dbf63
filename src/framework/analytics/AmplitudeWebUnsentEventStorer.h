#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "framework/analytics/AmplitudeEvent.h"
#include "framework/persistence/IFullDataStorage.h"
#include "framework/persistence/StoredRecord.h"

namespace framework {

// Keeps the unsent events in a store, whose owner decides when they reach the disk.
class AmplitudeWebUnsentEventStorer : public engine::IInitializable, public engine::IDisposable {
public:
    struct State : StoredRecord<State> {
        // Oldest first.
        std::vector<UnsentEvent> unsentEvents;
        ENGINE_FIELDS(unsentEvents)
    };

    explicit AmplitudeWebUnsentEventStorer(IFullDataStorage& dataStorage) : m_DataStorage(dataStorage) {}

    // One that can't be read is logged and left out.
    std::vector<AmplitudeEvent> GetUnsentEvents() const;

    void Initialize() override;
    void Load();
    void Save(const std::deque<AmplitudeEvent>& events);
    void Dispose() override;

private:
    IFullDataStorage& m_DataStorage;
    // None before Load, so that nothing is written over what has not been read.
    std::shared_ptr<State> m_State;
};

}  // namespace framework
