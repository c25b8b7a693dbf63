/*
 * Checks which changes reach a name on the screen, and what becomes of an edit when the cloud
 * can't be reached. A test mounts a view with an installer that decides whom it follows, then
 * changes profiles, the current one or the user through the device and reads the text again. The
 * editor test wires a view to its controller by hand and, unlike the management scene, expects an
 * edit that couldn't be sent to be kept.
 */
#include <gmock/gmock.h>

#include "accounts/profiles/ProfileEditorController.h"
#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/profiles/ProfileNameView.h"
#include "accounts/profiles/ProfileViewInstallers.h"
#include "accounts/profiles/ProfileViewRefreshers.h"
#include "accounts/support/TeacherDevice.h"
#include "engine/canvas/Canvas.h"
#include "profiles/cloud/CloudStorageErrors.h"

namespace {

using namespace accounts;
using namespace engine;
using namespace engine::ui;
using profiles::ProfilePtr;

class ProfileRefreshers : public testing::Test {
protected:
    // A scene with one name, which that installer keeps up to date.
    template <class Installer>
    void Show(Installer installer) {
        // The lambda holds references into this call, so the scene has to be opened before Show
        // returns.
        const SceneEntry entry{
            "Screen", [&](Scene& scene) {
                Mount(Layer("Canvas", depth::kHostScreen,
                            {Embed<ProfileNameView>("Name").At(kCenter).With<ProfileViewContext>(installer)}),
                      scene);
            }};
        device.Open("Screen");
    }
    std::string Name() const { return device.TextOf("Name"); }
    void Rename(const ProfilePtr& child, const std::string& name) {
        child->SetNickname(name);
        device.profiles.Update(child);
    }

    // Must come before ada and bo, whose initializers use it.
    test::TeacherDevice device;
    ProfilePtr ada = device.Seat("Ada");
    ProfilePtr bo = device.Seat("Bo");
};

TEST_F(ProfileRefreshers, EachFollowsWhatItIsMeantFor) {
    device.profiles.SetCurrent(bo);
    Show(ProfileViewRefresherInstaller{.refreshOnSelected = true});
    EXPECT_EQ(Name(), "Bo");
    Rename(ada, "Adele");
    EXPECT_EQ(Name(), "Bo");
    device.profiles.SetCurrent(ada);
    EXPECT_EQ(Name(), "Adele");

    // Ada is the current one by now, yet the view stays with the profile it was given.
    Show(ProfileViewRefresherInstaller{.profile = bo});
    Rename(ada, "Ada");
    EXPECT_EQ(Name(), "Bo");
    Rename(bo, "Bob");
    EXPECT_EQ(Name(), "Bob");

    // The list of one has only one to show.
    Show(ProfileViewRefresherInstaller());
    EXPECT_EQ(Name(), "Ada");
    // Ada was shown at first. An update of Bo puts him into the single view.
    Rename(bo, "Bo");
    EXPECT_EQ(Name(), "Bo");

    Show(ProfileUserRefresherInstaller());
    EXPECT_EQ(Name(), "");
    device.login.ChangeTo(std::make_shared<backend::UserTeacherInfo>("1", "Ingrid", "Solberg"));
    EXPECT_EQ(Name(), "Ingrid Solberg");
}

TEST_F(ProfileRefreshers, ViewsMayGoBeforeTheirRefresher) {
    Container container({Scenes::Kept().GetContainer()});
    ProfileViewRefresherInstaller{.profile = bo}.InstallBindings(container);
    container.Initialize();
    auto& refresher = container.Resolve<ProfileViewRefresher>();
    SceneObject& canvas =
        Mount(Layer("Canvas", depth::kHostScreen, {Embed<ProfileNameView>("Name").At(kCenter)}), Scenes::Kept());
    refresher.Add(*canvas.GetComponentInChildren<ProfileNameView>());
    device.RunFrames();
    EXPECT_EQ(Name(), "Bo");
    canvas.Destroy();
    device.RunFrames(2);
    // No expectation follows: the check is that an update after the view's end doesn't reach into
    // it.
    Rename(bo, "Bob");
}

// The avatar that a child has just chosen, say, with no network.
TEST_F(ProfileRefreshers, AnEditIsKeptAndGoesOnlineAsSoonAsItCan) {
    Ref<ProfileEditorView> editor;
    const SceneEntry entry{"Screen", [&](Scene& scene) {
                               // Mount fills editor, which the controller on the next line takes
                               // over, so the order counts.
                               Mount(Embed<ProfileEditorView>("Editor").Into(editor), scene);
                               scene.CreateObject("Controller").AddComponent<ProfileEditorController>().view = editor;
                           }};
    device.Open("Screen");
    device.cloud["Bo"] = AsExceptionPtr(profiles::CloudStorageNetworkException("no line"));
    // An id that nobody has goes first. It must change nothing and leave the editor usable for Bo.
    for (const char* id : {"nobody", "Bo"}) {
        editor->SetProfile({.id = id, .name = "Bosse"});
        editor->SetVisible(true);
        device.RunFor(0.5f);
        device.Tap("Validate");
        device.RunFor(0.5f);
    }
    EXPECT_FALSE(device.Sees("Editor"));
    EXPECT_EQ(bo->Nickname() + " " + GetAvatar(*bo), "Bosse panda");
    // Still what was sent before the cloud failed.
    EXPECT_EQ(device.sent["Bo"], "Bo panda");
    device.cloud.clear();
    device.Await(device.profiles.Synchronize(bo, {}));
    EXPECT_EQ(device.sent["Bo"], "Bosse panda");
}

}  // namespace
