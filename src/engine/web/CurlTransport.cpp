#include "engine/web/CurlTransport.h"

#include <curl/curl.h>
#include <fmt/core.h>

#include "engine/core/Strings.h"

namespace engine {
namespace {

using Kind = WebError::Kind;

// Further requests wait their turn: a whole class that synchronises must not shake hands in one frame.
constexpr long kMostConnectionsToAHost = 16;
// In one frame the library sends one such piece, and reads up to a hundred: 15 and 6 MB a second.
constexpr long kUploadPiece = 256 << 10;
constexpr long kDownloadPiece = 1024;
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

class CurlTransfer : public IWebTransfer {
public:
    CurlTransfer(CURLM* multi, const WebRequest& request, const std::filesystem::path& authorities)
        : m_Multi(multi), m_Request(request) {
        if (!m_Easy) throw InvalidOperationError("No request can be made");
        SetUpConnection(authorities);
        SetUpRequest();
        SetUpAnswer();
        curl_multi_add_handle(m_Multi, m_Easy.get());
    }
    ~CurlTransfer() override { curl_multi_remove_handle(m_Multi, m_Easy.get()); }

    static CurlTransfer& Of(CURL* easy) {
        void* transfer = nullptr;
        curl_easy_getinfo(easy, CURLINFO_PRIVATE, &transfer);
        return *static_cast<CurlTransfer*>(transfer);
    }

    bool IsDone() const override { return m_Result.has_value(); }

    // Of whichever is the long part: what goes up, if anything does, else what comes down.
    float Progress() const override {
        const bool uploads = !m_Request.body.bytes.empty();
        const auto done = Info<curl_off_t>(uploads ? CURLINFO_SIZE_UPLOAD_T : CURLINFO_SIZE_DOWNLOAD_T);
        const auto all = uploads ? std::ssize(m_Request.body.bytes) : AnnouncedLength();
        return all > 0 ? std::min(static_cast<float>(done) / static_cast<float>(all), 1.0f) : 0;
    }

    WebResponse TakeResponse() override {
        m_Response.status = static_cast<HttpStatusCode>(Info<long>(CURLINFO_RESPONSE_CODE));
        if (m_IsTooLong) Fail(Kind::Data, "the answer is too long");
        if (m_Result == CURLE_OPERATION_TIMEDOUT) throw WebError::TimedOut();
        // The library's longer texts may quote the address, and so its query.
        if (m_Result != CURLE_OK) Fail(KindOf(*m_Result), curl_easy_strerror(*m_Result));
        // The library takes a head that breaks off for a whole answer without a body: an empty save.
        if (!m_HeadIsWhole) Fail(Kind::Data, "the answer breaks off");
        return std::move(m_Response);
    }

    void Finish(CURLcode result) { m_Result = result; }

private:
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
        Set(CURLOPT_URL, m_Request.url.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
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
            Set(CURLOPT_UPLOAD_BUFFERSIZE, kUploadPiece);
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
        Set(CURLOPT_BUFFERSIZE, kDownloadPiece);
        Set(CURLOPT_HEADERDATA, this);
        Set(CURLOPT_HEADERFUNCTION, Receive<&CurlTransfer::KeepHeader>);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_WRITEFUNCTION, Receive<&CurlTransfer::KeepBody>);
    }

    template <bool (CurlTransfer::*keep)(std::string_view)>
    static std::size_t Receive(char* bytes, std::size_t, std::size_t count, void* self) {
        CurlTransfer& transfer = *static_cast<CurlTransfer*>(self);
        transfer.m_IsTooLong = !(transfer.*keep)({bytes, count});
        return transfer.m_IsTooLong ? CURL_WRITEFUNC_ERROR : count;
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
    const WebRequest& m_Request;
    std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> m_HeaderLines{nullptr, curl_slist_free_all};
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> m_Easy{curl_easy_init(), curl_easy_cleanup};
    WebResponse m_Response;
    std::size_t m_HeadLength = 0;
    bool m_HeadIsWhole = false;
    bool m_IsTooLong = false;
    std::optional<CURLcode> m_Result;
};

}  // namespace

CurlTransport::CurlTransport(std::filesystem::path authorities) : m_Authorities(std::move(authorities)) {
    // Never undone: an abandoned look-up may still be running when the program ends.
    m_Multi = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK ? curl_multi_init() : nullptr;
    if (!m_Multi) throw InvalidOperationError("The network library doesn't start");
    curl_multi_setopt(m_Multi, CURLMOPT_MAX_HOST_CONNECTIONS, kMostConnectionsToAHost);
}

CurlTransport::~CurlTransport() {
    curl_multi_cleanup(m_Multi);
}

std::unique_ptr<IWebTransfer> CurlTransport::Start(const WebRequest& request) {
    return std::make_unique<CurlTransfer>(m_Multi, request, m_Authorities);
}

void CurlTransport::Poll() {
    int ignored = 0;
    curl_multi_perform(m_Multi, &ignored);
    while (const CURLMsg* message = curl_multi_info_read(m_Multi, &ignored)) {
        if (message->msg == CURLMSG_DONE) CurlTransfer::Of(message->easy_handle).Finish(message->data.result);
    }
}

}  // namespace engine
