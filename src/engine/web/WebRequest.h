#pragma once

#include <initializer_list>
#include <optional>
#include <source_location>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Errors.h"
#include "engine/web/HttpStatusCode.h"
#include "engine/web/Url.h"

namespace engine {

// Headers in their order and their spelling. A name is found in any letter case.
class WebHeaders {
public:
    using Header = std::pair<std::string, std::string>;

    WebHeaders() = default;
    WebHeaders(std::initializer_list<Header> headers) : m_Headers(headers) {}

    // The first of that name.
    std::optional<std::string> Find(std::string_view name) const;
    auto begin() const { return m_Headers.begin(); }
    auto end() const { return m_Headers.end(); }
    bool operator==(const WebHeaders&) const = default;

    void Add(std::string name, std::string value) { m_Headers.emplace_back(std::move(name), std::move(value)); }

private:
    std::vector<Header> m_Headers;
};

// What a request carries, and of which type. Left alone it is nothing, and no content type is sent.
struct WebBody {
    // A field of a multipart form; with a file name, a file.
    struct Part {
        std::string name;
        std::string bytes;
        std::string fileName;
        std::string contentType;
    };

    std::string bytes;
    std::string contentType;

    static WebBody Json(std::string text) { return {std::move(text), "application/json"}; }
    static WebBody Form(const FormFields& fields) { return {EncodeForm(fields), "application/x-www-form-urlencoded"}; }
    static WebBody Multipart(const std::vector<Part>& parts);
};

// WithinServer is for a body that holds a secret, which a redirect may carry along.
enum class Redirects { Follow, WithinServer, Stop };

struct WebRequest {
    std::string method = "GET";
    std::string url;
    WebHeaders headers;
    WebBody body;
    // Whole seconds for all of it; 0 is no limit.
    int timeout = 0;
    // With Stop, a redirect is an answer like any other. With WithinServer, one to another server is an error.
    Redirects redirects = Redirects::Follow;

    // "GET https://host/path": all that an error or a log may say of a request.
    std::string Describe() const;
};

struct WebResponse {
    HttpStatusCode status = HttpStatusCode::OK;
    WebHeaders headers;
    std::string body;
};

// A request that has failed. Its text never holds a query, a header or a body.
class WebError : public Error {
public:
    enum class Kind {
        Connection,  // The server was not reached, was not trusted, or went away.
        Timeout,
        Status,  // It answered 400 or above.
        Data,    // Its answer can't be used: cut off, too long, no HTTP, or a redirect that is not followed.
    };

    WebError(Kind kind, const std::string& message, WebResponse response = {.status = HttpStatusCode::None},
             std::source_location origin = std::source_location::current())
        : Error(message, origin), m_Kind(kind), m_Response(std::move(response)) {}

    // Callers know a time-out by its whole text, so it names no request.
    static WebError TimedOut() { return {Kind::Timeout, "Request timeout"}; }
    // "GET https://host/path: why". It keeps the head of what had come.
    static WebError Of(Kind kind, const WebRequest& request, std::string_view why,
                       const WebResponse& begun = {.status = HttpStatusCode::None},
                       std::source_location origin = std::source_location::current());

    Kind GetKind() const { return m_Kind; }
    // True for Connection and Timeout.
    bool IsNetworkError() const { return m_Kind == Kind::Connection || m_Kind == Kind::Timeout; }
    HttpStatusCode Status() const { return m_Response.status; }
    // Whole for Status; for Data without its body.
    const WebResponse& Response() const { return m_Response; }

private:
    Kind m_Kind;
    WebResponse m_Response;
};

}  // namespace engine
