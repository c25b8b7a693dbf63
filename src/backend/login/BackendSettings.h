#pragma once

#include <string>

#include "backend/oauth/OAuthSettings.h"

namespace backend {

// Where the school's accounts are.
struct BackendSettings {
    // What the deployment says under "BackendSettings".
    static BackendSettings Load();

    // Of the web site and the user backend.
    std::string host = "https://school.invalid";
    OAuthSettings oauthSettings;
    ENGINE_FIELDS(host, oauthSettings)
};

}  // namespace backend
