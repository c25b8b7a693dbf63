// The client of the family's servers, and its offline twin.

#include <gmock/gmock.h>

#include "engine/core/Crypto.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "engine/graphics/Texture.h"
#include "engine/support/Thrown.h"
#include "hub/core/LoginException.h"
#include "hub/core/RequestBuilder.h"
#include "hub/remote/SavWav.h"
#include "hub/service/Subtitles.h"
#include "hub/service/TovariFamilyServiceBackend.h"
#include "hub/service/TovariFamilyServiceStub.h"
#include "hub/support/FamilyBench.h"
#include "hub/tokens/OAuthManager.h"
#include "hub/tokens/TovariAuthenticator.h"

namespace {

using namespace engine;
using namespace hub;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::MatchesRegex;
using testing::Not;
using testing::SizeIs;

// Signs in one user's name, and notes when the shared accounts are cleared.
struct Signer : framework::IAuthenticator {
    explicit Signer(Secret bearer) : token(std::move(bearer)) {}
    // It agrees to sign with whatever token it holds, so a wrong one would reach the servers and
    // be judged there.
    bool CanAuthenticate() const override { return true; }
    void AuthenticateRequestHeaders(WebHeaders& headers) const override {
        headers.Add("Authorization", "Bearer " + token.Reveal());
    }
    Secret token;
};

struct Provider : IAuthenticatorProvider {
    // The service learns of a login through this event. Until it fires, there is nobody to sign
    // the requests.
    AuthenticatorEvent& OnAuthenticatorSet() override { return event; }
    AuthenticatorEvent event;
};

class FamilyServiceTest : public testing::Test {
protected:
    // Being declared last, the service is built after bench and provider and destroyed before
    // them, as it needs the settings of one and the event of the other.
    FamilyServiceTest() { service.emplace(Settings(), provider, "track", Settings().oauthSettings, 20); }

    BackendSettings& Settings() { return bench.Manager().BackendSettings(); }
    void ActAs(const Secret& token) { provider.event(std::make_shared<Signer>(token)); }
    std::string ActAsNoor() {
        ActAs(bench.servers.GetTokens().Issue(bench.kNoor));
        return bench.kNoor;
    }
    std::string Log() const {
        std::string lines;
        for (const LogEntry& entry : bench.Logs()) lines += entry.message + "\n";
        return lines;
    }

