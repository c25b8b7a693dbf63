#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "engine/web/WebRequest.h"

namespace engine {

class IWebTransport;

// A task gives its answer out once: a copy of some megabytes would hold the frame.
template <>
inline constexpr bool kCanBeCopied<WebResponse> = false;

// Web requests on the frame loop. Left alone they go to the network, which nothing touches before the first one.
//     const WebResponse answer = co_await Web::Send({.method = "PUT", .url = url, .timeout = 20}, token);
namespace Web {

// Fails with a WebError; with an ArgumentError, before anything is sent, for an address that is not http or https
// and for a header that could end its line. An address that leads nowhere fails at once, without a look-up.
// The request is aborted when the token is cancelled, and when nobody holds or awaits the task any more.
// `progress` hears a fraction once a frame, and 1 when the answer is there.
[[nodiscard]] Task<WebResponse> Send(WebRequest request, CancellationToken token = {},
                                     std::function<void(float)> progress = {});

// Whether its host lies under ".invalid", as in the settings of a program that no deployment has given a server.
bool LeadsNowhere(std::string_view address);

// While it is, whoever runs frames faster than a clock must slow down, or the request would time out unheard.
bool IsWaitingForNetwork();

// For the requests from now on; those that are open get no answer.
void SetTransport(std::shared_ptr<IWebTransport> transport);
// Only the loop calls this.
void Poll();

}  // namespace Web
}  // namespace engine
