#pragma once

#include "engine/core/Record.h"
#include "framework/core/ApplicationEventManager.h"
#include "profiles/sync/SynchronizationTrigger.h"

namespace accounts {

// Asks for a synchronisation when the app comes back after some minutes, unless one is running.
class SynchronizeOnResumeTrigger : public profiles::SynchronizationTrigger<>,
                                   public framework::IApplicationResumeHandler {
public:
    struct Settings {
        // In seconds.
        int intervalThreshold = 120;
        ENGINE_FIELDS(intervalThreshold)
    };

    explicit SynchronizeOnResumeTrigger(framework::IApplicationEventManager& applicationEventManager,
                                        const Settings* settings = nullptr)
        : m_ApplicationEventManager(applicationEventManager), m_Settings(settings ? *settings : Settings()) {}

    void OnApplicationResume(std::chrono::duration<double> inactivity) override;

protected:
    void Initialize() override { m_ApplicationEventManager.Add(*this); }
    void Dispose() override { m_ApplicationEventManager.Remove(*this); }

private:
    framework::IApplicationEventManager& m_ApplicationEventManager;
    Settings m_Settings;
};

}  // namespace accounts
