/*
 * Runs the main menu: it puts title, colour and decor in place, shows or hides the profile
 * selector, and starts a session for the profile that is tapped. Inject has to fill the managers
 * before Start uses them. The listeners are dropped for the time of a launch and come back only if
 * it fails.
 */
#include "accounts/mainmenu/MainMenuController.h"

#include "engine/audio/Audio.h"
#include "engine/container/Container.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/tasks/Waits.h"

namespace accounts {

using namespace engine;
using profiles::ProfilePtr;

namespace {

// It goes on when the menu has given way to the game. After a failure nobody counts as playing.
Task<> StartOrTearDown(profiles::IProfileSessionManager* sessions, ProfilePtr profile) {
    // A coroutine can't co_await inside a catch block, so the error is kept here and the teardown
    // waits until the block is left.
    std::exception_ptr failure;
    try {
        co_await sessions->Start(profile);
        co_return;
    } catch (...) {
        failure = std::current_exception();
    }
    co_await sessions->TearDownAll();
    std::rethrow_exception(failure);
}

}  // namespace

void MainMenuController::OnProfileLaunched(const std::string& profileId) {
    const ProfilePtr profile = m_ProfileManager->Get(profileId);
    // An unknown id leaves before the listeners are dropped, so the menu still answers the next
    // tap.
    if (!profile) return;
    // A second tap must not start a second game.
    RemoveListeners();
    Audio::PlayEffect(start, startVolume);
    Launch(profile);
}

Task<> MainMenuController::Launch(ProfilePtr profile) {
    std::exception_ptr failure;
    try {
        co_await StartOrTearDown(m_ProfileSessionManager, profile);
        co_return;
    } catch (...) {
        failure = std::current_exception();
    }
    // Reached only after a failure, once the teardown has ended or has itself thrown. The error
    // still goes on to whoever holds the task.
    AddListeners();
    std::rethrow_exception(failure);
}

void MainMenuController::Inject(Container& container) {
    container.Fill(m_ProfileSessionManager, m_LoginAccess, m_ProfileManager, m_Settings);
}

void MainMenuController::Start() {
    InitializeCustomization();
    AddListeners();
    screen->ShowTutorArrow(m_ProfileManager->Count() == 0);
    InitializeProfileSelectorAsync();
}

void MainMenuController::InitializeCustomization() {
    screen->SetPedestalColor(m_Settings->pedestalColor);
    if (!m_Settings->customDecorPrefab.empty()) {
        ObjectTemplate::Instantiate(m_Settings->customDecorPrefab, &screen->CustomDecorContainer());
    }
    // The container may already hold a title, which must go before the configured one comes in.
    for (SceneObject* child : screen->TitleContainer().Children()) child->Destroy();
    ObjectTemplate::Instantiate(m_Settings->titleResourcePath, &screen->TitleContainer());
}

Task<> MainMenuController::InitializeProfileSelectorAsync() {
    co_await Delay(0.2f);
    ProfileSelectorView& selector = screen->ProfileSelector();
    // Read after the delay, so profiles that arrive in the meantime count.
    selector.SetVisible(!selector.Profiles().empty());
}

void MainMenuController::AddListeners() {
    m_Listeners.Add(screen->ProfileSelector().onProfileLaunched.Subscribe(
        WhileAlive([this](const std::string& id) { OnProfileLaunched(id); })));
    // Another user may have other profiles, so the selector's visibility is worked out again.
    m_Listeners.Add(m_LoginAccess->OnCurrentUserChanged.Subscribe(
        WhileAlive([this](const backend::UserInfoPtr&) { InitializeProfileSelectorAsync(); })));
}

}  // namespace accounts
