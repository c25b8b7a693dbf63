// Any program of the machine can talk to the login's port.

#include <cstdint>
#include <cstdlib>

#include "backend/oauth/RedirectRequest.h"
#include "engine/web/Url.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using backend::RedirectRequest;
    const std::string bytes(data, data + size);

    for (const std::string& head : {bytes, "GET /?" + bytes + " HTTP/1.1", "GET /?error=" + bytes + " HTTP/1.1"}) {
        const auto request = RedirectRequest::Read(head);
        // The error goes into the log.
        if (request && (!request->path.starts_with('/') || engine::EscapeUrl(request->error) != request->error)) {
            std::abort();
        }
    }

    // Whatever a server chooses as its code comes through as it was.
    const auto sound =
        RedirectRequest::Read("GET /?code=" + engine::EscapeUrl(bytes) + "&state=7 HTTP/1.1\r\n" + bytes);
    if (!sound || sound->code.Reveal() != bytes || sound->state != "7") std::abort();
    return 0;
}
