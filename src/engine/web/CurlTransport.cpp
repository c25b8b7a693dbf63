#include "engine/web/CurlTransport.h"

#include <curl/curl.h>
#include <fmt/core.h>
#include <poll.h>

#include <chrono>
#include <deque>
#include <list>
#include <map>

#include "engine/core/Strings.h"

namespace engine {
namespace {

using Kind = WebError::Kind;

// No turn begins later than this in a frame. The longest turn, a step of a handshake, takes about as long again.
constexpr std::chrono::milliseconds kTimeInAFrame{2};
// Further requests wait in line.
constexpr std::size_t kMostRequestsToAHost = 16;
// The library's timers can serve all that are connecting in one turn.
constexpr std::ptrdiff_t kMostHandshakesWithAHost = 2;
constexpr long kMostIdleConnections = 4 * kMostRequestsToAHost;
// What a request sends and takes in one round: 7 MB a second.
constexpr long kPiece = 128 << 10;
constexpr std::size_t kSmallBody = 256 << 10;
constexpr std::size_t kLongestHead = 256 << 10;

bool IsLoopback(const std::string& host) {
    return host == "127.0.0.1" || host == "localhost" || host == "[::1]";
}

// Whether the fault lies in what the server said, or in the way to it.
Kind KindOf(CURLcode failure) {
    constexpr std::array kBadAnswers{CURLE_PARTIAL_FILE, CURLE_WEIRD_SERVER_REPLY, CURLE_UNSUPPORTED_PROTOCOL,
                                     CURLE_BAD_CONTENT_ENCODING};
    return std::ranges::count(kBadAnswers, failure) > 0 ? Kind::Data : Kind::Connection;
}

class CurlTransfer;

// The requests to one host.
struct HostLine {
    std::list<CurlTransfer*> waiting;
    std::list<CurlTransfer*> running;
};

// Waits in its host's line until Begin, and leaves the line when it is done or destroyed.
class CurlTransfer : public IWebTransfer {
public:
    CurlTransfer(CURLM* multi, HostLine& line, const WebRequest& request)
        : m_Multi(multi), m_Line(line), m_Place(line.waiting.insert(line.waiting.end(), this)), m_Request(request) {}
    ~CurlTransfer() override {
        if (!IsDone()) LeaveLine();
    }

    static CurlTransfer& Of(CURL* easy) {
        void* transfer = nullptr;
        curl_easy_getinfo(easy, CURLINFO_PRIVATE, &transfer);
        return *static_cast<CurlTransfer*>(transfer);
    }

    bool IsDone() const override { return m_Result.has_value(); }
    bool IsConnecting() const { return Info<curl_off_t>(CURLINFO_PRETRANSFER_TIME_T) == 0; }
    bool IsPaused() const { return m_IsPaused; }

    // Of whichever is the long part: what goes up, if anything does, else what comes down.
    float Progress() const override {
        if (!m_Easy) return 0;
        const bool uploads = !m_Request.body.bytes.empty();
        const auto done = Info<curl_off_t>(uploads ? CURLINFO_SIZE_UPLOAD_T : CURLINFO_SIZE_DOWNLOAD_T);
        const auto all = uploads ? std::ssize(m_Request.body.bytes) : AnnouncedLength();
        return all > 0 ? std::min(static_cast<float>(done) / static_cast<float>(all), 1.0f) : 0;
    }

    WebResponse TakeResponse() override {
        if (m_FailureToBegin) std::rethrow_exception(m_FailureToBegin);
        m_Response.status = static_cast<HttpStatusCode>(Info<long>(CURLINFO_RESPONSE_CODE));
        if (m_IsTooLong) Fail(Kind::Data, "the answer is too long");
        if (m_Result == CURLE_OPERATION_TIMEDOUT) throw WebError::TimedOut();
        // The library's longer texts may quote the address, and so its query.
        if (m_Result != CURLE_OK) Fail(KindOf(*m_Result), curl_easy_strerror(*m_Result));
        // The library takes a head that breaks off for a whole answer without a body: an empty save.
        if (!m_HeadIsWhole) Fail(Kind::Data, "the answer breaks off");
        return std::move(m_Response);
    }

