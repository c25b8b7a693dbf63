#include <gmock/gmock.h>

#include <map>

#include "engine/files/Files.h"
#include "engine/support/TestBench.h"
#include "profiles/game/support/Device.h"
#include "profiles/support/FlakyCloud.h"
#include "profiles/support/WebCloud.h"
#include "standin/CloudStandIn.h"
#include "standin/StandIn.h"

namespace {

using namespace engine;
using namespace profiles;
using test::Device;
using test::Rank;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;
namespace fs = std::filesystem;

// Ada has a tablet at school and one at home.
class SavesInTheCloud : public testing::Test {
protected:
    void Synchronize(Device& device) { bench.Await(device.list.Synchronize(ada, {})); }
    // Why a synchronisation fails: the innermost message.
    std::string Failure(Task<ProfilePtr> task) {
        // Waits without Await, which would throw the failure here, so that the chain of inner
        // errors can be followed to its end.
        bench.RunUntil([&] { return task.IsDone(); });
        std::exception_ptr reason = task.Failure();
        while (reason && ErrorAs<Error>(reason)->Inner()) reason = ErrorAs<Error>(reason)->Inner();
        return std::string(MessageOf(reason));
    }
    // Stars by level.
    void PlayAndWin(Device& device, const std::map<std::string, int>& levels) {
        device.Play(ada);
        for (const auto& [level, stars] : levels) device.Win(level, stars);
        device.Quit();
    }
    // The requests that one look takes.
    std::string Look(Device& device) {
        // Drops the calls of earlier steps, so that the answer holds those of this one look.
        cloud->TakeCalls();
        Synchronize(device);
        return cloud->TakeCalls();
    }
    // Searches the raw text for the name with its stars right behind it, and reads a single digit.
    // A level that isn't in the save counts as 0 stars.
    int StarsAt(Device& device, const std::string& level) {
        const std::string save = Files::Read(device.SavePath("ada")), key = "\"name\":\"" + level + "\",\"stars\":";
        const auto at = save.find(key);
        return at == save.npos ? 0 : save[at + key.size()] - '0';
    }
    // Refers to the stored copy itself, so a test can spoil it in place. Something must have been
    // uploaded before, as there is nothing to refer to otherwise.
    ICloudStorageStub::Resource& CloudCopy() { return *files.Get("ada/com.corvane.duzavur/state"); }

