/*
 * Builds a machine from real login parts and lets the test play the browser. Whatever belongs to
 * one run of the program sits in a single optional Running, while the settings, port, keyring and
 * recorded pages live outside it and so outlast a restart. Users answers from the test's hook
 * first, then from the backend if a host was given, and otherwise from the access token itself.
 */
#include "backend/support/LoginDevice.h"

#include "backend/oauth/Pkce.h"
#include "engine/app/Application.h"
#include "engine/core/Strings.h"
#include "engine/scene/SceneObject.h"

namespace test {
namespace {

using namespace backend;
using namespace engine;

struct Claims {
    std::string sub;
    ENGINE_FIELDS(sub)
};

}  // namespace

LoginDevice::LoginDevice(TestBench& bench, OAuthSettings oauth, std::string backendHost)
    : settings(std::make_shared<OAuthSettings>(std::move(oauth))),
      m_Bench(bench),
      m_BackendHost(std::move(backendHost)) {
    settings->redirectUri = "http://localhost:" + std::to_string(port);
    m_Running.emplace(*this);
}

LoginDevice::Running::Running(LoginDevice& device)
    : store(serializer, device.m_Bench.UserFolder() / "app.json", "app"),
      users(device),
      manager(OAuthManager::AddTo(SceneObject::Create("DeepLinkReceiver"))),
      session(manager, users, store, secrets, nullptr),
      browsing(Application::UrlOpened().Subscribe([&device](const std::string& url) { device.pages.push_back(url); })) {
    manager.OverrideSettings(device.settings);
}

std::string LoginDevice::UserId() {
    return Session().LoggedIn() ? Session().CurrentUser()->Id() : "";
}

LoopbackClient LoginDevice::Visit(const std::string& url) const {
    const Url address = Url::Parse(url).value();
    LoopbackClient browser(port);
    browser.Send("GET " + address.path + "?" + address.query + " HTTP/1.1\r\nHost: localhost\r\n\r\n");
    return browser;
}

void LoginDevice::Restart() {
    Store().Save();
    // The old run must end before the bench restarts, and the keyring has to be in place before
    // the new run is built.
    m_Running.reset();
    m_Bench.Restart();
    SecretStore::UseKeyring(keyring);
    m_Running.emplace(*this);
    Store().Load();
    Session().LoadSession();
}

Task<UserInfoPtr> LoginDevice::Users::GetUserInfo(CancellationToken token) {
    if (device.userAnswer) co_return co_await device.userAnswer();
    if (!device.m_BackendHost.empty()) co_return co_await students.GetUserInfo(token);
    WebHeaders headers;
    Authenticator()->AuthenticateRequestHeaders(headers);
    // The whole header value is split at its dots, so the scheme word stays in part 0 with the
    // token's header, and part 1 is the payload.
    const std::string claims = Base64Url::Decode(Split(headers.Find("Authorization").value(), '.').at(1));
    co_return std::make_shared<UserStudentInfo>(FromJsonText<Claims>(claims).sub, "Name");
}

}  // namespace test
