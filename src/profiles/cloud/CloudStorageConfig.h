/*
 * Holds the token and the cloud addresses that a developer's tools use, one address for each
 * staging phase. Callers go through ICloudStorageConfig; the scriptable form wraps the plain one
 * and is what the settings asset loads. Uri follows the configured phase, while GetUri lets a
 * caller name another.
 */
#pragma once

#include <string>

#include "engine/core/Secret.h"
#include "framework/settings/SettingsAsset.h"

namespace profiles {

enum class StagingPhase { Local, Development, Production };

// Which cloud a developer tries the clients on, and as whom. The hosts have their own settings.
class ICloudStorageConfig {
public:
    virtual ~ICloudStorageConfig() = default;

    virtual const engine::Secret& AuthToken() const = 0;
    virtual const std::string& Uri() const = 0;
    virtual const std::string& GetUri(StagingPhase phase) const = 0;
};

// Left alone, its addresses lead nowhere.
struct CloudStorageConfig : ICloudStorageConfig {
    const engine::Secret& AuthToken() const override { return authToken; }
    // With the default phase, Local, this yields localUri.
    const std::string& Uri() const override { return GetUri(stagingPhase); }
    const std::string& GetUri(StagingPhase phase) const override {
        if (phase == StagingPhase::Production) return productionUri;
        // Whatever is neither Production nor Development falls back to the local address, so a new
        // phase needs a branch of its own here.
        return phase == StagingPhase::Development ? developmentUri : localUri;
    }

    engine::Secret authToken;
    StagingPhase stagingPhase = StagingPhase::Local;
    std::string localUri = "https://local.cloud.invalid";
    std::string developmentUri = "https://development.cloud.invalid";
    std::string productionUri = "https://cloud.invalid";
    ENGINE_FIELDS(authToken, stagingPhase, localUri, developmentUri, productionUri)
};

// Adds no rules of its own: the three calls are passed on to the config inside.
struct CloudStorageScriptableConfig : ICloudStorageConfig {
    const engine::Secret& AuthToken() const override { return config.AuthToken(); }
    const std::string& Uri() const override { return config.Uri(); }
    const std::string& GetUri(StagingPhase phase) const override { return config.GetUri(phase); }

    CloudStorageConfig config;
    ENGINE_FIELDS(config)
};

// Being inline, this is one object for the whole program, however many files include the header.
inline const framework::SettingsAsset<CloudStorageScriptableConfig> cloudStorageConfig{"CloudStorageConfig"};

}  // namespace profiles
