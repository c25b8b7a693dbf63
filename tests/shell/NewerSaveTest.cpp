/*
 * Checks that a student's game takes in a newer save from the cloud without losing wins on either
 * side. The fixture builds the school's app over a cloud in memory and signs the student in
 * through the screens. The tests then win levels here, put the save of a second device into the
 * cloud, and compare the running game, the cloud and the file on disk. The running game keeps its
 * own count until it reloads at the Intro scene, and from then on it has the wins of both.
 */
#include <gmock/gmock.h>

#include "accounts/install/ProfileManagerInstallers.h"
#include "engine/files/Files.h"
#include "framework/core/BuildEnv.h"
#include "framework/scenes/SceneContext.h"
#include "levels/ProgressionManager.h"
#include "profiles/cloud/CloudStorageStub.h"
#include "profiles/game/support/Device.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/support/FlakyCloud.h"
#include "shell/hosts/School.h"
#include "shell/root/AppContextScriptableInstaller.h"
#include "shell/root/StorageUtility.h"
#include "shell/support/TestApp.h"

namespace {

using namespace engine;
using test::Rank;

constexpr char kRemotePath[] = "duzavur/state";
constexpr char kDevelopmentBuild[] = R"json({"BUILD_PRODUCT_ID": "duzavur-dev", "BUILD_BUNDLE_ID": "duzavur",
    "BUILD_VERSION": "0.1.0", "BUILD_VERSION_AND_NUMBER": "0.1.0 (1)", "BUILD_CUSTOM_URI_SCHEME": "duzavur"})json";

// A student at school, with a cloud in memory.
class StudentAtPlay : public testing::Test {
protected:
    StudentAtPlay() {
        app.AddResource("BuildEnv.json", kDevelopmentBuild);
        // Reads the build values just added. This comes before the root is created, so that the
        // services are set up with them.
        framework::BuildEnv::Refresh();
        accounts::AccountServicesScriptableInstaller school = shell::SchoolBuild();
        school.profileManagerInstaller = std::make_shared<accounts::ProfileOnlineManagerInstaller>();
        framework::SceneContext::CreateRoot([&](Container& root) {
            shell::AppContextScriptableInstaller{.serviceLayer = gui::ServiceLayer::Corvane}.InstallBindings(root, "");
            school.InstallBindings(root);
        });
        framework::SceneContext::LoadScene(school.StartScene().SceneName(), LoadSceneMode::Single, {});
        app.Finger().TapOn("Student").See("Validate").Wait(1).Type("OTTER").TapOn("Validate");
        app.Finger().See("Plate").Wait(1).TapOn("Validate").Reach("Intro").Wait(1);
        // The steps above are only lined up, and this plays them. Afterwards a student is signed
        // in, which the helpers below rely on.
        app.RunFinger();
    }

    profiles::ProfilePtr Child() { return app.Resolve<profiles::IProfileManager>().Current(); }
    // The child's id serves as the key to the save. With nothing stored yet, the result is an
    // empty rank.
    Rank InTheCloud() {
        const auto save = app.Resolve<profiles::ICloudStorageStub>().Get(kRemotePath, Secret(Child()->Id()));
        return save ? Rank::Of(save->data) : Rank();
    }
    int WonLevels() { return app.Resolve<levels::ProgressionManager>().Progression().GetCompleteLevelCount(); }

    void Win(int levels) {
        auto& manager = app.Resolve<levels::ProgressionManager>();
        // The size gives each new level its id: Win(2) on an empty chapter adds "0" and "1", and a
        // following Win(1) adds "2".
        auto& chapter = manager.Progression().GetOrCreateBundle().GetOrCreateChapter(0).levels;
        while (levels-- > 0) chapter.push_back({std::to_string(chapter.size()), 3, levels::LockState::Won});
        manager.Save();
        app.Resolve<framework::IDataStorageManager>().PersistChanges();
        // Time for the written save to reach the cloud.
        app.RunFor(8);
    }

    // The child has won that many other levels on another machine, which has sent them.
    void ComeFurtherElsewhere(int levels) {
        // The other device gets a cloud of its own, so the app's cloud sees nothing until the
        // finished save is put in.
        profiles::CloudStorageStub files;
        test::Device other(app.UserFolder() / "other", std::make_shared<test::FlakyCloud>(files), {Child()});
        other.PlayAndWin(Child(), levels);
        app.Await(other.list.Synchronize(Child(), {}));
        const auto sent = std::make_shared<profiles::ICloudStorageStub::Resource>(**files.begin());
        auto& cloud = app.Resolve<profiles::ICloudStorageStub>();
        sent->path = kRemotePath;
        sent->authToken = Secret(Child()->Id());
        // The old save shares path and key with the new one and has to go first. It is there
        // because both tests win levels before they call this.
        cloud.Remove(cloud.Get(kRemotePath, sent->authToken));
        cloud.Add(sent);
    }

    test::TestApp app;
};

TEST_F(StudentAtPlay, ANewerSaveReloadsTheGameAndTheOldOneStaysAway) {
    Win(2);
    EXPECT_EQ(InTheCloud().won, 2);
    ComeFurtherElsewhere(5);
    EXPECT_EQ(WonLevels(), 2);

    const auto file = shell::StorageUtility::GetProfileSavePath(Child()->Id());
    app.Finger().GoAway(7);
    // The merged save is on disk before the game reloads: 2 levels from here and 5 from elsewhere.
    ASSERT_TRUE(app.RunUntil([&] { return Rank::OfFile(file).won == 2 + 5; }));
    // The game that is about to go still writes what it likes.
    app.Resolve<framework::IDataStorageManager>().Get(Child()->Id())->SetString("mood", "curious");
    app.RunFor(5);
    ASSERT_TRUE(app.RunUntilScene("Intro"));
    EXPECT_EQ(WonLevels(), 2 + 5);
    // Had the late write of the old game won, this would build on 2 levels and not on 7.
    Win(1);
    EXPECT_EQ(InTheCloud().won, 2 + 5 + 1);
    app.Restart();
    EXPECT_EQ(Rank::OfFile(file).won, 2 + 5 + 1);
}

// As when the network comes back in the middle of a game that has begun without one.
TEST_F(StudentAtPlay, ANewerSaveThatTurnsUpDuringPlayReloadsTheGameAtTheNextMenu) {
    Win(2);
    ComeFurtherElsewhere(5);
    // This win is saved while the cloud is already ahead. The game still counts 2 + 1 = 3 and
    // plays on until the next menu.
    Win(1);
    EXPECT_EQ(WonLevels(), 3);
    app.Finger().TapOn("Play").Reach("ScMenuChap");
    app.RunFinger();
    ASSERT_TRUE(app.RunUntilScene("Intro"));
    EXPECT_EQ(WonLevels(), 3 + 5);
    // The reload must happen once and not start over by itself.
    app.RunFor(5);
    EXPECT_EQ(app.SceneName(), "Intro");
    Win(1);
    EXPECT_EQ(InTheCloud().won, 3 + 5 + 1);
}

}  // namespace
