#pragma once

#include <string>

#include "engine/core/Errors.h"
#include "engine/core/Secret.h"
#include "engine/scene/Component.h"

namespace hub {

struct GoogleSignInConfiguration {
    std::string webClientId;
    bool requestEmail = true;
    bool requestIdToken = true;
    bool useGameSignIn = false;
};

struct GoogleSignInUser {
    engine::Secret idToken;
    std::string email;
};

// The device's own way to log in at Google. A user who changes their mind cancels it.
class IGoogleSignIn {
public:
    virtual ~IGoogleSignIn() = default;
    virtual engine::Task<GoogleSignInUser> SignIn(GoogleSignInConfiguration configuration) = 0;
};

// For a device without one, such as a desktop: there nobody ever gets through.
class NoGoogleSignIn final : public IGoogleSignIn {
public:
    engine::Task<GoogleSignInUser> SignIn(GoogleSignInConfiguration) override {
        return engine::FailedTask<GoogleSignInUser>(engine::OperationCancelled());
    }
};

// Stands between a login page that asks for Google and the device that knows the way there. The page's plug-in finds it
// by the name of its object and calls it by the names of its functions.
class GoogleSignInBridge : public engine::Component {
public:
    static constexpr char kObjectName[] = "GoogleSignInBridge";

    explicit GoogleSignInBridge(std::shared_ptr<IGoogleSignIn> google = std::make_shared<NoGoogleSignIn>())
        : m_Google(std::move(google)) {}

    // The Google client whose tokens our account server accepts.
    void Initilize(const std::string& webClientId) { m_Configuration = {.webClientId = webClientId}; }
    // Tells the page the outcome, unless the user has cancelled it.
    engine::Task<> UserClickedSignInButton(std::string param);

    // Both go to the browser that shows the page. One that knows nothing of Google is an InvalidCastError.
    void NotifyGoogleAuthToken(const engine::Secret& token, const std::string& email);
    void NotifyGoogleAuthError(const std::string& authError);

private:
    std::shared_ptr<IGoogleSignIn> m_Google;
    GoogleSignInConfiguration m_Configuration;
};

}  // namespace hub
