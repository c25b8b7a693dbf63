/*
 * Checks how documents are kept equal between a device and a cloud that fails on demand.
 * Synchronizing peeks at the remote copy, compares it with the local one and then creates,
 * updates, reads or leaves things alone. Tests write the expected calls and the final state as one
 * string, such as "peek update > Synchronized". The first half uses a minimal document that is
 * only a number, the second the real profile metadata of one child on two devices. Faults carry
 * over from one run to the next, so the order of the calls to Story matters.
 */
#include <gmock/gmock.h>

#include "engine/support/TestBench.h"
#include "profiles/support/FlakyCloud.h"
#include "profiles/support/TestMetadata.h"
#include "profiles/sync/ProfileMetadataCloudSynchronizer.h"
#include "profiles/sync/ProfileStateCloudSynchronizer.h"

namespace {

using namespace engine;
using namespace profiles;
using namespace std::chrono_literals;
using enum SynchronizationState;
using test::FlakyCloud;
using test::Hat;
using test::Mishap;
using test::Seat;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

// A document that is its own version number. One above 99 comes from the future.
class Numbered : public Commit {
public:
    // The version is stored twice: comparisons read it from the metadata, while the notebook reads
    // it from the data.
    explicit Numbered(int version) : Commit(std::to_string(version), {{"data_generation", std::to_string(version)}}) {}
    explicit Numbered(const ICommit& commit) : Commit(commit.Data(), commit.Metadata()) {}

    Comparison CompareTo(const ICommit& remote) const override {
        // Comes before the comparison of numbers, so a copy from the future is reported as such
        // whatever the local version is.
        if (DataGeneration(remote) > 99) return Comparison::WrittenByNewerClient;
        return HigherWins(DataGeneration(*this), DataGeneration(remote));
    }
};

class Notebook : public CloudStorageSynchronizer<> {
public:
    explicit Notebook(CloudServicePtr cloud) : CloudStorageSynchronizer(std::move(cloud), {}, {}) {}

    std::string RemoteResourcePath() const override { return "notebook"; }
    // 0 is none.
    void Write(int version) { m_Local = version ? std::make_shared<Numbered>(version) : nullptr; }
    int Version() const { return m_Local ? std::stoi(m_Local->Data()) : 0; }

    int outdated = 0;

private:
    bool LocalExists() override { return m_Local != nullptr; }
    CommitPtr GetLocal() override { return m_Local; }
    // A pulled commit is wrapped in a Numbered again, because the next comparison starts from the
    // local copy and needs this CompareTo.
    Task<> SetLocal(CommitPtr commit, CancellationToken) override {
        m_Local = std::make_shared<Numbered>(*commit);
        co_return;
    }
    void OnOutdatedClientSynchronizationException() override { ++outdated; }

    CommitPtr m_Local;
};

struct World {
    // Another device writes that version.
    void WriteElsewhere(int version) {
        // The other device has a cloud object of its own over the same files. Its calls stay out
        // of the story, and it uses up none of the planned mishaps. With version 0 it has nothing
        // to write and the files stay as they are.
        Notebook other(std::make_shared<FlakyCloud>(files));
        other.Write(version);
        bench.Await(other.Synchronize());
    }
    int Remote() const { return files.Get("notebook") ? std::stoi(files.Get("notebook")->data) : 0; }
    // The calls that one synchronisation makes, and how it ends.
    std::string Story(ISynchronizer<>& synchronizer) {
        // When no call goes out, the story starts with the bare separator: " > Faulted" means that
        // the synchronizer gave up without asking the cloud.
        const SynchronizationState state = bench.Await(synchronizer.Synchronize());
        return cloud->TakeCalls() + " > " + std::string(ToString(state));
    }
    std::string Story() { return Story(notebook); }

