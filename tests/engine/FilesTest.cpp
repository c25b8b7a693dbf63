/*
 * Checks storage against a real file system: safe writing, setting a broken save aside, finding
 * folders and the delayed writing of preferences. All tests but the one for Folders work below the
 * user folder of a TestBench. Failures are provoked by ordinary means, such as a file size limit
 * or a folder that sits where a file has to go. The tests of Preferences also run frames, because
 * a changed value reaches the disk only while the bench runs on or restarts.
 */
#include <gmock/gmock.h>
#include <sys/resource.h>

#include <csignal>

#include "engine/core/Errors.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/files/SaveFile.h"
#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/Scenes.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
namespace fs = std::filesystem;

TEST(Files, WhatIsWrittenIsPrivateAndWhatIsMissingIsNamed) {
    test::TestBench bench;
    const fs::path file = bench.UserFolder() / "a" / "b" / "save.json";
    // The error depends on what is missing: here even the folder is not there, while further down
    // the folder exists and only the file is absent.
    EXPECT_THROW(Files::Read(file), FolderNotFoundError);
    Files::WriteSafely(file, "content");
    EXPECT_EQ(Files::Read(file), "content");
    EXPECT_THROW(Files::Read(file.parent_path() / "other"), FileNotFoundError);
    // Both the file and the folders made on the way to it belong to their owner alone: 0600 for
    // the file, 0700 for the folder.
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    EXPECT_EQ(fs::status(bench.UserFolder() / "a").permissions(), fs::perms::owner_all);
}

TEST(Files, AFullDiskLeavesTheOldFileAndNoRubbish) {
    test::TestBench bench;
    const fs::path file = bench.UserFolder() / "data" / "save.json";
    Files::WriteSafely(file, "old");
    {
        // A soft limit of 100 bytes makes the write of 1000 fail halfway, as a full disk would.
        // The hard limit stays as it was, so that the soft one can be raised again.
        rlimit usual{};
        getrlimit(RLIMIT_FSIZE, &usual);
        const rlimit tight{100, usual.rlim_max};
        // By default this signal ends the process; ignored, it lets the write return an error
        // instead.
        std::signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &tight);
        // The limit holds for the whole process, so it must be lifted before any later test writes
        // a file.
        const ScopeExit restore([&] { setrlimit(RLIMIT_FSIZE, &usual); });
        EXPECT_THROW(Files::WriteSafely(file, std::string(1000, 'x')), IOError);
    }
    EXPECT_EQ(Files::Read(file), "old");
    // One entry means that the half-written file is gone and only save.json is left.
    EXPECT_EQ(std::distance(fs::directory_iterator(file.parent_path()), {}), 1);
}

TEST(SaveFile, WhatCouldNotBeCopiedAsideIsRenamedOrElseLeftAlone) {
    test::TestBench bench;
    const fs::path aside = bench.UserFolder() / "save.json.bad";
    SaveFile file(bench.UserFolder() / "save.json");
    file.Write("broken");
    // A folder under the name meant for the bad copy makes setting aside fail.
    fs::create_directory(aside);
    EXPECT_THROW(file.SetAside(), IOError);

    // As long as the broken content has not been kept elsewhere, a write is refused rather than
    // allowed to destroy it.
    EXPECT_THROW(file.Write("fresh"), IOError);
    EXPECT_EQ(file.Read(), "broken");

    fs::remove(aside);
    // The first write that succeeds moves "broken" aside; the second must not do the same with
    // "fresh", or the bad copy would be overwritten.
    file.Write("fresh");
    file.Write("fresher");
    EXPECT_EQ(file.Read(), "fresher");
    EXPECT_EQ(Files::Read(aside), "broken");
}

TEST(Folders, FollowTheDesktopsVariablesButNotRelativeOnes) {
    // Runs in the child process of EXPECT_EXIT, so the changed environment and user root do not
    // reach other tests. The paths go to stderr because that is what the pattern is matched
    // against.
    const auto inOwnProcess = [] {
        Folders::SetUserRoot({});
        setenv("HOME", "/home/ada", 1);
        setenv("XDG_DATA_HOME", "/saves", 1);
        // A relative path does not count, so the expected folder is .config below HOME.
        setenv("XDG_CONFIG_HOME", "relative", 1);
        std::fprintf(stderr, "%s %s", Folders::PersistentData().c_str(), Folders::Config().c_str());
        std::_Exit(0);
    };
    EXPECT_EXIT(inOwnProcess(), testing::ExitedWithCode(0), "^/saves/duzavur /home/ada/.config/duzavur$");
}

