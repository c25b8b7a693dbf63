// One child, three devices, one cloud and a bad network, all driven by a seed. A failure names its seed, and
//     DUZAVUR_SEED=4711 profiles_game_tests --gtest_filter='*Simulation*/0'
// tells that story again, second by second.

#include <fmt/ostream.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <map>
#include <random>

#include "engine/files/Files.h"
#include "engine/support/TestBench.h"
#include "profiles/game/support/Device.h"
#include "profiles/support/FlakyCloud.h"

namespace {

using namespace engine;
using namespace profiles;
using test::Mishap;

// In each of these seconds at most one tablet does something.
constexpr int kSecondsOfTrouble = 60;
// So few that the tablets often win the same level with different stars, and a join has something
// to decide.
constexpr int kLevels = 12;

// The levels that a save has won, with their stars. Read from the text itself, not by the code under test.
struct Wins {
    // Reads {"name":"03","stars":2,"lockState":0 as level 03 with two stars. The three parts must
    // follow each other directly, and the stars must be a single digit. A level with another lock
    // state isn't won and is left out.
    static Wins Of(const std::string& save) {
        Wins wins{test::Rank::Of(save).generation, {}};
        constexpr std::string_view kName = "{\"name\":\"", kStars = "\",\"stars\":", kWon = ",\"lockState\":0";
        for (auto at = save.find(kName); at != save.npos; at = save.find(kName, at)) {
            const auto name = at + kName.size(), end = save.find('"', name), stars = end + kStars.size();
            if (save.compare(end, kStars.size(), kStars) == 0 && save.compare(stars + 1, kWon.size(), kWon) == 0)
                wins.stars[save.substr(name, end - name)] = save[stars] - '0';
            // Goes on from the closing quote of this name, so the search moves forward even where
            // the level was left out.
            at = end;
        }
        return wins;
    }

    bool operator==(const Wins&) const = default;
    // A later generation replaces all that came before it.
    bool Has(const Wins& other) const { return generation > other.generation || Wins(*this).Add(other) == *this; }
    // Joins two saves of one generation by taking the higher stars of each level: a1 b3 and a2 c1
    // give a2 b3 c1. With different generations nothing is mixed, and the later one stands alone.
    Wins& Add(const Wins& other) {
        if (other.generation > generation) return *this = other;
        if (other.generation < generation) return *this;
        for (const auto& [level, count] : other.stars) stars[level] = std::max(stars[level], count);
        return *this;
    }

    int generation = 0;
    std::map<std::string, int> stars;
};

// Prints a star for each star won, such as "generation 0 with 03** 07*".
std::ostream& operator<<(std::ostream& out, const Wins& wins) {
    out << "generation " << wins.generation << " with";
    for (const auto& [level, count] : wins.stars) out << ' ' << level << std::string(count, '*');
    return out;
}

}  // namespace

// A specialisation of a template from fmt can't stand in the unnamed namespace, which is therefore
// closed before it and opened again after it.
template <>
struct fmt::formatter<Wins> : ostream_formatter {};

namespace {

struct Violation : std::runtime_error {
    using runtime_error::runtime_error;
};

// What stays of a device when its program ends.
struct Tablet {
    bool IsLoggedIn() const { return program->list.Count() > 0; }

    std::string name;
    // Outlives the program, as a request that is under way does.
    std::shared_ptr<test::FlakyCloud> line;
    std::unique_ptr<test::Device> program;
    // The child is at the door: logging in or out, and not playing.
    std::optional<Task<ProfilePtr>> atTheDoor;
    // What the file held when it was last checked. The next reading is measured against it, also
    // across a restart or a forced logout, as both leave the file in place.
    Wins saved;
};

// Lets one child play on three tablets at random and checks the promise that no save loses a win.
// Live does a deed, lets a second pass and compares each file and the cloud copy with how they
// were before. Along the way it adds up the best that was ever saved, and after Settle that has to
// be found everywhere. Chance comes from one engine, so an additional roll anywhere changes the
// story of a seed from there on.
class Family {
public:
    enum class Telling { Silent, Aloud };

