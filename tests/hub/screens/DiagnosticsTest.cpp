// How a parent hears about a report, and what the report says of the family.

#include <gmock/gmock.h>

#include "engine/support/FakeDevice.h"
#include "framework/core/Commands.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/UICompatibilityManager.h"
#include "hub/login/LoginAccessControllerStub.h"
#include "hub/screens/diagnostics/DiagnosticsFolderReportBuilder.h"
#include "hub/screens/diagnostics/DiagnosticsManager.h"
#include "hub/support/Children.h"
#include "hub/support/HubBench.h"

namespace {

using namespace engine;
using namespace hub;
using framework::DiagnosticsReporterException;
using framework::DiagnosticsReporterNetworkException;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

struct Reporter : framework::IDiagnosticsReporter {
    Task<> Report(std::string message, CancellationToken, Progress) override {
        messages.push_back(message);
        answer = {};
        return answer.GetTask();
    }

    std::vector<std::string> messages;
    TaskCompletionSource<> answer;
};

class DiagnosticsTest : public testing::Test {
protected:
    DiagnosticsTest() {
        bench.Manager().Spinner = SceneObject::Create("Busy").AddComponent<framework::SpinnerView>();
        reports.OnSendDiagnosticReport.Add(bench, [this] { ++sent; });
    }
    bool IsModal() { return !bench.Manager().UICompatibilityManager->Sources().empty(); }
    bool IsBusy() { return bench.Manager().Spinner->Visible(); }

    test::HubBench bench;
    Reporter reporter;
    DiagnosticsManager reports{reporter};
    int sent = 0;
};

TEST_F(DiagnosticsTest, TheParentHearsHowItWent) {
    struct Row {
        std::exception_ptr failure;
        std::string title;
        std::string message;
        std::size_t errors;
    };
    const Row rows[] = {
        {nullptr, "Report a problem", "Thank you. The report has been sent.", 0},
        {AsExceptionPtr(DiagnosticsReporterNetworkException(0, "unreachable", nullptr)), "Something went wrong",
         "No internet connection", 0},
        {AsExceptionPtr(DiagnosticsReporterException(500, "full", nullptr)), "Something went wrong",
         "This didn’t work. Please try again in a moment.\nframework::DiagnosticsReporterException : full", 1},
    };
    for (const Row& row : rows) {
        const Task<> report = reports.SendReport("Help", true, {});
        EXPECT_TRUE(IsModal() && IsBusy());
        row.failure ? reporter.answer.SetError(row.failure) : reporter.answer.SetResult();
        EXPECT_FALSE(IsBusy());
        EXPECT_EQ(bench.parent.Question().Text("title"), row.title);
        EXPECT_EQ(bench.parent.Question().Text("message"), row.message);
        EXPECT_FALSE(bench.parent.Question().Has("cancel"));
        EXPECT_TRUE(IsModal());
        bench.parent.Answer(true);
        EXPECT_TRUE(report.IsDone());
        EXPECT_FALSE(IsModal());
        EXPECT_EQ(bench.TakeErrors().size(), row.errors);
    }
    EXPECT_EQ(sent, 1);
    EXPECT_THAT(reporter.messages, ElementsAre("Help", "Help", "Help"));
}

TEST_F(DiagnosticsTest, AReportMayBeDeclined) {
    for (const bool isWanted : {false, true}) {
        const Task<> report = reports.SendReportWithUserDialog("Help", true, {});
        EXPECT_THAT(bench.parent.Question().Text("message"), StartsWith("Send us a report?"));
        EXPECT_THAT(reporter.messages, IsEmpty());
        bench.parent.Answer(isWanted);
        EXPECT_EQ(report.IsDone(), !isWanted);
        EXPECT_EQ(IsModal(), isWanted);
    }
    EXPECT_THAT(reporter.messages, ElementsAre("Help"));
}

TEST_F(DiagnosticsTest, WhoeverCancelsAReportHearsNoMore) {
    CancellationSource wanted;
    const Task<> report = reports.SendReport("Help", false, wanted.Token());
    wanted.Cancel();
    reporter.answer.SetError(AsExceptionPtr(OperationCancelled()));
    EXPECT_EQ(bench.parent.QuestionCount(), 0);
    EXPECT_FALSE(IsModal() || IsBusy());
    EXPECT_TRUE(report.IsDone());
}

// The game would stay paused for good.
TEST_F(DiagnosticsTest, WhereNothingCanBeToldTheGameGoesOnAllTheSame) {
    bench.Manager().UserDialogManager->RemoveProvider(bench.parent);
    const Task<> report = reports.SendReport("Help", false, {});
    reporter.answer.SetError(AsExceptionPtr(DiagnosticsReporterNetworkException(0, "unreachable", nullptr)));
    EXPECT_FALSE(IsModal());
    EXPECT_THROW(report.Result(), ArgumentError);
    const Task<> question = reports.SendReportWithUserDialog("Help", true, {});
    EXPECT_FALSE(IsModal());
    EXPECT_THROW(question.Result(), ArgumentError);
}

TEST_F(DiagnosticsTest, AReportNamesTheFamilyFirst) {
    const test::FakeDevice device;
    const DiagnosticsFolderReportBuilder builder({}, device);
    const auto family = [&] {
        std::string facts;
        const auto all = builder.GetMetadata();
        for (int i = 0; i < 4; ++i) facts += all[i].first + "=" + all[i].second + " ";
        EXPECT_EQ(all[4].first, "version");
        return facts;
    };
    EXPECT_EQ(family(), "userId=none username=none profileId=auto backendEnv=stub ");

    const auto login = std::make_shared<LoginAccessControllerStub>(nullptr, *bench.Manager().Session);
    login->userId = "parent-noor";
    bench.Manager().LoginAccessController = login;
    bench.Manager().Session->Data.userData = UserData{User{.username = "noor"}};
    test::Children children({"Ada"});
    bench.Manager().ProfileManager = std::shared_ptr<profiles::ISyncProfileManager>(&children.list, [](auto*) {});
    children.list.SetCurrent(children.list.Profiles().front());
    EXPECT_EQ(family(),
              "userId=parent-noor username=noor profileId=" + children.list.Current()->Id() + " backendEnv=stub ");
    bench.Manager().ProfileManager.reset();
}

}  // namespace
