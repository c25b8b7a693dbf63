// What a player of the earlier release finds at the first start of this one.

#include <fmt/core.h>
#include <gmock/gmock.h>

#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "framework/settings/Deployment.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/AudioManager.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/launch/TestConfigurationView.h"
#include "levels/ProgressionManager.h"
#include "shell/root/StorageUtility.h"
#include "shell/support/MenuApp.h"

namespace test {
namespace {

using namespace engine;
using levels::LockState;
namespace fs = std::filesystem;

// One won level with 3 stars in a finished chapter. The counts that the tests expect after the
// move come from here.
constexpr const char* kProgress =
    R"({"Chapters_AppCV2": {"Chapters": [{"Index": 0, "LockState": 2, "LastLevelWon": true,)"
    R"( "Levels": [{"NumLevel": "00", "LockState": 0, "NbStar": 3}]}]}, "UnlockedPractice": false})";

class Migration : public testing::Test {
protected:
    static fs::path OldFile() { return Folders::PersistentData() / "PlayerPrefs.txt"; }
    static bool HasProfile(const std::string& id) { return fs::exists(shell::StorageUtility::GetProfileSavePath(id)); }
    // The deployment has to be chosen before the start, which reads it to decide between the
    // family hub and the plain game.
    void StartFamily(const std::string& scene = "") {
        framework::Deployment::Use(R"({"AppContextScriptableInstaller": {"serviceLayer": "family"}})");
        app.Start(scene);
    }
    // The three lines that the old file holds for a player. Slot(9, "mia") gives "Slot9=mia",
    // "SlotTexNum9=9" and "PlayerStatus_mia_9.txt=" with the progress behind it.
    static std::string Slot(int index, const std::string& user, const std::string& progress = kProgress) {
        return fmt::format("Slot{0}={1}\nSlotTexNum{0}={0}\nPlayerStatus_{1}_{0}.txt={2}\n", index, user, progress);
    }

    MenuApp app;
};

TEST_F(Migration, SettingsAndEveryPlayersStarsAreThereAndOnlyMovedOnce) {
    Files::WriteSafely(OldFile(), "MusicVol=9\nOther=1\n" + Slot(0, "default_tv_family_user") + Slot(9, "mia"));
    // The volume is in both places, and this one counts: 30 becomes 0.3 below, and the 9 of the
    // old file is dropped.
    Preferences::SetString("MusicVol", "30");
    Preferences::SetString("ShowTutorials", "0");
    app.Start("Intro");

    EXPECT_FLOAT_EQ(gui::AudioManager::MusicVol(), 0.3f);
    // Nothing was stored for the effects, so this is the value of a player who never chose one.
    EXPECT_FLOAT_EQ(gui::AudioManager::SoundEffectVol(), 0.51f);
    EXPECT_FALSE(app.Resolve<gui::AppStatusManager>().GetShowTutorial());
    levels::Progression& progress = app.Resolve<levels::ProgressionManager>().Progression();
    EXPECT_EQ(progress.GetOrCreateBundle().Stars(), 3);
    EXPECT_EQ(progress.GetCompleteLevelCount(), 1);
    EXPECT_EQ(progress.GetBundle("Practice")->lockState, LockState::Locked);
    EXPECT_TRUE(app.Drawn().HasPicture("SkelksQuarter/L1_08"));
    EXPECT_TRUE(HasProfile("mia"));
    // Moved keys leave the old file, and a key that is not part of the move stays.
    EXPECT_EQ(Files::Read(OldFile()), "Other=1\n");

    // The first start has finished the move, so a slot that turns up later is no longer looked at.
    Files::WriteSafely(OldFile(), Slot(1, "late"));
    app.RestartIn("Intro");
    EXPECT_FALSE(HasProfile("late"));
}

TEST_F(Migration, AFamilysFirstChildGoesOnWithTheOldStars) {
    // The old default player has no name of its own in a family, so its stars go to the first
    // child that is made.
    Files::WriteSafely(OldFile(), Slot(0, "default_tv_family_user"));
    Preferences::SetString("MusicVol", "30");
    StartFamily();
    app.ArriveIn("OnboardingProfile");
    EXPECT_FLOAT_EQ(gui::AudioManager::MusicVol(), 0.3f);
    app.RunFor(1);
    app.Tap("Welcome/Next");
    app.ArriveIn("TovariFamilyIslandsOverview");
    hub::TovariFamilyManager::Instance()->GoToGame(false);
    app.ArriveIn("Intro");
    EXPECT_EQ(app.Resolve<levels::ProgressionManager>().Progression().GetOrCreateBundle().Stars(), 3);
}

TEST_F(Migration, APlayerWhoCannotBeMovedKeepsTheOldKeysAndStopsNobody) {
    // Four slots that must stay: progress that does not parse, an id that would lead out of the
    // profile folder, a second slot for a player already moved from slot 0, and empty progress.
    const std::string left = Slot(1, "broken", "{") + Slot(2, "../out") + Slot(3, "first") + Slot(4, "new", "");
    // A good slot on either side shows that a failure in between does not end the move.
    Files::WriteSafely(OldFile(), Slot(0, "first") + left + Slot(5, "last"));
    app.Start("Intro");

    // One fewer than the slots left behind, so one of them stays without an error.
    EXPECT_THAT(app.TakeErrors(), testing::SizeIs(3));
    EXPECT_TRUE(HasProfile("first") && HasProfile("last"));
    EXPECT_EQ(Files::Read(OldFile()), left);
}

TEST_F(Migration, WhatCouldNotBeMovedGoesWhenATesterBeginsAfreshInTheFamilyHub) {
    const std::string left = Slot(1, "broken", "{");
    Files::WriteSafely(OldFile(), left);
    StartFamily();
    app.ArriveIn("OnboardingProfile");
    EXPECT_THAT(app.TakeErrors(), testing::SizeIs(1));
    // The first round starts over without clearing and must find the old file untouched. Only the
    // second one sets the toggle, and the file is then empty.
    for (const bool afresh : {false, true}) {
        app.Restart();
        StartFamily(hub::kTestConfigurationScene);
        app.RunFor(1);
        app.Tap("backendDomains");
        app.RunFor(0.5f);
        app.Tap("stub");
        app.RunFor(0.5f);
        if (afresh) app.Tap("clearDataToggle");
        app.Tap("startButton");
        app.ArriveIn("OnboardingProfile");
        EXPECT_EQ(Files::Read(OldFile()), afresh ? "" : left);
    }
}

TEST_F(Migration, AnOldFileThatCannotBeReadWaitsForTheNextStart) {
    // A folder in the place of the file makes reading fail.
    Files::CreateFolders(OldFile());
    app.Start("Intro");
    EXPECT_THAT(app.TakeErrors(), testing::SizeIs(1));

    fs::remove(OldFile());
    Files::WriteSafely(OldFile(), Slot(0, "mia"));
    // Unlike after a finished move, this second start tries again, because the first could not
    // read anything.
    app.RestartIn("Intro");
    EXPECT_TRUE(HasProfile("mia"));
}

}  // namespace
}  // namespace test
