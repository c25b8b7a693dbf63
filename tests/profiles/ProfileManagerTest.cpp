/*
 * Drives a ProfileManager through one shared fixture and checks what it tells its observers, what
 * it refuses, and what comes back after a save and a reload through ProfileManagerStorer. Listen
 * writes events and states as text into one vector, so a single comparison proves their order as
 * well as their content. The fixture's list has room for two profiles, which the capacity check
 * relies on. The last tests use the same fixture for play sessions, which follow the list once
 * they are initialized.
 */
#include <gmock/gmock.h>

#include "engine/core/Strings.h"
#include "engine/support/TestBench.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"
#include "profiles/model/ProfileManager.h"
#include "profiles/model/ProfileManagerStorer.h"
#include "profiles/sessions/ProfileSessionManagerStub.h"
#include "profiles/support/TestMetadata.h"

namespace {

using namespace engine;
using namespace profiles;
using test::Hat;
using test::Seat;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::ThrowsMessage;

class ProfileList : public testing::Test {
protected:
    // Notes events, and states as "ada bob >current".
    void Listen() {
        const auto note = [this](std::string what) {
            // The inner handler copies the word, because the outer lambda's parameter is gone by
            // the time an event arrives.
            return [this, what](const ProfilePtr& profile) { heard.push_back(what + " " + profile->Id()); };
        };
        manager.onAdded().Add(bench, note("added"));
        manager.onRemoved().Add(bench, note("removed"));
        manager.onUpdated().Add(bench, note("updated"));
        manager.onSelected().Add(bench, note("selected"));
        // Adding to States delivers the present state at once, so an empty list puts ">" first in
        // heard.
        manager.States().Add(bench, [this](const ProfileManagerStatePtr& state) {
            std::string text;
            for (const auto& profile : state->profiles) text += profile->Id() + " ";
            heard.push_back(text + ">" + state->current);
        });
    }

