#include "framework/analytics/AmplitudeWebUnsentEventStorer.h"

#include <fmt/core.h>

#include "framework/persistence/DataStorageRecoveryExtensions.h"

namespace framework {

using namespace engine;
using namespace AmplitudeEventConversion;

namespace {

constexpr char kStorageKey[] = "amplitudeQueue";

const StoredType<AmplitudeWebUnsentEventStorer::State> storedState{"AmplitudeWebUnsentEventStorer/State",
                                                                   "Corvane.Analytics"};

}  // namespace

std::vector<AmplitudeEvent> AmplitudeWebUnsentEventStorer::GetUnsentEvents() const {
    if (!m_State) throw InvalidOperationError("The unsent events have not been loaded");
    std::vector<AmplitudeEvent> events;
    for (const UnsentEvent& unsent : m_State->unsentEvents) {
        try {
            events.push_back(ToAmplitudeEvent(unsent));
        } catch (const FormatError& error) {
            Log::Warning(error.what());
        }
    }
    return events;
}

void AmplitudeWebUnsentEventStorer::Initialize() {
    Load();
    m_DataStorage.Set(kStorageKey, m_State);
}

void AmplitudeWebUnsentEventStorer::Load() {
    m_State = GetOrCreateSafe<State>(m_DataStorage, kStorageKey);
    Log::Info(fmt::format("AmplitudeWebUnsentEventStorer Restored event queue of {}", m_State->unsentEvents.size()));
}

void AmplitudeWebUnsentEventStorer::Save(const std::deque<AmplitudeEvent>& events) {
    m_State = std::make_shared<State>();
    for (const AmplitudeEvent& event : events) m_State->unsentEvents.push_back(ToUnsentEvent(event));
    m_DataStorage.Set(kStorageKey, m_State);
}

void AmplitudeWebUnsentEventStorer::Dispose() {
    if (!m_State) return;
    m_DataStorage.Set(kStorageKey, m_State);
    Log::Info(fmt::format("AmplitudeWebUnsentEventStorer Storing event queue of {}", m_State->unsentEvents.size()));
}

}  // namespace framework
