#include "hub/profiles/ProfileServiceBackend.h"

#include "engine/core/Log.h"
#include "hub/core/RequestBuilder.h"
#include "hub/profiles/TovariProfileDto.h"

namespace hub {
namespace {

using namespace engine;
using profiles::ProfilePtr;

constexpr int kTimeoutSeconds = 10;
constexpr WriteOptions kSent{.unset = Unset::LeftOut};

}  // namespace

ProfileServiceBackend::ProfileServiceBackend(std::string xTovariTracking, std::string domain,
                                             IAuthenticatorProvider& authenticatorProvider,
                                             IUserIdProvider& userIdProvider)
    : m_Domain(std::move(domain)),
      m_XTovariTracking(std::move(xTovariTracking)),
      m_UserId(userIdProvider.GetUserIdOrDefault()) {
    authenticatorProvider.OnAuthenticatorSet().Add(*this, [this](const auto& set) { m_Authenticator = set; });
    userIdProvider.OnUserIdModified().Add(*this, [this](const auto& userId) { m_UserId = userId.value_or(""); });
}

Task<std::vector<ProfilePtr>> ProfileServiceBackend::GetProfiles(CancellationToken token) {
    const auto answer = FromJsonText<ProfileList>(co_await Send(BuildRequest("GET"), token));
    if (!answer.profiles) throw FormatError("The family service has answered no list of children");
    std::vector<ProfilePtr> children;
    for (const TovariProfileDto& child : *answer.profiles) children.push_back(child.ToProfile());
    co_return children;
}

Task<ProfilePtr> ProfileServiceBackend::Get(std::string id, CancellationToken token) {
    co_return FromJsonText<TovariProfileDto>(co_await Send(BuildRequest("GET", id), token)).ToProfile();
}

Task<ProfilePtr> ProfileServiceBackend::Create(std::string nickname, CancellationToken token) {
    Log::Info("Creating profile for " + nickname + " in the tovari backend.");
    WebRequest request = BuildRequest("POST");
    RequestBuilder::AppendJson(request, ToJsonText(TovariProfileDto{.nickname = nickname}, kSent));
    co_return FromJsonText<TovariProfileDto>(co_await Send(std::move(request), token)).ToProfile();
}

Task<ProfilePtr> ProfileServiceBackend::Update(ProfilePtr profile, CancellationToken token) {
    WebRequest request = BuildRequest("PUT", profile->Id());
    RequestBuilder::AppendJson(request, ToJsonText(TovariProfileDto::Of(*profile), kSent));
    // Whatever can't be read doesn't come from the service, which then doesn't know of the change.
    FromJsonText<TovariProfileDto>(co_await Send(std::move(request), token));
    co_return profile;
}

Task<ProfilePtr> ProfileServiceBackend::Delete(ProfilePtr profile, CancellationToken token) {
    co_await Send(BuildRequest("DELETE", profile->Id()), token);
    co_return profile;
}

WebRequest ProfileServiceBackend::BuildRequest(std::string method, const std::string& id) const {
    if (!m_Authenticator || !m_Authenticator->CanAuthenticate()) throw framework::CannotAuthenticateException();
    const std::string address = m_Domain + "/" + m_UserId + "/family";
    WebRequest request =
        RequestBuilder::BuildRequest(std::move(method), id.empty() ? address : address + "/" + id, kTimeoutSeconds);
    m_Authenticator->AuthenticateRequestHeaders(request.headers);
    request.headers.Add("X-Tovari-Tracking", m_XTovariTracking);
    return request;
}

Task<std::string> ProfileServiceBackend::Send(WebRequest request, CancellationToken token) {
    try {
        WebResponse answer = co_await m_Authenticator->Send(std::move(request), token);
        co_return std::move(answer.body);
    } catch (const WebError& error) {
        Log::Error(fmt::format("Error{} | StatusCode : {} | Description : {}", error.what(), ToString(error.Status()),
                               error.Response().body));
        throw;
    }
}

}  // namespace hub
