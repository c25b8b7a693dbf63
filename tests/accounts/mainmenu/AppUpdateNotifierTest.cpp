#include <gmock/gmock.h>

#include "accounts/mainmenu/AppUpdateNotifierViewController.h"
#include "accounts/support/SchoolStage.h"
#include "accounts/teacher/TeacherMode.h"
#include "framework/kit/Kit.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"

namespace {

using namespace accounts;
using namespace backend;
using namespace engine;
using namespace framework::kit;

// The running version is 0.1.0.
struct Releases : IAppReleaseService {
    Task<std::vector<AppReleaseInfo>> GetReleases(std::string, std::optional<std::string>) override {
        return CompletedTask(std::vector<AppReleaseInfo>());
    }
    Task<AppReleaseInfo> GetRelease(std::string, std::string, std::string version) override {
        return CompletedTask(AppReleaseInfo{.version = version == "latest" ? latest : "0.1.0"});
    }

    std::string latest = "0.1.0";
};

class UpdateBadge : public testing::Test {
protected:
    void Bind(Container& container) {
        container.BindBorrowed<framework::IFullDataStorage>(store);
        container.BindBorrowed<IAppReleaseService>(releases);
        container.Bind<AppVersionManager>();
        container.BindInstance(std::make_shared<TeacherMode::Settings>(TeacherMode::Settings{{7}}));
        container.Bind<TeacherMode>();
        AppUpdateNotifierInstaller{badge}.InstallBindings(container);
        AppUpdateNotifierTeacherModeInstaller().InstallBindings(container);
    }

    void Publish(const std::string& version) {
        releases.latest = version;
        stage.Await(stage.Get<AppVersionManager>().RefreshAsync());
        stage.RunFrames();
    }
    std::string Shown() const {
        std::string signs;
        for (const char* sign : {"UpToDate", "AvailableUpdate", "AvailableUpdateSeen"}) {
            if (stage.Sees(std::string("UpdateBadge/") + sign)) signs += sign;
        }
        return signs;
    }
    std::string Seen() const { return stage.Get<AppUpdateNotifierViewController>().MyState().latestSeen; }

    framework::JsonUtilitySerializor serializer;
    framework::FileBaseStorageWithId store{serializer, "app.json", "app"};
    Releases releases;
    Ref<AppUpdateNotifierView> badge;
    test::SchoolStage stage{
        {Layer("Notes", depth::kHostScreen, {Embed<AppUpdateNotifierView>("UpdateBadge").Into(badge)})},
        [this](Container& container) { Bind(container); }};
};

TEST_F(UpdateBadge, TellsOfEachNewVersionUntilAnAdultHasSeenIt) {
    EXPECT_EQ(Shown(), "UpToDate");
    Publish("0.2.0");
    EXPECT_EQ(Shown(), "AvailableUpdate");
    stage.Tap("UpdateBadge");
    stage.RunFor(0.3f);
    EXPECT_FALSE(stage.Sees("ChoiceDialog")) << "A child has tapped it";
    EXPECT_EQ(Seen(), "0.1.0");

    stage.Get<TeacherMode>().SetActive(true);
    stage.Tap("UpdateBadge");
    stage.RunFor(0.3f);
    EXPECT_EQ(stage.TextOf("ChoiceDialog/Message"), "Version 0.2.0 is out. Install it whenever it suits you.");
    EXPECT_EQ(Shown(), "AvailableUpdateSeen");
    EXPECT_EQ(Seen(), "0.2.0");
    releases.latest = "0.3.0";
    stage.Tap("ChoiceDialog/Ok");
    stage.RunFrames(2);
    EXPECT_EQ(Shown(), "AvailableUpdate") << "The answer looks again";
}

}  // namespace
