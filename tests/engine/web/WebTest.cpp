// What a request does whoever carries it.

#include "engine/web/Web.h"

#include <gmock/gmock.h>

#include "engine/core/Crypto.h"
#include "engine/core/Time.h"
#include "engine/support/TestBench.h"
#include "engine/support/Thrown.h"

namespace {

using namespace engine;
using namespace std::string_literals;
using test::Thrown;
using testing::IsEmpty;
using enum HttpStatusCode;

class WebTest : public testing::Test {
protected:
    WebResponse Send(WebRequest request) { return bench.Await(Web::Send(std::move(request))); }
    WebError FailureOf(WebRequest request) {
        return Thrown<WebError>([&] { Send(request); });
    }
    void RedirectOnce(HttpStatusCode status, std::string location) {
        bench.Serve([=, first = true](const WebRequest&) mutable {
            return std::exchange(first, false) ? WebResponse{status, {{"Location", location}}} : WebResponse{};
        });
    }

    test::TestBench bench;
};

TEST_F(WebTest, ARefusalKeepsItsAnswerAndItsTextTellsNoSecret) {
    bench.Serve([](const WebRequest&) { return WebResponse{Forbidden, {{"Retry-After", "3"}}, "not you"}; });

    const WebError error = FailureOf({.method = "PUT",
                                      .url = "https://ada:secret@host.example:8443/a/b?sig=secret#secret",
                                      .headers = {{"Authorization", "secret"}},
                                      .body = {"secret"}});

    EXPECT_STREQ(error.what(), "PUT https://host.example:8443/a/b: HTTP 403");
    EXPECT_EQ(error.GetKind(), WebError::Kind::Status);
    EXPECT_EQ(error.Response().headers.Find("retry-AFTER"), "3");
    EXPECT_EQ(error.Response().body, "not you");
}

TEST_F(WebTest, WhatCouldSmuggleAHeaderOrReadAFileIsNeverSent) {
    bench.Serve([](const WebRequest&) { return WebResponse{}; });
    const std::string url = "https://host.example/";
    const WebRequest requests[] = {
        {.url = "file:///etc/passwd"},
        {.url = "ftp://host.example/"},
        {.url = "host.example"},
        {.url = url + "a\r\nb"},
        {.url = url + "a\0b"s},
        {.method = "GET / HTTP/1.1\r\n", .url = url},
        {.url = url, .headers = {{"a", "secret\rb: c"}}},
        {.url = url, .headers = {{"a", "secret\nb: c"}}},
        {.url = url, .headers = {{"a", "secret\0"s}}},
        {.url = url, .headers = {{"a\nb", "secret"}}},
        {.url = url, .body = {"", "text/plain\r\nb: c"}},
    };
    for (const WebRequest& request : requests) {
        EXPECT_THAT(Thrown<ArgumentError>([&] { Send(request); }).what(), Not(testing::HasSubstr("secret")));
    }
    EXPECT_THAT(bench.Requests(), IsEmpty());
}

// Whoever has set the program up may have forgotten how an address begins.
TEST_F(WebTest, WhatIsNoAddressIsNamedButNothingSecretInIt) {
    for (const auto& [url, named] : {std::pair{"host.example/users?code=secret", "GET host.example/users: only"},
                                     {"ada:secret@host.example/users", "GET (no address): only"},
                                     {"", "GET (no address): only"}}) {
        EXPECT_THAT(Thrown<ArgumentError>([&] { Send({.url = url}); }).what(), testing::StartsWith(named));
    }
}

TEST_F(WebTest, AnInvalidHostFailsAtOnce) {
    for (const char* url : {"https://school.invalid/a", "http://School.INVALID.:80", "https://invalid"}) {
        const Task<WebResponse> request = Web::Send({.url = url});
        ASSERT_TRUE(request.IsDone()) << url;
        EXPECT_EQ(Thrown<WebError>([&] { request.Result(); }).GetKind(), WebError::Kind::Connection);
    }
}

TEST_F(WebTest, SilenceEndsWithTheTimeout) {
    bench.Serve([](const WebRequest&) -> WebResponse { throw WebError::TimedOut(); });

    const WebError error = FailureOf({.url = "https://host.example", .timeout = 20});

    EXPECT_STREQ(error.what(), "Request timeout");
    EXPECT_NEAR(Time::Now(), 20, 0.1);
}

TEST_F(WebTest, ARequestThatIsCancelledOrDroppedIsAborted) {
    bench.Serve([](const WebRequest&) { return WebResponse{}; });
    CancellationSource cancellation;
    const Task<WebResponse> cancelled = Web::Send({.url = "https://host.example"}, cancellation.Token());
    cancellation.Cancel();
    (void)Web::Send({.url = "https://host.example"});
    bench.RunFrames(3);

    EXPECT_THROW(cancelled.Result(), OperationCancelled);
    EXPECT_THAT(bench.Requests(), IsEmpty());
}

TEST_F(WebTest, ARedirectTakesTheTokenToNoOtherServer) {
    const struct {
        std::string from;
        HttpStatusCode status;
        std::string location, then;
        bool hasToken, hasBody;
    } cases[] = {
        {"https://host.example/a/b", TemporaryRedirect, "../c", "POST https://host.example/c", true, true},
        {"https://host.example/a/b", SeeOther, "/c", "GET https://host.example/c", true, false},
        {"https://host.example/a/b", Found, "https://other.example/c", "GET https://other.example/c", false, false},
        {"https://host.example/a/b", PermanentRedirect, "https://host.example:444/", "POST https://host.example:444/",
         false, true},
        {"https://host.example/a/b", TemporaryRedirect, "https://host.example:443/c", "POST https://host.example:443/c",
         true, true},
        // It only wants to be asked over https.
        {"http://host.example/a/b", MovedPermanently, "https://host.example/a/b", "POST https://host.example/a/b", true,
         true},
        {"http://host.example:80/a", Found, "https://host.example:443/c", "GET https://host.example:443/c", true,
         false},
        {"http://host.example/a", PermanentRedirect, "https://other.example/a", "POST https://other.example/a", false,
         true},
        {"http://host.example:8080/a", PermanentRedirect, "https://host.example/a", "POST https://host.example/a",
         false, true},
        {"http://host.example/a", PermanentRedirect, "https://host.example:8443/a", "POST https://host.example:8443/a",
         false, true},
    };
    for (const auto& each : cases) {
        RedirectOnce(each.status, each.location);
        Send({.method = "POST", .url = each.from, .headers = {{"authorization", "t"}}, .body = {"x"}});

        const WebRequest& last = bench.Requests().back();
        EXPECT_EQ(last.Describe(), each.then);
        EXPECT_EQ(last.headers.Find("Authorization").has_value(), each.hasToken) << each.then;
        EXPECT_EQ(!last.body.bytes.empty(), each.hasBody) << each.then;
    }
}

TEST_F(WebTest, SomeRedirectsAreNotFollowed) {
    for (const char* unsafe : {"http://host.example/", "file:///etc/passwd", "https://[/"}) {
        RedirectOnce(Found, unsafe);
        EXPECT_EQ(FailureOf({.url = "https://host.example"}).GetKind(), WebError::Kind::Data) << unsafe;
    }
    for (const HttpStatusCode status : {Found, TemporaryRedirect}) {
        RedirectOnce(status, "https://other.example/");
        const WebError failure = FailureOf({.url = "https://host.example", .redirects = Redirects::WithinServer});
        EXPECT_EQ(failure.GetKind(), WebError::Kind::Data);
        RedirectOnce(status, "/there");
        EXPECT_NO_THROW(Send({.url = "https://host.example", .redirects = Redirects::WithinServer}));
        RedirectOnce(status, "https://host.example:443/there");
        EXPECT_NO_THROW(Send({.url = "http://host.example", .redirects = Redirects::WithinServer}));
    }
    RedirectOnce(Found, "/there");
    EXPECT_EQ(Send({.url = "https://host.example", .redirects = Redirects::Stop}).headers.Find("location"), "/there");
    EXPECT_EQ(bench.Requests().size(), 14u);

    bench.Serve([](const WebRequest&) { return WebResponse{Found, {{"Location", "/again"}}}; });
    EXPECT_EQ(FailureOf({.url = "https://host.example"}).GetKind(), WebError::Kind::Data);
    EXPECT_EQ(bench.Requests().size(), 14u + 6u);
}

TEST(WebTextTest, AFormSurvivesEveryCharacter) {
    const FormFields fields{{"a b", "1+1=2&ø"}, {"empty", ""}};
    EXPECT_EQ(WebBody::Form(fields).bytes, "a%20b=1%2B1%3D2%26%C3%B8&empty=");
    EXPECT_EQ(DecodeForm("a+b=1%2B1%3D2%26%C3%B8&&empty"), fields);
}

TEST(WebTextTest, Base64IsReadStrictly) {
    for (const std::string& bytes : {""s, "\0"s, "\xff\0"s, "abc"s, "abcd"s}) {
        EXPECT_EQ(Crypto::FromBase64(Crypto::ToBase64(bytes)), bytes);
    }
    for (const char* text : {"YQ", "Y===", "YQ=a", "<p>!", "    YWJj", "YQ==YQ=="}) {
        EXPECT_THROW(Crypto::FromBase64(text), FormatError) << text;
    }
}

}  // namespace
