#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "backend/http/WebRequestBuilder.h"
#include "engine/web/WebRequest.h"

namespace hub {

// Puts requests together: each answers the request that it was given, with something more in it.
namespace RequestBuilder {

using backend::WebRequestBuilder::AppendFormData;
using backend::WebRequestBuilder::BuildRequest;
using backend::WebRequestBuilder::DeserializeJsonResponse;

engine::WebRequest& AppendJson(engine::WebRequest& request, std::string json);
// Without a type they are just bytes.
engine::WebRequest& AppendBytes(engine::WebRequest& request, std::string bytes, std::string mimetype = {});
engine::WebRequest& AppendFile(engine::WebRequest& request, const std::filesystem::path& filePath,
                               std::string mimetype = {});
// A failure is logged.
void SendAndForget(engine::WebRequest request);

// As a form in a browser writes a query: a blank is "+".
std::string EncodeQuery(const engine::FormFields& parameters);

}  // namespace RequestBuilder

namespace LogSplitUtility {

// Hands a long text on in pieces, for a log that would cut it off.
void Log(std::string_view report, const std::function<void(std::string_view)>& log);

}  // namespace LogSplitUtility
}  // namespace hub