    test::TestBench bench;
    CloudStorageStub files;
    const std::shared_ptr<FlakyCloud> cloud = std::make_shared<FlakyCloud>(files);
    Notebook notebook{cloud};
};

class CloudSynchronizer : public testing::Test, public World {};

TEST(CloudSynchronizerTable, TheNewerCopyWinsAtTheLeastCost) {
    const struct {
        int local, remote;
        std::string story;
    } cases[] = {
        {0, 0, "peek"}, {1, 0, "peek create"}, {0, 1, "peek read"},
        {2, 2, "peek"}, {1, 2, "peek read"},   {2, 1, "peek update"},
    };
    for (const auto& [local, remote, story] : cases) {
        SCOPED_TRACE(story);
        World world;
        world.WriteElsewhere(remote);
        world.notebook.Write(local);
        EXPECT_EQ(world.Story(), story + " > Synchronized");
        EXPECT_EQ(world.notebook.Version(), std::max(local, remote));
        EXPECT_EQ(world.Remote(), std::max(local, remote));
        // A second run must find both sides equal and stop after the peek.
        EXPECT_EQ(world.Story(), "peek > Synchronized");
    }
}

// Mishaps meet the calls in order, an empty one lets its call succeed, and refresh uses none up.
// So {}, 412, {}, 412 spoils both updates, and the second failure ends the run. A lost request
// leaves the update still to do, but after a lost answer the next run needs only a peek, as the
// write had arrived. A 404 on the peek looks like an absent document, and the create that follows
// runs into the existing one and leads to a new peek.
TEST(CloudSynchronizerTable, EachFailureHasItsRetryOrItsPause) {
    constexpr int kForever = 100'000;
    const struct {
        std::vector<Mishap> mishaps;
        std::string first;
        int pause;
        std::string next;
    } cases[] = {
        {{{401}}, "peek refresh peek update > Synchronized", 0, "peek"},
        {{{401}, {401}}, "peek refresh peek > Faulted", 0, "refresh peek update"},
        {{{403}}, "peek peek update > Synchronized", 0, "peek"},
        {{{}, {412}, {}, {412}}, "peek update peek update > Faulted", 0, "peek update"},
        {{{}, {404}}, "peek update > Faulted", 0, "peek update"},
        {{{404}}, "peek create peek update > Synchronized", 0, "peek"},
        {{{Mishap::kRequestLost}}, "peek > Faulted", 0, "peek update"},
        {{{}, {Mishap::kAnswerLost}}, "peek update > Faulted", 0, "peek"},
        {{{429}}, "peek > Faulted", 5, "peek update"},
        {{{500}}, "peek > Faulted", 15, "peek update"},
        {{{502}}, "peek > Faulted", 15, "peek update"},
        {{{409}, {503}}, "peek peek > Faulted", 15, "peek update"},
        {{{504}}, "peek > Faulted", 15, "peek update"},
        {{{}, {507}}, "peek update > Faulted", 15, "peek update"},
        {{{}, {413}}, "peek update > Faulted", kForever},
        {{{414}}, "peek > Faulted", kForever},
    };
    for (const auto& [mishaps, first, pause, next] : cases) {
        SCOPED_TRACE(mishaps.back().status);
        World world;
        world.WriteElsewhere(1);
        world.notebook.Write(2);
        world.cloud->Plan(mishaps);
        EXPECT_EQ(world.Story(), first);
        if (pause > 0) {
            // Just before the pause ends no call may go out; the second step lands 0.1 after its
            // end. The cases with kForever must stay silent there too.
            world.bench.RunFrameOf(pause - 0.1);
            EXPECT_EQ(world.Story(), " > Faulted");
            world.bench.RunFrameOf(0.2);
        }
        EXPECT_EQ(world.Story(), pause == kForever ? " > Faulted" : next + " > Synchronized");
    }
}

TEST_F(CloudSynchronizer, TwoOutagesAndThenARefusedTokenDoNotRefreshWithoutEnd) {
    for (int outage = 0; outage < 2; ++outage) {
        cloud->Plan({{503}});
        Story();
        // Longer than the pause of 15 that follows a 503, so the next run does call the cloud.
        bench.RunFrameOf(16);
    }
    // From here on every call is refused. Each run must end by itself, with one refresh at most
    // before its single peek.
    cloud->chance = [] { return Mishap{401, 1}; };
    EXPECT_EQ(Story(), "peek > Faulted");
    EXPECT_EQ(Story(), "refresh peek > Faulted");
    EXPECT_EQ(Story(), "refresh peek > Faulted");
}

TEST_F(CloudSynchronizer, AFailedRefreshIsTriedAgainUnlessTheGrantIsInvalid) {
    cloud->tokenExpired = true;
    cloud->refreshFailure = "offline";
    EXPECT_EQ(Story(), "peek refresh > Faulted");
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("offline")));
    // Being offline may pass, so the second run began with another refresh. An invalid grant
    // cannot mend itself, and even a very long wait brings no further call.
    cloud->refreshFailure = "Error 400 --> Invalid grant";
    EXPECT_EQ(Story(), "refresh > Faulted");
    bench.RunFrameOf(100'000);
    EXPECT_EQ(Story(), " > Faulted");
}

