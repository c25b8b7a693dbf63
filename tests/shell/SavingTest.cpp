/*
 * Checks that settings and each child's progress outlast restarts, changes of profile, damaged
 * files and a kill in the middle of a save. Most tests change one number, the generation in the
 * progress, save it, reload by a restart or a switch of profile, and read it back. Damaged files
 * are written before the app starts, and it must then start with a reset model and keep the old
 * text beside it under ".bad". The last test forks a process that saves without pause and kills it
 * at ever different moments.
 */
#include <gmock/gmock.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <thread>

#include "engine/core/Errors.h"
#include "engine/core/ScopeExit.h"
#include "engine/files/Files.h"
#include "framework/persistence/IDataStorageManager.h"
#include "framework/scenes/SceneContext.h"
#include "gui/app/AppStatusManager.h"
#include "levels/ILevelBundleManager.h"
#include "levels/ProgressionManager.h"
#include "profiles/model/Profile.h"
#include "shell/root/ProfileContextScene.h"
#include "shell/support/TestApp.h"

namespace {

using namespace engine;
using namespace testing;
using levels::ProgressionManager;
using Clock = std::chrono::steady_clock;
namespace fs = std::filesystem;

// An empty scene, so that the tests start the app without any menu running.
const SceneEntry blank{"Blank", [](Scene&) {}};

// Loads the profile scene anew with the id bound as the profile. Single mode replaces the scenes
// that were open, and with them the store of the former profile. An id that can't be used is
// thrown out of here as an ArgumentError.
void SwitchToProfile(const std::string& id) {
    const auto bindProfile = [&id](Container& container) {
        container.Bind<profiles::Profile>(id, "").As<profiles::IProfile>();
    };
    framework::SceneContext::LoadScene(shell::kProfileContextScene, LoadSceneMode::Single,
                                       {.extraBindings = bindProfile});
}

// A reference into the progress of the current profile. It is resolved on each call, because a
// switch or a restart replaces the store behind it.
int& Generation(const test::TestApp& app) {
    return app.Resolve<ProgressionManager>().Progression().generation;
}

void SaveGeneration(const test::TestApp& app, int generation) {
    Generation(app) = generation;
    app.Resolve<ProgressionManager>().Save();
}

TEST(Saving, SettingsAndProgressEachReachTheirOwnFileByTheEnd) {
    test::TestApp app("Blank");
    app.Resolve<gui::AppStatusManager>().SetCurrentLanguage(gui::Language::Basque);
    app.Resolve<gui::AppStatusManager>().Save();
    SaveGeneration(app, 7);

    app.RestartIn("Blank");
    // The closing bracket is part of what is looked for, so each file must hold its one key and no
    // other.
    EXPECT_THAT(Files::Read(app.UserFolder() / "data/app.json"), HasSubstr(R"("dataKeys":["AppStatus"])"));
    EXPECT_THAT(Files::Read(app.UserFolder() / "data/profile_auto.json"), HasSubstr(R"("dataKeys":["Progression"])"));
    EXPECT_EQ(app.Resolve<gui::AppStatusManager>().GetCurrentLanguage(), gui::Language::Basque);
    EXPECT_EQ(Generation(app), 7);
}

TEST(Saving, EachChildComesBackToItsOwnProgressAndNotIntoAnothersPractice) {
    test::TestApp app("Blank");
    const std::string gameBundle = app.Resolve<levels::ILevelBundleManager>().GetCurrentLevelBundleKey();
    SaveGeneration(app, 7);
    app.Resolve<levels::ILevelBundleManager>().SwitchToPractice();
    SwitchToProfile("ada");
    EXPECT_NE(Generation(app), 7);
    // The first child was left in practice; the second must begin in the main game's bundle, noted
    // before that switch.
    EXPECT_EQ(app.Resolve<ProgressionManager>().Progression().currentBundle, gameBundle);
    SaveGeneration(app, 8);

    // The same id again, so the 8 must come back by way of the file.
    SwitchToProfile("ada");
    EXPECT_EQ(Generation(app), 8) << "the old store must be written and gone before the new one loads";
    SwitchToProfile("auto");
    EXPECT_EQ(Generation(app), 7);
}

TEST(Saving, AProfileIdCannotLeadToAnotherFile) {
    test::TestApp app("Blank");
    // The length 3 keeps the zero byte and the y in the last id; without it the string would end
    // after the x.
    for (const std::string& id : std::vector<std::string>{"x/../app", "x\\y", "x\n", {"x\0y", 3}}) {
        EXPECT_THROW(SwitchToProfile(id), ArgumentError) << id;
    }
}

class BadStoreFile : public TestWithParam<std::string> {};

TEST_P(BadStoreFile, NeverStopsTheStartAndIsNotLost) {
    test::TestApp app;
    const std::vector<fs::path> files{app.AppFile(), app.ProfileFile()};
    // Both stores get the same bad text, which is why two resets are expected below.
    for (const fs::path& file : files) Files::WriteSafely(file, GetParam());
    app.Start("Blank");
    EXPECT_THAT(app.TakeErrors(), Contains(HasSubstr("Reset model.")).Times(2));

    app.Resolve<gui::AppStatusManager>().Save();
    SaveGeneration(app, 7);
    app.RestartIn("Blank");
    EXPECT_EQ(Generation(app), 7);
    // Copied, because ".bad" is appended to the path.
    for (fs::path file : files) {
        file += ".bad";
        EXPECT_EQ(fs::exists(file) ? Files::Read(file) : "", GetParam());
    }
}

// The texts go from no JSON at all to JSON that is nearly right: a cut-off file, a value that
// refers to a missing id 2, a key that is a number, a key given twice, a type that is no object.
// The 100,000 open brackets could exhaust the stack of a parser that calls itself for each level.
INSTANTIATE_TEST_SUITE_P(
    All, BadStoreFile,
    ValuesIn<std::vector<std::string>>({
        "",
        "null",
        "[1, 2]",
        R"({"another": "program"})",
        "\x89PNG\r\n\x1a\n",
        std::string(100'000, '['),
        R"({"dataKeys":["Progression"],"dataValues":[1],"references":[{"id":1,"ty)",
        R"({"dataKeys":["a"],"dataValues":[2],"references":[]})",
        R"({"dataKeys":[1],"dataValues":[null]})",
        R"({"dataKeys":["a","a"],"dataValues":[null,null]})",
        R"({"dataKeys":["a"],"dataValues":[1],"references":[{"id":1,"type":"Progression","data":{}}]})",
        R"({"dataKeys":["a"],"dataValues":[1],"references":[{"id":1,"data":{"wrapped":[]},)"
        R"("type":{"class":"FileBaseDataStorage/StringWrapper","namespace":"OZRA.Persistence"}}]})",
    }));

TEST(Saving, ProgressUnderAnUnknownTypeNameIsSetAsideBeforeItIsReplaced) {
    test::TestApp app;
    const std::string damaged = R"({"dataKeys":["Progression"],"dataValues":[1],"references":[{"id":1,)"
                                R"("type":{"class":"Progressiom","namespace":"Corvane.Duzavur"},"data":{}}]})";
    // Sound JSON, but the class name is one letter off, so the progress can't be restored although
    // the file can be read.
    Files::WriteSafely(app.ProfileFile(), damaged);
    app.Start("Blank");
    EXPECT_THAT(app.TakeErrors(), Contains(HasSubstr("corrupted")));

    app.RestartIn("Blank");
    EXPECT_EQ(Files::Read(app.ProfileFile() += ".bad"), damaged);
}

TEST(Saving, ABrokenSaveOutlivesTheFailureOfItsCopy) {
    test::TestApp app;
    Files::WriteSafely(app.ProfileFile(), "{broken");
    // A directory under the name of the temporary file makes the copy to ".bad" fail. The broken
    // text must still be found there after the next save.
    fs::create_directory(app.ProfileFile() += ".bad.tmp");
    app.Start("Blank");
    EXPECT_THAT(app.TakeErrors(), Contains(HasSubstr(".bad.tmp")));

    SaveGeneration(app, 7);
    app.RestartIn("Blank");
    EXPECT_EQ(Generation(app), 7);
    EXPECT_EQ(Files::Read(app.ProfileFile() += ".bad"), "{broken");
}

// What a process that is about to be killed tells the test.
struct Witness {
    // Zero until its first save is done.
    std::atomic<Clock::duration> saveTakes;
    // Set after PersistChanges and before saveTakes. Once the parent sees a time other than zero,
    // this number is valid too, and it lags behind the file by one save at most.
    std::atomic<int> lastSaved;
};

[[noreturn]] void SaveUntilKilled(const test::TestApp& app, Witness& witness, pid_t parent) {
    // An orphan gets another parent, so the loop also ends if the test dies first. The _exit then
    // skips the destructors and exit handlers copied from the parent.
    while (getppid() == parent) {
        const Clock::time_point start = Clock::now();
        SaveGeneration(app, Generation(app) + 1);
        app.Resolve<framework::IDataStorageManager>().PersistChanges();
        witness.lastSaved = Generation(app);
        witness.saveTakes = Clock::now() - start;
    }
    _exit(1);
}

TEST(Saving, AProcessKilledAtAnyMomentLeavesTheWholeOldOrTheWholeNewFile) {
    test::TestApp app("Blank");
    // Ordinary memory is copied by fork; only a shared mapping lets the parent see what the child
    // writes.
    void* const shared = mmap(nullptr, sizeof(Witness), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    const ScopeExit unmap([shared] { munmap(shared, sizeof(Witness)); });
    Witness& witness = *std::construct_at(static_cast<Witness*>(shared));
    SwitchToProfile("auto");
    const pid_t parent = getpid();

    for (int round = 0; round < 1000; ++round) {
        // Reset before the fork, or the time of the last round would end the wait below before
        // this child has saved anything.
        witness.saveTakes = Clock::duration::zero();
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) SaveUntilKilled(app, witness, parent);
        while (witness.saveTakes.load() == Clock::duration::zero()) {
            // With WNOHANG the answer is 0 as long as the child is running.
            ASSERT_EQ(waitpid(child, nullptr, WNOHANG), 0) << "the saving process died by itself";
            std::this_thread::sleep_for(std::chrono::microseconds(20));
        }
        // The rounds sweep over a whole save, however fast this disk is.
        std::this_thread::sleep_for(witness.saveTakes.load() * (round % 100) / 100);
        // In round 37, a save of 10 ms is cut 3.7 ms after the wait, so the 1000 rounds make ten
        // sweeps of 100 steps. SIGKILL can't be caught, so the child gets no chance to finish its
        // file.
        kill(child, SIGKILL);
        // Waits until the child is really gone, so that nothing writes to the file while it is
        // loaded.
        waitpid(child, nullptr, 0);

        SwitchToProfile("auto");
        ASSERT_THAT(app.TakeErrors(), IsEmpty()) << "round " << round;
        // The difference is 1 when the kill came after the new file was in place but before
        // lastSaved was set: 13 in the file, 12 in the witness. A torn file would already have
        // shown as an error above.
        ASSERT_THAT(Generation(app) - witness.lastSaved, AnyOf(0, 1)) << "round " << round;
    }
}

}  // namespace