    void Begin(const std::filesystem::path& authorities) {
        try {
            SetUpConnection(authorities);
            SetUpRequest();
            SetUpAnswer();
            if (curl_multi_add_handle(m_Multi, m_Easy.get()) != CURLM_OK) throw InvalidOperationError(kNoRequest);
            m_Line.running.splice(m_Line.running.end(), m_Line.waiting, m_Place);
            m_IsRunning = true;
        } catch (const Error&) {
            m_FailureToBegin = std::current_exception();
            Finish(CURLE_FAILED_INIT);
        }
    }

    void Resume() {
        m_IsPaused = false;
        m_PauseAt = m_Response.body.size() + kPiece;
        if (const CURLcode result = curl_easy_pause(m_Easy.get(), CURLPAUSE_CONT); result != CURLE_OK) Finish(result);
    }

    void Finish(CURLcode result) {
        m_Result = result;
        LeaveLine();
    }

private:
    static constexpr char kNoRequest[] = "No request can be made";

    void LeaveLine() {
        if (m_IsRunning) curl_multi_remove_handle(m_Multi, m_Easy.get());
        (m_IsRunning ? m_Line.running : m_Line.waiting).erase(m_Place);
    }

    [[noreturn]] void Fail(Kind kind, std::string_view why) const {
        throw WebError::Of(kind, m_Request, why, m_Response);
    }

    template <class Value>
    Value Info(CURLINFO which) const {
        Value value{};
        curl_easy_getinfo(m_Easy.get(), which, &value);
        return value;
    }

    // Below 0 when the server has not said.
    curl_off_t AnnouncedLength() const { return Info<curl_off_t>(CURLINFO_CONTENT_LENGTH_DOWNLOAD_T); }

    template <class Value>
    void Set(CURLoption option, Value value) {
        if (const CURLcode result = curl_easy_setopt(m_Easy.get(), option, value); result != CURLE_OK) {
            throw InvalidOperationError(fmt::format("{}: {}", m_Request.Describe(), curl_easy_strerror(result)));
        }
    }

    void SetUpConnection(const std::filesystem::path& authorities) {
        m_Easy.reset(curl_easy_init());
        if (!m_Easy) throw InvalidOperationError(kNoRequest);
        Set(CURLOPT_URL, m_Request.url.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        // Later versions put many requests on one socket, and so into one turn.
        Set(CURLOPT_HTTP_VERSION, static_cast<long>(CURL_HTTP_VERSION_1_1));
        Set(CURLOPT_CAINFO, static_cast<const char*>(nullptr));
        Set(CURLOPT_CAPATH, authorities.c_str());
        // Without it, aborting a request holds the frame until a silent name server has answered.
        Set(CURLOPT_QUICK_EXIT, 1L);
        if (IsLoopback(Url::Parse(m_Request.url).value().host)) Set(CURLOPT_PROXY, "");
    }

    void SetUpRequest() {
        const auto& [bytes, contentType] = m_Request.body;
        const std::string& method = m_Request.method;
        Set(CURLOPT_CUSTOMREQUEST, method.c_str());
        if (method == "HEAD") {
            Set(CURLOPT_NOBODY, 1L);
        } else if (!bytes.empty() || method == "POST" || method == "PUT" || method == "PATCH") {
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(bytes.size()));
            Set(CURLOPT_POSTFIELDS, bytes.data());
            Set(CURLOPT_UPLOAD_BUFFERSIZE, kPiece);
        }

        // To the library "name;" is a header without a value, and "name:" the wish that it add none of that name.
        for (const auto& [name, value] : m_Request.headers) {
            AddHeaderLine(Trim(value).empty() ? name + ";" : name + ": " + value);
        }
        if (!m_Request.headers.Find("content-type")) AddHeaderLine(std::string(Trim("Content-Type: " + contentType)));
        AddHeaderLine("Expect:");
        Set(CURLOPT_HTTPHEADER, m_HeaderLines.get());
    }

