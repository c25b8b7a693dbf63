/*
 * Checks how children and their saves are brought in step with a remote side, first with single
 * synchronisers and composites, then with a whole list tied to a service. Scripted plays the save:
 * it waits, fails or succeeds as a test sets it, and notes in a shared vector whose copy it was
 * told to forget. In SyncedList a child's synchroniser joins a service part, which fetches or
 * sends the name, with such a scripted save. A failure must be in the failures map before that
 * child's synchroniser is created, because it is read then.
 */
#include <gmock/gmock.h>

#include "engine/container/Container.h"
#include "engine/support/TestBench.h"
#include "engine/web/WebRequest.h"
#include "profiles/cloud/CloudStorageErrors.h"
#include "profiles/model/ProfileManager.h"
#include "profiles/sync/CompositeSynchronizer.h"
#include "profiles/sync/ProfileServiceStub.h"
#include "profiles/sync/ProfileServiceSynchronizer.h"
#include "profiles/sync/SyncProfileManager.h"

namespace {

using namespace engine;
using namespace profiles;
using enum SynchronizationState;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::ThrowsMessage;

static_assert(!std::is_default_constructible_v<Removal>, "Anybody could delete a save");
// The container test further down checks the same rule at run time.
static_assert(!std::is_base_of_v<IDisposable, ISynchronizer<IProfile>>, "A container's end would delete the saves");

// Works for a frame, and then ends as it is told. It notes whose copy it forgets.
class Scripted : public SynchronizerBase<IProfile> {
public:
    Scripted(ProfilePtr profile, std::vector<std::string>& forgotten, Triggers triggers = {})
        : SynchronizerBase<IProfile>(std::move(profile), std::move(triggers), {}), m_Forgotten(forgotten) {}

    SynchronizationState result = Synchronized;
    // Read after the delay and thrown instead of returning the result; null means success.
    // Understood makes the kind that ends as Faulted, and other exceptions reach the caller.
    std::exception_ptr failure;
    float seconds = 0;

private:
    Task<SynchronizationState> SynchronizeState(SynchronizationState, int, CancellationToken token) override {
        // Even a delay of 0 does not end within the call, so a test can see the synchroniser busy
        // or overtake it. A cancelled token ends the run here.
        co_await Delay(seconds, token);
        if (failure) std::rethrow_exception(failure);
        co_return result;
    }
    void ForgetLocal() override { m_Forgotten.push_back(Entity()->Id()); }

    // Refers to the fixture's vector, which outlives the synchronisers made in a test, since
    // locals and the derived fixture's members are destroyed first.
    std::vector<std::string>& m_Forgotten;
};

// A trigger that a test rings by hand. It has a synchroniser to call only once its owner has been
// initialized.
class Bell : public SynchronizationTrigger<ISynchronizer<IProfile>> {
public:
    Event<> rung;

private:
    void Initialize() override {
        rung.Add(*this, [this] { Synchronizer()->Synchronize(); });
    }
};

// Wraps the reason in the exception type that a synchroniser keeps as its fault, ending as Faulted
// instead of throwing. The IOError inside can still be found, and its text tells one failure from
// another.
std::exception_ptr Understood(std::string reason) {
    return AsExceptionPtr(SynchronizationException(None, AsExceptionPtr(IOError(reason))));
}

class Synchronizers : public testing::Test {
protected:
    std::shared_ptr<Scripted> Make(Triggers triggers = {}) {
        return std::make_shared<Scripted>(ada, forgotten, std::move(triggers));
    }

