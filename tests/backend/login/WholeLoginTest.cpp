// The real clients together, set up by the stand-in's own deployment file.

#include <gmock/gmock.h>

#include <cstdlib>
#include <set>

#include "backend/http/BackendErrors.h"
#include "backend/login/BackendSettings.h"
#include "backend/support/LoginDevice.h"
#include "engine/core/Json.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/os/Zip.h"
#include "engine/support/FakeDevice.h"
#include "engine/support/Thrown.h"
#include "framework/analytics/Amplitude.h"
#include "framework/analytics/AnalyticsHelper.h"
#include "framework/diagnostics/DiagnosticsReporter.h"
#include "framework/links/DeepLinkManager.h"
#include "framework/logging/FileLogger.h"
#include "framework/settings/Deployment.h"
#include "standin/AccountStandIn.h"
#include "standin/SchoolStandIn.h"
#include "standin/StandIn.h"
#include "standin/StudioStandIns.h"

namespace {

using namespace backend;
using namespace engine;
using namespace framework;
using namespace std::chrono_literals;
using testing::HasSubstr;
namespace fs = std::filesystem;

constexpr char kMira[] = "student-mira";

class WholeLoginTest : public testing::Test {
protected:
    WholeLoginTest() {
        world.Add<standin::AccountStandIn>();
        world.Add<standin::SchoolStandIn>();
        bench.Serve([this](const WebRequest& request) { return Overhear(request); });
        Start();
        BackendSettings settings = BackendSettings::Load();
        settings.oauthSettings.clientSecret = Secret("client-s3cret");
        device.emplace(bench, settings.oauthSettings, settings.host);
    }

    // Every line goes to the log file, and the analytics say all they do.
    void Start() {
        logging = Log::Received().Subscribe([this](const LogEntry& entry) { logFile.Log(entry); });
        Deployment::Use(world.Deployment("https://stand-in.test"));
        AnalyticsHelper::InitAnalytics(analytics.Key(), "Duzavur");
        AnalyticsHelper::API()->logging = true;
    }
    void Restart() {
        device->Restart();
        Start();
    }

    // The secrets are taken from the wire, so that none can be forgotten.
    WebResponse Overhear(const WebRequest& request) {
        if (request.url.ends_with("/httpapi")) batches += request.body.bytes;
        WebResponse answer = world(request);
        if (!request.url.ends_with("/oauth/token")) return answer;
        // The values are collected in decoded form. HoldsASecret() therefore has to look for the
        // escaped form as well.
        for (const auto& [name, value] : DecodeForm(request.body.bytes)) {
            if (name == "code" || name == "code_verifier" || name == "client_secret") secrets.insert(value);
        }
        for (const char* name : {"access_token", "refresh_token"}) {
            // at() throws if a field is absent, so a test here cannot spoil the token endpoint
            // with an error answer. The faults below are all for "/api/".
            secrets.insert(ParseJson(answer.body).at(name).get<std::string>());
        }
        return answer;
    }

    // The redirect also passes the reader of links, which logs what it gets.
    Task<UserInfoPtr> LogIn() {
        // Returned unfinished, so that the caller decides how long to wait for it.
        const Task<UserInfoPtr> login = device->Session().Login({});
        const std::string redirect = *world({.url = device->pages.back() + "&user=" + kMira}).headers.Find("Location");
        DeepLinkManager({}).SimulateDeepLink(redirect);
        device->Visit(redirect);
        return login;
    }

    void Play() {
        // Set before the events, so that they are sent under the user's id, which the test later
        // looks for in the batches.
        AnalyticsHelper::SetUserID(device->UserId());
        for (int count = 0; count < 5; ++count) AnalyticsHelper::LogEvent("Tap");
        Preferences::SetString("Language", "sv");
        device->Store().Save();
        bench.RunFrames(3);
    }

    // What the studio has received, unpacked.
    std::string SendReport() {
        const test::FakeDevice machine;
        const DiagnosticsFolderReportBuilder builder({}, machine);
        bench.Await(DiagnosticsReporter(DiagnosticsReporter::LoadSettings(), builder).Report("Help", {}));
        const std::string& archive = diagnostics.Reports().back().at(0).bytes;
        const fs::path file = bench.UserFolder() / ".received.zip";
        Files::WriteSafely(file, archive);
        // A second opinion from the system's own unzip, so that an archive only Zip itself can
        // read does not pass. The machine running the test needs that program.
        EXPECT_EQ(std::system(("unzip -tqq '" + file.string() + "'").c_str()), 0);
        std::string content;
        for (const Zip::Entry& entry : Zip::Unpack(archive)) content += entry.name + entry.bytes;
        return content;
    }

