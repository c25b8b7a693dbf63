#pragma once

#include <functional>
#include <list>
#include <memory>

#include "engine/web/IWebTransport.h"

namespace test {

// A whole server. It throws the WebError that a bad network would cause; a time-out then takes its full time.
using WebServer = std::function<engine::WebResponse(const engine::WebRequest&)>;

// The web without sockets, threads or real time: a function hears each request in the next frame, and answers at once.
// A request that is aborted before then never arrives.
class FunctionTransport : public engine::IWebTransport {
public:
    explicit FunctionTransport(WebServer server) : m_Server(std::move(server)) {}

    bool UsesNetwork() const override { return false; }

    std::unique_ptr<engine::IWebTransfer> Start(const engine::WebRequest& request) override;
    void Poll() override;

private:
    class Transfer;

    WebServer m_Server;
    std::list<Transfer*> m_Unsent;
};

}  // namespace test
