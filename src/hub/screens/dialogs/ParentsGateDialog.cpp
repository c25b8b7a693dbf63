/*
 * Asks for a year of birth and answers the request with whether an adult entered it. Submitting,
 * finishing on the screen keyboard and typing the fourth digit all lead to Validate, which hands
 * its verdict to Finish. Finish locks the field, waits a moment and then answers. The cross and
 * the backdrop answer at once through Close. All answers go to the observer that
 * OnRequestSubscribed has stored.
 */
#include "hub/screens/dialogs/ParentsGateDialog.h"

#include "engine/core/Strings.h"
#include "engine/tasks/Waits.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/Kit.h"
#include "hub/core/TovariFamilyManager.h"
#include "profiles/cloud/DateTime.h"

namespace hub {

using namespace engine;
using namespace framework::kit;
using enum ParentsGateDialogResult;

namespace {

constexpr int kDigits = 4;

void LogEvent(const std::string& name) {
    TovariFamilyManager::Instance()->Analytics->LogEvent(name);
}

// Only the years are compared, so the birthday itself does not count. In 2024 the year 2006 gives
// 18 and passes, 2007 gives 17 and fails, and 1874 gives 150 and fails too. Text that is no number
// fails through `born`; the 0 merely keeps the subtraction defined.
bool IsAdult(const std::string& yearOfBirth) {
    using namespace std::chrono;
    const year_month_day today(floor<days>(profiles::DateTime::UtcNow().ToLocalTime().clock));
    const std::optional<int> born = ParseInt(yearOfBirth);
    const int age = static_cast<int>(today.year()) - born.value_or(0);
    return born && age >= 18 && age < 150;
}

}  // namespace

// clang-format off
Node ParentsGateDialog::Tree() {
    return DialogLayer("ParentsGateDialog", {
        Backdrop("Overlay").Into(overlayButton),
        AboveKeyboard(Sheet("Panel", 520, {
            Icon("Owl", "Hub/Gate/Owl").At(kTop, {0, 118}).Size(144, 144),
            Text("Title", kTitle).Into(m_Title),
            Text("Message", kBody).Into(m_Message),
            NumberField("Year", kDigits).Into(inputField)
                .Set<TextField>([](TextField& field) { field.holdsFocus = true; }),
            RoundButton("Close", Tone::Paper, "Icons/Close").At(kTopRight).Into(closeButton),
        }).Padding({56, 48, 60}).Offset({0, -40}).Or(Upright().Padding({52, 32}).Offset({0, -40}).Width(367))).Into(animator),
    });
}
// clang-format on

void ParentsGateDialog::OnRequestSubscribed(Observer<ParentsGateDialogResult> newObserver,
                                            const UserDialogParameters& parameters) {
    observer = std::move(newObserver);
    // One entry rules both ways out: without it the cross is hidden, the backdrop takes no taps,
    // and neither gets a listener.
    const bool canBeClosed = parameters.Has("closeButton");
    closeButton->Object().SetActive(canBeClosed);
    overlayButton->SetInteractable(canBeClosed);
    if (canBeClosed) {
        for (const auto& button : {closeButton, overlayButton}) {
            m_Listening.Add(button->onClick.Subscribe(WhileAlive([this] { Close(); })));
        }
    }
    inputField->Focus();
    m_Listening.Add(inputField->onSubmit.Subscribe(WhileAlive([this](const std::string& text) {
        if (!text.empty()) Validate();
    })));
    m_Listening.Add(
        inputField->onEndEdit.Subscribe(WhileAlive([this](const std::string& text) { CheckEditStatus(text); })));
}

void ParentsGateDialog::Update() {
    UserDialog<>::Update();
    animator->SetBool("inputFieldFocused", keyboard && keyboard->IsVisible());
    // Looked at in every update, so the fourth digit is enough and nobody has to press a key to
    // confirm.
    if (inputField->Text().size() == kDigits) Validate();
}

void ParentsGateDialog::CheckEditStatus(const std::string& text) {
    Log::Info("CheckEditStatus status:" + text);
    if (!keyboard) return Log::Info("null keyboard");
    // Editing can also end because the field lost its focus; only a keyboard that reports being
    // done counts as an entry.
    if (keyboard->IsDone()) Validate();
}

void ParentsGateDialog::Validate() {
    // Several triggers can come for the same entry. Finish locks the field, so the later ones stop
    // here.
    if (!inputField->IsInteractable()) return;
    Finish(IsAdult(inputField->Text()));
    inputField->SetText("");
}

// A failed check ends through Close. The log then holds both the failure and the closing, and the
// asker gets the same result as after a tap on the cross.
Task<> ParentsGateDialog::Finish(bool passed) {
    LogEvent(passed ? "Parent Gate Passed Age Validation" : "Parent Gate Failed Age Validation");
    inputField->SetInteractable(false);
    if (keyboard) keyboard->Close();
    co_await Delay(0.25f);
    // The cross may have been quicker.
    if (IsWaitingForUser()) passed ? Answer(AgeVerified) : Close();
}

void ParentsGateDialog::Close() {
    LogEvent("Parent Gate Closed Without Verifying Age");
    Answer(CloseWithoutVerifyingAge);
}

void ParentsGateDialog::Answer(ParentsGateDialogResult result) {
    // The copy makes sure that Complete reaches the same asker, even if Next brings on a request
    // that replaces the member.
    const Observer<ParentsGateDialogResult> asking = *observer;
    asking.Next(result);
    asking.Complete();
}

}  // namespace hub
