#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Secret.h"

namespace backend {

// What a browser asks of the loopback listener. The values are decoded, and empty where there are none.
struct RedirectRequest {
    // From the head of an HTTP request, which any program of this machine may have sent. None unless it is a GET.
    static std::optional<RedirectRequest> Read(std::string_view head);

    std::string path;
    engine::Secret code;
    std::string state;
    // Such as "access_denied". Only a plain word is kept, as it goes into the log.
    std::string error;
};

}  // namespace backend
