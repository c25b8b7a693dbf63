/*
 * Carries a report from the question to the user, through the upload, to the message about how it
 * went. SendReport uses Ask for the question and Tell for the outcome, and both look up the
 * dialogs afresh each time, since a scene can go in between. The deep linker starts the same path
 * without the question.
 */
#include "accounts/reporting/DiagnosticsReporterViewController.h"

#include "accounts/dialogs/UserChoiceDialog.h"
#include "backend/oauth/DeepLinkListener.h"
#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"
#include "engine/tasks/Waits.h"
#include "framework/core/BuildEnv.h"
#include "framework/localization/LegacyLocalizationManager.h"

namespace accounts {

using namespace engine;
using namespace framework;

namespace {

std::string Text(const char* key) {
    return LegacyLocalizationManager::Get(key);
}

// The reporter outlives scenes, and dialogs don't.
IUserDialogManager* FindDialogs() {
    const std::vector<Scene*> scenes = Scenes::Loaded();
    // Searched from the end of the list, so of two scenes with dialogs the later one in it is
    // used. A scene may have no container yet, or one without dialogs; both are passed over.
    for (const Scene* scene : scenes | std::views::reverse) {
        const std::shared_ptr<Container>& container = scene->GetContainer();
        if (auto* const dialogs = container ? container->TryResolve<IUserDialogManager>() : nullptr) return dialogs;
    }
    return nullptr;
}

// None when the dialog went without an answer: with its scene, or by the token.
Task<std::optional<bool>> Ask(std::string message, std::string yes, std::string no, CancellationToken token) {
    IUserDialogManager* const dialogs = FindDialogs();
    if (!dialogs) {
        Log::Warning("There is no dialog to say: " + message);
        // An answer of false, not an empty one: Tell repeats while the answer is empty, and would
        // go round every frame where no scene has dialogs.
        co_return false;
    }
    const UserDialogRequest texts{Text("Corvane.DiagnosticsReporter.ButtonTitle"), message, yes, no};
    try {
        co_return co_await RequestChoice(*dialogs, texts).First(token);
    } catch (const OperationCancelled&) {
        co_return std::nullopt;
    }
}

// In the next scene again, if this one goes. After a start by a link the login's does so at once.
Task<> Tell(const char* key, CancellationToken token) {
    while (!co_await Ask(Text(key), Text("Corvane.Ok"), "", token) && !token.IsCancelled()) co_await NextFrame();
}

}  // namespace

Task<> DiagnosticsReporterViewController::SendReport(std::string message, Confirmation confirmation,
                                                     CancellationToken token) {
    // Goes with this task, and then withdraws the upload and the dialogs.
    const CancellationSource inProgress(token);
    if (confirmation == Confirmation::Asked) {
        const std::optional<bool> isWanted = co_await Ask(Text("Corvane.DiagnosticsReporter.PopupTitle"),
                                                          Text("Corvane.Yes"), Text("Corvane.No"), inProgress.Token());
        // A dialog that went without an answer counts as a no.
        if (!isWanted.value_or(false)) co_return;
    }
    // Only the key is noted in the handlers, because C++ allows no co_await inside a catch block;
    // the dialog is shown after it. Other exceptions pass through to the caller.
    const char* failure = nullptr;
    try {
        co_await m_DiagnosticsReporter.Report(message, inProgress.Token());
    } catch (const DiagnosticsReporterNetworkException&) {
        failure = "Corvane.Dialog.NoConnexion.Message";
    } catch (const DiagnosticsReporterException&) {
        failure = "Corvane.Dialog.SomethingWrong.Message";
    }
    if (failure) {
        co_await Tell(failure, inProgress.Token());
    } else {
        // Not awaited, so the event below fires without waiting for the user to press Ok. It gets
        // the caller's token, because inProgress ends with this task and would take the dialog
        // away at once.
        Tell("Corvane.DiagnosticsReporter.Confirm", token);
        OnSendDiagnosticReport();
    }
}

void DiagnosticsReporterDeepLinker::Initialize() {
    const auto scheme = BuildEnv::GetPref("BUILD_CUSTOM_URI_SCHEME");
    if (m_OAuthDeepLinkListener && scheme) m_OAuthDeepLinkListener->IgnoreUrl(*scheme + "://diagnostics");
}

void DiagnosticsReporterDeepLinker::OnDeepLinkActivated(const std::string& uri) {
    using enum DiagnosticsReporterViewController::Confirmation;
    if (uri.find("diagnostics") != std::string::npos) {
        m_DiagnosticReporter.SendReport("Send report from deep link", Skipped);
    }
}

}  // namespace accounts
