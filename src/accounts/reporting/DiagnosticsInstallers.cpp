/*
 * Wires up the sending of diagnostics reports and puts account facts into their metadata. The
 * scriptable installer binds its own report settings and hands over to the Mono installer, which
 * runs the reporter, view controller and deep link parts in that order. Report settings, device
 * and deep link manager are bound only where the container has none, so whoever binds them first
 * decides.
 */
#include "accounts/reporting/DiagnosticsInstallers.h"

#include "accounts/reporting/DiagnosticsReporterViewController.h"
#include "framework/links/DeepLinkManager.h"

namespace accounts {

using namespace engine;
using framework::DiagnosticsReporter;
using ReportSettings = framework::DiagnosticsFolderReportBuilder::Settings;

namespace {

void BindUnlessBound(Container& container, const ReportSettings& settings) {
    // The container gets a copy of its own, so the installer's settings needn't outlive the call.
    if (!container.Has<ReportSettings>()) container.BindInstance(std::make_shared<ReportSettings>(settings));
}

}  // namespace

DiagnosticsFolderReportBuilder::Metadata DiagnosticsFolderReportBuilder::GetMetadata() const {
    const backend::UserInfoPtr user = m_LoginAccessController.CurrentUser();
    const profiles::ProfileSessionPtr session = m_ProfileSessionManager.GetCurrent();
    // Nobody logged in, or nobody playing, gives the word "none", so the keys are present in every
    // report.
    Metadata facts{{"userId", user ? user->Id() : "none"},
                   {"userType", std::string(ToString(m_UserTypeManager.UserType()))},
                   {"currentProfile", session ? session->Profile()->Id() : "none"}};
    const Metadata general = framework::DiagnosticsFolderReportBuilder::GetMetadata();
    facts.insert(facts.end(), general.begin(), general.end());
    return facts;
}

void DiagnosticsScriptableInstaller::InstallBindings(Container& container) const {
    // Must come before the next installer, which binds default settings where it finds none; after
    // it, these would be passed over.
    BindUnlessBound(container, reportBuilderSettings);
    DiagnosticsReporterMonoInstaller{reporterSettings.endPoint}.InstallBindings(container);
}

void DiagnosticsReporterInstaller::InstallBindings(Container& container) const {
    BindUnlessBound(container, {});
    if (!container.Has<IDevice>()) container.Bind<ThisDevice>().As<IDevice>();
    // Without a namespace this is the accounts builder, not the framework's class of the same
    // name, so reports carry the user and profile facts.
    container.Bind<DiagnosticsFolderReportBuilder>().As<framework::IDiagnosticReportBuilder>();
    container.Bind<DiagnosticsReporter>(DiagnosticsReporter::Settings{endpoint})
        .As<framework::IDiagnosticsReporter, framework::IAuthenticable>();
}

void DiagnosticsReporterViewControllerInstaller::InstallBindings(Container& container) const {
    container.Bind<DiagnosticsReporterViewController>();
}

void DiagnosticsReporterDeepLinkInstaller::InstallBindings(Container& container) const {
    container.Bind<DiagnosticsReporterDeepLinker>().As<framework::IDeepLinkListener>();
    if (!container.Has<framework::DeepLinkManager>()) container.Bind<framework::DeepLinkManager>();
}

void DiagnosticsReporterMonoInstaller::InstallBindings(Container& container) const {
    DiagnosticsReporterInstaller{endpoint}.InstallBindings(container);
    DiagnosticsReporterViewControllerInstaller().InstallBindings(container);
    DiagnosticsReporterDeepLinkInstaller().InstallBindings(container);
}

}  // namespace accounts
