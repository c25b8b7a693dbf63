#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "engine/web/WebRequest.h"

namespace standin {

struct ServerOptions {
    // 0 is any that is free.
    int port = 0;
    // PEM files. With them it speaks https.
    std::filesystem::path certificate;
    std::filesystem::path key;
};

// Puts a function on 127.0.0.1 for as long as it lives. The function runs on other threads, one call at a time.
// A WebError that it throws is acted out: the server stalls, breaks its answer off, or hangs up without a word.
class Server {
public:
    using Function = std::function<engine::WebResponse(const engine::WebRequest&)>;

    // A port that is taken is an IOError.
    explicit Server(Function function, const ServerOptions& options = {});
    ~Server();

    // "http://127.0.0.1:4711"
    const std::string& Origin() const;

private:
    class Running;
    std::unique_ptr<Running> m_Running;
};

}  // namespace standin