    test::TestBench bench;
    ProfileManager manager{2};
    const ProfilePtr ada = std::make_shared<Profile>("ada", "Ada");
    const ProfilePtr bob = std::make_shared<Profile>("bob", "Bob");
    std::vector<std::string> heard;
    framework::JsonUtilitySerializor serializer;
    framework::FileBaseStorageWithId store{serializer, bench.UserFolder() / "host.json", "host"};
};

TEST_F(ProfileList, EachChangeRaisesItsEventAndThenTellsTheWholeList) {
    Listen();
    manager.AddAndSelect(ada);
    // ada is already current, so this adds neither an event nor a state to heard.
    manager.SetCurrent(ada);
    manager.Add(bob);
    manager.Update(bob);
    // Removal goes by id: another object with ada's id takes her out, and Current() is null
    // afterwards.
    manager.Remove(std::make_shared<Profile>("ada", "another object"));
    EXPECT_EQ(manager.Current(), nullptr);
    // Clearing tells only the new state, ">"; there is no "removed bob".
    manager.Clear();
    EXPECT_THAT(heard, ElementsAre(">", "added ada", "ada >", "selected ada", "ada >ada", "added bob", "ada bob >ada",
                                   "updated bob", "ada bob >ada", "removed ada", "bob >ada", ">"));
}

TEST_F(ProfileList, ARefusalSaysWhyAndTellsNobody) {
    manager.Add(ada);
    Listen();
    // Listen has just noted the present state, "ada >", which is no result of the refusals below.
    heard.clear();
    const auto refused = [](std::string message) { return ThrowsMessage<ProfileException>(message); };
    EXPECT_THAT([&] { manager.Add(ada); }, refused("Profile(ada, Ada) has already been added"));
    EXPECT_THAT([&] { manager.SetCurrent(bob); }, refused("Profile(bob, Bob) not added"));
    EXPECT_THAT([&] { manager.Update(bob); }, refused("Profile(bob, Bob) not added"));
    EXPECT_THAT([&] { manager.Remove(bob); }, refused("Profile(bob, Bob) has not been added"));
    EXPECT_THAT(heard, IsEmpty());
    manager.Add(bob);
    // The list is full and ada is in it, so both refusals would fit. The capacity is the one
    // reported.
    EXPECT_THAT([&] { manager.Add(ada); }, refused("Profile(ada, Ada) would provoke an excess of capacity"));
}

TEST_F(ProfileList, AnObserverThatSelectsLeavesNobodyWithTheOlderState) {
    manager.States().Add(bench, [&](const ProfileManagerStatePtr& state) {
        // This runs at once with the empty list too, where selecting ada would throw because she
        // is not added yet.
        if (!state->profiles.empty()) manager.SetCurrent(ada);
    });
    Listen();
    manager.Add(ada);
    // The nested selection happens while the state "ada >" is being delivered. The later observer
    // never sees that state, only "ada >ada".
    EXPECT_THAT(heard, ElementsAre(">", "added ada", "selected ada", "ada >ada"));
}

TEST_F(ProfileList, ComesBackAfterARestartWithItsMetadataAndRoomForAll) {
    ProfileManagerStorer storer(manager, store);
    storer.Initialize();
    ada->GetOrCreate<Hat>()->colour = "red";
    ada->GetOrCreate<Seat>()->row = 3;
    // A second request for a Hat finds the first one, so the metadata still counts two entries
    // below.
    ada->GetOrCreate<Hat>();
    manager.Add(ada);
    manager.AddAndSelect(bob);
    // The storer must stop following the list before it is cleared, or the empty list would be
    // what is stored.
    storer.Dispose();
    manager.Clear();
    store.Save();

    store.Load();
    ProfileManager restarted;
    ProfileManagerStorer(restarted, store).Initialize();
    EXPECT_EQ(restarted.Capacity(), 4);
    EXPECT_EQ(restarted.Current()->Nickname(), "Bob");
    const ProfilePtr read = restarted.Profiles().front();
    ASSERT_EQ(read->Metadata().size(), 2u);
    EXPECT_EQ(read->Get<Seat>()->row, 3);
    EXPECT_TRUE(read->Get<Hat>()->Equals(*ada->Get<Hat>()));
    // A default Hat differs, which shows that Equals looks at the colour and does not merely
    // compare types.
    EXPECT_FALSE(read->Get<Hat>()->Equals(Hat()));
}

TEST_F(ProfileList, AnEntryThatCannotBeRestoredCostsOnlyItself) {
    // The null profile is skipped. Of ada's five entries null, 7, the Cape and the Seat whose row
    // is a word are dropped, and the Hat after them is still read.
    manager.SetState(std::make_shared<ProfileManagerState>(FromJsonText<ProfileManagerState>(R"({"profiles": [null,
        {"id": "ada", "data": [null, 7,
            {"type": {"class": "Cape", "namespace": "Tests"}, "data": {}},
            {"type": {"class": "Seat", "namespace": "Tests"}, "data": {"row": "first"}},
            {"type": {"class": "Hat", "namespace": "Tests"}, "data": {"colour": "red"}}]}]})")));
    ASSERT_EQ(manager.Count(), 1);
    EXPECT_EQ(manager.Get("ada")->Metadata().size(), 1u);
    EXPECT_EQ(manager.Get("ada")->Get<Hat>()->colour, "red");
}

TEST_F(ProfileList, AStoredValueThatIsNoListLeavesAnEmptyOneAndIsNotQuoted) {
    const ProfileManagerStorer::Settings settings{.storageKey = "Children"};
    store.SetString("Children", "a child's name");
    store.Save();
    // ada is in the list before the storer reads, so the count of 0 shows that reading replaces
    // the list.
    manager.Add(ada);
    ProfileManagerStorer(manager, store, &settings).Initialize();
    EXPECT_EQ(manager.Count(), 0);
    // The key that held plain text can now be read as a list state.
    EXPECT_NE(store.Get<ProfileManagerState>("Children"), nullptr);
    const auto errors = bench.TakeErrors();
    EXPECT_FALSE(errors.empty() || Contains(Join(errors, " "), "a child's name"));
}

using ProfileSessions = ProfileList;

TEST_F(ProfileSessions, FollowTheListWithoutBeingQuit) {
    manager.Add(ada);
    ProfileSessionManagerStub sessions(manager);
    sessions.Initialize();
    manager.Add(bob);
    // ada was in the list before Initialize and bob came after it, so both ways of getting a
    // session are covered.
    EXPECT_EQ(sessions.Sessions().size(), 2u);
    EXPECT_EQ(sessions.GetCurrent(), nullptr);
    EXPECT_THAT([&] { sessions.Create(ada); }, ThrowsMessage<InvalidOperationError>("Profile(ada, Ada) already added"));

    const PlaySessionPtr play = sessions.Start(ada).Result();
    manager.Remove(ada);
    // Leaving the list drops ada's session from the manager, but the play session already handed
    // out goes on.
    EXPECT_TRUE(play->IsPlaying());
    EXPECT_FALSE(sessions.IsPlaying(*ada));
    EXPECT_THAT([&] { sessions.Remove(*ada); }, ThrowsMessage<InvalidOperationError>("Profile(ada, Ada) not added"));

    sessions.Dispose();
    manager.Add(ada);
    // Both children are in the list again, yet nothing follows it after Dispose.
    EXPECT_THAT(sessions.Sessions(), IsEmpty());
}

TEST_F(ProfileSessions, OnlyOneChildPlaysAndPausesDoNotCount) {
    ProfileSessionManagerStub sessions(manager);
    // Neither child is in the list and Initialize was not called; Start needs only the profile.
    sessions.Start(bob);
    const auto play = std::static_pointer_cast<ProfilePlaySession>(sessions.Start(ada).Result());
    EXPECT_FALSE(sessions.IsPlaying(*bob));
    EXPECT_EQ(sessions.GetCurrent()->Profile(), ada);

    bench.RunFor(1);
    play->Pause();
    EXPECT_EQ(sessions.GetCurrent(), nullptr);
    bench.RunFor(2);
    play->Resume();
    bench.RunFor(0.5f);
    EXPECT_EQ(sessions.Quit(ada).Result(), play);
    bench.RunFor(1);
    // Played time is 1 + 0.5 = 1.5 seconds. From start to end it is 1 + 2 + 0.5 = 3.5, pause
    // included. The second that runs after Quit counts in neither.
    EXPECT_NEAR(play->Stopwatch(), 1.5f, 0.001f);
    EXPECT_NEAR(std::chrono::duration<float>(*play->EndDateTime() - play->StartDateTime()).count(), 3.5f, 0.001f);
    EXPECT_EQ(sessions.Quit(ada).Result(), nullptr);
}

}  // namespace
