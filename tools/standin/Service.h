#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/JsonFwd.h"
#include "engine/core/Time.h"
#include "engine/web/WebRequest.h"

namespace standin {

using engine::HttpStatusCode;
using engine::WebResponse;

// What all services share.
struct Setting {
    // Where they keep their data. Left empty, they forget it.
    std::filesystem::path folder;
    std::function<std::chrono::system_clock::time_point()> now = engine::Time::UtcNow;
    // How long a token is good that is granted from now on.
    int tokenSeconds = 3600;
};

// A request as a service reads it.
struct Call {
    explicit Call(const engine::WebRequest& request);

    // What follows the prefix in the path, or none when the path begins otherwise.
    std::optional<std::string> PathAfter(std::string_view prefix) const;
    // Empty when there is none.
    std::string Query(std::string_view name) const;

    const std::string& method;
    const engine::WebHeaders& headers;
    const std::string& body;
    // "http://127.0.0.1:4711"
    std::string origin;
    // No longer escaped.
    std::string path;
    engine::FormFields query;
};

// Thrown, it becomes the answer.
struct Refusal {
    HttpStatusCode status;
    std::string reason;
};

// One outside service. It knows its calls by their paths, so any host name reaches it.
class IService {
public:
    virtual ~IService() = default;

    // Adds the settings that point the game at this service.
    virtual void Describe(const std::string& origin, engine::Json& deployment) const = 0;
    // None for a call that is another's. A FormatError is answered with 400.
    virtual std::optional<WebResponse> Answer(const Call& call) = 0;
};

WebResponse JsonAnswer(const engine::Json& document);
// The parts of a multipart form.
std::vector<engine::WebBody::Part> ReadMultipart(std::string_view body);

}  // namespace standin
