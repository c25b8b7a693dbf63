/*
 * Talks to the family's servers about accounts, shared logins, app data and subtitles. A typical
 * call builds a request, signed by Authenticated where it acts for the user, and gives it to Load,
 * which runs Send and streams the answer's body; Map then turns that JSON into the result. Signing
 * happens while the method is being called, so without an authenticator the call itself throws,
 * not the stream it would return. The token exchange goes around Send, because it retries and
 * sorts refusals by their code. Subtitles take a chain of four unsigned requests, each using an
 * address found by the one before.
 */
#include "hub/service/TovariFamilyServiceBackend.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/tasks/Waits.h"
#include "engine/web/Web.h"
#include "framework/analytics/AppInfoUtility.h"
#include "hub/core/LoginException.h"
#include "hub/core/RequestBuilder.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/service/Subtitles.h"
#include "hub/tokens/OAuthManager.h"

namespace hub {
namespace {

using namespace engine;
using RequestBuilder::BuildRequest;

constexpr int kTimeoutSeconds = 10;
constexpr int kMostAttempts = 3;

// The field is optional so that an answer without it can be told from one that says false.
struct Availability {
    std::optional<bool> isUsernameAvailable;
    ENGINE_FIELDS(isUsernameAvailable)
};

// Serves Map where the parsed body is already the result. GetEmail and UsernameAvailable must
// check a field first and so bring lambdas of their own.
template <class T>
T Read(const std::string& body) {
    return FromJsonText<T>(body);
}

// UrlFor({"base", "7", "data"}) gives "base/7/data". The parts are joined as they are, so one that
// ends in a slash leaves two in a row.
std::string UrlFor(const std::vector<std::string>& routeParts) {
    return Join(routeParts, "/");
}

// The address comes as a separate argument so that Send can pass it without its query. The summary
// is logged even if the server sent no body.
void LogWebRequestFailure(const WebError& error, const std::string& url, const std::string& context) {
    Log::Info(fmt::format("HandleWebRequestException-{} for request with url: {}    message:{}     StatusCode:{}",
                          context, url, error.what(), ToNumber(error.Status())));
    if (error.Response().body.empty()) return;
    LogSplitUtility::Log("Response Body:\t\t" + error.Response().body,
                         [](std::string_view piece) { Log::Info(piece); });
}

// Throws the exception that ends the login; a refusal that says nothing of it may be tried again.
void RaiseRefusal(const TovariBackendException& refusal, const Secret& deviceSecret) {
    constexpr int kOAuthError = 91;
    constexpr int kDeviceSecretError = 214;
    // Code 91 with "grant" anywhere in its text, such as "invalid_grant", clears the shared
    // keystore; 91 with another text ends the login but keeps the keystore; 214 clears it whatever
    // the text. With other codes this returns normally, which sends the caller on to its next
    // attempt.
    if (refusal.errorCode != kOAuthError && refusal.errorCode != kDeviceSecretError) return;
    const std::string start = "SharedLoginTokenExchange failed with unknown OAuth error: ";
    if (refusal.errorCode == kOAuthError && !Contains(refusal.error, "grant")) {
        throw LoginException(start + refusal.error, true, false, true);
    }
    TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    if (refusal.errorCode == kOAuthError) {
        Log::Error("invalid grant means credentials are invalid or expired");
        manager.LoginAccessController->ClearSharedKeystore();
        throw LoginException(
            "Saved session data is corrupt or invalid, data has been cleared. Please restart app and log "
            "in again (invalid grant)",
            true, false, false);
    }
    // Only code 214 gets this far. A blank device secret also deletes the current session, if
    // there is one; the keystore is cleared in both cases.
    if (Trim(deviceSecret.Reveal()).empty()) {
        Log::Info("DeviceSecret is not set!");
        if (manager.Session) manager.Session->Delete();
    }
    manager.LoginAccessController->ClearSharedKeystore();
    throw LoginException(
        "Saved session data is corrupted, invalid data has been cleared. Please restart app and log in "
        "again (device secret)",
        true, false, false);
}

}  // namespace

// Members are initialised in the order of their declaration, so the user data and token addresses
// must stay declared ahead of m_StubUserService, which is built from them. m_Timeout is declared
// after it, which is why the service gets the parameter `timeout` and not the member.
TovariFamilyServiceBackend::TovariFamilyServiceBackend(const IEndPointSettings& endPoints,
                                                       IAuthenticatorProvider& provider, std::string xTovariTracking,
                                                       const backend::OAuthSettings& oAuthSettings, int timeout)
    : m_AuthenticateEndPoint(endPoints.AuthenticateEndPoint()),
      m_UserDataEndPoint(endPoints.UserDataEndPoint()),
      m_TokenEndPoint(endPoints.TokenEndPoint()),
      m_FamilyServiceRoute(endPoints.FamilyServiceRoute()),
      m_UsernameAvailableEndPoint(endPoints.UsernameAvailableEndPoint()),
      m_TokenExchangeAudience(endPoints.TokenExchangeAudience()),
      m_XTovariTracking(std::move(xTovariTracking)),
      m_StubUserService(oAuthSettings.clientId, oAuthSettings.redirectUri, m_UserDataEndPoint, m_TokenEndPoint,
                        timeout),
      m_Timeout(timeout) {
    // Each newly set authenticator replaces the last. Requests that are already built keep the
    // headers they were signed with.
    provider.OnAuthenticatorSet().Add(*this, [this](const AuthenticatorPtr& set) { m_Authenticator = set; });
}

// --- Requests

WebHeaders TovariFamilyServiceBackend::AuthorizationHeader() const {
    if (!m_Authenticator) throw framework::CannotAuthenticateException();
    WebHeaders headers;
    m_Authenticator->AuthenticateRequestHeaders(headers);
    headers.Add("X-Tovari-Tracking", m_XTovariTracking);
    return headers;
}

// The assignment replaces the request's headers as a whole, so whatever adds to them, such as a
// JSON body, has to come after this call.
WebRequest TovariFamilyServiceBackend::Authenticated(std::string method, std::string url) const {
    WebRequest request = BuildRequest(std::move(method), std::move(url), kTimeoutSeconds);
    request.headers = AuthorizationHeader();
    return request;
}

// The lambda holds a bare `this`, so the backend must outlive the stream's work. It hands Send
// copies of the request and context, which the coroutine then owns.
Stream<std::string> TovariFamilyServiceBackend::Load(WebRequest request, std::string context) {
    return Stream<std::string>::FromTask(
        [this, request, context](CancellationToken token) { return Send(request, context, token); });
}

Task<std::string> TovariFamilyServiceBackend::Send(WebRequest request, std::string context, CancellationToken token) {
    // This has to be worked out before the request is moved away below. The query is dropped
    // because the address goes to the log; one that can't be parsed is logged as an empty Url.
    const std::string url = Url::Parse(request.url).value_or(Url()).WithoutQuery();
    try {
        WebResponse answer = co_await Web::Send(std::move(request), token);
        co_return std::move(answer.body);
    } catch (const WebError& error) {
        // An empty context means that this failure isn't logged here. The error is passed on
        // either way.
        if (!context.empty()) LogWebRequestFailure(error, url, context);
        throw;
    }
}

// --- The account

Stream<std::string> TovariFamilyServiceBackend::GetEmail() {
    return Load(Authenticated("GET", m_AuthenticateEndPoint), "GetEmail").Map([](const std::string& body) {
        const auto answer = FromJsonText<AuthenticateData>(body);
        if (!answer.user) throw FormatError("The family service has answered no user");
        return answer.user->email;
    });
}

Stream<std::optional<UserData>> TovariFamilyServiceBackend::GetUserData(std::string userID) {
    Log::Info("Fetching UserData...");
    return Load(Authenticated("GET", UrlFor({m_UserDataEndPoint, userID, "data"})), "GetUserData")
        .Map(Read<std::optional<UserData>>);
}

// A blank name throws from the call itself, before there is a stream. The request is not signed,
// so this works before anyone has logged in, and the name travels in a header instead of the
// address.
Stream<bool> TovariFamilyServiceBackend::UsernameAvailable(std::string username, CancellationToken) {
    if (Trim(username).empty()) throw ArgumentError("username cannot be null or whitespace");
    WebRequest request = BuildRequest("GET", m_UsernameAvailableEndPoint, kTimeoutSeconds);
    request.headers = {{"X-Tovari-User-Identifier", username}, {"X-Tovari-Tracking", m_XTovariTracking}};
    return Load(std::move(request), "UsernameAvailable").Map([](const std::string& body) {
        const auto answer = FromJsonText<Availability>(body);
        if (!answer.isUsernameAvailable) throw FormatError("Failed to parse: " + body);
        return *answer.isUsernameAvailable;
    });
}

Task<AuthorizationToken> TovariFamilyServiceBackend::CreateStubUser(CancellationToken token) {
    return m_StubUserService.CreateStubUser(std::move(token));
}

Task<> TovariFamilyServiceBackend::MigrateStubUser(std::string sourceUserId, Secret sourceUserAccessToken,
                                                   std::string destinationUserId, CancellationToken token) {
    return m_StubUserService.MigrateStubUser(std::move(sourceUserId), std::move(sourceUserAccessToken),
                                             std::move(destinationUserId), std::move(token));
}

// Succeeds with the first answer that can be read as a token. A refusal that RaiseRefusal
// recognises ends the login at once, while other failures, an unreadable token among them, use up
// an attempt.
Task<AuthorizationToken> TovariFamilyServiceBackend::SharedLoginTokenExchange(Secret idToken, Secret deviceSecret,
                                                                              std::string oauthClientId) {
    const FormFields form = DeviceSecretForm(oauthClientId, idToken, deviceSecret, m_TokenExchangeAudience);
    // With three attempts `remaining` runs 2, 1, 0, so there are at most two pauses, and the third
    // failure throws.
    for (int remaining = kMostAttempts - 1;; --remaining) {
        Log::Info("SharedLoginTokenExchange");
        // Built anew on each turn, because sending moves the request away. The form is kept
        // outside the loop and reused.
        WebRequest request = BuildRequest("POST", m_TokenEndPoint, m_Timeout);
        RequestBuilder::AppendFormData(request, form);
        request.redirects = Redirects::WithinServer;
        Log::Info("sending request: client_id " + oauthClientId);
        try {
            co_return RequestBuilder::DeserializeJsonResponse<AuthorizationToken>(
                co_await Web::Send(std::move(request)));
        } catch (const WebError& error) {
            if (const std::string& answer = error.Response().body; !answer.empty()) {
                const auto refusal = FromJsonText<TovariBackendException>(answer);
                Log::Error(refusal.error);
                // A LoginException thrown here leaves the loop, since the handlers of one try
                // don't catch what another of them throws.
                RaiseRefusal(refusal, deviceSecret);
            }
            LogWebRequestFailure(error, m_TokenEndPoint, "SharedLoginTokenExchange");
        } catch (const Error& error) {
            Log::Warning(error.what());
        }
        Log::Info(fmt::format("Request failed - Remaining attempts: {}", remaining));
        if (remaining == 0) throw LoginException("SharedLoginTokenExchange failed", true, false, true);
        // The wait stands after the handlers because C++ allows no co_await inside a catch block.
        co_await Delay(1);
        Log::Info("Retrying... POST: " + m_TokenEndPoint);
    }
}

// --- What the family's apps keep

std::string TovariFamilyServiceBackend::StorageOf(const std::string& userId, const std::string& profileId,
                                                  const std::string& appId) const {
    // For user U, profile P and app A this is the family route followed by /U/family/P/storage/A.
    return UrlFor({m_FamilyServiceRoute, userId, "family", profileId, "storage", appId});
}

Stream<std::string> TovariFamilyServiceBackend::UploadAppReport(std::string userID, std::string profileId,
                                                                std::string json) {
    const std::string url =
        UrlFor({m_FamilyServiceRoute, userID, "family", profileId, "report", framework::AppInfoUtility::GetBundleId()});
    Log::Info("Post : " + url);
    WebRequest request = Authenticated("POST", url);
    RequestBuilder::AppendJson(request, std::move(json));
    return Load(std::move(request), "UploadAppReport");
}

Stream<LearningPathPayload> TovariFamilyServiceBackend::GetLearningPath(std::string userId, std::string profileId,
                                                                        std::string appId) {
    // Reads the LEARNING_PATH entry below the app's storage address. The empty context keeps Send
    // from logging a failure, which still reaches the caller.
    return Load(Authenticated("GET", UrlFor({StorageOf(userId, profileId, appId), "LEARNING_PATH"})), "")
        .Map(Read<LearningPathPayload>);
}

Stream<std::string> TovariFamilyServiceBackend::PostLearningPath(std::string userId, std::string profileId,
                                                                 std::string appId, LearningPathPayload payload) {
    // Signing happens outside SendOrAnswerEmpty, so a missing authenticator still throws, although
    // a failed request doesn't.
    WebRequest request = Authenticated("PUT", StorageOf(userId, profileId, appId));
    RequestBuilder::AppendJson(request, ToJsonText(payload));
    return Stream<std::string>::FromTask(
        [this, request](CancellationToken token) { return SendOrAnswerEmpty(request, token); });
}

// Turns a WebError into an empty string, so the caller can't tell a failed request from an empty
// answer. Other exceptions pass through.
Task<std::string> TovariFamilyServiceBackend::SendOrAnswerEmpty(WebRequest request, CancellationToken token) {
    try {
        co_return co_await Send(std::move(request), "", token);
    } catch (const WebError& error) {
        Log::Info(error.what());
        co_return "";
    }
}

// --- The film

Stream<std::string> TovariFamilyServiceBackend::LoadSubtitles(std::string httpLiveStreamingLink, std::string language) {
    return Stream<std::string>::FromTask([this, httpLiveStreamingLink, language](CancellationToken token) {
        return FindSubtitles(httpLiveStreamingLink, language, token);
    });
}

Task<std::string> TovariFamilyServiceBackend::FindSubtitles(std::string link, std::string language,
                                                            CancellationToken token) {
    const auto get = [](std::string url) { return BuildRequest("GET", std::move(url), kTimeoutSeconds); };
    std::optional<std::string> film;
    try {
        WebRequest published = get(link);
        // The redirect is not followed, because its Location header is the result wanted here: the
        // address of the list of all playlists.
        published.redirects = Redirects::Stop;
        const WebResponse answer = co_await Web::Send(std::move(published), token);
        film = answer.headers.Find("Location");
        // Thrown inside the try so that the handler below logs it together with the link. Past the
        // try, `film` therefore has a value.
        if (!film) throw FormatError("The film's link leads nowhere");
    } catch (const Error& error) {
        Log::Error("Failed to load subtitles metadata from: " + link + ". Error:" + error.what());
        throw;
    }
    // Three loads follow in turn: the list of all playlists, the one for the language, and the
    // subtitle file. Only the first has a context and is logged by Send if it fails.
    const std::string playlistUrl =
        Subtitles::FindPlaylist(co_await Send(get(*film), "LoadSubtitles", token), language);
    const std::string playlist = co_await Send(get(playlistUrl), "", token);
    co_return co_await Send(get(Subtitles::FindFile(playlist, playlistUrl)), "", token);
}

}  // namespace hub
