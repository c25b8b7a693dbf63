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

std::string Journey::Run(const std::string& device, const std::string& person, const std::string& script,
                         const std::vector<std::string>& moreOptions) {
    // The folder is named after the device, so two runs on one device share it, and what the first
    // has left there meets the second.
    const std::filesystem::path folder = bench.UserFolder() / device;
    std::filesystem::create_directories(folder);
    const std::string browser = (Resources::Root().parent_path() / "tools/standin/browser").string();
    std::vector<std::string> options{"--headless", "--autoplay", "--fps", "15", "--host", m_Host};
    options.push_back(server ? "--online" : "--offline");
    options.insert(options.end(), {"--deployment", bench.UserFolder() / "deployment.json", "--finger", script});
    options.insert(options.end(), moreOptions.begin(), moreOptions.end());
    std::vector<std::string> environment = desktop;
    environment.push_back(fmt::format("BROWSER={} {}", browser, person));
    GameProcess game(folder, options, GameProcess::Desktop::Dummy, environment);
    // An expectation and not an assertion: after a bad exit code the output is still returned to
    // the caller.
    EXPECT_EQ(game.AwaitExitCode(), 0) << game.Output();
    return game.Output();
}

}  // namespace test
