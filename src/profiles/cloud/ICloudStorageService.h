#pragma once

#include <map>
#include <optional>
#include <string>
#include <utility>

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "framework/core/Commands.h"
#include "profiles/cloud/CloudStorageErrors.h"
#include "profiles/cloud/Metadata.h"

namespace profiles {

inline constexpr char kDefaultContentType[] = "application/octet-stream";

// A file is its bytes, held in a string.
struct CreateRequest {
    std::string File;
    std::string ContentType = kDefaultContentType;
    std::optional<MetadataMap> Metadata;
};

struct UpdateRequest {
    // Of the version that is to be replaced.
    std::string Identifier;
    std::string File;
    std::string ContentType = kDefaultContentType;
    std::optional<MetadataMap> Metadata;
};

struct ReadResult : MetadataHolder {
    ReadResult() = default;
    ReadResult(std::string file, MetadataMap metadata) : MetadataHolder(std::move(metadata)), File(std::move(file)) {}

    std::string File;
};

struct UpdateResult : MetadataHolder {
    UpdateResult() = default;
    UpdateResult(std::string path, MetadataMap metadata)
        : MetadataHolder(std::move(metadata)), PathToResource(std::move(path)) {}

    std::string PathToResource;
};

struct MetadataResult : MetadataHolder {
    using MetadataHolder::MetadataHolder;
};

struct MetadataListResult {
    // By path.
    std::map<std::string, MetadataResult> Inventory;
};

// The small files of one user, each under a path and with metadata. Every result names its version as "identifier",
// and a write that names any other than the stored one fails with 412: that alone orders calls that overlap.
// A refusal is a CloudStorageBackendException (404 no such file, 401 token refused), silence a
// CloudStorageNetworkException.
class ICloudStorageService {
public:
    using Progress = framework::Progress;
    using CancellationToken = engine::CancellationToken;

    virtual ~ICloudStorageService() = default;

    virtual engine::Task<UpdateResult> Create(CreateRequest create, std::string resourcePath, Progress progress,
                                              CancellationToken token) = 0;
    virtual engine::Task<ReadResult> Read(std::string resourcePath, Progress progress, CancellationToken token) = 0;
    virtual engine::Task<UpdateResult> Update(UpdateRequest update, std::string resourcePath, Progress progress,
                                              CancellationToken token) = 0;
    virtual engine::Task<> Delete(std::string resourcePath, std::string identifier, Progress progress,
                                  CancellationToken token) = 0;
    virtual engine::Task<MetadataResult> GetMetadata(std::string resourcePath, Progress progress,
                                                     CancellationToken token) = 0;
    virtual engine::Task<MetadataListResult> GetMetadataList(Progress progress, CancellationToken token) = 0;
};

// Both look at the file first, and then act on whatever version they saw.
inline namespace CloudStorageServiceExtensions {

engine::Task<UpdateResult> CreateOrUpdate(ICloudStorageService* service, CreateRequest request,
                                          std::string resourcePath, framework::Progress progress,
                                          engine::CancellationToken token);
// A file that isn't there is no failure.
engine::Task<> SafeDelete(ICloudStorageService* service, std::string resourcePath, engine::CancellationToken token);

}  // namespace CloudStorageServiceExtensions
}  // namespace profiles
