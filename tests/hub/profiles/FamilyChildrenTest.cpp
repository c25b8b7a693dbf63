// A family's children: on the device, at the family service and in the cloud.

#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/core/Time.h"
#include "engine/support/Thrown.h"
#include "hub/profiles/ProfileExtensions.h"
#include "hub/profiles/TovariFamilySynchronizerDefaults.h"
#include "hub/profiles/TovariProfileDto.h"
#include "hub/support/FamilyDevice.h"
#include "profiles/sync/ProfileSynchronizers.h"

namespace {

using namespace engine;
using namespace hub;
using namespace std::chrono_literals;
using profiles::Profile;
using profiles::ProfilePtr;
using standin::Fault;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

class FamilyChildrenTest : public testing::Test {
protected:
    ProfilePtr Create(const std::string& name) { return bench.Await(bench.Children().SynchronizedCreate(name, {})); }
    void Synchronize() { bench.Await(bench.Children().Synchronize(CancellationToken())); }

    test::FamilyDevice bench;
};

TEST_F(FamilyChildrenTest, ANewDeviceGetsTheChildrenWithTheirPicturesAndSaves) {
    bench.LogIn(bench.kNoor);
    const ProfilePtr mira = Create("Mira \"M\"");
    bench.saves[mira->Id()] = "Mira's save";
    bench.Await(bench.Children().SynchronizedChange(mira,
                                                    [](profiles::IProfile& child) {
                                                        SetAvatar(child, "owl");
                                                        SetAge(child, 7);
                                                    },
                                                    {}));
    bench.Await(bench.Login().Logout({}, false, true));
    EXPECT_EQ(bench.Names(), "");
    EXPECT_THAT(bench.saves, IsEmpty());

    bench.LogIn(bench.kNoor);
    ASSERT_EQ(bench.Names(), "Mira \"M\"");
    const ProfilePtr again = bench.Children().Profiles().front();
    EXPECT_EQ(GetEmoteId(*again), "owl");
    EXPECT_EQ(GetAge(*again), 7);
    EXPECT_EQ(bench.saves[again->Id()], "Mira's save");
}

TEST_F(FamilyChildrenTest, ANewNameAndPictureFromAnotherDeviceAreThereAtAStartWithoutServers) {
    bench.LogIn(bench.kNoor);
    const ProfilePtr mira = Create("Mira");
    const std::string before = framework::DataPersistence("TovariFamily").GetString("Profiles", "");
    const auto change = [](profiles::IProfile& child) {
        child.SetNickname("Miranda");
        SetAvatar(child, "fox");
    };
    bench.Await(bench.Children().SynchronizedChange(mira, change, {}));
    // The other device has been away meanwhile, and now the cloud is.
    framework::DataPersistence("TovariFamily").SetString("Profiles", before);
    bench.Restart();
    ASSERT_EQ(bench.Names(), "Mira");
    bench.servers.Spoil({.kind = Fault::Kind::Gone, .where = "/storage/", .times = 0});
    EXPECT_THROW(Synchronize(), Error);
    bench.TakeErrors();

    bench.Restart();
    EXPECT_EQ(bench.Names(), "Miranda");
    EXPECT_EQ(GetEmoteId(*bench.Children().Profiles().front()), "fox");
}

// The laptop was asleep, or its clock has been put right.
TEST_F(FamilyChildrenTest, AChildIsMadeAlsoRightAfterTheLoginHasRunOut) {
    bench.LogIn(bench.kNoor);
    for (const auto step : {2h, -2h}) {
        Time::SetUtcNow(Time::UtcNow() + step);
        Create("Mira");
    }
    bench.servers.GetTokens().Revoke(bench.Login().CurrentToken()->access_token);
    Create("Tomas");
    EXPECT_THAT(bench.Children().Profiles(), SizeIs(3));
}

// Each of these would otherwise look like a family without children, and take their saves along.
TEST_F(FamilyChildrenTest, NoAnswerButAListRemovesAChild) {
    bench.LogIn(bench.kNoor);
    const ProfilePtr mira = Create("Mira");
    bench.saves[mira->Id()] = "Mira's save";
    Synchronize();
    const Fault faults[] = {
        {.status = 200, .body = "<html>Log in to this network</html>"},
        {.status = 200, .body = "{}"},
        {.status = 200, .body = R"({"profiles":[{"nickname":"Mira"}]})"},
        {.status = 404},
        {.status = 500, .body = "{"},
        {.kind = Fault::Kind::Stall},
        {.kind = Fault::Kind::CutShort},
        {.kind = Fault::Kind::Gone},
    };
    for (Fault fault : faults) {
        fault.where = "GET https://family.test/family/users/parent-noor/family";
        bench.servers.Spoil(fault);
        EXPECT_THROW(Synchronize(), Error) << fault.body;
        EXPECT_EQ(bench.Names(), "Mira") << fault.body;
        EXPECT_EQ(bench.saves[mira->Id()], "Mira's save") << fault.body;
        bench.TakeErrors();
    }
    Synchronize();
}

TEST_F(FamilyChildrenTest, WhatWasChangedHereIsSentUntilTheServiceHasIt) {
    bench.LogIn(bench.kNoor);
    const ProfilePtr mira = Create("Mira");
    Synchronize();
    SetAvatar(*mira, "fox");
    bench.servers.Spoil({.status = 200, .body = "<html>", .where = "PUT"});
    EXPECT_THROW(bench.Await(bench.Children().Synchronize(mira, {})), profiles::ProfileSynchronizationException);
    EXPECT_EQ(GetEmoteId(*mira), "fox");

    // The newest of two does the work.
    const auto overtaken = bench.Children().Synchronize(mira, {});
    bench.Await(bench.Children().Synchronize(mira, {}));
    EXPECT_TRUE(overtaken.IsDone());
    SetAvatar(*mira, "");
    mira->Metadata().clear();
    bench.Restart();
    Synchronize();
    EXPECT_EQ(GetEmoteId(*bench.Children().Profiles().front()), "fox");
}

TEST(ChildsRecordTest, TheServiceGetsOnlyWhatIsKnownOfAChild) {
    const test::TestBench bench;
    Time::SetUtcNow(std::chrono::sys_days(2024y / 2 / 29) + 12h);
    struct Row {
        std::string emoteId;
        std::vector<int> birthday;
        std::string body;
    };
    const Row rows[] = {
        {"", {}, R"({"nickname":"Mira"})"},
        {"owl", {2017, 12, 32}, R"({"nickname":"Mira","birthday":[2017,11,31],"avatar":{"emoteId":"owl"}})"},
        {" ", {2017, -1, 0}, R"({"nickname":"Mira","birthday":[2017,0,1]})"},
        {"", {2017, 3}, R"({"nickname":"Mira"})"},
        // Stands for an unknown one.
        {"", {2023, 2, 29}, R"({"nickname":"Mira"})"},
    };
    for (const Row& row : rows) {
        Profile child("m", "Mira");
        SetAvatar(child, row.emoteId);
        SetBirthday(child, row.birthday);
        EXPECT_EQ(ToJsonText(TovariProfileDto::Of(child), {.unset = Unset::LeftOut}), row.body);
    }
}

TEST(ChildsAgeTest, CountsYearsOf365Days) {
    const test::TestBench bench;
    Time::SetUtcNow(std::chrono::sys_days(2024y / 2 / 29) + 12h);
    struct Row {
        std::vector<int> birthday;
        int age;
    };
    const Row rows[] = {{{}, 0},
                        {{2017, 1}, 0},
                        {{2017, 1, 28}, 7},
                        {{2023, 2, 2}, 0},
                        {{2023, 1, 28}, 1},
                        {{2016, 3, 31}, 7},   // The last of April.
                        {{2024, 11, 31}, 0},  // Not born yet.
                        {{2026, 0, 1}, -1}};
    Profile child("c", "C");
    for (const auto& [birthday, age] : rows) {
        SetBirthday(child, birthday);
        EXPECT_EQ(GetAge(child), age);
    }
    SetAge(child, 1);
    EXPECT_THAT(GetBirthday(child), ElementsAre(2023, 1, 28));
    EXPECT_EQ(GetAge(child), 1);
}

// --- Saves without a child, and children without a save

TEST_F(FamilyChildrenTest, TheFirstChildGoesOnWhereTheNamelessPlayerStopped) {
    bench.saves = {{"auto", "some levels"}, {"default_tv_family_user", "fewer"}};
    bench.LogIn(bench.kNoor);
    const ProfilePtr mira = Create("Mira");
    EXPECT_THAT(bench.saves, ElementsAre(testing::Pair(mira->Id(), "some levels")));
    EXPECT_EQ(bench.openStates, 0);

    bench.saves["auto"] = "more";
    const ProfilePtr tomas = Create("Tomas");
    EXPECT_FALSE(bench.saves.contains(tomas->Id()));
}

TEST_F(FamilyChildrenTest, ADeletedChildLeavesNoSaveBehindAndAFailedDeletionTakesNone) {
    bench.LogIn(bench.kNoor);
    const ProfilePtr mira = Create("Mira");
    bench.saves[mira->Id()] = "Mira's save";
    bench.servers.Spoil({.where = "DELETE"});
    EXPECT_THROW(bench.Await(bench.Children().SynchronizedDelete(mira, {})), WebError);
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("ServiceUnavailable")));
    EXPECT_EQ(bench.Names(), "Mira");
    EXPECT_THAT(bench.saves, SizeIs(1));

    bench.Await(bench.Children().SynchronizedDelete(mira, {}));
    EXPECT_EQ(bench.Names(), "");
    EXPECT_THAT(bench.saves, IsEmpty());
    EXPECT_THROW(bench.Await(bench.Children().SynchronizedDelete(mira, {})), ArgumentError);
}