    // The first roll settles the network for the whole story: 0, 15, 30 or 45 mishaps in a hundred
    // requests.
    Family(test::TestBench& bench, unsigned seed, Telling telling) : m_Bench(bench), m_Dice(seed), m_Telling(telling) {
        // Some families have a good network, in which races are the trouble; some have hardly any.
        const int mishapsInHundred = Roll(4) * 15;
        for (const char* name : {"school", "home", "granny"}) {
            Tablet& tablet = m_Tablets.emplace_back(name, std::make_shared<test::FlakyCloud>(m_Cloud));
            // Keeps a pointer to this family, which therefore must not be moved or copied once it
            // is built.
            tablet.line->chance = [=, this] { return RollMishap(mishapsInHundred); };
            Start(tablet);
        }
    }

    // Throws a Violation.
    void Live() {
        for (int second = 0; second < kSecondsOfTrouble; ++second) {
            Tablet& tablet = m_Tablets[Roll(std::ssize(m_Tablets))];
            // A tablet that is still logging in or out is left alone, but its second passes all
            // the same.
            if (!tablet.atTheDoor) Act(tablet);
            if (Roll(200) == 0) LoseTheCloudCopy();
            PassASecond();
        }
        Settle();
        for (Tablet& tablet : m_Tablets) Check(tablet);
        // Equal, and not just at least as good: the cloud must not have wins that were never seen
        // in a save either.
        if (InTheCloud() != m_Best) Fail("the cloud ends with {}, but {} were saved", InTheCloud(), m_Best);
        for (const Tablet& tablet : m_Tablets) {
            if (tablet.saved != m_Best) Fail("{} ends with {}, but {} were saved", tablet.name, tablet.saved, m_Best);
        }
    }

private:
    struct Deed {
        const char* name;
        int weight;
        void (Family::*act)(Tablet&);
    };

    // --- What happens

    void Act(Tablet& tablet) {
        // The weights must add up to 100, the number of sides of the roll below. With less, the
        // search could run past the end of the table.
        static constexpr Deed kDeeds[] = {
            {"wins and saves", 24, &Family::WinAndSave},
            {"wins, saves and leaves", 12, &Family::WinAndLeave},
            {"wins without saving", 4, &Family::Win},
            {"resets", 2, &Family::Reset},
            {"leaves the game", 14, &Family::Leave},
            {"synchronises", 28, &Family::Synchronize},
            {"restarts", 3, &Family::Restart},
            {"is killed", 4, &Family::Start},
            {"has its token expire", 3, &Family::ExpireToken},
            {"logs out", 2, &Family::LogOut},
            {"logs out of the game", 2, &Family::LogOutOfTheGame},
            {"is thrown out", 2, &Family::ForceLogOut},
        };
        if (!tablet.IsLoggedIn()) return LogIn(tablet);
        // Takes off one weight after another until the roll falls below zero. A 37 becomes 13,
        // then 1, then -3, and so picks the third deed.
        int roll = Roll(100);
        const Deed* deed = kDeeds;
        while ((roll -= deed->weight) >= 0) ++deed;
        Tell(tablet.name + " " + deed->name);
        (this->*deed->act)(tablet);
        Check(tablet);
    }

