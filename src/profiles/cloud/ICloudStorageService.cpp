/*
 * Builds two compound calls on the storage interface: look up the identifier at a path, then
 * choose the next call by whether a file was there. The service is a bare pointer that is used
 * again after a wait, so it must live until the task is over.
 */
#include "profiles/cloud/ICloudStorageService.h"

namespace profiles {
namespace {

using engine::CancellationToken;
using engine::Task;

// None where there is no file.
Task<std::optional<std::string>> PeekIdentifier(ICloudStorageService* service, std::string path,
                                                CancellationToken token) {
    try {
        // An answer whose identifier has no value yields an empty text, which still counts as a
        // file that exists.
        co_return GetIdentifier(co_await service->GetMetadata(path, {}, token));
    } catch (const CloudStorageBackendException& error) {
        // Only a 404 means that there is no file. Were a 401 swallowed as well, CreateOrUpdate
        // would go on to create a file that may already exist.
        if (error.StatusCode() != HttpStatusCode::NotFound) throw;
    }
    co_return std::nullopt;
}

}  // namespace

inline namespace CloudStorageServiceExtensions {

Task<UpdateResult> CreateOrUpdate(ICloudStorageService* service, CreateRequest request, std::string resourcePath,
                                  framework::Progress progress, CancellationToken token) {
    const std::optional<std::string> identifier = co_await PeekIdentifier(service, resourcePath, token);
    if (!identifier) co_return co_await service->Create(std::move(request), resourcePath, progress, token);
    co_return co_await service->Update(
        {.Identifier = *identifier, .File = std::move(request.File), .Metadata = std::move(request.Metadata)},
        resourcePath, progress, token);
}

Task<> SafeDelete(ICloudStorageService* service, std::string resourcePath, CancellationToken token) {
    const std::optional<std::string> identifier = co_await PeekIdentifier(service, resourcePath, token);
    if (identifier) co_await service->Delete(resourcePath, *identifier, {}, token);
}

}  // namespace CloudStorageServiceExtensions
}  // namespace profiles