TEST_F(FamilyChildrenTest, AListThatCannotBeReadIsSetAside) {
    bench.LogIn(bench.kNoor);
    Create("Mira");
    framework::DataPersistence storage("TovariFamily");
    storage.SetString("Profiles", R"({"profiles":7})");
    bench.Restart();
    EXPECT_EQ(bench.Names(), "");
    EXPECT_THAT(bench.TakeErrors(), SizeIs(1));
    EXPECT_EQ(framework::DataPersistence("TovariFamily").GetString("Profiles.bad", ""), R"({"profiles":7})");
    Synchronize();
    EXPECT_EQ(bench.Names(), "Mira");
}

TEST_F(FamilyChildrenTest, AnAppThatCannotGoOnWithTheChildrenSaysWhyAndEnds) {
    using namespace TovariFamilySynchronizerDefaults;
    for (const auto& [tell, reason] : {std::pair{&DisplayOutdatedClientDialog, "Please update"},
                                       {&DisplayMandatorySynchronizationFailedPopup, "could not be updated"}}) {
        bench.Restart();
        tell();
        EXPECT_THAT(bench.parent.Question().Text("message"), HasSubstr(reason));
        EXPECT_FALSE(Application::IsQuitting());
        bench.parent.Answer(false);
        EXPECT_TRUE(Application::IsQuitting());
    }
}

}  // namespace