    test::FamilyBench bench;
    Provider provider;
    std::optional<TovariFamilyServiceBackend> service;
};

TEST_F(FamilyServiceTest, TheAccountOfWhoeverIsLoggedIn) {
    EXPECT_THROW(service->GetEmail(), framework::CannotAuthenticateException);
    const std::string noor = ActAsNoor();
    // A stream that nobody listens to sends nothing. The two frames would give a request time to
    // show up, had one been made.
    const auto unheard = service->GetEmail();
    bench.RunFrames(2);
    EXPECT_THAT(bench.Requests(), IsEmpty());

    EXPECT_EQ(bench.Await(service->GetEmail().First()), "noor@home.invalid");
    const std::optional<UserData> data = bench.Await(service->GetUserData(noor).Last());
    EXPECT_EQ(data->user->name, "Noor Halvering");
    EXPECT_FALSE(data->user->IsStub());
    EXPECT_EQ(bench.Requests().back().Describe(), "GET https://family.test/family/users/parent-noor/data");
    EXPECT_EQ(bench.Requests().back().headers.Find("X-Tovari-Tracking"), "track");
    EXPECT_EQ(bench.Requests().back().timeout, 10);

    EXPECT_FALSE(bench.Await(service->UsernameAvailable("noor", {}).First()));
    EXPECT_TRUE(bench.Await(service->UsernameAvailable("solveig", {}).First()));
    EXPECT_THROW(service->UsernameAvailable("   ", {}), ArgumentError);
}

TEST_F(FamilyServiceTest, ARefusalIsLoggedWithTheAnswerAndWithoutTheToken) {
    const Secret token = bench.servers.GetTokens().Issue(bench.kNoor);
    ActAs(token);
    const std::string answer(1500, 'a');
    bench.servers.Spoil({.status = 404, .body = answer, .where = "data"});
    const auto error = test::Thrown<WebError>([&] { bench.Await(service->GetUserData(bench.kNoor).Last()); });
    EXPECT_EQ(error.Status(), HttpStatusCode::NotFound);
    // The log has to name the method, the address, the status and the start of the body, but not
    // the token that went out in the headers.
    EXPECT_THAT(Log(), AllOf(HasSubstr("HandleWebRequestException-GetUserData for request with url: "
                                       "https://family.test/family/users/parent-noor/data    message:"),
                             HasSubstr("     StatusCode:404\nResponse Body:\t\taaa"), Not(HasSubstr(token.Reveal()))));

    // A null with status 200 is no failure: it comes out as an empty optional.
    bench.servers.Spoil({.status = 200, .body = "null", .where = "data"});
    EXPECT_EQ(bench.Await(service->GetUserData(bench.kNoor).Last()), std::nullopt);
}

TEST_F(FamilyServiceTest, TheLearningPathOfAChildIsKeptAndAFailureToKeepItIsNone) {
    const std::string noor = ActAsNoor();
    // The child is made by asking the test's servers directly, past the service, so the header
    // that a signer would add has to be written by hand.
    WebRequest create{.method = "POST", .url = Settings().familyServiceRoute + "/" + noor + "/family"};
    create.headers = {{"Authorization", "Bearer " + bench.servers.GetTokens().Issue(noor).Reveal()}};
    create.body = WebBody::Json(R"({"nickname":"Mira"})");
    // Cut at the quotes, {"a":"b"} becomes {, a, :, b and }, so piece 3 is the first value of the
    // answer.
    const std::string child = Split(bench.servers(create).body, '"').at(3);

    // Nothing has been kept yet. Reading passes the refusal on as an exception, unlike the writing
    // at the end of this test.
    EXPECT_THROW(bench.Await(service->GetLearningPath(noor, child, "app").First()), WebError);
    bench.Await(
        service->PostLearningPath(noor, child, "app", {.lastPlayTime = 1'720'000'000'000, .lastPlayDuration = 5})
            .First());
    // Fields without a value are sent as null and not left out.
    EXPECT_EQ(bench.Requests().back().body.bytes,
              R"({"type":"LEARNING_PATH","version":1,"readingSkill":null,"mathSkill":null,)"
              R"("lastPlayTime":1720000000000,"lastPlayDuration":5,"cumulativePlayDuration":null})");
    EXPECT_EQ(bench.Await(service->GetLearningPath(noor, child, "app").First()).lastPlayTime, 1'720'000'000'000);
    EXPECT_THAT(bench.Await(service->UploadAppReport(noor, child, "{}").First()), HasSubstr("lastUpdated"));

    bench.servers.Spoil({.kind = standin::Fault::Kind::Gone});
    // Losing the connection here gives an empty answer in place of an exception, so a caller who
    // cares must look at the answer.
    EXPECT_EQ(bench.Await(service->PostLearningPath(noor, child, "app", {}).First()), "");
}

// --- Anonymous accounts

TEST_F(FamilyServiceTest, AnAnonymousAccountNeedsNoBrowser) {
    // No ActAs comes before this, so an account can be made with nobody logged in. Making one
    // takes two requests, which is why the next account's first request has index 2 below.
    const AuthorizationToken token = bench.Await(service->CreateStubUser({}));
    const std::string id = JWTTokenDecoder::ExtractUserIDFromToken(token.access_token).value();
    EXPECT_FALSE(token.device_secret.IsEmpty());
    EXPECT_TRUE(token.IssuedAtIsNull());

    const WebRequest account = bench.Requests().at(0);
    // The challenge has 43 characters because SHA-256 gives 256 bits and base64url without padding
    // puts 6 of them in a character: 42.7, rounded up.
    EXPECT_THAT(account.url,
                MatchesRegex("https://family.test/family/users/stub\\?client_id=duzavur"
                             "&redirect_uri=duzavur%3A%2F%2Flogin&response_type=code&scope=openid\\+device_sso"
                             "&state=[0-9]+&code_challenge=.{43}&code_challenge_method=S256"));
    EXPECT_THAT(account.body.bytes, MatchesRegex("\\{'password':'[A-Za-z0-9_<>!:]{12}','primary_usage':'social',"
                                                 "'primary_usage_type':'FAMILY'\\}"));

    // All of a run share the proof, but no two their password.
    bench.Await(service->CreateStubUser({}));
    EXPECT_EQ(bench.Requests().at(2).url, account.url);
    EXPECT_NE(bench.Requests().at(2).body.bytes, account.body.bytes);

    // From here on the requests are signed by the anonymous account itself, whose data must say
    // that it is a stub.
    ActAs(token.access_token);
    EXPECT_TRUE(bench.Await(service->GetUserData(id).Last())->user->IsStub());
    bench.Await(service->MigrateStubUser(id, token.access_token, bench.kNoor, {}));
    EXPECT_EQ(bench.Requests().back().url,
              "https://family.test/family/users/stub/" + id + "/migrate?destUserId=parent-noor");
}

TEST_F(FamilyServiceTest, AnAnswerThatIsNoneOfTheirsIsNotQuoted) {
    // The status is 200, so it is the parsing that has to find the error. The body has 19
    // characters, and that number is what the message tells of it. The inner error must not quote
    // it either.
    bench.servers.Spoil({.status = 200, .body = "<html>s3cret</html>", .where = "stub"});
    const auto error = test::Thrown<ArgumentError>([&] { bench.Await(service->CreateStubUser({})); });
    EXPECT_STREQ(error.what(), "OAuthAuthentication : Failed to parse data : ' 19 ' into AuthenticateData");
    EXPECT_THAT(ErrorAs<FormatError>(error.Inner())->what(), Not(HasSubstr("s3cret")));
}

// --- The login of another app

struct SharedLogin : FamilyServiceTest {
    SharedLogin() {
        OAuthManager client(Settings().oauthSettings);
        // The login has to be waiting before LogIn can answer it, so the task is started first and
        // awaited last. The client lives until that wait is over.
        const Task<AuthorizationToken> login = client.LoginWithOAuth({}, {});
        bench.LogIn(bench.kNoor);
        other = bench.Await(login);
    }
    Task<AuthorizationToken> Exchange(const Secret& deviceSecret) {
        return service->SharedLoginTokenExchange(other.id_token, deviceSecret, "duzavur");
    }

