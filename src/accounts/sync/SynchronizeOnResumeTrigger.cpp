#include "accounts/sync/SynchronizeOnResumeTrigger.h"

#include <fmt/core.h>

#include "engine/core/Log.h"

namespace accounts {

void SynchronizeOnResumeTrigger::OnApplicationResume(std::chrono::duration<double> inactivity) {
    if (Synchronizer()->IsSynchronizing() || inactivity.count() <= m_Settings.intervalThreshold) return;
    engine::Log::Info(fmt::format("SynchronizeOnResumeTrigger sync {} after sleep time {}s > {}s",
                                  Synchronizer()->ToString(), inactivity.count(), m_Settings.intervalThreshold));
    Synchronizer()->Synchronize();
}

}  // namespace accounts
