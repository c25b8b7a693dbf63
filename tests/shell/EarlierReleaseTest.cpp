// The folder `earlier-release` is what an earlier release has written in all three worlds, offline, without its log,
// its reports and the teacher's secret. Each world has a child with its wins: the player without a host is the
// furthest.

#include <gmock/gmock.h>

#include "engine/core/Resources.h"
#include "engine/files/Files.h"
#include "engine/support/TestBench.h"
#include "shell/support/GameProcess.h"

namespace test {
namespace {

using namespace engine;
namespace fs = std::filesystem;

TEST(EarlierRelease, EveryoneOfEachWorldGoesOnWhereTheyStopped) {
    struct Row {
        const char* host;
        const char* script;
    };
    const Row rows[] = {
        {"family",
         "reach TovariFamilyIslandsOverview 30; wait 1; tap Play; reach TovariFamilyLaunchpad; wait 1; tap Play;"
         "reach Intro 20; wait 1; spot SkelksQuarter/L1_08; spot SkelksQuarter/L2_01"},
        {"school",
         "reach MainMenu 20; wait 1; spot Ylva; tap Launch; reach Intro 20; wait 1; spot SkelksQuarter/L1_08;"
         "spot SkelksQuarter/L2_01"},
        {"default", "reach Intro; wait 1; spot SkelksQuarter/L1_08; spot SkelksQuarter/L2_08"},
    };
    const TestBench bench;
    const fs::path written = Resources::Root().parent_path() / "tests/shell/earlier-release";
    const fs::path folder = bench.UserFolder() / "game";
    fs::copy(written, folder, fs::copy_options::recursive);
    Files::WriteSafely(folder / ".secrets",
                       R"json({"LoginAccess.Save": "{\"user\": \"odile\", \"access_token\": \"offline\"}"})json");
    for (int start = 1; start <= 2; ++start) {
        for (const Row& row : rows) {
            SCOPED_TRACE(row.host);
            GameProcess game(bench.UserFolder(),
                             {"--headless", "--offline", "--fps", "15", "--host", row.host, "--finger", row.script});
            EXPECT_EQ(game.AwaitExitCode(), 0) << game.Output();
        }
    }
    for (const char* save : {"profile_0.json", "profile_auto.json", "profile_ylva.json"}) {
        EXPECT_EQ(Files::Read(folder / "data" / save), Files::Read(written / "data" / save)) << save;
    }
}

}  // namespace
}  // namespace test
