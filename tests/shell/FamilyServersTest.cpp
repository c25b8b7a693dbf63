// A family's days while the servers fail: at each kind of request in turn, in each way.

#include <gmock/gmock.h>

#include <set>

#include "engine/core/Strings.h"
#include "framework/persistence/DataStorageManager.h"
#include "hub/core/TovariFamilyManager.h"
#include "levels/ProgressionManager.h"
#include "profiles/sync/ISyncProfileManager.h"
#include "shell/support/FamilyDay.h"

namespace {

using namespace engine;
using standin::Fault;
using test::FamilyDay;

constexpr int kWon = 3;
const std::vector<std::string> kPlay{"UserChoiceDialog/Ok", "Retry", "Skip", "Welcome/Next", "Play"};
const std::vector<std::string> kSignUp{"UserChoiceDialog/Ok", "Retry", "Signup", "Settings", "Planet"};
const std::vector<std::string> kLogOut{"UserChoiceDialog/Ok", "Logout", "Settings", "Planet"};
const std::vector<std::string> kLogIn{"UserChoiceDialog/Ok", "Retry", "Login", "Play"};

auto& Levels(FamilyDay& day) {
    auto& progress = day.Resolve<levels::ProgressionManager>().Progression();
    return progress.GetOrCreateBundle("Main").GetOrCreateChapter(0).levels;
}

void Win(FamilyDay& day) {
    Levels(day).clear();
    for (int level = 0; level < kWon; ++level) {
        Levels(day).push_back({std::to_string(level), 3, levels::LockState::Won});
    }
    day.Resolve<levels::ProgressionManager>().Save();
    day.Resolve<framework::DataStorageManager>().PersistChanges();
    day.RunFor(1);
}

void ExpectWins(FamilyDay& day) {
    day.GoTo("Intro", kPlay);
    ASSERT_EQ(day.SceneName(), "Intro");
    EXPECT_EQ(Levels(day).size(), kWon);
}

// A new family starts to play.
void BeginToPlay(FamilyDay& day) {
    day.GoTo("Intro", kPlay);
    ASSERT_EQ(day.SceneName(), "Intro");
    Win(day);
}

void PlayTheNextDay(FamilyDay& day) {
    day.ComeBackLater();
    ExpectWins(day);
}

// The parent of that family signs up, logs out, and logs in again.
void MakeAnAccount(FamilyDay& day) {
    day.GoOnUntil([&] { return day.SceneName() == "TovariSettingsPage" && day.Sees("Logout"); }, kSignUp);
    day.GoTo("TovariFamilyLaunchpad", {"UserChoiceDialog/Ok", "Back"});
    ExpectWins(day);
    day.GoTo("OnboardingProfile", kLogOut);
    day.GoTo("TovariFamilyIslandsOverview", kLogIn);
    ExpectWins(day);
}

// Without the ids, which differ each time.
std::string KindOf(const std::string& request) {
    const std::string path = request.substr(0, request.find('?'));
    std::vector<std::string> words = Split(path, '/');
    constexpr std::size_t kIdLength = 36;
    std::erase_if(words, [](const std::string& word) { return word.size() == kIdLength; });
    return Join(words, "/");
}

struct Trouble {
    const char* name;
    Fault fault;
};

class FamilyServers : public testing::TestWithParam<Trouble> {
protected:
    using Life = void (*)(FamilyDay&);

    // Answers the numbers of the first requests of each kind since `before` has ended.
    std::vector<std::size_t> LiveThrough(Life before, Life life, std::size_t spoiled) {
        FamilyDay day;
        if (before) before(day);
        const std::size_t first = day.requests.size();
        day.Spoil(first + spoiled, GetParam().fault);
        life(day);
        EXPECT_LT(day.LongestWait(), 40) << "The user could do nothing";
        day.TakeErrors();

        std::vector<std::size_t> numbers;
        std::set<std::string> kinds;
        for (std::size_t number = first; number < day.requests.size(); ++number) {
            if (kinds.insert(KindOf(day.requests[number])).second) numbers.push_back(number - first);
        }
        return numbers;
    }

