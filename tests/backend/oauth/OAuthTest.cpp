// The pieces of the OAuth client, each alone. LoginTest has them at work together.

#include <gmock/gmock.h>
#include <unistd.h>

#include <set>

#include "backend/http/BackendErrors.h"
#include "backend/login/LoginAccessController.h"
#include "backend/oauth/Browser.h"
#include "backend/oauth/DeepLinkListener.h"
#include "backend/oauth/OAuthAuthentication.h"
#include "backend/oauth/OAuthHttpListener.h"
#include "backend/oauth/OAuthManagerStub.h"
#include "backend/oauth/OSUtils.h"
#include "engine/app/Application.h"
#include "engine/container/Container.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/support/FakeJava.h"
#include "engine/support/TestBench.h"

namespace {

using namespace backend;
using namespace engine;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::MatchesRegex;
using testing::Not;

// Checks the parts of the OAuth client mostly by direct calls, comparing addresses, request bodies
// and tokens with exact text. The fixture puts a fake browser in the platform's place, which opens
// nothing and only remembers the last address or clearing, so a test can read what would have been
// shown. Time is moved by setting the clock, and the few parts that need a network, Java or a
// loopback port get a served answer, a fake or a port of their own.
struct FakeBrowser : IBrowser {
    void OpenURL(const std::string& url, bool, bool) override { last = url; }
    void Dismiss() override {}
    void ClearBrowsingData() override { last = "cleared"; }

    std::string last;
};

class OAuthTest : public testing::Test {
protected:
    // The slot is shared by the whole process, so each test puts in its own browser and none reads
    // what another one opened.
    OAuthTest() { BrowserUtils::PlatformBrowser() = browser; }

