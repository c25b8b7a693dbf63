/*
 * Drives problem reports from a button or a deep link through dialogs to a recording reporter, and
 * checks which analytics notes follow from changes of login, profiles and scenes. The first
 * fixture puts its own reporter and storage into the container of a stage, so taps reach the bound
 * view controller and its dialogs, and the recorded messages show what was sent. The second
 * fixture works without that stage: it changes a fake login, the profile list and the sessions
 * directly, then compares the report facts or the notes taken since the last look.
 */
#include <gmock/gmock.h>

#include "accounts/accessibility/AccessibilityManager.h"
#include "accounts/dialogs/IUserDialogManager.h"
#include "accounts/reporting/AnalyticsManager.h"
#include "accounts/reporting/DiagnosticsInstallers.h"
#include "accounts/reporting/DiagnosticsReporterMonoCommand.h"
#include "accounts/reporting/DiagnosticsReporterViewController.h"
#include "accounts/support/FakeUser.h"
#include "accounts/support/PlayedProfile.h"
#include "accounts/support/SchoolStage.h"
#include "accounts/teacher/TeacherModeViewController.h"
#include "engine/canvas/Probe.h"
#include "engine/support/FakeDevice.h"
#include "framework/kit/Kit.h"
#include "framework/links/DeepLinkManager.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"

// What the app tells its makers.
namespace {

using namespace accounts;
using namespace engine;
using namespace framework::kit;
using framework::DiagnosticsReporterException;
using framework::DiagnosticsReporterNetworkException;
using testing::ElementsAre;
using testing::IsEmpty;

// Records a message before it decides on the outcome, so a report that fails is recorded as well.
struct Reporter : framework::IDiagnosticsReporter {
    Task<> Report(std::string message, CancellationToken, Progress) override {
        messages.push_back(message);
        return failure ? FailedTask(failure) : CompletedTask();
    }

    std::vector<std::string> messages;
    // Null means that the next report succeeds; otherwise the returned task fails with this
    // exception.
    std::exception_ptr failure;
};

class ProblemReport : public testing::Test {
protected:
    // The reporter and the store are borrowed, so the fixture keeps ownership and can read the
    // messages while the container uses them.
    void Bind(Container& container) {
        container.BindBorrowed<framework::IDiagnosticsReporter>(reporter);
        container.BindBorrowed<framework::IFullDataStorage>(store);
        container.BindInstance(std::make_shared<TeacherMode::Settings>());
        container.Bind<TeacherMode>();
        container.Bind<TeacherModeViewController>();
        DiagnosticsReporterViewControllerInstaller().InstallBindings(container);
        DiagnosticsReporterDeepLinkInstaller().InstallBindings(container);
    }

    // What the dialog says, which is then answered.
    std::string Answer(const char* button) {
        // A dialog gets 0.3 seconds to appear. If none has come by then, the result is an empty
        // string, which the tests use to show that nothing was asked.
        stage.RunFor(0.3f);
        if (!stage.Sees("ChoiceDialog")) return "";
        // The text has to be read before the tap, because the answer closes the dialog.
        const std::string message = stage.TextOf("ChoiceDialog/Message");
        stage.Tap(std::string("ChoiceDialog/") + button);
        // Long enough for this dialog to go, so that a second call reads the one that follows it.
        stage.RunFor(0.6f);
        return message;
    }