    void TryEachKind(Life before, Life life) {
        constexpr std::size_t kNone = 10'000;
        for (const std::size_t spoiled : LiveThrough(before, life, kNone)) {
            SCOPED_TRACE("request " + std::to_string(spoiled));
            LiveThrough(before, life, spoiled);
        }
    }
};

TEST_P(FamilyServers, ANewFamilyBeginsToPlay) {
    TryEachKind(nullptr, BeginToPlay);
}

TEST_P(FamilyServers, AChildPlaysOnWithAllThatWasWon) {
    TryEachKind(BeginToPlay, PlayTheNextDay);
}

TEST_P(FamilyServers, AParentMakesAnAccountAndLosesNothing) {
    TryEachKind(BeginToPlay, MakeAnAccount);
}

TEST(FamilyDayTest, AChildIsMadeAndPlaysAlsoWhereAPublisherHasMissedAWordOfThePage) {
    for (const char* settings : {
             R"({"TovariFamilyProductSettings": {"backendSettings": {"backendEnvironment": 4}}})",
             R"({"TovariFamilyProductSettings": {"backendSettings": {
                 "userDataEndPoint": "https://family.test/family/users/",
                 "familyServiceRoute": "https://family.test/family/users//"}}})",
         }) {
        SCOPED_TRACE(settings);
        FamilyDay day("Solveig", settings);
        BeginToPlay(day);
        EXPECT_EQ(hub::TovariFamilyManager::Instance()->ProfileManager->Count(), 1);
        EXPECT_THAT(day.TakeErrors(), testing::IsEmpty());
    }
}

// What the next start needs to prove who they are.
TEST(FamilyDayTest, AnAnonymousFamilyOutlivesAKeyringAndAnAccountServerThatAreOutOfOrder) {
    const std::function<void(FamilyDay&, bool)> troubles[] = {
        [](FamilyDay& day, bool isUnderWay) { day.Keyring().isLocked = isUnderWay; },
        [](FamilyDay& day, bool isUnderWay) {
            isUnderWay ? day.Spoil(day.requests.size(), {.status = 401, .times = 0}) : day.Mend();
        },
    };
    for (const auto& trouble : troubles) {
        FamilyDay day;
        BeginToPlay(day);
        for (const bool isUnderWay : {true, false}) {
            trouble(day, isUnderWay);
            PlayTheNextDay(day);
        }
        EXPECT_EQ(day.family.AccountCount(/*anonymous=*/true), 1);
        // The parent still gets a full account of it.
        MakeAnAccount(day);
        day.TakeErrors();
    }
}

TEST(FamilyDayTest, AKeyringThatNeverComesBackKeepsNobodyFromAnAccount) {
    for (const bool hasAccount : {false, true}) {
        SCOPED_TRACE(hasAccount);
        FamilyDay day;
        BeginToPlay(day);
        if (hasAccount) MakeAnAccount(day);
        day.Keyring().isLocked = true;
        PlayTheNextDay(day);
        if (hasAccount) {
            day.GoTo("OnboardingProfile", kLogOut);
            day.GoTo("TovariFamilyIslandsOverview", kLogIn);
            ExpectWins(day);
        } else {
            MakeAnAccount(day);
        }
        PlayTheNextDay(day);
        day.Keyring().isLocked = false;
        PlayTheNextDay(day);
        day.TakeErrors();
    }
}

// As a common account server does to every program that can keep no secret of its own.
TEST(FamilyDayTest, AParentLogsOutOfAServerThatRevokesNoLoginAndFindsAllAgain) {
    FamilyDay day;
    BeginToPlay(day);
    day.Spoil(day.requests.size(), {.status = 401, .where = "oauth/revoke", .times = 0});
    MakeAnAccount(day);
    // Of two tokens, and three times at most.
    EXPECT_THAT(std::ranges::count(day.requests, "POST /family/oauth/revoke"),
                testing::AllOf(testing::Gt(0), testing::Le(6)));
    day.TakeErrors();
}