    // Serves as a deed of its own too, being killed: the game isn't left first, so unsaved wins
    // are lost. The old program must be gone before the new one opens the same folder.
    void Start(Tablet& tablet) {
        tablet.program = nullptr;
        tablet.program = std::make_unique<test::Device>(m_Folder / tablet.name, tablet.line, std::vector{Ada()});
    }
    void Restart(Tablet& tablet) {
        Leave(tablet);
        Start(tablet);
    }
    void Enter(Tablet& tablet) {
        if (!tablet.program->IsPlaying()) tablet.program->Play(Listed(tablet));
    }
    void Leave(Tablet& tablet) {
        if (tablet.program->IsPlaying()) tablet.program->Quit();
    }
    // Wins one of the levels "00" to "11" with one to three stars, in memory only. Until something
    // saves it, the win doesn't count for the checks.
    void Win(Tablet& tablet) {
        Enter(tablet);
        tablet.program->Win(fmt::format("{:02}", Roll(kLevels)), 1 + Roll(3));
    }
    void WinAndSave(Tablet& tablet) {
        Win(tablet);
        tablet.program->Save();
        Synchronize(tablet);
    }
    // Without a new request, so that one that is under way meets a changed save.
    void WinAndLeave(Tablet& tablet) {
        Win(tablet);
        Leave(tablet);
    }
    // Saves at once, so that the file goes on to the next generation. For the checks that outranks
    // the old wins and is no loss.
    void Reset(Tablet& tablet) {
        Enter(tablet);
        tablet.program->Reset();
        tablet.program->Save();
    }
    // Starts a request and doesn't wait for it, so later deeds can fall into its time.
    void Synchronize(Tablet& tablet) { tablet.program->synchronizers.GetOrCreate(Listed(tablet))->Synchronize(); }
    void ExpireToken(Tablet& tablet) { tablet.line->tokenExpired = true; }
    // Only keeps the task. PassASecond picks up its result, and until then Act isn't called for
    // this tablet.
    void LogIn(Tablet& tablet) {
        Tell(tablet.name + " logs in");
        tablet.atTheDoor = tablet.program->list.SynchronizedAddAndSelect(Ada(), {});
    }
    void LogOut(Tablet& tablet) {
        Leave(tablet);
        tablet.atTheDoor = tablet.program->list.SynchronizedRemove(Listed(tablet), {});
    }
    // Logs out with the game still running, unlike LogOut. Saving is off meanwhile, as the game
    // would otherwise write the file again after the logout has deleted it. PassASecond quits the
    // game later.
    void LogOutOfTheGame(Tablet& tablet) {
        Win(tablet);
        tablet.program->Save();
        tablet.program->SetSaving(false);
        tablet.atTheDoor = RemoveAtPlay(&tablet.program->list, Listed(tablet));
    }
    // As the hosts do: what only the running game has refused is in the cloud.
    static Task<ProfilePtr> RemoveAtPlay(SyncProfileManager* list, ProfilePtr child) {
        try {
            co_return co_await list->SynchronizedRemove(child, {});
        } catch (const Error&) {
            // Looks through the whole chain of errors. A failure without a refusal by the game in
            // it, such as one of the network, goes on to the caller, and the child stays on the
            // list.
            if (!FindError<ProfileStateSynchronizationException>(std::current_exception())) throw;
        }
        list->Remove(child);
        co_return child;
    }
    // The files stay, and so does what is remembered of them, so the next check still expects each
    // win to be there.
    void ForceLogOut(Tablet& tablet) {
        Leave(tablet);
        tablet.program->list.ClearKeepingSaves();
    }

    // What only the cloud had is then gone through nobody's fault. Not during a logout, which trusts its answer.
    void LoseTheCloudCopy() {
        if (!CloudCopy() ||
            std::ranges::any_of(m_Tablets, [](const Tablet& each) { return each.atTheDoor.has_value(); }))
            return;
        Tell("the cloud loses its copy");
        m_Cloud.Remove(CloudCopy());
        // Forgets the best as well, since some of it may have been in the cloud alone. The checks
        // that follow add up again what the tablets still have.
        m_InTheCloud = m_Best = {};
        for (Tablet& tablet : m_Tablets) Check(tablet);
    }

    Mishap RollMishap(int inHundred) {
        static constexpr int kStatuses[] = {
            Mishap::kRequestLost, Mishap::kAnswerLost, Mishap::kAnswerLost, 401, 404, 412, 429, 503};
        // Four in five ways take no time. The others take 0 to 9 seconds, for the way there and
        // the way back separately.
        const auto delay = [this] { return Roll(5) == 0 ? Roll(kLongestDelay) : 0; };
        // The elements of a braced list are evaluated from left to right, so these rolls come in a
        // fixed order.
        return {Roll(100) < inHundred ? kStatuses[Roll(std::ssize(kStatuses))] : 0, delay(), delay()};
    }

