/*
 * Turns operations on a signed address into HTTP requests: GET reads, HEAD fetches metadata, PUT
 * creates or updates, and DELETE removes. Both writes go through PutRequest and differ in the
 * If-Match header, which ties an update to a known version. BuildRequest checks the address before
 * anything is sent. Except for Delete, the headers of the answer are then gathered by
 * GenerateMetadata, whose Identifier is what a later Update or Delete has to pass back.
 */
#include "profiles/cloud/BlobStorageService.h"

#include "engine/core/Strings.h"
#include "profiles/cloud/CloudStorageUtility.h"
#include "profiles/cloud/Service.h"

namespace profiles {
namespace {

using namespace engine;
namespace Field = Constants::MetadataField;
namespace Header = Constants::Header;

// Text made of blanks alone counts as missing, since it is trimmed first.
void RequireText(std::string_view text, const char* complaint) {
    if (Trim(text).empty()) throw ArgumentError(complaint);
}

std::string PathOf(const Secret& address) {
    // The value is taken unchecked because the callers have already been through BuildRequest,
    // which refuses an address that does not parse. The path leaves out the query, so the
    // signature does not reach the results.
    return Url::Parse(address.Reveal()).value().path;
}

void ApplyAdditionalRequestMetadata(MetadataMap& metadata, const WebResponse& response) {
    constexpr std::string_view kPrefix = Header::Metadata;
    for (const auto& [header, value] : response.headers) {
        // Whatever lies between us and the store may change the letter case of a header.
        const std::string name = ToLower(header);
        // The name is in lower case by now, so the prefix constant must be too, or nothing would
        // match. The prefix is cut off, which gives back the key that PutRequest put behind it.
        if (name.starts_with(kPrefix)) metadata.Set(name.substr(kPrefix.size()), value);
    }
}

void ApplyMetadata(MetadataMap& metadata, const MetadataMap& additional) {
    for (const auto& [key, value] : additional) metadata.Add(ToLower(key), value);
}

MetadataMap GenerateMetadata(const Secret& address, const WebResponse& response, const MetadataMap& custom = {}) {
    // Identifier and ETag are both filled from the entity tag: the first is the name that callers
    // use for a version whatever the service behind it.
    MetadataMap metadata{{Field::FileName, CloudStorageUtility::LastSegment(PathOf(address))},
                         {Field::Identifier, response.headers.Find(Header::ETag)},
                         {Field::ETag, response.headers.Find(Header::ETag)},
                         {Field::CreatedOn, response.headers.Find(Header::CreatedOn)},
                         {Field::LastModified, response.headers.Find(Header::LastModified)},
                         {Field::ContentMD5, response.headers.Find(Header::ContentMD5)},
                         {Field::ContentLength, response.headers.Find(Header::ContentLength)}};
    ApplyAdditionalRequestMetadata(metadata, response);
    ApplyMetadata(metadata, custom);
    return metadata;
}

}  // namespace

Task<UpdateResult> BlobStorageService::Create(CreateRequest create, Address address, Progress progress,
                                              CancellationToken token) {
    return PutRequest({std::move(create.File), create.ContentType}, create.Metadata.value_or(MetadataMap()), address,
                      {}, progress, token);
}

Task<ReadResult> BlobStorageService::Read(Address address, Progress progress, CancellationToken token) {
    WebResponse answer = co_await Service::SendRequest(BuildRequest("GET", address), progress, token);
    MetadataMap metadata = GenerateMetadata(address, answer);
    co_return ReadResult(std::move(answer.body), std::move(metadata));
}

Task<UpdateResult> BlobStorageService::Update(UpdateRequest update, Address address, Progress progress,
                                              CancellationToken token) {
    // Without a version the write could not be tied to the file the caller last saw.
    RequireText(update.Identifier, "Identifier can't be null.");
    // If-Match makes the store refuse the write when the file has changed since that version was
    // read.
    co_return co_await PutRequest({std::move(update.File), update.ContentType}, update.Metadata.value_or(MetadataMap()),
                                  address, {{Header::IfMatch, update.Identifier}}, progress, token);
}

Task<> BlobStorageService::Delete(Address address, std::string identifier, Progress progress, CancellationToken token) {
    RequireText(identifier, "identifier can't be null.");
    // Conditional like Update: a file that has changed in the meantime is not removed.
    co_await Service::SendRequest(BuildRequest("DELETE", address, {{Header::IfMatch, identifier}}), progress, token);
}

Task<MetadataResult> BlobStorageService::GetMetadata(Address address, Progress progress, CancellationToken token) {
    // HEAD brings the same headers as GET but no body, so the file is not downloaded.
    const WebResponse answer = co_await Service::SendRequest(BuildRequest("HEAD", address), progress, token);
    co_return MetadataResult(GenerateMetadata(address, answer));
}

WebRequest BlobStorageService::BuildRequest(std::string method, const Address& address, WebHeaders headers) const {
    if (!Url::Parse(address.Reveal())) throw ArgumentError("The provider has given no signed address");
    return {.method = std::move(method), .url = address.Reveal(), .headers = std::move(headers), .timeout = m_Timeout};
}

Task<UpdateResult> BlobStorageService::PutRequest(WebBody file, MetadataMap metadata, Address address,
                                                  WebHeaders headers, Progress progress, CancellationToken token) {
    RequireText(file.contentType, "ContentType cannot be null or empty!");
    // Header names come back in lower case, so a key with capitals would not return as it was
    // sent.
    CloudStorageUtility::AssertLowerCaseKeys(metadata);
    // Computed while the bytes are still here, as the body is moved into the request below. The
    // store compares the sum with what it receives and rejects a damaged upload.
    headers.Add(Header::ContentMD5, MD5Utility::CalculateBase64EncodedMD5(file.bytes));
    // An entry without a value is sent as an empty header.
    for (const auto& [key, value] : metadata) headers.Add(Header::Metadata + key, value.value_or(""));
    headers.Add(Header::BlobType, "BlockBlob");

    WebRequest request = BuildRequest("PUT", address, std::move(headers));
    request.body = std::move(file);
    const WebResponse answer = co_await Service::SendRequest(std::move(request), progress, token);
    // The metadata just sent are joined to those of the answer, so the caller sees them without
    // another request.
    co_return UpdateResult(PathOf(address), GenerateMetadata(address, answer, metadata));
}

}  // namespace profiles