TEST_F(CloudSynchronizer, AWriteBetweenPeekAndPushIsComparedAndNotReplaced) {
    WriteElsewhere(1);
    notebook.Write(2);
    // The peek succeeds and the update is held up on its way. After five frames the other device
    // writes 3, so the update of version 1 to 2 must be turned down, and the new comparison reads
    // 3 instead.
    cloud->Plan({{}, {.framesThere = 20}});
    const auto running = notebook.Synchronize();
    bench.RunFrames(5);
    WriteElsewhere(3);
    EXPECT_EQ(bench.Await(running), Synchronized);
    EXPECT_EQ(cloud->TakeCalls(), "peek update peek read");
    EXPECT_EQ(notebook.Version(), 3);
}

TEST_F(CloudSynchronizer, AWriteBetweenPeekAndPullIsComparedAndNotReplaced) {
    WriteElsewhere(2);
    // Here the answer to the read is held up. It brings version 2 after the player has written 3,
    // and must not replace it; the run goes on until 3 is in the cloud.
    cloud->Plan({{}, {.framesBack = 20}});
    const auto running = notebook.Synchronize();
    bench.RunFrames(5);
    notebook.Write(3);
    EXPECT_EQ(bench.Await(running), Synchronized);
    EXPECT_EQ(Remote(), 3);
}

TEST_F(CloudSynchronizer, ACancelledPullThatIsAnsweredAllTheSameChangesNothing) {
    WriteElsewhere(2);
    cloud->Plan({{}, {.framesBack = 20}});
    CancellationSource wanted;
    const auto running = notebook.Synchronize(wanted.Token());
    bench.RunFrames(5);
    wanted.Cancel();
    // The delayed answer still exists when the token is cancelled, so a pull that does not look at
    // the token again would store version 2.
    EXPECT_THROW(bench.Await(running), OperationCancelled);
    EXPECT_EQ(notebook.Version(), 0);
    EXPECT_EQ(notebook.State(), None);
}

TEST_F(CloudSynchronizer, APulledCopyGoesBackWithoutTheStoresOwnEntries) {
    WriteElsewhere(2);
    Story();
    // With the remote copy gone, the pulled one has to be created anew. It was stored with all the
    // metadata it came with, so the synchronizer must drop what the store had added before it
    // uploads.
    files.Remove(files.Get("notebook"));
    EXPECT_EQ(Story(), "peek create > Synchronized");
    EXPECT_EQ(cloud->uploaded, (MetadataMap{{"data_generation", "2"}}));
}

TEST_F(CloudSynchronizer, ASaveNeedsNoTimeFromTheStore) {
    notebook.Write(1);
    Story();
    for (const char* time : {"", "yesterday"}) {
        // An empty time and one that cannot be parsed: neither may stop a push, as the versions
        // alone decide.
        files.Get("notebook")->Metadata().Set("last-modified", time);
        notebook.Write(notebook.Version() + 1);
        EXPECT_EQ(Story(), "peek update > Synchronized") << time;
    }
}

