// Whatever a small child does with the device, in each of the three worlds: nothing breaks, no error is logged, every
// star is kept, and there is always a way on. docs/adding-a-screen.md says how to replay a game, and how to go
// on for an hour.

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <deque>
#include <iostream>
#include <random>

#include "engine/core/Json.h"
#include "engine/core/Strings.h"
#include "shell/support/CarelessChild.h"
#include "shell/support/FamilyDay.h"
#include "shell/support/SchoolDay.h"

namespace test {
namespace {

using namespace engine;

// Without environment variables each of the three worlds is played with 3 seeds of 200 deeds, so
// 1800 deeds are asked for in all.
constexpr int kDeeds = 200;
constexpr int kGames = 3;
constexpr std::size_t kDiaryLinesShown = 60;

// The child may switch the school's screen reader on, whose library loses a text of its own when it finds no service.
// Each test runs alone, so only the school goes without a search for leaks.
bool losesTexts = false;

// The game alone, which has no servers.
class DayAlone : public HostDay {
public:
    // Begin is called in this body, where the overrides below are already in force; a virtual call
    // from the constructor of HostDay would not reach them.
    DayAlone() : HostDay("default", "http://nobody.test", "nobody") { Begin(); }

private:
    void Adapt(Json&) override {}
    void ComeBackFromBrowser(const std::string&) override {}
};

// What docs/deployment.md offers, as somebody may write it who has read it in a hurry. Each game draws some of them.
using Settings = std::vector<const char*>;

// Every entry has to be a complete JSON object, as it is parsed by itself and then merged with the
// others. Entries may share a branch: if the reader and the touch blocker are both drawn, both are
// enabled under accessibility.
const Settings kSchoolSettings{
    R"({"AccountServices": {"loginAccessMode": "Offline"}})",
    R"({"AccountServices": {"loginAccessMode": "Teacher"}})",
    R"({"AccountServices": {"profiles": {"cloudStorageUri": "http://school.test/"}}})",
    R"({"AccountServices": {"accessibility": {"isEnabled": true, "isReaderEnabled": true}}})",
    R"({"AccountServices": {"accessibility": {"isEnabled": true, "isTouchBlockerEnabled": true}}})",
    R"({"AccountServices": {"accessibility": {"useStub": true}}})",
    R"({"AccountServices": {"loginRefresh": {"onResumeIntervalSeconds": 0}}})",
    R"({"AccountServices": {"transition": "Transitions/QuibWall"}})",
    R"({"BackendSettings": {"host": "http://school.test/"}})",
    R"({"TeacherAccess": {"codes": []}})",
    R"({"TeacherAccess": {"codes": [0, 41864, 4186]}})",
    R"({"ProfileAvatarBundle": {"avatarSprites": ["Avatars/owl", "Avatars/fox"]}})",
    R"({"AppReleaseService": {"endPoint": "http://school.test/releases/"}})",
    R"({"DiagnosticsReporter": {"endPoint": "http://school.test/reports"}})",
    R"({"AmplitudeWebService": {"endpoint": "http://school.test/events", "ApiKey": "key"}})",
    R"({"TeacherWeb": {"teacherGuide": "http://school.test/guide", "appCatalog": "http://school.test/apps"}})",
};

// Three entries set appItems, and a merge patch replaces an array as a whole, so the last one
// drawn wins: the empty list and then the single item leave the single item.
const Settings kFamilySettings{
    R"({"ProfileSystemInstaller": {"syncMode": 1}})",
    R"({"ProfileSystemInstaller": {"cloudStorageProduction": "https://family.test/"}})",
    R"({"TovariFamilyProductSettings": {"backendSettings": {"backendEnvironment": 4}}})",
    R"({"TovariFamilyProductSettings": {"backendSettings": {"useAnalytics": true}}})",
    R"({"TovariFamilyProductSettings": {"backendSettings": {
        "userDataEndPoint": "https://family.test/family/users/",
        "familyServiceRoute": "https://family.test/family/users/",
        "feedbackRelayEndpoint": "https://family.test/family/relay/"}}})",
    R"({"TovariFamilyProductSettings": {"amplitudeProductionAPIKey": "key"},
        "AmplitudeWebService": {"endpoint": "https://family.test/events"}})",
    R"({"FamilyCatalogue": {"appItems": []}})",
    R"({"FamilyCatalogue": {"appItems": [{"iOSBundleId": "com.corvane.Duzavur"}]}})",
    R"({"FamilyCatalogue": {"appItems": [{"iOSBundleId": "test.other"}, {"iOSBundleId": "com.corvane.duzavur"}],
        "kidsAppItem": {"iOSBundleId": "test.other"}}})",
    R"({"ProductVideoSettings": {"httpLiveStreamingLink": "https://family.test/lost"}})",
};

