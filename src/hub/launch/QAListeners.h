#pragma once

#include "hub/tokens/DeepLinkManager.h"

// What testers can ask for with a link, both at the start and while the hub runs. None of them reads more than whether
// the name is there, and a link without it passes them by.
namespace hub {

class DiagnosticsManager;
class TovariFamilyManager;

// "send-diagnostics" sends a report. A start with that link waits until the user has read how it went.
class SendDiagnosticsListener : public IDeepLinkListener {
public:
    // It must outlive this.
    explicit SendDiagnosticsListener(DiagnosticsManager& diagnosticsManager)
        : m_DiagnosticsManager(diagnosticsManager) {}

    engine::Task<> OnLaunchWithDeepLink(std::string url) override;
    engine::Task<> OnDeepLinkActivated(std::string url) override { return OnLaunchWithDeepLink(std::move(url)); }
    void Dispose() override {}

private:
    DiagnosticsManager& m_DiagnosticsManager;
};

// "QA=" shows the testers' overlay.
class QADeepLinkListener : public IDeepLinkListener {
public:
    engine::Task<> OnLaunchWithDeepLink(std::string url) override;
    engine::Task<> OnDeepLinkActivated(std::string url) override { return OnLaunchWithDeepLink(std::move(url)); }
    void Dispose() override {}
};

// "DeleteDeviceSecret=" makes a login of today one of an earlier release, and quits. Nobody waits for it.
class DeleteDeviceSecretListener : public IDeepLinkListener, public engine::Owner {
public:
    // It must outlive this.
    explicit DeleteDeviceSecretListener(TovariFamilyManager& manager) : m_Manager(manager) {}
    ~DeleteDeviceSecretListener() override { End(); }

    engine::Task<> OnLaunchWithDeepLink(std::string url) override;
    engine::Task<> OnDeepLinkActivated(std::string url) override { return OnLaunchWithDeepLink(std::move(url)); }
    void Dispose() override { End(); }

private:
    engine::Task<> DeleteDeviceSecret();

    TovariFamilyManager& m_Manager;
};

}  // namespace hub
