/*
 * Drives the profile management scene on a simulated teacher device: listing, editing, removing,
 * creating and synchronizing profiles, and leaving at awkward moments. Seat puts a child on the
 * device under an id equal to its name, and that id starts the path of its row, as in Maja/edit,
 * even after a rename. An exception in device.cloud makes the synchronization of that id fail
 * until it is cleared, and device.sent holds what last reached the cloud. The fixture's Tap lets
 * time pass around a tap, while device.Tap leaves these pauses out where a test is after the
 * moment itself.
 */
#include <gmock/gmock.h>

#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/support/TeacherDevice.h"
#include "engine/canvas/Probe.h"
#include "engine/graphics/Texture.h"
#include "profiles/cloud/CloudStorageErrors.h"

namespace {

using namespace accounts;
using namespace engine;
using profiles::ProfilePtr;
using test::TeacherDevice;
using testing::ElementsAre;
using testing::IsEmpty;

const std::exception_ptr kNoNetwork = AsExceptionPtr(profiles::CloudStorageNetworkException("no line"));
const std::exception_ptr kBroken = AsExceptionPtr(Error("broken"));
const std::exception_ptr kSilence = AsExceptionPtr(OperationCancelled());

class ProfileManagement : public testing::Test {
protected:
    void Open() { device.Open("ProfileManagement"); }
    // A deliberate tap: the screen has come to rest.
    void Tap(std::string_view path) {
        device.RunFor(0.35f);
        device.Tap(path);
        device.RunFor(0.35f);
    }
    // Opens Maja's editor and renames her.
    void Rename(const std::string& name) {
        // Returns 0.35 s after the tap on Validate, when the sending may still be under way, so
        // the caller has to run on before it looks at the outcome.
        Tap("Maja/edit");
        device.Type("Editor/Name", name);
        Tap("Editor/Validate");
    }
    bool Waits() const { return device.Sees("Busy"); }
    std::string CloudOf(std::string_view id) const {
        return device.Find(fmt::format("{}/synchronize/Sign", id)).GetComponent<Picture>()->GetTexture()->Name();
    }