    bool HoldsASecret(const std::string& text) const {
        return std::ranges::any_of(secrets, [&](const std::string& secret) {
            // A secret "a+b" would stand in an address as "a%2Bb", so both forms count. An empty
            // secret would be found in every text.
            return text.find(secret) != text.npos || text.find(EscapeUrl(secret)) != text.npos;
        });
    }
    std::set<std::string> PlacesWithASecret() {
        // The report is made first, so that the log lines and files it leaves behind are searched
        // too. It is searched unpacked, as compression would hide a secret in the archive.
        std::map<std::string, std::string> places{{"the report", SendReport()}, {"the batches", batches}};
        for (const LogEntry& entry : bench.Logs()) places["the log"] += entry.message;
        for (const auto& file : fs::recursive_directory_iterator(bench.UserFolder())) {
            // Files are known by name alone, and those of the same name in different folders are
            // joined under one entry.
            if (file.is_regular_file()) places[file.path().filename()] += Files::Read(file);
        }
        std::set<std::string> found;
        for (const auto& [name, text] : places) {
            if (HoldsASecret(text)) found.insert(name);
        }
        return found;
    }

    test::TestBench bench;
    standin::StandIn world;
    // Added by initializers, which run in the order of declaration, so world must stay above these
    // two.
    standin::DiagnosticsStandIn& diagnostics = world.Add<standin::DiagnosticsStandIn>();
    standin::AnalyticsStandIn& analytics = world.Add<standin::AnalyticsStandIn>();
    FileLogger logFile{{Folders::PersistentData() / "data" / "debugger.log"}};
    Subscription logging;
    std::set<std::string> secrets;
    std::string batches;
    std::optional<test::LoginDevice> device;
};

TEST_F(WholeLoginTest, LoginRestartRefreshAndLogoutKeepTheSecretsInTheirOwnFileAndThenNowhere) {
    EXPECT_EQ(bench.Await(LogIn())->UserName(), "Mira");
    bench.RunFor(1);
    Play();
    EXPECT_THAT(PlacesWithASecret(), testing::ElementsAre(".secrets"));

    Restart();
    EXPECT_EQ(device->UserId(), kMira);
    Time::SetUtcNow(Time::UtcNow() + 2h);
    const auto check = [&] { return CheckOrRefreshSession(device->Session(), {}); };
    // All three checks are started before the first is awaited, and they have to share one
    // refresh.
    for (const auto& each : {check(), check(), check()}) EXPECT_EQ(bench.Await(each)->UserName(), "Mira");
    Play();
    EXPECT_THAT(PlacesWithASecret(), testing::ElementsAre(".secrets"));

    // The search has had something to find, and something to look through.
    EXPECT_EQ(secrets.size(), 7u);
    EXPECT_THAT(batches, HasSubstr(kMira));
    const std::string report = SendReport();
    for (const char* packed : {"Deep link activated", "authentication 4", "LoginAccess.Save", "amplitudeQueue"}) {
        EXPECT_THAT(report, HasSubstr(packed));
    }
    EXPECT_THAT(report, testing::Not(HasSubstr(analytics.Key().Reveal())));

    bench.Await(device->Session().Logout({}, false));
    Restart();
    EXPECT_EQ(device->UserId(), "");
    EXPECT_THAT(PlacesWithASecret(), testing::IsEmpty());
    // Holds for the whole run: a single warning or error anywhere in it fails the test.
    for (const LogEntry& entry : bench.Logs()) EXPECT_EQ(entry.type, LogType::Log) << entry.message;
}

TEST_F(WholeLoginTest, AUserBackendThatNeverAnswersFailsTheLoginInTimeAndTheNextOneWorks) {
    // The token request still succeeds and only the question about the user hangs. Tokens have
    // thus been received when the login fails, and they must not stay behind.
    world.Spoil({.kind = standin::Fault::Kind::Stall, .where = "/api/"});

    const auto error = test::Thrown<LoginAccessException>([&] { bench.Await(LogIn(), 11); });

    EXPECT_TRUE(ErrorAs<BackendNetworkException>(error.Inner()));
    EXPECT_EQ(device->UserId(), "");
    EXPECT_THAT(PlacesWithASecret(), testing::IsEmpty());
    // Works without ClearFaults(), because the fault was used up by the first login.
    EXPECT_EQ(bench.Await(LogIn())->Id(), kMira);
}

TEST_F(WholeLoginTest, AnAnswerThatNamesNoUserLogsNobodyIn) {
    // All three are valid JSON with status 200, so neither the status nor the parser stops them.
    // The login must notice by itself that no user is named.
    for (const char* body : {"{}", "null", R"({"error":"maintenance"})"}) {
        world.Spoil({.status = 200, .body = body, .where = "/api/"});
        EXPECT_THROW(bench.Await(LogIn()), LoginAccessException) << body;
        EXPECT_FALSE(device->Session().LoggedIn()) << body;
    }
}

}  // namespace
