// Real sockets, on loopback.

#include "engine/web/CurlTransport.h"

#include <fmt/core.h>
#include <gmock/gmock.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <thread>

#include "engine/app/Application.h"
#include "engine/app/Program.h"
#include "engine/core/Crypto.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/Strings.h"
#include "engine/scene/Scenes.h"
#include "engine/support/Certificates.h"
#include "engine/support/TestBench.h"
#include "engine/support/Thrown.h"
#include "engine/web/Web.h"
#include "standin/Server.h"
#include "standin/StandIn.h"

namespace {

using namespace engine;
using namespace testing;
using test::Thrown;
using Kind = WebError::Kind;

// Hears one request up to the end of its head, says exactly these bytes, and has no more to say.
class RawPeer {
public:
    explicit RawPeer(std::string answer) {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        EXPECT_EQ(bind(m_Listener, reinterpret_cast<sockaddr*>(&address), size), 0);
        getsockname(m_Listener, reinterpret_cast<sockaddr*>(&address), &size);
        listen(m_Listener, 1);
        m_Origin = fmt::format("http://127.0.0.1:{}", ntohs(address.sin_port));
        m_Thread = std::thread([this, answer = std::move(answer)] { Talk(answer); });
    }
    ~RawPeer() {
        shutdown(m_Listener, SHUT_RDWR);
        shutdown(m_Client, SHUT_RDWR);
        if (m_Thread.joinable()) m_Thread.join();
        close(m_Client);
        close(m_Listener);
    }

    const std::string& Origin() const { return m_Origin; }
    // Waits until the client has hung up.
    const std::string& Heard() {
        m_Thread.join();
        return m_Heard;
    }

private:
    void Talk(const std::string& answer) {
        const int client = m_Client = accept(m_Listener, nullptr, nullptr);
        while (!engine::Contains(m_Heard, "\r\n\r\n") && Hear(client)) {
        }
        send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
        if (!answer.empty()) shutdown(client, SHUT_WR);
        while (Hear(client)) {
        }
    }

    bool Hear(int client) {
        char bytes[4096];
        const ssize_t count = recv(client, bytes, sizeof bytes, 0);
        if (count > 0) m_Heard.append(bytes, count);
        return count > 0;
    }

    int m_Listener = socket(AF_INET, SOCK_STREAM, 0);
    std::atomic<int> m_Client = -1;
    std::string m_Origin;
    std::string m_Heard;
    std::thread m_Thread;
};

class CurlTransportTest : public Test {
protected:
    CurlTransportTest() { Web::SetTransport(std::make_shared<CurlTransport>(bench.UserFolder() / "trusted")); }

    WebResponse Send(WebRequest request) { return bench.Await(Web::Send(std::move(request))); }
    WebError FailureOf(WebRequest request) {
        return Thrown<WebError>([&] { Send(request); });
    }

