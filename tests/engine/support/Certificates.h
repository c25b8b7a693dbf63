#pragma once

#include <filesystem>

namespace test {

// Fills the folder with "trusted/", which holds an authority of its own, a server's "key", and four certificates for
// that key: "good" for 127.0.0.1, "expired", "foreign" and "self-signed".
void MakeCertificates(const std::filesystem::path& folder);

}  // namespace test
