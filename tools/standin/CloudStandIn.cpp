/*
 * Plays a cloud store in three roles over one set of files. The provider finds the user by the
 * call's token and gives out a signed address for one file and one kind of access. The blob store
 * serves such addresses and looks only at the signature, while the proxy does the work of both in
 * a single call. Names begin with the user's folder in each role and all writing ends in Write, so
 * what one role stores the others can find. A call that breaks a rule is ended by throwing a
 * Refusal.
 */
#include "standin/CloudStandIn.h"

#include <fmt/chrono.h>

#include "engine/core/Json.h"
#include "engine/core/Strings.h"
#include "engine/core/Unicode.h"

namespace standin {
namespace {

using namespace engine;
using enum HttpStatusCode;
using Moment = std::chrono::system_clock::time_point;

// Part of the addresses given out, of the signed text and of the paths that Answer recognises, so
// all three change together.
constexpr std::string_view kBlobs = "/store/saves/";
constexpr std::string_view kMetadataHeader = "x-ms-meta-";
constexpr char kSignatureVersion[] = "2020-12-06";
constexpr int kLongestPath = 896;
constexpr std::size_t kLongestFile = 32'000'000;

// The body of a POST to the proxy, with the content of the file in Base64.
struct ProxyUpdate {
    std::string File;
    std::map<std::string, std::string> Metadata;
    std::string Md5HashOfFileToReplace;
    ENGINE_FIELDS(File, Metadata, Md5HashOfFileToReplace)
};

struct ProxyDelete {
    std::string Md5HashOfFileToDelete;
    ENGINE_FIELDS(Md5HashOfFileToDelete)
};

void Require(bool holds, HttpStatusCode status, const char* reason) {
    if (!holds) throw Refusal{status, reason};
}

// These sort as the moments do.
std::string IsoDate(Moment moment) {
    return fmt::format("{:%Y-%m-%dT%H:%M:%S}Z", fmt::gmtime(moment));
}

std::string HttpDate(Moment moment) {
    return fmt::format("{:%a, %d %b %Y %H:%M:%S} GMT", fmt::gmtime(moment));
}

std::string Md5Of(std::string_view bytes) {
    return Crypto::ToBase64(Crypto::Md5(bytes));
}

// The proxy takes a digest in Base64 or in hexadecimal.
bool NamesDigest(const std::string& given, const std::string& md5) {
    return given == md5 || given == Crypto::ToHex(Crypto::FromBase64(md5));
}

// The test for an empty name comes first, since name[0] is read last. "x1" is a name, "1x" is not.
bool IsMetadataName(std::string_view name) {
    return !name.empty() && name.find_first_not_of("abcdefghijklmnopqrstuvwxyz_0123456789") == name.npos &&
           (name[0] < '0' || name[0] > '9');
}

const std::string& CheckedPath(const std::string& path) {
    // Counts UTF-16 units, so a character outside the basic plane counts as two. The user's folder
    // isn't part of the length.
    Require(std::cmp_less_equal(Unicode::Utf16Length(path), kLongestPath), RequestUriTooLong, "The path is too long");
    return path;
}

// The letter of a signature that allows what the provider was asked for.
std::string PermissionFor(const std::string& method) {
    // POST asks for an address that may only create. The file itself is then sent with PUT, which
    // RequireSignature allows for "c" while there is no such file.
    static constexpr std::pair<std::string_view, const char*> kLetters[] = {
        {"GET", "r"}, {"HEAD", "r"}, {"POST", "c"}, {"PUT", "w"}, {"DELETE", "d"}};
    for (const auto& [each, letter] : kLetters) {
        if (each == method) return letter;
    }
    throw Refusal{MethodNotAllowed, "There is no such access"};
}

}  // namespace

CloudStandIn::Texts CloudStandIn::File::Properties() const {
    return {{"etag", etag}, {"last-modified", lastModified}, {"createdon", createdOn}, {"content-md5", md5}};
}

Json CloudStandIn::File::Description() const {
    Json description = {{"md5hash", md5}, {"content-length", std::to_string(length)}};
    for (const Text& text : Properties()) description[text.name] = text.value;
    // Unlike the assignment above, emplace leaves a key that is already there, so metadata called
    // "etag" can't hide the file's own.
    for (const Text& text : metadata) description.emplace(text.name, text.value);
    return description;
}

CloudStandIn::CloudStandIn(const Setting& setting, const Tokens& tokens, BlobAccount account)
    : m_Setting(setting), m_Tokens(tokens), m_Account(std::move(account)), m_Files(setting, "cloud") {}

void CloudStandIn::Describe(const std::string& origin, Json& deployment) const {
    deployment["CloudStorageConfig"]["config"]["localUri"] = origin;
}

std::optional<WebResponse> CloudStandIn::Answer(const Call& call) {
    if (const auto path = call.PathAfter("/v2/storage/")) return AnswerAsProvider(call, CheckedPath(*path));
    if (const auto name = call.PathAfter(kBlobs)) return AnswerAsBlobStore(call, *name);
    if (const auto path = call.PathAfter("/v1/storage/")) return AnswerAsProxy(call, *path);
    return std::nullopt;
}

// Answers with the decoded contents of the matching files, not with their names, and looks through
// the folders of all users.
std::vector<std::string> CloudStandIn::Find(std::string_view inName) const {
    std::vector<std::string> found;
    m_Files.ForEach("", [&](const std::string& name, const File& file) {
        if (Contains(name, inName)) found.push_back(Crypto::FromBase64(file.base64));
    });
    return found;
}

// --- The provider

WebResponse CloudStandIn::AnswerAsProvider(const Call& call, const std::string& path) const {
    Require(call.headers.Find("X-ClientId").has_value(), Unauthorized, "The client has no name");
    if (path.empty()) return Inventory(call);

    const std::string name = FolderOf(call) + path;
    // Also refuses a method without a letter, before anything is signed.
    const std::string permission = PermissionFor(call.method);
    const std::string expiry = IsoDate(m_Setting.now() + kSignatureLife);
    const std::string query = EncodeForm({{"sv", kSignatureVersion},
                                          {"sr", "b"},
                                          {"sp", permission},
                                          {"se", expiry},
                                          {"sig", Signature(name, permission, expiry)}});
    // The address leads back to this server unless the account names an origin of its own.
    const std::string& origin = m_Account.origin.empty() ? call.origin : m_Account.origin;
    // The name is escaped only for the address. Signature gets it as it is, so the blob store must
    // check it in that same form.
    return JsonAnswer({{"token", fmt::format("{}{}{}?{}", origin, kBlobs, EscapeUrlPath(name), query)}});
}

std::string CloudStandIn::Signature(const std::string& name, const std::string& permission,
                                    const std::string& expiry) const {
    // Both the provider and RequireSignature come here, the latter with the values that it finds
    // in the query, so a changed permission, expiry or name no longer fits. The line breaks are
    // signed too: each unused field must keep its empty line.
    const std::string fields = fmt::format("{}\n\n{}\n/blob{}{}\n\n\n\n{}\nb\n\n\n\n\n\n\n", permission, expiry, kBlobs,
                                           name, kSignatureVersion);
    return Crypto::ToBase64(Crypto::HmacSha256(m_Account.key.Reveal(), fields));
}

// --- The blob store

WebResponse CloudStandIn::AnswerAsBlobStore(const Call& call, const std::string& name) {
    // Comes before any look at the file, so a wrong signature gets the same answer whether or not
    // the file exists.
    RequireSignature(call, name);
    // Holds for reading as well as for writing and deleting. If the file is gone, Existing answers
    // NotFound before the versions are compared.
    if (const auto version = call.headers.Find("if-match")) {
        Require(*version == Existing(name).etag, PreconditionFailed, "The file has changed");
    }
    // Has to branch off here, because a PUT may create the file that the next line demands.
    if (call.method == "PUT") return PutBlob(call, name);

    const File& file = Existing(name);
    if (call.method == "DELETE") {
        m_Files.Remove(name);
        return {.status = Accepted};
    }
    // Only GET and HEAD get this far, as RequireSignature refuses other methods. HEAD gets the
    // same headers, with the length of the file, but no body.
    WebResponse answer{.headers = {{"content-length", std::to_string(file.length)}}};
    for (const Text& text : file.Properties()) answer.headers.Add(text.name, text.value);
    for (const Text& text : file.metadata) answer.headers.Add(std::string(kMetadataHeader) + text.name, text.value);
    if (call.method == "GET") answer.body = Crypto::FromBase64(file.base64);
    return answer;
}

void CloudStandIn::RequireSignature(const Call& call, const std::string& name) const {
    const std::string permission = call.Query("sp");
    const std::string expiry = call.Query("se");
    Require(call.Query("sig") == Signature(name, permission, expiry), Forbidden, "The signature is wrong");
    // Compared as text in whole seconds, so an address still holds during the second in which it
    // expires.
    Require(IsoDate(m_Setting.now()) <= expiry, Forbidden, "The signature has expired");
    Require(call.method != "POST", MethodNotAllowed, "A blob is written with PUT");
    // A "c" is good for the first PUT only: once the file exists, a second one with the same
    // address needs "w" and is refused.
    const bool creates = call.method == "PUT" && permission == "c" && !m_Files.Find(name);
    Require(creates || permission == PermissionFor(call.method), Forbidden, "The signature doesn't allow this");
}

WebResponse CloudStandIn::PutBlob(const Call& call, const std::string& name) {
    Require(call.headers.Find("x-ms-blob-type") == "BlockBlob", BadRequest, "The type of blob is missing");
    const std::optional<std::string> md5 = call.headers.Find("content-md5");
    // The digest may be left out, but one that is given must fit the body.
    Require(!md5 || *md5 == Md5Of(call.body), BadRequest, "The body doesn't fit its digest");
    Texts metadata;
    for (const auto& [header, value] : call.headers) {
        // The case of header names has no meaning, so "X-Ms-Meta-Owner" and "x-ms-meta-owner" both
        // give "owner".
        const std::string lower = ToLower(header);
        if (!lower.starts_with(kMetadataHeader)) continue;
        metadata.push_back({lower.substr(kMetadataHeader.size()), value});
        Require(IsMetadataName(metadata.back().name), BadRequest, "That is no name for metadata");
    }

    // Like the real store, it doesn't repeat the metadata that it was just given.
    WebResponse answer{.status = Created, .headers = {{"content-length", "0"}}};
    for (const Text& text : Write(name, call.body, std::move(metadata)).Properties()) {
        answer.headers.Add(text.name, text.value);
    }
    return answer;
}

// --- The proxy

WebResponse CloudStandIn::AnswerAsProxy(const Call& call, const std::string& path) {
    if (path.empty()) return Inventory(call);
    // Only GET treats "meta/" as a request for the description without the content. For other
    // methods it is an ordinary part of the file's path.
    if (const auto peeked = call.PathAfter("/v1/storage/meta/"); peeked && call.method == "GET") {
        return JsonAnswer(Existing(FolderOf(call) + CheckedPath(*peeked)).Description());
    }

    const std::string name = FolderOf(call) + CheckedPath(path);
    // Handled before Existing is asked, since a POST may bring a new file.
    if (call.method == "POST") {
        const File& file = PostToProxy(call, name);
        return JsonAnswer({{"pathToResource", path}, {"metadata", file.Description()}});
    }
    const File& file = Existing(name);
    if (call.method == "GET") return JsonAnswer({{"file", file.base64}, {"metadata", file.Description()}});

    Require(call.method == "DELETE", MethodNotAllowed, "The proxy knows GET, POST and DELETE");
    // The caller names the digest of the version it means to delete, so someone with an old copy
    // can't remove a newer one.
    const std::string version = FromJsonText<ProxyDelete>(call.body).Md5HashOfFileToDelete;
    Require(NamesDigest(version, file.md5), PreconditionFailed, "The file has changed");
    m_Files.Remove(name);
    return {.status = NoContent};
}

const CloudStandIn::File& CloudStandIn::PostToProxy(const Call& call, const std::string& name) {
    const auto update = FromJsonText<ProxyUpdate>(call.body);
    const std::string bytes = Crypto::FromBase64(update.File);
    // A new file names its own digest.
    if (m_Files.Find(name) || !NamesDigest(update.Md5HashOfFileToReplace, Md5Of(bytes))) {
        // Reached when the file exists, or when a new one doesn't name its own digest. In the
        // second case Existing throws NotFound while the arguments are worked out, so
        // PreconditionFailed is left for a file with another digest.
        Require(NamesDigest(update.Md5HashOfFileToReplace, Existing(name).md5), PreconditionFailed,
                "The file has changed");
    }
    Texts metadata;
    for (const auto& [key, value] : update.Metadata) metadata.push_back({key, value});
    return Write(name, bytes, std::move(metadata));
}

// --- The files

std::string CloudStandIn::FolderOf(const Call& call) const {
    // The user comes from the token, never from the path in the call. The slash closes the user's
    // part: "1/" is no beginning of "12/".
    return EscapeUrl(m_Tokens.UserOf(call)) + "/";
}

WebResponse CloudStandIn::Inventory(const Call& call) const {
    Json files = Json::object();
    m_Files.ForEach(FolderOf(call),
                    [&](const std::string& path, const File& file) { files[path] = file.Description(); });
    return JsonAnswer({{"inventory", std::move(files)}});
}

// Never answers with null but throws NotFound, so callers can use the file at once.
const CloudStandIn::File& CloudStandIn::Existing(const std::string& name) const {
    const File* const file = m_Files.Find(name);
    return file ? *file : throw Refusal{NotFound, "There is no such file"};
}

const CloudStandIn::File& CloudStandIn::Write(const std::string& name, const std::string& bytes, Texts metadata) {
    // The limit is for the bytes themselves. Their Base64 text, which is what gets stored, is
    // about a third longer.
    Require(bytes.size() <= kLongestFile, RequestEntityTooLarge, "The file is too large");
    const File* const before = m_Files.Find(name);
    const std::string now = HttpDate(m_Setting.now());
    // Replacing a file keeps the date of its creation and renews everything else. The etag is
    // random and not made from the content, so writing the same bytes again still counts as a
    // change for "if-match", whereas the digest that the proxy compares stays the same.
    return m_Files.Put(name, {.base64 = Crypto::ToBase64(bytes),
                              .length = bytes.size(),
                              .md5 = Md5Of(bytes),
                              .etag = fmt::format("\"0x{}\"", Crypto::ToHex(Crypto::RandomBytes(8))),
                              .createdOn = before ? before->createdOn : now,
                              .lastModified = now,
                              .metadata = std::move(metadata)});
}

}  // namespace standin
