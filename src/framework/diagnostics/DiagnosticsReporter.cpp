#include "framework/diagnostics/DiagnosticsReporter.h"

#include "engine/web/Web.h"
#include "framework/settings/SettingsAsset.h"

namespace framework {

using namespace engine;

namespace {

const SettingsAsset<DiagnosticsReporter::Settings> reporterSettings{"DiagnosticsReporter"};

}  // namespace

DiagnosticsReporter::Settings DiagnosticsReporter::LoadSettings() {
    return reporterSettings.Load();
}

Task<> DiagnosticsReporter::Report(std::string message, CancellationToken token, Progress progress) {
    WebRequest request{
        .method = "POST", .url = m_Settings.endPoint, .headers = AuthorizationHeaders(), .body = Form(message)};
    try {
        co_await Web::Send(std::move(request), token, std::move(progress));
    } catch (const WebError& error) {
        std::rethrow_exception(ParseBackendException(error));
    }
}

WebBody DiagnosticsReporter::Form(const std::string& message) const {
    auto [archive, fileName] = m_ReportBuilder.GetData();
    std::vector<WebBody::Part> parts;
    parts.push_back({"File", std::move(archive), fileName, "application/zip"});
    parts.push_back({"message", message});
    for (const auto& [key, value] : m_ReportBuilder.GetMetadata()) parts.push_back({key, value});
    return WebBody::Multipart(parts);
}

WebHeaders DiagnosticsReporter::AuthorizationHeaders() const {
    WebHeaders headers;
    if (m_Authenticator && m_Authenticator->CanAuthenticate()) m_Authenticator->AuthenticateRequestHeaders(headers);
    return headers;
}

std::exception_ptr DiagnosticsReporter::ParseBackendException(const WebError& error) {
    const int status = ToNumber(error.Status());
    const std::string message = error.what();
    if (error.IsNetworkError()) {
        return AsExceptionPtr(
            DiagnosticsReporterNetworkException(status, "Network Error: " + message, AsExceptionPtr(error)));
    }
    return AsExceptionPtr(DiagnosticsReporterException(status, message, AsExceptionPtr(error)));
}

}  // namespace framework