    AuthorizationToken other;
};

TEST_F(SharedLogin, TheSecretsOfAnotherAppGetATokenOfOurs) {
    const AuthorizationToken ours = bench.Await(Exchange(other.device_secret));
    EXPECT_EQ(JWTTokenDecoder::ExtractUserIDFromToken(ours.access_token), bench.kNoor);
    // The id token tells whose login it is, as the subject, and the device secret who is asking,
    // as the actor. Each is followed by its type. The order and the escaping of the form are fixed
    // by this comparison.
    EXPECT_EQ(bench.Requests().back().body.bytes,
              "client_id=duzavur&grant_type=urn%3Aietf%3Aparams%3Aoauth%3Agrant-type%3Atoken-exchange&subject_token=" +
                  other.id_token.Reveal() +
                  "&subject_token_type=urn%3Aietf%3Aparams%3Aoauth%3Atoken-type%3Aid_token&actor_token=" +
                  other.device_secret.Reveal() +
                  "&actor_token_type=urn%3Ax-oath%3Aparams%3Aoauth%3Atoken-type%3Adevice-secret"
                  "&audience=https%3A%2F%2Fwww.tovari.invalid%2Frest");
}

TEST_F(SharedLogin, AServerThatStumblesIsAskedThreeTimes) {
    // Counted after the constructor, whose login has already made requests of its own.
    const std::size_t before = bench.Requests().size();
    // Two refusals and then a good answer, so the third try succeeds. There are waits between the
    // tries, and after 1.9 seconds the exchange is still under way.
    bench.servers.Spoil({.status = 503, .times = 2});
    const Task<AuthorizationToken> exchange = Exchange(other.device_secret);
    bench.RunFor(1.9f);
    EXPECT_FALSE(exchange.IsDone());
    EXPECT_NO_THROW(bench.Await(exchange));

    // Now three tries fail in a row, and the caller gets one LoginException with a fixed text.
    // With the three requests above, that makes 6.
    bench.servers.Spoil({.kind = standin::Fault::Kind::Gone, .times = 3});
    const auto error = test::Thrown<LoginException>([&] { bench.Await(Exchange(other.device_secret)); });
    EXPECT_STREQ(error.what(), "SharedLoginTokenExchange failed");
    EXPECT_THAT(bench.Requests(), SizeIs(before + 6));
    // A page of something in between is no reason to ask again.
    bench.servers.Spoil({.status = 502, .body = "<html>"});
    EXPECT_THROW(bench.Await(Exchange(other.device_secret)), FormatError);
}

// --- Small parts

TEST(FamilyServicePartsTest, TheFilmsSubtitlesAreFoundBehindTheirLists) {
    // The first entry has the right language but is sound. The second has one URI before its
    // LANGUAGE and one behind it, and the one behind is to be taken.
    const std::string all =
        "#EXTM3U\r\n#EXT-X-MEDIA:TYPE=AUDIO,LANGUAGE=\"fr\",URI=\"no\"\r\n"
        "#EXT-X-MEDIA:TYPE=SUBTITLES,URI=\"a\",LANGUAGE=\"fr\",URI=\"https://h/v/subs/fr/index.m3u8\"\r\n";
    const std::string list = Subtitles::FindPlaylist(all, "fr");
    EXPECT_EQ(list, "https://h/v/subs/fr/index.m3u8");
    // Seen from the folder of the list, h/v/subs/fr/, two steps up lead to h/v/, and
    // texttrack/fr.vtt is added there.
    EXPECT_EQ(Subtitles::FindFile("#EXTM3U\n../../texttrack/fr.vtt\n", list), "https://h/v/texttrack/fr.vtt");

    EXPECT_STREQ(test::Thrown<FormatError>([&] { Subtitles::FindPlaylist(all, "nb"); }).what(),
                 "no subtitle for language:nb");
    // This address lacks its closing quote. Below, a list of nothing but a comment names no file,
    // and three steps up are more than h/a has.
    EXPECT_THROW(Subtitles::FindPlaylist("#EXT-X-MEDIA:TYPE=SUBTITLES,LANGUAGE=\"fr\",URI=\"https", "fr"), FormatError);
    EXPECT_THROW(Subtitles::FindFile("#EXTM3U\n", list), FormatError);
    EXPECT_THROW(Subtitles::FindFile("../../../texttrack/x", "h/a"), FormatError);
}

TEST_F(FamilyServiceTest, SubtitlesComeFromTheServersOfTheFilm) {
    const std::string link = "https://family.test/family/film/link";
    EXPECT_THAT(bench.Await(service->LoadSubtitles(link, "fr").First()), HasSubstr("Le coffre veut"));
    // One set of subtitles costs four requests, from the link to the text.
    EXPECT_THAT(bench.Requests(), SizeIs(4));
    EXPECT_THROW(bench.Await(service->LoadSubtitles(link, "cs").First()), FormatError);
    EXPECT_THROW(bench.Await(service->LoadSubtitles("https://family.test/family/film/all.m3u8", "fr").First()),
                 FormatError);
    // Of the two failures above, one is also logged as an error, and the other is told by its
    // exception alone.
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("Failed to load subtitles metadata from: ")));
}