    // The faults end, every pause runs out, and each device synchronises twice: to give, and to take.
    void Settle() {
        Tell("the faults end");
        for (Tablet& tablet : m_Tablets) {
            tablet.line->chance = [] { return Mishap(); };
            if (tablet.line->tokenExpired) tablet.line->RefreshToken({});
            // Its login or logout is still under way and ends by itself during the wait below.
            // Quitting the game is left to PassASecond, which first decides about saving.
            if (tablet.atTheDoor) continue;
            Leave(tablet);
            Check(tablet);
        }
        // That makes 40 seconds, enough for the longest delay both ways and for pauses between
        // attempts.
        for (int second = 0; second < 2 * kLongestDelay + 20; ++second) PassASecond();
        // In the first round an early tablet can't yet get what a later one is about to give, so
        // it takes a second round until the three agree.
        for (int round = 0; round < 2; ++round) {
            for (Tablet& tablet : m_Tablets) {
                if (tablet.atTheDoor) Fail("{} never comes through the door", tablet.name);
                // May be needed after a logout, and in the first round brings the child back
                // without asking the cloud. The synchronisation below does that.
                if (!tablet.IsLoggedIn()) tablet.program->list.Add(Ada());
                const auto last = tablet.program->list.Synchronize(Listed(tablet), {});
                for (int second = 0; second < 10 && !last.IsDone(); ++second) PassASecond();
                if (!last.IsDone() || last.Failure()) Fail("{} doesn't recover", tablet.name);
            }
        }
    }

    void PassASecond() {
        // Only where a request is open can a save change by itself, and reading files is most of this test's time.
        std::vector<Tablet*> busy;
        // Collected before the frame runs, because a request that ends within it would no longer
        // show as open, though it may just have changed the file.
        for (Tablet& tablet : m_Tablets) {
            const auto synchronizer = tablet.program->synchronizers.TryGet(*Ada());
            if (tablet.atTheDoor || (synchronizer && synchronizer->IsSynchronizing())) busy.push_back(&tablet);
        }
        m_Bench.RunFrameOf(1);
        ++m_Second;
        for (Tablet* tablet : busy) {
            if (tablet->atTheDoor && tablet->atTheDoor->IsDone()) {
                // Empties the door before anything else, so that the tablet can act again. A login
                // or logout may fail here, as the network is bad, and the child simply tries
                // again.
                const bool hasFailed = std::exchange(tablet->atTheDoor, {})->Failure() != nullptr;
                if (tablet->program->IsPlaying()) {
                    // Saving comes back only after a failed logout, where quitting should still
                    // write. After a successful one it stays off, so that quitting can't bring the
                    // deleted file back.
                    tablet->program->SetSaving(hasFailed);
                    Leave(*tablet);
                }
                // A task that succeeded and leaves nobody on the list was a logout. This must come
                // before the check below, which would take the missing file for a loss.
                if (!hasFailed && !tablet->IsLoggedIn()) CheckLogOut(*tablet);
            }
            Check(*tablet);
        }
        MustNotFall("the cloud", m_InTheCloud, InTheCloud());
        // Mishaps of the network are expected and must not be logged as errors, so a single line
        // in the log ends the story.
        if (const auto errors = m_Bench.TakeErrors(); !errors.empty()) Fail("the log says {}", errors.front());
    }

    // --- What must hold

    void CheckLogOut(Tablet& tablet) {
        // Judged by what the file held when last checked, because the file itself is gone by now.
        if (!InTheCloud().Has(tablet.saved))
            Fail("{} deleted {}; the cloud has {}", tablet.name, tablet.saved, InTheCloud());
        if (std::filesystem::exists(tablet.program->SavePath("ada")))
            Fail("{} keeps a save after the logout", tablet.name);
        // From here on an empty tablet is no loss.
        tablet.saved = {};
    }

    void Check(Tablet& tablet) {
        if (const std::string calls = tablet.line->TakeCalls(); !calls.empty())
            Tell("    " + tablet.name + ": " + calls);
        // Reads the file anew and makes it the measure for the next time.
        MustNotFall(tablet.name, tablet.saved, SavedOn(tablet));
    }

