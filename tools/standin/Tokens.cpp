/*
 * Keeps grants on a Shelf under the SHA-256 of the token, so granting, finding and revoking all go
 * through Digest and must agree on it.
 */
#include "standin/Tokens.h"

#include "engine/core/Strings.h"

namespace standin {
namespace {

using namespace engine;

std::string Digest(std::string_view token) {
    return Crypto::ToHex(Crypto::Sha256(token));
}

}  // namespace

std::string Tokens::Find(const Secret& token) const {
    const Bearer* const bearer = m_Grants.Find(Digest(token.Reveal()));
    // The last second counts: granted at 1000 for 60 seconds, a token is good at 1060 and refused
    // at 1061. An expired grant stays on the shelf.
    return bearer && Now() <= bearer->until ? bearer->user : "";
}

std::string Tokens::UserOf(const Call& call) const {
    const std::vector<std::string> words = Split(call.headers.Find("authorization").value_or(""), ' ');
    const bool isBearer = words.size() == 2 && EqualsIgnoreCase(words[0], "bearer");
    const std::string user = isBearer ? Find(Secret(words[1])) : "";
    return !user.empty() ? user : throw Refusal{HttpStatusCode::Unauthorized, "The token is refused"};
}

Secret Tokens::Issue(const std::string& user) {
    const Secret token(Crypto::ToHex(Crypto::RandomBytes(24)));
    Grant(token, user);
    return token;
}

void Tokens::Grant(const Secret& token, const std::string& user) {
    // The end is fixed here, so a later change of `tokenSeconds` leaves this grant alone. Granting
    // the same token again replaces its user and end.
    m_Grants.Put(Digest(token.Reveal()), {user, Now() + m_Setting.tokenSeconds});
}

void Tokens::Revoke(const Secret& token) {
    m_Grants.Remove(Digest(token.Reveal()));
}

}  // namespace standin