    test::TestBench bench;
    const ProfilePtr ada = std::make_shared<Profile>("ada", "Ada");
    std::vector<std::string> forgotten;
};

TEST_F(Synchronizers, AFaultIsKeptAndItsRecoveriesAreCountedUntilAllIsInStep) {
    const auto one = Make();
    for (int attempts = 0; attempts < 3; ++attempts) {
        one->failure = Understood("full");
        EXPECT_EQ(bench.Await(one->Synchronize()), Faulted);
        // The first failure counts 0 recoveries, the next two 1 and 2. Each round throws a new
        // exception, so the count is carried from the old fault to the new one.
        EXPECT_EQ(one->Fault()->RecoverAttempts, attempts);
    }
    EXPECT_STREQ(one->Fault()->what(), "A problem occurred while synchronizing state None");

    // Without the wrapping the exception goes to whoever awaits. The synchroniser must still stop
    // being busy, or it would seem to run for ever.
    one->failure = AsExceptionPtr(FormatError());
    EXPECT_THROW(bench.Await(one->Synchronize()), FormatError);
    EXPECT_FALSE(one->IsSynchronizing());
    one->failure = nullptr;
    one->result = NonSynchronized;
    EXPECT_EQ(bench.Await(one->Synchronize()), NonSynchronized);
    // Ending as NonSynchronized is no recovery: the fault stays until a run ends as Synchronized.
    EXPECT_TRUE(one->Fault().Find<IOError>());
    one->result = Synchronized;
    bench.Await(one->Synchronize());
    EXPECT_FALSE(one->Fault());
}

TEST_F(Synchronizers, TheNewestRequestWins) {
    const auto one = Make();
    const auto first = one->Synchronize();
    const auto second = one->Synchronize();
    // The older request is cancelled as soon as the newer one starts, without a frame passing. The
    // synchroniser stays busy with the second, and its state is still None because no run has
    // ended.
    EXPECT_THROW(first.Result(), OperationCancelled);
    EXPECT_TRUE(one->IsSynchronizing());
    EXPECT_EQ(one->State(), None);
    EXPECT_EQ(bench.Await(second), Synchronized);
}

TEST_F(Synchronizers, TheStreamTellsTheLastChangeOfAFrameAndEndsWithItsSynchroniser) {
    auto one = std::make_shared<ProfileSynchronizerStub>(ada);
    std::vector<std::string> heard;
    one->StateStream().Add(
        bench, [&](SynchronizationState state) { heard.emplace_back(ToString(state)); }, {},
        [&] { heard.push_back("end"); });
    bench.RunFrames(3);
    // The initial state is not told to a new observer here; only a change is.
    EXPECT_THAT(heard, IsEmpty());
    one->Synchronize();
    // The stub completes within the call, so its log entry is there before a frame has run.
    EXPECT_EQ(
        bench.Logs().back().message,
        "<color=#00FFFFFF>[0] ProfileSynchronizerStub(ada).Synchronize: Completed with state: Synchronized</color>");
    bench.RunFrames(3);
    // This drops the last owner, and the stream then calls the handler for its end.
    one = nullptr;
    bench.RunFrames(3);
    EXPECT_THAT(heard, ElementsAre("Synchronized", "end"));
}

TEST_F(Synchronizers, StoppingCancelsDetachesAndForgetsNothing) {
    const auto bell = std::make_shared<Bell>();
    const auto child = Make();
    CompositeSynchronizer<IProfile> all(ada, {child}, {bell});
    all.Initialize();
    EXPECT_EQ(bell->Synchronizer(), &all);
    // Ringing reaches the child by way of the composite, which shows that Initialize has attached
    // the trigger.
    bell->rung();
    EXPECT_TRUE(child->IsSynchronizing());

    const auto running = all.Synchronize();
    // Stop cancels the running task, detaches the bell and ends the child, which refuses to
    // synchronise from then on. It must not forget the local copies, because stopping is no
    // removal.
    all.Stop();
    EXPECT_THROW(running.Result(), OperationCancelled);
    bell->rung();
    EXPECT_FALSE(all.IsSynchronizing());
    EXPECT_THAT([&] { child->Synchronize().Result(); },
                ThrowsMessage<InvalidOperationError>("Synchronizing after dispose"));
    EXPECT_THAT(forgotten, IsEmpty());
}

TEST_F(Synchronizers, ACompositeIsAsGoodAsItsWorstChildAndLetsAllEnd) {
    const auto quick = Make(), slow = Make(), last = Make();
    CompositeSynchronizer<IProfile> all(ada, {quick, slow, last}, {});
    slow->seconds = 1;
    slow->failure = Understood("first");
    last->failure = Understood("second");
    EXPECT_EQ(bench.Await(all.Synchronize()), Faulted);
    // The last child fails within a frame and the slow one after a second, yet the slow one's
    // fault is reported: the order of the children decides, not that of the failures.
    EXPECT_STREQ(all.Fault().Find<IOError>()->what(), "first");

    quick->failure = AsExceptionPtr(FormatError());
    slow->failure = last->failure = nullptr;
    last->result = NonSynchronized;
    EXPECT_THROW(bench.Await(all.Synchronize()), FormatError);
    // quick throws at once, but the slow child still gets its second and finishes. The exception
    // is passed on only after all have ended.
    EXPECT_EQ(slow->State(), Synchronized);
    EXPECT_EQ(all.State(), NonSynchronized);
    // With no children there is nothing out of step.
    EXPECT_EQ(CompositeSynchronizer<IProfile>(ada, {}, {}).State(), Synchronized);
}

// A list, a service that knows the children "0", "1" and "2", and for each child its name and a scripted save.
class SyncedList : public Synchronizers {
protected:
    SyncedList() {
        // The service numbers the children in this order, so Ada is "0", Bob "1" and Cem "2".
        for (const char* name : {"Ada", "Bob", "Cem"}) bench.Await(service.Create(name, {}));
    }

