#include "engine/support/Certificates.h"

#include <fmt/core.h>

#include <cstdlib>

#include "engine/core/Errors.h"

namespace test {

void MakeCertificates(const std::filesystem::path& folder) {
    constexpr char kScript[] = R"(set -e; mkdir trusted
        openssl genpkey -algorithm ed25519 -out key; openssl genpkey -algorithm ed25519 -out authority
        openssl req -x509 -key authority -subj /CN=authority -out trusted/authority.pem; openssl rehash trusted
        sign() { openssl req -new -key key -subj /CN=peer -addext subjectAltName=$2 |
                 openssl x509 -req -copy_extensions copy -out $1 -days $3 $4 2>/dev/null; }
        trusted="-CA trusted/authority.pem -CAkey authority"
        sign good IP:127.0.0.1 1 "$trusted"
        sign expired IP:127.0.0.1 -1 "$trusted"
        sign foreign DNS:other.example 1 "$trusted"
        sign self-signed IP:127.0.0.1 1 "-key key")";
    if (std::system(fmt::format("cd '{}' || exit; {}", folder.string(), kScript).c_str()) != 0) {
        throw engine::IOError("openssl made no certificates");
    }
}

}  // namespace test
