#pragma once

#include <optional>
#include <string>

#include "engine/core/Errors.h"
#include "engine/core/Record.h"
#include "engine/web/WebRequest.h"

namespace backend {

namespace EngineWebRequestExtension {

// Each takes the place of any header that has its name.
void AddExtraHeaders(engine::WebRequest& request, const engine::WebHeaders& headers);
void TryAddExtraHeaders(engine::WebRequest& request, const std::optional<engine::WebHeaders>& headers);

}  // namespace EngineWebRequestExtension

namespace WebRequestBuilder {

// `timeout` is in whole seconds.
engine::WebRequest BuildRequest(std::string method, std::string url, int timeout);
// These two answer the request that they were given.
engine::WebRequest& SetHeaders(engine::WebRequest& request, const std::optional<engine::WebHeaders>& headers);
engine::WebRequest& AppendFormData(engine::WebRequest& request, const engine::FormFields& form);

template <class M>
M DeserializeJsonResponse(const engine::WebResponse& response) {
    if (response.body.empty()) throw engine::InvalidOperationError("There is no json body to deserialize");
    return engine::FromJsonText<M>(response.body);
}

}  // namespace WebRequestBuilder
}  // namespace backend
