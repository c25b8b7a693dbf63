#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/app/Application.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/os/Links.h"
#include "engine/os/Zip.h"
#include "engine/support/FakeDevice.h"
#include "engine/support/TestBench.h"
#include "engine/support/Thrown.h"
#include "framework/diagnostics/DiagnosticsReporter.h"
#include "framework/links/DeepLinkManager.h"
#include "standin/StandIn.h"
#include "standin/StudioStandIns.h"

namespace {

using namespace engine;
using namespace framework;
using namespace testing;
using standin::Fault;

struct Login : IAuthenticator {
    bool CanAuthenticate() const override { return isIn; }
    void AuthenticateRequestHeaders(WebHeaders& headers) const override { headers.Add("Authorization", "Bearer hush"); }

    bool isIn = false;
};

struct Diagnostics : Test {
    Diagnostics() { bench.Serve(std::ref(world)); }

    void Report() { bench.Await(reporter.Report("It broke", {})); }

    standin::StandIn world;
    standin::DiagnosticsStandIn& service = world.Add<standin::DiagnosticsStandIn>();
    test::TestBench bench;
    test::FakeDevice device;
    DiagnosticsFolderReportBuilder builder{{}, device};
    DiagnosticsReporter reporter{{"http://studio.test/diagnostics"}, builder};
};

TEST_F(Diagnostics, TheArchiveHoldsTheSavedDataAndNoSecretAndUnzipAcceptsIt) {
    const std::filesystem::path data = Folders::PersistentData();
    Files::WriteSafely(data / "data" / "debugger.log", "all is well");
    Files::WriteSafely(data / "top.json", "{}");
    for (const auto& secret : {data / ".secrets", data / ".hidden" / "token", data / "diagnosticsreport.zip",
                               Folders::Config() / "deployment.json", Folders::Cache() / "film"}) {
        Files::WriteSafely(secret, "hush");
    }
    std::filesystem::create_symlink(data / ".secrets", data / "shortcut");
    std::filesystem::create_directory_symlink(data, data / "circle");

    Report();
    const WebBody::Part file = service.Reports().at(0).at(0);
    EXPECT_EQ(file.fileName, "DiagnosticsReport.zip");
    EXPECT_THAT(Zip::Unpack(file.bytes),
                ElementsAre(Zip::Entry{"top.json", "{}"}, Zip::Entry{"data/debugger.log", "all is well"}));
    Files::WriteSafely(data / "sent.zip", file.bytes);
    EXPECT_EQ(std::system(("unzip -tqq '" + (data / "sent.zip").string() + "'").c_str()), 0);
}

TEST_F(Diagnostics, AMissingFolderIsAnEmptyArchive) {
    EXPECT_THAT(Zip::Unpack(DiagnosticsFolderReportBuilder({"logs"}, device).GetData().bytes), IsEmpty());
}

TEST_F(Diagnostics, TheFormHasMessageAndFactsAndNamesOnlyAUserWhoIsLoggedIn) {
    Login login;
    reporter.SetAuthenticator(&login);
    Report();
    login.isIn = true;
    float progress = 0;
    bench.Await(reporter.Report("Again", {}, [&](float fraction) { progress = fraction; }));
    EXPECT_EQ(progress, 1);
    EXPECT_EQ(bench.Requests().at(0).headers.Find("Authorization"), std::nullopt);
    EXPECT_EQ(bench.Requests().at(1).headers.Find("Authorization"), "Bearer hush");

    std::vector<std::string> fields;
    for (const WebBody::Part& part : service.Reports().at(0)) fields.push_back(part.name + "=" + part.bytes);
    ASSERT_EQ(fields.size(), 16);
    EXPECT_THAT(std::vector(fields.begin() + 1, fields.begin() + 8),
                ElementsAre("message=It broke", StartsWith("version=0."), "isEditor=False", "buildProductId=duzavur",
                            "bundleId=com.corvane.duzavur", "os=Paper 1.0", "deviceModel=Slate"));
}

TEST_F(Diagnostics, ARefusalALostNetworkAndACancelAreToldApart) {
    world.Spoil({.status = 404});
    EXPECT_EQ(test::Thrown<DiagnosticsReporterException>([&] { Report(); }).StatusCode, 404);
    world.Spoil({.kind = Fault::Kind::Gone});
    EXPECT_THAT([&] { Report(); }, ThrowsMessage<DiagnosticsReporterNetworkException>(StartsWith("Network Error: ")));
    CancellationSource source;
    const Task<> report = reporter.Report("Never mind", source.Token());
    source.Cancel();
    EXPECT_THROW(bench.Await(report), OperationCancelled);
}

struct Ear : IDeepLinkListener {
    void OnDeepLinkActivated(const std::string& uri) override { heard.push_back(uri); }

    std::vector<std::string> heard;
};

TEST(DeepLinks, ListenersHearWholeLinksAndTheLogHearsNoParameter) {
    const test::TestBench bench;
    Links::SetLaunchLink("duzavur://login?code=hush");
    Ear first, second;
    DeepLinkManager manager({&first});
    manager.Initialize();
    manager.AddListener(second);
    Application::LinkOpened()("duzavur://diagnostics#hush");
    manager.RemoveListener(first);
    manager.SimulateDeepLink("duzavur://last");

    EXPECT_THAT(first.heard, ElementsAre("duzavur://login?code=hush", "duzavur://diagnostics#hush"));
    EXPECT_THAT(second.heard, ElementsAre("duzavur://diagnostics#hush", "duzavur://last"));
    EXPECT_THAT(bench.Logs(), Contains(Field(&LogEntry::message, "===> Deep link activated: url duzavur://login")));
    EXPECT_THAT(bench.Logs(), Each(Field(&LogEntry::message, Not(HasSubstr("hush")))));
}

}  // namespace
