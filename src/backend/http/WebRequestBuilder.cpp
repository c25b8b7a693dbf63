#include "backend/http/WebRequestBuilder.h"

#include "engine/core/Strings.h"

namespace backend {

using namespace engine;

void EngineWebRequestExtension::AddExtraHeaders(WebRequest& request, const WebHeaders& headers) {
    for (const auto& [name, value] : headers) {
        WebHeaders others;
        for (const WebHeaders::Header& header : request.headers) {
            if (!EqualsIgnoreCase(header.first, name)) others.Add(header.first, header.second);
        }
        request.headers = std::move(others);
        request.headers.Add(name, value);
    }
}

void EngineWebRequestExtension::TryAddExtraHeaders(WebRequest& request, const std::optional<WebHeaders>& headers) {
    if (headers) AddExtraHeaders(request, *headers);
}

WebRequest WebRequestBuilder::BuildRequest(std::string method, std::string url, int timeout) {
    return {.method = std::move(method), .url = std::move(url), .timeout = timeout};
}

WebRequest& WebRequestBuilder::SetHeaders(WebRequest& request, const std::optional<WebHeaders>& headers) {
    EngineWebRequestExtension::TryAddExtraHeaders(request, headers);
    return request;
}

WebRequest& WebRequestBuilder::AppendFormData(WebRequest& request, const FormFields& form) {
    request.body = WebBody::Form(form);
    return request;
}

}  // namespace backend