    // The order matters, as members are initialised from top to bottom: the cloud needs the files,
    // the devices need the folder, the cloud and the profile, and the path needs the device.
    test::TestBench bench;
    const test::ScratchFolder folder;
    const ProfilePtr ada = std::make_shared<Profile>("ada", "Ada");
    CloudStorageStub files;
    const std::shared_ptr<test::FlakyCloud> cloud = std::make_shared<test::FlakyCloud>(files);
    Device school{folder / "school", cloud, {ada}};
    Device home{folder / "home", cloud, {ada}};
    const fs::path saveAtHome = home.SavePath("ada");
};

TEST_F(SavesInTheCloud, TheMorningsLevelsAreAtHomeInTheEveningAndThenCostOneLook) {
    school.PlayAndWin(ada, 12);
    Synchronize(school);
    EXPECT_EQ(cloud->uploaded,
              (MetadataMap{{"app_version", "0.1.0"},
                           {"data_generation", "0"},
                           {"data_format_int", "1"},
                           {"progression", R"({"generation":0,"levelsComplete":12,"totalLevels":200})"}}));
    Synchronize(home);
    EXPECT_EQ(Files::Read(saveAtHome), Files::Read(school.SavePath("ada")));

    cloud->TakeCalls();
    // A second device on the same folder stands for a restart: it finds the files of the first,
    // but nothing that was only in memory.
    Device restarted(folder / "home", cloud, {ada});
    for (Device* device : {&school, &home, &restarted}) Synchronize(*device);
    EXPECT_EQ(cloud->TakeCalls(), "peek peek peek");
}

TEST_F(SavesInTheCloud, TwoCopiesWithAsManyWinsAreJoinedOnceAndThenCostOneLook) {
    // Both saves have two wins, a and b here, a and c there, so their counts can't tell which is
    // newer. The second device has to read the copy, join the two level by level and send the
    // result, which the first then fetches.
    PlayAndWin(school, {{"a", 1}, {"b", 3}});
    PlayAndWin(home, {{"a", 2}, {"c", 1}});
    EXPECT_EQ(Look(school), "peek create");
    EXPECT_EQ(Look(home), "peek read update");
    EXPECT_EQ(Look(school), "peek read");
    for (Device* device : {&school, &home}) {
        EXPECT_EQ(StarsAt(*device, "a"), 2);
        EXPECT_EQ(StarsAt(*device, "b"), 3);
        EXPECT_EQ(StarsAt(*device, "c"), 1);
    }
    Device restarted(folder / "home", cloud, {ada});
    // Now that the copies agree, even a freshly started device is content with the metadata.
    for (Device* device : {&school, &home, &restarted}) EXPECT_EQ(Look(*device), "peek");
    PlayAndWin(home, {{"d", 1}});
    EXPECT_EQ(Look(home), "peek update");
}

TEST_F(SavesInTheCloud, MoreStarsForAnOldWinAreSentAndComeBackAfterALogout) {
    PlayAndWin(home, {{"a", 1}});
    Synchronize(home);
    // Still one won level, so the count in the metadata stays as it was, and yet the better result
    // has to be sent.
    PlayAndWin(home, {{"a", 3}});
    bench.Await(home.list.SynchronizedRemove(ada, {}));
    EXPECT_FALSE(fs::exists(saveAtHome));
    // The file was deleted by the logout, so the three stars can only come from the cloud.
    bench.Await(home.list.SynchronizedAdd(ada, {}));
    EXPECT_EQ(StarsAt(home, "a"), 3);
}

TEST_F(SavesInTheCloud, AFreshStartTakesNothingOfTheOldOneAlong) {
    PlayAndWin(school, {{"a", 1}, {"b", 3}});
    Synchronize(school);
    home.Play(ada);
    home.Reset();
    home.Win("c", 1);
    home.Quit();
    // The device that was reset goes first and uploads generation 1 with a single win. That
    // outranks the two wins of generation 0 on the other device, which takes it over without
    // joining the old levels to it.
    for (Device* device : {&home, &school}) {
        Synchronize(*device);
        EXPECT_EQ(Rank::OfFile(device->SavePath("ada")).generation, 1);
        EXPECT_EQ(StarsAt(*device, "a") + StarsAt(*device, "b"), 0);
        EXPECT_EQ(StarsAt(*device, "c"), 1);
    }
}

// Such as a setting: each device keeps its own.
TEST_F(SavesInTheCloud, WhatIsNoProgressIsFetchedOncePerRunAndNeverSent) {
    school.PlayAndWin(ada, 2);
    Synchronize(school);
    Synchronize(home);
    home.Play(ada);
    home.Store().SetString("mood", "curious");
    home.Quit();
    // This device has synchronised before in the same run, so a peek is enough. The restarted one
    // reads the copy once, finds no progress to exchange, and doesn't read it again.
    EXPECT_EQ(Look(home), "peek");
    Device restarted(folder / "home", cloud, {ada});
    EXPECT_EQ(Look(restarted), "peek read");
    EXPECT_EQ(Look(restarted), "peek");
    EXPECT_THAT(Files::Read(saveAtHome), HasSubstr("curious"));
}

TEST(SaveComparison, TheGenerationDecidesAndThenTheWonLevels) {
    using enum Comparison;
    // An empty generation leaves the key out altogether, which is a different case from a key with
    // bad text.
    const auto save = [](std::string generation, std::string progression) {
        MetadataMap metadata{{"progression", progression}};
        if (!generation.empty()) metadata.Add("data_generation", generation);
        return ProfileStateManager::Commit(Commit(metadata));
    };
    const auto local = save("1", R"({"levelsComplete":10})");
    EXPECT_EQ(local.CompareTo(save("0", R"({"levelsComplete":99})")), LocalIsNewer);
    // Spaces and a plus sign are allowed, so this is generation 2, which beats 1 although it has
    // no wins.
    EXPECT_EQ(local.CompareTo(save(" +2 ", R"({"levelsComplete":0})")), RemoteIsNewer);
    EXPECT_EQ(local.CompareTo(save("1", R"({"levelsComplete":9})")), LocalIsNewer);
    // The generation inside the progression doesn't count. With 1 against 1 and 10 against 10 the
    // two are the same.
    EXPECT_EQ(local.CompareTo(save("1", R"({"levelsComplete":10,"generation":7})")), Same);
    EXPECT_EQ(local.CompareTo(save("1", R"({"levelsComplete":11})")), RemoteIsNewer);
    // A copy without a generation loses to one with generation 1, even with 99 levels against 10.
    // In the next line a progression of null loses in the same way to 10 levels.
    EXPECT_EQ(local.CompareTo(save("", R"({"levelsComplete":99})")), LocalIsNewer);
    EXPECT_EQ(local.CompareTo(save("1", "null")), LocalIsNewer);
    EXPECT_THROW(local.CompareTo(save("one", "")), FormatError);
    EXPECT_THROW(local.CompareTo(save("1", R"({"levelsC)")), FormatError);
}

TEST_F(SavesInTheCloud, ANewerCopyWaitsUntilThePlayIsPaused) {
    school.PlayAndWin(ada, 5);
    Synchronize(school);
    home.Play(ada);
    // The running game holds its state in memory, so the pull is refused and no file appears. Once
    // the game is paused, the same call goes through.
    EXPECT_EQ(Failure(home.list.Synchronize(ada, {})), "unable to restore commit during profile play session");
    EXPECT_FALSE(fs::exists(saveAtHome));
    home.sessions.GetCurrent()->PlaySession()->Pause();
    Synchronize(home);
    EXPECT_EQ(Rank::OfFile(saveAtHome), (Rank{0, 5}));
}

TEST_F(SavesInTheCloud, WhatAPausedGameHasNotSavedIsComparedTooAndNeverUndoesAPull) {
    // Leaves the game after the synchronisation, so that whatever quitting writes comes after the
    // pull and could undo it.
    const auto pauseSynchronizeAndLeave = [&](int unsavedWins) {
        home.Play(ada);
        home.Win(unsavedWins);
        home.sessions.GetCurrent()->PlaySession()->Pause();
        Synchronize(home);
        home.Quit();
    };
    school.PlayAndWin(ada, 5);
    Synchronize(school);
    // Two unsaved wins against five in the cloud: the five are pulled, and quitting must not write
    // the two over them.
    pauseSynchronizeAndLeave(2);
    EXPECT_EQ(Rank::OfFile(saveAtHome), (Rank{0, 5}));

    school.PlayAndWin(ada, 1);
    Synchronize(school);
    // The cloud has 5 + 1 = 6 by now, while the paused game has 5 + 3 = 8 that no file knows of.
    // The device is ahead this time, so it has to send and not to pull.
    pauseSynchronizeAndLeave(3);
    EXPECT_EQ(Rank::OfFile(saveAtHome), (Rank{0, 8}));
    EXPECT_EQ(Rank::Of(CloudCopy().data), (Rank{0, 8}));
}

TEST_F(SavesInTheCloud, AGameThatWritesOnItsWayOutKeepsThePulledLevels) {
    school.PlayAndWin(ada, 5);
    Synchronize(school);
    home.Play(ada);
    home.sessions.GetCurrent()->PlaySession()->Pause();
    Synchronize(home);
    // This changes the store after the pull, so that quitting has something to write. The five
    // levels must be in what it writes.
    home.Store().SetString("lastScreen", "map");
    home.Quit();
    EXPECT_EQ(Rank::OfFile(saveAtHome), (Rank{0, 5}));
}

TEST_F(SavesInTheCloud, OnlyTheSavesOfThePlayingChildArePublished) {
    const ProfileStateManagerPtr state = home.stateManagers->Create(ada);
    std::vector<int> published;
    state->Commits().Add(bench, [&](const CommitPtr& commit) {
        // By the time a commit is published, the file already holds the same text.
        EXPECT_EQ(commit->Data(), Files::Read(saveAtHome));
        published.push_back(Rank::Of(commit->Data()).won);
    });
    home.PlayAndWin(ada, 1);
    // Neither the seven wins of another child nor setting the state by hand in the next line may
    // reach the subscriber.
    home.PlayAndWin(std::make_shared<Profile>("bob", "Bob"), 7);
    state->SetState(state->GetState());

    home.Play(ada);
    home.sessions.GetCurrent()->PlaySession()->Pause();
    // A win during the pause gets into the state, which then counts 2, but isn't published. The
    // next one is published as 3, and the one after Dispose not at all, which leaves 1 and 3.
    home.Win();
    home.Quit();
    EXPECT_EQ(Rank::Of(state->GetState()->Data()).won, 2);

    home.PlayAndWin(ada, 1);
    state->Dispose();
    home.PlayAndWin(ada, 1);
    EXPECT_THAT(published, ElementsAre(1, 3));
}

TEST_F(SavesInTheCloud, ALogoutSendsWhatOthersWroteToTheFileBeforeItDeletesIt) {
    Synchronize(home);
    school.PlayAndWin(ada, 4);
    // Writes the save through a state manager and not by playing. The other device never
    // synchronises here, so the four levels can only reach the cloud through this logout.
    home.stateManagers->Create(ada)->SetState(school.stateManagers->Create(ada)->GetState());
    bench.Await(home.list.SynchronizedRemove(ada, {}));
    EXPECT_EQ(Rank::Of(CloudCopy().data), (Rank{0, 4}));
    EXPECT_FALSE(fs::exists(saveAtHome));
}

TEST_F(SavesInTheCloud, ALogoutAlsoSendsWhatIsSavedWhileItIsUnderWay) {
    Synchronize(home);
    home.PlayAndWin(ada, 4);
    // The second answer takes 20 frames to come back, so a win after 10 frames falls into a logout
    // that is still under way. Its upload was of four levels, and the fifth has to follow before
    // the file is deleted.
    cloud->Plan({{}, {.framesBack = 20}});
    const auto logout = home.list.SynchronizedRemove(ada, {});
    bench.RunFrames(10);
    home.PlayAndWin(ada, 1);
    bench.Await(logout);
    EXPECT_EQ(Rank::Of(CloudCopy().data), (Rank{0, 5}));
    EXPECT_FALSE(fs::exists(saveAtHome));
}

TEST_F(SavesInTheCloud, ALogoutThatCouldNotCompareKeepsTheSave) {
    Synchronize(home);
    home.PlayAndWin(ada, 4);
    // With this value the cloud copy can't be ranked, so the logout can't know whether the four
    // levels are in the cloud and has to leave the file alone.
    CloudCopy().Metadata().Set("data_generation", "<html>");
    EXPECT_THAT(Failure(home.list.SynchronizedRemove(ada, {})), HasSubstr("\"data_generation\" is no whole number"));
    EXPECT_THAT(bench.TakeErrors(), SizeIs(1));
    EXPECT_EQ(Rank::OfFile(saveAtHome), (Rank{0, 4}));
}

TEST_F(SavesInTheCloud, APullDoesNotBringBackTheSaveOfARemovedChild) {
    school.PlayAndWin(ada, 5);
    Synchronize(school);
    // Delays the second answer, so that the child is removed while the pull is waiting for it. The
    // 30 frames that follow give the late answer time to arrive, and it must not write a file.
    cloud->Plan({{}, {.framesBack = 20}});
    const auto running = home.list.Synchronize(ada, {});
    bench.RunFrames(5);
    home.list.Remove(ada);
    bench.RunFrames(30);
    EXPECT_THROW(running.Result(), OperationCancelled);
    EXPECT_FALSE(fs::exists(saveAtHome));
}

TEST_F(SavesInTheCloud, ABrokenSaveIsKeptAsideAndTheGoodCopyFetched) {
    school.PlayAndWin(ada, 5);
    Synchronize(school);
    // An empty file and one that breaks off in the middle are both unreadable. Each is reported
    // once and then replaced from the cloud.
    for (const char* broken : {"", R"({"dataKeys":["Progr)"}) {
        Files::WriteSafely(saveAtHome, broken);
        Synchronize(home);
        EXPECT_THAT(bench.TakeErrors(), SizeIs(1));
        EXPECT_EQ(Rank::OfFile(saveAtHome), (Rank{0, 5}));
    }
    // The later of the two broken saves has taken the place of the earlier one.
    EXPECT_EQ(Files::Read(saveAtHome.string() + ".bad"), R"({"dataKeys":["Progr)");
}

TEST_F(SavesInTheCloud, ASaveThatCannotBeOpenedIsNotTakenForAnEmptyOne) {
    // A directory in the place of the file exists but can't be read as one. If that passed for a
    // device without a save, the cloud's copy would be pulled over it.
    fs::create_directories(saveAtHome);
    EXPECT_THAT(Failure(home.list.Synchronize(ada, {})), HasSubstr("Could not read"));
    EXPECT_THAT(bench.TakeErrors(), SizeIs(1));
    EXPECT_EQ(cloud->TakeCalls(), "peek");
}

TEST_F(SavesInTheCloud, ABadCloudCopyIsAFaultWithAReasonAndLeavesTheSave) {
    school.PlayAndWin(ada, 5);
    Synchronize(school);
    home.PlayAndWin(ada, 2);
    const std::string good = CloudCopy().data;
    const std::string before = Files::Read(saveAtHome);
    // The metadata keeps its five levels throughout, so the device with two tries to pull in each
    // case. The empty store document is well formed and fails only because it has no wins where
    // five were promised, and the last copy is valid JSON that is just too big.
    const std::pair<std::string, std::string> cases[] = {
        {good.substr(0, good.size() / 2), "Invalid JSON at byte"},
        {"", "Invalid JSON at byte 1"},
        {"<html><body>Please log in to the hotel's network</body></html>", "Invalid JSON at byte 1"},
        {R"({"error": "none"})", "Not a store document"},
        {R"({"dataKeys":[],"dataValues":[]})", "less progress than its metadata says"},
        {std::string(100'000, '['), "nested too deeply"},
        {good + std::string(40'000'000, ' '), "too long"},
    };
    for (const auto& [copy, reason] : cases) {
        CloudCopy().data = copy;
        EXPECT_THAT(Failure(home.list.Synchronize(ada, {})), HasSubstr(reason));
        EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr(reason)));
        EXPECT_EQ(home.synchronizers.GetState(), SynchronizationState::Faulted);
        // A copy that was refused must not have changed a single byte of the save.
        EXPECT_EQ(Files::Read(saveAtHome), before);
    }
    CloudCopy().data = good;
    Synchronize(home);
    EXPECT_EQ(Files::Read(saveAtHome), good);
}

TEST_F(SavesInTheCloud, ABadCloudCopyThatIsNoNewerIsReplaced) {
    home.PlayAndWin(ada, 2);
    Synchronize(home);
    // A restarted device has no memory of having uploaded this copy itself.
    Device restarted(folder / "home", cloud, {ada});
    CloudCopy().data = "{";
    // With other hashes the copy no longer looks like the one that was sent, while its rank is
    // still that of the local save. The device therefore can't skip the copy as known, and finds
    // that it can't be read.
    CloudCopy().Metadata().Set("content-md5", "another");
    CloudCopy().Metadata().Set("md5hash", "another");
    bench.Await(restarted.list.SynchronizedRemove(ada, {}));
    EXPECT_EQ(Rank::Of(CloudCopy().data), (Rank{0, 2}));
}

TEST_F(SavesInTheCloud, ABadAnswerOnTheWireIsAFaultThatPassesAndLeavesTheSave) {
    standin::StandIn world;
    world.Add<standin::CloudStandIn>();
    bench.Serve(std::ref(world));
    const auto client = std::make_shared<test::WebCloud>(world.GetTokens().Issue("family"), "https://cloud.test");
    Device ahead(folder / "ahead", client, {ada}), behind(folder / "behind", client, {ada});
    behind.PlayAndWin(ada, 1);

    using enum standin::Fault::Kind;
    // An answer that breaks off, an empty one, a web page and JSON of another shape. The last
    // three come with status 200, so the status alone doesn't give them away.
    const standin::Fault spoilers[] = {
        {CutShort}, {Status, 200, ""}, {Status, 200, "<html>"}, {Status, 200, R"({"a":1})"}};
    for (const char* where : {"/v2/storage/", " https://cloud.test/store/", "GET https://cloud.test/store/"}) {
        for (standin::Fault fault : spoilers) {
            SCOPED_TRACE(where + fault.body);
            // Each round puts this device two levels ahead, so that the other one has something to
            // fetch. Its logout then needs the cloud, fails, and must leave the file as it was.
            ahead.PlayAndWin(ada, 2);
            Synchronize(ahead);
            const std::string before = Files::Read(behind.SavePath("ada"));
            fault.where = where;
            fault.times = 0;
            world.Spoil(fault);
            EXPECT_THROW(bench.Await(behind.list.SynchronizedRemove(ada, {})), ProfileSynchronizationException);
            EXPECT_EQ(Files::Read(behind.SavePath("ada")), before);
            bench.TakeErrors();

            // With the faults gone, the same device has to catch up without a restart.
            world.ClearFaults();
            Synchronize(behind);
            EXPECT_EQ(Files::Read(behind.SavePath("ada")), Files::Read(ahead.SavePath("ada")));
        }
    }
}

TEST_F(SavesInTheCloud, ALogoutTakesNoStrangersYesForTheStoresReceipt) {
    standin::StandIn world;
    world.Add<standin::CloudStandIn>();
    bench.Serve(std::ref(world));
    const auto client = std::make_shared<test::WebCloud>(world.GetTokens().Issue("family"), "https://cloud.test");
    Device tablet(folder / "tablet", client, {ada});

    // The first round uploads a copy where there was none, the second replaces one. The
    // synchronisation at the end of a round makes sure that the second starts from a copy in the
    // cloud.
    for (const int won : {3, 6}) {
        SCOPED_TRACE(won == 3 ? "the first copy" : "a later one");
        tablet.PlayAndWin(ada, 3);
        // The page comes with status 200, so a client that looked at the status alone would take
        // the save for stored, and the logout would delete it.
        world.Spoil(
            {standin::Fault::Kind::Status, 200, "<html>Blocked by the school</html>", "PUT https://cloud.test/store/"});
        ASSERT_THAT(Failure(tablet.list.SynchronizedRemove(ada, {})), HasSubstr("has not confirmed"));
        EXPECT_THAT(bench.TakeErrors(), SizeIs(1));
        EXPECT_EQ(Rank::OfFile(tablet.SavePath("ada")), (Rank{0, won}));
        Synchronize(tablet);
    }
}

}  // namespace