TEST_F(CloudSynchronizer, NothingIsPushedOverACopyWithoutAnIdentifier) {
    WriteElsewhere(1);
    // A blank counts as missing here. Without an identifier there is no telling which copy an
    // update would replace, so the run peeks once more and then faults without an update.
    files.Get("notebook")->Metadata().Set("identifier", " ");
    notebook.Write(2);
    EXPECT_EQ(Story(), "peek peek > Faulted");
    EXPECT_EQ(MessageOf(notebook.Fault()->Inner()), "resource identifier can't be null or empty");
}

TEST_F(CloudSynchronizer, ANewerClientsCopyIsLeftAloneForGood) {
    WriteElsewhere(100);
    notebook.Write(1);
    EXPECT_EQ(Story(), "peek > Faulted");
    // The fault lasts: no call goes out any more, and the hook for outdated clients is not called
    // a second time.
    EXPECT_EQ(Story(), " > Faulted");
    EXPECT_TRUE(notebook.Fault().Find<OutdatedClientSynchronizationException>());
    EXPECT_EQ(notebook.outdated, 1);
}

TEST_F(CloudSynchronizer, OnceStoppedItOnlyLogs) {
    notebook.Stop();
    EXPECT_EQ(Story(), " > None");
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("Synchronizing after dispose")));
}

// One of a child's documents, in a game whose documents know their version.
template <class Synchronizer>
class Versioned : public Synchronizer {
    using Synchronizer::Synchronizer;

    // Supplies a local commit of version 1 whose comparison knows versions, so that 100 counts as
    // newer. The path and the handling of faults remain those of the real synchronizer.
    bool LocalExists() override { return true; }
    CommitPtr GetLocal() override { return std::make_shared<Numbered>(1); }
};

TEST_F(CloudSynchronizer, WhatANewerGameKnowsOfAChildIsLeftAloneAndTold) {
    WriteElsewhere(100);
    const auto ada = std::make_shared<Profile>("ada", "Ada");
    Versioned<ProfileMetadataCloudSynchronizer> looks(ada, cloud);
    Versioned<ProfileStateCloudSynchronizer> save(ada, nullptr, cloud);
    for (CloudStorageSynchronizer<>* const document :
         std::initializer_list<CloudStorageSynchronizer<>*>{&looks, &save}) {
        // A copy of the version 100 notebook under the path of the document being tested, so both
        // documents meet data from the future.
        const auto newer = std::make_shared<ICloudStorageStub::Resource>(*files.Get("notebook"));
        newer->path = document->RemoteResourcePath();
        files.Add(newer);
        EXPECT_EQ(Story(*document), "peek > Faulted");
        EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("from a newer version of the game")));
        EXPECT_EQ(Story(*document), " > Faulted");
    }
}

// Two profile objects with the same id stand for one child on two devices. Their synchronizers
// share one cloud and therefore one remote document and one log of calls.
class CloudMetadata : public CloudSynchronizer {
protected:
    // InternalUpdate is what makes the new colour count as a change. A colour that is set without
    // it loses to the copy in the cloud, as the next test shows.
    static void PutOn(IProfile& child, std::string colour) {
        child.GetOrCreate<Hat>()->colour = std::move(colour);
        child.InternalUpdate();
    }

    const ProfilePtr atSchool = std::make_shared<Profile>("ada", "Ada");
    const ProfilePtr atHome = std::make_shared<Profile>("ada", "Ada");
    const ProfileSynchronizerPtr school = ProfileDataSynchronizerFactory(cloud).Create(atSchool);
    const ProfileSynchronizerPtr home = ProfileDataSynchronizerFactory(cloud).Create(atHome);
    const std::string path = "ada/com.corvane.duzavur/metadata";
};

