// The stand-in as a program: see docs/web.md.

#include <fmt/core.h>
#include <signal.h>

#include <cstdio>

#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "standin/AccountStandIn.h"
#include "standin/CloudStandIn.h"
#include "standin/FamilyStandIn.h"
#include "standin/SchoolStandIn.h"
#include "standin/Server.h"
#include "standin/StandIn.h"
#include "standin/StudioStandIns.h"

namespace {

using namespace standin;

constexpr char kUsage[] = R"(Usage: stand_in FOLDER [PORT]
Speaks for the outside services on 127.0.0.1 until it is interrupted, and keeps their data in FOLDER.
When it has printed its address, FOLDER/deployment.json points the game at it.
)";

void Serve(const std::filesystem::path& folder, int port) {
    // Before the server starts its threads, which inherit this.
    sigset_t endings;
    sigemptyset(&endings);
    sigaddset(&endings, SIGINT);
    sigaddset(&endings, SIGTERM);
    // Blocked, the signals stay pending until sigwait below takes them. Otherwise their default
    // action would end the process at once, without running the destructors of `server` and
    // `world`.
    pthread_sigmask(SIG_BLOCK, &endings, nullptr);

    StandIn world({.folder = folder, .now = std::chrono::system_clock::now});
    world.Add<AccountStandIn>();
    world.Add<CloudStandIn>();
    world.Add<SchoolStandIn>();
    world.Add<OnlineSchool>();
    world.Add<FamilyStandIn>();
    world.Add<ReleasesStandIn>();
    world.Add<DiagnosticsStandIn>();
    world.Add<AnalyticsStandIn>();

    // Passed by reference, since StandIn can't be copied. Declared after `world`, the server is
    // also destroyed before it.
    const Server server(std::ref(world), {.port = port});
    // Written before the address is printed, so that whoever waits for that line finds the file
    // complete.
    engine::Files::WriteSafely(folder / "deployment.json", world.Deployment(server.Origin()));
    fmt::print("{}\n", server.Origin());
    // Into a pipe or file stdout is buffered, and the line could otherwise stay there as long as
    // sigwait blocks.
    std::fflush(stdout);

    int signal = 0;
    sigwait(&endings, &signal);
}

}  // namespace

int main(int argc, char** argv) {
    // Without a port this is 0; one that can't be parsed becomes -1, which the range check below
    // turns into the usage text and exit code 2, as it does 70000.
    const int port = argc == 3 ? engine::ParseInt(argv[2]).value_or(-1) : 0;
    if (argc < 2 || argc > 3 || argv[1][0] == '-' || port < 0 || port > 65535) {
        std::fputs(kUsage, stderr);
        return 2;
    }
    try {
        Serve(argv[1], port);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
