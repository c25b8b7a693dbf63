#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/tasks/Task.h"
#include "hub/core/LoginScreenLaunchData.h"
#include "hub/tokens/SharedLogin.h"

namespace hub {

class TovariFamilyManager;

// Takes the hub from its start to its first screen, and sees to it that somebody is logged in by then: a parent, or an
// anonymous account. Each state says itself how it goes on. Where one leads to the login menu, that menu decides; the
// onboarding leads on by itself. What no state expects is shown to the user, and ends the program.
class LaunchStateMachine : public engine::Owner {
public:
    enum class State { Initialize, ApplyPatchesAndFixes, VerifyLogin, VerifySession, ReadyToLaunchApp };

    // The manager must outlive it. Nothing replaces the splash before `splashscreenCompleted` has ended.
    // A scene that is named takes the place of the first one, whichever that would have been.
    LaunchStateMachine(TovariFamilyManager& manager, engine::Task<> splashscreenCompleted, std::string firstScene = {})
        : m_Manager(manager), m_SplashscreenCompleted(splashscreenCompleted), m_FirstScene(std::move(firstScene)) {}
    ~LaunchStateMachine() { End(); }

    State CurrentState() const { return m_CurrentState; }

    void Launch() { LaunchFromState(State::Initialize); }
    void LaunchFromState(State state);
    void Next();
    void RetryCurrentState();

private:
    using Action = std::function<void()>;

    // Nobody awaits the launch, so this is where its failures end.
    engine::Task<> Run(engine::Task<> step);

    engine::Task<> RunState();
    engine::Task<> Initialize();
    engine::Task<> ApplyPatchesAndFixes();
    engine::Task<> VerifyLogin();
    engine::Task<> VerifySession();
    engine::Task<> ReadyToLaunchApp();

    // These answer whether their state goes on.
    engine::Task<bool> RefreshExpiredLogin(SharedLoginUsersList list);
    engine::Task<bool> ReplaceStubUser(SharedLoginUsersList list, bool deeplinkHasUserId);
    engine::Task<bool> RefreshAccount();

    // Whether the user that the link names is logged in now.
    engine::Task<bool> FollowDeeplink(SharedLoginUsersList list);
    engine::Task<> LoginWithDeeplinkUser(SharedLoginUsersList list, std::string uuid, std::string profileId);
    // False when nobody could be logged in; then the program ends.
    engine::Task<bool> LoadOrCreateStubUser();
    engine::Task<> GoToLogin(bool skipSharedLogin, bool skipWebLogin, Action onLoginSuccess,
                             Action onLoginFailedOrSkipped);
    engine::Task<> GoToOnboarding();
    engine::Task<> PlayAnonymously();

    engine::Task<> ShowAlert(std::string title, std::string message, std::string ok);
    engine::Task<> ShowFatalErrorAndQuit();
    // In English where there are no texts yet.
    std::string Text(std::string_view key, std::string_view english) const;
    SharedLoginUsersList SharedLoginUsers() const;

    TovariFamilyManager& m_Manager;
    engine::Task<> m_SplashscreenCompleted;
    std::string m_FirstScene;
    State m_CurrentState = State::Initialize;
};

}  // namespace hub