TEST(FamilyServicePartsTest, ALongReportIsLoggedInPieces) {
    const auto piecesOf = [](std::size_t length) {
        std::vector<std::size_t> pieces;
        LogSplitUtility::Log(std::string(length, 'x'), [&](std::string_view piece) { pieces.push_back(piece.size()); });
        return pieces;
    };
    EXPECT_THAT(piecesOf(2500), ElementsAre(1000, 1000, 500));
    // An exact multiple of 1000 leaves no empty piece behind.
    EXPECT_THAT(piecesOf(2000), ElementsAre(1000, 1000));
    EXPECT_THAT(piecesOf(1), ElementsAre(1));
}

TEST(FamilyServicePartsTest, TheOfflineTwin) {
    test::TestBench bench;
    TovariFamilyServiceStub slow(false, 2);
    const Task<std::optional<UserData>> data = slow.GetUserData("7").Last();
    // Checking a name takes no time even with the slow twin, and an empty one passes, while the
    // real client throws for a blank one.
    EXPECT_TRUE(slow.UsernameAvailable("", {}).First().Result());
    CancellationSource unwanted;
    const Task<AuthorizationToken> account = slow.CreateStubUser(unwanted.Token());
    // Cancelling ends the wait at once: the result is there without a frame being run.
    unwanted.Cancel();
    EXPECT_THROW(account.Result(), OperationCancelled);
    bench.RunFor(1.9f);
    EXPECT_FALSE(data.IsDone());
    EXPECT_EQ(bench.Await(data)->user->uuid, "7");

    // This twin fails like a server in trouble, though its subtitles still come.
    TovariFamilyServiceStub broken(true);
    EXPECT_EQ(test::Thrown<WebError>([&] { bench.Await(broken.CreateStubUser({})); }).Status(),
              HttpStatusCode::InternalServerError);
    EXPECT_THAT(broken.LoadSubtitles("", "").First().Result(), HasSubstr("example subtitle line 2\n"));
}

// --- What a request brings