TEST(FamilyDayTest, MayEndInAPowerCutAtAnyMomentAndLosesNothing) {
    struct Way {
        void (*before)(FamilyDay&);
        std::vector<std::string> wishes, back;
    };
    // The device may know the parent already.
    const std::vector<std::string> kComeBack{"UserChoiceDialog/Ok", "Continue", "Retry", "Login", "Play"};
    const auto signUp = [](FamilyDay& day) {
        BeginToPlay(day);
        day.GoOnUntil([&] { return day.SceneName() == "TovariSettingsPage" && day.Sees("Logout"); }, kSignUp);
    };
    const auto logOut = [](FamilyDay& day) {
        BeginToPlay(day);
        MakeAnAccount(day);
        day.GoTo("OnboardingProfile", kLogOut);
    };
    for (const Way& way : {Way{BeginToPlay, kSignUp, kPlay}, {signUp, kLogOut, kLogIn}, {logOut, kLogIn, kComeBack}}) {
        for (float seconds = 0.5f; seconds < 8; seconds += 0.5f) {
            SCOPED_TRACE(fmt::format("{} after {}", way.wishes.back(), seconds));
            FamilyDay day;
            way.before(day);
            for (float left = seconds; left > 0; left -= 0.1f) {
                day.Act(way.wishes);
                day.RunFor(0.1f);
            }
            day.SurvivePowerCut();
            day.GoTo("TovariFamilyIslandsOverview", way.back);
            ExpectWins(day);
            day.TakeErrors();
        }
    }
}

// Nobody is chosen after a child has been deleted, and an anonymous family may go on without one.
TEST(FamilyDayTest, WhatWasWonInNobodysNameGoesToTheNextChildWhoeverHasWonMore) {
    for (const int wonByNobody : {1, kWon + 1}) {
        FamilyDay day;
        BeginToPlay(day);
        const auto children = [] { return hub::TovariFamilyManager::Instance()->ProfileManager; };
        const profiles::ProfilePtr child = children()->Current();
        const profiles::ProfilePtr other = day.Await(children()->SynchronizedCreate("Emil", {}));
        children()->SetCurrent(other);
        day.Await(children()->SynchronizedDelete(other, {}));
        const auto play = [&] {
            hub::TovariFamilyManager::Instance()->GoToIslandsOverview();
            day.GoTo("TovariFamilyIslandsOverview", {});
            hub::TovariFamilyManager::Instance()->GoToGame(false);
            day.GoTo("Intro", {});
        };
        play();
        ASSERT_TRUE(Levels(day).empty());
        for (int level = 0; level < wonByNobody; ++level) {
            Levels(day).push_back({"nobody's " + std::to_string(level), 3, levels::LockState::Won});
        }
        day.Resolve<levels::ProgressionManager>().Save();
        day.RunFor(1);

        children()->SetCurrent(child);
        play();
        EXPECT_EQ(Levels(day).size(), kWon + wonByNobody);
    }
}

constexpr int kForGood = 0;

INSTANTIATE_TEST_SUITE_P(
    Troubles, FamilyServers,
    testing::Values(Trouble{"Refused", {.kind = Fault::Kind::Status, .status = 503}},
                    Trouble{"Rubbish", {.kind = Fault::Kind::Status, .status = 200, .body = "<html>Log in</html>"}},
                    Trouble{"Silent", {.kind = Fault::Kind::Stall}},
                    Trouble{"CutShort", {.kind = Fault::Kind::CutShort}},
                    Trouble{"SilentForGood", {.kind = Fault::Kind::Stall, .times = kForGood}},
                    Trouble{"GoneForGood", {.kind = Fault::Kind::Gone, .times = kForGood}}),
    [](const auto& row) { return row.param.name; });

}  // namespace
