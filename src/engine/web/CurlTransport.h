#pragma once

#include <filesystem>
#include <memory>

#include "engine/web/IWebTransport.h"

namespace engine {

// The real network, through libcurl. It keeps connections open for the next request, and always checks certificates.
// It trusts the authorities in a folder, of which it reads only the one it needs: a bundle would cost each connection
// two whole frames.
class CurlTransport : public IWebTransport {
public:
    explicit CurlTransport(std::filesystem::path authorities = "/etc/ssl/certs");
    CurlTransport(const CurlTransport&) = delete;
    ~CurlTransport() override;

    bool UsesNetwork() const override { return true; }

    std::unique_ptr<IWebTransfer> Start(const WebRequest& request) override;
    void Poll() override;

private:
    class Rounds;
    std::unique_ptr<Rounds> m_Rounds;
};

}  // namespace engine