    test::TestBench bench;
    const std::shared_ptr<FakeBrowser> browser = std::make_shared<FakeBrowser>();
    const OAuthSettingsPtr settings = std::make_shared<OAuthSettings>();
};

TEST_F(OAuthTest, ATokenLastsItsTimeFromWhenItIsStampedAndShowsNoSecret) {
    auto token = FromJsonText<AuthorizationToken>(R"({"access_token":"sesame","expires_in":3600,"scope":"a  b"})");
    // Expired in spite of its 3600 seconds, because the JSON gives no time of issue and nothing
    // has stamped it yet.
    EXPECT_TRUE(token.Expired());
    // The text is split at each single space, so the two spaces in "a  b" leave an empty scope
    // between them.
    EXPECT_THAT(token.Scope(), ElementsAre("a", "", "b"));
    // The 6 is the length of "sesame", which is all that may be shown of it.
    EXPECT_THAT(token.ToString(), AllOf(HasSubstr("- Access token   : 6\n"), Not(HasSubstr("sesame"))));

    token.StampIfUnstamped();
    Time::SetUtcNow(Time::UtcNow() + 3599s);
    EXPECT_FALSE(token.Expired());
    // 3599 + 2 = 3601 seconds since the stamp, one more than the token has.
    Time::SetUtcNow(Time::UtcNow() + 2s);
    EXPECT_TRUE(token.Expired());

    // Refresh() takes over the empty fields too: the new token has no access token, and the old
    // one does not survive.
    token.Refresh(FromJsonText<AuthorizationToken>(R"({"issued_at":621355968000000000})"));
    EXPECT_EQ(token.IssuedAt().ToInvariantString(), "01/01/1970 00:00:00");
    EXPECT_TRUE(token.access_token.IsEmpty());
}

TEST_F(OAuthTest, ATokenFromTheFutureHasRunOutUnlessItHasJustComeFromAServerThatIsAhead) {
    AuthorizationToken token(Secret("sesame"), 3600, Secret(), "", "");
    token.StampIfUnstamped();
    // The stamp now lies a day ahead of the clock. Age alone would call the token fresh, so a
    // stamp from the future has to count as expired.
    Time::SetUtcNow(Time::UtcNow() - 24h);
    EXPECT_TRUE(token.Expired());

    for (const auto ahead : {3s, 8 * 3600s}) {
        Time::SetUtcNow(Time::UtcNow() + ahead);
        // Zero means unstamped. Without this, StampIfUnstamped() would keep the earlier stamp and
        // the clock's lead would not be tested.
        token.issued_at = 0;
        token.StampIfUnstamped();
        Time::SetUtcNow(Time::UtcNow() - ahead);
        // The same future stamp is accepted when it arrives through Refresh(), even with a lead of
        // eight hours. The copy keeps the source apart from the token being changed.
        token.Refresh(AuthorizationToken(token));
        EXPECT_FALSE(token.Expired());
    }
}

TEST_F(OAuthTest, SettingsOfTheOlderFormGetOneRedirectAddress) {
    const auto read = FromJsonText<OAuthSettings>(R"({"customUriScheme":"a","redirectPath":"b","clientSecret":"c"})");

    EXPECT_EQ(read.redirectUri, "a://b");
    EXPECT_EQ(read.customUriScheme + read.redirectPath, "");
    EXPECT_EQ(read.Clone().clientSecret.Reveal(), "c");
    EXPECT_THAT(ToJsonText(OAuthSettings{.redirectUri = "a://b", .redirectPath = "old"}), Not(HasSubstr("old")));
}

TEST_F(OAuthTest, TheChallengeIsThatOfTheStandardsExample) {
    // The challenge is the SHA-256 of the verifier in Base64Url: 32 bytes become 43 characters
    // without padding.
    EXPECT_EQ(CodeVerifierGenerator::ShaAndUrlEncode(Secret("dBytkGrV7XUM-uB69V58vsaQZE0r9z_pB2iCFRQUiHi")),
              "E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM");
    // Ordinary Base64 would give "+////w==". Here "+" and "/" become "-" and "_", and the padding
    // goes, so the text needs no escaping in an address.
    EXPECT_EQ(Base64Url::Encode("\xFB\xFF\xFF\xFF"), "-____w");
    EXPECT_EQ(Base64Url::Decode("-____w"), "\xFB\xFF\xFF\xFF");
    // One character holds 6 bits, too few for a byte, so no input encodes to it.
    EXPECT_THROW(Base64Url::Decode("a"), FormatError);
}

TEST_F(OAuthTest, RandomNumbersFillTheirRangeAndNoMore) {
    CryptoRandom random;
    std::set<int> drawn;
    // The upper bound is left out: Next(-1, 2) can give -1, 0 and 1. With even odds, the chance
    // that 300 draws miss one of them is far below one in a billion.
    for (int count = 0; count < 300; ++count) drawn.insert(random.Next(-1, 2));

    EXPECT_THAT(drawn, ElementsAre(-1, 0, 1));
    // An empty range is no error and gives its bound, while a reversed one throws.
    EXPECT_EQ(random.Next(5, 5), 5);
    EXPECT_THROW(random.Next(6, 5), ArgumentError);
    EXPECT_THAT(CodeVerifierGenerator::GenerateCodeVerifier(random).Reveal(), MatchesRegex("[A-Za-z0-9._~-]{43}"));
}

TEST_F(OAuthTest, TheLoginPagesAddress) {
    OAuthAuthentication attempt(settings);
    // One field is new and one has a name the request already uses. "locale" goes to the end, and
    // "client_id" replaces "game" in its usual place instead of appearing twice.
    const FormFields extra{{"locale", "nb"}, {"client_id", "other"}};

    // The address already has a query, so the fields follow with "&". The next request has none
    // and starts with "?".
    attempt.SendAuthorizationRequest("a://b", "game", "https://h/?x=1", {"public", "profile"}, extra);
    EXPECT_THAT(browser->last, MatchesRegex("https://h/\\?x=1&response_type=code&client_id=other&code_challenge=.{43}"
                                            "&code_challenge_method=S256&state=[0-9]{1,10}&redirect_uri=a://b"
                                            "&scope=public%20profile&locale=nb"));
    attempt.SendAuthorizationRequest("", "game", "https://h/", {});
    // The pattern must match the whole address, so nothing may follow the state: without a
    // redirect address or scopes, those fields are left out.
    EXPECT_THAT(browser->last, MatchesRegex("https://h/\\?response_type=.*&state=[0-9]+"));

    // The attempt shares this settings object, so the change works on its next request. Without
    // PKCE there is no challenge, the fields come in another order, and the scope is sent even
    // when empty.
    settings->disablePKCE = true;
    attempt.SendAuthorizationRequest("a://b", "game", "https://h/", {}, extra);
    EXPECT_THAT(browser->last, MatchesRegex("https://h/\\?response_type=code&scope=&redirect_uri=a://b&client_id=other"
                                            "&access_type=offline&prompt=consent&locale=nb&state=[0-9]+"));
}

TEST_F(OAuthTest, ARefreshRequestOnTheWire) {
    bench.Serve([](const WebRequest&) { return WebResponse{.body = R"({"access_token":"a"})"}; });
    OAuthAuthentication attempt(settings, {{"accept", "*/*"}});

    bench.Await(attempt.DoRefreshRequest("game", {}, "https://h/token", {{}, 0, Secret("r+1"), "", ""}));

    // The "+" must travel as "%2B", since a form reader takes a bare "+" for a space.
    EXPECT_EQ(bench.Requests().at(0).body.bytes, "grant_type=refresh_token&refresh_token=r%2B1&client_id=game");
    EXPECT_EQ(bench.Requests().at(0).headers.Find("Accept"), "*/*");
    // The answer had no time of issue, so the stamp was given on arrival.
    EXPECT_FALSE(attempt.ReceivedToken()->IssuedAtIsNull());
}

TEST_F(OAuthTest, AParameterIsFoundAnywhereInALink) {
    // A value runs to the next "&" and is returned as it stands: "a%2Fb=c" keeps its escape and
    // its "=". A missing or empty parameter gives an empty string.
    const std::pair<const char*, const char*> cases[] = {{"a://b?state=42&code=abc", "abc"},
                                                         {"a://b?code=a%2Fb=c", "a%2Fb"},
                                                         {"a://b?barcode=1&code=2", "1"},
                                                         {"a://code/?CODE=x", "x"},
                                                         {"a://b?CODE=x", ""},
                                                         {"a://b/code", ""},
                                                         {"a://b?code=", ""}};
    for (const auto& [url, code] : cases)
        EXPECT_EQ(DeepLinkListener::GetParameterValueFromUrl(url, "code"), code) << url;
}

TEST_F(OAuthTest, OnlyLinksWithACodeArePassedOnAndNoCodeIsLogged) {
    test::FakeJava java;
    Container container;
    container.BindBorrowed<JavaBridge>(java);
    auto& listener = SceneObject::Create("Receiver").AddComponent<DeepLinkListener>();
    listener.Inject(container);
    listener.IgnoreScheme("other");
    listener.IgnoreUrl("game://diagnostics?code=sesame");
    std::vector<std::string> heard;
    listener.AuthorizationCodeReceived.Add(
        bench, [&](const Secret& code, const std::string& state) { heard.push_back(code.Reveal() + " " + state); });

    for (const char* link : {"", "no address?code=sesame", "game://back?error=x", "other://back?code=sesame",
                             "game://diagnostics?code=sesame", "game://back?code=sesame%2F+&state=7"}) {
        java.answers["getDataString"] = [link] { return std::string(link); };
        // The listener asks Java for the link when the app comes back, so each link needs a pause
        // and a return.
        Application::PauseChanged()(true);
        Application::PauseChanged()(false);
    }

    // Only the last link gets through, and here the code is decoded: "%2F" becomes "/", while "+"
    // stays a plus.
    EXPECT_THAT(heard, ElementsAre("sesame/+ 7"));
    EXPECT_EQ(java.objectsHeld, 0);
    for (const LogEntry& entry : bench.Logs()) EXPECT_THAT(entry.message, Not(HasSubstr("sesame")));
}

TEST_F(OAuthTest, TheLoopbackListenerServesOneWaitAtATime) {
    OAuthHttpListener listener;
    EXPECT_THROW(listener.Initialize("http://school.test:12345", ""), ArgumentError);
    // With port 0 the system picks a free one, so the test cannot collide with another program.
    listener.Initialize("http://127.0.0.1:0", "");
    const Task<> waiting = listener.GetAuthCodeAsync();

    EXPECT_THROW(listener.Initialize("http://127.0.0.1:0", ""), InvalidOperationError);
    // A second wait is refused at once and leaves the first one running. Destroy() then cancels
    // that one and ends the thread.
    EXPECT_THROW(listener.GetAuthCodeAsync().Result(), LoginException);
    listener.Destroy();
    EXPECT_THROW(waiting.Result(), OperationCancelled);
    EXPECT_FALSE(listener.ListeningThreadIsWorking());
}

TEST_F(OAuthTest, AManagerWithoutAServerCanBeAwaitedToo) {
    OAuthManagerStub manager(std::make_shared<AuthorizationTokenStub>(Secret("a"), 1, Secret(), "", "", false));

    // Read directly, without the bench running, so the stub has to answer within the call.
    EXPECT_EQ(AuthenticateAsync(manager, {}).Result(), manager.CurrentToken());
    EXPECT_EQ(RefreshTokenAsync(manager, {}).Result(), manager.CurrentToken());
    manager.simulateError = true;
    EXPECT_THROW(RefreshTokenAsync(manager, {}).Result(), Error);
}

TEST_F(OAuthTest, EachPlatformEndsTheBrowsersSessionInItsWay) {
    settings->sessionDestructionEndpoint = "page";
    settings->androidBrowserSettings = AndroidBrowserSettings::Fullscreen;
    // Platform, whether it runs in the editor, and what the browser is told. An empty text means
    // that it is left alone.
    const std::tuple<const char*, bool, const char*> cases[] = {{"linux", false, "page"},
                                                                {"ios", true, ""},
                                                                {"android", false, "cleared"},
                                                                {"editor", false, ""},
                                                                {"editor", true, "page"}};
    for (const auto& [platform, onEditor, expected] : cases) {
        EndBrowserSession(*settings, {onEditor}, platform);
        // Emptied after each case, or "page" from linux would still be there for ios.
        EXPECT_EQ(std::exchange(browser->last, ""), expected) << platform;
    }
}

TEST_F(OAuthTest, NetstatsTextIsReadButItCannotBeRunHere) {
    // The heading and the row without a PID are to be skipped. A UDP row has no state and so one
    // column less, yet it counts. The PIDs lie above Linux's limit of 4194304, so no process can
    // have them and the name comes out as "-".
    const std::string output =
        "  Proto  Local Address  Foreign Address  State  PID\r\n"
        "  TCP    0.0.0.0:135    0.0.0.0:0    LISTENING   99999998\r\n"
        "  TCP    0.0.0.0:136    0.0.0.0:0    LISTENING\r\n"
        "  UDP    [::1]:1900     *:*                      99999999\r\n";
    std::vector<std::string> ports;
    for (const Port& port : OSUtils::ParseNetstatOutput(output)) {
        ports.push_back(port.name() + port.state + std::to_string(port.pid));
    }

    EXPECT_THAT(ports, ElementsAre("- (TCPv4 port 135)LISTENING99999998", "- (UDPv6 port 1900)99999999"));
    EXPECT_TRUE(OSUtils::ParseNetstatOutput(output, {"99999999", "LISTENING"}).empty());
    // Tied to the name of the test program: renaming that binary breaks this line.
    EXPECT_EQ(OSUtils::LookupProcess(getpid()), "backend_tests");
    EXPECT_THROW(OSUtils::GetNetStatPorts(), Error);
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("Failed running command")));
}

}  // namespace
