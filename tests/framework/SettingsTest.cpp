/*
 * Checks how settings get their values: an asset supplies the defaults, and a deployment in JSON,
 * given as text or as a file, is laid over them. Each test puts a deployment in use and then reads
 * the fields that Load returns from the assets below. Restarting the bench drops the deployment in
 * use, so a file has to be asked for again afterwards. The rest covers misspelt names, files that
 * cannot be reached and files whose content is refused.
 */
#include <gmock/gmock.h>

#include "engine/app/CommandLine.h"
#include "engine/core/Errors.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/support/TestBench.h"
#include "framework/settings/Deployment.h"
#include "framework/settings/SettingsAsset.h"

namespace {

using namespace engine;
using namespace framework;
using namespace testing;
namespace fs = std::filesystem;

struct Door {
    std::string client = "game";
    std::vector<std::string> scopes{"read", "write"};
    ENGINE_FIELDS(client, scopes)
};

struct Server {
    std::string host = "server.invalid";
    int timeout = 20;
    Secret key;
    Door door;
    ENGINE_FIELDS(host, timeout, key, door)
};

const SettingsAsset<Server> server{"Server"};
// Shares its type with the asset above but has its own name and its own default timeout. The host
// still comes from the struct.
const SettingsAsset<Server> slowServer{"SlowServer", [] { return Server{.timeout = 90}; }};

class Settings : public Test {
protected:
    test::TestBench bench;
};

TEST_F(Settings, ADeploymentOverridesAssetByAssetAndFieldByField) {
    // Objects are merged field by field, but a list is replaced whole: scopes becomes ["all"]
    // while client next to it stays "game".
    Deployment::Use(R"({"Server": {"key": "hush", "door": {"scopes": ["all"]}}, "SlowServer": {"host": "far"}})");
    EXPECT_EQ(ToJsonText(server.Load(), {.secrets = Secrets::Revealed}),
              R"({"host":"server.invalid","timeout":20,"key":"hush","door":{"client":"game","scopes":["all"]}})");
    EXPECT_EQ(slowServer.Load().host, "far");
    // The 90 comes from the asset's own default, not the 20 of the struct, so the deployment is
    // laid over what the asset supplies.
    EXPECT_EQ(slowServer.Load().timeout, 90);

    bench.Restart();
    EXPECT_TRUE(server.Load().key.IsEmpty());
}

TEST_F(Settings, UnknownNamesAreWarnedOfOnce) {
    // Two misspelt names, one of an asset and one of a nested field. The valid timeout beside them
    // still takes effect.
    Deployment::Use(R"({"Sever": {}, "Server": {"door": {"cleint": "hush"}, "timeout": 5}})");
    EXPECT_EQ(server.Load().timeout, 5);
    const auto warningOf = [](const char* name) {
        return AllOf(Field(&LogEntry::type, LogType::Warning), Field(&LogEntry::message, EndsWith(name)));
    };
    // ElementsAre allows no further entry, so each wrong name gives exactly one warning, and a
    // field is named by its full path.
    EXPECT_THAT(bench.Logs(), ElementsAre(warningOf("\"Sever\""), warningOf("\"Server.door.cleint\"")));
}

TEST_F(Settings, AFileCountsOnlyWhenAskedForAndTheOptionBeatsThePreferences) {
    Files::WriteSafely(Folders::Config() / "deployment.json", R"({"Server": {"host": "mine", "timeout": 1}})");
    // The file now exists, yet a start alone does not read it; only UseFile does.
    bench.Restart();
    EXPECT_EQ(server.Load().host, "server.invalid");
    Deployment::UseFile();
    EXPECT_EQ(server.Load().host, "mine");

    const std::string chosen = bench.UserFolder() / "chosen.json";
    CommandLine::Read(std::vector<std::string>{"--deployment", chosen});
    // A file named by the option must exist. There is no falling back on the file in the config
    // folder, which is still there.
    EXPECT_THROW(Deployment::UseFile(), FileNotFoundError);
    Files::WriteSafely(chosen, R"({"Server": {"host": "chosen"}})");
    Deployment::UseFile();
    EXPECT_EQ(server.Load().host, "chosen");
    // The chosen file replaces the earlier deployment instead of adding to it: timeout is the
    // default 20 again, not the 1 from the config folder.
    EXPECT_EQ(server.Load().timeout, 20);

    // This device reads as empty, and an empty file counts as a deployment that overrides nothing.
    CommandLine::Read(std::vector<std::string>{"--deployment", "/dev/null"});
    Deployment::UseFile();
    EXPECT_EQ(server.Load().host, "server.invalid");
}

// The plain game would start instead, without a school or a family, and nobody would know why. Rights say nothing to an
// administrator, who may run this: what leads in a circle can be entered by nobody.
TEST_F(Settings, AFileThatCannotBeReachedStopsTheStartAndIsNamed) {
    const fs::path folder = Folders::Config();
    const fs::path file = folder / "deployment.json";
    const auto isNamed = ThrowsMessage<IOError>(HasSubstr(file.string()));
    fs::remove_all(folder);
    fs::create_symlink(folder, folder);
    EXPECT_THAT([] { Deployment::UseFile(); }, isNamed);
    fs::remove(folder);
    fs::create_directories(folder);
    // A link whose target is missing is an error as well. Only when there is no entry at all, as
    // after the removal below, does the game start with its defaults.
    fs::create_symlink("/nowhere/deployment.json", file);
    EXPECT_THAT([] { Deployment::UseFile(); }, isNamed);
    fs::remove(file);
    EXPECT_NO_THROW(Deployment::UseFile());
}

TEST_F(Settings, ABrokenFileIsRefusedWholeAndNeverQuoted) {
    // Each text holds "hush" where an error message might repeat it: in unfinished JSON, in a
    // document that is no object, and in a field of the wrong type.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"Server": {"key": "hush)", "deployment.json: Invalid JSON"},
        {R"(["hush"])", "deployment.json: A deployment should be an object"},
        {R"({"Server": {"host": "new", "timeout": "hush"}})", R"(deployment.json: Server: "timeout" should be)"},
    };
    for (const auto& [text, complaint] : cases) {
        Files::WriteSafely(Folders::Config() / "deployment.json", text);
        EXPECT_THAT([] { Deployment::UseFile(); },
                    ThrowsMessage<FormatError>(AllOf(HasSubstr(complaint), Not(HasSubstr("hush")))));
        // In the last case the host "new" is valid by itself, but the bad timeout makes the whole
        // file count for nothing.
        EXPECT_EQ(server.Load().host, "server.invalid");
    }
}

}  // namespace
