/*
 * Runs the import from the opening of the view to its closing. GetGroups loads the classes and
 * StudentsOf turns them into a list; the view hands the chosen students to Import, which adds them
 * one after another. GetGroups and Import share m_Cancellation, and closing the view by hand
 * cancels it. Each way out goes through SetDown, which drops the view's listeners and, at the end
 * of the frame, clears m_Importing so that the view can be opened again.
 */
#include "accounts/profiles/ProfileImportController.h"

#include "accounts/dialogs/UserChoiceDialog.h"
#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/profiles/SortByText.h"
#include "backend/http/BackendErrors.h"
#include "engine/app/Application.h"
#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Input.h"
#include "engine/tasks/Debounced.h"
#include "framework/localization/LegacyLocalizationManager.h"
#include "profiles/cloud/CloudStorageErrors.h"

namespace accounts {

using namespace engine;
using framework::LegacyLocalizationManager;
using State = ProfileImportView::State;

namespace {

// So that nobody wonders what has flashed up.
constexpr float kLeastSeconds = 1;

UserDialogRequest Message(std::string_view key) {
    return {.title = LegacyLocalizationManager::Get("Corvane.Profiles.ImportButton"),
            .message = LegacyLocalizationManager::Get(key),
            .ok = LegacyLocalizationManager::Get("Corvane.Ok")};
}

}  // namespace

void ProfileImportController::OnProfileImportLaunchClicked() {
    // Sets the flag and reads its old value in one step, so a second click finds true and leaves.
    // SetDown clears it.
    if (std::exchange(m_Importing, true)) return;
    // Not when it closes, or it would say that there are no students as it fades out.
    importView->Clear();
    importView->SetVisible(true);
    m_ViewListeners.Add(importView->OnVisibleChange().Subscribe(
        WhileAlive([this](framework::IView&) { OnImportViewVisibleChange(); })));
    m_ViewListeners.Add(importView->onProfileImport.Subscribe(
        WhileAlive([this](const std::vector<ProfileViewData>& students) { Import(students); })));
    GetGroups();
}

void ProfileImportController::RefreshGroups() {
    // Clear would lose the ticks, so the ids are noted first and StudentsOf sets them again.
    // Students who are already here are noted too, which changes nothing, as they are ticked
    // anyway.
    for (const ProfileViewData& student : importView->Profiles()) {
        if (student.selected) m_Chosen.insert(student.id);
    }
    importView->Clear();
    GetGroups();
}

Task<> ProfileImportController::GetGroups() {
    m_Cancellation = CancellationSource(Token());
    // Kept as a local, because a refresh or an import may replace m_Cancellation while this one
    // waits.
    const CancellationToken token = m_Cancellation.Token();
    importView->SetViewState(State::Waiting);
    std::exception_ptr failure;
    try {
        const std::vector<backend::GroupInfo> groups = co_await m_GroupService->GetGroupsInfo(token);
        // An answer that arrives in spite of the cancelling must not fill the view.
        token.ThrowIfCancelled();
        importView->Populate(StudentsOf(groups));
    } catch (...) {
        // A cancelled request can also end up here, so the error is judged only after the token
        // has been checked.
        failure = std::current_exception();
    }
    // Whoever cancelled it has seen to the view.
    if (token.IsCancelled()) co_return Log::Info("The import operation was cancelled");
    // A cancelled request has returned above and leaves the noted ids to the one that follows.
    m_Chosen.clear();
    if (failure) {
        SetDown(true);
        Report(failure);
    }
    importView->SetViewState(State::Ready);
}

// Each student once, with all classes, in the order in which they came.
std::vector<ProfileViewData> ProfileImportController::StudentsOf(const std::vector<backend::GroupInfo>& groups) const {
    std::vector<ProfileViewData> students;
    std::map<std::string, std::size_t> places;
    for (const backend::GroupInfo& group : groups) {
        for (const backend::UserStudentInfo& student : group.profiles) {
            // The map keeps the index that a new student is about to get, not a pointer, which a
            // growing vector would break. A student in two classes gets index 0 at the first; the
            // second finds 0 again and only adds its class there.
            const auto [place, isNew] = places.try_emplace(student.Id(), students.size());
            if (isNew) {
                const bool isHere = ContainsProfile(*m_ProfileManager, student.Id());
                students.push_back({.id = student.Id(),
                                    .name = student.UserName(),
                                    .selected = isHere || m_Chosen.contains(student.Id()),
                                    .interactable = !isHere});
            }
            students[place->second].groups.emplace_back(group);
        }
    }
    // Must come after the loop, since sorting makes the noted indexes wrong.
    SortByText(students, *m_LocaleManager, &ProfileViewData::name);
    return students;
}

void ProfileImportController::Report(const std::exception_ptr& failure) {
    // The network error is looked for first, as it has its own message. An error of neither kind
    // is only logged, without a dialog.
    const bool isNetwork = FindError<backend::BackendNetworkException>(failure);
    if (!isNetwork && !FindError<backend::BackendException>(failure)) {
        return Log::Exception(Error("Unexpected exception", failure));
    }
    RequestChoice(*m_UserDialog,
                  Message(isNetwork ? "Corvane.Dialog.NoConnexion.Message" : "Corvane.Dialog.SomethingWrong.Message"))
        .Add(*this, {});
}

// Takes the list by value, because it is still needed after the event that brought it has
// returned.
Task<> ProfileImportController::Import(std::vector<ProfileViewData> students) {
    m_Cancellation = CancellationSource(Token());
    const CancellationToken token = m_Cancellation.Token();
    // Drops the listeners before it hides the view. Otherwise the hiding would reach
    // OnImportViewVisibleChange and cancel the import that is just beginning.
    SetDown(true);
    const float start = Time::Now();
    Subscription spinner = m_SpinnerView->ShowFor(this);
    std::exception_ptr failure;
    try {
        for (const ProfileViewData& student : students) {
            // Asked just before each student, so one whose profile has appeared during the earlier
            // waits is passed over.
            if (!ContainsProfile(*m_ProfileManager, student.id)) co_await ImportOne(student, token);
        }
    } catch (...) {
        failure = std::current_exception();
    }
    // An import that took 0.3 seconds waits another 0.7; one that took 1.4 gives a negative rest
    // and does not wait.
    if (const float rest = start + kLeastSeconds - Time::Now(); rest > 0) co_await Delay(rest);
    spinner.Cancel();
    importView->SetViewState(State::Ready);
    onProfileImport();
    // Thrown again only now, so that the spinner, the view and the listeners are seen to first.
    if (failure) std::rethrow_exception(failure);
}

Task<> ProfileImportController::ImportOne(ProfileViewData student, CancellationToken token) {
    const auto profile = std::make_shared<profiles::Profile>(student.id, student.name);
    SetAvatar(*profile, m_ProfileAvatarBundle->GetRandomAvatar()->Name());
    SetCulture(*profile, m_LocaleManager->CurrentLocaleUI().GetCultureInfo());
    // Avatar, language and classes are all set before SynchronizedAdd, so the profile is complete
    // when it is handed over.
    for (const ProfileViewData::Group& group : student.groups) AddGroup(*profile, {group.id, group.name, group.code});
    importView->SetViewState(State::Waiting);
    std::exception_ptr failure;
    try {
        co_await m_ProfileManager->SynchronizedAdd(profile, token);
        co_return;
    } catch (...) {
        // C++ allows no co_await inside a catch block, so the error is carried out of it and the
        // dialog is awaited below.
        failure = std::current_exception();
    }
    // A cancelled import ends here with an exception, which stops the loop in Import. After any
    // other failure this method returns normally, and the next student has a turn.
    token.ThrowIfCancelled();
    if (!FindError<profiles::CloudStorageNetworkException>(failure)) Log::Exception(failure);
    m_SpinnerView->SetVisible(false, this);
    try {
        // Waits for the answer before the next student is tried, so that the messages do not pile
        // up.
        co_await RequestChoice(*m_UserDialog, Message("Corvane.Dialog.NoConnexion.Message")).First(Token());
    } catch (const OperationCancelled&) {
    }
}

Task<> ProfileImportController::SetDown(bool hide) {
    m_ViewListeners.Clear();
    // When the user has closed the view, it is already hidden and the caller passes false.
    if (hide) importView->SetVisible(false);
    co_await EndOfFrame();
    m_Importing = false;
}

void ProfileImportController::OnImportViewVisibleChange() {
    if (importView->Visible()) return;
    m_Cancellation.Cancel();
    SetDown(false);
}

void ProfileImportController::OnEscape() {
    // A dialog that holds Escape comes first. Hiding the view is enough here, since its listener
    // cancels the request and cleans up.
    if (!m_UserDialog->HoldsEscape() && m_Importing) importView->SetVisible(false);
}

void ProfileImportController::Inject(Container& container) {
    m_SpinnerView = container.Resolve<framework::SpinnerView>();
    container.Fill(m_GroupService, m_UserDialog, m_ProfileManager, m_LocaleManager, m_ProfileAvatarBundle);
}

void ProfileImportController::Start() {
    importLaunchButton->onClick.Add(*this, Debounced(*this, 0.1f, [this] {
        // Asked when the debounced click is carried out, as the component may have been switched
        // off since.
        if (IsEnabled()) OnProfileImportLaunchClicked();
    }));
    // Only sets a flag, so that a return which raises both events before the next Update causes
    // one refresh. The pause event tells of leaving and is turned round; the focus event already
    // tells of coming back.
    const auto noteReturn = [this](bool isBack) { m_Refresh |= isBack && importView->Visible(); };
    Application::PauseChanged().Add(*this, [noteReturn](bool paused) { noteReturn(!paused); });
    Application::FocusChanged().Add(*this, noteReturn);
}

void ProfileImportController::Update() {
    // The flag is cleared even when the view has been closed since, so no old return triggers a
    // refresh at the next opening.
    if (std::exchange(m_Refresh, false) && importView->Visible()) RefreshGroups();
    if (Input::KeyDown(Key::Escape)) OnEscape();
}

void ProfileImportController::OnEnable() {
    importLaunchButton->SetInteractable(true);
}

void ProfileImportController::OnDisable() {
    if (importLaunchButton) importLaunchButton->SetInteractable(false);
}

}  // namespace accounts
