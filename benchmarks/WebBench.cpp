// What the network costs a frame. The aim: no request holds one for more than 5 ms, whatever the other end does.
// Only the counters say something, not the time. All of it stays on loopback.

#include <benchmark/benchmark.h>
#include <dlfcn.h>
#include <netdb.h>

#include <chrono>
#include <ctime>
#include <thread>

#include "engine/app/Loop.h"
#include "engine/support/TestBench.h"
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

// From the first request of a new transport to its answer, or to the time-out that aborts it.
void LongestFrame(benchmark::State& state, std::string where, std::size_t upload, bool answers) {
    const test::TestBench bench;
    const standin::Server server(Answer);
    for ([[maybe_unused]] auto run : state) {
        WebRequest request{.method = upload ? "PUT" : "GET",
                           .url = where.starts_with('/') ? server.Origin() + where : where,
                           .body = {std::string(upload, 'x')},
                           .timeout = answers ? 20 : 1};
        Clock::time_point began = Clock::now();
        Web::SetTransport(std::make_shared<CurlTransport>());
        const Task<WebResponse> task = Web::Send(std::move(request));
        state.counters["ms to send"] = Milliseconds(Clock::now() - began).count();

        Milliseconds longest{};
        Milliseconds busiest{};
        while (!task.IsDone()) {
            std::this_thread::sleep_for(16ms);
            began = Clock::now();
            const Milliseconds workBefore = WorkOfThisThread();
            Loop::RunFrame(1.0 / 60);
            longest = std::max<Milliseconds>(longest, Clock::now() - began);
            busiest = std::max(busiest, WorkOfThisThread() - workBefore);
        }
        state.counters["ms, most work"] = busiest.count();
        state.counters["ms, longest frame"] = longest.count();
        const WebError* const failure = ErrorAs<WebError>(task.Failure());
        if (answers ? failure != nullptr : !failure || failure->GetKind() != WebError::Kind::Timeout) {
            state.SkipWithError("The request did not end as it should");
        }
    }
}

void Once(benchmark::internal::Benchmark* benchmark) {
    benchmark->Iterations(1)->Unit(benchmark::kSecond);
}

BENCHMARK_CAPTURE(LongestFrame, DeadNameServer, "https://dead-name-server.test/", 0, false)->Apply(Once);
BENCHMARK_CAPTURE(LongestFrame, StalledPeer, "/stall", 0, false)->Apply(Once);
BENCHMARK_CAPTURE(LongestFrame, Download5MB, "/large", 0, true)->Apply(Once);
BENCHMARK_CAPTURE(LongestFrame, Upload5MB, "/", kLargeFile, true)->Apply(Once);

}  // namespace
