#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>

#include <string>

#include "engine/os/LocalListener.h"

namespace test {

// One connection to a port of this machine. What it sends has arrived when the call returns.
class LoopbackClient {
public:
    explicit LoopbackClient(int port, const char* host = "127.0.0.1") {
        const sockaddr_in address{AF_INET, htons(static_cast<in_port_t>(port)), {inet_addr(host)}};
        m_IsConnected = connect(m_Socket.Id(), reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
    }

    static int FreePort() { return engine::LocalListener::OnLoopback(0, {}).Port(); }
    bool IsConnected() const { return m_IsConnected; }

    void Send(std::string_view bytes) const { m_Socket.Send(bytes); }
    void StopSending() const { shutdown(m_Socket.Id(), SHUT_WR); }
    // What has come so far.
    std::string Receive() const {
        std::string bytes(1 << 16, '\0');
        bytes.resize(std::max<ssize_t>(recv(m_Socket.Id(), bytes.data(), bytes.size(), MSG_DONTWAIT), 0));
        return bytes;
    }

private:
    engine::Socket m_Socket{socket(AF_INET, SOCK_STREAM, 0)};
    bool m_IsConnected = false;
};

}  // namespace test