    TeacherDevice device;
};

TEST_F(ProfileManagement, ListsByClassAndThenByNameAsThePlayersLanguageSortsThem) {
    // Zoe is given B before A and still stands in A: the first class by name counts. Åse comes
    // before Cy because Å sorts as a kind of A, while by code points it would follow Z.
    for (const auto& [name, classes] : std::vector<std::pair<std::string, std::vector<std::string>>>{
             {"Zoe", {"B", "A"}}, {"Cy", {"A"}}, {"Åse", {"A"}}, {"Al", {"B"}}}) {
        device.Seat(name, classes);
    }
    // Bo has no class, which puts him ahead of all classes.
    device.profiles.Add(std::make_shared<profiles::Profile>("Bo", "Bo"));
    Open();
    EXPECT_THAT(device.Rows(), ElementsAre("Bo", "Åse", "Cy", "Zoe", "Al"));
}

TEST_F(ProfileManagement, AnEditIsSentAndShown) {
    const ProfilePtr maja = device.Seat("Maja");
    Open();
    for (const char* name : {"  Maja   Li ", "Maj"}) {
        Rename(name);
        EXPECT_TRUE(device.RunUntil([&] { return !Waits(); }));
    }
    EXPECT_EQ(device.sent["Maja"], "Maj panda");
    EXPECT_THAT(device.Rows(), ElementsAre("Maj"));
    Tap("Maja/edit");
    Tap("Editor/Next");
    Tap("Editor/Validate");
    device.RunFor(1);
    EXPECT_EQ(device.sent["Maja"], "Maj pizza");
}

TEST_F(ProfileManagement, AnotherPictureLeavesALongNameWhole) {
    // The name has 34 characters and is set past the editor, through SetNickname. The editor must
    // hand it back uncut when just the picture has changed.
    const std::string name = "Cosima-Theodora van der Wolkenburg";
    device.Seat("Cosima")->SetNickname(name);
    Open();
    Tap("Cosima/edit");
    Tap("Editor/Next");
    Tap("Editor/Validate");
    device.RunFor(1);
    EXPECT_EQ(device.sent["Cosima"], name + " pizza");
}

TEST_F(ProfileManagement, AnEditThatIsGivenUpOrCannotBeSentIsTakenBack) {
    const ProfilePtr maja = device.Seat("Maja");
    Open();
    for (const char* way : {"Editor/Close", "Editor/Overlay", ""}) {
        Tap("Maja/edit");
        device.Type("Editor/Name", "Oops");
        *way ? Tap(way) : device.PressKey(Key::Escape);
        device.RunFor(0.3f);
        EXPECT_FALSE(device.Sees("Editor")) << way;
    }
    for (const auto& [failure, message] :
         {std::pair{kNoNetwork, "Can’t connect right now. Check the internet connection, then try again."},
          {kBroken, "Something went wrong. Please try again."}}) {
        device.cloud["Maja"] = failure;
        Rename("Oops");
        device.RunFor(0.5f);
        EXPECT_EQ(device.TextOf("ChoiceDialog/Message"), message);
        EXPECT_FALSE(Waits());
        // The profile object itself has its old name back, not just the row, while the message is
        // still open.
        EXPECT_EQ(maja->Nickname(), "Maja");
        Tap("ChoiceDialog/Ok");
    }
    EXPECT_THAT(device.Rows(), ElementsAre("Maja"));
    // Nothing of it comes up later.
    device.cloud.clear();
    // A new try with a working cloud sends whatever the profile holds. Had the failed edit left a
    // trace, Oops would go out here.
    device.Await(device.profiles.Synchronize(maja, {}));
    EXPECT_EQ(device.sent["Maja"], "Maja panda");
}

TEST_F(ProfileManagement, ARemovalIsAskedForAndTakesASecond) {
    device.Seat("Maja");
    device.Seat("Noah");
    Open();
    Tap("Maja/delete");
    EXPECT_EQ(device.TextOf("ChoiceDialog/Message"), "Remove the profile of Maja from this device?");
    Tap("ChoiceDialog/Cancel");
    device.RunFor(1);
    EXPECT_EQ(device.Names(), "Maja Noah ");

    Tap("Maja/delete");
    device.Tap("ChoiceDialog/Ok");
    // Caught in between: Maja has left the store, but Busy stays up for a while, at most 1.2 s
    // more.
    ASSERT_TRUE(device.RunUntil([&] { return device.Names() == "Noah "; }));
    EXPECT_TRUE(Waits());
    device.RunFor(1.2f);
    EXPECT_FALSE(Waits());
    EXPECT_THAT(device.Rows(), ElementsAre("Noah"));
    ASSERT_TRUE(device.profiles.Current());
    EXPECT_EQ(device.profiles.Current()->Id(), "Noah");
}

TEST_F(ProfileManagement, AnEditorThatAQuickHandOpensOverARemovalChangesNobody) {
    device.Seat("Maja");
    Open();
    device.RunFor(0.35f);
    // The place is taken while the button lies open. The later tap goes to this point, whatever
    // covers it by then.
    const Vector2 edit = Probe::Aim("Maja/edit");
    Tap("Maja/delete");
    device.Tap("ChoiceDialog/Ok");
    device.RunFor(0.25f);
    device.Tap(edit);
    // The rest has a meaning only when the editor is open and its child is already gone, hence the
    // ASSERT.
    ASSERT_TRUE(device.RunUntil([&] { return device.Sees("Editor") && device.Names().empty(); }));
    device.RunFor(1.5f);
    // A removal synchronizes first, so what it sent is cleared before the editor is tried.
    device.sent.clear();
    Tap("Editor/Validate");
    device.RunFor(1);
    EXPECT_FALSE(device.Sees("Editor") || device.Sees("ChoiceDialog"));
    EXPECT_THAT(device.sent, IsEmpty());
}

TEST_F(ProfileManagement, AChildWhoseProgressIsNotOnlineGoesOnlyAfterAWarning) {
    device.Seat("Maja");
    device.cloud["Maja"] = kNoNetwork;
    Open();
    // The refusal comes first because it leaves Maja for the second round. In both rounds the
    // first Ok starts a synchronization, its failure brings a second ChoiceDialog, and the last
    // tap answers that one.
    for (const bool isSure : {false, true}) {
        Tap("Maja/delete");
        Tap("ChoiceDialog/Ok");
        device.RunFor(1);
        EXPECT_THAT(device.TextOf("ChoiceDialog/Message"), testing::HasSubstr("that progress is gone"));
        Tap(isSure ? "ChoiceDialog/Ok" : "ChoiceDialog/Cancel");
        device.RunFor(1.5f);
        EXPECT_EQ(device.Names(), isSure ? "" : "Maja ");
        EXPECT_FALSE(Waits());
    }
    EXPECT_TRUE(device.Sees("ProfileManagement/Empty/Words"));
}

TEST_F(ProfileManagement, TheCloudOfARowFollowsItsChild) {
    const ProfilePtr maja = device.Seat("Maja");
    Open();
    EXPECT_EQ(CloudOf("Maja"), "SyncSynchronized");
    device.cloud["Maja"] = kNoNetwork;
    Tap("Maja/synchronize");
    EXPECT_EQ(CloudOf("Maja"), "SyncFaulted");
    device.cloud.clear();
    // The task is kept and not awaited yet, so that the row can be seen while it runs: the sign of
    // the old failure must go at once, not stay until the result is in.
    const Task<ProfilePtr> nextTry = device.profiles.Synchronize(maja, {});
    device.RunFrames(2);
    EXPECT_EQ(CloudOf("Maja"), "SyncNone") << "An alarm while there is hope";
    device.Await(nextTry);
    device.RunFrames(2);
    EXPECT_EQ(CloudOf("Maja"), "SyncSynchronized");
}

TEST_F(ProfileManagement, ANewProfileGetsAPictureAndStaysOnThisDevice) {
    Open();
    Tap("Create");
    EXPECT_FALSE(device.Find("Creator/Validate").GetComponent<Button>()->IsInteractable());
    // The name is asked for at once.
    device.TestBench::Type(" Guest ");
    device.PressKey(Key::Return);
    device.RunFor(0.5f);
    EXPECT_THAT(device.Rows(), ElementsAre("Guest"));
    const ProfilePtr guest = device.profiles.Profiles().front();
    EXPECT_THAT(guest->Id(), testing::SizeIs(36));
    EXPECT_NE(GetAvatar(*guest), "");
    EXPECT_FALSE(IsOnline(*guest));
    EXPECT_FALSE(device.Sees("synchronize"));
}

TEST(ProfileManagementRoom, AFullListTakesNobodyUntilSomebodyLeaves) {
    // One is the number of profiles that fit, so Maja fills the device.
    TeacherDevice device(1);
    device.Seat("Maja");
    device.Open("ProfileManagement");
    const auto canAdd = [&](const char* button) {
        return device.Find(button).GetComponent<Button>()->IsInteractable();
    };
    EXPECT_FALSE(canAdd("Create") || canAdd("Panel/Actions/Import"));
    device.Tap("Maja/delete");
    device.RunFor(0.5f);
    device.Tap("ChoiceDialog/Ok");
    device.RunFor(2);
    EXPECT_TRUE(canAdd("Create") && canAdd("Panel/Actions/Import"));
}

TEST_F(ProfileManagement, EscapeClosesOneThingAtATimeAndThenLeaves) {
    device.Seat("Maja");
    Open();
    const auto escape = [&] {
        device.PressKey(Key::Escape);
        device.RunFor(0.5f);
    };
    // The last Escape goes to a scene of this name, so one has to exist.
    const SceneEntry mainMenu{"MainMenu", [](Scene&) {}};
    for (const auto& [button, dialog] : {std::pair{"Maja/delete", "ChoiceDialog"},
                                         {"Maja/edit", "Editor"},
                                         {"Create", "Creator"},
                                         {"Panel/Actions/Import", "ImportView"}}) {
        Tap(button);
        ASSERT_TRUE(device.Sees(dialog)) << dialog;
        escape();
        EXPECT_FALSE(device.Sees(dialog)) << dialog;
        EXPECT_TRUE(Scenes::Find("ProfileManagement")) << dialog;
    }
    escape();
    EXPECT_TRUE(Scenes::Find("MainMenu"));
}

TEST_F(ProfileManagement, TenFastTapsActOnce) {
    device.Seat("Maja");
    device.Seat("Noah");
    const SceneEntry mainMenu{"MainMenu", [](Scene&) {}};
    // Finds the place once and taps there ten times. What the first tap opens or closes may put
    // something else under the finger, and the other nine must not press it.
    const auto drum = [&](std::string_view path) {
        device.RunFor(0.5f);
        const Vector2 place = device.PlaceOf(path);
        for (int tap = 0; tap < 10; ++tap) device.Tap(place);
        device.RunFor(0.5f);
    };
    Open();
    drum("Maja/edit");
    EXPECT_TRUE(device.Sees("Editor"));
    drum("Editor/Close");
    EXPECT_FALSE(device.Sees("Editor") || device.Sees("ChoiceDialog"));
    drum("Maja/delete");
    drum("ChoiceDialog/Ok");
    device.RunFor(2);
    EXPECT_EQ(device.Names(), "Noah ");
    EXPECT_FALSE(device.Sees("ChoiceDialog") || device.Sees("Editor"));
    drum("Create");
    EXPECT_TRUE(device.Sees("Creator"));
    device.Type("Creator/Name", "Guest");
    drum("Creator/Validate");
    EXPECT_EQ(device.Names(), "Noah Guest ");
    drum("Back");
    EXPECT_TRUE(Scenes::Find("MainMenu"));
    // One pair for the whole test: ten taps on Back led to one departure.
    EXPECT_EQ(device.covers, "cover uncover ");
}

// At any frame of any of its waits. The cloud may never answer.
TEST_F(ProfileManagement, ItsSceneMayGoAtAnyTime) {
    const SceneEntry elsewhere{"Elsewhere", [](Scene&) {}};
    device.Seat("Noah");
    const ProfilePtr maja = device.Seat("Maja");
    for (const auto& [button, answer] :
         {std::pair{"Maja/edit", "Editor/Validate"}, {"Maja/delete", "ChoiceDialog/Ok"}}) {
        for (const std::exception_ptr& failure : {kSilence, kNoNetwork}) {
            for (const float seconds : {0.0f, 0.02f, 0.1f, 0.2f, 0.35f, 0.6f}) {
                // Opening goes undisturbed: the failure of the round before is cleared here, and
                // the new one is planted after the dialog is up.
                device.cloud.clear();
                Open();
                Tap(button);
                if (device.Sees("Editor")) device.Type("Editor/Name", "Oops");
                device.cloud["Maja"] = failure;
                device.RunFor(0.35f);
                // Counted from here, the scene goes 0 to 0.6 s into the work. With two buttons,
                // two failures and six moments that makes 24 rounds.
                device.Tap(answer);
                device.RunFor(seconds);
                device.Open("Elsewhere");
                device.RunFor(1.5f);
                // The nickname, then the names on the device. Maja has her old name and is still
                // there, although the scene that began the edit or the removal is gone.
                EXPECT_EQ(maja->Nickname() + " " + device.Names(), "Maja Noah Maja ") << answer << " " << seconds;
                EXPECT_FALSE(Waits()) << answer << " " << seconds;
            }
        }
    }
}

}  // namespace