    framework::JsonUtilitySerializor serializer;
    framework::FileBaseStorageWithId store{serializer, "app.json", "app"};
    Reporter reporter;
    // Declared after the store and the reporter, so it is built after them and destroyed before
    // them, while its container still borrows both.
    test::SchoolStage stage{{Layer("About", depth::kHostScreen,
                                   {
                                       Column("Buttons", {},
                                              {PaperButton("Open").With<DiagnosticsReporterMonoCommand>(),
                                               PaperButton("Adults").With<DiagnosticsReporterMonoCommand>(true)}),
                                   })},
                            [this](Container& container) { Bind(container); }};
};

TEST_F(ProblemReport, IsSentAfterAYesAndTheUserHearsHowThatWent) {
    stage.Tap("Open");
    EXPECT_THAT(Answer("Cancel"), testing::StartsWith("Send us a report?"));
    EXPECT_THAT(reporter.messages, IsEmpty());

    // A null exception stands for success. A network exception gets advice about the connection,
    // any other reporter exception the general apology, here shown with status 500.
    const std::pair<std::exception_ptr, const char*> cases[] = {
        {nullptr, "Thank you. The report has been sent."},
        {AsExceptionPtr(DiagnosticsReporterNetworkException(0, "", {})),
         "Can’t connect right now. Check the internet connection, then try again."},
        {AsExceptionPtr(DiagnosticsReporterException(500, "", {})), "Something went wrong. Please try again."},
    };
    for (const auto& [failure, outcome] : cases) {
        reporter.failure = failure;
        stage.Tap("Open");
        // The first answer agrees to the question, and the next one reads and closes the dialog
        // with the outcome.
        Answer("Ok");
        EXPECT_EQ(Answer("Ok"), outcome);
    }
    EXPECT_THAT(reporter.messages, testing::Each("Sent from SchoolStage"));
}

TEST_F(ProblemReport, ManyFastTapsAskOnce) {
    // Taken once before the first tap, so all ten taps hit the same point, whatever has opened
    // over the button meanwhile.
    const Vector2 button = Probe::Find("Open").Pen().Bounds().Center();
    for (int taps = 0; taps < 10; ++taps) stage.Tap(button);
    EXPECT_EQ(stage.Get<IUserDialogManager>().RequestCount(), 1);
}

TEST_F(ProblemReport, ALinkSendsItUnaskedAndTheTeacherCodeGuardsIt) {
    // This button was built with the argument true. While teacher mode is off it does not bring up
    // the question, so the answer is empty; once the mode is on, the question comes.
    stage.Tap("Adults");
    EXPECT_EQ(Answer("Ok"), "");
    stage.Get<TeacherMode>().SetActive(true);
    stage.Tap("Adults");
    EXPECT_NE(Answer("Cancel"), "");
    EXPECT_THAT(reporter.messages, IsEmpty());

    // The link skips the question: the message is there before a frame has run, and the first
    // dialog to appear is already the thanks.
    stage.Get<framework::DeepLinkManager>().SimulateDeepLink("duzavur://diagnostics");
    EXPECT_THAT(reporter.messages, ElementsAre("Send report from deep link"));
    EXPECT_EQ(Answer("Ok"), "Thank you. The report has been sent.");
}

TEST_F(ProblemReport, ThanksAreSaidInTheNextSceneIfThisOneGoes) {
    // Made outside the container of the stage, so loading the scene again does not destroy it
    // while it still has something to say.
    DiagnosticsReporterViewController outlivesScenes(reporter);
    outlivesScenes.SendReport("", DiagnosticsReporterViewController::Confirmation::Skipped);
    stage.RunFor(0.3f);
    EXPECT_TRUE(stage.Sees("ChoiceDialog"));
    // The thanks are on screen but not yet answered when their scene is replaced. They have to
    // appear again in the new one, and after that answer no further dialog may follow.
    Scenes::Load("SchoolStage");
    EXPECT_EQ(Answer("Ok"), "Thank you. The report has been sent.");
    EXPECT_EQ(Answer("Ok"), "");
}

struct People : testing::Test, test::PlayedProfile {
    test::TestBench bench;
    test::FakeLogin login;
    test::FakeUserType kind;
};

TEST_F(People, AReportBeginsWithWhoIsThereAndWhoPlays) {
    test::FakeDevice device;
    // Built once and asked twice, so the second result shows that login and sessions are read at
    // the time of the call.
    const accounts::DiagnosticsFolderReportBuilder builder({}, device, login, kind, sessions);
    const auto facts = [&] {
        const auto all = builder.GetMetadata();
        // Pins the order of the facts: user, user type and player come first, then the entry
        // called version.
        EXPECT_EQ(all.at(3).first, "version");
        return all[0].second + " " + all[1].second + " " + all[2].second;
    };
    EXPECT_EQ(facts(), "none Teacher none");
    login.user = std::make_shared<backend::UserTeacherInfo>("eve");
    // Setting the session up is enough to make ada the player; it need not be started.
    sessions.TryGet(*ada)->Setup();
    EXPECT_EQ(facts(), "eve Teacher ada");
}

TEST_F(People, AnalyticsHearOfUsersProfilesAndTheListedScenes) {
    // Both scenes can be loaded, but the manager is told to listen for Menu alone.
    const SceneEntry menu{"Menu", [](Scene&) {}}, level{"Level", [](Scene&) {}};
    Reporter reporter;
    DiagnosticsReporterViewController diagnostics(reporter);
    AccessibilityManager accessibility(ScreenReader::Create(), {.useStub = true});
    test::AnalyticsNotes notes;
    AnalyticsManager manager({.scenes = {"Menu"}}, notes, kind, list, login, accessibility, &diagnostics);
    manager.Initialize();
    // Initializing reports nothing by itself, although ada is already in the list.
    EXPECT_THAT(notes.Take(), IsEmpty());

    login.ChangeTo(std::make_shared<backend::UserTeacherInfo>("eve"));
    EXPECT_THAT(notes.Take(), ElementsAre("user id=eve", "user user_type=Teacher"));
    const auto bob = std::make_shared<profiles::Profile>("bob", "Bob");
    list.AddAndSelect(bob);
    // The count goes from 1 to 2 and is noted before the event of the addition. The selection
    // follows in the same order, first the user property, then the event.
    EXPECT_THAT(notes.Take(), ElementsAre("user profile_count=2", "Add Profile profile_name=Bob",
                                          "user current_profile_name=Bob", "Select Profile profile_name=Bob"));
    list.Remove(bob);
    EXPECT_THAT(notes.Take(), ElementsAre("user profile_count=1", "Remove Profile profile_name=Bob"));
    for (const char* scene : {"Level", "Menu"}) Scenes::Load(scene);
    bench.RunFrames(2);
    // Two scenes were loaded, yet there is one note, because Level is not in the configured list.
    EXPECT_THAT(notes.Take(), ElementsAre("Load Scene scene_name=Menu"));
    diagnostics.OnSendDiagnosticReport();
    EXPECT_THAT(notes.Take(), ElementsAre("Send Diagnostic Report"));

    manager.Dispose();
    // Before Dispose, a new login and a removed profile both left notes. Now the same kinds of
    // change must leave none.
    login.ChangeTo(nullptr);
    list.Remove(ada);
    EXPECT_THAT(notes.Take(), IsEmpty());
}

}  // namespace