    void AddHeaderLine(const std::string& line) {
        m_HeaderLines.reset(curl_slist_append(m_HeaderLines.release(), line.c_str()));
    }

    void SetUpAnswer() {
        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_HEADERDATA, this);
        Set(CURLOPT_HEADERFUNCTION, Receive<&CurlTransfer::KeepHeader>);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_WRITEFUNCTION, ReceiveAPiece);
    }

    template <bool (CurlTransfer::*keep)(std::string_view)>
    static std::size_t Receive(char* bytes, std::size_t, std::size_t count, void* self) {
        CurlTransfer& transfer = *static_cast<CurlTransfer*>(self);
        transfer.m_IsTooLong = !(transfer.*keep)({bytes, count});
        return transfer.m_IsTooLong ? CURL_WRITEFUNC_ERROR : count;
    }

    // The library would read on for megabytes. What is refused here it offers again after Resume.
    static std::size_t ReceiveAPiece(char* bytes, std::size_t size, std::size_t count, void* self) {
        CurlTransfer& transfer = *static_cast<CurlTransfer*>(self);
        transfer.m_IsPaused = transfer.m_Response.body.size() >= transfer.m_PauseAt;
        return transfer.m_IsPaused ? CURL_WRITEFUNC_PAUSE : Receive<&CurlTransfer::KeepBody>(bytes, size, count, self);
    }

    bool KeepHeader(std::string_view line) {
        if (line.starts_with("HTTP/")) {
            // What came before was a proxy's or an interim answer.
            m_Response.headers = {};
            m_HeadIsWhole = false;
        } else if (const std::size_t colon = line.find(':'); colon != line.npos) {
            m_Response.headers.Add(std::string(line.substr(0, colon)), std::string(Trim(line.substr(colon + 1))));
        }
        m_HeadIsWhole = m_HeadIsWhole || Trim(line).empty();
        m_HeadLength += line.size();
        return m_HeadLength <= kLongestHead;
    }

    bool KeepBody(std::string_view bytes) {
        std::string& body = m_Response.body;
        const std::size_t length = body.size() + bytes.size();
        if (length > IWebTransport::kLongestBody || std::cmp_greater(AnnouncedLength(), IWebTransport::kLongestBody)) {
            return false;
        }
        // Moving megabytes to make room would hold a frame; room that is never written to costs nothing.
        if (length > std::max(kSmallBody, body.capacity())) body.reserve(IWebTransport::kLongestBody);
        body += bytes;
        return true;
    }

    CURLM* m_Multi;
    HostLine& m_Line;
    std::list<CurlTransfer*>::iterator m_Place;
    bool m_IsRunning = false;
    const WebRequest& m_Request;
    std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> m_HeaderLines{nullptr, curl_slist_free_all};
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> m_Easy{nullptr, curl_easy_cleanup};
    WebResponse m_Response;
    std::size_t m_PauseAt = kPiece;
    bool m_IsPaused = false;
    std::size_t m_HeadLength = 0;
    bool m_HeadIsWhole = false;
    bool m_IsTooLong = false;
    std::optional<CURLcode> m_Result;
    std::exception_ptr m_FailureToBegin;
};

}  // namespace

// Left to itself the library serves all connections at once, and a class that synchronises would shake sixteen hands
// in one frame. So the work is dealt out in turns, and a round that doesn't fit into a frame goes on in the next.
class CurlTransport::Rounds {
public:
    explicit Rounds(std::filesystem::path authorities) : m_Authorities(std::move(authorities)) {
        // Never undone: an abandoned look-up may still be running when the program ends.
        m_Multi = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK ? curl_multi_init() : nullptr;
        if (!m_Multi) throw InvalidOperationError("The network library doesn't start");
        curl_multi_setopt(m_Multi, CURLMOPT_MAXCONNECTS, kMostIdleConnections);
        curl_multi_setopt(m_Multi, CURLMOPT_SOCKETDATA, this);
        curl_multi_setopt(m_Multi, CURLMOPT_SOCKETFUNCTION, Watch);
    }
    ~Rounds() { curl_multi_cleanup(m_Multi); }

