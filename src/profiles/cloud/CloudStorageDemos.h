#pragma once

#include <memory>
#include <string>

#include "engine/graphics/Texture.h"
#include "engine/scene/Component.h"
#include "profiles/cloud/CloudStorageConfig.h"
#include "profiles/cloud/ICloudStorageService.h"

// Aids for a developer: each tries one client on the pixels of a picture, and writes every step to the log.
// A step that fails is logged too, and stops nothing. Fill the fields before the component starts. No scene of the
// program holds one.
namespace profiles {

// Takes all its steps by itself, one after the other.
class CloudStorageSasServiceDemo : public engine::Component {
public:
    std::string GetPathToResource() const;

    void Initalise();
    engine::Task<> Create();
    engine::Task<> Upload();
    engine::Task<> Download();
    engine::Task<> GetMetadata();
    engine::Task<> List();
    engine::Task<> Delete();

    engine::Secret token;
    std::string cloudStorageUri = cloudStorageConfig.Load().GetUri(StagingPhase::Development);
    const engine::Texture* imageToUpload = nullptr;
    std::string ETagCache;

private:
    void Start() override { RunAll(); }
    engine::Task<> RunAll();

    std::unique_ptr<ICloudStorageService> m_CloudStorageSasService;
};

// Waits for buttons to call its commands, which nobody need await.
class CloudStorageFrontEndProxyServiceDemo : public engine::Component {
public:
    std::string GetPathToResource() const;

    engine::Task<> Upload();
    engine::Task<> Download();
    engine::Task<> Delete();
    engine::Task<> Peek();
    engine::Task<> List();
    static void Report(float fraction);

    engine::Secret token;
    const engine::Texture* imageToUpload = nullptr;
    CloudStorageScriptableConfig scriptableConfig = cloudStorageConfig.Load();
    StagingPhase stagingPhase = StagingPhase::Local;

private:
    void Start() override;
    ICloudStorageService& Cloud() const;

    std::unique_ptr<ICloudStorageService> m_CloudStorage;
};

}  // namespace profiles
