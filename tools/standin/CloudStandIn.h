#pragma once

#include <chrono>
#include <string>
#include <vector>

#include "engine/core/Secret.h"
#include "standin/Service.h"
#include "standin/Shelf.h"
#include "standin/Tokens.h"

namespace standin {

// The blob store whose addresses the provider signs. Left alone it is the stand-in's own, with a key for this run.
struct BlobAccount {
    // Of a real store that has the account "store" and in it the container "saves".
    std::string origin;
    engine::Secret key{engine::Crypto::RandomBytes(32)};
};

// The cloud's three faces over one set of files, in which each user sees only their own: the provider of signed
// addresses under "/v2/storage/", the blob store under "/store/saves/" and the front-end proxy under "/v1/storage/".
// It signs as a real blob store wants it, and refuses the same metadata names.
class CloudStandIn : public IService {
public:
    static constexpr std::chrono::minutes kSignatureLife{15};

    CloudStandIn(const Setting& setting, const Tokens& tokens, BlobAccount account = {});

    void Describe(const std::string& origin, engine::Json& deployment) const override;
    std::optional<WebResponse> Answer(const Call& call) override;

    // What all files hold whose names have this in them. A name begins with the user's id.
    std::vector<std::string> Find(std::string_view inName) const;

private:
    struct Text {
        std::string name;
        std::string value;
        ENGINE_FIELDS(name, value)
    };
    using Texts = std::vector<Text>;

    struct File {
        std::string base64;
        std::size_t length = 0;
        std::string md5;
        std::string etag;
        std::string createdOn;
        std::string lastModified;
        Texts metadata;
        ENGINE_FIELDS(base64, length, md5, etag, createdOn, lastModified, metadata)

        // What the store itself says of it.
        Texts Properties() const;
        // Those and the metadata, as one JSON object.
        engine::Json Description() const;
    };

    WebResponse AnswerAsProvider(const Call& call, const std::string& path) const;
    WebResponse AnswerAsBlobStore(const Call& call, const std::string& name);
    WebResponse AnswerAsProxy(const Call& call, const std::string& path);

    // "ada/": what the names of the caller's files begin with.
    std::string FolderOf(const Call& call) const;
    WebResponse Inventory(const Call& call) const;
    const File& Existing(const std::string& name) const;
    std::string Signature(const std::string& name, const std::string& permission, const std::string& expiry) const;
    void RequireSignature(const Call& call, const std::string& name) const;

    WebResponse PutBlob(const Call& call, const std::string& name);
    const File& PostToProxy(const Call& call, const std::string& name);
    const File& Write(const std::string& name, const std::string& bytes, Texts metadata);

    const Setting& m_Setting;
    const Tokens& m_Tokens;
    BlobAccount m_Account;
    Shelf<File> m_Files;
};

}  // namespace standin
