#include "profiles/cloud/CloudStorageSasService.h"

namespace profiles {

using engine::Task;

Task<UpdateResult> CloudStorageSasService::Create(CreateRequest create, std::string path, Progress progress,
                                                  CancellationToken token) {
    const SasResult access = co_await m_Provider->RequestCreateAccess(path, progress, token);
    co_return co_await m_Blobs->Create(std::move(create), access.Token, progress, token);
}

Task<ReadResult> CloudStorageSasService::Read(std::string path, Progress progress, CancellationToken token) {
    const SasResult access = co_await m_Provider->RequestReadAccess(path, progress, token);
    co_return co_await m_Blobs->Read(access.Token, progress, token);
}

Task<UpdateResult> CloudStorageSasService::Update(UpdateRequest update, std::string path, Progress progress,
                                                  CancellationToken token) {
    const SasResult access = co_await m_Provider->RequestWriteAccess(path, progress, token);
    co_return co_await m_Blobs->Update(std::move(update), access.Token, progress, token);
}

Task<> CloudStorageSasService::Delete(std::string path, std::string identifier, Progress progress,
                                      CancellationToken token) {
    const SasResult access = co_await m_Provider->RequestDeleteAccess(path, progress, token);
    co_await m_Blobs->Delete(access.Token, identifier, progress, token);
}

Task<MetadataResult> CloudStorageSasService::GetMetadata(std::string path, Progress progress, CancellationToken token) {
    const SasResult access = co_await m_Provider->RequestReadAccess(path, progress, token);
    co_return co_await m_Blobs->GetMetadata(access.Token, progress, token);
}

Task<MetadataListResult> CloudStorageSasService::GetMetadataList(Progress progress, CancellationToken token) {
    return m_Provider->ListAll(progress, token);
}

}  // namespace profiles
