/*
 * Asks parents whether they enjoy the app and parts them by the answer. A yes requests the rating
 * dialog and ends; a no fades the question out and opens a form, whose text is sent together with
 * facts about the app and the device. Apart from that change of panel, each button ends in Answer,
 * which logs an event and completes the request.
 */
#include "hub/screens/dialogs/RateAppDialog.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/os/Device.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/diagnostics/DiagnosticsFolderReportBuilder.h"
#include "framework/kit/Kit.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {

using namespace engine;
using namespace framework::kit;
using enum RateAppDialogResult;
using framework::AppInfoUtility::GetBundleId;

namespace {

// Serves as a text key and also as the beginning of the keys for single apps.
constexpr char kQuestion[] = "enjoying_long_question";

void LogEvent(const std::string& event) {
    // Without analytics the event is dropped and the dialog works on.
    const auto& analytics = TovariFamilyManager::Instance()->Analytics;
    if (analytics) analytics->LogEvent(event);
}

// What a developer needs to understand the words of a parent. The relay knows these names.
FormFields FeedbackForm(const std::string& review) {
    FormFields form = framework::Describe(ThisDevice().Facts());
    // Inserted at the front, so the parent's words, the app and its version come before the
    // device's facts.
    form.insert(form.begin(),
                {{"review", review}, {"app", GetBundleId()}, {"appVersion", framework::AppInfoUtility::GetVersion()}});
    const auto& login = TovariFamilyManager::Instance()->LoginAccessController;
    // No controller, no user and an empty id all come out as "", and then the form has no user
    // field at all.
    const std::string user = login ? login->CurrentUserID().value_or("") : "";
    if (!user.empty()) form.emplace_back("tvUserID", user);
    return form;
}

void FadeOut(SceneObject& question, float t) {
    // Fades as t grows: at 0.25 the question still has an alpha of 0.75.
    Node::Get<CanvasGroup>(question).alpha = 1 - t;
}

}  // namespace

// clang-format off
Node RateAppDialog::Tree() {
    return DialogLayer("RateAppDialog", {
        Backdrop("Overlay"),
        Sheet("Question", 560, Seal("Icons/Heart", kPink), {
            Text("Message", kTitle).With<LocalizeRichText>(kQuestion).Rich().Into(m_Message).Into(messageLocalizeText),
            ButtonRow("Buttons", {
                PaperButton("No", "no").Grow().With<FirstFocus>().Into(noButton),
                PaperButton("Yes", "yes").Grow().Into(yesButton),
            }),
            CloseButton("CloseQuestion").Into(closeButtonRatePanel),
        }).Alpha(1).Animate("leave", {.seconds = 0.15f, .pose = FadeOut}).Into(m_Question),
        AboveKeyboard(Sheet("Feedback", 620, Seal("Icons/Edit", kOcean), {
            Text("Title", kTitle, "feedback_title"),
            TextArea("Words").Into(inputField),
            PrimaryButton("Submit", "feedback_send").Into(submitButton),
            CloseButton("CloseFeedback").Into(closeButtonFeedbackPanel),
        }).Hidden().Into(feedbackPanel)).Into(animator),
    });
}
// clang-format on

void RateAppDialog::OnRequestSubscribed(Observer<RateAppDialogResult> newObserver, const UserDialogParameters&) {
    observer = std::move(newObserver);
    // OnYes and OnSubmit use this without a check, so a RateAppManager must be in the loaded
    // scenes whenever the dialog is requested.
    rateAppManager = Scenes::FindComponent<RateAppManager>();
    const auto wire = [this](Button& button, auto handler) {
        m_Clicks.Add(button.onClick.Subscribe(WhileAlive(handler)));
    };
    wire(*yesButton, [this] { OnYes(); });
    wire(*noButton, [this] { OnNo(); });
    wire(*submitButton, [this] { OnSubmit(); });
    wire(*closeButtonRatePanel, [this] { Answer(RateSkipped, "Rate Dialog Closed"); });
    wire(*closeButtonFeedbackPanel, [this] { Answer(FeedbackSkipped, "Rate Dialog Closed Negative Feedback"); });
    if (const std::string app = GetBundleId(); app.starts_with("com.tovari")) {
        // The key is the general one, an underscore and the bundle id. Other apps keep the general
        // question that Tree has set.
        messageLocalizeText->SetReference(fmt::format("{}_{}", kQuestion, app));
    }
    LogEvent("Rate Dialog Question Shown");
}

void RateAppDialog::Update() {
    UserDialog<>::Update();
    animator->SetBool("inputFieldFocused", keyboard && keyboard->IsVisible());
    // Keeps an empty form from being sent. Spaces count as text here.
    submitButton->SetInteractable(!inputField->Text().empty());
}

void RateAppDialog::OnYes() {
    // Nothing is awaited or read back, so RatingRequested means that the rating dialog was asked
    // for, not that a rating was given.
    rateAppManager->RequestInAppRateDialog();
    Answer(RatingRequested, "Rate Dialog Request Review");
}

void RateAppDialog::OnNo() {
    // Escape still comes while it fades out.
    if (!IsWaitingForUser()) return;
    LogEvent("Rate Dialog Negative Feedback Input Box Shown");
    // If the form is already open, it is not opened and focused a second time.
    if (!feedbackPanel->IsActiveSelf()) ShowFeedbackPanel();
}

void RateAppDialog::ShowFeedbackPanel() {
    // The question stays in place while it fades, so it must stop catching taps at once.
    Node::Get<CanvasGroup>(*m_Question).blocksRaycasts = false;
    Node::Get<Animator>(*m_Question).SetTrigger("leave");
    // The form starts hidden, so it is activated before it grows open and its field takes the
    // focus.
    feedbackPanel->SetActive(true);
    GrowOpen(*feedbackPanel);
    inputField->Focus();
}

void RateAppDialog::OnSubmit() {
    // The sending is not waited for; FeedbackSubmitted says that the form was handed over, not
    // that it arrived.
    rateAppManager->SendUserFeedbackToSlackChannel(FeedbackForm(inputField->Text()));
    Answer(FeedbackSubmitted, "Rate Dialog Submit Negative Feedback");
}

void RateAppDialog::Answer(RateAppDialogResult result, const std::string& event) {
    LogEvent(event);
    // Held locally because Next runs the asker's code, which may start another request and
    // overwrite the member before Complete is called.
    const Observer<RateAppDialogResult> asking = *observer;
    asking.Next(result);
    asking.Complete();
}

}  // namespace hub
