/*
 * Exercises two cloud storage clients with the raw pixels of a picture and logs what comes back.
 * The signed-address demo runs by itself: RunAll builds the client, then awaits six steps in
 * order, handing the file's version from one to the next through ETagCache. The proxy demo builds
 * its client in Start and then waits for single commands. It stores no version but recomputes a
 * hash of the pixels when it needs one.
 */
#include "profiles/cloud/CloudStorageDemos.h"

#include <fmt/core.h>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "framework/core/BuildEnv.h"
#include "profiles/cloud/CloudStorageFrontEndProxyService.h"
#include "profiles/cloud/CloudStorageSasService.h"
#include "profiles/cloud/CloudStorageUtility.h"

namespace profiles {
namespace {

using namespace engine;
using SasDemo = CloudStorageSasServiceDemo;
using ProxyDemo = CloudStorageFrontEndProxyServiceDemo;

// Turns a missing picture into an error that names the cause, where a null pointer would otherwise
// be followed.
const Texture& Required(const Texture* picture) {
    return picture ? *picture : throw MissingObjectError("The demo has no picture to upload");
}

std::string BytesOf(const Texture* picture) {
    // Kept in a variable because the bytes below are a view into it; the returned string is a copy
    // that outlives both. These are bare pixels, not an encoded picture file.
    const Image image = Required(picture).Pixels();
    const auto bytes = std::as_bytes(image.Pixels());
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// Three entries, counted from `first`. The keys are in lower case, or no client would send them.
MetadataMap SampleMetadata(int first, const char* valuePattern) {
    MetadataMap metadata;
    for (int number = first; number < first + 3; ++number) {
        // From 4 and "string{}" come additionalprop4 to additionalprop6 with the values string4 to
        // string6. A pattern without braces, as the proxy demo passes, gives the three entries the
        // same value. The pattern is a parameter, so it has to be marked as known at run time
        // only.
        metadata.Add(fmt::format("additionalprop{}", number), fmt::format(fmt::runtime(valuePattern), number));
    }
    return metadata;
}

void LogEntries(const IMetadataHolder& holder) {
    for (const auto& [key, value] : holder.Metadata()) Log::Info(key + " : " + value.value_or(""));
}

void LogFile(const ReadResult& result) {
    Log::Info(fmt::format("File: {} bytes", result.File.size()));
    LogEntries(result);
}

}  // namespace

// --- Signed addresses

std::string SasDemo::GetPathToResource() const {
    // The lower-case bundle id, a fixed profile folder and the picture's name, escaped so that a
    // blank or the like does not break the address. Without a picture this throws, and so does
    // each step except List.
    return fmt::format("{}/profile1/{}", ToLower(framework::BuildEnv::GetPref("BUILD_BUNDLE_ID").value_or("")),
                       EscapeUrl(Required(imageToUpload).Name()));
}

// Has to run before any step, as the steps use the client without a check; RunAll sees to it. Both
// services get the same time limit.
void SasDemo::Initalise() {
    m_CloudStorageSasService = std::make_unique<CloudStorageSasService>(
        std::make_shared<SasProviderWithAuthTokenService>(token, cloudStorageUri, kCloudTimeout),
        std::make_shared<BlobStorageService>(kCloudTimeout));
}

Task<> SasDemo::RunAll() {
    Initalise();
    // The order matters: Create yields the version that Upload needs, Upload the one for Delete,
    // and the reading steps need the file to be there still.
    for (const auto step : {&SasDemo::Create, &SasDemo::Upload, &SasDemo::Download, &SasDemo::GetMetadata,
                            &SasDemo::List, &SasDemo::Delete}) {
        try {
            co_await (this->*step)();
        } catch (const Error& error) {
            // Caught inside the loop, so that the remaining steps run even after a failure. They
            // then work with whatever version ETagCache last held.
            Log::Exception(error);
        }
    }
}

Task<> SasDemo::Create() {
    Log::Info("Try Create");
    Log::Info("Uploading to: " + GetPathToResource());
    const UpdateResult result = co_await m_CloudStorageSasService->Create(
        {.File = BytesOf(imageToUpload), .Metadata = SampleMetadata(1, "string{}")}, GetPathToResource(), {}, {});
    Log::Info("File successfully created.");
    LogEntries(result);
    ETagCache = GetETag(result);
}

Task<> SasDemo::Upload() {
    Log::Info("Try Upload");
    Log::Info("Uploading to: " + GetPathToResource());
    // Numbering from 4 makes these entries differ from the 1 to 3 of Create, so the log shows
    // which write the metadata come from.
    const UpdateResult result = co_await m_CloudStorageSasService->Update(
        {.Identifier = ETagCache, .File = BytesOf(imageToUpload), .Metadata = SampleMetadata(4, "string{}")},
        GetPathToResource(), {}, {});
    Log::Info("File successfully uploaded.");
    LogEntries(result);
    // The update gave the file a new version; with the old one Delete would be refused.
    ETagCache = GetIdentifier(result);
}

Task<> SasDemo::Download() {
    Log::Info("Try Download");
    LogFile(co_await m_CloudStorageSasService->Read(GetPathToResource(), {}, {}));
}

Task<> SasDemo::GetMetadata() {
    Log::Info("Try Get Metadata");
    LogEntries(co_await m_CloudStorageSasService->GetMetadata(GetPathToResource(), {}, {}));
}

Task<> SasDemo::List() {
    Log::Info("Try List");
    Log::Info(ToJsonText(co_await m_CloudStorageSasService->GetMetadataList({}, {})));
}

Task<> SasDemo::Delete() {
    Log::Info("Try Delete");
    co_await m_CloudStorageSasService->Delete(GetPathToResource(), ETagCache, {}, {});
}

// --- The proxy

void ProxyDemo::Start() {
    // The address is chosen by the demo's own stagingPhase, not by the one inside the config. Both
    // are read once, so a later change to the fields has no effect on this client.
    m_CloudStorage =
        std::make_unique<CloudStorageFrontEndProxyWithAuthTokenService>(token, scriptableConfig.GetUri(stagingPhase));
}

ICloudStorageService& ProxyDemo::Cloud() const {
    // A button may call a command before Start has run; this makes that a clear error.
    return m_CloudStorage ? *m_CloudStorage : throw InvalidOperationError("The demo has not started yet");
}

std::string ProxyDemo::GetPathToResource() const {
    // Unlike the signed-address demo, it puts no bundle id in front.
    return "profile1/" + EscapeUrl(Required(imageToUpload).Name());
}

Task<> ProxyDemo::Upload() {
    Log::Info("Uploading to: " + GetPathToResource());
    const std::string file = BytesOf(imageToUpload);
    // The identifier is a hash of the content being sent, in hexadecimal, not an entity tag given
    // out by the store.
    const UpdateResult result = co_await Cloud().Update({.Identifier = MD5Utility::CalculateHexEncodedMD5Hash(file),
                                                         .File = file,
                                                         .Metadata = SampleMetadata(1, "string")},
                                                        GetPathToResource(), Report, {});
    Log::Info("File successfully uploaded to: " + result.PathToResource);
}

Task<> ProxyDemo::Download() {
    Log::Info("Downloading file from " + GetPathToResource());
    LogFile(co_await Cloud().Read(GetPathToResource(), Report, {}));
}

Task<> ProxyDemo::Delete() {
    Log::Info("Deleting file at " + GetPathToResource());
    // The hash is worked out again from the picture, so it matches the upload as long as the
    // pixels have not changed since.
    co_await Cloud().Delete(GetPathToResource(), MD5Utility::CalculateHexEncodedMD5Hash(BytesOf(imageToUpload)), {},
                            {});
}

Task<> ProxyDemo::Peek() {
    Log::Info("Peek at: " + GetPathToResource());
    const MetadataResult result = co_await Cloud().GetMetadata(GetPathToResource(), {}, {});
    Log::Info(ToJsonText(result.Metadata()));
}

Task<> ProxyDemo::List() {
    Log::Info("Listing files in cloud storage");
    Log::Info(ToJsonText(co_await Cloud().GetMetadataList({}, {})));
}

void ProxyDemo::Report(float fraction) {
    // Takes a fraction of the whole: 0.256 is logged as 25.60 %.
    Log::Info(fmt::format("Progress: {:.2f} %", fraction * 100));
}

}  // namespace profiles
