#include "standin/Server.h"

#include <fmt/core.h>
#include <httplib.h>

#include <condition_variable>
#include <mutex>
#include <thread>

#include "engine/core/Strings.h"

namespace standin {
namespace {

using namespace engine;

constexpr char kLoopback[] = "127.0.0.1";
// Each open connection keeps one.
constexpr std::size_t kThreads = 48;
constexpr std::size_t kLongestRequest = 64 << 20;

std::unique_ptr<httplib::Server> MakeServer(const ServerOptions& options) {
    if (options.certificate.empty()) return std::make_unique<httplib::Server>();
    return std::make_unique<httplib::SSLServer>(options.certificate.c_str(), options.key.c_str());
}

WebBody BodyOf(const httplib::Request& request) {
    if (!request.is_multipart_form_data()) return {request.body, request.get_header_value("Content-Type")};
    // The library has taken it apart already.
    std::vector<WebBody::Part> parts;
    for (const auto& [name, part] : request.files)
        parts.push_back({name, part.content, part.filename, part.content_type});
    return WebBody::Multipart(parts);
}

int PortOf(int socket, decltype(&getsockname) whichEnd) {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    const bool known = whichEnd(socket, reinterpret_cast<sockaddr*>(&address), &size) == 0;
    return known && address.sin_family == AF_INET ? ntohs(address.sin_port) : 0;
}

// The library lets nobody at its sockets, so they are looked for among those of the process. Without a client's
// port, all of the server's go.
void HangUp(int serverPort, std::optional<int> clientPort) {
    for (const std::filesystem::path& open : std::filesystem::directory_iterator("/proc/self/fd")) {
        const int socket = ParseInt(open.filename().string()).value_or(-1);
        const int peer = PortOf(socket, getpeername);
        if (PortOf(socket, getsockname) == serverPort && peer != 0 && peer == clientPort.value_or(peer)) {
            shutdown(socket, SHUT_RDWR);
        }
    }
}

}  // namespace

class Server::Running {
public:
    Running(Function function, const ServerOptions& options)
        : m_Function(std::move(function)), m_Server(MakeServer(options)) {
        const httplib::Server::Handler handler = [this](const auto& in, auto& out) { Handle(in, out); };
        m_Server->Get(".*", handler).Post(".*", handler).Put(".*", handler).Patch(".*", handler).Delete(".*", handler);
        m_Server->new_task_queue = [] { return new httplib::ThreadPool(kThreads); };
        m_Server->set_payload_max_length(kLongestRequest).set_keep_alive_max_count(SIZE_MAX).set_tcp_nodelay(true);
        Listen(options.port);
        m_Origin = fmt::format("{}://{}:{}", options.certificate.empty() ? "http" : "https", kLoopback, m_Port);

        m_Thread = std::thread([this] { m_Server->listen_after_bind(); });
        // Before that, it would not hear the order to stop.
        while (!m_Server->is_running()) std::this_thread::yield();
    }

    ~Running() {
        {
            const std::scoped_lock lock(m_Mutex);
            m_IsStopping = true;
        }
        m_Stopping.notify_all();
        m_Server->stop();
        // Else it would wait for each idle connection to time out.
        HangUp(m_Port, std::nullopt);
        m_Thread.join();
    }

    const std::string& Origin() const { return m_Origin; }

private:
    void Listen(int port) {
        int listener = -1;
        // The library's own options would let a second server take the same port.
        m_Server->set_socket_options([&listener](int socket) {
            const int yes = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
            listener = socket;
        });
        const bool bound =
            port == 0 ? m_Server->bind_to_any_port(kLoopback) > 0 : m_Server->bind_to_port(kLoopback, port);
        if (!bound) throw IOError(fmt::format("Cannot listen on port {}", port));
        // Its own queue holds five, and the sixth client would try again only after a second.
        listen(listener, SOMAXCONN);
        m_Port = PortOf(listener, getsockname);
    }

    void Handle(const httplib::Request& in, httplib::Response& out) {
        WebRequest request{.method = in.method, .url = m_Origin + in.target, .body = BodyOf(in)};
        for (const auto& [name, value] : in.headers) request.headers.Add(name, value);

        std::unique_lock lock(m_Mutex);
        try {
            WebResponse answer = m_Function(request);
            out.status = ToNumber(answer.status);
            out.body = std::move(answer.body);
            for (const auto& [name, value] : answer.headers) {
                if (in.method == "HEAD" || !EqualsIgnoreCase(name, "content-length")) out.set_header(name, value);
            }
        } catch (const WebError& fault) {
            if (fault.GetKind() == WebError::Kind::Timeout) {
                m_Stopping.wait_for(lock, std::chrono::minutes(1), [this] { return m_IsStopping; });
            }
            // The answer to HEAD has no body that could be cut.
            if (fault.IsNetworkError() || in.method == "HEAD") return HangUp(m_Port, in.remote_port);
            out.status = ToNumber(fault.Status());
            out.set_content_provider(2, "text/plain", [](std::size_t, std::size_t, httplib::DataSink& sink) {
                sink.write("{", 1);
                return false;
            });
        }
    }

    Function m_Function;
    std::unique_ptr<httplib::Server> m_Server;
    int m_Port = 0;
    std::string m_Origin;
    std::mutex m_Mutex;
    std::condition_variable m_Stopping;
    bool m_IsStopping = false;
    std::thread m_Thread;
};

Server::Server(Function function, const ServerOptions& options)
    : m_Running(std::make_unique<Running>(std::move(function), options)) {}

Server::~Server() = default;

const std::string& Server::Origin() const {
    return m_Running->Origin();
}

}  // namespace standin
