#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "backend/login/LoginAccessController.h"
#include "backend/oauth/OAuthManager.h"
#include "backend/users/UserServices.h"
#include "engine/support/LoopbackClient.h"
#include "engine/support/TestBench.h"
#include "engine/support/TestKeyring.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"

namespace test {

// A machine on which somebody logs in: the real manager, loopback listener, session, store and file of secrets.
// The test plays the browser. With a backend's host, the real client asks there which student has logged in;
// without one, the user is the subject of the access token.
class LoginDevice {
public:
    // The redirect address is its own.
    LoginDevice(TestBench& bench, backend::OAuthSettings oauth, std::string backendHost = {});

    backend::OAuthManager& Manager() { return m_Running->manager; }
    backend::LoginAccessController& Session() { return m_Running->session; }
    framework::IFullDataStorage& Store() { return m_Running->store; }
    // Empty when nobody is logged in.
    std::string UserId();

    // Follows a redirect to the listener. The answer can be read after the next frame.
    LoopbackClient Visit(const std::string& url) const;
    // Ends the program, and starts it as far as loading the session.
    void Restart();

    // From the next start on. Without one there is only the file.
    std::shared_ptr<TestKeyring> keyring;
    const int port = LoopbackClient::FreePort();
    const backend::OAuthSettingsPtr settings;
    // What the browser was told to show, oldest first.
    std::vector<std::string> pages;
    // When set, it answers in the user backend's place.
    std::function<engine::Task<backend::UserInfoPtr>()> userAnswer;

private:
    struct Users : engine::Owner, backend::IUserService<backend::IUserInfo> {
        explicit Users(LoginDevice& home) : device(home), students(home.m_BackendHost, json) {}
        ~Users() override { End(); }

        framework::IAuthenticator* Authenticator() const override { return students.Authenticator(); }
        void SetAuthenticator(framework::IAuthenticator* lent) override { students.SetAuthenticator(lent); }
        engine::Task<backend::UserInfoPtr> GetUserInfo(engine::CancellationToken) override;

        LoginDevice& device;
        framework::JsonSerializor json;
        backend::UserStudentService students;
    };

    struct Running {
        explicit Running(LoginDevice& device);

        framework::JsonUtilitySerializor serializer;
        framework::FileBaseStorageWithId store;
        engine::SecretStore secrets;
        Users users;
        backend::OAuthManager& manager;
        backend::LoginAccessController session;
        engine::Subscription browsing;
    };

    TestBench& m_Bench;
    std::string m_BackendHost;
    std::optional<Running> m_Running;
};

}  // namespace test
