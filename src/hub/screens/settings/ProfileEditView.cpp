/*
 * Builds the panel about one child and runs its actions: editing the details, resetting a game's
 * progress and deleting the profile. Without a selected profile these only log and return, so
 * SetProfile has to come before the panel is shown. From Start on, a subscription to the profile
 * states keeps the selection equal to the entry with the same id, or empties it once that entry is
 * gone. The coroutines wait for dialogs and for the manager's calls, and the selection can change
 * in the meantime.
 */
#include "hub/screens/settings/ProfileEditView.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/kit/Kit.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/LocalizeText.h"
#include "hub/core/Scenery.h"
#include "hub/core/SettingsActionManager.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/dialogs/UserChoiceDialogExtension.h"
#include "hub/dialogs/UserDialogManager.h"
#include "hub/screens/launchpad/FamilyCatalogue.h"
#include "hub/screens/settings/LearningPath.h"
#include "hub/screens/settings/SettingsPageController.h"
#include "hub/screens/widgets/PageHeader.h"
#include "hub/tokens/ILoginAccessController.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;
using profiles::ProfilePtr;

namespace {

// The name is itself a text of the hub, with the bundle id in its key: for "a.b" that is
// "launchpad_menu_a.b_app_name".
std::string ProductName() {
    const std::string key = "launchpad_menu_" + framework::AppInfoUtility::GetBundleId() + "_app_name";
    return TovariFamilyManager::Instance()->LocalizeText(key);
}

// Only asks. The callers await the first answer of the stream, and go on if that is true.
Stream<bool> AskToDestroy(const std::string& title, const std::string& message, const std::string& ok) {
    TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    return UserChoiceDialogExtension::RequestChoice(*manager.UserDialogManager, title, message, ok,
                                                    manager.LocalizeText("cancel"), false, true);
}

}  // namespace

// clang-format off
Node ProfileEditView::Tree() {
    return Stack("Profile", {
        Seascape(kSettingsHorizon, {}),
        Safe({
            PageTitle("Title").Into(pageTitleText),
            Row("Panel", {.padding = {32, 40, 40}, .gap = 40}, {Child(), Progress()}).Plate(kPanel)
                .At(kCenter, {0, 14}).Size(760, 384)
                .Or(Upright().AsColumn({.padding = {20, 20, 28}, .gap = 12}).At(kTop, {0, -76}).Size(351, 520))
                .Add({Embed<ProfileDetailsEditView>("Details").Fill().Hidden().Into(profileDetailsEditView)}),
        }),
    });
}

Node ProfileEditView::Child() {
    // It only shows whom all this is about.
    const auto keepKeysAway = [](FocusGroup& group) { group.SetOpen(false); };
    return Column("Who", {.gap = 12}, {
        Embed<ProfileLaunchpadButton>("Child").Size(200, 228).Or(Upright().Size(132, 152)).PassThrough()
            .With<FocusGroup>().Set<FocusGroup>(keepKeysAway).Into(profileButton),
        PaperButton("Edit", "edit", "Icons/Edit").Width(200).Or(Upright().Height(48))
            .OnClick([this] { OnEditDetailsClicked(); }),
    }).Width(220).Or(Upright().Width({}).Gap(8));
}

Node ProfileEditView::Progress() {
    // The entry is made without a text key. Its label gets the LocalizeText here, which Start then
    // looks up to fill in the product's name.
    const auto nameTheGame = [](SceneObject& entry) {
        Node::Get<SceneObject>(entry, "Label").AddComponent<LocalizeText>("reset_product_progress");
    };
    return Column("What", {.gap = 8, .align = kTop}, {
        Text("Progress", kLabel, "progress").Align(kLeft).Height(36).Into(headerProgress),
        Entry("LearningPath", "learning_path", "Icons/LearningPath").With<LearningPathButton>()
            .Into(learningPathButtonObject),
        Entry("Reset", {}, "Icons/Reset").Then(nameTheGame).Into(resetProgressButtonObject),
        Spacer(),
        Entry("Delete", "delete-profile", "Icons/Delete").OnClick([this] { DeleteProfileClicked(); })
            .Into(deleteProfileButton),
    }).Size(kAll, kAll);
}
// clang-format on

void ProfileEditView::Start() {
    TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    observationTask = manager.ProfileManager->States().Subscribe(
        WhileAlive([this](const profiles::ProfileManagerStatePtr& state) { OnNext(state); }),
        [](std::exception_ptr error) { Log::Exception(error, "the list of children"); });

    resetProgressButtonObject->SetActive(manager.SettingsActionManager().HasResetProgressAction());
    auto& resetClick = Node::Get<Button>(*resetProgressButtonObject).onClick;
    // Handlers that are already on the button go first, so that a click does nothing but start the
    // reset below.
    resetClick.Clear();
    resetClick.Add(*this, [this] { ResetGameProgressClicked(); });
    resetProgressButtonObject->GetComponentInChildren<LocalizeText>()->UpdateArgument(ProductName());

    // Decided here and not in OnNext, so a new list of children doesn't change which of these
    // entries can be seen.
    learningPathButtonObject->SetActive(manager.LoginAccessController->LoggedIn() &&
                                        FamilyCatalogue::Load().HasLearningPath());
    // Has to follow both SetActive calls above, as it reads what they set. The entries' own flags
    // count, because the panel around them may be hidden at this time. The delete button stands
    // apart from this heading and doesn't keep it visible.
    headerProgress->SetActive(resetProgressButtonObject->IsActiveSelf() || learningPathButtonObject->IsActiveSelf());
}

