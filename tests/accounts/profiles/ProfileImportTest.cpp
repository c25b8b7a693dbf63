/*
 * Plays the import of students on a simulated teacher device, from the tap on the import button to
 * the names that end up in the profile list. The fixture puts two classes into the school, the
 * tests choose rows and run time forward with RunFor, and what they expect depends on how much
 * time has passed by then. Failures are planted beforehand, in device.cloud for one student or in
 * device.school for the class list. The same fixture serves both import modes through the test
 * parameter.
 */
#include <gmock/gmock.h>

#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/support/TeacherDevice.h"
#include "backend/http/BackendErrors.h"
#include "engine/app/Application.h"
#include "profiles/cloud/CloudStorageErrors.h"

namespace {

using namespace accounts;
using namespace engine;
using backend::GroupInfo;
using backend::UserStudentInfo;
using test::TeacherDevice;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr char kNoConnection[] = "Can’t connect right now. Check the internet connection, then try again.";

// Each name is passed for both arguments, so a name that stands in two classes is the same student
// twice, as Ida is in 3B and 3A.
GroupInfo Class(const std::string& name, const std::vector<std::string>& students) {
    GroupInfo group{.id = "id of " + name, .name = name, .code = "K7M2P"};
    for (const std::string& student : students) group.profiles.emplace_back(student, student);
    return group;
}

class ProfileImport : public testing::TestWithParam<ProfileImportMode> {
protected:
    ProfileImport() {
        device.school.classes = {Class("3B", {"Noah", "Ida"}), Class("3A", {"Åse", "Ida", "Zoe", "Bo"})};
    }

    void Open() {
        device.Open("ProfileManagement");
        Tap("Panel/Actions/Import");
        device.RunFor(0.5f);
    }
    void Tap(std::string_view path) {
        device.RunFor(0.35f);
        device.Tap(path);
        device.RunFor(0.35f);
    }
    // Lists the rows of the open tab and marks a ticked one with a star. The view is used
    // unchecked, so it must be on the screen.
    std::vector<std::string> Students() const {
        std::vector<std::string> names;
        for (const auto* row : Scenes::FindComponent<ProfileImportView>()->ProfileItems()) {
            names.push_back(row->Profile().name + (row->Selected() ? "*" : ""));
        }
        return names;
    }
    bool CanImport() const { return device.Find("Foot/Import").GetComponent<Button>()->IsInteractable(); }

