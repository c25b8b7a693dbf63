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

    void Fields(engine::FieldList& field) {
        // Its name in older deployments.
        field("endPointAPI", host);
        field("host", host);
        field("oauthSettings", oauthSettings);
    }
};

}  // namespace backend
