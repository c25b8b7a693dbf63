#include "profiles/cloud/CloudStorageServiceStub.h"

#include <fmt/core.h>

#include "engine/tasks/Waits.h"
#include "profiles/cloud/CloudStorageUtility.h"

namespace profiles {
namespace {

using engine::Task;
using ResourcePtr = ICloudStorageStub::ResourcePtr;
using enum HttpStatusCode;
using namespace CloudStorageUtility;

constexpr float kTransferSeconds = 1;
constexpr float kPeekSeconds = 0.5f;
constexpr float kProgressInterval = 0.05f;

Task<> EmulateProgress(framework::Progress progress, float duration, engine::CancellationToken token) {
    for (float elapsed = 0; progress && elapsed < duration;) {
        co_await engine::Delay(kProgressInterval, token);
        elapsed = std::min(elapsed + kProgressInterval, duration);
        progress(elapsed / duration);
    }
}

// These texts end in the log, so none says who the user is: only the token could.
[[noreturn]] void Refuse(HttpStatusCode status, fmt::format_string<const std::string&> text, const std::string& path) {
    throw CloudStorageBackendException(status, fmt::format(text, path));
}

void Store(ICloudStorageStub::Resource& resource, std::string file, std::optional<MetadataMap> metadata) {
    resource.data = std::move(file);
    resource.identifier = MD5Utility::CalculateBase64EncodedMD5(resource.data);
    if (metadata) resource.Metadata() = std::move(*metadata);
}

}  // namespace

DateTime CloudStorageServiceStub::UtcNow() const {
    return {DateTime::UtcNow().clock + NowDateTimeOffset, DateTimeKind::Utc};
}

Task<UpdateResult> CloudStorageServiceStub::Create(CreateRequest create, std::string path, Progress progress,
                                                   CancellationToken token) {
    AssertUriLength(path);
    AssertRequestBodySize(create.File);
    co_await EmulateNetwork(token);
    if (m_Storage.Contains(path, AuthToken)) Refuse(Forbidden, "Resource {} of user is already created", path);

    const auto resource = std::make_shared<ICloudStorageStub::Resource>();
    resource->authToken = AuthToken;
    resource->path = path;
    Store(*resource, std::move(create.File), std::move(create.Metadata));
    m_Storage.Add(resource);
    co_await EmulateProgress(progress, kTransferSeconds, token);
    co_return SetManagedEntries(*resource, Write::Create);
}

Task<ReadResult> CloudStorageServiceStub::Read(std::string path, Progress progress, CancellationToken token) {
    AssertUriLength(path);
    co_await EmulateNetwork(token);
    const ResourcePtr resource = m_Storage.Get(path, AuthToken);
    if (!resource) Refuse(NotFound, "Resource {} not found for user", path);
    co_await EmulateProgress(progress, kTransferSeconds, token);
    co_return ReadResult(resource->data, resource->Metadata());
}

Task<UpdateResult> CloudStorageServiceStub::Update(UpdateRequest update, std::string path, Progress progress,
                                                   CancellationToken token) {
    AssertUriLength(path);
    AssertRequestBodySize(update.File);
    co_await EmulateNetwork(token);
    const ResourcePtr resource = m_Storage.Get(path, AuthToken);
    if (!resource) Refuse(NotFound, "Resource {} of user not found", path);
    if (resource->identifier != update.Identifier) {
        Refuse(PreconditionFailed, "Resource {} of user cannot be replace: md5 do not match", path);
    }

    Store(*resource, std::move(update.File), std::move(update.Metadata));
    co_await EmulateProgress(progress, kTransferSeconds, token);
    co_return SetManagedEntries(*resource, Write::Update);
}

Task<> CloudStorageServiceStub::Delete(std::string path, std::string identifier, Progress, CancellationToken token) {
    AssertUriLength(path);
    co_await EmulateNetwork(token);
    if (!m_Storage.Get(path)) Refuse(PreconditionFailed, "Resource {} not found for token", path);
    const ResourcePtr resource = m_Storage.Get(path, AuthToken);
    if (!resource) Refuse(Unauthorized, "Unauthorized resource {} for token", path);
    if (resource->identifier != identifier) {
        Refuse(PreconditionFailed, "Cannot delete because resource {} md5 does not match", path);
    }
    m_Storage.Remove(resource);
}

Task<MetadataResult> CloudStorageServiceStub::GetMetadata(std::string path, Progress progress,
                                                          CancellationToken token) {
    AssertUriLength(path);
    co_await EmulateNetwork(token);
    const ResourcePtr resource = m_Storage.Get(path, AuthToken);
    if (!resource) Refuse(NotFound, "Resource {} not found", path);
    co_await EmulateProgress(progress, kPeekSeconds, token);
    co_return MetadataResult(resource->Metadata());
}

Task<MetadataListResult> CloudStorageServiceStub::GetMetadataList(Progress progress, CancellationToken token) {
    co_await EmulateNetwork(token);
    co_await EmulateProgress(progress, kTransferSeconds, token);
    MetadataListResult list;
    for (const ResourcePtr& resource : m_Storage.GetResources(AuthToken)) {
        list.Inventory.emplace(resource->path, resource->Metadata());
    }
    co_return list;
}

Task<> CloudStorageServiceStub::EmulateNetwork(CancellationToken token) {
    if (m_Network.NetworkError()) {
        if (m_Network.SingleError()) m_Network.SetNetworkError(false);
        throw CloudStorageNetworkException("Simulated network error");
    }
    if (const HttpStatusCode status = m_Network.HttpStatusCode(); !IsSuccessStatusCode(status)) {
        if (m_Network.SingleError()) m_Network.SetHttpStatusCode(OK);
        throw CloudStorageBackendException(status, ToString(status));
    }
    co_await engine::Delay(m_Network.Delay(), token);
}

UpdateResult CloudStorageServiceStub::SetManagedEntries(ICloudStorageStub::Resource& resource, Write write) const {
    namespace Field = Constants::MetadataField;
    MetadataMap& metadata = resource.Metadata();
    for (const char* key : {Field::Identifier, Field::Md5Hash, Field::ETag, Field::ContentMD5}) {
        metadata.Set(key, resource.identifier);
    }
    if (write == Write::Create) metadata.Set(Field::CreatedOn, UtcNow().ToInvariantString());
    metadata.Set(Field::LastModified, UtcNow().ToInvariantString());
    metadata.Set(Field::ContentLength, std::to_string(resource.data.size()));
    metadata.Set(Field::FileName, LastSegment(resource.path));
    metadata.Set(Field::ContentType, "json");
    return {resource.path, metadata};
}

}  // namespace profiles
