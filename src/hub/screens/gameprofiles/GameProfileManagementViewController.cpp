/*
 * Shows a family's profiles and leads to a launched child, by a click, by creation or because
 * there is just one. Refresh synchronizes, then OnGameProfilesInitialized fills the list, renews
 * the subscriptions and chooses between list and form. From then on the manager's states drive
 * OnStateChanged, and the form's events drive CreateProfileAsync. m_Shown and m_Form are cleared
 * before new subscriptions go in, so that nothing is handled twice.
 */
#include "hub/screens/gameprofiles/GameProfileManagementViewController.h"

#include <fmt/core.h>

#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"
#include "framework/kit/Kit.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/dialogs/UserChoiceDialogExtension.h"
#include "hub/profiles/ProfileExtensions.h"
#include "hub/screens/profiles/AvatarStore.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {

using namespace engine;
using namespace framework::kit;
using framework::View;
using profiles::ProfileManagerStatePtr;
using profiles::ProfilePtr;

namespace {

Node Busy(std::string name, float size) {
    return Stack(std::move(name), {Wheel("Wheel").Size(kAll, kAll)})
        .PassThrough()
        .Size(size, size)
        .With<View>(View::Starts::Hidden);
}

// Stops at the given number: 8 children with a limit of 6 give the first 6. Without a hub the
// avatar is null, and the tile keeps the picture it has.
template <class List>
std::vector<ProfileViewData> ViewDataOf(const List& children, std::size_t most = SIZE_MAX) {
    const TovariFamilyManager* const hub = TovariFamilyManager::Instance();
    std::vector<ProfileViewData> data;
    for (const ProfilePtr& child : children) {
        if (data.size() == most) break;
        data.push_back(
            {child->Id(), child->Nickname(), hub ? hub->AvatarContentBundle->GetSprite(GetEmoteId(*child)) : nullptr});
    }
    return data;
}

}  // namespace

// clang-format off
Node GameProfileManagementViewController::Tree() {
    constexpr TextStyle kQuestion = Type(FontFace::Title, 36, 24);
    return Sheet("Profiles", 744, Seal("Icons/Group", kLagoon), {
        Text("First", kQuestion, "first_profile_title").Hidden().Into(titleFirstUser),
        Text("Returning", kQuestion, "who_plays_title").Into(titleReturningUser),
        Stack("Middle", {
            Embed<GameProfileListView>("List").Into(gameProfileListView),
            Embed<GameProfileCreatorView>("Creator").Into(gameProfileCreatorView),
            Busy("Spinner", 96).At(kCenter).Into(spinner),
        }).Height(316).Or(Upright().Height(380)),
        Embed<TovariAccountManagementView>("Account").With<TovariAccountManagementViewController>()
            .Into(accountManagement),
        // Over a game the other corner has the way back.
        Busy("SpinnerSmall", 40).At(kTopLeft, {36, -32}).Into(spinnerSmall),
    }).Padding({72, 48, 44}).Or(Upright().Padding({64, 32, 32}).Gap(8).Offset({0, -16}).Width(367));
}
// clang-format on

void GameProfileManagementViewController::Start() {
    if (!userDialog) userDialog = Scenes::FindComponent<UserDialogManager>();
    if (refreshOnStart) Refresh({});
}

// --- The children

Task<> GameProfileManagementViewController::Refresh(CancellationToken cancellation) {
    Log::Info("GameProfileManagementViewController.Refresh");
    // Makes ShowBusy take the large spinner at each refresh, not just the first.
    initialized = false;
    ShowBusy();
    if (!offlineMode) {
        try {
            co_await Manager->Synchronize(cancellation);
        } catch (...) {
            Log::Exception(std::current_exception(), "the children of the family");
        }
    }
    OnGameProfilesInitialized();
}

void GameProfileManagementViewController::OnGameProfilesInitialized() {
    initialized = true;
    HideBusy();
    Log::Info(fmt::format("gameProfileListView.CreationEnabled: {}",
                          gameProfileListView->CreationEnabled() ? "True" : "False"));
    // The list must be filled before hasRoom is worked out, since that counts the profiles in it.
    gameProfileListView->SetProfiles(ViewDataOf(Manager->Profiles(), profileViewCapacity));
    m_Shown.Clear();
    m_Shown.Add(gameProfileListView->OnGameProfileCreationRequest.Subscribe(
        WhileAlive([this] { SetProfileCreatorActive(true); })));
    m_Shown.Add(gameProfileListView->OnGameProfileClicked.Subscribe(
        WhileAlive([this](const ProfileViewData& data) { OnGameProfileClicked(data); })));

    const TovariFamilyManager* const hub = TovariFamilyManager::Instance();
    // With maxChildProfiles at 4, three listed children leave room and four don't. Without a hub
    // no limit applies here.
    const bool hasRoom = !hub || std::ssize(gameProfileListView->Profiles()) <
                                     static_cast<std::ptrdiff_t>(hub->Settings->maxChildProfiles);
    // Comes before the subscription to the states, because their first one can redraw the list,
    // and only a redraw reads this flag.
    gameProfileListView->SetCreationEnabled(!offlineMode && hasRoom);
    // The present state comes at once, and launches an only child.
    m_Shown.Add(Manager->States().Subscribe(
        WhileAlive([this](const ProfileManagerStatePtr& state) { OnStateChanged(state); })));

    const int count = Manager->Count();
    // Without children the form and the first title show; otherwise the list and the other title
    // do, and a form still open is closed.
    SetProfileCreatorActive(count == 0);
    gameProfileListView->SetVisible(count > 0);
    titleFirstUser->SetActive(count == 0);
    titleReturningUser->SetActive(count > 0);
    accountManagement->Initialize(count);
}

