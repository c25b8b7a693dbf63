#include "profiles/cloud/CloudStorageFrontEndProxyService.h"

#include "profiles/cloud/CloudStorageUtility.h"
#include "profiles/cloud/Documents.h"

namespace profiles {
namespace {

using engine::Task;
using engine::WebBody;
using engine::WebRequest;
using engine::WebResponse;
using Proxy = CloudStorageFrontEndProxyServiceBase;

template <class Holder>
Holder PatchMD5HashIdentifier(Holder holder) {
    MetadataMap& metadata = holder.Metadata();
    metadata.Set(Constants::MetadataField::Identifier, metadata.At(Constants::MetadataField::Md5Hash));
    return holder;
}

}  // namespace

Task<UpdateResult> Proxy::Create(CreateRequest create, std::string path, Progress progress, CancellationToken token) {
    const std::string digest = MD5Utility::CalculateBase64EncodedMD5(create.File);
    return Update({.Identifier = digest, .File = std::move(create.File), .Metadata = std::move(create.Metadata)}, path,
                  progress, token);
}

Task<ReadResult> Proxy::Read(std::string path, Progress progress, CancellationToken token) {
    const WebResponse answer = co_await SendRequest(BuildRequest(path, "GET"), progress, token);
    co_return PatchMD5HashIdentifier(ReadResultConverter::Read(answer.body));
}

Task<UpdateResult> Proxy::Update(UpdateRequest update, std::string path, Progress progress, CancellationToken token) {
    if (!update.Metadata) throw engine::ArgumentError("The proxy takes no file without metadata");
    CloudStorageUtility::AssertLowerCaseKeys(*update.Metadata);
    WebRequest request = BuildRequest(path, "POST");
    request.body = WebBody::Json(ToJsonText(update));
    const WebResponse answer = co_await SendRequest(std::move(request), progress, token);
    co_return PatchMD5HashIdentifier(UpdateResultConverter::Read(answer.body));
}

Task<> Proxy::Delete(std::string path, std::string identifier, Progress, CancellationToken token) {
    WebRequest request = BuildRequest(path, "DELETE");
    request.body = WebBody::Json(engine::ToJsonText(DeleteRequest{identifier}));
    co_await SendRequest(std::move(request), {}, token);
}

Task<MetadataResult> Proxy::GetMetadata(std::string path, Progress progress, CancellationToken token) {
    const WebResponse answer = co_await SendRequest(BuildRequest("meta/" + path, "GET"), progress, token);
    co_return PatchMD5HashIdentifier(MetadataResultConverter::Read(answer.body));
}

Task<MetadataListResult> Proxy::GetMetadataList(Progress progress, CancellationToken token) {
    const WebResponse answer = co_await SendRequest(BuildRequest("", "GET"), progress, token);
    MetadataListResult list = ListResultConverter::Read(answer.body);
    for (auto& [path, file] : list.Inventory) file = PatchMD5HashIdentifier(std::move(file));
    co_return list;
}

}  // namespace profiles