    // Compares first and only then replaces the old state and adds to the best. Level 03 going
    // from two stars to one is a fall, while an empty save of a later generation isn't.
    void MustNotFall(const std::string& who, Wins& before, const Wins& now) {
        if (!now.Has(before)) Fail("{} falls from {} to {}", who, before, now);
        if (now != before) Tell(fmt::format("    {} has {}", who, now));
        before = now;
        m_Best.Add(now);
    }

    // --- Helpers

    static constexpr int kLongestDelay = 10;

    // A new object each time, so the tablets share no profile in memory. Listed returns the one on
    // a tablet's own list, and needs the child to be logged in.
    static ProfilePtr Ada() { return std::make_shared<Profile>("ada", "Ada"); }
    static ProfilePtr Listed(const Tablet& tablet) { return tablet.program->list.Get("ada"); }
    ICloudStorageStub::ResourcePtr CloudCopy() const { return m_Cloud.Get("ada/com.corvane.duzavur/state"); }
    Wins InTheCloud() const { return CloudCopy() ? Wins::Of(CloudCopy()->data) : Wins(); }
    // No file counts as generation 0 without wins, which is what a tablet starts with.
    static Wins SavedOn(const Tablet& tablet) {
        const auto file = tablet.program->SavePath("ada");
        return std::filesystem::exists(file) ? Wins::Of(Files::Read(file)) : Wins();
    }
    // The standard's distributions differ from library to library; its engine doesn't.
    int Roll(std::ptrdiff_t sides) { return static_cast<int>(m_Dice() % sides); }

    void Tell(const std::string& line) const {
        if (m_Telling == Telling::Aloud) fmt::print("{:4} {}\n", m_Second, line);
    }
    // Puts the current second in front, which is where to look in the story told aloud. Ends the
    // story by throwing, so callers needn't return.
    template <class... Values>
    [[noreturn]] void Fail(fmt::format_string<Values...> text, Values&&... values) const {
        throw Violation(fmt::format("at second {} {}", m_Second, fmt::format(text, std::forward<Values>(values)...)));
    }

    test::TestBench& m_Bench;
    std::mt19937 m_Dice;
    Telling m_Telling;
    int m_Second = 0;
    // Declared before the tablets and so destroyed after them: the programs end while their folder
    // and the cloud are still there.
    test::ScratchFolder m_Folder;
    CloudStorageStub m_Cloud;
    std::vector<Tablet> m_Tablets;
    // The cloud copy as it was a second ago, against which PassASecond measures the next one.
    Wins m_InTheCloud;
    // All that any save has won.
    Wins m_Best;
};

// In batches, which the test runner spreads over its cores.
constexpr int kBatches = 8;
// Eight batches make 2000 seeds, from 0 to 1999. Batch 3, for one, takes 750 to 999.
constexpr int kSeedsInABatch = 250;

using Simulation = testing::TestWithParam<int>;

TEST_P(Simulation, NoCopyEverLosesAWinAndInTheEndAllHaveThemAll) {
    const char* const replay = std::getenv("DUZAVUR_SEED");
    // With a seed given, each batch would tell the same single story, so running one of them is
    // enough.
    const unsigned first = replay ? std::stoul(replay) : GetParam() * kSeedsInABatch;
    test::TestBench bench;
    for (unsigned seed = first; seed < first + (replay ? 1 : kSeedsInABatch); ++seed) {
        try {
            // Each seed gets a family with a folder and a cloud of its own, which is gone at the
            // end of this statement. Only the bench is shared within a batch.
            Family(bench, seed, replay ? Family::Telling::Aloud : Family::Telling::Silent).Live();
        } catch (const std::exception& error) {
            // Leaves the test, so a batch stops at its first failing seed. Other exceptions than a
            // Violation end up here too and are reported with their seed.
            FAIL() << "DUZAVUR_SEED=" << seed << ": " << error.what();
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Seeds, Simulation, testing::Range(0, kBatches));

}  // namespace
