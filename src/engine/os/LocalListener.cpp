#include "engine/os/LocalListener.h"

#include <fmt/core.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

#include "engine/core/Errors.h"

namespace engine {
namespace {

constexpr int kManners = SOCK_NONBLOCK | SOCK_CLOEXEC;
constexpr std::size_t kMostConnections = 32;
// Fewer than are kept, so that each is read at least once before it can be the oldest.
constexpr int kMostNewcomersPerPoll = 16;

template <class Address>
const sockaddr* AsAny(const Address& address) {
    return reinterpret_cast<const sockaddr*>(&address);
}

std::optional<sockaddr_un> AddressOf(const std::filesystem::path& path) {
    sockaddr_un address{.sun_family = AF_UNIX};
    if (path.native().size() >= sizeof address.sun_path) return std::nullopt;
    std::ranges::copy(path.native(), address.sun_path);
    return address;
}

template <class Address>
Socket Listen(int family, const Address& address, const std::string& name) {
    Socket listener(socket(family, SOCK_STREAM | kManners, 0));
    // Else a port stays taken for a minute after its last connection. Two listeners still can't share it.
    const int yes = 1;
    setsockopt(listener.Id(), SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    if (bind(listener.Id(), AsAny(address), sizeof address) != 0 || listen(listener.Id(), SOMAXCONN) != 0) {
        throw IOError(fmt::format("Cannot listen on {}: {}", name, std::strerror(errno)));
    }
    return listener;
}

}  // namespace

Socket& Socket::operator=(Socket&& other) noexcept {
    const Socket replaced(std::exchange(m_Id, std::exchange(other.m_Id, -1)));
    return *this;
}

Socket::~Socket() {
    if (m_Id >= 0) close(m_Id);
}

bool Socket::Send(std::string_view bytes) const {
    return send(m_Id, bytes.data(), bytes.size(), MSG_NOSIGNAL | MSG_DONTWAIT) == std::ssize(bytes);
}

LocalListener LocalListener::OnLoopback(int port, Framing framing) {
    const sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(static_cast<in_port_t>(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    return {Listen(AF_INET, address, fmt::format("port {}", port)), std::move(framing)};
}

LocalListener LocalListener::OnSocketFile(const std::filesystem::path& path, Framing framing) {
    const std::optional<sockaddr_un> address = AddressOf(path);
    if (!address) throw IOError(fmt::format("Cannot listen on {}: the path is too long", path.string()));
    unlink(path.c_str());
    return {Listen(AF_UNIX, *address, path.string()), std::move(framing)};
}

bool LocalListener::SendToSocketFile(const std::filesystem::path& path, std::string_view bytes) {
    const std::optional<sockaddr_un> address = AddressOf(path);
    const Socket sender(socket(AF_UNIX, SOCK_STREAM | kManners, 0));
    return address && connect(sender.Id(), AsAny(*address), sizeof *address) == 0 && sender.Send(bytes);
}

int LocalListener::Port() const {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(m_Socket.Id(), reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
}

std::optional<LocalListener::Message> LocalListener::Poll() {
    AcceptNewcomers();
    for (auto each = m_Connections.begin(); each != m_Connections.end();) {
        const bool mayGoOn = each->Receive(m_Framing.longest + m_Framing.ending.size());
        const std::size_t end = each->received.find(m_Framing.ending);
        if (mayGoOn && end == std::string::npos) {
            ++each;
            continue;
        }
        Connection over = std::move(*each);
        each = m_Connections.erase(each);
        if (end != std::string::npos) return Message{over.received.substr(0, end), std::move(over.socket)};
        if (!over.received.empty()) return Message{std::nullopt, std::move(over.socket)};
    }
    return std::nullopt;
}

void LocalListener::AcceptNewcomers() {
    for (int count = 0; count < kMostNewcomersPerPoll; ++count) {
        Socket newcomer(accept4(m_Socket.Id(), nullptr, nullptr, kManners));
        if (newcomer.Id() < 0) return;
        if (m_Connections.size() == kMostConnections) m_Connections.erase(m_Connections.begin());
        m_Connections.push_back({std::move(newcomer)});
    }
}

bool LocalListener::Connection::Receive(std::size_t most) {
    while (received.size() < most) {
        char piece[4096];
        const ssize_t count = recv(socket.Id(), piece, std::min(sizeof piece, most - received.size()), 0);
        if (count <= 0) return count < 0 && (errno == EAGAIN || errno == EINTR);
        received.append(piece, count);
    }
    return false;
}

}  // namespace engine