void GameProfileManagementViewController::OnStateChanged(const ProfileManagerStatePtr& state) {
    // A logout takes the children away one by one, and the last of them is no only child.
    const TovariFamilyManager* const hub = TovariFamilyManager::Instance();
    const bool isLoggingOut = hub && !hub->LoginAccessController->LoggedIn();
    // This holds for later states too: a family that comes down to one child launches that child,
    // unless a logout is the cause. Without a hub no logout is assumed.
    if (state->profiles.size() == 1 && !isLoggingOut) {
        return OnGameProfileClicked(ViewDataOf(state->profiles).front());
    }
    gameProfileListView->SetProfiles(ViewDataOf(Manager->Profiles()));
}

void GameProfileManagementViewController::OnGameProfileClicked(const ProfileViewData& data) {
    // The tile holds a copy of the data, so the child is looked up again by id; it may have been
    // removed since the list was drawn.
    const ProfilePtr child = Manager->Get(data.id);
    if (!child) return Log::Error("The child has left the family");
    Manager->SetCurrent(child);
    OnProfileLaunched(child);
}

// --- Another child

void GameProfileManagementViewController::SetProfileCreatorActive(bool active) {
    // An open form is left alone, since showing it anew would empty the field while somebody
    // types.
    if (active && gameProfileCreatorView->Visible()) return;
    gameProfileCreatorView->SetVisible(active);
    m_Form.Clear();
    if (!active) return;
    m_Form.Add(gameProfileCreatorView->OnGameProfileValidated.Subscribe(
        WhileAlive([this](const ProfileViewData& data) { CreateProfileAsync(data); })));
    m_Form.Add(gameProfileCreatorView->OnGameProfileCancelled.Subscribe(WhileAlive([this] {
        // A family without children can't leave the form.
        if (Manager->Count() > 0) SetProfileCreatorActive(false);
    })));
}

// Takes the data by value, because the event's reference may be gone once the coroutine is
// suspended.
Task<> GameProfileManagementViewController::CreateProfileAsync(ProfileViewData data) {
    // Closed before the wait, so the same form can't be saved again meanwhile.
    SetProfileCreatorActive(false);
    ShowBusy();
    ProfilePtr child;
    try {
        child = co_await Manager->SynchronizedCreate(data.nickname, Token());
    } catch (const Error&) {
        Log::Exception(std::current_exception(), "creating a child");
    }
    // Null after a caught Error, or if the manager gave no child. The alert is awaited here
    // because C++ allows no co_await inside a catch block.
    if (!child) co_return co_await TellFailure();
    OnProfileCreated();
    HideBusy();
    // With autoSelectNewlyCreatedProfile the new child becomes the current one and is launched.
    // Without it, the child becomes current only if there was none, and the list shows instead of
    // a launch.
    if (autoSelectNewlyCreatedProfile || !Manager->Current()) Manager->SetCurrent(child);
    if (autoSelectNewlyCreatedProfile) {
        OnProfileLaunched(child);
    } else {
        gameProfileListView->SetVisible(true);
    }
}

Task<> GameProfileManagementViewController::TellFailure() {
    HideBusy();
    co_await UserChoiceDialogExtension::RequestAlert(*userDialog, "Something went wrong", "Please, try again", "Ok")
        .First();
    // With children there is still a list to go back to. Without any, the form closed by
    // CreateProfileAsync opens again with new handlers.
    if (Manager->Count() > 0) co_return;
    gameProfileListView->SetVisible(false);
    SetProfileCreatorActive(true);
}

// --- What shows

void GameProfileManagementViewController::Close() {
    gameProfileCreatorView->SetVisible(false);
    gameProfileListView->SetVisible(false);
    HideBusy();
}

void GameProfileManagementViewController::ShowBusy() {
    (initialized ? spinnerSmall : spinner)->SetVisible(true);
}

void GameProfileManagementViewController::HideBusy() {
    // Both are hidden, because initialized may have changed since ShowBusy: after a refresh it is
    // already true, although the large spinner was the one shown.
    for (const auto& indicator : {spinner, spinnerSmall}) {
        indicator->SetVisible(false);
        indicator->Object().SetActive(false);
    }
}

}  // namespace hub
