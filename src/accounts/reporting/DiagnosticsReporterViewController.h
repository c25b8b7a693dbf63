#pragma once

#include <string>

#include "engine/container/Lifecycle.h"
#include "engine/core/Event.h"
#include "engine/tasks/Task.h"
#include "framework/diagnostics/DiagnosticsReporter.h"
#include "framework/links/IDeepLinkListener.h"

namespace backend {
class DeepLinkListener;
}

namespace accounts {

// Sends a report of a problem, and tells the user how that went, in the dialogs of whichever scene is shown. Where
// there are none, nobody can be asked, so a report that needs a yes isn't sent.
class DiagnosticsReporterViewController : public engine::Owner, public engine::IDisposable {
public:
    enum class Confirmation { Asked, Skipped };

    explicit DiagnosticsReporterViewController(framework::IDiagnosticsReporter& diagnosticsReporter)
        : m_DiagnosticsReporter(diagnosticsReporter) {}
    ~DiagnosticsReporterViewController() override { End(); }

    // A failure of the upload is told to the user, and fails nobody. Any other is the caller's.
    engine::Task<> SendReport(std::string message, Confirmation confirmation, engine::CancellationToken token = {});
    // Reports under way end without a word.
    void Dispose() override { End(); }

    // After one that has arrived.
    engine::Event<> OnSendDiagnosticReport;

private:
    framework::IDiagnosticsReporter& m_DiagnosticsReporter;
};

// Sends a report, unasked, when the program is opened with a link that has "diagnostics" in it.
class DiagnosticsReporterDeepLinker : public framework::IDeepLinkListener, public engine::IInitializable {
public:
    // The login's listener may be none; it is told that this link is not for it.
    DiagnosticsReporterDeepLinker(DiagnosticsReporterViewController& diagnosticReporter,
                                  backend::DeepLinkListener* oauthDeepLinkListener)
        : m_DiagnosticReporter(diagnosticReporter), m_OAuthDeepLinkListener(oauthDeepLinkListener) {}

    void Initialize() override;
    void OnDeepLinkActivated(const std::string& uri) override;

private:
    DiagnosticsReporterViewController& m_DiagnosticReporter;
    backend::DeepLinkListener* m_OAuthDeepLinkListener;
};

}  // namespace accounts