// The dice start from the seed alone, so a replay draws the same settings. The entries are merged
// in the order of the list, a later value replaces an earlier one at the same key, and with none
// drawn the result is an empty object.
std::string DrawFrom(const Settings& settings, unsigned seed) {
    Dice dice(seed);
    Json drawn = Json::object();
    for (const char* setting : settings) {
        if (dice.OneIn(4)) drawn.merge_patch(ParseJson(setting));
    }
    return drawn.dump();
}

struct Place {
    const char* name;
    // A plain function pointer, so the lambdas in the table cannot capture; what varies between
    // the games of a world has to come from the seed.
    std::unique_ptr<HostDay> (*begin)(unsigned seed);
    CarelessChild::World world;
};

const Place kPlaces[] = {
    {"Alone", [](unsigned) -> std::unique_ptr<HostDay> { return std::make_unique<DayAlone>(); }, {{"Intro"}, {}, {}}},
    {"School",
     [](unsigned seed) -> std::unique_ptr<HostDay> {
         // Stays set until the process ends, when the leak check asks for it.
         losesTexts = true;
         static constexpr const char* kUsers[] = {"student-mira", "teacher-odile", "student-ylva", "student-tomas"};
         // The user goes by the remainder: seed 1 is teacher-odile, 2 student-ylva, 3
         // student-tomas and 4 student-mira.
         return std::make_unique<SchoolDay>(kUsers[seed % std::size(kUsers)], DrawFrom(kSchoolSettings, seed));
     },
     {{"Intro", "MainMenu", "ScLoginAccess"},
      {"ChoiceDialog/Ok", "Close", "Cancel", "Back"},
      {{"Sheet/Close", "ChoiceDialog/Ok", "Choice/Student", "Choice/Student", "type WREN4", "JoinClass/Validate",
        "AvatarSelection/Next", "Validate", "Avatar/Go"},
       {"Sheet/Close", "ChoiceDialog/Ok", "Choice/Student", "Choice/Student", "Avatar/Go", "Validate", "Buttons/Play"},
       {"Sheet/Close", "ChoiceDialog/Ok", "Choice/Teacher", "Choice/Teacher", "Next", "Launch"},
       {"MainMenu/Profiles", "Keys/4", "Keys/1", "Keys/8", "Keys/6", "Actions/Import", "student-mira", "student-tomas",
        "Foot/Import", "ChoiceDialog/Ok", "Back", "Next", "Launch"},
       {"MenuButton", "SmallMenu/Logout", "Keys/4", "Keys/1", "Keys/8", "Keys/6", "Logout/Yes", "ChoiceDialog/Ok"}}}},
    {"Family",
     [](unsigned seed) -> std::unique_ptr<HostDay> {
         // Of the usual seeds 1 to 3, just the third has a start without servers.
         const int startsWithoutServers = seed % 3 == 0 ? 1 : 0;
         auto day = std::make_unique<FamilyDay>("Solveig", DrawFrom(kFamilySettings, seed), "parent-noor",
                                                startsWithoutServers);
         // Its snow takes most of the time.
         if (seed % 16 != 0) day->family.Configure("mobile.kids.launchpad_seasonality", "{}");
         return day;
     },
     // Without a child the game asks for one.
     {{"Intro", "CreateProfileScene"},
      {"UserChoiceDialog/Ok", "Retry", "Skip", "Safe/Close", "ProfileSheet/Close", "LearnMore/Close",
       "Room/Panel/Close", "Welcome/Next", "Play", "Back", "Cancel"},
      {{"Welcome/Next", "UserChoiceDialog/Ok", "Skip", "Play", "Play", "Play"},
       {"Safe/Settings", "type 1980", "Signup", "UserChoiceDialog/Ok", "Back"},
       {"Safe/Settings", "type 1980", "KidsTab", "AddProfile", "Nickname", "type Mi", "Name/Next", "type 8", "Age/Next",
        "panda", "Back"},
       {"Creator/Nickname", "type Mi", "Creator/Buttons/Save"},
       {"Safe/Settings", "type 1980", "Logout", "UserChoiceDialog/Ok", "Login", "UserChoiceDialog/Ok"},
       {"Safe/Settings", "type 1980", "Login", "UserChoiceDialog/Ok", "UserChoiceDialog/Ok", "UserChoiceDialog/Ok"},
       {"Safe/Settings", "type 1980", "Login", "UserChoiceDialog/Ok", "UserChoiceDialog/Cancel", "Welcome/Login"}}}},
};

