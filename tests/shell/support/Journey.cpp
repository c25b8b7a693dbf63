#include "shell/support/Journey.h"

#include <gmock/gmock.h>

#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/files/Files.h"
#include "shell/support/GameProcess.h"

namespace test {

using namespace engine;

void Journey::Serve(const std::function<void(Json&)>& adapt) {
    server.emplace(std::ref(world));
    Json deployment = ParseJson(world.Deployment(server->Origin()));
    if (adapt) adapt(deployment);
    Files::WriteSafely(bench.UserFolder() / "deployment.json", deployment.dump());
}

std::string Journey::Run(const std::string& device, const std::string& person, const std::string& script) {
    const std::filesystem::path folder = bench.UserFolder() / device;
    std::filesystem::create_directories(folder);
    const std::string browser = (Resources::Root().parent_path() / "tools/standin/browser").string();
    GameProcess game(folder,
                     {"--headless", "--host", m_Host, server ? "--online" : "--offline", "--autoplay", "--fps", "15",
                      "--deployment", bench.UserFolder() / "deployment.json", "--finger", script},
                     GameProcess::Desktop::Dummy, {fmt::format("BROWSER={} {}", browser, person)});
    EXPECT_EQ(game.AwaitExitCode(), 0);
    return game.Output();
}

}  // namespace test