TEST_F(CloudMetadata, FollowsTheChildAndLeavesWhatIsTheDevicesOwn) {
    atSchool->GetOrCreate<Seat>()->row = 1;
    PutOn(*atSchool, "red");
    EXPECT_EQ(Story(*school), "peek create > Synchronized");
    atHome->GetOrCreate<Hat>()->colour = "never reported";
    atHome->GetOrCreate<Seat>()->row = 2;
    EXPECT_EQ(Story(*home), "peek read > Synchronized");
    EXPECT_EQ(Story(*home), "peek > Synchronized");
    // Hat and Seat, each once: the pull replaces the hat's colour and leaves the seat, which stays
    // on row 2.
    EXPECT_THAT(atHome->Metadata(), SizeIs(2));
    EXPECT_EQ(atHome->Get<Hat>()->colour, "red");
    EXPECT_EQ(atHome->Get<Seat>()->row, 2);

    // Within the same second as the copy in the cloud.
    PutOn(*atHome, "blue");
    EXPECT_EQ(Story(*home), "peek update > Synchronized");
    bench.RunFrameOf(61);
    Story(*home);
    Story(*school);
    EXPECT_EQ(atSchool->Get<Hat>()->colour, "blue");
}

TEST_F(CloudMetadata, IsNotFetchedByANewRunThatHasItAlready) {
    PutOn(*atSchool, "red");
    Story(*school);
    // A new synchronizer on the same profile stands for a restart. The single peek shows that the
    // knowledge of the last synchronization is kept outside the old synchronizer.
    const ProfileSynchronizerPtr restarted = ProfileDataSynchronizerFactory(cloud).Create(atSchool);
    EXPECT_EQ(Story(*restarted), "peek > Synchronized");
    PutOn(*atSchool, "blue");
    EXPECT_EQ(Story(*restarted), "peek update > Synchronized");
}

TEST_F(CloudMetadata, AChangeWinsOverWhatWasPulledFromAStoreWhoseClockIsFarAhead) {
    Story(*school);
    // Comparing the time of the change with this one would make the copy in the cloud the newer
    // for decades, and blue would be lost.
    files.Get(path)->Metadata().Set("last-modified", "Fri, 01 Jan 2100 00:00:00 GMT");
    Story(*home);
    PutOn(*atHome, "blue");
    EXPECT_EQ(Story(*home), "peek update > Synchronized");
}

TEST_F(CloudMetadata, AChangeWinsOverEarlierOnesFromADeviceWhoseClockIsSlow) {
    // With the store 600 seconds ahead, a change made right after a pull bears an earlier time
    // than the pulled copy, yet it must win. The same holds for each of the four colours in a row,
    // with an hour passing after the second.
    for (const std::chrono::seconds slow : {60s, 61s, 600s}) {
        SCOPED_TRACE(slow.count());
        cloud->SetClockAhead(slow);
        PutOn(*atSchool, "red");
        Story(*school);
        const ProfileSynchronizerPtr restarted = ProfileDataSynchronizerFactory(cloud).Create(atHome);
        Story(*restarted);
        for (const char* colour : {"green", "blue", "white", "black"}) {
            PutOn(*atHome, colour);
            EXPECT_EQ(Story(*restarted), "peek update > Synchronized") << colour;
            // The child plays for a while, and thinks again, twice.
            if (std::string_view(colour) == "blue") bench.RunFrameOf(3600);
        }
        // The next round makes another synchronizer for the same profile, so this one must not go
        // on working beside it.
        restarted->Stop();
        bench.RunFrameOf(3600);
        Story(*school);
    }
}

TEST_F(CloudMetadata, ADocumentThatCannotBeReadIsAFaultAndChangesNothing) {
    Story(*school);
    // Set without a report, so the device pulls instead of pushing and has something that a bad
    // document could damage.
    atHome->GetOrCreate<Hat>()->colour = "red";
    // Empty, cut off, not JSON at all, and JSON of the wrong shape. Each must be read again in its
    // turn, as this fault brings neither a pause nor a lasting stop.
    for (const char* text : {"", R"({"data":[{"type")", "<html>", R"({"error":"none"})", "[]", "null"}) {
        SCOPED_TRACE(text);
        files.Get(path)->data = text;
        EXPECT_EQ(Story(*home), "peek read > Faulted");
        EXPECT_TRUE(home->Fault().Find<FormatError>());
        EXPECT_THAT(bench.TakeErrors(), SizeIs(1));
        EXPECT_THAT(atHome->Metadata(), SizeIs(1));
    }
}

}  // namespace
