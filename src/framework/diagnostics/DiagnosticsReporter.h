#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <string>

#include "engine/tasks/Owner.h"
#include "engine/tasks/Task.h"
#include "framework/auth/IAuthenticator.h"
#include "framework/diagnostics/DiagnosticsFolderReportBuilder.h"

namespace framework {

// The service has not taken the report.
class DiagnosticsReporterException : public engine::Error {
public:
    DiagnosticsReporterException(std::int64_t status, const std::string& message, std::exception_ptr inner,
                                 std::source_location origin = std::source_location::current())
        : Error(message, std::move(inner), origin), StatusCode(status) {}

    std::int64_t StatusCode;
};

// It was not even reached.
class DiagnosticsReporterNetworkException : public DiagnosticsReporterException {
public:
    using DiagnosticsReporterException::DiagnosticsReporterException;
};

class IDiagnosticsReporter {
public:
    // Hears a fraction from 0 to 1.
    using Progress = std::function<void(float)>;

    virtual ~IDiagnosticsReporter() = default;

    virtual engine::Task<> Report(std::string message, engine::CancellationToken token, Progress progress = {}) = 0;
};

// Uploads an archive, a message and the builder's facts as one form; in the user's name, if somebody is logged in.
class DiagnosticsReporter : public engine::Owner, public IDiagnosticsReporter, public virtual IAuthenticable {
public:
    struct Settings {
        std::string endPoint = "https://diagnostics.invalid/reports";
        ENGINE_FIELDS(endPoint)
    };

    DiagnosticsReporter(Settings settings, const IDiagnosticReportBuilder& reportBuilder)
        : m_Settings(std::move(settings)), m_ReportBuilder(reportBuilder) {}
    ~DiagnosticsReporter() override { End(); }

    // The deployment's "DiagnosticsReporter".
    static Settings LoadSettings();
    static std::exception_ptr ParseBackendException(const engine::WebError& error);

    IAuthenticator* Authenticator() const override { return m_Authenticator; }
    void SetAuthenticator(IAuthenticator* authenticator) override { m_Authenticator = authenticator; }
    engine::Task<> Report(std::string message, engine::CancellationToken token, Progress progress = {}) override;
    virtual engine::WebHeaders AuthorizationHeaders() const;

private:
    engine::WebBody Form(const std::string& message) const;

    Settings m_Settings;
    const IDiagnosticReportBuilder& m_ReportBuilder;
    IAuthenticator* m_Authenticator = nullptr;
};

}  // namespace framework
