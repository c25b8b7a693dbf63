#pragma once

#include <cstddef>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// A socket that closes with its holder.
class Socket {
public:
    explicit Socket(int id) : m_Id(id) {}
    Socket(Socket&& other) noexcept : m_Id(std::exchange(other.m_Id, -1)) {}
    Socket& operator=(Socket&& other) noexcept;
    ~Socket();

    int Id() const { return m_Id; }
    // Never waits, so it is for a few pages at most. False when not all of it was taken.
    bool Send(std::string_view bytes) const;

private:
    int m_Id;
};

// Takes short messages from other programs of this machine, one a connection. It never waits: poll it once a frame.
// A connection that says nothing is left to lie, as browsers open spare ones; of too many, the oldest goes.
class LocalListener {
public:
    struct Framing {
        std::string ending;
        std::size_t longest = 0;
    };

    // The connection closes with it.
    struct Message {
        // Without the ending. None for one that is too long, or breaks off.
        std::optional<std::string> text;
        Socket sender;
    };

    // On 127.0.0.1 alone; 0 is any free port. One that is taken is an IOError.
    static LocalListener OnLoopback(int port, Framing framing);
    // Replaces whatever lies at the path, so hold a lock that makes it yours. A failure is an IOError.
    static LocalListener OnSocketFile(const std::filesystem::path& path, Framing framing);
    // The other end of OnSocketFile. False when nobody listens there.
    static bool SendToSocketFile(const std::filesystem::path& path, std::string_view bytes);

    // Of one on the loopback address.
    int Port() const;

    std::optional<Message> Poll();

private:
    struct Connection {
        Socket socket;
        std::string received;

        // False when no more will come.
        bool Receive(std::size_t most);
    };

    LocalListener(Socket socket, Framing framing) : m_Socket(std::move(socket)), m_Framing(std::move(framing)) {}

    void AcceptNewcomers();

    Socket m_Socket;
    Framing m_Framing;
    std::vector<Connection> m_Connections;  // Oldest first.
};

}  // namespace engine