// An unset variable and a text from which ParseInt gets no number look the same to the caller, who
// then goes on to the next way of playing.
std::optional<int> NumberFromEnvironment(const char* name) {
    const char* text = std::getenv(name);
    return text ? ParseInt(text) : std::nullopt;
}

class CarelessChildIn : public testing::TestWithParam<Place> {
protected:
    // Printed on destruction, so the counts appear after a failed test too. Each test has a
    // fixture of its own, hence the numbers cover all games of one world.
    ~CarelessChildIn() override { std::cout << fmt::format("\nDeeds: {}\n", m_Deeds); }

    void Play(unsigned seed, const std::function<void(const std::string&)>& diary) {
        // The one seed goes into the day and into the child, and the day is made anew for each
        // game, so that a game can be repeated from its number.
        const auto day = GetParam().begin(seed);
        // On each second day, a login runs out all the time.
        if (seed % 2 == 0) day->LetTokensLast(60);
        const auto note = [&](const std::string& scene, const std::string& deed) {
            ++m_Deeds[scene];
            diary(fmt::format("{:<28} {}", scene, deed));
        };
        try {
            CarelessChild{*day, GetParam().world, seed, note}.Play(kDeeds);
        } catch (const std::exception&) {
            // The picture has to be taken here, while the day still exists; the exception then
            // goes on to the caller.
            std::cout << "\nThe last it saw: " << day->Screenshot("CarelessChild").string() << std::endl;
            throw;
        }
    }

    void PlayGame(unsigned seed) {
        // After a crash or a hang, this is all there is to go by.
        std::cout << "\rSeed " << seed << std::flush;
        std::deque<std::string> latest;
        const auto keepTheLatest = [&](const std::string& line) {
            latest.push_back(line);
            // The new line is added first, so with the 61st the oldest one goes and 60 remain.
            if (latest.size() > kDiaryLinesShown) latest.pop_front();
        };
        try {
            Play(seed, keepTheLatest);
        } catch (const std::exception& foul) {
            // A recorded failure does not throw, so the games with the next seeds still follow.
            ADD_FAILURE() << fmt::format("{}\nDUZAVUR_RANDOM_SEED={} replays it: {}", fmt::join(latest, "\n"), seed,
                                         foul.what());
        }
    }

    // By the scene in which they were done.
    std::map<std::string, int> m_Deeds;
};

TEST_P(CarelessChildIn, BreaksNothingLosesNoStarAndFindsHome) {
    // A replay shows everything as it happens, the log entries indented among the deeds, and lets
    // an exception through to the test framework, which reports it.
    if (const auto seed = NumberFromEnvironment("DUZAVUR_RANDOM_SEED")) {
        const Subscription log = Log::Received().Subscribe([](const LogEntry& entry) {
            std::cout << fmt::format("    {}: {} ({})", ToString(entry.type), entry.message, entry.origin) << std::endl;
        });
        return Play(*seed, [](const std::string& line) { std::cout << line << std::endl; });
    }
    if (const auto minutes = NumberFromEnvironment("DUZAVUR_RANDOM_MINUTES")) {
        // Each world is a test of its own and takes its share: 60 minutes give 3600 / 3 = 1200
        // seconds to each. The clock is read between games, so the last one may run over.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(*minutes * 60) / std::size(kPlaces);
        // Starting below a billion, the seed fits the int as which DUZAVUR_RANDOM_SEED is read.
        for (unsigned seed = std::random_device{}() % 1'000'000'000; std::chrono::steady_clock::now() < end; ++seed) {
            PlayGame(seed);
        }
        return;
    }
    for (int seed = 1; seed <= kGames; ++seed) PlayGame(seed);
}

// The world's name ends the name of the test, as in BreaksNothingLosesNoStarAndFindsHome/School,
// so one world can be picked by a filter.
INSTANTIATE_TEST_SUITE_P(, CarelessChildIn, testing::ValuesIn(kPlaces), [](const auto& row) { return row.param.name; });

}  // namespace
}  // namespace test

// The sanitiser asks for this by name.
extern "C" int __lsan_is_turned_off() {
    // A value other than 0 skips the search for leaks.
    return test::losesTexts;
}