TEST(RequestBuilderTest, BytesAreSentAsTheyAreAndNobodyNeedsToWait) {
    using namespace RequestBuilder;
    test::TestBench bench;
    std::vector<std::pair<std::string, std::string>> got;
    bench.Serve([&](const WebRequest& request) {
        got.emplace_back(request.body.contentType, request.body.bytes);
        // The size is read after the entry has been added, so the first two requests are answered
        // and the third finds no connection.
        return got.size() < 3 ? WebResponse() : throw WebError(WebError::Kind::Connection, "no answer");
    });
    // The length is given because the bytes begin with a zero, at which a plain C string would
    // end.
    const std::string bytes("\0\xff", 2);
    const std::filesystem::path file = bench.UserFolder() / "picture.png";
    Files::WriteSafely(file, bytes);
    WebRequest request = BuildRequest("PUT", "http://maker.example/file", 10);
    SendAndForget(AppendBytes(request, bytes));
    SendAndForget(AppendFile(request, file, "image/png"));
    // Both have to be answered before the third is sent, as the server goes by their number.
    bench.RunFor(1);
    EXPECT_THAT(bench.TakeErrors(), IsEmpty());
    SendAndForget(AppendBytes(request, ""));
    bench.RunFor(1);
    EXPECT_THAT(got, ElementsAre(std::pair("application/octet-stream", bytes), std::pair("image/png", bytes),
                                 std::pair("application/octet-stream", "")));
    // Nobody awaits the request, so its failure has to turn up in the log.
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("no answer")));
}

// --- What becomes of an answer's body

TEST(RequestBuilderTest, ABodyBecomesWhatIsExpected) {
    using namespace RequestBuilder;
    test::TestBench bench;
    const std::string archive = Zip::Pack({{"words.txt", "two"}});
    std::string body;
    // The body is held by reference, so this one server answers with whatever fetch has put there
    // last.
    bench.Serve([&](const WebRequest&) { return WebResponse{.body = body}; });
    std::string got;
    // Answers what has become of that body, or why nothing has.
    const auto fetch = [&](std::string sent, const std::function<void(Request&)>& expect) {
        body = std::move(sent);
        // This word comes back if no handler is called, and an error comes back as its text. One
        // string thus tells value, silence and failure apart.
        got = "nothing";
        Request request{BuildRequest("GET", "http://maker.example/file", 10)};
        expect(request);
        try {
            bench.Await(Send(request));
        } catch (const Error& error) {
            return std::string(error.what());
        }
        return got;
    };
    const std::filesystem::path file = bench.UserFolder() / "kept.txt";
    const auto keep = [&](std::string text) { got = std::move(text); };
    const auto measure = [&](const Texture* image) { got = fmt::format("{} wide", image->Width()); };
    const auto list = [&](const std::vector<Zip::Entry>& entries) { got = entries.front().bytes; };
    const auto listen = [&](const SampledSound& sound) {
        got = fmt::format("{} channels, from {} to {}", sound.channels, sound.samples.front(), sound.samples.back());
    };
    // Two frames of two channels, with 16 bits a sample.
    const SampledSound noise{.frequency = 8000, .channels = 2, .samples = {-1, 0, 0, 1}};
    std::string wave = SavWav::CreateEmpty();
    SavWav::ConvertAndWrite(wave, noise);
    // The header of a WAVE file names the length of the sound, so it is written after the samples.
    SavWav::WriteHeader(wave, noise);

    fetch("one", [&](Request& request) { ExpectFileResponse(request, file); });
    EXPECT_EQ(Files::Read(file), "one");
    EXPECT_EQ(fetch("one", [&](Request& request) { ExpectCustomResponse(request, keep); }), "one");
    // ExpectNoResponse takes back the handler set just before it.
    EXPECT_EQ(fetch("one", [&](Request& request) { ExpectNoResponse(ExpectCustomResponse(request, keep)); }),
              "nothing");
    EXPECT_EQ(fetch(R"(<svg width="7" height="3"><path d="M0 0H7V3"/></svg>)",
                    [&](Request& request) { ExpectImageResponse(request, measure); }),
              "7 wide");
    EXPECT_EQ(
        fetch(archive, [&](Request& request) { ExpectAssetBundleResponse(request, list, Crypto::Sha256(archive)); }),
        "two");
    // The hash belongs to other bytes, so the same archive that was unpacked above is refused.
    EXPECT_THAT(fetch(archive, [&](Request& request) { ExpectAssetBundleResponse(request, list, Crypto::Sha256("")); }),
                HasSubstr("not the expected one"));
    // The samples -1 and 1 come back slightly smaller after their way through 16 bits, hence the
    // 0.99.
    EXPECT_THAT(fetch(wave, [&](Request& request) { ExpectAudioResponse(request, AudioType::Wav, listen); }),
                AllOf(HasSubstr("2 channels, from -0.99"), HasSubstr("to 0.99")));
    EXPECT_THAT(fetch("no song", [&](Request& request) { ExpectAudioResponse(request, AudioType::Wav, listen); }),
                HasSubstr("no WAVE file"));
    // The expected type decides how the bytes are read, so even a good WAVE file fails here.
    EXPECT_THAT(fetch(wave, [&](Request& request) { ExpectAudioResponse(request, AudioType::Mpeg, listen); }),
                HasSubstr("no MP3 file"));
}

}  // namespace