    std::unique_ptr<IWebTransfer> Enlist(const WebRequest& request) {
        const Url url = Url::Parse(request.url).value();
        return std::make_unique<CurlTransfer>(m_Multi, m_Lines[url.host + ":" + url.port], request);
    }

    void WorkForAFrame() {
        const auto end = std::chrono::steady_clock::now() + kTimeInAFrame;
        if (m_Turns.empty()) PlanRound();
        do {
            const auto turn = std::move(m_Turns.front());
            m_Turns.pop_front();
            turn();
        } while (!m_Turns.empty() && std::chrono::steady_clock::now() < end);
    }

private:
    // The library says what it waits for on a socket.
    static int Watch(CURL*, curl_socket_t socket, int wish, void* self, void*) {
        auto& watched = static_cast<Rounds*>(self)->m_Watched;
        if (wish == CURL_POLL_REMOVE) {
            watched.erase(socket);
        } else {
            watched[socket] = (wish & CURL_POLL_IN ? POLLIN : 0) | (wish & CURL_POLL_OUT ? POLLOUT : 0);
        }
        return 0;
    }

    // Each socket that is ready, the library's timers, each long download, and the requests for which there is room.
    void PlanRound() {
        std::vector<pollfd> sockets;
        for (const auto& [socket, events] : m_Watched) sockets.push_back({socket, events, 0});
        poll(sockets.data(), sockets.size(), 0);
        for (const pollfd& each : sockets) {
            if (each.revents != 0) m_Turns.push_back([this, socket = each.fd] { Serve(socket); });
        }
        m_Turns.push_back([this] { Serve(CURL_SOCKET_TIMEOUT); });
        for (auto& [host, line] : m_Lines) {
            const auto paused = std::ranges::count_if(line.running, &CurlTransfer::IsPaused);
            m_Turns.insert(m_Turns.end(), paused, [this, &line] { ResumeNext(line); });
            m_Turns.push_back([this, &line] { BeginNext(line); });
        }
    }

    // The one that has waited longest; it goes to the end of the line.
    void ResumeNext(HostLine& line) {
        const auto next = std::ranges::find_if(line.running, &CurlTransfer::IsPaused);
        if (next == line.running.end()) return;
        line.running.splice(line.running.end(), line.running, next);
        (*next)->Resume();
        Serve(CURL_SOCKET_TIMEOUT);
    }

    void BeginNext(HostLine& line) {
        if (line.waiting.empty() || line.running.size() >= kMostRequestsToAHost) return;
        if (std::ranges::count_if(line.running, &CurlTransfer::IsConnecting) >= kMostHandshakesWithAHost) return;
        line.waiting.front()->Begin(m_Authorities);
        Serve(CURL_SOCKET_TIMEOUT);
        m_Turns.push_back([this, &line] { BeginNext(line); });
    }

    // A socket that has been closed since the round was planned does no harm.
    void Serve(curl_socket_t socket) {
        int ignored = 0;
        curl_multi_socket_action(m_Multi, socket, 0, &ignored);
        while (const CURLMsg* message = curl_multi_info_read(m_Multi, &ignored)) {
            if (message->msg == CURLMSG_DONE) CurlTransfer::Of(message->easy_handle).Finish(message->data.result);
        }
    }

    std::filesystem::path m_Authorities;
    CURLM* m_Multi;
    std::map<std::string, HostLine> m_Lines;
    std::map<curl_socket_t, short> m_Watched;
    std::deque<std::function<void()>> m_Turns;
};

CurlTransport::CurlTransport(std::filesystem::path authorities)
    : m_Rounds(std::make_unique<Rounds>(std::move(authorities))) {}

CurlTransport::~CurlTransport() = default;

std::unique_ptr<IWebTransfer> CurlTransport::Start(const WebRequest& request) {
    return m_Rounds->Enlist(request);
}

void CurlTransport::Poll() {
    m_Rounds->WorkForAFrame();
}

}  // namespace engine