// Must not get null, since the nickname is read at once. OnNext calls it again with the newest
// version of the child, which is how a changed nickname reaches the title and the button.
void ProfileEditView::SetProfile(ProfilePtr profile) {
    selectedProfile = std::move(profile);
    // The list of children passes here whether this is the current child. In this panel it is
    // false for whichever child is shown.
    profileButton->SetProfile(selectedProfile, false);
    pageTitleText->SetText(selectedProfile->Nickname());
}

void ProfileEditView::OnNext(const profiles::ProfileManagerStatePtr& state) {
    // Comes before the early return, as it depends on the list alone and not on a selection.
    deleteProfileButton->SetActive(!state->profiles.empty());
    if (!selectedProfile) return;
    // Compares ids and not pointers, so a child is found again even if the new state holds another
    // object for it.
    const auto found = std::ranges::find(state->profiles, selectedProfile->Id(), &profiles::Profile::Id);
    // The child is gone from the list. Only the selection is emptied here, and the panel stays
    // open; DeleteProfile takes the empty selection as the sign that the child was removed.
    if (found == state->profiles.end()) return selectedProfile.reset();
    SetProfile(*found);
}

void ProfileEditView::Close() {
    profileDetailsEditView->OnCancelClick();
    // The selection outlives the closing. That is why DeleteProfile also asks whether the panel is
    // still active before it goes back.
    Object().SetActive(false);
}

void ProfileEditView::OnEditDetailsClicked() {
    if (!selectedProfile) return Log::Error("Tried editing without a profile selected");
    // Handed over before the view is activated, so that it opens with this child and not with the
    // one edited before.
    profileDetailsEditView->SetProfile(selectedProfile);
    profileDetailsEditView->Object().SetActive(true);
}

// Asks first, then deletes, and at last closes the panel if that is still open without a child. It
// doesn't empty the selection itself but leaves this to OnNext, which runs when the list changes.
Task<> ProfileEditView::DeleteProfile() {
    if (!selectedProfile) {
        Log::Error("DeleteProfile called without a selected profile, this should not be possible");
        co_return;
    }
    TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    const bool isSure = co_await AskToDestroy(manager.LocalizeText("confirm-deletion"),
                                              manager.LocalizeText("are-you-sure-you-want-to-delete-this-user-profile"),
                                              manager.LocalizeText("delete-profile"))
                            .First();
    // The child can disappear from the list while the dialog is open. OnNext has then emptied the
    // selection, and there is nothing left to delete even after a yes.
    if (!isSure || !selectedProfile) co_return Log::Info("Delete profile canceled");
    Log::Info("Deleting profile");
    co_await manager.ProfileManager->SynchronizedDelete(selectedProfile, {});
    // Meanwhile the parent may have gone on to another child.
    if (Object().IsActiveSelf() && !selectedProfile) {
        // The panel is still active here, so going back only closes it and leaves the settings
        // open.
        Object().GetComponentInParent<SettingsPageController>()->OnBackButtonPressed();
    }
}

Task<> ProfileEditView::ResetGameProgress() {
    if (!selectedProfile) co_return Log::Warning("Tried resetting progress on a null profile");
    TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    // A copy, so that the reset and the message afterwards keep to the child named in the
    // question, even if the selection changes during one of the waits.
    const ProfilePtr child = selectedProfile;
    const std::string product = ProductName();
    const std::string title = manager.LocalizeText("reset-progress");
    const std::string question = manager.LocalizeText(
        "are-you-sure-you-want-to-reset-0-progress-for-1-this-action-cannot-be-undone", {product, child->Nickname()});
    if (!co_await AskToDestroy(title, question, title).First()) co_return;

    // Shown only after the answer, and cancelled before the outcome is told, so that it covers
    // neither of the dialogs.
    Subscription busy = manager.Spinner->ShowFor(this);
    const auto outcome = co_await manager.SettingsActionManager().InvokeResetGameProgress(child);
    busy.Cancel();
    // Nobody waits for the answer to this alert, so its handler is empty. It is tied to the
    // manager and not to this view.
    const auto tell = [&manager](const std::string& heading, const std::string& message) {
        UserChoiceDialogExtension::RequestAlert(*manager.UserDialogManager, heading, message,
                                                manager.LocalizeText("ok"))
            .Add(manager, {});
    };
    // A failure arrives as a value in the outcome, so both ends of the reset lead to an alert. The
    // number that comes with a success isn't used.
    outcome.Match(
        [&](int) {
            // The arguments stand in the reverse order of the question: 0 is the child here and 1
            // the product, while above 0 is the product and 1 the child.
            tell(title, manager.LocalizeText("0-progress-in-1-has-been-reset", {child->Nickname(), product}));
        },
        [&](const std::exception_ptr&) {
            tell(manager.LocalizeText("reset_failed_title"), manager.LocalizeText("generic_error_unexpected_message"));
        });
}

}  // namespace hub
