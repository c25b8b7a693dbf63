#pragma once

#include <cstddef>
#include <memory>

#include "engine/web/WebRequest.h"

namespace engine {

// One request under way. Destroying it aborts the request.
class IWebTransfer {
public:
    virtual ~IWebTransfer() = default;

    virtual bool IsDone() const = 0;
    // From 0 to 1.
    virtual float Progress() const = 0;
    // Once, when it is done: the answer, whatever its status, or a WebError.
    virtual WebResponse TakeResponse() = 0;
};

// Carries one request to one server, and never waits. Checks, redirects, statuses and time-outs are left to `Web`,
// so that they are the same with a network and without. It outlives its transfers.
class IWebTransport {
public:
    // A longer answer is a WebError of the kind Data.
    static constexpr std::size_t kLongestBody = 32 << 20;

    virtual ~IWebTransport() = default;

    // Whether answers take real time, not just frames.
    virtual bool UsesNetwork() const = 0;

    // The request outlives the transfer.
    virtual std::unique_ptr<IWebTransfer> Start(const WebRequest& request) = 0;
    // Once a frame.
    virtual void Poll() = 0;
};

}  // namespace engine
