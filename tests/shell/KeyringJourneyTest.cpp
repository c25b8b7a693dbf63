// A family on a desktop whose keyring is really there, and locked, or slow to answer. The program keeps its files and
// its secrets where users have them.

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/support/DesktopSession.h"
#include "shell/support/FamilyJourney.h"

namespace test {
namespace {

using namespace engine;

constexpr const char* kBegin = "reach OnboardingProfile 30; wait 1; tap Next; reach TovariFamilyIslandsOverview 30;";
constexpr const char* kPlay = "reach TovariFamilyIslandsOverview 30; wait 1; tap Play; reach TovariFamilyLaunchpad;";
constexpr const char* kAddMia =
    "tap KidsTab; wait 1; tap AddProfile; wait 1; tap Nickname; type Mia; tap Name/Next; wait 0.5; type 8;"
    "tap Age/Next; wait 0.5; tap panda; wait 3; hit Mia; wait 1;";

class KeyringJourney : public testing::Test, protected FamilyJourney {
protected:
    KeyringJourney() { ServeFamily(); }
    ~KeyringJourney() override {
        // Nothing lay in the file that stands in for a keyring.
        EXPECT_TRUE(exists(m_Home / ".local/share/duzavur"));
        EXPECT_FALSE(exists(m_Home / ".local/share/duzavur/.secrets"));
    }

    // With the folders that users have: a data folder of its own would also have a file of secrets.
    void Run(const DesktopSession& session, const std::string& script) {
        desktop = session.Environment();
        // The desktop's library loses some bytes with each entry that it has found.
        desktop.emplace_back("ASAN_OPTIONS=detect_leaks=0");
        Journey::Run("home", "Solveig", script, {"--data", ""});
    }
    void RunUnlocked(const std::string& script) {
        DesktopSession session(m_Home);
        session.StartKeyring();
        Run(session, script);
    }
    // As on a desktop that logs its user in by itself.
    void RunLocked(const std::string& script) {
        DesktopSession session(m_Home);
        session.StartLockedKeyring();
        Run(session, script);
    }

    const std::filesystem::path m_Home = bench.UserFolder() / "user";
};

TEST_F(KeyringJourney, AFamilyKeepsItsAccountThroughStartsUnderALockedKeyring) {
    RunUnlocked(kBegin);
    RunLocked(kPlay);
    RunUnlocked(std::string(kOpenTheSettings) + kAddMia);
    EXPECT_EQ(family.AccountCount(/*anonymous=*/true), 1);

    RunUnlocked(std::string(kOpenTheSettings) +
                "tap Signup; reach TovariFamilyLoginMenu; reach TovariSettingsPage 30; see Logout; wait 1;");
    RunLocked(std::string(kOpenTheSettings) + "see Logout;");
    RunUnlocked(std::string(kOpenTheSettings) + "see Logout;");
    EXPECT_EQ(family.AccountCount(/*anonymous=*/true), 0);
}

TEST_F(KeyringJourney, AnAccountIsThereAsSoonAsSomebodyAllowsItsUse) {
    DesktopSession session(m_Home);
    session.StartOtherKeyring("--allow-after 2.3");
    Run(session, kBegin);
    Run(session, fmt::format("reach TovariFamilyIslandsOverview 30; wait 3; {} {}", kOpenTheSettings, kAddMia));
    EXPECT_EQ(family.AccountCount(/*anonymous=*/true), 1);
    EXPECT_NE(session.SeenByTheUser(), "");
}

}  // namespace
}  // namespace test
