/*
 * Runs the screen on which profiles are listed, edited, synchronised, deleted and created. The
 * profile manager holds the profiles, and the list follows it: Start fills the rows and listens
 * for added and updated profiles, while a removal takes its row out through RemoveFromList. A
 * click on a row goes through OnProfileAction to a coroutine, which switches that action off while
 * it works. m_Watches holds, by profile id, the subscription that keeps the row's synchronisation
 * state up to date. Inject has to come before Start, which uses what it resolves.
 */
#include "accounts/profiles/ProfileManagementController.h"

#include "accounts/base/Scenes.h"
#include "accounts/dialogs/UserChoiceDialog.h"
#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/profiles/SortByText.h"
#include "accounts/profiles/StateToShow.h"
#include "accounts/profiles/SynchronizationStatusView.h"
#include "backend/http/BackendErrors.h"
#include "engine/audio/Audio.h"
#include "engine/container/Container.h"
#include "engine/core/Crypto.h"
#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/Time.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Input.h"
#include "engine/tasks/Combine.h"
#include "engine/tasks/Debounced.h"
#include "framework/localization/LegacyLocalizationManager.h"

namespace accounts {

using namespace engine;
using framework::LegacyLocalizationManager;
using profiles::IProfile;
using profiles::ProfilePtr;
using profiles::ProfileSynchronizationException;
using profiles::SynchronizationState;

namespace {

// These must equal the names that ProfileListItemView::Tree gives its actions.
constexpr std::string_view kEdit = "edit";
constexpr std::string_view kDelete = "delete";
constexpr std::string_view kSynchronize = "synchronize";

// The spinner of a removal stays at least that long, or nobody would know what has flashed up.
constexpr float kLeastSpinnerSeconds = 1;

std::string Text(std::string_view key) {
    return LegacyLocalizationManager::Get(key);
}

// Switches an action of a row off until the answer ends.
Subscription Occupy(const Ref<ProfileListItemView>& row, std::string_view action) {
    const Ref<ProfileListItemActionView> view = row->GetAction(action);
    // A row without that action has nothing to switch back on, so the subscription is empty.
    if (!view) return {};
    view->SetEnabled(false);
    return Subscription([view] {
        // Checked again because the row may be gone by then, as it is after a deletion.
        if (view) view->SetEnabled(true);
    });
}

// What an edit has replaced, from the moment when it was written into the profile until it is online.
struct Former {
    std::string name;
    std::string avatar;
};

void TakeBack(std::optional<Former>& former, const ProfilePtr& profile, profiles::IProfileManager& manager) {
    // Empty when the change was not applied, or when it has been saved or taken back already.
    if (!former) return;
    profile->SetNickname(former->name);
    SetAvatar(*profile, former->avatar);
    // Emptied here so that a second call does nothing: SaveEdit calls this after a failure, and
    // its scope exit calls it once more.
    former.reset();
    profile->InternalUpdate();
    // The profile may have been removed while the edit was under way, and then there is nothing in
    // the manager to update.
    if (manager.Contains(*profile)) manager.Update(profile);
}

}  // namespace

// --- The list

void ProfileManagementController::RefreshList() {
    ProfileListView& list = *screen->profileList;
    // Makes rows for new profiles and puts all of them in order. Rows that exist keep their
    // contents, since OnProfileRefreshed renews those, and rows of removed profiles are not looked
    // for here, since RemoveFromList takes them out.
    for (int index = 0; const ProfilePtr& profile : SortedProfiles()) {
        ProfileListItemView& row = list.ContainsProfileItem(profile->Id())
                                       ? list.GetProfileItem(profile->Id())
                                       : list.CreateProfileItem(ToViewData(*profile, *m_ProfileAvatarBundle, true));
        if (IsOnline(*profile)) {
            RefreshSynchronizationStatus(profile, row);
        } else if (ProfileListItemActionView* const action = row.GetAction(kSynchronize)) {
            // A profile that is not online has nothing to synchronise with, so its button is
            // hidden.
            action->Object().SetActive(false);
        }
        row.Object().SetSiblingIndex(index++);
    }
    RefreshCapacity();
}

std::vector<ProfilePtr> ProfileManagementController::SortedProfiles() const {
    struct Entry {
        ProfilePtr profile;
        std::string className;
    };
    std::vector<Entry> entries;
    for (const ProfilePtr& profile : m_ProfileManager->Profiles()) {
        auto classes = GetGroupViewDatas(*profile);
        // Sorted so that a profile in several classes counts under the first by name: one in "2B"
        // and "1A" is listed with "1A". Without a class the key is the empty text.
        SortByText(classes, *m_LocaleManager, &ProfileViewData::Group::name);
        entries.push_back({profile, classes.empty() ? "" : classes.front().name});
    }
    // Sorts by the lesser key first, so the sort by class that follows must leave equals in their
    // order. Take Bear and Fox of 2B and Owl of 1A: by nickname they stand Bear, Fox, Owl, and
    // then by class Owl, Bear, Fox.
    SortByText(entries, *m_LocaleManager, [](const Entry& entry) { return entry.profile->Nickname(); });
    SortByText(entries, *m_LocaleManager, &Entry::className);
    std::vector<ProfilePtr> sorted;
    for (const Entry& entry : entries) sorted.push_back(entry.profile);
    return sorted;
}

void ProfileManagementController::RefreshCapacity() {
    // A full device has no room: with a capacity of 30, the 30th profile switches off both
    // creating and importing, and a removal that calls this switches them on again.
    const bool hasRoom = m_ProfileManager->Count() < m_ProfileManager->Capacity();
    screen->createProfileButton->SetInteractable(hasRoom);
    importController->SetEnabled(hasRoom);
}

void ProfileManagementController::OnProfileRefreshed(const ProfilePtr& profile) {
    // An update may concern a profile that has no row, and is then ignored.
    if (!screen->profileList->ContainsProfileItem(profile->Id())) return;
    ProfileListItemView& row = screen->profileList->GetProfileItem(profile->Id());
    // The row's own state is passed back in, so that a refresh does not change whether it can be
    // used.
    row.SetProfile(ToViewData(*profile, *m_ProfileAvatarBundle, row.Interactable()));
    // An edit may have given it its synchroniser.
    if (IsOnline(*profile) && !m_Watches.contains(profile->Id())) RefreshSynchronizationStatus(profile, row);
}

void ProfileManagementController::OnProfileImport() {
    m_Analytics->LogEvent("Import Profile");
    RefreshList();
}

// A new watch of the same profile ends the one before.
void ProfileManagementController::RefreshSynchronizationStatus(const ProfilePtr& profile,
                                                               const ProfileListItemView& row) {
    auto* const view = row.Object().GetComponentInChildren<ISynchronizationStatusView>();
    if (!view) return;
    const profiles::ProfileSynchronizerPtr synchronizer = m_ProfileSynchronizerManager->TryGet(*profile);
    // Without a synchroniser the view shows None, and below the old watch is ended without a new
    // one.
    view->SetState(synchronizer ? StateToShow(*synchronizer) : SynchronizationState::None);
    // Has to come before the emplace below, which would leave an entry under the same id as it is
    // and drop the new watch.
    m_Watches.erase(profile->Id());
    if (!synchronizer) return;
    // The interface pointer alone cannot tell whether the view still exists, so a reference to the
    // same object as a component is kept beside it and checked before each write.
    const auto show = [view, shown = Ref(dynamic_cast<Component*>(view))](SynchronizationState state) {
        if (shown) view->SetState(state);
    };
    const auto read = [synchronizer] { return StateToShow(*synchronizer); };
    m_Watches.emplace(profile->Id(), profiles::StateChanges(read, Token()).Subscribe(show));
}

// --- What can be done with a row

void ProfileManagementController::OnProfileAction(ProfileListItemView& row, const std::string& action) {
    // Names other than these three are ignored.
    if (action == kEdit) Edit(row);
    if (action == kDelete) Delete(row);
    if (action == kSynchronize) SynchronizeByHand(row);
}

Task<> ProfileManagementController::Edit(RowRef row) {
    // Looked up by id, because the row holds a copy of the data and not the profile itself.
    const ProfilePtr profile = m_ProfileManager->Get(row->Profile().id);
    if (!profile) co_return;
    // Lives as long as this coroutine, so the action comes back on after saving, cancelling or
    // failing alike.
    const Subscription occupied = Occupy(row, kEdit);
    try {
        const ProfileViewData data = co_await AskForEdit(row->Profile());
        // Inside the try as well, so a cancellation during saving ends as quietly as closing the
        // editor.
        co_await SaveEdit(profile, data);
    } catch (const OperationCancelled&) {
        Log::Info("Edit cancelled");
    }
}

Task<ProfileViewData> ProfileManagementController::AskForEdit(ProfileViewData data) {
    const TaskCompletionSource<ProfileViewData> answer;
    // Drops the listeners of an earlier edit, or one confirmation would answer both.
    m_Editing.Clear();
    m_Editing.Add(editorView->onValidate.Subscribe(
        [answer](const IProfileView& editor) { answer.SetResult(ProfileViewData(editor.Profile())); }));
    // Closing cancels the task, so the await below throws OperationCancelled, which Edit catches.
    // Nothing is saved then.
    m_Editing.Add(editorView->onClose.Subscribe([answer](const IProfileView&) { answer.SetCancelled(); }));
    editorView->SetProfile(std::move(data));
    editorView->SetNameInputEnabled(true);
    editorView->SetVisible(true);
    // Clears the listeners on both ways out, also when the await throws.
    const ScopeExit done([listeners = &m_Editing] { listeners->Clear(); });
    co_return co_await answer.GetTask();
}

Task<> ProfileManagementController::SaveEdit(ProfilePtr profile, ProfileViewData data) {
    editorView->SetVisible(false);
    // A quick hand opens it in the moment between the yes to a removal and its beginning.
    if (!m_ProfileManager->Contains(*profile)) co_return;
    Subscription spinner = m_Spinner->ShowFor(this);

    // Shared by the change, the scope exit and this coroutine, which have to see the same state.
    // It stays empty until the change is applied, so a failure before that takes nothing back.
    const auto former = std::make_shared<std::optional<Former>>();
    const auto change = [data, former](IProfile& target) {
        // Read right before the overwrite, so it holds what this edit really replaces.
        former->emplace(target.Nickname(), GetAvatar(target));
        target.SetNickname(data.name);
        // No avatar in the data means that the old one stays.
        if (data.avatar) SetAvatar(target, data.avatar->Name());
    };
    // Also when the screen goes meanwhile. The synchronisers have to hear of it, or they would send the edit later.
    const ScopeExit takeBackUnlessSaved(
        [former, profile, manager = m_ProfileManager] { TakeBack(*former, profile, *manager); });
    // The failure is taken as a value because a co_await is not allowed inside a catch block, and
    // the message below needs one.
    const std::exception_ptr failure =
        co_await FailureOf(m_ProfileManager->SynchronizedChange(profile, change, Token()));
    // Saved: emptying the former values keeps the scope exit from taking the edit back.
    if (!failure) co_return former->reset();
    // Before the question, so that the old name is back while the teacher reads the message and
    // not just after it is closed.
    TakeBack(*former, profile, *m_ProfileManager);
    // The coroutine stays in Ask until the dialog is answered, and the spinner would run on behind
    // it.
    spinner.Cancel();
    // A failed synchronisation is an expected outcome and is not logged as an exception, though
    // the message below appears for it too.
    if (!FindError<ProfileSynchronizationException>(failure)) Log::Exception(failure);
    co_await Ask({.title = Text("Corvane.Profiles.Edit.Title"),
                  .message = Text(backend::IsNetworkError(failure) ? "Corvane.Dialog.NoConnexion.Message"
                                                                   : "Corvane.Dialog.SomethingWrong.Message"),
                  .ok = Text("Corvane.Ok")});
}

Task<> ProfileManagementController::Delete(RowRef row) {
    constexpr float kAnswerSeconds = 0.3f;
    // Copied before the first await, after which the row may no longer exist.
    const std::string name = row->Profile().name;
    const std::string title = Text("Corvane.Profiles.Delete.Warn.Title");
    const bool isWanted =
        co_await Ask({.title = title,
                      .message = LegacyLocalizationManager::Get("Corvane.Profiles.Delete.Warn.Message", name),
                      .ok = Text("Corvane.Yes"),
                      .cancel = Text("Corvane.No")});
    co_await Delay(kAnswerSeconds);
    // The row can vanish during the question or the delay, and the profile can be gone from the
    // manager; in both cases there is nothing left to delete. Answering no ends here too.
    const ProfilePtr profile = isWanted && row ? m_ProfileManager->Get(row->Profile().id) : nullptr;
    if (!profile) co_return;

    const Subscription occupied = Occupy(row, kDelete);
    const float start = Time::Now();
    Subscription spinner = m_Spinner->ShowFor(this);
    std::exception_ptr failure;
    try {
        co_await m_ProfileManager->SynchronizedRemove(profile, Token());
        // Reached when the removal has succeeded; after an error the row stays for now.
        RemoveFromList(*profile, "===> deleted profile {0} from menu");
    } catch (const Error&) {
        // Kept for later, since the question that may follow needs a co_await, which a catch block
        // cannot hold.
        failure = std::current_exception();
    }
    if (FindError<ProfileSynchronizationException>(failure)) {
        // This failure is dealt with by the question, so it is cleared and not thrown again at the
        // end.
        failure = nullptr;
        spinner.Cancel();
        if (co_await Ask({.title = title,
                          .message = LegacyLocalizationManager::Get("Corvane.Profiles.Delete.Warn.DeleteNonSync",
                                                                    profile->Nickname()),
                          .ok = Text("Corvane.Profiles.Delete.Warn.DeleteAnyways"),
                          .cancel = Text("Corvane.No")})) {
            // Removes the profile without synchronising it, after a second yes.
            m_ProfileManager->Remove(profile);
            RemoveFromList(*profile, "===> deleted profile {0} from menu even if not synchronized");
        }
    }
    // Counted from the start of the removal: if it took 0.4 seconds this waits for another 0.6,
    // and after 1.3 seconds it does not wait at all.
    if (const float rest = start + kLeastSpinnerSeconds - Time::Now(); rest > 0) co_await Delay(rest);
    RefreshCapacity();
    // Thrown last, so that the wait and the refresh of the buttons happen for a failed removal as
    // well.
    if (failure) std::rethrow_exception(failure);
}

void ProfileManagementController::RemoveFromList(const IProfile& profile, std::string_view message) {
    // Ended before the row goes, so that no further state is sent to its view.
    m_Watches.erase(profile.Id());
    if (screen->profileList->ContainsProfileItem(profile.Id())) screen->profileList->RemoveProfileItem(profile.Id());
    Audio::PlayEffect(AudioClip::Load("Sons/removeProfileAudioClip"));
    Log::Info(CompositeFormat(message, profile.ToString()));
    // When the removed profile was the current one, the first of those left takes its place. With
    // none left there is no current profile.
    if (!m_ProfileManager->Current() && m_ProfileManager->Count() > 0) {
        m_ProfileManager->SetCurrent(m_ProfileManager->Profiles().front());
    }
}

Task<> ProfileManagementController::SynchronizeByHand(RowRef row) {
    const ProfilePtr profile = m_ProfileManager->Get(row->Profile().id);
    if (!profile) co_return;
    const Subscription occupied = Occupy(row, kSynchronize);
    // Started here but awaited further down, so that the row already shows the state while the
    // work goes on.
    const Task<ProfilePtr> synchronization = m_ProfileManager->Synchronize(profile, Token());
    // It may have got its synchroniser only now.
    RefreshSynchronizationStatus(profile, *row);
    try {
        co_await synchronization;
        // Skipped when the synchronisation throws, as the catch below takes over.
        m_ProfileManager->Update(profile);
    } catch (const ProfileSynchronizationException& problem) {
        Log::Info(fmt::format("Problem while synchronizing a profile from menu: {}", problem.what()));
    }
}

// --- A new profile, without a student behind it

void ProfileManagementController::OnProfileCreationRequest() {
    // Ends the listeners of an earlier request, so that one confirmation makes one profile.
    m_Creation.Clear();
    m_Creation.Add(creatorView->onValidate.Subscribe(WhileAlive(
        [this](const IProfileView& creator) { OnProfileCreationValidate(ProfileViewData(creator.Profile())); })));
    m_Creation.Add(creatorView->onClose.Subscribe(WhileAlive([this](const IProfileView&) { m_Creation.Clear(); })));
    // An empty profile clears what was typed the last time.
    creatorView->SetProfile({});
    creatorView->SetVisible(true);
}

void ProfileManagementController::OnProfileCreationValidate(const ProfileViewData& created) {
    // First of all, so that a second confirmation finds no listener and creates no twin.
    m_Creation.Clear();
    creatorView->SetVisible(false);
    const auto profile = std::make_shared<profiles::Profile>(Crypto::NewGuid(), created.name);
    // If no picture was chosen, a random one from the bundle is taken.
    const Texture* const avatar = created.avatar ? created.avatar : m_ProfileAvatarBundle->GetRandomAvatar();
    SetAvatar(*profile, avatar->Name());
    SetCulture(*profile, m_LocaleManager->CurrentLocaleUI().GetCultureInfo());
    AddLocalGroup(*profile);
    // Last, because adding leads to RefreshList, which builds the row from the name, avatar and
    // group set above.
    m_ProfileManager->Add(profile);
}

// --- Questions, and the way out

// A dialog that is closed from elsewhere says no.
Task<bool> ProfileManagementController::Ask(UserDialogRequest request) {
    try {
        co_return co_await RequestChoice(*m_UserDialog, std::move(request)).First(Token());
    } catch (const OperationCancelled&) {
        co_return false;
    }
}

void ProfileManagementController::OnEscape() {
    // Escape closes one thing at a time: the question dialog keeps the key to itself, then the
    // creator and the editor are hidden, and with neither open it leaves the screen, unless an
    // import is running.
    if (m_UserDialog->HoldsEscape()) return;
    if (creatorView->Visible()) return creatorView->OnHide();
    if (editorView->Visible()) return editorView->OnHide();
    if (!importController->Importing()) OnBackButtonClicked();
}

Task<> ProfileManagementController::OnBackButtonClicked() {
    // A second press during the transition finds the flag set and does nothing.
    if (std::exchange(m_IsLeaving, true)) co_return;
    // Reset also when the change of scene fails, so that the teacher can try again.
    const ScopeExit done([this] { m_IsLeaving = false; });
    co_await GoToScene(*m_TransitionerManager, kMainMenuScene);
}

void ProfileManagementController::Inject(Container& container) {
    m_Settings = &container.Resolve<Settings>();
    m_Spinner = container.Resolve<framework::SpinnerView>();
    container.Fill(m_LoginAccess, m_UserDialog, m_LocaleManager, m_ProfileManager);
    m_ProfileSynchronizerManager = &container.Resolve<profiles::ISynchronizerManager<IProfile>>();
    container.Fill(m_ProfileAvatarBundle, m_Analytics, m_TransitionerManager);
}

void ProfileManagementController::Start() {
    // Hides the button altogether where local profiles are not enabled; RefreshCapacity merely
    // greys it out.
    screen->createProfileButton->Object().SetActive(m_Settings->localProfilesEnabled);
    RefreshList();
    constexpr float kBurst = 0.25f;
    screen->onBack.Add(*this, Debounced(*this, kBurst, [this] { OnBackButtonClicked(); }));
    screen->onCreateProfile.Add(*this, Debounced(*this, kBurst, [this] { OnProfileCreationRequest(); }));
    screen->profileList->onProfileAction.Add(
        *this, [this](ProfileListItemView& row, const std::string& action) { OnProfileAction(row, action); });
    importController->onProfileImport.Add(*this, [this] { OnProfileImport(); });
    // Another user may bring other profiles, so rows and order are worked out again.
    m_LoginAccess->OnCurrentUserChanged.Add(*this, [this](const backend::UserInfoPtr&) { RefreshList(); });
    // Also one by one while students are imported, or a failure among them would seem to have stopped the rest.
    m_ProfileManager->onAdded().Add(*this, [this](const ProfilePtr&) { RefreshList(); });
    m_ProfileManager->onUpdated().Add(*this, [this](const ProfilePtr& profile) { OnProfileRefreshed(profile); });
}

void ProfileManagementController::Update() {
    if (Input::KeyDown(Key::Escape)) OnEscape();
}

}  // namespace accounts