    TeacherDevice device{100, GetParam()};
};

// Two names for one fixture, because a suite is instantiated as a whole: this way a test runs in
// just one of the modes.
class ImportOne : public ProfileImport {};
class ImportMany : public ProfileImport {};
INSTANTIATE_TEST_SUITE_P(, ImportOne, testing::Values(ProfileImportMode::Single));
INSTANTIATE_TEST_SUITE_P(, ImportMany, testing::Values(ProfileImportMode::Multiple));

TEST_P(ImportOne, TheButtonOfARowBringsThatStudent) {
    device.Seat("Zoe");
    Open();
    EXPECT_THAT(Students(), ElementsAre("Åse", "Bo", "Ida", "Zoe"));
    device.Tap("Ida/import");
    device.RunFor(0.4f);
    EXPECT_FALSE(device.Sees("ImportView"));
    EXPECT_TRUE(device.Sees("Busy"));
    device.RunFor(1.2f);
    EXPECT_FALSE(device.Sees("Busy"));
    EXPECT_EQ(device.Names(), "Zoe Ida ");
    // Ida was picked from the list of 3A, yet her first group is 3B, the first class of the school
    // that has her.
    EXPECT_EQ(GetGroups(*device.profiles.Get("Ida")).front().id, "id of 3B");
    EXPECT_THAT(device.Rows(), ElementsAre("Ida", "Zoe"));
    EXPECT_THAT(device.analytics->Take(), ElementsAre("Import Profile"));
    EXPECT_NE(GetAvatar(*device.profiles.Get("Ida")), "");
    EXPECT_EQ(GetCultureName(*device.profiles.Get("Ida")), "en-US");
}

TEST_P(ImportMany, AChoiceOutlastsAChangeOfTab) {
    device.Seat("Zoe");
    Open();
    EXPECT_FALSE(CanImport()) << "Zoe is here already";
    Tap("ImportView/Ida");
    EXPECT_TRUE(CanImport());
    Tap("ToggleGroup/3A");
    // Zoe bears a star for being on the device already, which alone doesn't enable the button.
    EXPECT_THAT(Students(), ElementsAre("Åse", "Bo", "Ida*", "Zoe*"));
    Tap("ImportView/Bo");
    Tap("ImportView/Zoe");
    Tap("ToggleGroup/3B");
    EXPECT_THAT(Students(), ElementsAre("Ida*", "Noah"));
    Tap("Foot/Import");
    device.RunFor(2);
    // The tap on Zoe brought no second Zoe, and Bo comes before Ida though she was ticked first.
    EXPECT_EQ(device.Names(), "Zoe Bo Ida ");
}

TEST_P(ImportMany, OneFailureIsToldAndTheOthersStillCome) {
    device.cloud["Ida"] = AsExceptionPtr(profiles::CloudStorageNetworkException("no line"));
    Open();
    Tap("ToggleGroup/3A");
    for (const char* name : {"Åse", "Ida", "Zoe"}) Tap(std::string("ImportView/") + name);
    Tap("Foot/Import");
    device.RunFor(1);
    // The students are fetched one after the other: Åse has arrived, Ida's failure holds up the
    // rest, and Zoe comes after Ok.
    EXPECT_EQ(device.TextOf("ChoiceDialog/Message"), kNoConnection);
    EXPECT_THAT(device.Rows(), ElementsAre("Åse"));
    Tap("ChoiceDialog/Ok");
    device.RunFor(2);
    EXPECT_EQ(device.Names(), "Åse Zoe ");
    EXPECT_FALSE(device.Sees("ChoiceDialog") || device.Sees("Busy"));
    EXPECT_THAT(device.analytics->Take(), ElementsAre("Import Profile"));
}

TEST_P(ImportMany, ClassesThatCannotBeReadCloseItWithAWord) {
    for (const auto& [failure, message] :
         {std::pair{AsExceptionPtr(backend::BackendNetworkException("no line")), kNoConnection},
          {AsExceptionPtr(backend::BackendException(HttpStatusCode::InternalServerError, "broken")),
           "Something went wrong. Please try again."}}) {
        device.school.failure = failure;
        Open();
        EXPECT_FALSE(device.Sees("ImportView"));
        EXPECT_EQ(device.TextOf("ChoiceDialog/Message"), message);
        Tap("ChoiceDialog/Ok");
    }
    // It can be opened again.
    device.school.failure = {};
    // Without Open the scene is still the one in which the loading failed, so its button must have
    // stayed usable.
    Tap("Panel/Actions/Import");
    EXPECT_THAT(Students(), testing::SizeIs(4));
}

TEST_P(ImportMany, WithoutStudentsItSaysSo) {
    device.school.classes = {Class("3A", {})};
    Open();
    EXPECT_EQ(device.TextOf("ImportView/Empty/Words"), "No students in your classes yet");
    EXPECT_THAT(Students(), IsEmpty());
    EXPECT_FALSE(CanImport());
}

// The teacher has been to the website.
TEST_P(ImportMany, ItReadsTheClassesAnewWhenTheAppComesBackAndKeepsTheChoice) {
    Open();
    Tap("ToggleGroup/3B");
    Tap("ImportView/Ida");
    Tap("Foot/Link");
    Application::FocusChanged()(false);
    device.school.classes.front().profiles.emplace_back("Lea", "Lea");
    device.school.seconds = 2;
    Application::FocusChanged()(true);
    device.RunFor(0.5f);
    EXPECT_TRUE(device.Sees("ImportView/Waiting"));
    // And again, while they load.
    device.school.seconds = 0.1f;
    // The answer to the second request is due 2 s after the focus came back, the one to this third
    // request after 0.1 s. It overtakes the second, and the 3 s below run past the moment when the
    // older list could still replace the newer one.
    Application::PauseChanged()(false);
    device.RunFor(0.5f);
    EXPECT_THAT(Students(), ElementsAre("Ida*", "Lea", "Noah"));
    EXPECT_FALSE(device.Sees("ImportView/Waiting"));
    device.RunFor(3);
    EXPECT_EQ(device.school.requests, 3);
    EXPECT_THAT(Students(), ElementsAre("Ida*", "Lea", "Noah"));
}

TEST_P(ImportMany, ItsSceneMayGoAtAnyTime) {
    const SceneEntry elsewhere{"Elsewhere", [](Scene&) {}};
    for (const float seconds : {0.0f, 0.1f, 0.25f, 0.35f, 0.6f, 1.0f}) {
        device.Open("ProfileManagement");
        device.Tap("Panel/Actions/Import");
        device.RunFor(seconds);
        device.Open("Elsewhere");

        Open();
        Tap("ToggleGroup/3A");
        for (const char* name : {"Åse", "Bo", "Zoe"}) Tap(std::string("ImportView/") + name);
        // Not the fixture's Tap, whose extra 0.35 s would shift the moment at which the scene
        // goes.
        device.Tap("Foot/Import");
        device.RunFor(seconds);
        device.Open("Elsewhere");
        device.RunFor(1);
        EXPECT_FALSE(device.Sees("Busy")) << seconds;
        // Those who did get in would be on the device already in the next round.
        device.profiles.Clear();
    }
}

}  // namespace
