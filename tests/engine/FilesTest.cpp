#include <gmock/gmock.h>
#include <sys/resource.h>

#include <csignal>

#include "engine/core/Errors.h"
#include "engine/core/ScopeExit.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/files/SaveFile.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
namespace fs = std::filesystem;

TEST(Files, WhatIsWrittenIsPrivateAndWhatIsMissingIsNamed) {
    test::TestBench bench;
    const fs::path file = bench.UserFolder() / "a" / "b" / "save.json";
    EXPECT_THROW(Files::Read(file), FolderNotFoundError);
    Files::WriteSafely(file, "content");
    EXPECT_EQ(Files::Read(file), "content");
    EXPECT_THROW(Files::Read(file.parent_path() / "other"), FileNotFoundError);
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    EXPECT_EQ(fs::status(bench.UserFolder() / "a").permissions(), fs::perms::owner_all);
}

TEST(Files, AFullDiskLeavesTheOldFileAndNoRubbish) {
    test::TestBench bench;
    const fs::path file = bench.UserFolder() / "data" / "save.json";
    Files::WriteSafely(file, "old");
    {
        rlimit usual{};
        getrlimit(RLIMIT_FSIZE, &usual);
        const rlimit tight{100, usual.rlim_max};
        std::signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &tight);
        const ScopeExit restore([&] { setrlimit(RLIMIT_FSIZE, &usual); });
        EXPECT_THROW(Files::WriteSafely(file, std::string(1000, 'x')), IOError);
    }
    EXPECT_EQ(Files::Read(file), "old");
    EXPECT_EQ(std::distance(fs::directory_iterator(file.parent_path()), {}), 1);
}

TEST(SaveFile, WhatCouldNotBeCopiedAsideIsRenamedOrElseLeftAlone) {
    test::TestBench bench;
    const fs::path aside = bench.UserFolder() / "save.json.bad";
    SaveFile file(bench.UserFolder() / "save.json");
    file.Write("broken");
    fs::create_directory(aside);
    EXPECT_THROW(file.SetAside(), IOError);

    EXPECT_THROW(file.Write("fresh"), IOError);
    EXPECT_EQ(file.Read(), "broken");

    fs::remove(aside);
    file.Write("fresh");
    file.Write("fresher");
    EXPECT_EQ(file.Read(), "fresher");
    EXPECT_EQ(Files::Read(aside), "broken");
}

TEST(Folders, FollowTheDesktopsVariablesButNotRelativeOnes) {
    const auto inOwnProcess = [] {
        Folders::SetUserRoot({});
        setenv("HOME", "/home/ada", 1);
        setenv("XDG_DATA_HOME", "/saves", 1);
        setenv("XDG_CONFIG_HOME", "relative", 1);
        std::fprintf(stderr, "%s %s", Folders::PersistentData().c_str(), Folders::Config().c_str());
        std::_Exit(0);
    };
    EXPECT_EXIT(inOwnProcess(), testing::ExitedWithCode(0), "^/saves/duzavur /home/ada/.config/duzavur$");
}

TEST(Preferences, ReachTheDiskWithTheirFrameAndSurviveARestart) {
    test::TestBench bench;
    Preferences::SetString("kept", "é");
    Preferences::SetString("dropped", "x");
    bench.RunFrames();
    EXPECT_TRUE(fs::exists(Folders::Config() / "preferences.json"));
    Preferences::DeleteKey("dropped");
    bench.Restart();
    EXPECT_EQ(Preferences::GetString("kept"), "é");
    EXPECT_EQ(Preferences::GetString("dropped", "default"), "default");
}

TEST(Preferences, AnUnreadableFileIsSetAside) {
    test::TestBench bench;
    Files::WriteSafely(Folders::Config() / "preferences.json", R"({"a": 1})");
    EXPECT_FALSE(Preferences::HasKey("a"));
    EXPECT_EQ(Files::Read(Folders::Config() / "preferences.json.bad"), R"({"a": 1})");
    EXPECT_EQ(bench.TakeErrors().size(), 1u);
}

}  // namespace
