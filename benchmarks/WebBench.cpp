// What the network costs a frame. The aim: no request holds one for more than 5 ms, whatever the other end does.
// Only the counters say something, not the time. All of it stays on loopback.

#include <benchmark/benchmark.h>
#include <dlfcn.h>
#include <netdb.h>

#include <chrono>
#include <ctime>
#include <thread>

#include "engine/app/Loop.h"
#include "engine/support/Certificates.h"
#include "engine/support/TestBench.h"
#include "engine/tasks/Combine.h"
#include "engine/web/CurlTransport.h"
#include "engine/web/Web.h"
#include "standin/Server.h"

using namespace std::chrono_literals;

// Takes the place of the system's, to play a name server that never answers.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* hints, addrinfo** found) {
    if (host && std::string_view(host) == "dead-name-server.test") {
        std::this_thread::sleep_for(5s);
        return EAI_AGAIN;
    }
    static const auto real = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return real(host, service, hints, found);
}

namespace {

using namespace engine;
using Clock = std::chrono::steady_clock;
using Milliseconds = std::chrono::duration<double, std::milli>;

constexpr std::size_t kLargeFile = 5'000'000;

// Unlike the clock it leaves out what other programs take, but it would also miss a wait.
Milliseconds WorkOfThisThread() {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return std::chrono::seconds(used.tv_sec) + std::chrono::nanoseconds(used.tv_nsec);
}

WebResponse Answer(const WebRequest& request) {
    if (request.url.ends_with("/stall")) throw WebError::TimedOut();
    return {.body = std::string(request.url.ends_with("/large") ? kLargeFile : 0, 'x')};
}

struct Traffic {
    // A path on the test's server, or a whole address.
    std::string where = "/";
    bool secure = false;
    int requests = 1;
    std::size_t upload = 0;
    bool timesOut = false;
};

// Takes the answer, as a caller does: that is part of the frame.
Task<> Fetch(WebRequest request) {
    const WebResponse answer = co_await Web::Send(std::move(request));
    benchmark::DoNotOptimize(answer.body.data());
}

// From the first request of a new transport to the last answer, or to the time-out that aborts it.
void LongestFrame(benchmark::State& state, const Traffic& traffic) {
    const test::TestBench bench;
    const std::filesystem::path& folder = bench.UserFolder();
    if (traffic.secure) test::MakeCertificates(folder);
    const standin::Server server(Answer, {.certificate = traffic.secure ? folder / "good" : "", .key = folder / "key"});
    const std::string url = traffic.where.starts_with('/') ? server.Origin() + traffic.where : traffic.where;

    for ([[maybe_unused]] auto run : state) {
        std::vector<WebRequest> requests(traffic.requests, {.method = traffic.upload ? "PUT" : "GET",
                                                            .url = url,
                                                            .body = {std::string(traffic.upload, 'x')},
                                                            .timeout = traffic.timesOut ? 1 : 20});
        Milliseconds longest{};
        Milliseconds busiest{};
        const auto measure = [&](const auto& frame) {
            const Clock::time_point began = Clock::now();
            const Milliseconds workBefore = WorkOfThisThread();
            frame();
            longest = std::max<Milliseconds>(longest, Clock::now() - began);
            busiest = std::max(busiest, WorkOfThisThread() - workBefore);
        };

        std::vector<AnyTask> fetches;
        measure([&] { Web::SetTransport(std::make_shared<CurlTransport>(folder / "trusted")); });
        for (WebRequest& request : requests) measure([&] { fetches.push_back(Fetch(std::move(request))); });
        const auto all = WhenAll(std::move(fetches));
        while (!all.IsDone()) {
            std::this_thread::sleep_for(16ms);
            measure([] { Loop::RunFrame(1.0 / 60); });
        }
        state.counters["ms, most work"] = busiest.count();
        state.counters["ms, longest frame"] = longest.count();
        const WebError* const failure = ErrorAs<WebError>(all.Failure());
        if (traffic.timesOut ? !failure || failure->GetKind() != WebError::Kind::Timeout : failure != nullptr) {
            state.SkipWithError("The request did not end as it should");
        }
    }
}

void Once(benchmark::internal::Benchmark* benchmark) {
    benchmark->Iterations(1)->Unit(benchmark::kSecond);
}

BENCHMARK_CAPTURE(LongestFrame, DeadNameServer, Traffic{.where = "https://dead-name-server.test/", .timesOut = true})
    ->Apply(Once);
BENCHMARK_CAPTURE(LongestFrame, StalledPeer, Traffic{.where = "/stall", .timesOut = true})->Apply(Once);
BENCHMARK_CAPTURE(LongestFrame, Download5MB, Traffic{.where = "/large"})->Apply(Once);
BENCHMARK_CAPTURE(LongestFrame, Upload5MB, Traffic{.upload = kLargeFile})->Apply(Once);
BENCHMARK_CAPTURE(LongestFrame, Handshake, Traffic{.secure = true})->Apply(Once);
BENCHMARK_CAPTURE(LongestFrame, SecureDownload5MB, Traffic{.where = "/large", .secure = true})->Apply(Once);
BENCHMARK_CAPTURE(LongestFrame, SecureUpload5MB, Traffic{.secure = true, .upload = kLargeFile})->Apply(Once);
BENCHMARK_CAPTURE(LongestFrame, EightSecureDownloads, Traffic{.where = "/large", .secure = true, .requests = 8})
    ->Apply(Once);
// Two documents for each of 300 children.
BENCHMARK_CAPTURE(LongestFrame, SecureSchool, Traffic{.secure = true, .requests = 600})->Apply(Once);

}  // namespace