    // Makes a new object at each call, so lookups with it work by id. The name "?" shows whether
    // the service's name has been fetched into it.
    static ProfilePtr Child(std::string id) { return std::make_shared<Profile>(std::move(id), "?"); }
    std::string Listed() const {
        std::string names;
        for (const ProfilePtr& profile : manager.Profiles()) names += profile->Id() + profile->Nickname() + " ";
        return names;
    }

    std::map<std::string, std::exception_ptr> failures;
    // The members from here on refer to earlier ones, so their order matters: the manager needs
    // the list, the service and the synchronisers to exist.
    ProfileManager list{10};
    ProfileServiceStub service;
    const std::shared_ptr<IProfileSynchronizerFactory> factory =
        std::make_shared<ProfileSynchronizerFactory>(ProfileSynchronizerFactory::Factories{
            std::make_shared<ProfileServiceSynchronizerFactory>(service),
            std::make_shared<FuncFactory<ProfileSynchronizerPtr, ProfilePtr>>([this](const ProfilePtr& profile) {
                const auto save = std::make_shared<Scripted>(profile, forgotten);
                // Looked up once, at creation; a later change of the map does not reach an
                // existing synchroniser. An id without an entry gives null, which means success.
                save->failure = failures[profile->Id()];
                return save;
            })});
    ProfileSynchronizerManager synchronizers{factory};
    SyncProfileManager manager{list, service, synchronizers};
};

TEST_F(SyncedList, BecomesThatOfTheServiceAlsoWhenItHasForgottenAChild) {
    manager.Add(Child("gone"));
    manager.Add(Child("1"));
    std::vector<SynchronizationState> states;
    synchronizers.GetStateStream().Add(bench, [&](SynchronizationState state) { states.push_back(state); });
    EXPECT_EQ(bench.Await(manager.Synchronize({})).size(), 3u);
    bench.RunFrames();
    // "1" keeps its place and gets its name, "gone" is dropped because the service does not know
    // it, and "0" and "2" are added behind.
    EXPECT_EQ(Listed(), "1Bob 0Ada 2Cem ");
    // It may remember the child again tomorrow.
    EXPECT_THAT(forgotten, IsEmpty());
    EXPECT_THAT(states, ElementsAre(None, Synchronized));
}

TEST_F(SyncedList, AFilterThatRemovesChildrenIsAskedAboutTheRightOnes) {
    failures = {{"0", Understood("0")}, {"2", Understood("2")}};
    bench.Await(manager.Synchronize({}, [&](const ProfilePtr& profile, const std::exception_ptr& error) {
        // The filter changes the list while the failures are still being handled. Were they
        // matched by position, removing "0" would pair the error of "2" with the wrong child.
        EXPECT_EQ(FindError<IOError>(error)->what(), profile->Id());
        manager.Remove(profile);
        // True accepts the failure; without a filter the whole call would throw, as the next test
        // shows.
        return true;
    }));
    EXPECT_EQ(Listed(), "1Bob ");
}

TEST_F(SyncedList, TheFirstFailureIsReportedWhenAllHaveEnded) {
    failures = {{"0", AsExceptionPtr(FormatError())}, {"1", Understood("1")}};
    try {
        bench.Await(manager.Synchronize({}));
        ADD_FAILURE() << "It has succeeded";
    } catch (const ProfileSynchronizationException& error) {
        // Two children fail, and the one reported is "0". Child "2" has still been synchronised to
        // the end.
        EXPECT_EQ(error.Profile()->Id(), "0");
        EXPECT_TRUE(FindError<FormatError>(error.Inner()));
    }
    EXPECT_EQ(synchronizers.Get(*Child("2"))->State(), Synchronized);
    EXPECT_EQ(synchronizers.GetState(), Faulted);
}

TEST_F(SyncedList, AChildWhoStartsToPlayMeanwhileFailsNobody) {
    bench.Await(manager.Synchronize({}));
    const auto all = manager.Synchronize({});
    // The list's run starts by asking the service, so the test waits until child "0" is really
    // busy. Otherwise the two runs might not overlap.
    bench.Await(WaitUntil([this] { return synchronizers.Get(*Child("0"))->IsSynchronizing(); }));
    const auto hers = manager.Synchronize(manager.Get("0"), {});
    bench.Await(hers);
    // The single request has overtaken the one made for the list. Its cancellation must not count
    // as a failure, so all three children are returned.
    EXPECT_EQ(bench.Await(all).size(), 3u);
}

TEST_F(SyncedList, AChildWhoseLastSynchronisationFailsStaysWithItsSave) {
    failures["0"] = Understood("offline");
    manager.Add(Child("0"));
    // Removal synchronises first, and a failure there must leave both the child and the save
    // alone, or unsent progress would be lost.
    EXPECT_THROW(bench.Await(manager.SynchronizedRemove(manager.Get("0"), {})), ProfileSynchronizationException);
    EXPECT_EQ(manager.Count(), 1);
    EXPECT_THAT(forgotten, IsEmpty());
}

TEST_F(SyncedList, ASecondTryToAddFillsTheNewObject) {
    failures["0"] = Understood("offline");
    EXPECT_THROW(bench.Await(manager.SynchronizedAddAndSelect(Child("0"), {})), ProfileSynchronizationException);
    // The failed attempt leaves no synchroniser behind. One left over would hold the first object
    // and its old failure, and the next attempt would fill the wrong profile.
    EXPECT_THAT(synchronizers.Synchronizers(), IsEmpty());

    failures.clear();
    const auto overtaken = manager.SynchronizedAdd(Child("0"), {});
    bench.Await(manager.SynchronizedAddAndSelect(Child("0"), {}));
    EXPECT_THROW(overtaken.Result(), OperationCancelled);
    // The name is no longer "?", so the service's copy went into the object that was added.
    EXPECT_EQ(manager.Current()->Nickname(), "Ada");

    EXPECT_THROW(bench.Await(manager.SynchronizedAdd(Child("0"), {})), ProfileException);
    // A refused addition must not replace or remove the synchroniser of the child who is already
    // listed.
    EXPECT_EQ(synchronizers.Get(*Child("0"))->Entity(), manager.Current());
    EXPECT_THAT(forgotten, IsEmpty());
}

TEST_F(SyncedList, OnlyARemovalForgetsASave) {
    // Synchronises first, so that the service's children are back in the list with their saves. It
    // then acts, and hands over the forgotten ids while emptying the vector for the next step.
    const auto after = [&](const std::function<void()>& act) {
        bench.Await(manager.Synchronize({}));
        act();
        return std::exchange(forgotten, {});
    };
    EXPECT_THAT(after([&] { manager.Remove(Child("1")); }), ElementsAre("1"));
    // "1" comes last because it was removed in the step before and added again behind the others.
    EXPECT_THAT(after([&] { manager.Clear(); }), ElementsAre("0", "2", "1"));
    // This deletes the child at the service as well, so the later steps work with "0" and "2"
    // only.
    EXPECT_THAT(after([&] { bench.Await(manager.SynchronizedDelete(Child("1"), {})); }), ElementsAre("1"));
    EXPECT_THAT(after([&] { manager.RemoveKeepingSave(Child("0")); }), IsEmpty());
    EXPECT_THAT(after([&] { manager.ClearKeepingSaves(); }), IsEmpty());
    EXPECT_THAT(synchronizers.Synchronizers(), IsEmpty());

    Container container;
    container.Bind<ProfileSynchronizerManager>(factory);
    auto& bound = container.Resolve<ProfileSynchronizerManager>();
    const auto running = bound.GetOrCreate(Child("0"))->Synchronize();
    // Create refuses an id that already has a synchroniser, whereas GetOrCreate would return it.
    EXPECT_THROW(bound.Create(Child("0")), ProfileException);
    container.Dispose();
    EXPECT_THROW(running.Result(), OperationCancelled);
    // Disposing has cancelled the run and dropped the synchroniser, so there is nothing left to
    // remove, and its save was not forgotten.
    EXPECT_FALSE(bound.Remove(*Child("0")));
    EXPECT_THAT(forgotten, IsEmpty());
}

TEST_F(SyncedList, CreatingAndDeletingAskTheServiceFirstAndNoIdIsGivenTwice) {
    // The service knows "0", but the list does not hold it yet, and that is enough to refuse.
    EXPECT_THAT([&] { bench.Await(manager.SynchronizedDelete(Child("0"), {})); },
                ThrowsMessage<ArgumentError>("Profile Profile(0, ?) is unknown"));
    manager.Add(Child("stranger"));
    // Here the list holds the child and the service does not. The refusal comes before anything is
    // removed.
    EXPECT_THROW(bench.Await(manager.SynchronizedDelete(Child("stranger"), {})), ArgumentError);
    EXPECT_EQ(manager.Count(), 1);

    bench.Await(manager.Synchronize({}));
    bench.Await(manager.SynchronizedDelete(Child("0"), {}));
    bench.Await(manager.SynchronizedCreate("Dee", {}));
    // After the deletion two children are left, but the new one gets "3". Numbering by count would
    // give "2", which is Cem's.
    EXPECT_EQ(Listed(), "1Bob 2Cem 3Dee ");
}

TEST_F(SyncedList, ANameThatWasChangedHereIsSentAndAnyOtherIsFetched) {
    const ProfilePtr child = bench.Await(manager.SynchronizedAdd(Child("0"), {}));
    // This is the service's own object: a change sent from the child shows up in it, and a change
    // made to it acts as one from elsewhere.
    const ProfilePtr remote = bench.Await(service.Get("0", {}));
    child->SetNickname("Ada L.");
    bench.Await(manager.SynchronizedUpdate(child, {}));
    EXPECT_EQ(remote->Nickname(), "Ada L.");
    remote->SetNickname("Ada K.");
    bench.Await(manager.Synchronize(child, {}));
    EXPECT_EQ(child->Nickname(), "Ada K.");
}

TEST_F(SyncedList, AnEditOfAChildWhoWasNeverSynchronisedIsNotLostToTheRemoteCopy) {
    manager.Add(Child("0"));
    // The first synchronisation would fetch "Ada" over the name. The edit has to survive that and
    // reach the service.
    bench.Await(manager.SynchronizedChange(manager.Get("0"), [](IProfile& child) { child.SetNickname("Ada L."); }, {}));
    EXPECT_EQ(Listed(), "0Ada L. ");
    EXPECT_EQ(bench.Await(service.Get("0", {}))->Nickname(), "Ada L.");
}

TEST_F(SyncedList, ObserversHearOfNewChildrenOnceAlsoWhenNotAllFit) {
    ProfileManager small{2};
    SyncProfileManager synced{small, service, synchronizers};
    std::vector<std::size_t> sizes;
    const Subscription listening =
        small.States().Subscribe([&](const ProfileManagerStatePtr& state) { sizes.push_back(state->profiles.size()); });
    EXPECT_THROW(bench.Await(synced.Synchronize({})), ProfileException);
    // The 0 is told on subscribing. Both children that fit then arrive in one state, without a
    // state of size 1, and the third causes the exception.
    EXPECT_THAT(sizes, ElementsAre(0, 2));
}

TEST_F(SyncedList, OnlyTheServicesOwn404MeansThatAChildIsUnknown) {
    const auto answer = [](HttpStatusCode status) {
        return AsExceptionPtr(WebError(WebError::Kind::Status, "", {status}));
    };
    const auto isUnknown = [&](std::exception_ptr failure) {
        // The qualified call takes the interface's own implementation even if the stub overrides
        // it. The failure is wrapped as the list's synchronisation would report it, so the status
        // must be found inside.
        return service.IProfileService::IsUnknownProfile(AsExceptionPtr(ProfileSynchronizationException(ada, failure)));
    };
    const auto notFound = answer(HttpStatusCode::NotFound);
    EXPECT_TRUE(isUnknown(notFound));
    EXPECT_FALSE(isUnknown(answer(HttpStatusCode::Forbidden)));
    // The same 404 lies within this error, but it came from the cloud store: a missing save does
    // not mean that the service has forgotten the child.
    EXPECT_FALSE(isUnknown(AsExceptionPtr(CloudStorageBackendException(HttpStatusCode::NotFound, "", notFound))));
}

}  // namespace