    test::TestBench bench;
};

TEST_F(CurlTransportTest, TheWireHoldsWhatWasAskedForAndNoMore) {
    const struct {
        WebRequest request;
        std::string afterHost;
    } cases[] = {
        {{.method = "PUT", .headers = {{"z", "1"}, {"Empty", ""}, {"a", "2"}}, .body = {"hi", "text/x"}},
         "z: 1\r\nEmpty:\r\na: 2\r\nContent-Type: text/x\r\nContent-Length: 2\r\n\r\nhi"},
        {{.method = "POST"}, "Content-Length: 0\r\n\r\n"},
        {{.method = "DELETE", .body = WebBody::Json("{}")},
         "Content-Type: application/json\r\nContent-Length: 2\r\n\r\n{}"},
        {{.method = "HEAD"}, "\r\n"},
    };
    for (auto [request, afterHost] : cases) {
        RawPeer peer(
            "HTTP/1.1 100 Go on\r\nETag: no\r\n\r\n"
            "HTTP/1.1 201 Yes\r\nETag:  \"1\" \r\nConnection: close\r\nContent-Length: 2\r\n\r\nok");
        request.url = peer.Origin() + "/a%20b?sig=%2B";

        const WebResponse answer = Send(request);

        EXPECT_EQ(peer.Heard(), fmt::format("{} /a%20b?sig=%2B HTTP/1.1\r\nHost: {}\r\nAccept: */*\r\n{}",
                                            request.method, peer.Origin().substr(7), afterHost));
        EXPECT_EQ(answer.status, HttpStatusCode::Created);
        EXPECT_EQ(answer.headers.Find("etag"), "\"1\"");
        EXPECT_EQ(answer.body, request.method == "HEAD" ? "" : "ok");
    }
}

TEST_F(CurlTransportTest, AnAnswerThatCannotBeUsedSaysWhy) {
    std::string manyHeaders;
    while (manyHeaders.size() < 280'000) manyHeaders += "a: " + std::string(1000, 'b') + "\r\n";
    const std::pair<std::string, std::string> cases[] = {
        {"HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf", "partial"},
        {"HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n4\r\nhalf\r\n", "partial"},
        {"HTTP/1.1 200 OK\r\nETag: \"1\"\r\nContent-Le", "breaks off"},
        {"<html>Please log in</html>\r\n\r\n", "protocol"},
        {"HTTP/1.1 200 OK\r\nContent-Length: 40000000\r\n\r\nmuch", "too long"},
        {"HTTP/1.1 200 OK\r\n\r\n" + std::string(40'000'000, 'x'), "too long"},
        {"HTTP/1.1 200 OK\r\n" + manyHeaders + "\r\n", "too long"},
    };
    for (const auto& [answer, reason] : cases) {
        const RawPeer peer(answer);
        const WebError error = FailureOf({.url = peer.Origin() + "/?secret"});
        EXPECT_EQ(error.GetKind(), Kind::Data) << reason;
        EXPECT_THAT(error.what(), AllOf(HasSubstr(reason), Not(HasSubstr("secret"))));
    }
}

TEST_F(CurlTransportTest, ALongAnswerComesWholeAndOverSeveralFramesHoweverItsEndIsMarked) {
    // One of them ends with the very read at which the transport first makes it wait.
    for (const std::size_t length : {(128 << 10) + 1, 140'000, 150'000, 1'000'000}) {
        const std::string file = Crypto::RandomBytes(length);
        for (const std::string& rest :
             {fmt::format("Content-Length: {}\r\n\r\n{}", length, file),
              fmt::format("Transfer-Encoding: chunked\r\n\r\n{:x}\r\n{}\r\n0\r\n\r\n", length, file), "\r\n" + file}) {
            const RawPeer peer("HTTP/1.1 200 OK\r\n" + rest);
            std::size_t frames = 0;
            const auto answer = Web::Send({.url = peer.Origin(), .timeout = 60}, {}, [&](float) { ++frames; });
            EXPECT_TRUE(bench.Await(answer).body == file) << length << rest.substr(0, 2);
            EXPECT_GE(frames, length / 200'000);
        }
    }
}

TEST_F(CurlTransportTest, ATimeoutHangsUp) {
    RawPeer silent("");
    EXPECT_EQ(FailureOf({.url = silent.Origin(), .timeout = 1}).GetKind(), Kind::Timeout);
    EXPECT_THAT(silent.Heard(), StartsWith("GET / "));
    EXPECT_FALSE(Web::IsWaitingForNetwork());
}

Task<> FetchAndQuit(std::string url, std::string* body) {
    const ScopeExit quitting{Application::Quit};
    *body = (co_await Web::Send({.url = url, .timeout = 10})).body;
}

TEST_F(CurlTransportTest, AHeadlessRunDoesNotRaceThroughTheTimeout) {
    const standin::Server slow([](const WebRequest&) {
        std::this_thread::sleep_for(std::chrono::milliseconds(500));
        return WebResponse{.body = "at last"};
    });
    const SceneEntry scene{"Empty", [](Scene&) {}};
    std::string body;
    const Program program{.firstScene = "Empty", .start = [&](const auto&) { FetchAndQuit(slow.Origin(), &body); }};
    const char* const words[] = {"game", "--headless", "--frames", "1000", "--data", bench.UserFolder().c_str()};

    EXPECT_EQ(engine::Run(program, std::size(words), words), 0);
    EXPECT_EQ(body, "at last");
}

TEST_F(CurlTransportTest, MegabytesGoThereAndBackWithRisingProgress) {
    const standin::Server echo([](const WebRequest& request) {
        return WebResponse{.body = request.headers.Find("Expect").value_or(request.body.bytes)};
    });
    const std::string file = Crypto::RandomBytes(5'000'000);
    std::vector<float> reports;

    const WebResponse answer = bench.Await(Web::Send(
        {.method = "POST", .url = echo.Origin(), .body = WebBody::Multipart({{"log", file, "a\r\n.zip", "x/zip"}})}, {},
        [&](float fraction) { reports.push_back(fraction); }));

    EXPECT_TRUE(engine::Contains(answer.body, "name=\"log\"; filename=\"a"));
    EXPECT_TRUE(engine::Contains(answer.body, "Content-Type: x/zip\r\n\r\n" + file + "\r\n--"));
    EXPECT_TRUE(std::ranges::is_sorted(reports));
    EXPECT_THAT(reports, testing::Contains(AllOf(Gt(0), Lt(1))));
    EXPECT_EQ(reports.back(), 1);
}

TEST_F(CurlTransportTest, ACrowdGetsItsOwnAnswersWhileSomeLeaveTheLine) {
    const standin::Server echo([](const WebRequest& request) { return WebResponse{.body = request.body.bytes}; });
    std::map<int, Task<WebResponse>> crowd;
    for (int i = 0; i < 100; ++i) {
        crowd.emplace(i,
                      Web::Send({.method = "PUT", .url = echo.Origin(), .body = {std::to_string(i)}, .timeout = 60}));
    }
    bench.RunFrames();
    std::erase_if(crowd, [](const auto& each) { return each.first < 20 || each.first % 3 == 0; });

    for (const auto& [number, task] : crowd) EXPECT_EQ(bench.Await(task).body, std::to_string(number));
    EXPECT_FALSE(Web::IsWaitingForNetwork());
}

TEST_F(CurlTransportTest, TheStandInActsOutWhatItIsToldOverItsSocket) {
    standin::StandIn world;
    std::optional<standin::Server> server(std::ref(world));
    const std::string origin = server->Origin();
    const std::pair<std::string, Kind> cases[] = {{R"({"status": 429, "times": 0})", Kind::Status},
                                                  {R"({"kind": "cut", "times": 0})", Kind::Data},
                                                  {R"({"kind": "gone", "times": 0})", Kind::Connection},
                                                  {R"({"kind": "stall", "times": 0})", Kind::Timeout}};
    for (const auto& [fault, kind] : cases) {
        Send({.method = "POST", .url = origin + "/stand-in/faults", .body = WebBody::Json(fault)});
        const WebError error = FailureOf({.url = origin, .timeout = kind == Kind::Timeout ? 1 : 0});
        EXPECT_EQ(error.GetKind(), kind) << fault;
        EXPECT_EQ(error.Status() == HttpStatusCode::TooManyRequests, kind == Kind::Status);
        Send({.method = "DELETE", .url = origin + "/stand-in/faults"});
    }
    EXPECT_THROW(standin::Server(std::ref(world), {.port = *ParseInt(Url::Parse(origin)->port)}), IOError);

    server.reset();
    EXPECT_EQ(FailureOf({.url = origin}).GetKind(), Kind::Connection);
}

TEST_F(CurlTransportTest, ATokenGoesOnlyToAServerWithAGoodCertificate) {
    const std::filesystem::path& folder = bench.UserFolder();
    test::MakeCertificates(folder);

    for (const std::string certificate : {"good", "expired", "foreign", "self-signed"}) {
        std::atomic<bool> heard = false;
        const standin::Server server(
            [&](const WebRequest&) {
                heard = true;
                return WebResponse{};
            },
            {.certificate = folder / certificate, .key = folder / "key"});
        const WebRequest request{.url = server.Origin(), .headers = {{"Authorization", "bearer secret"}}};
        if (certificate == "good") {
            Send(request);
        } else {
            const WebError error = FailureOf(request);
            EXPECT_EQ(error.GetKind(), Kind::Connection);
            EXPECT_THAT(error.what(), HasSubstr("certificate")) << certificate;
        }
        EXPECT_EQ(heard, certificate == "good") << certificate;
    }
}

}  // namespace
