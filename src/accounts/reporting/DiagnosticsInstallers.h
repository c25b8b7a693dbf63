#pragma once

#include <string>

#include "accounts/base/UserType.h"
#include "backend/login/ILoginAccessController.h"
#include "framework/core/StandaloneScriptableInstaller.h"
#include "framework/diagnostics/DiagnosticsReporter.h"
#include "profiles/sessions/ProfileSessionManager.h"

namespace accounts {

// Puts before the usual facts who is logged in, and who plays.
class DiagnosticsFolderReportBuilder : public framework::DiagnosticsFolderReportBuilder {
public:
    DiagnosticsFolderReportBuilder(const Settings& settings, const engine::IDevice& device,
                                   backend::ILoginAccessController& loginAccessController,
                                   IUserTypeManager& userTypeManager,
                                   profiles::IProfileSessionManager& profileSessionManager)
        : framework::DiagnosticsFolderReportBuilder(settings, device),
          m_LoginAccessController(loginAccessController),
          m_UserTypeManager(userTypeManager),
          m_ProfileSessionManager(profileSessionManager) {}

    Metadata GetMetadata() const override;

private:
    backend::ILoginAccessController& m_LoginAccessController;
    IUserTypeManager& m_UserTypeManager;
    profiles::IProfileSessionManager& m_ProfileSessionManager;
};

// Binds all that it takes to send a report, from a button or a link.
struct DiagnosticsScriptableInstaller : framework::StandaloneScriptableInstaller<framework::IDiagnosticsReporter> {
    void InstallBindings(engine::Container& container) const override;

    // What the container has already is used in place of these.
    framework::DiagnosticsFolderReportBuilder::Settings reportBuilderSettings;
    framework::DiagnosticsReporter::Settings reporterSettings = framework::DiagnosticsReporter::LoadSettings();
};

// The same in parts, for a scene that has a reporter of its own.
struct DiagnosticsReporterInstaller {
    void InstallBindings(engine::Container& container) const;

    std::string endpoint;
};

struct DiagnosticsReporterViewControllerInstaller {
    void InstallBindings(engine::Container& container) const;
};

struct DiagnosticsReporterDeepLinkInstaller {
    void InstallBindings(engine::Container& container) const;
};

struct DiagnosticsReporterMonoInstaller {
    void InstallBindings(engine::Container& container) const;

    std::string endpoint;
};

}  // namespace accounts