TEST(Files, AFileThatHoldsTheContentAlreadyIsNotWrittenAnew) {
    const test::TestBench bench;
    const fs::path file = bench.UserFolder() / "save";
    // Tells whether a write put a new file in place of the old one. The hard link holds on to the
    // old file, and equivalent() compares identities, not contents.
    const auto isNewAfter = [&](const char* content) {
        // While a name of it is left, no other file gets its number.
        fs::remove(file.native() + ".before");
        fs::create_hard_link(file, file.native() + ".before");
        Files::WriteSafely(file, content);
        return !fs::equivalent(file, file.native() + ".before");
    };
    Files::WriteSafely(file, "one");
    EXPECT_FALSE(isNewAfter("one"));
    EXPECT_TRUE(isNewAfter("two"));
    // Equal content is no reason to skip the write if the permissions have become wider than they
    // should be.
    fs::permissions(file, fs::perms::others_read, fs::perm_options::add);
    EXPECT_TRUE(isNewAfter("two")) << "others could read it";
}

TEST(Preferences, AreWrittenWhereNobodySeesThePictureStand) {
    const SceneEntry another{"Another", [](Scene&) {}};
    constexpr float kNever = 9;
    // Times are in seconds after the change. At rest the file is written after 0.1; motion that
    // ends at 0.5 puts it off to 0.6; endless motion delays it to 1 at most; a new scene at 0.3
    // brings it at once.
    const struct {
        const char* what;
        float secondsOfMotion;
        float newSceneAfter;
        float written;
    } cases[] = {{"nothing moves", 0, kNever, 0.1f},
                 {"it comes to rest", 0.5f, kNever, 0.6f},
                 {"it moves on and on", kNever, kNever, 1},
                 {"a new scene comes", kNever, 0.3f, 0.3f}};
    for (const auto& row : cases) {
        SCOPED_TRACE(row.what);
        test::TestBench bench;
        const float start = Time::Now();
        bench.AddHooks({.onGUI = [&] {
            // Many things move in every other frame only.
            const float place = std::min(Time::Now() - start, row.secondsOfMotion) * 30;
            GUI::DrawTexture({std::floor(place), 0, 10, 10}, Texture::White());
        }});
        bench.RunFrames();
        Preferences::SetString("key", "value");
        const float change = Time::Now();
        const auto isWritten = [] { return fs::exists(Folders::Config() / "preferences.json"); };
        // Only the last row gets to the loading: its wait gives up after 0.3 seconds, while in the
        // others the file appears well before kNever.
        if (!bench.RunUntil(isWritten, row.newSceneAfter)) Scenes::LoadAsync("Another");
        EXPECT_TRUE(bench.RunUntil(isWritten));
        EXPECT_NEAR(Time::Now() - change, row.written, 0.05f);
    }
}

TEST(Preferences, SurviveARestart) {
    test::TestBench bench;
    Preferences::SetString("kept", "é");
    Preferences::SetString("dropped", "x");
    bench.RunFor(1);
    // Deleted right before the restart, with no frame in between, so the restart itself has to
    // save the change.
    Preferences::DeleteKey("dropped");
    bench.Restart();
    EXPECT_EQ(Preferences::GetString("kept"), "é");
    EXPECT_EQ(Preferences::GetString("dropped", "default"), "default");
}

TEST(Preferences, WaitForRoomOnAFullDisk) {
    test::TestBench bench;
    // Where it is, no new file can be written.
    const fs::path obstacle = Folders::Config() / "preferences.json.tmp";
    fs::create_directories(obstacle);
    Preferences::SetString("key", "value");
    // Twelve seconds without success may log one error, not one for each attempt.
    bench.RunFor(12);
    EXPECT_EQ(bench.TakeErrors().size(), 1u);
    fs::remove(obstacle);
    bench.RunFor(7);
    EXPECT_THAT(Files::Read(Folders::Config() / "preferences.json"), testing::HasSubstr("value"));
}

TEST(Preferences, AnUnreadableFileIsSetAside) {
    test::TestBench bench;
    // This is well-formed JSON and still refused, so the key is not there, the content is kept
    // under another name and one error is logged.
    Files::WriteSafely(Folders::Config() / "preferences.json", R"({"a": 1})");
    EXPECT_FALSE(Preferences::HasKey("a"));
    EXPECT_EQ(Files::Read(Folders::Config() / "preferences.json.bad"), R"({"a": 1})");
    EXPECT_EQ(bench.TakeErrors().size(), 1u);
}

}  // namespace
