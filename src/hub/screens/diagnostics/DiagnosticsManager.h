#pragma once

#include <exception>
#include <string>

#include "engine/core/Event.h"
#include "engine/tasks/Task.h"
#include "framework/diagnostics/DiagnosticsReporter.h"

namespace hub {

// Sends a report to the maker, and tells the parent how that went. Meanwhile the hub's spinner covers the screen.
class DiagnosticsManager : public engine::Owner {
public:
    // It must outlive this.
    explicit DiagnosticsManager(framework::IDiagnosticsReporter& reporter) : diagnosticsReporter(reporter) {}
    ~DiagnosticsManager() { End(); }

    // Of the hub.
    static std::string Localize(const std::string& key);
    static std::string SendBug() { return Localize("send_diagnostics_title"); }
    static std::string SendBugQuestion() { return Localize("send_diagnostics_message"); }
    static std::string SendBugConfirmation() { return Localize("send_diagnostics_success"); }
    static std::string NoConnexion_Message() { return Localize("not_connected_to_internet"); }
    static std::string SomethingWrong_Title() { return Localize("generic_error_unexpected_title"); }
    static std::string SomethingWrong_Message() { return Localize("generic_error_unexpected_message"); }
    static std::string Yes() { return Localize("ok"); }
    static std::string No() { return Localize("cancel"); }
    static std::string Ok() { return Localize("ok"); }

    // At once; `confirmation` changes nothing here.
    engine::Task<> SendReport(std::string message, bool confirmation, engine::CancellationToken token);
    // With `confirmation` it asks first.
    engine::Task<> SendReportWithUserDialog(std::string message, bool confirmation, engine::CancellationToken token);

    // After a report was sent, and the parent has read so.
    engine::Event<> OnSendDiagnosticReport;

private:
    engine::Task<> Send(std::string message, engine::CancellationToken token);
    // Until the parent has read it.
    engine::Task<> Tell(std::string title, std::string message, engine::CancellationToken token);
    static std::string Explain(const std::exception_ptr& error);

    framework::IDiagnosticsReporter& diagnosticsReporter;
};

}  // namespace hub
